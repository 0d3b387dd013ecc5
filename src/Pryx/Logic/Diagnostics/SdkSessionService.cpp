#include "SdkSessionService.h"

namespace Pryx::Logic {

Ref<Kest::Sdk::IGeoProvider> MakeGeoProvider(
    LocationRequirements requirements, Ref<System::ILocator> locator
) {
    if (requirements == LocationRequirements::None)
        return {};
    return New<Kest::Sdk::GeoProvider>(std::move(locator), requirements == LocationRequirements::Require);
}

void SdkLogSinkProxy::Log(const Ref<Kest::Sdk::LogEvent>& logEvent) {
    const Core::LogLevel level = logEvent->Level == Kest::Sdk::LogLevel::Error ? Core::LogLevel::Error
        : logEvent->Level == Kest::Sdk::LogLevel::Warn                         ? Core::LogLevel::Warning
                                                                               : Core::LogLevel::Information;
    const Json& data = logEvent->ExtraData;
    const Value extraData = data.IsNull() ? Value() : QString::fromUtf8(data.Write());
    logger_->Log(logEvent->Message, logCategory_, level, extraData);
}

} // namespace Pryx::Logic
