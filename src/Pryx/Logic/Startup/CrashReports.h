#pragma once
// SentryService: reports crashes and faults to the operator of the service, in the envelope format of its
// collector. A report lies on the disk until it has been delivered, so that none is lost with the network or
// with the process. Without a key, or while a child watches, there are none.

#include "Platform/System/Machine.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Config/MediaConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"

namespace Pryx::Logic {

class SentryService : public Object, public ISentryService {
public:
    struct Parts {
        Ref<System::IHttpClient> Http;
        Ref<System::IFolder> Folder;
        Ref<System::ISettings> Settings;
        Ref<Config::SentryConfiguration> Configuration;
        Ref<IProfileService> ProfileService;
        QString Environment;
        System::Version AppVersion;
        std::function<Dict<QString>()> Tags; // facts about build, device and playback
        QByteArray LastCrash;                // see ILifeCycle
    };

    explicit SentryService(Parts parts);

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

    Parts parts_;
    CancellationSource running_;
    SharedRun<bool> delivery_{Unwatched::Stops};
};

// The tags that do not depend on playback.
Dict<QString> DescribeBuildAndDevice(
    const System::PackageFacts& package, const QString& configVersion, const QString& language
);

} // namespace Pryx::Logic
