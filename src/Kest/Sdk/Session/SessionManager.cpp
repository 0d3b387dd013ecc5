#include "SessionManager.h"

#include "Kest/Sdk/Orchestration/Requests.h"

namespace Kest::Sdk {

SessionManager::SessionManager(
    Ref<Orchestration::IOrchestrationManager> orchestration,
    Ref<TokenManager> tokens,
    Ref<DeviceManager> devices,
    Ref<Identity::Kest::KestIdentityManager> identity
)
    : orchestration_(std::move(orchestration)),
      tokens_(std::move(tokens)),
      devices_(std::move(devices)),
      identity_(std::move(identity)) {
    stash_->SetStashPopulateTask([orchestration = orchestration_](CancellationToken cancellation) {
        return orchestration->QueryAsync(Orchestration::Requests::ActiveSessionRequest, cancellation);
    });
    tokens_->AccessTokenChanged.Connect(this, [this](AccessTokenChangedEventArgs& change) {
        OnTokenChanged(change);
    });
}

Task<Ref<Orchestration::Models::Session>> SessionManager::GetSessionAsync(CancellationToken cancellation) {
    co_await stash_->EnsureStashFreshnessAsync(cancellation);
    Announce();
    co_return last_;
}

Ref<Orchestration::Models::Session> SessionManager::StashedSession() const {
    const auto& stashed = stash_->GetStashValue();
    return stashed ? stashed : last_;
}

void SessionManager::Announce() {
    const auto now = stash_->GetStashValue();
    if (now && now != last_)
        Guarded("Unable to follow the session", [&] {
            SessionChanged.Raise({std::exchange(last_, now), now});
        })();
}

void SessionManager::OnTokenChanged(AccessTokenChangedEventArgs& change) {
    const bool isReading = stash_->IsPopulating();
    if (change.UpdatedSession)
        stash_->SetStashValue(change.UpdatedSession);
    else
        stash_->ClearStash(); // a read under way begins anew, with the new token
    if (change.IsInvalid)
        return;
    const auto session = GetSessionAsync();
    const auto read = Try(session, "Unable to read the session", {}, Also::Cancellations);
    // The read may be what brought the new token: then its raiser must not wait for it.
    if (isReading)
        Detach(read, "Unable to read the session");
    else
        change.Defer(read);
    Detach(RepeatAfterFailureAsync(session), "Unable to read the session again");
}

// Others wait to hear of the change, a page of a payment for example: a failure is not the end of it. An
// attempt that is refused may bring another token, which tries by itself: the pauses grow all the same.
Task<> SessionManager::RepeatAfterFailureAsync(Task<Ref<Session>> read) {
    const auto token = tokens_->StoredAccessToken();
    const auto outcome = co_await Settle(read);
    if (!outcome.Failure) {
        retryPause_ = ShortestRetryPause;
    } else if (tokens_->StoredAccessToken() == token) {
        retry_ = Timer(retryPause_, [this] {
            Detach(RepeatAfterFailureAsync(GetSessionAsync()), "Unable to read the session again");
        });
        retryPause_ = std::min<TimeSpan>(2 * retryPause_, 1min);
    }
}

Task<bool> SessionManager::GetAnonymousAccessAsync(CancellationToken cancellation) {
    const auto grant = co_await devices_->GetCachedDeviceGrantAsync(cancellation);
    if (grant)
        co_await tokens_->ResetAsync(grant, cancellation);
    else
        co_await devices_->CreateDeviceGrantAsync(cancellation);
    identity_->ClearIdentityToken();
    co_return !grant;
}

static bool IsGrantOutdated(const Caught& failure) {
    const auto* refused = failure.As<Services::Token::TokenExchangeBadRequestException>();
    return refused &&
        (refused->HasReason(u"invalid_grant", u"expired-token") ||
         refused->HasReason(u"invalid_grant", u"invalid-token"));
}

// A user who signs out is gone from here on, whatever becomes of the connection.
Task<bool> SessionManager::ResetAsync(CancellationToken cancellation) {
    if (tokens_->IsAccessModeSet()) {
        identity_->ClearIdentityToken();
        co_await tokens_->ResetWithNextRequestAsync();
    }
    auto replaced = co_await Settle(GetAnonymousAccessAsync(cancellation));
    if (IsGrantOutdated(replaced.Failure)) {
        co_await devices_->DeleteDeviceGrantAsync();
        replaced = co_await Settle(GetAnonymousAccessAsync(cancellation));
    }
    co_return co_await replaced.Work;
}

} // namespace Kest::Sdk
