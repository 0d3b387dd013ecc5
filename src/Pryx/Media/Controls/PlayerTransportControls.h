/*
 * Holds the state that a view of the transport controls binds to, and turns the view's commands
 * into events or changes of that state. Replay, going live, play and pause, and resume do no more
 * than raise an event, so what the view shows changes only when somebody sets the properties in
 * answer. Mute flips a property here, and the track commands hand over the chosen entry. Derived
 * controls adapt this through the protected virtual methods. A scrub or an open track menu holds
 * the panel, and whoever changes such a condition has to report it through HoldPanel.
 */
#pragma once
// PlayerTransportControls: what lies over the film: timeline, buttons, the menus of its tracks. Of the player
// they touch only the volume; the media controller hears what the user wants and tells them what to show.

#include "BlockingVisualStateManager.h"
#include "FilmWindow.h"
#include "Platform/Foundation/CancellableDelay.h"
#include "Platform/Ui/Command.h"
#include "Pryx/Media/MediaPlayer.h"
#include "TimelineSlider.h"

#include <QPointer>

namespace Pryx::Media {

// Auto: visible when there is something to choose
ENUM(MediaTransportControlButtonVisibility, Visible, Collapsed, Auto)

namespace TrackMenus {
// Gives the namespace a meta-object of its own; without it Q_ENUM_NS below has nowhere to register
// the enum, and QML could not name the menus.
Q_NAMESPACE
QML_ELEMENT
enum Menu { None, Audio, TimedText };
Q_ENUM_NS(Menu)
} // namespace TrackMenus

// One entry of a track menu: the text and the mark for the view, tied to the rendition it stands
// for. QML can read entries but not create them, so they have to be made in C++.
class TrackChoice : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Text, text)
    PROPERTY(bool, IsSelected, isSelected, false)

public:
    // A plain member and no property, so QML does not see it. The view passes the whole entry back
    // as the argument of a track command, and C++ reaches the rendition from there. The same type
    // serves the audio and the timed text list; which kind it holds follows from the list.
    Ref<Media::Rendition> Track;
};

