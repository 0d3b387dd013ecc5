#include "TokenManager.h"

#include "Kest/Sdk/Helpers/OrEmpty.h"

namespace Kest::Sdk {

static Ref<Access> MakeAccess(Ref<AccessContext> context, List<QString> modes) {
    const auto access = New<Access>();
    access->Context = std::move(context);
    access->Modes = std::move(modes);
    return access;
}

TokenManager::TokenManager(Needs needs)
    : client_(std::move(needs.Client)),
      storage_(std::move(needs.Storage)),
      geo_(std::move(needs.Geo)) {
    Require("configuration, tokenClient, accessStorage", needs.Configuration, client_, storage_);
    extras_ = OrEmpty(needs.Configuration->Extras);
    if (needs.Stored && needs.Stored->Context && needs.Stored->Context->IsSendable())
        Begin(needs.Stored); // else the grant gives a new one
}

// ---- Requests

Ref<AccessToken> TokenManager::StoredAccessToken() const {
    return active_ ? active_->Context : nullptr;
}

bool TokenManager::IsDue() const {
    const AccessContext& token = *active_->Context;
    if (!token.ExpiresIn)
        return false;
    const DateTime now = Clock::Now();
    const TimeSpan used = FromSeconds(ToSeconds(*token.ExpiresIn) * extras_->RefreshThreshold);
    return token.IsInvalid || now < token.IssuedAt || now > token.IssuedAt + used;
}

Task<Ref<AccessToken>> TokenManager::GetAccessTokenAsync(CancellationToken cancellation) {
    if (active_ && IsDue()) {
        const auto renewed = co_await Settle(RenewAsync(false, {}, cancellation));
        // While the service cannot be reached, the old token has to do, if there is one.
        if (IsAwaitingToken() ||
            (!renewed.Failed<Services::NetworkException>() &&
             !renewed.Failed<Services::ServerErrorException>()))
            co_await renewed.Work;
    }
    co_return StoredAccessToken();
}

Task<> TokenManager::RunWithAccessAsync(
    AccessCall call, Ref<MervoServiceObserver> observer, CancellationToken cancellation
) {
    const auto run = [call, observer, cancellation](Ref<AccessToken> token) {
        auto attempt = [call, token](Ref<HttpServerDataCollector> data, CancellationToken t) {
            return call(token, data, t);
        };
        return ExecuteAsync(observer, attempt, cancellation);
    };
    const auto token = co_await GetAccessTokenAsync(cancellation);
    const auto first = co_await Settle(run(token));
    if (!first.Failed<Services::EdgeUnauthorizedException>()) {
        co_await first.Work;
        co_return;
    }
    if (StoredAccessToken() == token) // else somebody was faster
        co_await RenewAsync(true, {}, cancellation);
    co_await run(StoredAccessToken());
}

// Ends with the new token, before those who listen have followed it: one of them may be waiting for the
// caller.
Task<> TokenManager::RenewAsync(bool force, QString reason, CancellationToken cancellation) {
    const auto access = active_;
    if (access->Context->RefreshToken.isEmpty() && !IsAwaitingToken())
        co_return;
    if (access == expired_) // the refresh that it would join waits for the handler, who may be the caller
        expiry_.Throw();
    const auto refreshed = co_await Settle(refreshes_->RefreshAsync(force, reason, cancellation));
    const bool hasFailed = refreshed.Failure && !refreshed.Failure.As<Cancelled>();
    if (force && hasFailed && access == active_ && !access->Context->IsInvalid) {
        access->Context->IsInvalid = true;
        followed_ = KeepAndTellAsync();
    }
    co_await refreshed.Work;
}

Task<> TokenManager::RefreshActiveAsync(QString reason) {
    const auto old = active_;
    if (IsAwaitingToken()) {
        co_await OnExpiredToken({});
        co_return;
    }
    const CancellationToken user = WhileUserStays();
    Json extraData;
    if (!reason.isNull()) {
        extraData = Json::Object();
        extraData.Add("reason", reason);
    }
    const auto exchange =
        ExchangeAsync(RefreshGrant(old->Context->RefreshToken), {}, ServiceEvents::Exchange, extraData);
    const auto exchanged = co_await Settle(exchange);
    if (active_ != old || user.stop_requested()) // somebody has signed in, or is just signing out
        co_return;
    if (co_await HandleExpiredAsync(exchanged.Failure, {}))
        co_return;
    const auto renewed = MakeAccess(co_await exchanged.Work, old->Modes);
    co_await storage_->SetAsync(renewed); // before anyone uses it: the service may take the old one no more
    if (active_ != old)
        co_return;
    active_ = renewed;
    followed_ = TellAsync();
}

Task<bool> TokenManager::HandleExpiredAsync(Caught failure, CancellationToken cancellation) {
    const auto* refused = failure.As<Services::Token::TokenExchangeBadRequestException>();
    if (!refused || !refused->HasReason(u"invalid_grant", u"expired-token") || !OnExpiredToken)
        co_return false;
    if (expired_ && expired_ == active_) // it is being asked already
        co_return false;
    expired_ = IsAccessModeSet() ? active_ : nullptr; // without a user, requests wait for the new token
    expiry_ = failure;
    const auto handled = co_await Settle(Async(OnExpiredToken, cancellation));
    expired_ = nullptr;
    co_return co_await handled.Work;
}

Task<> TokenManager::RefreshAccessTokenAsync(bool force, QString reason, CancellationToken cancellation) {
    if (!active_)
        throw InvalidOperation("A successful token exchange is required before refresh is allowed");
    if (!force && !IsDue())
        co_return;
    const auto renewed = co_await Settle(RenewAsync(force, reason, cancellation));
    // The refusal may be an old one that was only repeated: there is another chance to deal with it.
    const bool isHandled = co_await HandleExpiredAsync(renewed.Failure, cancellation);
    if (followed_)
        co_await Wait(*followed_, cancellation);
    if (!isHandled)
        co_await renewed.Work;
}

void TokenManager::MarkAsDue() {
    if (!active_)
        return;
    active_->Context->IsInvalid = true;
    // It must not replace the new token that is just being written, nor one that a locked keyring has hidden.
    if (IsAccessModeSet() && !refreshes_->IsRefreshing())
        Detach(storage_->SetAsync(active_), "Unable to keep that the token is due");
}

Task<> TokenManager::FinishRefreshAsync() {
    co_await storage_->FinishAsync();
    const bool waitsForUser = expired_ && expired_ == active_;
    if (IsAccessModeSet() && refreshes_->IsRefreshing() && !waitsForUser)
        co_await Settle(Wait(refreshes_->RefreshAsync(false), {}, 7s));
}

// ---- Another token

TokenRequest TokenManager::RequestFor(const Grant& grant) const {
    return ExchangeGrant(grant, extras_->SubjectTokenTypes.At(grant.SubjectTokenTypeKey));
}

QString TokenManager::NeededRefreshToken() const {
    if (!active_)
        throw InvalidOperation(
            "A successful token exchange is required before this type of exchange is allowed"
        );
    return RefreshToken();
}

Task<Ref<AccessContext>> TokenManager::ExchangeAsync(
    TokenRequest request, CancellationToken cancellation, const char* event, Json extraData
) {
    if (geo_)
        request.Location = co_await geo_->GetGeoLocationAsync(cancellation);
    co_return co_await client_->ExchangeAsync(request, cancellation, event, extraData);
}

Task<> TokenManager::ExchangeGrantAsync(Ref<Grant> grant, QString modeToAdd, CancellationToken cancellation) {
    const auto context = co_await ExchangeAsync(RequestFor(*grant), cancellation);
    List<QString> modes = active_ ? active_->Modes : List<QString>();
    if (!modeToAdd.isNull())
        modes.Add(modeToAdd);
    co_await ActivateAsync(context, modes);
}

Task<> TokenManager::ResetAsync(Ref<Grant> deviceGrant, CancellationToken cancellation) {
    const CancellationToken user = WhileUserStays();
    const auto context = co_await ExchangeAsync(RequestFor(*deviceGrant), cancellation);
    if (!user.stop_requested()) // else somebody has signed in meanwhile
        co_await ActivateAsync(context, {});
}

Task<> TokenManager::ResetWithNextRequestAsync() {
    const auto none = New<AccessContext>();
    none->ExpiresIn = 0s;
    none->IsInvalid = true;
    co_await ActivateAsync(none, {});
}

Task<> TokenManager::RestoreAccessStateAsync(Ref<AccessState> state, CancellationToken cancellation) {
    const auto context = co_await ExchangeAsync(RefreshGrant(state->Data->RefreshToken), cancellation);
    co_await ActivateAsync(context, state->Data->ContextState->AccessModes);
}

Task<> TokenManager::ExchangeOffDeviceTokenAsync(
    QString offDeviceRefreshToken, QString provider, CancellationToken cancellation
) {
    replaced_ = nullptr;
    const TokenRequest request = ActorGrant(NeededRefreshToken(), offDeviceRefreshToken);
    const auto context = co_await ExchangeAsync(request, cancellation);
    ThrowIfCancelled(cancellation); // also when it has just been answered
    co_await ForgetStoredUserAsync();
    replaced_ = active_;
    co_await ActivateAsync(context, {provider});
}

Task<> TokenManager::TakeBackOffDeviceTokenAsync() {
    const auto before = std::exchange(replaced_, {});
    if (!before)
        co_return;
    co_await ForgetStoredUserAsync();
    co_await ActivateAsync(before->Context, before->Modes);
}

Task<Ref<AccessContext>> TokenManager::GetAnonymousTokenAsync(
    Ref<Grant> deviceGrant, CancellationToken cancellation
) {
    return ExchangeAsync(RequestFor(*deviceGrant), std::move(cancellation), ServiceEvents::HealTokenDeviceId);
}

Task<> TokenManager::HealConfusedTokenAsync(QString deviceRefreshToken, CancellationToken cancellation) {
    const TokenRequest request = ActorGrant(deviceRefreshToken, NeededRefreshToken());
    co_await ActivateAsync(co_await ExchangeAsync(request, cancellation), {AuthorizedAccessMode});
}

Task<> TokenManager::SetActiveTokenAsync(
    Ref<AccessContext> context, bool isAuthorized, Ref<Session> updatedSession
) {
    List<QString> modes;
    if (isAuthorized)
        modes.Add(AuthorizedAccessMode);
    return ActivateAsync(std::move(context), std::move(modes), std::move(updatedSession));
}

void TokenManager::Begin(Ref<Access> access) {
    active_ = std::move(access);
    refreshes_ = New<RefreshManager>(extras_->AutoRefreshRetryPolicy, [this](QString reason) {
        return RefreshActiveAsync(std::move(reason));
    });
}

// A log-out counts even if nothing can be written any more. While nobody is signed in here, the stored token
// may be one that a locked keyring hides: it stays.
Task<> TokenManager::ForgetStoredUserAsync() {
    if (!IsAccessModeSet())
        co_return;
    std::exchange(user_, CancellationSource()).Cancel();
    co_await storage_->SetAsync({});
}

Task<> TokenManager::ActivateAsync(
    Ref<AccessContext> context, List<QString> modes, Ref<Session> updatedSession
) {
    if (modes.empty())
        co_await ForgetStoredUserAsync();
    else if (!IsAccessModeSet())
        std::exchange(user_, CancellationSource()).Cancel();
    Begin(MakeAccess(std::move(context), std::move(modes)));
    co_await KeepAndTellAsync(std::move(updatedSession));
}

Task<> TokenManager::KeepAndTellAsync(Ref<Session> updatedSession) {
    const auto kept = storage_->SetAsync(active_);
    co_await TellAsync(std::move(updatedSession));
    co_await kept;
}

// Tells everybody of the active token. Failures of listeners are their own.
Task<> TokenManager::TellAsync(Ref<Session> updatedSession) {
    const auto tell = [this, updatedSession]() -> Task<> {
        AccessTokenChangedEventArgs change;
        change.IsInvalid = active_->Context->IsInvalid;
        change.UpdatedSession = updatedSession;
        co_await AccessTokenChanged.RaiseAndWait(std::move(change));
    };
    co_await Try(Async(this, tell), "Unable to follow the new access token", Also::Cancellations);
}

// ---- What there is

bool TokenManager::IsAccessModeSet(const QString& mode) const {
    if (!active_)
        return false;
    const List<QString>& modes = active_->Modes;
    return mode.isNull() ? !modes.empty() : Contains(modes, mode);
}

QString TokenManager::RefreshToken() const {
    return active_ ? active_->Context->RefreshToken : QString();
}

Ref<AccessState> TokenManager::GetAccessState() const {
    if (!active_)
        throw InvalidOperation("Access is not available yet.");
    const auto state = New<AccessState>();
    state->Data = New<AccessStateData>();
    state->Data->RefreshToken = RefreshToken().isNull() ? "" : RefreshToken();
    state->Data->ContextState = New<ContextState>();
    state->Data->ContextState->AccessModes = active_->Modes ? active_->Modes : List<QString>::Empty();
    return state;
}

} // namespace Kest::Sdk
