#include "SdkSession.h"

#include "Helpers/TokenHealHelpers.h"

namespace Kest::Sdk {

static const Operation initialize{.Api = ApiEvents::Initialize};
static const Operation restore{.Api = ApiEvents::RestoreAccessState};
static const Operation reset{.Api = ApiEvents::Reset};
static const Operation authorize{.Api = ApiEvents::SessionAuthorize};
static const Operation reauthorize{.Api = ApiEvents::Reauthorize};
static const Operation getSession{.Api = ApiEvents::GetSession};
static const Operation getSessionToken{.Api = ApiEvents::GetSessionToken};
static const Operation createSupportCode{
    .Api = ApiEvents::CreateCustomerSupportCode,
    .Service = ServiceEvents::CreateSupportCode,
    .Endpoint = "createSupportCode",
    .Token = TokenUse::Stored,
    .Answers = {Succeeds(200)},
};

static QString ViewerOf(const Ref<Orchestration::Models::Session>& session) {
    return session->Profile ? session->Profile->Id : QString();
}

SdkSession::SdkSession(SessionCore core, SessionServices services, Ref<EventBuffer> startUpEvents)
    : SessionServices(std::move(services)),
      Core(std::move(core)),
      startUpEvents_(std::move(startUpEvents)),
      customerService_(Core.CallerOf(Core.Configuration->Services->CustomerService)) {
    Core.Tokens->OnExpiredToken = [session = Weak<SdkSession>(this)](CancellationToken cancellation) {
        return session.Lock()->HandleExpiredTokenAsync(std::move(cancellation));
    };
    Core.Sessions->SessionChanged.Connect(this, [this](const SessionChangedEventArgs& change) {
        if (change.OldSession && ViewerOf(change.OldSession) != ViewerOf(change.NewSession))
            Telemetry->DropStreamSamples();
    });
}

// ---- Lifecycle

void SdkSession::RequireNew() const {
    if (isInitialized_)
        throw InvalidOperation("Already initialized.");
}

Task<> SdkSession::InitializeAsync(CancellationToken cancellation) {
    RequireNew();
    co_await Run(initialize, [this, cancellation]() -> Task<> {
        bool isNewDevice = false;
        if (Core.Tokens->IsAccessTokenAvailable())
            co_await RefreshStoredTokenAsync(cancellation);
        else
            isNewDevice = co_await ResetAsync(cancellation);
        co_await CompleteAsync(isNewDevice);
    });
}

Task<> SdkSession::RefreshStoredTokenAsync(CancellationToken cancellation) {
    const auto token = Core.Configuration->Services->Token;
    if (token && token->Extras && token->Extras->TokenHealEnabled)
        if (co_await TryHealTokenAsync(Core.Devices, Core.Tokens, cancellation) == HealTokenResult::Success)
            co_return;
    co_await Core.Tokens->RefreshAccessTokenAsync(false, {}, cancellation);
}

Task<> SdkSession::RestoreAccessStateAsync(QString accessState, CancellationToken cancellation) {
    REQUIRE(accessState);
    RequireNew();
    co_await Run(restore, [this, accessState, cancellation]() -> Task<> {
        const auto state = FromJson<AccessState>(Json::Parse(accessState.toUtf8()));
        co_await Core.Tokens->RestoreAccessStateAsync(state, cancellation);
        co_await CompleteAsync(false);
    });
}

Task<bool> SdkSession::ResetAsync(CancellationToken cancellation) {
    return Run(reset, [this, cancellation]() -> Task<bool> {
        const bool isNewDevice = co_await Core.Sessions->ResetAsync(cancellation);
        co_await CompleteAsync(isNewDevice);
        co_return isNewDevice;
    });
}

// Once. Its own requests may reset the session, which comes here again. Nothing in it keeps a session from
// starting.
Task<> SdkSession::CompleteAsync(bool isNewDevice) {
    if (std::exchange(isCompleting_, true))
        co_return;
    if (!isNewDevice) // nothing depends on its answer
        Detach(Core.Devices->UpdateDeviceOperatingSystemAsync(), "The service was not told of the system");
    co_await Try(Telemetry->ResumeAsync(), "Unable to resume telemetry", Also::Cancellations);
    Core.Logger->TakeOver(startUpEvents_, TelemetrySink);
    isInitialized_ = true;
}

Task<> SdkSession::SuspendAsync(CancellationToken cancellation) {
    if (isInitialized_) {
        co_await Try(Telemetry->SuspendAsync(cancellation), "Unable to suspend telemetry");
        Socket->Suspend();
    }
    co_await Core.Tokens->FinishRefreshAsync(); // which telemetry may have begun
}

Task<> SdkSession::ResumeAsync(CancellationToken cancellation) {
    if (!isInitialized_)
        co_return;
    co_await Try(Telemetry->ResumeAsync(cancellation), "Unable to resume telemetry");
    const bool force = Core.Tokens->IsRenewalRefused();
    co_await Try(
        Core.Tokens->RefreshAccessTokenAsync(force, {}, cancellation), "Unable to refresh the access token"
    );
    Detach(Socket->ResumeAsync(), "Unable to resume the event socket");
}

void SdkSession::TryAgain() {
    if (Core.Tokens->IsRenewalRefused())
        Detach(Core.Tokens->RefreshAccessTokenAsync(true), "Unable to refresh the access token");
}

// ---- Who is signed in

Task<> SdkSession::AuthorizeAsync(QString grant, QString provider, CancellationToken cancellation) {
    REQUIRE(grant, provider);
    co_await Run(authorize, [this, grant, provider, cancellation]() -> Task<> {
        const auto accountGrant = New<Grant>("account");
        accountGrant->Assertion = grant;
        co_await Core.Tokens->ExchangeGrantAsync(accountGrant, provider, cancellation);
    });
}

Task<> SdkSession::ReauthorizeAsync(CancellationToken cancellation) {
    return Run(reauthorize, [this, cancellation]() -> Task<> {
        co_await Core.Tokens->RefreshAccessTokenAsync(true, {}, cancellation);
    });
}

void SdkSession::SetAuthenticationExpiredCallback(TokenManager::TryHandleExpiredToken callback) {
    expiredCallback_ = std::move(callback);
}

// Without a user nothing is lost by beginning anew.
Task<bool> SdkSession::HandleExpiredTokenAsync(CancellationToken cancellation) {
    if (Core.Tokens->IsAccessModeSet())
        co_return expiredCallback_ ? co_await expiredCallback_(cancellation) : false;
    co_await ResetAsync(cancellation);
    co_return true;
}

// ---- What the service knows

Task<Ref<Orchestration::Models::Session>> SdkSession::GetSessionAsync(CancellationToken cancellation) {
    return Run(getSession, [this, cancellation]() -> Task<Ref<Orchestration::Models::Session>> {
        co_return co_await Core.Sessions->GetSessionAsync(cancellation);
    });
}

Task<Ref<Orchestration::Models::Experiment>> SdkSession::GetExperimentAssignmentAsync(
    QString featureId, CancellationToken cancellation
) {
    const auto read = Core.Sessions->GetSessionAsync(cancellation);
    const auto session = co_await ServiceCaller::TranslateAsync(getSession, read);
    if (session)
        for (const auto& experiment : session->Experiments)
            if (experiment && experiment->FeatureId == featureId)
                co_return experiment;
    co_return nullptr;
}

Task<QString> SdkSession::GetSessionTokenAsync(CancellationToken cancellation) {
    return Run(getSessionToken, [this, cancellation]() -> Task<QString> {
        const auto token = co_await Core.Tokens->GetAccessTokenAsync(cancellation);
        if (!token)
            throw InvalidOperation("There is no access token yet.");
        co_return token->Token;
    });
}

Task<QString> SdkSession::CreateCustomerSupportCodeAsync(CancellationToken cancellation) {
    const auto answer = co_await customerService_->CallAsync(createSupportCode, {}, cancellation);
    co_return QString::fromUtf8(answer.Body);
}

QString SdkSession::GetAccessState() const {
    LogMervoEvent(Core.Logger, this, MervoKind::Api, ApiEvents::GetAccessState);
    return QString::fromUtf8(ToJson(*Core.Tokens->GetAccessState()).Write());
}

// ---- Creation

// The application tells the user why there is no session.
[[noreturn]] static void ThrowWithoutConfiguration(const Caught& failure) {
    using namespace Services::Configuration;
    if (failure.As<GetConfigurationBadRequestException>() || failure.As<GetConfigurationNotFoundException>())
        throw Configuration::ConfigurationNotFoundException(failure);
    if (failure.As<Services::ServerErrorException>())
        throw TemporarilyUnavailableException(failure);
    if (failure.As<Services::NetworkException>())
        throw NetworkConnectionException(failure);
    if (failure.As<Services::ServiceRequestException>())
        throw UnexpectedErrorException(failure);
    failure.Throw();
}

// Every request has them, and the socket's connections too. What an endpoint sets itself stays.
static void ApplyCommonHeaders(const SdkSessionConfiguration& configuration, HttpStack& http) {
    const auto socket = configuration.Services ? configuration.Services->Socket : nullptr;
    for (const auto& [name, value] : configuration.CommonHeaders) {
        http.DefaultHeaders.Add(name.toUtf8(), value.toUtf8());
        if (socket && socket->Client)
            for (const auto& [endpointName, endpoint] : socket->Client->Endpoints)
                if (endpoint && !endpoint->Headers.Find(name))
                    endpoint->Headers[name] = value;
    }
}

Task<Ref<SdkSession>> SdkSession::CreateAsync(
    BootstrapConfiguration bootstrap,
    ConfigDomains domains,
    SessionPlatform platform,
    CancellationToken cancellation
) {
    Require(
        "clientId, clientApiKey, environment",
        bootstrap.ClientId,
        bootstrap.ClientApiKey,
        bootstrap.Environment
    );
    const auto logger = New<Logger>(bootstrap.IsDebugEnabled ? LogLevel::Debug : LogLevel::Info);
    const auto startUpEvents = New<EventBuffer>();
    logger->AddSink(startUpEvents);
    const auto manager = New<ConfigurationManager>(
        ConfigurationManager::Needs{domains, platform.Http, platform.Cache, logger, platform.Environment}
    );
    const auto accessStorage = New<AccessStorage>(platform.Cache, AccessKey);
    auto create = [=]() -> Task<Ref<SdkSession>> {
        const auto storedAccess = accessStorage->GetAsync(cancellation); // the keyring may take its time
        const auto fetched = co_await Settle(manager->GetConfigurationAsync(bootstrap, cancellation));
        if (fetched.Failure)
            ThrowWithoutConfiguration(fetched.Failure);
        const auto configuration = co_await fetched.Work;
        ApplyCommonHeaders(*configuration, *platform.Http);
        const SessionCore core(
            configuration, platform, logger, bootstrap.ClientApiKey, accessStorage, co_await storedAccess
        );
        co_return New<SdkSession>(core, MakeServices(core), startUpEvents);
    };
    co_return co_await RunAsMervoEventAsync(logger, manager.Get(), ApiEvents::Create, create);
}

Task<Ref<SdkSession>> SdkSessionFactory::CreateAsync(
    BootstrapConfiguration bootstrap,
    ConfigDomains domains,
    Ref<IGeoProvider> geo,
    Ref<IPlatformMetricsProvider> metrics,
    CancellationToken cancellation,
    const System::Machine* machine,
    Ref<Media::IMediaCapabilitiesProvider> mediaCapabilities,
    Ref<Orchestration::Models::DeviceAttributes> attributesOfDevice
) {
    const QString scope = "kest.sdk." + bootstrap.ClientId + u'.' + bootstrap.Environment;
    SessionPlatform platform{
        .Http = New<HttpStack>(machine->Http),
        .Cache = New<FileCache>(machine->Cache, machine->Secrets, scope, machine->Local),
        .Environment = New<EnvironmentInfo>(machine->Device, machine->Package),
        .Device = machine->Device,
        .Geo = std::move(geo),
        .Metrics = std::move(metrics),
        .Store = machine->Store,
        .MakeWebSocket = machine->MakeWebSocket,
        .MediaCapabilities = std::move(mediaCapabilities),
        .AttributesOfDevice = std::move(attributesOfDevice),
    };
    if (!bootstrap.SchemaRegistry.isEmpty())
        platform.Environment->SchemaRegistry = bootstrap.SchemaRegistry;
    return SdkSession::CreateAsync(
        std::move(bootstrap), std::move(domains), std::move(platform), std::move(cancellation)
    );
}

Task<Ref<SdkSession>> SdkSessionFactory::CreateAsync(
    QString clientId,
    QString clientApiKey,
    QString environment,
    ConfigDomains domains,
    CancellationToken cancellation,
    const System::Machine* machine
) {
    return CreateAsync(
        {.ClientId = std::move(clientId),
         .ClientApiKey = std::move(clientApiKey),
         .Environment = std::move(environment)},
        std::move(domains),
        New<GeoProvider>(machine->Locator, true),
        {},
        std::move(cancellation),
        machine
    );
}

} // namespace Kest::Sdk
