#include "IdentityService.h"

namespace Pryx::Logic {

Task<> IdentityService::LogInAsync(QString email, QString password, CancellationToken cancellation) {
    const auto token = co_await session_->KestIdentity->AuthenticateAsync(email, password, cancellation);
    co_await AuthorizeIdentityAsync(token->Token, KestAuthorizationProvider, cancellation);
}

Task<> IdentityService::AuthorizeIdentityAsync(
    QString identityToken, QString authorizationProvider, CancellationToken cancellation
) {
    const auto account = session_->Account;
    const auto authorized =
        co_await Settle(account->AuthorizeAsync(identityToken, authorizationProvider, cancellation));
    if (!authorized.Failed<Kest::Sdk::Account::AccountNotFoundException>()) {
        co_await authorized.Work;
        co_return;
    }
    co_await account->CreateAccountAsync(identityToken, {}, false, cancellation);
    co_await account->AuthorizeAsync(identityToken, authorizationProvider, cancellation);
}

Task<> IdentityService::LogOutAsync(CancellationToken cancellation) {
    co_await session_->ResetAsync(cancellation);
}

Task<> IdentityService::CreateIdentityAsync(
    QString email, QString password, Dict<Json> attributes, CancellationToken cancellation
) {
    const auto token = co_await session_->KestIdentity->CreateIdentityAsync(
        email, password, attributes, false, cancellation
    );
    co_await session_->Account->CreateAndAuthorizeAsync(
        token->Token, KestAuthorizationProvider, {}, false, cancellation
    );
}

Task<> IdentityService::AuthenticateIfNeededAsync(
    QString email, QString password, CancellationToken cancellation
) {
    if (session_->KestIdentity->RequiresAuthentication())
        co_await session_->KestIdentity->AuthenticateAsync(email, password, cancellation);
}

Task<> IdentityService::UpdatePasswordAsync(
    QString email, QString password, QString newPassword, CancellationToken cancellation
) {
    co_await AuthenticateIfNeededAsync(email, password, cancellation);
    co_await session_->KestIdentity->UpdatePasswordAsync(password, newPassword, cancellation);
}

Task<> IdentityService::UpdateEmailAsync(
    QString email, QString password, QString newEmail, CancellationToken cancellation
) {
    co_await AuthenticateIfNeededAsync(email, password, cancellation);
    co_await session_->KestIdentity->UpdateEmailAsync(password, newEmail, cancellation);
}

Task<> IdentityService::LogoutAllDevicesAsync(
    QString email, QString password, CancellationToken cancellation
) {
    co_await session_->KestIdentity->AuthenticateAsync(email, password, cancellation);
    co_await session_->KestIdentity->LogoutAllDevicesAsync(cancellation);
}

} // namespace Pryx::Logic
