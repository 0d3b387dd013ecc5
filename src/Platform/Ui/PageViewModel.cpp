#include "PageViewModel.h"

namespace Ui {

Task<> PageViewModel::OnActivateAsync(CancellationToken /*cancellation*/) {
    co_return;
}

Task<> PageViewModel::OnDeactivateAsync() {
    co_return;
}

Task<> PageViewModel::InitializeAsync(QVariant parameter, PageState state) {
    try {
        OnInitialize(parameter, state);
    } catch (...) {
        Fail(Caught::Current());
        SetIsRetryAllowed(false); // it would begin without what was to be initialised
        co_return;
    }
    co_await ActivateAsync();
}

Task<> PageViewModel::UninitializeAsync() {
    co_await DeactivateAsync();
    OnUninitialize();
}

Task<> PageViewModel::SuspendAsync() {
    co_await DeactivateAsync();
}

Task<> PageViewModel::ResumeAsync() {
    if (ActivationState() == Activation::Unactivated)
        co_await ActivateAsync();
}

Task<> PageViewModel::ActivateAsync() {
    std::exchange(activation_, CancellationSource()).Cancel();
    const CancellationToken cancellation = PageToken();
    SetActivationState(Activation::Activating);
    const auto outcome = co_await Settle(OnActivateAsync(cancellation));
    if (cancellation.stop_requested())
        co_return; // the page was left, or a newer activation runs
    if (outcome.Failure)
        Fail(outcome.Failure);
    else
        SetActivationState(Activation::Activated);
}

void PageViewModel::Fail(const Caught& failure) {
    const auto* expected = failure.As<ActivationException>();
    if (!expected)
        Alert(QStringLiteral("Unable to activate %1").arg(metaObject()->className()), failure);
    SetActivationError(expected ? expected->Message : QString());
    SetIsRetryAllowed(!failure.As<FatalActivationException>());
    SetActivationState(Activation::Failed);
}

Task<> PageViewModel::DeactivateAsync() {
    if (ActivationState() == Activation::Unactivated)
        co_return;
    SetActivationState(Activation::Unactivated);
    activation_.Cancel();
    co_await OnDeactivateAsync();
}

void PageViewModel::Close() {
    CloseRequested.Raise();
}

} // namespace Ui

#include "moc_PageViewModel.cpp"
