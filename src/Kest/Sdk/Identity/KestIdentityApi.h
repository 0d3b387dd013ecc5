#pragma once
// KestIdentityApi: logging in, registering and changing what belongs to an identity. A log-in leaves its
// identity token here, which the operations on the identity need: without a valid one they fail with
// AuthenticationRequiredException.

#include "Kest/Sdk/Net/ServiceCaller.h"
#include "KestIdentityManager.h"

namespace Kest::Sdk::Identity::Kest {

class KestIdentityApi : public Object {
public:
    using ResetSession = std::function<Task<>()>;

    KestIdentityApi(Ref<ServiceCaller> service, Ref<KestIdentityManager> manager, ResetSession resetSession);

    bool RequiresAuthentication() const { return manager_->RequiresAuthentication(); }

    Task<Ref<IdentityToken>> AuthenticateAsync(
        QString email, QString password, CancellationToken cancellation = {}
    );
    Task<Ref<RedeemedPasscodeToken>> AuthenticateWithPasscodeAsync(
        QString email, QString passcode, CancellationToken cancellation = {}
    );
    Task<> RequestOneTimePasscodeAsync(
        QString email, OneTimePasscodeRequestReason reason, CancellationToken cancellation = {}
    );

    // Logs in as well, also when the identity exists already.
    Task<Ref<IdentityToken>> CreateIdentityAsync(
        QString email,
        QString password,
        Dict<Json> attributes,
        bool isTest = false,
        CancellationToken cancellation = {}
    );

    Task<Ref<Identity>> GetIdentityAsync(CancellationToken cancellation = {});
    Task<> UpdateIdentityAsync(Ref<Identity> identity, CancellationToken cancellation = {}); // its attributes
    Task<> UpdateEmailAsync(QString password, QString newEmail, CancellationToken cancellation = {});
    Task<> UpdatePasswordAsync(QString oldPassword, QString newPassword, CancellationToken cancellation = {});
    Task<> RequestPasswordResetAsync(QString email, CancellationToken cancellation = {});
    Task<> ResetPasswordAsync(QString newPassword, QString resetToken, CancellationToken cancellation = {});
    Task<> LogoutAllDevicesAsync(CancellationToken cancellation = {}); // and resets the session

    // After a log-in by passcode, which proves as much as the password
    Task<> UpdateEmailWithRedeemedPasscodeAsync(QString newEmail, CancellationToken cancellation = {});
    Task<> UpdatePasswordAsync(QString newPassword, CancellationToken cancellation = {});

private:
    Task<Ref<IdentityToken>> LogInAsync(QString email, QString password, CancellationToken cancellation);
    ServiceRequest WithIdentityToken() const; // throws without a valid one

    Ref<ServiceCaller> service_;
    Ref<KestIdentityManager> manager_;
    ResetSession resetSession_;
};

} // namespace Kest::Sdk::Identity::Kest
