#pragma once
// SdkSession: everything that the service client offers, for one client in one environment.
//     auto session = co_await SdkSessionFactory::CreateAsync(bootstrap, domains);
//     co_await session->InitializeAsync();
//     auto me = co_await session->Orchestration->QueryAsync(MeRequest);
// Its calls fail with an ApiException. What is virtual, a substitute answers without a service.

#include "Configuration/ConfigurationManager.h"
#include "Session/SessionServices.h"

namespace Kest::Sdk {

class SdkSession : public Object, public SessionServices {
public:
    // Fetches the configuration. Throws ConfigurationNotFoundException, TemporarilyUnavailableException or
    // NetworkConnectionException when there is none to be had.
    static Task<Ref<SdkSession>> CreateAsync(
        BootstrapConfiguration bootstrap,
        ConfigDomains domains,
        SessionPlatform platform,
        CancellationToken cancellation = {}
    );

    using EventBuffer = BufferLogSink<MervoLogEvent>;

    SdkSession(SessionCore core, SessionServices services, Ref<EventBuffer> startUpEvents);

    const SessionCore Core;

    // ---- Lifecycle. One of these three at a time.

    // With the token of the last run, else as a new anonymous session. Once only, like the next.
    virtual Task<> InitializeAsync(CancellationToken cancellation = {});
    Task<> RestoreAccessStateAsync(QString accessState, CancellationToken cancellation = {});

    // Nobody is signed in afterwards. True when the device had to register.
    virtual Task<bool> ResetAsync(CancellationToken cancellation = {});

    bool IsInitialized() const { return isInitialized_; }
    virtual Task<> SuspendAsync(CancellationToken cancellation = {});
    virtual Task<> ResumeAsync(CancellationToken cancellation = {});
    void TryAgain(); // before what the user wants to repeat: a token that was refused is asked for once more

    // ---- Who is signed in

    // The grant comes from the account service; the provider names what it permits.
    Task<> AuthorizeAsync(QString grant, QString provider, CancellationToken cancellation = {});
    virtual Task<> ReauthorizeAsync(CancellationToken cancellation = {}); // though the old token is good
    virtual bool IsAuthorized(const QString& provider) const {
        return Core.Tokens->IsAccessModeSet(provider);
    }

    // Asked when a signed-in user has been away for too long. True when somebody is signed in again, or
    // nobody. Meanwhile requests with the expired token fail at once: reset the session before signing in.
    void SetAuthenticationExpiredCallback(TokenManager::TryHandleExpiredToken callback);

    // ---- What the service knows

    virtual Task<Ref<Orchestration::Models::Session>> GetSessionAsync(CancellationToken cancellation = {});
    Event<SessionChangedEventArgs>& SessionChanged() { return Core.Sessions->SessionChanged; }
    virtual Task<Ref<Orchestration::Models::Experiment>> GetExperimentAssignmentAsync(
        QString featureId, CancellationToken cancellation = {}
    ); // absent when the session takes part in none
    virtual Task<QString> GetSessionTokenAsync(CancellationToken cancellation = {});
    virtual Task<QString> CreateCustomerSupportCodeAsync(CancellationToken cancellation = {});
    QString GetAccessState() const; // secret: it is enough to restore the session

private:
    template <class Work>
    auto Run(const Operation& operation, Work work) {
        return Core.OrchestrationCaller->RunAsync(this, operation, std::move(work));
    }

    void RequireNew() const;
    Task<> RefreshStoredTokenAsync(CancellationToken cancellation);
    Task<> CompleteAsync(bool isNewDevice);
    Task<bool> HandleExpiredTokenAsync(CancellationToken cancellation);

    Ref<EventBuffer> startUpEvents_; // until telemetry takes over
    Ref<ServiceCaller> customerService_;
    TokenManager::TryHandleExpiredToken expiredCallback_;
    bool isCompleting_ = false;
    bool isInitialized_ = false;
};

struct SdkSessionFactory {
    // On this machine, with its cache in a folder for this client and environment.
    static Task<Ref<SdkSession>> CreateAsync(
        BootstrapConfiguration bootstrap,
        ConfigDomains domains,
        Ref<IGeoProvider> geo = {},
        Ref<IPlatformMetricsProvider> metrics = {},
        CancellationToken cancellation = {},
        const System::Machine* machine = &System::Machine::Current(),
        Ref<Media::IMediaCapabilitiesProvider> mediaCapabilities = {},
        Ref<Orchestration::Models::DeviceAttributes> attributesOfDevice = {}
    );

    // For a client that must know where the device is: asking for it fails when the user refuses.
    static Task<Ref<SdkSession>> CreateAsync(
        QString clientId,
        QString clientApiKey,
        QString environment,
        ConfigDomains domains,
        CancellationToken cancellation = {},
        const System::Machine* machine = &System::Machine::Current()
    );
};

} // namespace Kest::Sdk
