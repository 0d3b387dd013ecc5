#pragma once
// ICorventSignIn: what else the identity service offers, and the application does not use: log-ins and
// accounts of its own. They leave the session with the streaming service as it is. Users sign in by
// IQuillonIdentityService.

#include "ICorventService.h"

namespace Pryx::Core::Authentication::Corvent {

// A non-registered transactor has left an e-mail address, but chosen no password.
ENUM(CorventAccountType, None, Account, NonRegisteredTransactorAccount)

struct AuthenticationResult {
    QString IdentityToken;
    Ref<VannicError> Error; // what the service still wants of the user, such as a consent
};

struct CorventPairingData {
    QString RegistrationCode; // for the screen
    QString VeliskTopic;
    int VeliskProfileId = 0;
    QString VeliskHost;
};

class ICorventSignIn : public ICorventService {
public:
    Event<> LoginStatusChanged; // not by a refresh, nor by a wait for a code

    // ---- The user's log-in

    virtual Task<bool> IsAuthenticatedAsync() = 0; // with an access token that has not run out
    virtual Task<QString> GetRazeAsync() = 0;
    virtual Task<AuthenticationResult> LoginAsync(
        QString username, QString password, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<AuthenticationResult> RefreshAuthenticationAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<> CheckAuthorizationAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<> LogoutAsync(CancellationToken cancellation = {}) = 0;

    // ---- With a code, or a link by e-mail, that is confirmed elsewhere

    virtual Task<CorventPairingData> GetRegistrationCodeAsync(
        Dict<Json> dataBag, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<CorventPairingData> DeviceLinkViaEmailAsync(
        QString email,
        QString deviceName,
        QString deviceLocation,
        Dict<Json> dataBag,
        CancellationToken cancellation = {}
    ) = 0;
    virtual Task<AuthenticationResult> WaitForAuthenticationAsync(
        CorventPairingData pairingData, CancellationToken cancellation = {}
    ) = 0;

    // ---- With a pass code, in this order

    virtual Task<Ref<BroadcastWithSessionId>> SendOneTimePasscodeEmailAsync(
        QString email, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<Ref<RedeemedOtpData>> VerifyOneTimePasscodeAsync(
        QString sessionId, QString passcode, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<AuthenticationResult> ChangePasswordAndLoginAsync(
        Ref<RedeemedOtpData> redeemData,
        QString email,
        QString newPassword,
        CancellationToken cancellation = {}
    ) = 0;

    // ---- Accounts

    virtual Task<CorventAccountType> GetCorventAccountTypeAsync(
        QString email, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<Ref<GuestFlow>> GetGuestFlowAsync(QString email, CancellationToken cancellation = {}) = 0;
    virtual Task<AuthenticationResult> CreateAccountAsync(
        QString email,
        QString password,
        bool subscribedToMarketingUpdates,
        CancellationToken cancellation = {}
    ) = 0;
    virtual Task<Ref<Broadcasts>> CreateNrtAccountAsync(
        QString email, bool subscribed, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<Ref<Profile>> GetGuestProfileAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<Ref<UpdateGuardianManagedChild>> UpdateGuestAsync(
        List<Ref<MarketingStatus>> marketing,
        List<QString> legalAssertions,
        CancellationToken cancellation = {}
    ) = 0;
    virtual Task<AuthenticationResult> ChangeGuestPasswordAsync(
        QString email, QString password, QString newPassword, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<AuthenticationResult> ChangeGuestEmailAsync(
        QString email, QString password, QString newEmail, CancellationToken cancellation = {}
    ) = 0;
};

} // namespace Pryx::Core::Authentication::Corvent
