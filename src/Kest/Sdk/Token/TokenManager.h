#pragma once
// TokenManager: gets, keeps, refreshes and announces the access token of the session. docs/sessions.md tells
// how tokens and the session belong together.

#include "Kest/Sdk/Orchestration/Models/Session.h"
#include "Kest/Sdk/Storage/StoredRecord.h"
#include "RefreshManager.h"
#include "TokenClient.h"

namespace Kest::Sdk {

using AccessStorage = StoredRecord<Access>;

inline constexpr char AccessKey[] = "Access";
inline constexpr char AuthorizedAccessMode[] = "kest"; // of a signed-in account

// A caller who asked for the new token waits for what listeners defer. A request that had its token refreshed
// does not, so listeners may send requests.
struct AccessTokenChangedEventArgs : Deferrable {
    bool IsInvalid = false;
    Ref<Orchestration::Models::Session> UpdatedSession; // where the service sent it along
};

class TokenManager : public Object, public IAccessTokenProvider {
public:
    // The refresh token has expired. True when that was dealt with: another token is active.
    using TryHandleExpiredToken = std::function<Task<bool>(CancellationToken)>;

    struct Needs {
        Ref<TokenManagerConfiguration> Configuration;
        Ref<TokenClient> Client;
        Ref<AccessStorage> Storage;
        Ref<IGeoProvider> Geo; // may be absent
        Ref<Access> Stored;    // from the last run, if there is any
    };
    explicit TokenManager(Needs needs);

    // ---- Requests

    Ref<AccessToken> StoredAccessToken() const override;
    Task<Ref<AccessToken>> GetAccessTokenAsync(CancellationToken cancellation = {}) override;
    Task<> RunWithAccessAsync(
        AccessCall call, Ref<MervoServiceObserver> observer, CancellationToken cancellation
    ) override;
    Task<> RefreshAccessTokenAsync(bool force, QString reason = {}, CancellationToken cancellation = {})
        override;
    void MarkAsDue() override;

    // Once the service has refused, only force asks it again: for a user who tries again.
    bool IsRenewalRefused() const { return refreshes_ && refreshes_->Refusal(); }

    // A process that ends earlier may leave a refresh token on the disk that the service takes no more.
    Task<> FinishRefreshAsync(); // up to 7 s

    // ---- Another token. Each ends when it is kept and everybody who listens has followed it.

    // The new token may be used for what the old one was, and for the mode to add.
    Task<> ExchangeGrantAsync(Ref<Grant> grant, QString modeToAdd = {}, CancellationToken cancellation = {});
    Task<> ResetAsync(Ref<Grant> deviceGrant, CancellationToken cancellation = {}); // an anonymous one
    Task<> ResetWithNextRequestAsync(); // at once: for a user who signs out
    Task<> RestoreAccessStateAsync(Ref<AccessState> state, CancellationToken cancellation = {});
    Task<> ExchangeOffDeviceTokenAsync(
        QString offDeviceRefreshToken, QString provider, CancellationToken cancellation = {}
    );
    Task<> TakeBackOffDeviceTokenAsync(); // for the one before, if the last exchange got that far
    Task<> SetActiveTokenAsync(
        Ref<AccessContext> context, bool isAuthorized, Ref<Orchestration::Models::Session> updatedSession = {}
    );

    // For a stored token that was issued to another device
    Task<Ref<AccessContext>> GetAnonymousTokenAsync(
        Ref<Grant> deviceGrant, CancellationToken cancellation = {}
    ); // which does not become the active one
    Task<> HealConfusedTokenAsync(QString deviceRefreshToken, CancellationToken cancellation = {});

    // ---- What there is

    bool IsAccessTokenAvailable() const { return bool(active_); }
    bool IsAccessModeSet(const QString& mode = {}) const override; // without a name: any
    QString RefreshToken() const;                                  // null without a token
    Ref<AccessState> GetAccessState() const;

    // Cancelled when somebody signs in or out, or another account takes the place of the first.
    CancellationToken WhileUserStays() const { return user_.Token(); }

    Event<AccessTokenChangedEventArgs> AccessTokenChanged;
    TryHandleExpiredToken OnExpiredToken;

private:
    using Session = Orchestration::Models::Session;

    bool IsDue() const;
    // After ResetWithNextRequestAsync
    bool IsAwaitingToken() const { return !active_->Context->IsSendable(); }
    Task<> RenewAsync(bool force, QString reason, CancellationToken cancellation);
    Task<> RefreshActiveAsync(QString reason);
    Task<bool> HandleExpiredAsync(Caught failure, CancellationToken cancellation);

    TokenRequest RequestFor(const Grant& grant) const;
    QString NeededRefreshToken() const;
    Task<Ref<AccessContext>> ExchangeAsync(
        TokenRequest request,
        CancellationToken cancellation,
        const char* event = ServiceEvents::Exchange,
        Json extraData = {}
    );
    void Begin(Ref<Access> access);
    Task<> ForgetStoredUserAsync();
    Task<> ActivateAsync(Ref<AccessContext> context, List<QString> modes, Ref<Session> updatedSession = {});
    Task<> KeepAndTellAsync(Ref<Session> updatedSession = {});
    Task<> TellAsync(Ref<Session> updatedSession = {});

    Ref<TokenManagerExtrasConfiguration> extras_;
    Ref<TokenClient> client_;
    Ref<AccessStorage> storage_;
    Ref<IGeoProvider> geo_;
    Ref<Access> active_;             // absent while there is no token
    Ref<Access> replaced_;           // by the last token from another device
    CancellationSource user_;        // another one once the user has left, or come
    Ref<RefreshManager> refreshes_;  // of the active token; another one begins without its failures
    std::optional<Task<>> followed_; // the last change that nobody had to wait for
    Ref<Access> expired_;            // the user's token about which OnExpiredToken is being asked
    Caught expiry_;                  // and the refusal of its refresh
};

} // namespace Kest::Sdk
