#pragma once
// SkipButtons: the offer to skip a recap, an intro or credits. It leaves after a while, and comes back with
// the transport controls for as long as its stretch of the title lasts.

#include "Platform/Ui/Command.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Logic/Strings/Forward.h"

#include <map>

namespace Pryx::Logic {

namespace MilestoneStates {
Q_NAMESPACE
QML_ELEMENT
enum State { Hidden, SkipIntro, SkipRecap, SkipCredits };
Q_ENUM_NS(State)
} // namespace MilestoneStates

struct SkipChoice {
    MilestoneStates::State Kind;
    TimeSpan Position; // where it leads
};

class SkipButtons : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(Pryx::Logic::MilestoneStates::State, MilestoneState, milestoneState, MilestoneStates::Hidden)
    COMMAND(SkipCommand, skipCommand, &SkipButtons::Skip) // what is offered

public:
    using Kind = MilestoneStates::State;

    SkipButtons(
        Ref<Config::MediaPlaybackConfiguration> configuration, Ref<IAccessibilityStringService> accessibility
    )
        : configuration_(std::move(configuration)),
          accessibility_(std::move(accessibility)) {}

    Event<SkipChoice> Skipped;

    void OnStartReached(Kind kind, TimeSpan end);
    void OnEndReached(Kind kind);
    void OnTransportControlsOpened() { ShowSkipButtonIfAvailable(); }
    void OnTransportControlsClosed() { StartAutoDismiss(OpenWindow()); }
    void OnScrubbingStarted();
    void OnScrubbingCompleted(TimeSpan position);
    void Hide();

private:
    Kind OpenWindow() const; // Hidden without one
    void ShowSkipButtonIfAvailable();
    void StartAutoDismiss(Kind kind);
    void Skip();
    QString DescribeSkip(const SkipChoice& skip) const;

    Ref<Config::MediaPlaybackConfiguration> configuration_;
    Ref<IAccessibilityStringService> accessibility_;
    std::map<Kind, TimeSpan> ends_; // of the stretches that have begun
    Timer autoDismiss_;
    bool isScrubbing_ = false;
};

} // namespace Pryx::Logic
