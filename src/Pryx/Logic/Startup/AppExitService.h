/*
 * Ends the process through the machine's life cycle, restarts it with chosen arguments, or opens
 * the store page.
 */
#pragma once
// AppExitService: ends or restarts the process, and leads to the store.

#include "Platform/System/Machine.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Logic/Shell/IAppExitService.h"

namespace Pryx::Logic {

class AppExitService final : public Object, public IAppExitService {
public:
    AppExitService(Ref<System::Machine> machine, Ref<Config::ApplicationSettings> settings)
        : machine_(std::move(machine)),
          settings_(std::move(settings)) {}

    Task<> ExitAppAsync() override;
    Task<> RestartOrExitAppAsync(QString launchArguments) override;
    Task<> RestartInOtherFormAsync(QUrl link) override;
    Task<> LaunchStoreAsync() override;
    bool IsExitDue() const override { return isExitDue_; }

private:
    Ref<System::Machine> machine_;
    Ref<Config::ApplicationSettings> settings_;
    // Set when the store is opened, and not reset afterwards. Opening the store does not end the
    // process itself; whoever asks IsExitDue learns that the end is due.
    bool isExitDue_ = false;
};

} // namespace Pryx::Logic
