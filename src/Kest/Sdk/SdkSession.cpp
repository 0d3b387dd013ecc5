#include "SdkSession.h"

namespace Kest::Sdk {

static bool PermitsAppEvents(const SdkSessionConfiguration& configuration) {
    const auto services = configuration.Services;
    return services && services->Telemetry && services->Telemetry->Extras &&
        services->Telemetry->Extras->PermitAppMervoEvents;
}

SdkSession::SdkSession(
    Ref<SdkSessionConfiguration> configuration,
    SessionPlatform platform,
    Ref<Logger> logger,
    Ref<EventBuffer> startUpEvents
)
    : Configuration(std::move(configuration)),
      Platform(std::move(platform)),
      Logging(New<LoggingApi>(logger, PermitsAppEvents(*Configuration))),
      logger_(std::move(logger)),
      startUpEvents_(std::move(startUpEvents)) {}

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
    const auto manager =
        New<ConfigurationManager>(domains, platform.Http, platform.Cache, logger, platform.Environment);
    auto create = [=]() -> Task<Ref<SdkSession>> {
        const auto fetched = co_await Settle(manager->GetConfigurationAsync(bootstrap, cancellation));
        if (fetched.Failure)
            ThrowWithoutConfiguration(fetched.Failure);
        const auto configuration = co_await fetched.Work;
        for (const auto& [name, value] : configuration->CommonHeaders)
            platform.Http->DefaultHeaders.Add(name.toUtf8(), value.toUtf8());
        co_return New<SdkSession>(configuration, platform, logger, startUpEvents);
    };
    co_return co_await RunAsMervoEventAsync(logger, nullptr, ApiEvents::Create, create);
}

Task<Ref<SdkSession>> SdkSessionFactory::CreateAsync(
    BootstrapConfiguration bootstrap,
    ConfigDomains domains,
    Ref<IGeoProvider> geo,
    Ref<IPlatformMetricsProvider> metrics,
    CancellationToken cancellation,
    const System::Machine* machine
) {
    const QString scope = "kest.sdk." + bootstrap.ClientId + u'.' + bootstrap.Environment;
    SessionPlatform platform{
        .Http = New<HttpStack>(machine->Http),
        .Cache = New<FileCache>(machine->Cache, machine->Secrets, scope),
        .Environment = New<EnvironmentInfo>(machine->Device, machine->Package),
        .Geo = std::move(geo),
        .Metrics = std::move(metrics),
        .Store = machine->Store,
        .MakeWebSocket = machine->MakeWebSocket,
    };
    return SdkSession::CreateAsync(
        std::move(bootstrap), std::move(domains), std::move(platform), std::move(cancellation)
    );
}

} // namespace Kest::Sdk
