/*
 * Answers from the configuration in memory while it is fresh, and otherwise lets the callers share
 * one load. That load asks the remote source, then the cache, and replaces current_ with what it
 * gets. Each attempt goes through FetchAsync, which also has a remote document written to the
 * cache in the background. MakeConfigurationService builds the addresses and sources and connects
 * the alert for failed sources.
 */
#include "ConfigurationService.h"

#include "Pryx/Core/Logger.h"

#include <QRegularExpression>

namespace Pryx::Config {

static const QString EnvironmentKey = "environment";

static void LogWarning(const QString& text, const Caught& failure = {}) {
    Core::Logger::Current()->Log(text + failure.Text(), Core::LogLevel::Warning);
}

ConfigurationService::ConfigurationService(
    Ref<System::ISettings> settings,
    Deployment deployment,
    Ref<IConfigurationSource> remote,
    Ref<IConfigurationSourceAndCache> cache
)
    : settings_(std::move(settings)),
      deployment_(std::move(deployment)),
      remote_(std::move(remote)),
      cache_(std::move(cache)) {}

QString ConfigurationService::Environment() const {
    return settings_->Get(EnvironmentKey).As<QString>().value_or(deployment_.Settings->DefaultEnvironment);
}

void ConfigurationService::SetEnvironment(const QString& environment) {
    settings_->Set(EnvironmentKey, environment);
    // A load under way has read the previous environment, so later callers must not join it.
    loading_.Drop();
}

Task<Ref<Configuration>> ConfigurationService::GetConfigurationAsync(
    bool checkMostRecent, CancellationToken cancellation
) {
    if (current_->IsFresh() && !checkMostRecent)
        co_return current_->CachedValue();
    // Settle hands a failure back as a value, so that the last configuration can still be returned
    // below.
    const auto loaded = co_await Settle(loading_.Join(cancellation, [this](CancellationToken token) {
        return LoadAsync(token);
    }));
    if (!loaded.Failure)
        co_return co_await loaded.Work;
    const Ref<Configuration> last = current_->CachedValue();
    // A fatal failure or a cancellation reaches the caller even when an older configuration
    // exists.
    if (!last || loaded.Failure.IsFatalOrCanceled())
        loaded.Failure.Throw();
    co_return last;
}

Task<Ref<Configuration>> ConfigurationService::LoadAsync(CancellationToken cancellation) {
    // Read once, because the setting can change while the sources are awaited; both sources and
    // the comparison below use this value.
    const QString environment = Environment();
    Ref<Configuration> configuration;
    for (const Ref<IConfigurationSource>& source : {remote_, Ref<IConfigurationSource>(cache_)}) {
        const auto fetched = co_await Settle(FetchAsync(source, environment, cancellation));
        // Awaiting failed work throws again, so a cancelled or fatal attempt ends the load here
        // without asking the next source.
        if (!fetched.Failure || fetched.Failure.IsFatalOrCanceled()) {
            configuration = co_await fetched.Work;
            break;
        }
        ConfigurationSourceFailed.Raise({source, fetched.Failure});
    }
    // The order is remote, cache, remote. A failure of this third attempt goes to the caller
    // without raising the event.
    if (!configuration) // nothing is kept yet: the service deserves a second chance
        configuration = co_await FetchAsync(remote_, environment, cancellation);
    // If the environment was changed meanwhile, the waiting callers still get this result, but it
    // does not become the current one.
    if (environment == Environment()) {
        const auto limited = configuration.As<ITimeToLive>();
        current_ = New<Core::Cache<Ref<Configuration>>>(limited ? limited->Ttl : Forever, configuration);
    }
    co_return configuration;
}

// Runs detached, so it takes its arguments by value and passes an empty token: cancelling the load
// does not stop the write.
static Task<> KeepAsync(Ref<IConfigurationSourceAndCache> cache, QByteArray document, QString environment) {
    const auto kept = co_await Settle(cache->SaveConfigurationAsync(document, environment, {}));
    if (kept.Failure)
        LogWarning("Unable to persist config: ", kept.Failure);
}

Task<Ref<Configuration>> ConfigurationService::FetchAsync(
    Ref<IConfigurationSource> source, QString environment, CancellationToken cancellation
) {
    const auto fetched = co_await Settle(source->GetConfigurationAsync(environment, cancellation));
    if (fetched.Failure) {
        if (!fetched.Failure.IsFatalOrCanceled())
            LogWarning("Unable to fetch config: ", fetched.Failure);
        fetched.Failure.Throw();
    }
    const LoadedConfiguration loaded = co_await fetched.Work;
    // The source has already parsed the document here, so one that cannot be read never replaces
    // the copy. The cache's own document is not written back.
    if (source == remote_) // the start does not wait for the disk
        Detach(KeepAsync(cache_, loaded.Document, environment), "Unable to persist config");
    co_return loaded.Configuration;
}

Ref<IConfigurationService> MakeConfigurationService(const System::Machine& machine, Deployment deployment) {
    const ApplicationSettings& settings = *deployment.Settings;
    const RemoteConfigurationBuilder address{
        .BaseUriFormat =
            "{scheme}://{domain}/configs/v2.0/quenda/{runtime}/v{version}/os/{platform}/{environment}.json",
        .Scheme = settings.ConfigScheme,
        .Domain = settings.ConfigDomain,
        .Version = settings.ConfigVersion,
    };
    const bool isDesktop = address.Platform == "desktop"; // one machine may start in several forms
    static const QRegularExpression notForAFile("[^\\w.-]");
    // The domain becomes part of a file name: "a.example:8080" gives "a.example-8080".
    const QString place = QString(settings.ConfigDomain).replace(notForAFile, "-"); // another may come next
    const LocalConfigurationBuilder path{
        .Filename = (isDesktop ? "config-" : "config-" + address.Platform + '-') + place,
        .Version = settings.ConfigVersion,
    };
    const auto remote = New<RemoteConfigurationSource>(machine.Http, address, deployment.Configuration);
    const auto cache = New<LocalConfigurationSourceAndCache>(machine.Cache, path, deployment.Configuration);
    const auto service = New<ConfigurationService>(machine.Settings, std::move(deployment), remote, cache);
    service->ConfigurationSourceFailed.Connect(service.Get(), [](ConfigurationSourceFailedEventArgs& e) {
        Alert(
            QStringLiteral("Configuration source '%1' failed.").arg(e.ConfigurationSource->Name()),
            e.Exception
        );
    });
    return service;
}

} // namespace Pryx::Config
