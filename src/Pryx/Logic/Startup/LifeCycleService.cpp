#include "LifeCycleService.h"

namespace Pryx::Logic {

LifeCycleService::LifeCycleService(Needs needs)
    : needs_(std::move(needs)),
      alertReports_(New<DevAlertSentryLogSink>(needs_.Reports)) {
    Detach(needs_.Reports->InitializeAsync(), "Unable to deliver reports");
    Core::Logger::Current()->AddSink(alertReports_);

    System::ILifeCycle& lifeCycle = *needs_.LifeCycle;
    lifeCycle.EnteredBackground.Connect(this, [this] {
        Detach(needs_.Startup->EnterBackgroundAsync(), "Unable to go away");
    });
    lifeCycle.LeavingBackground.Connect(this, [this] {
        Detach(
            TellIfItFailsAsync(needs_.Errors, needs_.Startup->LeaveBackgroundAsync({})), "Unable to come back"
        );
    });
    lifeCycle.Suspending.Connect(this, [this](System::SuspendingArgs& suspending) {
        suspending.Defer(needs_.Suspension->SuspendAsync());
    });
    lifeCycle.Resuming.Connect(this, [this] {
        Detach(TellIfItFailsAsync(needs_.Errors, ResumeAsync()), "Unable to resume");
    });
}

LifeCycleService::~LifeCycleService() {
    Core::Logger::Current()->RemoveSink(alertReports_);
    Detach(needs_.Reports->UninitializeAsync(), "Unable to end the reports");
}

Task<> LifeCycleService::ResumeAsync() {
    needs_.Tracking->TrackEvent("app:startup:state:AppResumeStarted", {});
    co_await needs_.Suspension->ResumeAsync();
    needs_.Tracking->TrackEvent("app:startup:state:AppResumeCompleted", {});
}

} // namespace Pryx::Logic
