#pragma once
// SuspensionService: saves the application's state when it is suspended, and brings it up to date when it
// resumes.

#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Shell/IAppExitService.h"

namespace Pryx::Logic {

class SuspensionService : public Object {
public:
    // The services that take part.
    struct Items : Object {
        std::vector<Ref<Core::UI::ISuspendable>> All;
    };

    SuspensionService(
        Ref<Core::UI::SuspensionManager> suspensionManager,
        Ref<IAppExitService> appExitService,
        Ref<Items> suspendableItems
    )
        : manager_(std::move(suspensionManager)),
          exit_(std::move(appExitService)),
          items_(std::move(suspendableItems)) {}

    Task<> SuspendAsync();
    Task<> ResumeAsync();

private:
    Task<> SaveAllAsync();
    Task<> ForEachAsync(Task<> (Core::UI::ISuspendable::*step)());

    Ref<Core::UI::SuspensionManager> manager_;
    Ref<IAppExitService> exit_;
    Ref<Items> items_;
    std::optional<Task<>> suspension_; // the last one
};

} // namespace Pryx::Logic
