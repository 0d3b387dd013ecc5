#pragma once
// CustomPlayerTransportControls: what the video page has over its film. To the engine's controls it adds when
// they show and hide, skips, one menu for tracks and broadcasts, the volume flyout, short messages, the
// ratings, what the group does, and what a screen reader is told. PlayerControls.qml draws it.
//
// OnPlay, OnPause and Skip only tell it what happens: their callers and listeners move the player.

#include "CustomTimelineSlider.h"
#include "Pryx/Logic/MediaSession/Broadcast.h"
#include "Pryx/Logic/MediaSession/ICustomPlayerTransportControls.h"
#include "Pryx/Media/Controls/PlayerTransportControls.h"
#include "Pryx/Media/Tandro/ITandroMediaTransportControls.h"
#include "RatingsOverlayControl.h"
#include "TandroToast.h"

namespace Pryx::Logic {

ENUM(CustomPlayerTransportControlsLayoutType, GeneralEntertainment, Live, Replay)
ENUM(TransportControlInputMode, ConnectedDevice, DesktopTablet) // pad or remote; mouse, touch and keyboard
ENUM(UserInvokedPlaybackState, UserInvokedStateComplete, Play, Pause, SkipForward, SkipBackward)
ENUM(ReloadingState, Reloaded, Reloading, ReloadFailed)

namespace PlayerMenu {
Q_NAMESPACE
QML_ELEMENT
enum Tab { Audio, TimedText, Broadcasts };
Q_ENUM_NS(Tab)
} // namespace PlayerMenu

QT_WARNING_PUSH
QT_WARNING_DISABLE_CLANG("-Winconsistent-missing-override") // a property implements part of the interface
class CustomPlayerTransportControls : public Pryx::Media::PlayerTransportControls,
                                      public ICustomPlayerTransportControls,
                                      public Pryx::Media::Tandro::ITandroMediaTransportControls {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    using Base = Pryx::Media::PlayerTransportControls;

    // What the page sets, as it does Title
    PROPERTY(QString, AccessibleTitle, accessibleTitle)
    PROPERTY(QString, Subtitle, subtitle) // the title's second line
    PROPERTY(QUrl, SubtitleLogoUri, subtitleLogoUri)
    PROPERTY(QString, SubtitleLogoAccessibilityText, subtitleLogoAccessibilityText)
    SNAPSHOT(Pryx::Logic::CustomPlayerTransportControlsLayoutType, LayoutType, layoutType)
    SNAPSHOT(Pryx::Logic::TransportControlInputMode, InputMode, inputMode) // at first that of the device
    PROPERTY(Foundation::TimeSpan, SkipDuration, skipDuration, 10s)
    PROPERTY(List<Ref<Pryx::Logic::Broadcast>>, BroadcastSource, broadcastSource)
    PROPERTY(Ref<Pryx::Logic::Broadcast>, SelectedBroadcast, selectedBroadcast)
    PROPERTY(bool, AreBroadcastOptionsVisible, areBroadcastOptionsVisible, false)
    PROPERTY(bool, IsTimedTextSelectionAvailable, isTimedTextSelectionAvailable, false)
    PROPERTY(bool, IsInTandro, isInTandro, false)

    // Its parts
    OBJECT(Pryx::Logic::CustomTimelineSlider, CustomTimeline, customTimeline)
    OBJECT(Pryx::Logic::RatingsOverlayControl, RatingsOverlay, ratingsOverlay)
    OBJECT(Pryx::Logic::TandroToast, Toast, toast)

    // How it stands
    PROPERTY(bool, IsPaused, isPaused, false) // by the user or the group; a scrub does not count
    PROPERTY(bool, IsMediaLoading, isMediaLoading, false)
    PROPERTY(bool, IsMediaNormal, isMediaNormal, false)
    PROPERTY(bool, IsSynchronizing, isSynchronizing, false)
    SNAPSHOT(Pryx::Logic::ReloadingState, ReloadingState, reloadingState)
    SNAPSHOT(Pryx::Logic::UserInvokedPlaybackState, UserInvokedState, userInvokedState) // told each time
    PROPERTY(QString, RemainingText, remainingText)
    PROPERTY(int, SkipSeconds, skipSeconds, 10)
    PROPERTY(QString, FlashMessage, flashMessage) // stays while it fades
    PROPERTY(bool, IsFlashMessageShown, isFlashMessageShown, false)
    PROPERTY(bool, IsVolumeFlyoutOpen, isVolumeFlyoutOpen, false)
    PROPERTY(bool, IsMenuOpen, isMenuOpen, false)
    PROPERTY(Pryx::Logic::PlayerMenu::Tab, MenuTab, menuTab, PlayerMenu::Audio)
    PROPERTY(bool, IsMenuTabFocused, isMenuTabFocused, false) // the view says so
    LIST(Pryx::Media::TrackChoice, BroadcastChoices, broadcastChoices)

    COMMAND(SkipBackCommand, skipBackCommand, &CustomPlayerTransportControls::SkipBack)
    COMMAND(SkipForwardCommand, skipForwardCommand, &CustomPlayerTransportControls::SkipForward)
    COMMAND(OpenMenuCommand, openMenuCommand, &CustomPlayerTransportControls::OpenMenu)
    COMMAND(CloseMenuCommand, closeMenuCommand, &CustomPlayerTransportControls::CloseMenu)
    COMMAND(BroadcastCommand, broadcastCommand, &CustomPlayerTransportControls::ChooseBroadcast)
    COMMAND(MiniOverlayCommand, miniOverlayCommand, &CustomPlayerTransportControls::ToggleMiniOverlay)

public:
    CustomPlayerTransportControls();

    Event<> Opened;
    Event<> Closed;
    Event<> BackClicked;
    Event<> RatingsOverlayControlClosed;
    Event<Ref<Broadcast>> BroadcastClicked; // the user has changed SelectedBroadcast

    TimeSpan AutoDismissPlayerControlsTime{}; // zero: never, as with the next
    TimeSpan AutoDismissVolumeTime{};
    TimeSpan FlashMessageDuration = 3s;
    bool ShowRatingOverlayAtEndOfMedia = false;
    TimeSpan ShowRatingOverlayAtEndOfMediaOffsetTime{};

    bool AreTransportControlsShowing() const { return !IsHidden(); }
    void Show() override;
    void Hide() override;
    void OpenMenu();
    void CloseMenu();
    bool MenuHasFocus() const { return IsMenuOpen() && IsMenuTabFocused(); }
    void ShowFlashMessage(const QString& message, CancellationToken cancellation = {});

    Pryx::Logic::PlayPress TakePlayPress() override;
    bool StaysPaused() const override { return IsPaused(); }
    bool PlaysAfterTrickPlay() const override { // a group goes on by itself
        return !IsPaused() && !IsInTandro();
    }
    void OnPlay(PlayReason reason, std::optional<TimeSpan> position = {}) override;
    void OnPause(PauseReason reason) override;
    bool Skip(TimeSpan currentPosition, TimeSpan duration); // false when it is refused
    void OnSkippedIntro(TimeSpan position) { SkippedIntro.Raise({position}); }
    void OnSkippedRecap(TimeSpan position) { SkippedRecap.Raise({position}); }
    void OnSkippedCredits(TimeSpan position) { SkippedCredits.Raise({position}); }
    void OnManualScrubPaused();

    void OnReloading() override;
    void OnReloaded() override { SetReloadingState(Logic::ReloadingState::Reloaded); }
    void OnReloadFailed() override { SetReloadingState(Logic::ReloadingState::ReloadFailed); }

    void QueueTandroNotification(const Pryx::Media::Tandro::TandroNotification& notification) override;
    void OnPlay() override { OnPlay(PlayReason::TandroEvent); }
    void OnPause() override { OnPause(PauseReason::TandroEvent); }
    void OnSynchronizingStarted() override { SetIsSynchronizing(true); }
    void OnSychronizingCompleted() override { SetIsSynchronizing(false); }

    Task<> EnterMiniOverlayAsync();
    Task<> ExitMiniOverlayAsync() override;
    void Dispose() override; // ends every wait

    Q_SIGNAL void flashMessageRepeated();

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnPlayerStateChanged(Pryx::Media::MediaPlayerState state) override;
    bool IsPanelHeld() const override { return Base::IsPanelHeld() || IsMenuOpen() || IsVolumeFlyoutOpen(); }
    TimeSpan AutoDismissTime() const override { return IsPaused() ? 0s : AutoDismissPlayerControlsTime; }
    QString GetDurationTimeFormattedToString(TimeSpan time) const override;
    QString GetElapsedTimeFormattedToString(TimeSpan time) const override;

private:
    bool ShowQuietly(); // true when they have come
    void OnHidden();
    void ShowRatingOverlay();
    void OnCurrentTimeChanged();
    void OnScrubStarted();

    void ShowPlay(PlayReason reason);
    void OnBack() { BackClicked.Raise(); }
    void SkipBack() { Skip(Timeline()->CurrentTime(), -SkipDuration()); }
    void SkipForward() { Skip(Timeline()->CurrentTime(), SkipDuration()); }
    bool CanSkip(bool isForward) const;
    void NarrateSkip(bool isForward, TimeSpan position) const;
    void HideFlashMessage();

    void OnCloseMenu();
    void OfferBroadcasts();
    void ChooseBroadcast(Ref<Pryx::Media::TrackChoice> choice);
    void OnVolumeFlyoutChanged();
    void ResetVolumeSliderAutoDismiss();
    void ToggleMiniOverlay();

    CancellableDelay volumeAutoDismiss_;
    CancellableDelay flashMessageWait_;
    std::optional<OnCancelled> flashMessageCancelled_;
    std::optional<TimeSpan> movedByGroup_; // when it last paused this player, or let it play again
    bool knowsPlayer_ = false;
    bool startedPlaying_ = false;
};
QT_WARNING_POP

} // namespace Pryx::Logic
