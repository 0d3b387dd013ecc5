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
    co_return StashedSession();
}

Ref<Orchestration::Models::Session> SessionManager::StashedSession() {
    if (const auto& stashed = stash_->GetStashValue())
        last_ = stashed;
    return last_;
}

void SessionManager::OnTokenChanged(AccessTokenChangedEventArgs& change) {
    const auto old = StashedSession();
    const bool isReading = stash_->IsPopulating();
    if (change.UpdatedSession)
        stash_->SetStashValue(change.UpdatedSession);
    else
        stash_->ClearStash(); // a read under way begins anew, with the new token
    if (change.IsInvalid)
        return;
    const auto announced = Try(AnnounceAsync(old), "Unable to follow the session", Also::Cancellations);
    // The read may be what brought the new token: then its raiser must not wait for it.
    if (isReading)
        Detach(announced, "Unable to follow the session");
    else
        change.Defer(announced);
}

Task<> SessionManager::AnnounceAsync(Ref<Session> oldSession) {
    const auto session = co_await GetSessionAsync();
    if (std::exchange(announced_, session) != session) // it may have served several tokens
        SessionChanged.Raise({oldSession, session});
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

Task<bool> SessionManager::ResetAsync(CancellationToken cancellation) {
    const auto first = co_await Settle(GetAnonymousAccessAsync(cancellation));
    if (!IsGrantOutdated(first.Failure))
        co_return co_await first.Work;
    co_await devices_->DeleteDeviceGrantAsync();
    co_return co_await GetAnonymousAccessAsync(cancellation);
}

} // namespace Kest::Sdk