// Paired with the pop after the class, so that whatever includes this header keeps the warning for
// its own code.
QT_WARNING_PUSH
QT_WARNING_DISABLE_CLANG("-Winconsistent-missing-override") // properties implement much of the interface
class PlayerTransportControls : public Ui::ViewModel, public Media::IMediaTransportControls {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Title, title)
    PROPERTY(QString, Description, description)
    OBJECT(Ui::Command, GoBackCommand, goBackCommand)
    OBJECT(Ui::Command, MoreInfoCommand, moreInfoCommand)
    OBJECT(Ui::Command, ShareCommand, shareCommand)
    OBJECT(Pryx::Media::TimelineSlider, TimelineSlider, timelineSlider)

    // What the player does
    PROPERTY(bool, IsPlaying, isPlaying, false)
    PROPERTY(bool, IsWaiting, isWaiting, true) // for the first picture, or for more data
    PROPERTY(bool, IsLive, isLive, false)
    PROPERTY(bool, IsGoLiveEnabled, isGoLiveEnabled, false)
    PROPERTY(bool, IsAtLeftEdge, isAtLeftEdge, false)
    PROPERTY(double, Volume, volume, 1)
    PROPERTY(bool, IsMuted, isMuted, false)
    PROPERTY(QString, ElapsedText, elapsedText)
    PROPERTY(QString, DurationText, durationText)

    // How the controls stand
    SNAPSHOT(Pryx::Media::InteractivityMode, InteractivityMode, interactivityMode)
    PROPERTY(QString, MediaState, mediaState) // the view's, named by what is played
    PROPERTY(bool, IsHidden, isHidden, false)
    PROPERTY(bool, ShowAndHideAutomatically, showAndHideAutomatically, true)
    PROPERTY(bool, IsScrubbing, isScrubbing, false)
    PROPERTY(bool, IsFullScreenShown, isFullScreenShown, false)
    PROPERTY(bool, IsCompact, isCompact, false) // the window is a mini player
    PROPERTY(bool, IsSeekEnabled, isSeekEnabled, true)
    PROPERTY(bool, IsSkipForwardEnabled, isSkipForwardEnabled, true)
    PROPERTY(bool, IsSkipBackwardEnabled, isSkipBackwardEnabled, true)
    PROPERTY(bool, IsFastForwardEnabled, isFastForwardEnabled, true)
    PROPERTY(bool, IsFastRewindEnabled, isFastRewindEnabled, true)
    PROPERTY(bool, IsBackButtonVisible, isBackButtonVisible, false)
    PROPERTY(bool, IsMoreInfoButtonVisible, isMoreInfoButtonVisible, false)
    PROPERTY(bool, IsFullScreenButtonVisible, isFullScreenButtonVisible, true)
    PROPERTY(bool, IsOverrideMarginEnabled, isOverrideMarginEnabled, false)
    PROPERTY(double, OverrideMargin, overrideMargin, 0)
    PROPERTY(double, PanelMargin, panelMargin, 0) // the last that was set while enabled

    // Tracks
    PROPERTY(Pryx::Media::TimedTextLayout, TimedTextLayout, timedTextLayout, Media::TimedTextLayout::None)
    PROPERTY(List<Ref<Pryx::Media::AudioTrack>>, AudioTrackSource, audioTrackSource)
    PROPERTY(Ref<Pryx::Media::AudioTrack>, SelectedAudioTrack, selectedAudioTrack)
    PROPERTY(List<Ref<Pryx::Media::TimedTextTrack>>, TimedTextTrackSource, timedTextTrackSource)
    PROPERTY(
        Ref<Pryx::Media::TimedTextTrack>,
        SelectedTimedTextTrack,
        selectedTimedTextTrack,
        Media::TimedTextTrack::Off()
    )
    PROPERTY(QString, TimedTextOffString, timedTextOffString, "Off")
    LIST(Pryx::Media::TrackChoice, AudioChoices, audioChoices)
    LIST(Pryx::Media::TrackChoice, TimedTextChoices, timedTextChoices)
    PROPERTY(
        Pryx::Media::MediaTransportControlButtonVisibility,
        AudioTrackVisibility,
        audioTrackVisibility,
        MediaTransportControlButtonVisibility::Auto
    )
    PROPERTY(
        Pryx::Media::MediaTransportControlButtonVisibility,
        TimedTextTrackVisibility,
        timedTextTrackVisibility,
        MediaTransportControlButtonVisibility::Auto
    )
    PROPERTY(Pryx::Media::TrackMenus::Menu, OpenTrackMenu, openTrackMenu, TrackMenus::None)
    PROPERTY(bool, IsAudioMenuVisible, isAudioMenuVisible, false)
    PROPERTY(bool, IsTimedTextMenuVisible, isTimedTextMenuVisible, false)
    PROPERTY(bool, IsTimedTextToggleVisible, isTimedTextToggleVisible, false)
    PROPERTY(bool, IsTimedTextToggled, isTimedTextToggled, false)
    PROPERTY(QString, TimedTextToggleText, timedTextToggleText, "Enable Closed Captions")

    COMMAND(ReplayCommand, replayCommand, &PlayerTransportControls::OnReplay)
    COMMAND(GoLiveCommand, goLiveCommand, &PlayerTransportControls::OnGoLive)
    COMMAND(PlayPauseCommand, playPauseCommand, &PlayerTransportControls::OnPlayPause)
    COMMAND(ResumeCommand, resumeCommand, &PlayerTransportControls::OnResume)
    COMMAND(RewindCommand, rewindCommand, &PlayerTransportControls::OnRewind)
    COMMAND(FastForwardCommand, fastForwardCommand, &PlayerTransportControls::OnFastForward)
    COMMAND(FullScreenCommand, fullScreenCommand, &PlayerTransportControls::ToggleFullScreen)
    COMMAND(MuteCommand, muteCommand, &PlayerTransportControls::ToggleMute)
    COMMAND(AudioTrackCommand, audioTrackCommand, &PlayerTransportControls::ChooseAudioTrack)
    COMMAND(TimedTextTrackCommand, timedTextTrackCommand, &PlayerTransportControls::ChooseTimedTextTrack)
    COMMAND(TimedTextToggleCommand, timedTextToggleCommand, &PlayerTransportControls::ToggleTimedText)

