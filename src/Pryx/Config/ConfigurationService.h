#pragma once
// The configuration in force. The first of the sources that answers gives it; a later load that fails leaves
// it in place. While none has ever answered, there is none: loading it fails.
//     const auto configuration = co_await configurations->GetConfigurationAsync(false, cancellation);

#include "ConfigurationSource.h"
#include "Deployment.h"
#include "Platform/System/Machine.h"
#include "Pryx/Core/Cache.h"

namespace Pryx::Config {

struct ConfigurationSourceFailedEventArgs {
    Ref<IConfigurationSource> ConfigurationSource;
    Caught Exception;
};

// For a configuration that says how long it counts: after that, or without a time at once, the next call
// loads it anew. Others count until somebody asks for the most recent one.
struct ITimeToLive {
    virtual ~ITimeToLive() = default;
    std::optional<TimeSpan> Ttl;
};

class IConfigurationService {
public:
    virtual ~IConfigurationService() = default;

    virtual const List<QString>& AvailableEnvironments() const = 0;
    virtual QString Environment() const = 0;
    virtual void SetEnvironment(const QString& environment) = 0; // counts from the next load on
    virtual Task<Ref<Configuration>> GetConfigurationAsync(
        bool checkMostRecent = false, CancellationToken cancellation = {}
    ) = 0;

    Event<ConfigurationSourceFailedEventArgs> ConfigurationSourceFailed; // the next source is asked then
};

class ConfigurationService final : public Object, public IConfigurationService {
public:
    // What the first source delivers is kept in the second one.
    ConfigurationService(
        Ref<System::ISettings> settings,
        Deployment deployment,
        Ref<IConfigurationSource> remote,
        Ref<IConfigurationSourceAndCache> cache
    );

    const List<QString>& AvailableEnvironments() const override {
        return deployment_.Settings->AvailableEnvironments;
    }
    QString Environment() const override;
    void SetEnvironment(const QString& environment) override;
    Task<Ref<Configuration>> GetConfigurationAsync(bool checkMostRecent, CancellationToken cancellation)
        override;

private:
    Task<Ref<Configuration>> LoadAsync(CancellationToken cancellation);
    Task<Ref<Configuration>> FetchAsync(
        Ref<IConfigurationSource> source, QString environment, CancellationToken cancellation
    );

    Ref<System::ISettings> settings_;
    Deployment deployment_;
    Ref<IConfigurationSource> remote_;
    Ref<IConfigurationSourceAndCache> cache_;
    SharedRun<Ref<Configuration>> loading_{Unwatched::Stops};
    Ref<Core::Cache<Ref<Configuration>>> current_ = New<Core::Cache<Ref<Configuration>>>();
};

Ref<IConfigurationService> MakeConfigurationService(const System::Machine& machine, Deployment deployment);

} // namespace Pryx::Config
