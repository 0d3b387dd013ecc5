#pragma once
// AppExitService: ends or restarts the process.

#include "Platform/System/LifeCycle.h"
#include "Pryx/Logic/Shell/IAppExitService.h"

namespace Pryx::Logic {

class AppExitService final : public Object, public IAppExitService {
public:
    explicit AppExitService(Ref<System::ILifeCycle> lifeCycle) : lifeCycle_(std::move(lifeCycle)) {}

    Task<> ExitAppAsync() override;
    Task<> RestartAppAsync(QString launchArguments) override;

private:
    Ref<System::ILifeCycle> lifeCycle_;
};

} // namespace Pryx::Logic
