#include "SessionServices.h"

#include "Kest/Sdk/Commerce/CommerceApi.h"
#include "Kest/Sdk/Commerce/EntitlementApi.h"
#include "Kest/Sdk/Commerce/PaywallApi.h"
#include "Kest/Sdk/Commerce/PurchaseApi.h"
#include "Kest/Sdk/Commerce/SubscriptionApi.h"
#include "Kest/Sdk/Helpers/OrEmpty.h"

namespace Kest::Sdk {

static Ref<Socket::SocketManager> MakeSocket(
    const SessionCore& core, const std::function<Task<>()>& resetSession
) {
    return New<Socket::SocketManager>(
        Socket::SocketSession{
            .Access = core.Tokens,
            .GetSessionAsync = [sessions =
                                    core.Sessions](auto token) { return sessions->GetSessionAsync(token); },
            .StashedSession = [sessions = core.Sessions] { return sessions->StashedSession(); },
            .ExchangeOffDeviceTokenAsync =
                [tokens = core.Tokens](auto refreshToken, auto provider, auto cancellation) {
                    return tokens->ExchangeOffDeviceTokenAsync(refreshToken, provider, cancellation);
                },
            .TakeBackOffDeviceTokenAsync =
                [tokens = core.Tokens] { return tokens->TakeBackOffDeviceTokenAsync(); },
            .ResetAsync = resetSession,
        },
        core.Platform.MakeWebSocket,
        core.Platform.Environment,
        core.Configuration->Services->Socket
    );
}

static Ref<Media::MediaApi> MakeMedia(const SessionCore& core, const Ref<ITelemetryManager>& telemetry) {
    const auto services = core.Configuration->Services;
    const SessionPlatform& platform = core.Platform;
    const auto extras = OrEmpty(OrEmpty(services->Media)->Extras);
    Ref<Media::IMediaCapabilitiesProvider> capabilities = platform.MediaCapabilities;
    if (!capabilities)
        capabilities = New<Media::MediaCapabilitiesProvider>();
    const auto selection = New<Media::MediaSelection>(extras, capabilities);
    return New<Media::MediaApi>(Media::MediaApi::Needs{
        .Manager = New<Media::MediaManager>(Media::MediaManager::Needs{
            core.CallerOf(services->Media), platform.Http, selection, platform.Metrics, core.Logger
        }),
        .Selection = selection,
        .Configuration = extras,
        .DrmManager = New<Media::DrmManager>(
            core.CallerOf(services->Drm), OrEmpty(OrEmpty(services->Drm)->Client), core.Logger
        ),
        .AdEngineManager = New<Media::AdEngineManager>(Media::AdEngineManager::Needs{
            core.CallerOf(services->AdEngine),
            platform.Environment,
            platform.Geo,
            OrEmpty(services->AdEngine),
            core.Logger
        }),
        .TelemetryManager = telemetry,
        .Metrics = platform.Metrics,
        .CreateDrmProviders = Media::CreateMachineDrmProviders,
        .Logger = core.Logger,
    });
}

static void MakeCommerce(const SessionCore& core, SessionServices& made) {
    const auto services = core.Configuration->Services;
    made.Commerce = Commerce::MakeCommerceApi(core.CallerOf(services->Commerce), services->Commerce);
    made.EntitlementApi = Entitlement::MakeEntitlementApi(core.CallerOf(services->Entitlement));
    made.PaywallApi = Paywall::MakePaywallApi(core.CallerOf(services->Paywall));
    made.Subscriptions = Subscription::MakeSubscriptionApi(core.CallerOf(services->Subscriptions));
    made.Purchases = Purchase::MakePurchaseApi(
        core.CallerOf(services->Purchase),
        core.Tokens,
        core.Platform.Store,
        OrEmpty(OrEmpty(services->Purchase)->Extras)->RetryPolicy
    );
}

SessionServices MakeServices(const SessionCore& core) {
    const auto services = core.Configuration->Services;
    const auto telemetry = OrEmpty(
        services->Telemetry ? services->Telemetry->Extras : Ref<TelemetryManagerExtrasConfiguration>()
    );
    const auto resetSession = [sessions = core.Sessions] {
        return Async([sessions]() -> Task<> { co_await sessions->ResetAsync(); });
    };
    const auto socket = MakeSocket(core, resetSession);
    SessionServices made;
    made.Socket = New<Socket::SocketApi>(socket);
    made.Logging = New<LoggingApi>(core.Logger, telemetry->PermitAppMervoEvents);
    made.Orchestration = New<Orchestration::OrchestrationApi>(core.Orchestration, core.OrchestrationCaller);
    made.KestIdentity = New<Identity::Kest::KestIdentityApi>(
        core.CallerOf(services->KestIdentity), core.Identity, resetSession
    );
    made.Account = New<Account::AccountApi>(
        core.CallerOf(services->Account),
        core.Tokens,
        Subscription::MakeSubscriptionManager(core.CallerOf(services->Subscriptions))
    );
    made.UserProfileApi = New<UserProfile::UserProfileApi>(core.CallerOf(services->Account), core.Tokens);
    made.Content = New<Content::ContentApi>(core.CallerOf(services->Content), services->Content);
    made.UserActivity = New<UserActivity::UserActivityApi>(
        [sessions = core.Sessions] { return sessions->StashedSession(); },
        [socket](auto exposure, auto cancellation) {
            return socket->SendSocketMessageAsync(exposure, cancellation);
        },
        core.Platform.Environment,
        core.Logger
    );
    made.Telemetry = New<TelemetryManager>(
        telemetry, New<TelemetryClient>(core.CallerOf(services->Telemetry)), core.Platform.Cache, core.Logger
    );
    made.Diagnostics = New<DiagnosticsApi>(made.Telemetry);
    made.TelemetrySink = New<MervoLogSink>(
        core.Platform.Environment,
        made.Telemetry,
        core.DeviceAttributes->Model,
        core.DeviceAttributes->Manufacturer
    );
    made.Media = MakeMedia(core, made.Telemetry);
    MakeCommerce(core, made);
    return made;
}

// ---- The core

namespace {
// Where the answers of the orchestration service leave the tokens and grants that come with them.
class GrantedAccess : public Object, public Orchestration::IGrantedAccess {
public:
    GrantedAccess(Ref<TokenManager> tokens, Ref<DeviceGrantStorage> grants)
        : tokens_(std::move(tokens)),
          grants_(std::move(grants)) {}

