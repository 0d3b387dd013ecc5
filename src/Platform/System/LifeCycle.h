#pragma once
// LifeCycle: what the system tells the application, and what it knows of the last run.
//     lifeCycle->Suspending.Connect(this, [this](SuspendingArgs& e) { e.Defer(SaveAsync()); });
//     if (!lifeCycle->Start(link)) return 0;     // in main(), when the handlers stand

#include "Platform/Foundation/Foundation.h"

namespace System {

ENUM(
    PreviousEnd,
    NeverRan,
    Closed,     // by the user or the application itself
    Terminated, // by the system, after the application was suspended
    Crashed
)

struct ActivatedArgs {
    QUrl Link; // empty for a plain launch
    bool IsFirst = true;
    bool WantsOtherForm = false; // a later launch was for the television, and this one is not, or vice versa
};

struct SuspendingArgs : Deferrable {};

class ILifeCycle : public Object {
public:
    // False: an instance of this user runs already. It has been given the link, and this process ends.
    virtual bool Start(const QUrl& link = {}) = 0;
    virtual PreviousEnd LastEnd() const = 0;  // known from Start on
    virtual QByteArray LastCrash() const = 0; // see CrashNote.h; kept from run to run until it is forgotten
    virtual void ForgetLastCrash() = 0;

    // Suspends, waits for what was deferred, ends the event loop. The same happens when the last window is
    // closed and when the system asks the process to end. The next run can be told of another end.
    virtual void Exit(int code = 0, PreviousEnd end = PreviousEnd::Closed) = 0;

    Event<ActivatedArgs> Activated; // by Start, and when later launches hand over their link

    // Nobody is there while no window is to be seen, the machine sleeps or the process ends. What starts by
    // itself asks first: the events below may have come before it could listen.
    bool IsAnybodyThere() const { return !isHidden_ && !isAsleep_; }

    // Always in this order; hidden windows bring the outer two only. Before sleep and end, what each of the
    // first two defers is awaited, because the second also takes the line away.
    Event<SuspendingArgs> EnteredBackground;
    Event<SuspendingArgs> Suspending;
    Event<> Resuming;
    Event<> LeavingBackground; // not while the windows are still hidden

    void SetHidden(bool isHidden); // the system calls these three, and tests do
    Task<> SuspendAsync();         // up to 10 s
    void Resume();

protected:
    bool isAsleep_ = false; // or ends

private:
    void EnterBackground();

    bool isHidden_ = false;
    std::optional<Task<bool>> entering_; // what the background has deferred, the last time
};

// Keeps its marker in the folder.
Ref<ILifeCycle> MakeLifeCycle(const QString& applicationName, const QString& folder);

// For tests: Exit only suspends, for all else the test stands in for the system. What is suspended otherwise
// and does not resume counts as terminated.
Ref<ILifeCycle> MakeLifeCycle();

} // namespace System
