#pragma once
// What the application adds to the session of the service client when it makes one. Everything else asks the
// session itself.

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Core/Logger.h"

namespace Pryx::Logic {

ENUM(LocationRequirements, None, Optional, Require)

// Absent when no location is wanted.
Ref<Kest::Sdk::IGeoProvider> MakeGeoProvider(
    LocationRequirements requirements, Ref<System::ILocator> locator
);

// Brings the messages of the service client into the application's log.
//     session->Logging->AddLogSink(New<SdkLogSinkProxy>(LogCategories::Sdk));
class SdkLogSinkProxy final : public Object, public Kest::Sdk::ILogSink {
public:
    explicit SdkLogSinkProxy(QString logCategory, Ref<Core::ILogger> logger = Core::Logger::Current())
        : logCategory_(std::move(logCategory)),
          logger_(std::move(logger)) {}

    void Log(const Ref<Kest::Sdk::LogEvent>& logEvent) override;

private:
    QString logCategory_;
    Ref<Core::ILogger> logger_;
};

} // namespace Pryx::Logic