    QString RefreshToken() const override { return tokens_->RefreshToken(); }
    CancellationToken WhileUserStays() const override { return tokens_->WhileUserStays(); }

    Task<> SetActiveTokenAsync(
        Ref<AccessContext> context, bool isAuthorized, Ref<Orchestration::Models::Session> updatedSession
    ) override {
        return tokens_->SetActiveTokenAsync(std::move(context), isAuthorized, std::move(updatedSession));
    }

    Task<> SetDeviceGrantAsync(Ref<Grant> grant) override { return grants_->SetAsync(std::move(grant)); }

private:
    Ref<TokenManager> tokens_;
    Ref<DeviceGrantStorage> grants_;
};

} // namespace

SessionCore::SessionCore(
    Ref<SdkSessionConfiguration> configuration,
    SessionPlatform platform,
    Ref<Sdk::Logger> logger,
    QString apiKey,
    Ref<AccessStorage> accessStorage,
    Ref<Access> storedAccess
)
    : Configuration(std::move(configuration)),
      Platform(std::move(platform)),
      Logger(std::move(logger)) {
    const auto services = Configuration->Services = OrEmpty(Configuration->Services);
    const auto token = OrEmpty(services->Token);
    const auto tokenClient = New<TokenClient>(OrEmpty(token->Client), Platform.Http, Logger, apiKey);

    DeviceAttributes = Platform.AttributesOfDevice
        ? Platform.AttributesOfDevice
        : DeviceAttributesOf(Platform.Device, *Platform.Environment);
    Tokens =
        New<TokenManager>(TokenManager::Needs{token, tokenClient, accessStorage, Platform.Geo, storedAccess});
    DeviceGrants = New<DeviceGrantStorage>(Platform.Cache, DeviceGrantKey);
    OrchestrationCaller = CallerOf(services->Orchestration);
    Orchestration = New<Orchestration::OrchestrationManager>(
        OrchestrationCaller, New<GrantedAccess>(Tokens, DeviceGrants)
    );
    Devices = New<DeviceManager>(
        DeviceManager::Needs{Orchestration, DeviceGrants, Platform.Environment, DeviceAttributes, apiKey}
    );
    Identity = New<Identity::Kest::KestIdentityManager>(OrEmpty(services->KestIdentity));
    Sessions = New<SessionManager>(Orchestration, Tokens, Devices, Identity);
}

Ref<ServiceCaller> SessionCore::MakeCaller(Ref<ClientConfiguration> client) const {
    return New<ServiceCaller>(OrEmpty(client), Platform.Http, Tokens, Logger);
}

} // namespace Kest::Sdk
