/*
 * Answers the region questions from two sources: the session gives the login state and the country
 * of its location, the account service the country of registration.
 */
#pragma once
// UserRegions: in which countries the user is and is at home, as far as the service knows.

#include "AccountService.h"
#include "IdentityService.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

namespace Pryx::Logic {

class UserRegions : public Object, public IUserRegions {
public:
    UserRegions(Ref<Kest::Sdk::SdkSession> session, Ref<IQuillonAccountService> accountService)
        : session_(std::move(session)),
          accountService_(std::move(accountService)) {}

    bool IsLoggedIn() const override { return session_->IsAuthorized(KestAuthorizationProvider); }

    Task<QString> GetSessionLocationAsync(CancellationToken cancellation) override {
        const auto session = co_await session_->GetSessionAsync(cancellation);
        // Without a session or a location the country is a null string, which means unknown.
        co_return session && session->Location ? session->Location->CountryCode : QString();
    }

    // No coroutine is needed here: the account service's task is handed on as it is.
    Task<QString> GetRegistrationLocationAsync(CancellationToken cancellation) override {
        return accountService_->GetRegistrationLocationAsync(std::move(cancellation));
    }

private:
    Ref<Kest::Sdk::SdkSession> session_;
    Ref<IQuillonAccountService> accountService_;
};

} // namespace Pryx::Logic
