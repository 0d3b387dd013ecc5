#pragma once
// How the services for purchases, orders, subscriptions, the paywall and entitlements refuse a request, and
// what the application sees of it. The failures of orders stand in ApiExceptions.h: the graph has them too.

#include "Kest/Sdk/Errors/ApiExceptions.h"

// clang-format off
namespace Kest::Sdk::Services {

namespace Commerce {
SERVICE_FAILURE(PriceOrderBadRequestException, BadRequestException)
SERVICE_FAILURE(PriceOrderUnprocessableException, UnprocessableException)
SERVICE_FAILURE(LookupZipCodeForbiddenException, ForbiddenException)
SERVICE_FAILURE(LookupZipCodeNotFoundException, NotFoundException)
SERVICE_FAILURE(SubmitOrderBadRequestException, BadRequestException)
SERVICE_FAILURE(GetOrderStatusBadRequestException, BadRequestException)
SERVICE_FAILURE(GetOrderStatusUnprocessableException, UnprocessableException)
SERVICE_FAILURE(GetOrderStatusTooManyRequestsException, TooManyRequestsException)
SERVICE_FAILURE(CreatePaymentMethodBadRequestException, BadRequestException)
SERVICE_FAILURE(CreatePaymentMethodNotFoundException, NotFoundException)
SERVICE_FAILURE(CreatePaymentMethodUnprocessableException, UnprocessableException)
SERVICE_FAILURE(GetDefaultPaymentMethodBadRequestException, BadRequestException)
SERVICE_FAILURE(GetDefaultPaymentMethodNotFoundException, NotFoundException)
SERVICE_FAILURE(GetPaymentCardBadRequestException, BadRequestException)
SERVICE_FAILURE(GetPaymentCardNotFoundException, NotFoundException)
SERVICE_FAILURE(ResumeAccountBadRequestException, BadRequestException)
} // namespace Commerce

namespace Entitlement {
SERVICE_FAILURE(VerifyMediaRightsForbiddenException, ForbiddenException)
SERVICE_FAILURE(VerifyMediaRightsNotFoundException, NotFoundException)
} // namespace Entitlement

namespace Paywall {
SERVICE_FAILURE(GetPaywallBadRequestException, BadRequestException)
} // namespace Paywall

namespace Purchase {
SERVICE_FAILURE(PurchaseActivationBadRequestException, BadRequestException)
SERVICE_FAILURE(PurchaseActivationUnauthorizedException, UnauthorizedException)
SERVICE_FAILURE(PurchaseActivationForbiddenException, ForbiddenException)
} // namespace Purchase

namespace Subscription {
SERVICE_FAILURE(GetSubscriptionsBadRequestException, BadRequestException)
SERVICE_FAILURE(GetSubscriptionsUnauthorizedException, UnauthorizedException)
SERVICE_FAILURE(GetSubscriptionsServerErrorException, ServerErrorException)
SERVICE_FAILURE(LinkSubscriptionsFromDeviceBadRequestException, BadRequestException)
SERVICE_FAILURE(LinkSubscriptionsFromDeviceUnauthorizedException, UnauthorizedException)
SERVICE_FAILURE(LinkSubscriptionsFromDeviceServerErrorException, ServerErrorException)
SERVICE_FAILURE(GetSubscriberInfoNotFoundException, NotFoundException)
SERVICE_FAILURE(GetAccountSubscriptionNotFoundException, NotFoundException)
} // namespace Subscription

} // namespace Kest::Sdk::Services

namespace Kest::Sdk::Purchase {
API_FAILURE(PurchaseInvalidException, "activationFailed", 0x80040060, "Invalid purchase error.")
API_FAILURE(PurchaseRetryFailedException, "retryFailed", 0x80040061, "Unable to successfully retry purchase.")
} // namespace Kest::Sdk::Purchase

namespace Kest::Sdk::Subscription {
API_FAILURE(SubscriptionNotFoundException, "subscriptionNotFound", 0x80040101, "Subscription could not be found.")
} // namespace Kest::Sdk::Subscription

namespace Kest::Sdk::Entitlement {

ENUM(EntitlementFailures, NotEntitled, Blackout, LoginRequired, KidsModeEnabled, ParentalControlsRestricted,
    PinMissing, PinExpired, AgeNotVerified, ProfileMissing, AgeNotVerifiedKr)
// clang-format on

struct EntitlementFailureError {
    EntitlementFailures Reason;
    QString Description;
    QString Case;
};

// Its case is those of all errors, joined with "&".
struct EntitlementFailureException : ServiceException {
    explicit EntitlementFailureException(Caught inner);

    std::vector<EntitlementFailureError> Errors; // the reasons that this client knows
};

} // namespace Kest::Sdk::Entitlement
