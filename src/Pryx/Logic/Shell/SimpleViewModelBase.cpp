/*
 * Turns a failed activation into the view that explains it, and gathers the values that a page's
 * reports and log lines start from. A failure goes through the base handler first and then to
 * SetActivationErrorViewModelFor, which derived classes may override to choose other texts and
 * buttons. The variables come in layers: those of a failure are the virtual
 * CreateTrackingVariables with the exception added, so what a derived class puts there is reported
 * with failures too.
 */
#include "SimpleViewModelBase.h"

#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Tracking/TrackingKeys.h"
#include "Pryx/Logic/Tracking/TrackingService.h"

namespace Pryx::Logic {

SimpleViewModelBase::SimpleViewModelBase(Ref<IAppStringService> stringService)
    : ViewModelBase(false),
      stringService_(std::move(stringService)) {
    // Tests the member, because the parameter has already been moved from.
    REQUIRE(stringService_);
}

Task<bool> SimpleViewModelBase::OnBackRequestedAsync() {
    co_return true;
}

// ---- Failures

void SimpleViewModelBase::HandleActivationException(const Caught& failure) {
    ViewModelBase::HandleActivationException(failure);
    SetActivationErrorViewModelFor(failure);
}

void SimpleViewModelBase::SetActivationErrorViewModelFor(const Caught& failure) {
    Ref<Logic::ActivationErrorViewModel> error;
    // Tested first, so that a lost connection gets its own title and icon even where the general
    // test below would match as well.
    if (failure.As<NoInternetConnectionActivationException>()) {
        error = MakeNoInternetError();
    } else if (const auto* expected = failure.As<Ui::ActivationException>()) {
        error = New<Logic::ActivationErrorViewModel>(expected->Message);
        // A fatal failure keeps its message but gets no button, since trying again is not offered
        // for it.
        if (!failure.As<Ui::FatalActivationException>()) {
            error->SetPrimaryButtonContent(stringService_->btn_retry());
            error->SetPrimaryButtonCommand(RetryCommand());
        }
    }
    SetActivationErrorViewModel(error); // without one, the view says that something went wrong
}

Ref<ActivationErrorViewModel> SimpleViewModelBase::MakeNoInternetError() const {
    const auto error = New<Logic::ActivationErrorViewModel>(stringService_->network_error_message());
    error->SetTitle(stringService_->no_internet_connection());
    error->SetIcon("globe");
    error->SetPrimaryButtonContent(stringService_->btn_retry());
    error->SetPrimaryButtonCommand(RetryCommand());
    return error;
}

// ---- Reports and log

Values SimpleViewModelBase::CreateTrackingVariables(Values variables) const {
    // Written after the caller's variables, so the page's own values win where a key is the same.
    variables[TrackingKeys::PageViewId] = pageViewId_;
    variables[TrackingKeys::PageId] = PageId();
    variables[TrackingKeys::PageKey] = PageKey();
    return variables;
}

Values SimpleViewModelBase::CreateFailureTrackingVariables(const Caught& failure, Values variables) const {
    variables = CreateTrackingVariables(std::move(variables));
    variables[TrackingKeys::Exception] = New<TrackedFailure>(failure);
    return variables;
}

// As text, in which secrets are hidden: sinks keep it and show it. The query of a link may hold a key.
Values SimpleViewModelBase::GetLogContextVariables() const {
    const std::optional<QUrl> link = Parameter().As<QUrl>();
    return {{"parameter", link ? link->toString(QUrl::RemoveQuery) : Parameter().ToText()}};
}

void SimpleViewModelBase::OnStepCompleted(const char* step) {
    // Takes what follows the last "::", so Pryx::Logic::ViewModelBase is logged as ViewModelBase
    // and the step.
    const QString name = QString(metaObject()->className()).section("::", -1);
    Core::Logger::Current()->Log(
        name + " " + step, LogCategories::Application, Core::LogLevel::Information, GetLogContextVariables()
    );
}

} // namespace Pryx::Logic

#include "moc_SimpleViewModelBase.cpp"
