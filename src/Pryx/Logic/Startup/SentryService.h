#pragma once
// SentryService: reports crashes and faults to the operator of the service, in the envelope format of its
// collector. A report is stored on the disk until it has been delivered, so that none is lost with the
// network or with the process. Without a key, or while a child watches, there are none.

#include "Platform/System/Machine.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Config/MediaConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"

namespace Pryx::Logic {

// What every report says about this run of the program.
struct ReportOrigin : Object {
    QString Environment;
    System::Version AppVersion;
    std::function<Dict<QString>()> Tags; // facts about build, device and playback
    QByteArray LastCrash;                // see ILifeCycle
};

class SentryService : public Object, public ISentryService {
public:
    struct Needs {
        Ref<System::Machine> Machine;
        Ref<Config::SentryConfiguration> Configuration;
        Ref<IProfileService> ProfileService;
        Ref<ReportOrigin> Origin;
    };

    explicit SentryService(Needs needs);

    // Delivers what earlier runs have left, their crash included.
    Task<> InitializeAsync() override;
    Task<> UninitializeAsync() override;
    Task<> LogEventAsync(Core::LogEntry entry) override;

private:
    bool IsOn() const;
    Json MakeEvent(const char* level) const;
    Task<> ReportLastCrashAsync();
    Task<> KeepAsync(Json event);
    Task<> DeliverAsync(CancellationToken cancellation);
    Task<bool> SendKeptAsync(CancellationToken cancellation);
    Task<> GuardAsync(Task<> work, const char* operation) const;

    Needs needs_;
    CancellationSource running_;
    SharedRun<bool> delivery_{Unwatched::Stops};
};

// The tags that do not depend on playback.
Dict<QString> DescribeBuildAndDevice(
    const System::PackageFacts& package, const QString& configVersion, const QString& language
);

// The tags that depend on playback.
void DescribePlayback(
    const CustomMediaCapabilitiesProvider& capabilities,
    const Config::Configuration& configuration,
    DataUsageType dataUsage,
    Dict<QString>& tags
);

} // namespace Pryx::Logic
