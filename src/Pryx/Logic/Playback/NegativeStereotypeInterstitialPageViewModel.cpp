/*
 * Runs an advisory that is shown before a title. The constructor sets the accessible name from the
 * full configured time; activation starts the countdown, which rewrites its text every second,
 * then sets the result and closes the page.
 */
#include "NegativeStereotypeInterstitialPageViewModel.h"

#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

static QString WithTimeLeft(const QString& text, const QString& time) {
    return Replacer(text).Add("time_left", time).Render();
}

NegativeStereotypeInterstitialPageViewModel::NegativeStereotypeInterstitialPageViewModel(Needs needs)
    : ViewModelBase(needs.Page),
      needs_(std::move(needs)) {
    SetAccessibleName(WithTimeLeft(
        needs_.Accessibility->playback_negative_stereotype_advisory_full(),
        needs_.Accessibility->ConvertTimeSpanToAccessibleString(
            needs_.Configuration->NegativeStereotypeInterstitialTime
        )
    ));
}

Task<> NegativeStereotypeInterstitialPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    // Detached, so that activation completes at once instead of lasting as long as the countdown.
    Detach(StartCountdownTimerAsync(cancellation), "Unable to count down to the title");
    co_return;
}

Task<> NegativeStereotypeInterstitialPageViewModel::StartCountdownTimerAsync(CancellationToken cancellation) {
    const int seconds = std::max(0, int(ToSeconds(needs_.Configuration->NegativeStereotypeInterstitialTime)));
    // Zero gets its second too: a time of 5 s shows 5 down to 0 and closes after about six
    // seconds. A negative time counts as zero.
    for (int left = seconds; left >= 0; --left) {
        SetCountdownText(WithTimeLeft(
            StringService()->playback_negative_stereotype_advisory_countdown(), needs_.Formatter->Format(left)
        ));
        co_await Delay(1s, cancellation);
        // With nobody there the count halts until the application leaves the background, then goes
        // on with the next number.
        if (!needs_.LifeCycle->IsAnybodyThere())
            co_await needs_.LifeCycle->LeavingBackground.Next(cancellation);
    }
    // Set before closing, so that whoever reads Result() after the close finds Completed.
    result_ = NegativeStereotypeInterstitialPageResult::Completed;
    Close();
}

} // namespace Pryx::Logic

#include "moc_NegativeStereotypeInterstitialPageViewModel.cpp"
