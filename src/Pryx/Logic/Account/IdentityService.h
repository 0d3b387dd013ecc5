#pragma once
// IKestIdentityService: whether somebody is signed in, and how they leave. The service knows an identity and
// its account apart: a signed-in user has both.

#include "Kest/Sdk/SdkSession.h"

namespace Pryx::Logic {

// A session that is authorized for it is that of a signed-in user.
inline constexpr auto& KestAuthorizationProvider = Kest::Sdk::AuthorizedAccessMode;

class IKestIdentityService {
public:
    virtual ~IKestIdentityService() = default;

    virtual bool IsLoggedIn() const = 0;
    virtual Task<> LogOutAsync(CancellationToken cancellation = {}) = 0; // this device
};

// What else the service offers, and no page uses: users sign in, and change what they sign in with, by
// IQuillonIdentityService.
class IKestSignIn : public IKestIdentityService {
public:
    virtual Task<> LogInAsync(QString email, QString password, CancellationToken cancellation = {}) = 0;
    virtual Task<> CreateIdentityAsync(
        QString email, QString password, Dict<Json> attributes, CancellationToken cancellation = {}
    ) = 0;

    // For an identity that was proven elsewhere. It gets an account if it has none.
    virtual Task<> AuthorizeIdentityAsync(
        QString identityToken, QString authorizationProvider, CancellationToken cancellation = {}
    ) = 0;

    // These prove first that it is the user, where the last proof is too old.
    virtual Task<> UpdatePasswordAsync(
        QString email, QString password, QString newPassword, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<> UpdateEmailAsync(
        QString email, QString password, QString newEmail, CancellationToken cancellation = {}
    ) = 0;
    virtual Task<> LogoutAllDevicesAsync(
        QString email, QString password, CancellationToken cancellation = {}
    ) = 0;
};

class IdentityService : public Object, public IKestSignIn {
public:
    explicit IdentityService(Ref<Kest::Sdk::SdkSession> session) : session_(std::move(session)) {}

    bool IsLoggedIn() const override { return session_->IsAuthorized(KestAuthorizationProvider); }
    Task<> LogInAsync(QString email, QString password, CancellationToken cancellation) override;
    Task<> LogOutAsync(CancellationToken cancellation) override;
    Task<> CreateIdentityAsync(
        QString email, QString password, Dict<Json> attributes, CancellationToken cancellation
    ) override;
    Task<> UpdatePasswordAsync(
        QString email, QString password, QString newPassword, CancellationToken cancellation
    ) override;
    Task<> UpdateEmailAsync(QString email, QString password, QString newEmail, CancellationToken cancellation)
        override;
    Task<> LogoutAllDevicesAsync(QString email, QString password, CancellationToken cancellation) override;
    Task<> AuthorizeIdentityAsync(
        QString identityToken, QString authorizationProvider, CancellationToken cancellation
    ) override;

private:
    Task<> AuthenticateIfNeededAsync(QString email, QString password, CancellationToken cancellation);

    Ref<Kest::Sdk::SdkSession> session_;
};

} // namespace Pryx::Logic
