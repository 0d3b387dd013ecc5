/*
 * Keeps in ends_ where each stretch that has begun will end, and derives the visible button from
 * it. Hiding or timing out changes only the state, not the entry, so opening the transport
 * controls can bring the button back. Closing them starts the dismissal anew, and Skip raises
 * Skipped with the stored end as its target.
 */
#include "SkipButtons.h"

#include "Platform/Ui/Announcer.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

using enum MilestoneStates::State;

void SkipButtons::OnStartReached(Kind kind, TimeSpan end) {
    // An intro drops the recap, and credits drop both, so OpenWindow cannot offer them again. A
    // recap drops nothing and can stand beside an intro that began earlier.
    if (kind != SkipRecap)
        ends_.erase(SkipRecap);
    if (kind == SkipCredits)
        ends_.erase(SkipIntro);
    ends_[kind] = end;
    if (isScrubbing_) // a group's film runs on meanwhile; the button would take the key that ends the scrub
        return;
    StartAutoDismiss(kind);
    SetMilestoneState(kind);
}

// Recap and intro may overlap: the end of one leaves the button of the other.
void SkipButtons::OnEndReached(Kind kind) {
    ends_.erase(kind);
    const bool showsTheOther = (kind == SkipIntro && MilestoneState() == SkipRecap) ||
        (kind == SkipRecap && MilestoneState() == SkipIntro);
    if (!showsTheOther)
        Hide();
}

void SkipButtons::OnScrubbingStarted() {
    isScrubbing_ = true;
    Hide();
}

void SkipButtons::OnScrubbingCompleted(TimeSpan position) {
    isScrubbing_ = false;
    // The end itself no longer counts: for an intro that ends at 90 s, 89 s brings the button back
    // and 90 s does not.
    const auto liesAhead = [&](Kind kind) { return ends_.contains(kind) && position < ends_[kind]; };
    if (liesAhead(SkipIntro) || liesAhead(SkipRecap))
        ShowSkipButtonIfAvailable();
}

void SkipButtons::Hide() {
    autoDismiss_ = {};
    SetMilestoneState(Hidden);
}

SkipButtons::Kind SkipButtons::OpenWindow() const {
    // This order is the priority, not that of the enum: with a recap and an intro both open, the
    // recap is offered.
    for (const Kind kind : {SkipRecap, SkipIntro, SkipCredits})
        if (ends_.contains(kind))
            return kind;
    return Hidden;
}

void SkipButtons::ShowSkipButtonIfAvailable() {
    // Without the timer the button stays while the controls are open; closing them sets it again.
    autoDismiss_ = {};
    if (!isScrubbing_ && OpenWindow() != Hidden)
        SetMilestoneState(OpenWindow());
}

void SkipButtons::StartAutoDismiss(Kind kind) {
    const TimeSpan time = kind == SkipRecap ? configuration_->AutoDismissSkipRecapTime
        : kind == SkipIntro                 ? configuration_->AutoDismissSkipIntroTime
                                            : configuration_->AutoDismissSkipCreditsTime;
    // For no stretch, or a time of zero or less, an empty timer replaces the running one, and a
    // visible button stays until something else hides it.
    autoDismiss_ =
        kind == Hidden || time <= 0s ? Timer() : Timer(time, [this] { SetMilestoneState(Hidden); });
}

void SkipButtons::Skip() {
    const auto window = ends_.find(MilestoneState());
    if (window == ends_.end())
        return;
    // Copied out of the map, since a listener of Skipped may erase the entry.
    SkipChoice skip{window->first, window->second};
    Ui::Announcer::Instance().Say(DescribeSkip(skip));
    Skipped.Raise(skip);
}

QString SkipButtons::DescribeSkip(const SkipChoice& skip) const {
    const QString text = skip.Kind == SkipRecap ? accessibility_->videoplayer_skiprecap_selected()
        : skip.Kind == SkipIntro                ? accessibility_->videoplayer_skipintro_selected()
                                                : accessibility_->videoplayer_skipcredits_selected();
    return Replacer(text)
        .Add("time", accessibility_->ConvertTimeSpanToAccessibleString(skip.Position))
        .Render();
}

} // namespace Pryx::Logic

#include "moc_SkipButtons.cpp"
