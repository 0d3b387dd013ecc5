#include "LifeCycleService.h"

#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

LifeCycleService::LifeCycleService(Needs needs)
    : needs_(std::move(needs)),
      alertReports_(New<DevAlertSentryLogSink>(needs_.Reports)) {
    Detach(needs_.Reports->InitializeAsync(), "Unable to deliver reports");
    Core::Logger::Current()->AddSink(alertReports_);

    System::ILifeCycle& lifeCycle = *needs_.LifeCycle;
    lifeCycle.EnteredBackground.Connect(this, [this] { SetAway(isHidden_, true); });
    lifeCycle.LeavingBackground.Connect(this, [this] { SetAway(isHidden_, false); });
    lifeCycle.Suspending.Connect(this, [this](System::SuspendingArgs& suspending) {
        SetAway(isAsleep_, true);
        suspending.Defer(needs_.Suspension->SuspendAsync());
    });
    lifeCycle.Resuming.Connect(this, [this] {
        Detach(TellIfItFailsAsync(needs_.Errors, ResumeAsync()), "Unable to resume");
        SetAway(isAsleep_, false);
    });
}

LifeCycleService::~LifeCycleService() {
    Core::Logger::Current()->RemoveSink(alertReports_);
    Detach(needs_.Reports->UninitializeAsync(), "Unable to end the reports");
}

// The user is away while no window is to be seen, and while the machine sleeps.
void LifeCycleService::SetAway(bool& reason, bool holds) {
    const bool wasAway = isHidden_ || isAsleep_;
    reason = holds;
    const bool isAway = isHidden_ || isAsleep_;
    if (isAway && !wasAway)
        Detach(needs_.Startup->EnterBackgroundAsync(), "Unable to go away");
    else if (wasAway && !isAway)
        Detach(
            TellIfItFailsAsync(needs_.Errors, needs_.Startup->LeaveBackgroundAsync({})), "Unable to come back"
        );
}

// The line often wakes later than the machine. Until then, pages keep what they show.
Task<> LifeCycleService::ResumeAsync() {
    constexpr TimeSpan Patience = 30s;
    needs_.Tracking->TrackEvent(AppStartupUrns::AppResumeStartedUrn, {});
    if (!needs_.Connectivity->IsOnline())
        co_await Settle(Wait(needs_.Connectivity->Changed.Next({}), {}, Patience));
    co_await needs_.Suspension->ResumeAsync();
    needs_.Tracking->TrackEvent(AppStartupUrns::AppResumeCompletedUrn, {});
}

} // namespace Pryx::Logic
