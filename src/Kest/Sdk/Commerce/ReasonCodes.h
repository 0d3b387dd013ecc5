#pragma once
// The codes by which the services for payment methods, the paywall and subscriptions say why they have
// refused a request, by operation:
//     Case<PartialCopyException, …>(ReasonCodes::PartialCopy::LimitReached)

namespace Kest::Sdk::Commerce::ReasonCodes {

namespace GetPaymentCard {
inline constexpr char PaymentMethodNotFound[] = "payment-method.not-found";
inline constexpr char RequestRejected[] = "request.rejected";
inline constexpr char ServerError[] = "server.error";
} // namespace GetPaymentCard

} // namespace Kest::Sdk::Commerce::ReasonCodes

namespace Kest::Sdk::Paywall::ReasonCodes {

namespace GetPaywall {
inline constexpr char PartnerHeaderMissing[] = "partner.header.missing";
inline constexpr char PartnerHeaderInvalid[] = "partner.header.invalid";
inline constexpr char PlatformHeaderMissing[] = "platform.header.missing";
inline constexpr char PlatformHeaderInvalid[] = "platform.header.invalid";
inline constexpr char LocationHeaderInvalid[] = "location.header.invalid";
inline constexpr char Failed[] = "get.paywall.failed";
} // namespace GetPaywall

} // namespace Kest::Sdk::Paywall::ReasonCodes

namespace Kest::Sdk::Subscription::ReasonCodes {

namespace Authorization {
inline constexpr char AuthorizationTokenMissing[] = "authorization.token.missing";
inline constexpr char AuthorizationTokenUnsupported[] = "authorization.token.unsupported";
inline constexpr char AuthorizationJwtInvalid[] = "authorization.jwt.invalid";
inline constexpr char AuthorizationTokenInvalid[] = "authorization.token.invalid";
} // namespace Authorization

namespace GetSubscriptions {
using namespace Authorization;
inline constexpr char AccountIdMissing[] = "account.id.missing";
inline constexpr char DeviceIdMissing[] = "device.id.missing";
inline constexpr char Failed[] = "subscriptions.get.failed";
} // namespace GetSubscriptions

namespace LinkSubscriptionsFromDevice {
using namespace Authorization;
inline constexpr char CopyInvalid[] = "copy.invalid";
inline constexpr char Failed[] = "account.update.failed";
} // namespace LinkSubscriptionsFromDevice

namespace PartialCopy { // some were linked
inline constexpr char Failure[] = "copy.failure";
inline constexpr char LimitReached[] = "copy.limit.reached";
} // namespace PartialCopy

namespace Product { // of one among others, in an answer
inline constexpr char Unavailable[] = "product.unavailable";
inline constexpr char Unknown[] = "product.unknown";
} // namespace Product

} // namespace Kest::Sdk::Subscription::ReasonCodes
