#pragma once
// LifeCycle: what the system tells the application, and what it knows of the last run.
//     lifeCycle->Suspending.Connect(this, [this](SuspendingArgs& e) { e.Defer(SaveAsync()); });

#include "Platform/Ground/Ground.h"

namespace System {

ENUM(PreviousEnd, NeverRan, Closed, Crashed)

struct ActivatedArgs {
    QUrl Link; // empty for a plain launch
    bool IsFirst = true;
};

struct SuspendingArgs : Deferrable {};

class ILifeCycle {
public:
    virtual ~ILifeCycle() = default;

    virtual PreviousEnd LastEnd() const = 0;
    virtual void Exit(int code = 0) = 0; // suspends, waits for what was deferred, ends the process

    Event<ActivatedArgs> Activated; // later launches hand over their link; the first one is raised by Start
    Event<> EnteredBackground;
    Event<> LeavingBackground;
    Event<SuspendingArgs> Suspending; // before the machine sleeps and before the process ends
    Event<> Resuming;
};

} // namespace System
