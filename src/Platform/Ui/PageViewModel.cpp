#include "PageViewModel.h"

namespace Ui {

Task<> PageViewModel::OnActivateAsync(CancellationToken /*cancellation*/) {
    co_return;
}

Task<> PageViewModel::OnDeactivateAsync() {
    co_return;
}

Task<> PageViewModel::InitializeAsync(Value parameter, Value state) {
    parameter_ = parameter;
    state_ = state.ToDict() ? state : Value(PageState());
    try {
        OnInitialize();
    } catch (...) {
        Fail(Caught::Current());
        SetIsRetryAllowed(false); // it would begin without what was to be initialised
        co_return;
    }
    co_await ActivateAsync();
}

// Whatever fails on the way, the page lets go of what it holds.
Task<> PageViewModel::UninitializeAsync() {
    activation_.Cancel();
    if (activating_)
        co_await Settle(*activating_);
    Caught failure;
    if (ActivationState() == Activation::Activated)
        failure = (co_await Settle(DeactivateAsync())).Failure;
    SetActivationState(Activation::Unactivated);
    OnUninitialize();
    if (failure)
        failure.Throw();
}

Task<> PageViewModel::SuspendAsync() {
    if (ActivationState() == Activation::Activated)
        co_await DeactivateAsync();
}

Task<> PageViewModel::ResumeAsync() {
    if (ActivationState() == Activation::Unactivated)
        co_await ActivateAsync();
}

Task<> PageViewModel::ActivateAsync() {
    CancelOperations();
    const CancellationToken cancellation = PageToken();
    SetActivationState(Activation::Activating);
    const Task<> activating = RunActivation(cancellation);
    activating_ = activating;
    const auto outcome = co_await Settle(activating);
    if (cancellation.stop_requested())
        co_return; // the page was left, or a newer activation runs
    activating_.reset();
    if (outcome.Failure) // also a cancellation that the page has not asked for
        Fail(outcome.Failure);
    else
        SetActivationState(Activation::Activated);
}

// A coroutine of its own, so that it also catches what an override throws before it has become one.
Task<> PageViewModel::RunActivation(CancellationToken cancellation) {
    co_await OnActivateAsync(cancellation);
}

void PageViewModel::CancelOperations() {
    std::exchange(activation_, CancellationSource()).Cancel();
}

void PageViewModel::Fail(const Caught& failure) {
    CancelOperations();
    HandleActivationException(failure);
    SetActivationState(Activation::Failed);
}

void PageViewModel::HandleActivationException(const Caught& failure) {
    const auto* expected = failure.As<ActivationException>();
    if (!expected)
        Alert(QStringLiteral("Unable to activate %1").arg(metaObject()->className()), failure);
    SetActivationError(expected ? expected->Message : QString());
    SetIsRetryAllowed(!failure.As<FatalActivationException>());
}

// What the page has begun ends first; what it still has to ask of services on its way out can go on.
Task<> PageViewModel::DeactivateAsync() {
    CancelOperations();
    const auto outcome = co_await Settle(OnDeactivateAsync());
    SetActivationState(Activation::Unactivated);
    activation_.Cancel();
    if (outcome.Failure)
        outcome.Failure.Throw();
}

void PageViewModel::Close() {
    CloseRequested.Raise();
}

} // namespace Ui

#include "moc_PageViewModel.cpp"
