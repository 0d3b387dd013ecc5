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
    const char* Method;
    QString Config::CorventConfiguration::* Url;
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
    {"POST", &Urls::LoginUrl, ApiKey, {"LoginValue", "Password"}, true}
};
constexpr Operation<RefreshToken, RefreshAuth> RefreshAuthentication{
    {"POST", &Urls::TokenRefreshUrl, None, {"TokenToRefresh"}}
};
constexpr Operation<GuestLogoutRequest, Nothing> Logout{{"POST", &Urls::LogoutUrl, ApiKey}};
constexpr Operation<Nothing, Nothing> CheckAuthorization{{"GET", &Urls::CheckAuthorizationUrl, AccessToken}};

constexpr Operation<InputPairing, CreateLicensePlateResult> GetLicensePlate{
    {"POST", &Urls::LicensePlateUrl, ApiKey}
};
constexpr Operation<DeviceEmailLogin, CreateLicensePlateResult> DeviceLinkViaEmail{
    {"POST", &Urls::DeviceLinkViaEmailUrl, ApiKey, {"EmailAddress", "DeviceName"}}
};

constexpr Operation<OtpRecoveryBody, BroadcastWithSessionId> NotificationOtpRecovery{
    {"POST", &Urls::SendOneTimePasscodeEmailUrl, ApiKey}
};
constexpr Operation<RedeemOtpBody, RedeemedOtpData> OtpRedeem{
    {"POST", &Urls::RedeemOneTimePasscodeUrl, ApiKey}
};
constexpr Operation<ChangePasswordWithLoginValue, Nothing> ChangePassword{
    {"POST", &Urls::ChangePasswordUrl, AccessToken}
};
constexpr Operation<RecoveryTokenLoginBody, LoginGuest> RecoverToken{
    {"POST", &Urls::RecoverTokenUrl, ApiKey, {}, true}
};

constexpr Operation<Validation, Nothing> Validate{{"POST", &Urls::ValidateUrl, ApiKey}};
constexpr Operation<GuestEmail, GuestFlow> GetGuestFlow{{"POST", &Urls::GuestFlowUrl, ApiKey}};
constexpr Operation<InputGuest, RegisterGuestResult> CreateAccount{
    {"POST", &Urls::CreateAccountUrl, ApiKey, {"Password"}, true}
};
constexpr Operation<Nothing, Guest> GetGuestProfile{{"GET", &Urls::GuestProfileUrl, AccessToken}};
constexpr Operation<InputUpdateGuest, UpdateGuardianManagedChild> UpdateGuest{
    {"POST", &Urls::UpdateGuestMarketingUrl, AccessToken}
};
constexpr Operation<Corvent::ChangePassword, Nothing> ChangeGuestPassword{
    {"PUT", &Urls::ChangeGuestPasswordUrl, AccessToken, {"NewPassword"}}
};

constexpr Operation<Nothing, SiteConfigData> GetConfigurationSite{{"GET", &Urls::ConfigurationSiteUrl, None}};
constexpr Operation<Nothing, DocumentCodeResult> GetDisclosureDocument{{"GET", &Urls::DocumentCodeUrl, None}};
constexpr Operation<GlobalMarketingShortFormBody, Broadcasts> UpdateMarketing{
    {"POST", &Urls::MarketingUrl, ApiKey}
};
} // namespace Operations

} // namespace Pryx::Core::Authentication::Corvent
