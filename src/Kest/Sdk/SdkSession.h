#pragma once
// SdkSession: everything that the service client offers, for one client in one environment.

#include "Configuration/ConfigurationManager.h"
#include "Environment/GeoProvider.h"
#include "Logging/LoggingApi.h"

namespace Kest::Sdk {

// What a session runs on. What only some of its services need may be absent; they fail then when they are
// used.
struct SessionPlatform {
    Ref<HttpStack> Http;
    Ref<ICache> Cache;
    Ref<EnvironmentInfo> Environment;
    Ref<IGeoProvider> Geo;
    Ref<IPlatformMetricsProvider> Metrics;
    Ref<System::IStore> Store;
    std::function<Ref<System::IWebSocket>()> MakeWebSocket;
};

class SdkSession : public Object {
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

    SdkSession(
        Ref<SdkSessionConfiguration> configuration,
        SessionPlatform platform,
        Ref<Logger> logger,
        Ref<EventBuffer> startUpEvents
    );

    const Ref<SdkSessionConfiguration> Configuration;
    const SessionPlatform Platform;
    const Ref<LoggingApi> Logging;

private:
    Ref<Logger> logger_;
    Ref<EventBuffer> startUpEvents_; // until telemetry takes over
};

struct SdkSessionFactory {
    // On this machine, with its cache in a folder for this client and environment.
    static Task<Ref<SdkSession>> CreateAsync(
        BootstrapConfiguration bootstrap,
        ConfigDomains domains,
        Ref<IGeoProvider> geo = {},
        Ref<IPlatformMetricsProvider> metrics = {},
        CancellationToken cancellation = {},
        const System::Machine* machine = &System::Machine::Current()
    );
};

} // namespace Kest::Sdk
