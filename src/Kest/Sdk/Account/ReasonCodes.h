#pragma once
// The codes by which the account service says why it has refused a request.

namespace Kest::Sdk::Account::ReasonCodes {

inline constexpr char PartnerHeaderInvalid[] = "partner.header.invalid";
inline constexpr char PartnerHeaderMissing[] = "partner.header.missing";
inline constexpr char DeviceHeaderInvalid[] = "device.header.invalid";
inline constexpr char DeviceHeaderMissing[] = "device.header.missing";
inline constexpr char AccountHeaderInvalid[] = "account.header.invalid";
inline constexpr char AccountHeaderMissing[] = "account.header.missing";
inline constexpr char ProfileHeaderMissing[] = "profile.header.missing";
inline constexpr char AuthorizationPartnerUnknown[] = "authorization.partner.unknown";
inline constexpr char AuthorizationPartnerMissing[] = "authorization.partner.missing";
inline constexpr char AuthorizationJwtInvalid[] = "authorization.jwt.invalid";
inline constexpr char AuthorizationHeaderInvalidFormat[] = "authorization.header.invalid.format";
inline constexpr char AuthorizationHeaderMissing[] = "authorization.header.missing";
inline constexpr char PayloadIdTokenValidationFailed[] = "payload.id-token.validation.failed";
inline constexpr char PayloadIdTokenIssuerMissing[] = "payload.id-token.issuer.missing";
inline constexpr char PayloadIdTokenAudienceUnknown[] = "payload.id-token.audience.unknown";
inline constexpr char PayloadIdTokenSubjectMissing[] = "payload.id-token.subject.missing";
inline constexpr char PayloadIdTokenInvalidSubjectIdentity[] = "payload.id-token.invalid.subject.identity";
inline constexpr char PayloadIdTokenInvalidIssuerIdentity[] = "payload.id-token.invalid.issuer.identity";
inline constexpr char PayloadIdTokenUnknownPartnerIssuer[] = "payload.id-token.unknown.partner.issuer";
inline constexpr char PayloadIdTokenParsingError[] = "payload.id-token.parsing.error";
inline constexpr char PayloadJsonInvalid[] = "payload.json.invalid";
inline constexpr char PayloadFieldsIncorrect[] = "payload.fields.incorrect";
inline constexpr char IdentityAlreadyUsed[] = "identity.already.used";
inline constexpr char AccountNotFound[] = "account.not.found";
inline constexpr char AccountIdentityNotMatching[] = "account.identity.not.matching";
inline constexpr char AccountBlocked[] = "account.blocked";
inline constexpr char AccountGetFailed[] = "account.get.failed";
inline constexpr char AttributesUpdateFailed[] = "attributes.update.failed";
inline constexpr char AccountProfileNotFound[] = "account.profile.not.found";
inline constexpr char AccountProfileUpdateFailed[] = "account.profile.update.failed";
inline constexpr char AccountProfileReadFailed[] = "account.profile.read.failed";
inline constexpr char AccountProfileDeleteFailed[] = "account.profile.delete.failed";
inline constexpr char AccountProfileSwitchFailed[] = "account.profile.switch.failed";
inline constexpr char AccountProfilesMaxExceeded[] = "account.profiles.max.exceeded";
inline constexpr char ProfilePinMissing[] = "account.profile.pin.missing";
inline constexpr char ProfilePinInvalid[] = "account.profile.pin.invalid";
inline constexpr char InvalidEnv[] = "access.token.invalid.env";
inline constexpr char InvalidContent[] = "access.token.invalid.content";
inline constexpr char InvalidIssuer[] = "access.token.invalid.issuer";
inline constexpr char AccountSessionExpected[] = "access.token.account.session.expected";
inline constexpr char DeviceSessionExpected[] = "access.token.device.session.expected";

} // namespace Kest::Sdk::Account::ReasonCodes
