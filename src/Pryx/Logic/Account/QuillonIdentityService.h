#pragma once
// IQuillonIdentityService: the main road of signing in, and of changing the password or the e-mail address.
// Refusals arrive as the service client's failures. ActionGrants keeps what the user has proven.
//     const auto proof = co_await identity->AuthenticateWithOtpAsync(email, passcode, cancellation);
//     co_await identity->LoginAsync(proof->ActionGrant, cancellation);

#include "Kest/Sdk/Identity/IdentityModels.h"
#include "Kest/Sdk/Orchestration/Models/OtherDevice.h"
#include "Kest/Sdk/Orchestration/Models/SignIn.h"
#include "Kest/Sdk/Orchestration/Request.h"

namespace Pryx::Logic {

class IQuillonIdentityService {
public:
    using Operations = Kest::Sdk::Orchestration::Models::Operations;
    using LoginResult = Kest::Sdk::Orchestration::Models::LoginResult;
    using LicensePlate = Kest::Sdk::Orchestration::Models::RequestLicensePlateResult;
    using OtpResult = Kest::Sdk::Orchestration::Models::AuthenticateWithOtpResult;
    using OtpRequestReason = Kest::Sdk::Identity::Kest::OneTimePasscodeRequestReason;

    virtual ~IQuillonIdentityService() = default;

    // A result is absent when the service has sent none.
    virtual Task<Ref<Operations>> CheckAsync(QString email, CancellationToken cancellation) = 0;
    virtual Task<Ref<LoginResult>> LoginAsync(
        QString email, QString password, CancellationToken cancellation
    ) = 0;
    virtual Task<QString> LoginAsync(QString actionGrant, CancellationToken cancellation) = 0; // a new grant
    virtual Task<Ref<LicensePlate>> RequestLicensePlateAsync(CancellationToken cancellation) = 0;

    // A pass code by e-mail gives an action grant. It signs nobody in.
    virtual Task<> RequestOtpAsync(
        QString email, OtpRequestReason reason, CancellationToken cancellation
    ) = 0;
    virtual Task<Ref<OtpResult>> AuthenticateWithOtpAsync(
        QString email, QString otp, CancellationToken cancellation
    ) = 0;

    virtual Task<> UpdatePasswordAsync(
        QString actionGrant, QString newPassword, bool logoutAllDevices, CancellationToken cancellation
    ) = 0;
    virtual Task<> UpdateEmailAsync(
        QString actionGrant, QString newEmail, bool logoutAllDevices, CancellationToken cancellation
    ) = 0;
};

class QuillonIdentityService : public Object, public IQuillonIdentityService {
public:
    explicit QuillonIdentityService(Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService);

    Task<Ref<Operations>> CheckAsync(QString email, CancellationToken cancellation) override;
    Task<Ref<LoginResult>> LoginAsync(QString email, QString password, CancellationToken cancellation)
        override;
    Task<QString> LoginAsync(QString actionGrant, CancellationToken cancellation) override;
    Task<Ref<LicensePlate>> RequestLicensePlateAsync(CancellationToken cancellation) override;
    Task<> RequestOtpAsync(QString email, OtpRequestReason reason, CancellationToken cancellation) override;
    Task<Ref<OtpResult>> AuthenticateWithOtpAsync(QString email, QString otp, CancellationToken cancellation)
        override;
    Task<> UpdatePasswordAsync(
        QString actionGrant, QString newPassword, bool logoutAllDevices, CancellationToken cancellation
    ) override;
    Task<> UpdateEmailAsync(
        QString actionGrant, QString newEmail, bool logoutAllDevices, CancellationToken cancellation
    ) override;

private:
    Task<> MakeSureAsync(std::function<Task<>()> change, QString wanted, bool endsSession);

    Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService_;
    QString unanswered_; // the address or password of the last change, if nobody knows what has become of it
};

} // namespace Pryx::Logic