public:
    // A caller may pass in a slider of its own, for instance of a derived class; otherwise these
    // controls get a new one that they share with nobody at first.
    explicit PlayerTransportControls(Ref<Media::TimelineSlider> timeline = New<Media::TimelineSlider>());

    // Hands out a reference to the member, good only while these controls exist. Who needs the
    // timeline for longer has to copy the Ref.
    const Ref<Media::IMediaTimeline>& Timeline() const override { return timeline_; }
    void FollowPlayer(const Ref<Media::IMediaPlayer>& player);

    void Show() override;
    void Hide() override; // once nothing holds the panel
    // The state is no more than a name kept in a property. Nothing here checks whether the view
    // knows it, so a misspelt name passes without a word.
    void GoToState(const QString& name) override { SetMediaState(name); }

    void UseWindow(QWindow* window); // null: the window is no longer theirs
    bool IsFullScreen() const override;
    void EnterFullScreen() override;
    void ExitFullScreen() override;

    // Ends trick play or a scrub by steps where it began. False when there is none.
    bool TryCancelScrub();

protected:
    virtual void OnPlayerStateChanged(Media::MediaPlayerState state);

    // The panel stays as it is while something goes on in it. Derived controls that know of more say so here,
    // and call HoldPanel() whenever the answer may have changed.
    virtual bool IsPanelHeld() const { return IsScrubbing() || OpenTrackMenu() != TrackMenus::None; }
    // IsPanelHeld is worked out anew at each call and tells nobody when its answer changes, which
    // is why this call is needed. An override should include the base's answer, or a scrub and an
    // open menu no longer hold the panel.
    void HoldPanel();

    void StartAutoDismissTimer();
    virtual TimeSpan AutoDismissTime() const; // zero: not now

    // Gets the state that is wanted, not the present one: with IsTimedTextToggled true, the toggle
    // command calls this with false. The command leaves the property itself alone.
    virtual void OnTimedTextToggle(bool enabled);
    virtual void OnTimedTextTrackClicked(const Ref<Media::TimedTextTrack>& track);
    virtual void OnAudioTrackClicked(const Ref<Media::AudioTrack>& track);
    // The command is bound to a pointer to this virtual method, and a call through it still
    // reaches a derived class's override. An override that neither calls this version nor raises
    // the event leaves the listeners of Rewind without news; the same goes for OnFastForward.
    virtual void OnRewind() { Rewind.Raise(); }
    virtual void OnFastForward() { FastForward.Raise(); }
    virtual QString GetDurationTimeFormattedToString(TimeSpan time) const;
    virtual QString GetElapsedTimeFormattedToString(TimeSpan time) const;

    void OnPropertyChanged(const QString& name) override;

    void EnterCompactOverlay();
    void ExitCompactOverlay();

    // Open to derived controls, unlike the fields below, so a change in how it is used has to
    // reckon with them too.
    CancellableDelay autoDismiss_;

private:
    void OnReplay() { Replay.Raise(); }
    void OnGoLive() { GoLive.Raise(); }
    // Raised with a default argument whatever IsPlaying says, so the listener has to know for
    // itself whether to play or to pause.
    void OnPlayPause() { PlayPauseToggle.Raise({}); }
    void OnResume() { Resume.Raise(); }
    // The Ref is taken by value, so the entry lives until the call is over, even if the list of
    // choices is filled anew meanwhile.
    void ChooseAudioTrack(Ref<TrackChoice> choice);
    void ChooseTimedTextTrack(Ref<TrackChoice> choice);
    void ToggleTimedText() { OnTimedTextToggle(!IsTimedTextToggled()); }
    void ToggleFullScreen();
    // Goes through the setter like any other change of IsMuted, so the button needs no way of its
    // own to the player.
    void ToggleMute() { SetIsMuted(!IsMuted()); }
    void ShowWindowForm();
    void ExpectProgress();
    void ApplyVolume();
    void ApplyMute();
    void UpdateTexts();
    void UpdateTracks();
    void FollowSelectedTimedText();

    BlockingVisualStateManager blockingVisualStateManager_;
    Ref<Media::IMediaTimeline> timeline_;
    Ref<Media::IMediaPlayer> player_;
    Connection playerStates_;
    Connection playerPositions_;
    Timer standstill_;
    Connection playerVolume_;
    // The window is not owned. A QPointer turns null by itself when its object is destroyed, so it
    // has to be checked before each use.
    QPointer<FilmWindow> window_;
    Connection windowChanges_;
};
QT_WARNING_POP

} // namespace Pryx::Media
