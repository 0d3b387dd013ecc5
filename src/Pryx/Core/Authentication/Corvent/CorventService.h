#pragma once

#include "CorventClient.h"
#include "CorventStore.h"
#include "ICorventSignIn.h"

namespace Pryx::Core::Authentication::Corvent {

class CorventService : public Object, public ICorventSignIn {
public:
    struct Needs {
        Ref<CorventClient> Client;
        Ref<Config::CorventConfiguration> Configuration;
        Ref<System::ISecrets> Secrets;
        Ref<System::ISettings> Settings;
    };

    explicit CorventService(Needs needs);

    QString LanguagePreference() const override { return languagePreference_; }
    void SetLanguagePreference(const QString& language) override { languagePreference_ = language; }
    QString CountryCode() const override { return countryCode_; }
    void SetCountryCode(const QString& country) override { countryCode_ = country; }

    Task<Ref<SiteConfigData>> GetConfigurationSiteAsync(CancellationToken cancellation) override;
    Task<List<Ref<LegalSiteDisclosure>>> GetDisclosuresAsync(CancellationToken cancellation) override;
    Task<QString> GetDisclosureDocumentTextAsync(QString documentCode, CancellationToken cancellation)
        override;
    Task<Ref<Broadcasts>> UpdateMarketingAsync(
        QString email,
        List<Ref<MarketingStatus>> marketing,
        List<QString> legalAssertions,
        CancellationToken cancellation
    ) override;
    Task<bool> IsAuthenticatedAsync() override;
    Task<QString> GetRazeAsync() override;
    Task<AuthenticationResult> LoginAsync(QString username, QString password, CancellationToken cancellation)
        override;
    Task<AuthenticationResult> RefreshAuthenticationAsync(CancellationToken cancellation) override;
    Task<> CheckAuthorizationAsync(CancellationToken cancellation) override;
    Task<> LogoutAsync(CancellationToken cancellation) override;
    void ForgetUser() override;
    Task<CorventPairingData> GetRegistrationCodeAsync(Dict<Json> dataBag, CancellationToken cancellation)
        override;
    Task<CorventPairingData> DeviceLinkViaEmailAsync(
        QString email,
        QString deviceName,
        QString deviceLocation,
        Dict<Json> dataBag,
        CancellationToken cancellation
    ) override;
    Task<AuthenticationResult> WaitForAuthenticationAsync(
        CorventPairingData pairingData, CancellationToken cancellation
    ) override;
    Task<Ref<BroadcastWithSessionId>> SendOneTimePasscodeEmailAsync(
        QString email, CancellationToken cancellation
    ) override;
    Task<Ref<RedeemedOtpData>> VerifyOneTimePasscodeAsync(
        QString sessionId, QString passcode, CancellationToken cancellation
    ) override;
    Task<AuthenticationResult> ChangePasswordAndLoginAsync(
        Ref<RedeemedOtpData> redeemData, QString email, QString newPassword, CancellationToken cancellation
    ) override;
    Task<CorventAccountType> GetCorventAccountTypeAsync(QString email, CancellationToken cancellation)
        override;
    Task<Ref<GuestFlow>> GetGuestFlowAsync(QString email, CancellationToken cancellation) override;
    Task<AuthenticationResult> CreateAccountAsync(
        QString email, QString password, bool subscribedToMarketingUpdates, CancellationToken cancellation
    ) override;
    Task<Ref<Broadcasts>> CreateNrtAccountAsync(
        QString email, bool subscribed, CancellationToken cancellation
    ) override;
    Task<Ref<Profile>> GetGuestProfileAsync(CancellationToken cancellation) override;
    Task<Ref<UpdateGuardianManagedChild>> UpdateGuestAsync(
        List<Ref<MarketingStatus>> marketing, List<QString> legalAssertions, CancellationToken cancellation
    ) override;
    Task<AuthenticationResult> ChangeGuestPasswordAsync(
        QString email, QString password, QString newPassword, CancellationToken cancellation
    ) override;
    Task<AuthenticationResult> ChangeGuestEmailAsync(
        QString email, QString password, QString newEmail, CancellationToken cancellation
    ) override;

private:
    using Login = VannicResponse<MinimizedToken>;

    CallArguments Anonymous() const;
    CallArguments FromDeviceOf(const QString& email) const;
    Task<CallArguments> AsUserAsync(); // fails when nobody is logged in
    Dict<Json> WithCorrelation(Dict<Json> dataBag) const;

    template <class Data>
    Task<Login> ReadLoginAsync(Task<VannicResponse<Data>> call, QString email = {});
    Task<Login> RedeemRefreshTokenAsync(QString refreshToken, CancellationToken cancellation);
    Task<AuthenticationResult> AnnounceAsync(Login login);

    const Needs needs_;
    Ref<CorventStore> store_;
    CancellationSource user_; // a log-in that began before ForgetUser stores nothing
    ApiKeyData nextApiKeyData_;
    QString languagePreference_;
    QString countryCode_;
    Ref<SiteConfigData> site_;
    std::pair<QString, QString> siteAskedFor_; // language and country
};

} // namespace Pryx::Core::Authentication::Corvent
