#pragma once
// The operations of the identity service, each with the record that it takes and the one that it gives.

#include "Models/Guest.h"
#include "Models/Pairing.h"
#include "Pryx/Config/AccountConfiguration.h"

namespace Pryx::Core::Authentication::Corvent {

enum class Authorization {
    None,
    ApiKey, // the one that the service handed out last, if it has
    AccessToken
};

struct OperationRow {
    const char* EventId; // names the operation, for whoever logs its requests
    const char* Method;
    QString Config::CorventConfiguration::* Url; // absent where the service has named the address
    Authorization Authorization;
    std::array<const char*, 2> Needed{}; // members of the request that must not be absent
    bool NamesDevice = false;            // sends the identifier of this device, and reads the new one
};

template <class Request, class Data>
struct Operation : OperationRow {};

struct Nothing : RecordOf<Nothing> {};

namespace Operations {
using enum Authorization;
using Urls = Config::CorventConfiguration;

constexpr Operation<Identity, LoginGuest> Login{
    {"guest:login", "POST", &Urls::LoginUrl, ApiKey, {"LoginValue", "Password"}, true}
};
constexpr Operation<RefreshToken, RefreshAuth> RefreshAuthentication{
    {"guest:refresh-auth", "POST", &Urls::TokenRefreshUrl, None, {"TokenToRefresh"}}
};
constexpr Operation<GuestLogoutRequest, Nothing> Logout{
    {"guest:raze:logout", "POST", &Urls::LogoutUrl, ApiKey}
};
constexpr Operation<Nothing, Nothing> CheckAuthorization{
    {"guest:check-authorization:raze", "GET", &Urls::CheckAuthorizationUrl, AccessToken}
};

constexpr Operation<InputPairing, CreateLicensePlateResult> GetLicensePlate{
    {"license-plate", "POST", &Urls::LicensePlateUrl, ApiKey}
};
constexpr Operation<DeviceEmailLogin, CreateLicensePlateResult> DeviceLinkViaEmail{
    {"notification:devicelink-via-email",
     "POST",
     &Urls::DeviceLinkViaEmailUrl,
     ApiKey,
     {"EmailAddress", "DeviceName"}}
};
constexpr Operation<VeliskLoginRequest, VeliskLoginResponse> WaitForAuthentication{
    {"velisk", "POST", nullptr, None}
};

constexpr Operation<OtpRecoveryBody, BroadcastWithSessionId> NotificationOtpRecovery{
    {"notification:otp:recovery", "POST", &Urls::SendOneTimePasscodeEmailUrl, ApiKey}
};
constexpr Operation<RedeemOtpBody, RedeemedOtpData> OtpRedeem{
    {"otp:redeem", "POST", &Urls::RedeemOneTimePasscodeUrl, ApiKey}
};
constexpr Operation<ChangePasswordWithLoginValue, Nothing> ChangePassword{
    {"clickback-token:change-password", "POST", &Urls::ChangePasswordUrl, AccessToken}
};
constexpr Operation<RecoveryTokenLoginBody, LoginGuest> RecoverToken{
    {"guest:login:recoveryToken", "POST", &Urls::RecoverTokenUrl, ApiKey, {}, true}
};

constexpr Operation<Validation, Nothing> Validate{{"validate", "POST", &Urls::ValidateUrl, ApiKey}};
constexpr Operation<GuestEmail, GuestFlow> GetGuestFlow{{"guest-flow", "POST", &Urls::GuestFlowUrl, ApiKey}};
constexpr Operation<InputGuest, RegisterGuestResult> CreateAccount{
    {"guest:register", "POST", &Urls::CreateAccountUrl, ApiKey, {"Password"}, true}
};
constexpr Operation<Nothing, Guest> GetGuestProfile{{"guest:raze", "GET", &Urls::GuestProfileUrl, AccessToken}
};
constexpr Operation<InputUpdateGuest, UpdateGuardianManagedChild> UpdateGuest{
    {"guest:raze", "POST", &Urls::UpdateGuestMarketingUrl, AccessToken}
};
constexpr Operation<Corvent::ChangePassword, Nothing> ChangeGuestPassword{
    {"guest:change-password:raze", "PUT", &Urls::ChangeGuestPasswordUrl, AccessToken, {"NewPassword"}}
};

constexpr Operation<Nothing, SiteConfigData> GetConfigurationSite{
    {"configuration:site", "GET", &Urls::ConfigurationSiteUrl, None}
};
constexpr Operation<Nothing, DocumentCodeResult> GetDisclosureDocument{
    {"document:documentCode", "GET", &Urls::DocumentCodeUrl, None}
};
constexpr Operation<GlobalMarketingShortFormBody, Broadcasts> UpdateMarketing{
    {"marketing", "POST", &Urls::MarketingUrl, ApiKey}
};
} // namespace Operations

} // namespace Pryx::Core::Authentication::Corvent
