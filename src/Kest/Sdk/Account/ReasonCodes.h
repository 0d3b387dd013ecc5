#pragma once
// The codes by which the account service says why it has refused a request, by operation:
//     Case<CreateAccountConflictException, …>(ReasonCodes::CreateAccount::IdentityAlreadyUsed)

namespace Kest::Sdk::Account::ReasonCodes {

// ---- What several operations have in common

namespace Common {
inline constexpr char AuthorizationPartnerUnknown[] = "authorization.partner.unknown";
inline constexpr char AuthorizationPartnerMissing[] = "authorization.partner.missing";
inline constexpr char AccountNotFound[] = "account.not.found";
inline constexpr char AccountGetFailed[] = "account.get.failed";
inline constexpr char PayloadFieldsIncorrect[] = "payload.fields.incorrect";
inline constexpr char AccountProfileNotFound[] = "account.profile.not.found";
} // namespace Common

namespace Headers {
inline constexpr char PartnerHeaderInvalid[] = "partner.header.invalid";
inline constexpr char DeviceHeaderInvalid[] = "device.header.invalid";
inline constexpr char DeviceHeaderMissing[] = "device.header.missing";
inline constexpr char PartnerHeaderMissing[] = "partner.header.missing";
} // namespace Headers

namespace AccountHeaders {
using namespace Headers;
inline constexpr char AccountHeaderInvalid[] = "account.header.invalid";
inline constexpr char AccountHeaderMissing[] = "account.header.missing";
} // namespace AccountHeaders

namespace IdentityToken {
using namespace Headers;
using Common::AuthorizationPartnerUnknown;
using Common::PayloadFieldsIncorrect;
inline constexpr char PayloadIdTokenValidationFailed[] = "payload.id-token.validation.failed";
inline constexpr char PayloadIdTokenIssuerMissing[] = "payload.id-token.issuer.missing";
inline constexpr char PayloadIdTokenAudienceUnknown[] = "payload.id-token.audience.unknown";
inline constexpr char PayloadIdTokenSubjectMissing[] = "payload.id-token.subject.missing";
inline constexpr char PayloadIdTokenInvalidSubjectIdentity[] = "payload.id-token.invalid.subject.identity";
inline constexpr char PayloadIdTokenInvalidIssuerIdentity[] = "payload.id-token.invalid.issuer.identity";
inline constexpr char PayloadIdTokenUnknownPartnerIssuer[] = "payload.id-token.unknown.partner.issuer";
inline constexpr char PayloadIdTokenParsingError[] = "payload.id-token.parsing.error";
inline constexpr char PayloadJsonInvalid[] = "payload.json.invalid";
} // namespace IdentityToken

namespace AnyProfile {
using namespace AccountHeaders;
using Common::AccountGetFailed;
using Common::AuthorizationPartnerUnknown;
inline constexpr auto& GrantAccountNotFound = Common::AccountNotFound;
} // namespace AnyProfile

// ---- Accounts

namespace CreateAccount {
using namespace IdentityToken;
inline constexpr char IdentityAlreadyUsed[] = "identity.already.used";
} // namespace CreateAccount

namespace CreateAccountGrant {
using namespace IdentityToken;
using Common::AccountNotFound;
inline constexpr char AccountIdentityNotMatching[] = "account.identity.not.matching";
inline constexpr char AccountBlocked[] = "account.blocked";
} // namespace CreateAccountGrant

namespace GetCurrentAccount {
using namespace AccountHeaders;
using Common::AccountGetFailed;
using Common::AccountNotFound;
using Common::AuthorizationPartnerUnknown;
} // namespace GetCurrentAccount

namespace UpdateAccount {
using namespace AccountHeaders;
}

namespace UpdateAccountAttributes {
using Common::AccountNotFound;
using Common::AuthorizationPartnerUnknown;
using Common::PayloadFieldsIncorrect;
inline constexpr char UpdateFailed[] = "attributes.update.failed";
} // namespace UpdateAccountAttributes

namespace DeleteAccountAccessToken {
inline constexpr char InvalidEnv[] = "access.token.invalid.env";
inline constexpr char InvalidContent[] = "access.token.invalid.content";
inline constexpr char InvalidIssuer[] = "access.token.invalid.issuer";
inline constexpr char AccountSessionExpected[] = "access.token.account.session.expected";
inline constexpr char DeviceSessionExpected[] = "access.token.device.session.expected";
} // namespace DeleteAccountAccessToken

namespace DeleteAccountAttributes {
using namespace UpdateAccountAttributes;
using Common::AuthorizationPartnerMissing;
inline constexpr char AuthorizationJwtInvalid[] = "authorization.jwt.invalid";
inline constexpr char AuthorizationHeaderInvalidFormat[] = "authorization.header.invalid.format";
inline constexpr char AuthorizationHeaderMissing[] = "authorization.header.missing";
} // namespace DeleteAccountAttributes

// ---- Their profiles

namespace UpdateAccountProfile {
using namespace AnyProfile;
using Common::AccountProfileNotFound;
inline constexpr char UpdateFailed[] = "account.profile.update.failed";
} // namespace UpdateAccountProfile

namespace SetActiveUserProfile {
using namespace AnyProfile;
using Common::AccountProfileNotFound;
inline constexpr char AccountProfileSwitchFailed[] = "account.profile.switch.failed";
inline constexpr char ProfilePinMissing[] = "account.profile.pin.missing";
inline constexpr char ProfilePinInvalid[] = "account.profile.pin.invalid";
} // namespace SetActiveUserProfile

namespace DeleteAccountProfile {
using namespace AnyProfile;
using Common::AccountProfileNotFound;
inline constexpr char AccountProfileDeleteFailed[] = "account.profile.delete.failed";
} // namespace DeleteAccountProfile

namespace AccountProfileCreation {
using namespace AnyProfile;
inline constexpr char AccountProfilesMaxExceeded[] = "account.profiles.max.exceeded";
} // namespace AccountProfileCreation

namespace GetAccountProfile {
using namespace AnyProfile;
using Common::AccountProfileNotFound;
inline constexpr char AccountProfileReadFailed[] = "account.profile.read.failed";
} // namespace GetAccountProfile

namespace ReadAccountProfile {
using namespace GetAccountProfile;
using Common::AuthorizationPartnerMissing;
} // namespace ReadAccountProfile

namespace GetAccountActiveProfile {
using namespace GetAccountProfile;
inline constexpr char ProfileHeaderMissing[] = "profile.header.missing";
} // namespace GetAccountActiveProfile

} // namespace Kest::Sdk::Account::ReasonCodes
