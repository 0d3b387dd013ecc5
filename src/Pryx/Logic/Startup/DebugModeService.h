#pragma once
// DebugModeService: the developer mode, with the address that checks its key.

#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Core/DebugModeService.h"

namespace Pryx::Logic {

class DebugModeService final : public Core::DebugModeServiceBase {
public:
    DebugModeService(
        const Ref<System::Machine>& machine, Ref<Config::ApplicationSettings> applicationSettings
    )
        : DebugModeServiceBase(*machine),
          settings_(std::move(applicationSettings)) {
        Require("applicationSettings", settings_);
    }

protected:
    QUrl GetDebugVerificationUrl(const QString& debugKey) const override;

private:
    Ref<Config::ApplicationSettings> settings_;
};

} // namespace Pryx::Logic
