#include "SdkSessionService.h"

namespace Pryx::Logic {

Ref<Kest::Sdk::IGeoProvider> MakeGeoProvider(
    LocationRequirements requirements, Ref<System::ILocator> locator
) {
    if (requirements == LocationRequirements::None)
        return {};
    return New<Kest::Sdk::GeoProvider>(std::move(locator), requirements == LocationRequirements::Require);
}

static Core::LogLevel LevelOf(const Kest::Sdk::LogEvent& event) {
    if (event.Level == Kest::Sdk::LogLevel::Error && !event.TellsOfCancellation)
        return Core::LogLevel::Error;
    return event.Level == Kest::Sdk::LogLevel::Warn ? Core::LogLevel::Warning : Core::LogLevel::Information;
}

void SdkLogSinkProxy::Log(const Ref<Kest::Sdk::LogEvent>& logEvent) {
    const Core::LogLevel level = LevelOf(*logEvent);
    const Json& data = logEvent->ExtraData;
    const Value extraData = data.IsNull() ? Value() : QString::fromUtf8(data.Write());
    logger_->Log(logEvent->Message, logCategory_, level, extraData);
}

} // namespace Pryx::Logic
