#pragma once
// The codes by which the identity service says why it has refused a request, by operation:
//     Case<IdentityLoginForbiddenException, …>(ReasonCodes::IdentityLogin::IdentityBlocked)

namespace Kest::Sdk::Identity::Kest::ReasonCodes {

// ---- What several operations have in common

namespace Common {
inline constexpr char PayloadJsonInvalid[] = "idp.error.payload.json.invalid";
inline constexpr char PayloadFieldsIncorrect[] = "idp.error.payload.fields.incorrect";
inline constexpr char IdentityBadCredentials[] = "idp.error.identity.bad-credentials";
inline constexpr char IdentityBlocked[] = "idp.error.identity.blocked";
inline constexpr char IdentityAlreadyExists[] = "idp.error.identity.already-exists";
inline constexpr char IdentityNotFound[] = "idp.error.identity.not-found";
inline constexpr char PasswordInvalidValue[] = "idp.error.password.invalid-value";
} // namespace Common

namespace Authorization {
inline constexpr char AuthMissing[] = "idp.error.auth.missing";
inline constexpr char AuthCannotDecode[] = "idp.error.auth.cannot-decode";
inline constexpr char AuthCannotDeserialize[] = "idp.error.auth.cannot-deserialize";
inline constexpr char AuthInvalidAudience[] = "idp.error.auth.invalid-audience";
inline constexpr char AuthInvalidIssuer[] = "idp.error.auth.invalid-issuer";
inline constexpr char AuthInvalidEnv[] = "idp.error.auth.invalid-env";
inline constexpr char AuthInvalidHeader[] = "idp.error.auth.invalid-header";
} // namespace Authorization

namespace AnyPasscode {
using Common::PayloadFieldsIncorrect;
using Common::PayloadJsonInvalid;
inline constexpr char HeaderDeviceMissing[] = "idp.error.header.device.missing";
inline constexpr char HeaderDeviceInvalid[] = "idp.error.header.device.invalid";
inline constexpr char HeaderPartnerMissing[] = "idp.error.header.partner.missing";
inline constexpr char HeaderPartnerInvalid[] = "idp.error.header.partner.invalid";
} // namespace AnyPasscode

// ---- Signing in and out

namespace IdentityLogin {
using namespace Authorization;
using Common::IdentityBadCredentials;
using Common::IdentityBlocked;
using Common::PayloadJsonInvalid;
} // namespace IdentityLogin

namespace CreateIdentity {
using namespace Authorization;
using Common::IdentityAlreadyExists;
using Common::PasswordInvalidValue;
using Common::PayloadFieldsIncorrect;
using Common::PayloadJsonInvalid;
} // namespace CreateIdentity

namespace RequestOneTimePasscode {
using namespace AnyPasscode;
inline constexpr char AuthOtpThrottled[] = "idp.error.auth.otp.throttled";
} // namespace RequestOneTimePasscode

namespace RedeemOneTimePasscode {
using namespace AnyPasscode;
using Common::IdentityBlocked;
using Common::IdentityNotFound;
inline constexpr char OtpInvalidPasscode[] = "idp.error.otp.invalid-passcode";
} // namespace RedeemOneTimePasscode

namespace LogoutAllDevices {
using namespace Authorization;
using Common::IdentityBadCredentials;
inline constexpr char AuthError[] = "idp.error.auth.error";
} // namespace LogoutAllDevices

// ---- The identity

namespace GetIdentity {
using namespace Authorization;
using Common::IdentityNotFound;
using Common::PayloadFieldsIncorrect;
inline constexpr char PayloadInvalid[] = "idp.error.payload.invalid";
} // namespace GetIdentity

namespace UpdateIdentityAttributes {
using namespace GetIdentity;
inline constexpr char UpdateFailed[] = "idp.error.attributes.update.failed";
} // namespace UpdateIdentityAttributes

namespace ChangeEmail {
using namespace Authorization;
using Common::IdentityAlreadyExists;
using Common::IdentityBadCredentials;
using Common::PayloadFieldsIncorrect;
using Common::PayloadJsonInvalid;
inline constexpr char IdentityInvalidEmailUpdate[] = "idp.error.identity.invalid-email-update";
} // namespace ChangeEmail

namespace ChangeEmailByOtp {
using namespace Authorization;
using Common::IdentityAlreadyExists;
using Common::IdentityBadCredentials;
using Common::PayloadFieldsIncorrect;
using Common::PayloadJsonInvalid;
inline constexpr char AuthInvalidAmrClaim[] = "idp.error.auth.invalid-amr-claim";
} // namespace ChangeEmailByOtp

namespace ChangePassword {
using namespace Authorization;
using Common::IdentityBadCredentials;
using Common::PasswordInvalidValue;
using Common::PayloadFieldsIncorrect;
using Common::PayloadJsonInvalid;
} // namespace ChangePassword

namespace StartPasswordReset {
using namespace Authorization;
using Common::IdentityNotFound;
using Common::PayloadJsonInvalid;
} // namespace StartPasswordReset

namespace ResetPassword {
using namespace StartPasswordReset;
using Common::PasswordInvalidValue;
inline constexpr char TokenAlreadyUsed[] = "idp.error.reset-token.already-used";
inline constexpr char TokenInvalid[] = "idp.error.reset-token.invalid";
} // namespace ResetPassword

} // namespace Kest::Sdk::Identity::Kest::ReasonCodes
