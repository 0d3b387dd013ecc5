#pragma once
// MinimumVersion: whether the service still takes this version, and what the user is told if it does not.

#include "Platform/System/Machine.h"
#include "Pryx/Config/Configuration.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Shell/IAppExitService.h"
#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic {

class MinimumVersion : public Object {
public:
    struct Needs {
        Ref<System::Machine> Machine;
        Ref<IAppStringService> Strings;
        Ref<IDialogService> Dialogs;
        Ref<IAppExitService> Exit;
    };

    explicit MinimumVersion(Needs needs) : needs_(std::move(needs)) {}

    bool TryGetIsAtLeastMinimumRequiredVersion(const Config::Configuration& configuration) const;
    Task<> ShowMinimumVersionNotificationThenCloseAppAsync();

private:
    const Needs needs_;
};

} // namespace Pryx::Logic
