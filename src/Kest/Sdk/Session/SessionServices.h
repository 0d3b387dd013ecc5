#pragma once
// What a session is made of. SessionCore has what all its services are made from: tokens, the device, the
// session itself. SessionServices are the services; each has its line here and one in MakeServices.

#include "Kest/Sdk/Account/AccountApi.h"
#include "Kest/Sdk/Account/UserProfileApi.h"
#include "Kest/Sdk/Activity/UserActivityApi.h"
#include "Kest/Sdk/Configuration/SdkSessionConfiguration.h"
#include "Kest/Sdk/Content/ContentApi.h"
#include "Kest/Sdk/Environment/PlatformMetrics.h"
#include "Kest/Sdk/Identity/KestIdentityApi.h"
#include "Kest/Sdk/Logging/LoggingApi.h"
#include "Kest/Sdk/Media/MediaApi.h"
#include "Kest/Sdk/Orchestration/OrchestrationApi.h"
#include "Kest/Sdk/Socket/SocketApi.h"
#include "Kest/Sdk/Telemetry/DiagnosticsApi.h"
#include "SessionManager.h"

namespace Kest::Sdk {

// clang-format off
namespace Commerce { class ICommerceApi; }
namespace Entitlement { class IEntitlementApi; }
namespace Paywall { class IPaywallApi; }
namespace Purchase { class IPurchaseApi; }
namespace Subscription { class ISubscriptionApi; }
// clang-format on

// What a session runs on. What only some of its services need may be absent; they fail then when they are
// used.
struct SessionPlatform {
    Ref<HttpStack> Http;
    Ref<ICache> Cache;
    Ref<EnvironmentInfo> Environment;
    System::DeviceFacts Device;
    Ref<IGeoProvider> Geo;
    Ref<IPlatformMetricsProvider> Metrics;
    Ref<System::IStore> Store;
    std::function<Ref<System::IWebSocket>()> MakeWebSocket;
    Ref<Media::IMediaCapabilitiesProvider> MediaCapabilities;        // absent: those of the bare player
    Ref<Orchestration::Models::DeviceAttributes> AttributesOfDevice; // absent: what the machine tells
};

struct SessionCore {
    SessionCore(
        Ref<SdkSessionConfiguration> configuration,
        SessionPlatform platform,
        Ref<Logger> logger,
        QString apiKey,
        Ref<AccessStorage> accessStorage,
        Ref<Access> storedAccess // from the last run, if there is any
    );

    // Calls the service that a section of the configuration describes: CallerOf(services->Account). One that
    // is not configured fails when it is called.
    template <class Section>
    Ref<ServiceCaller> CallerOf(const Ref<Section>& section) const {
        return MakeCaller(section ? Ref<ClientConfiguration>(section->Client) : nullptr);
    }

    Ref<SdkSessionConfiguration> Configuration;
    SessionPlatform Platform;
    Ref<Sdk::Logger> Logger;
    Ref<Orchestration::Models::DeviceAttributes> DeviceAttributes;
    Ref<TokenManager> Tokens;
    Ref<DeviceGrantStorage> DeviceGrants;
    Ref<ServiceCaller> OrchestrationCaller;
    Ref<Orchestration::IOrchestrationManager> Orchestration;
    Ref<DeviceManager> Devices;
    Ref<Identity::Kest::KestIdentityManager> Identity;
    Ref<SessionManager> Sessions;

private:
    Ref<ServiceCaller> MakeCaller(Ref<ClientConfiguration> client) const;
};

struct SessionServices {
    Ref<LoggingApi> Logging;
    Ref<Orchestration::IOrchestrationApi> Orchestration;
    Ref<Identity::Kest::KestIdentityApi> KestIdentity;
    Ref<Account::AccountApi> Account;
    Ref<UserProfile::IUserProfileApi> UserProfileApi;
    Ref<Content::ContentApi> Content;
    Ref<UserActivity::IUserActivityApi> UserActivity;
    Ref<Media::IMediaApi> Media;

    Ref<Commerce::ICommerceApi> Commerce;
    Ref<Entitlement::IEntitlementApi> EntitlementApi;
    Ref<Paywall::IPaywallApi> PaywallApi;
    Ref<Purchase::IPurchaseApi> Purchases;
    Ref<Subscription::ISubscriptionApi> Subscriptions;

    Ref<ITelemetryManager> Telemetry;
    Ref<DiagnosticsApi> Diagnostics;
    Ref<ILogSink> TelemetrySink; // takes over the log of the start
    Ref<Socket::SocketApi> Socket;
};

SessionServices MakeServices(const SessionCore& core);

} // namespace Kest::Sdk
