#pragma once
// What the engine shows in the transport controls and their timeline, and what it hears from them. Both are
// C++ objects that are there before, and after, any view of them.
//
// The signatures are those of PROPERTY, so that a view model implements them with its properties:
//     class PlayerTransportControls : public Ui::ViewModel, public Media::IMediaTransportControls {
//         PROPERTY(bool, IsLive, isLive, false)

#include "MediaResource.h"

#include <QImage>

namespace Ui {
template <class Item>
class ObservableList;
}

namespace Pryx::Media {

class PositionedItem;

// ---- Timeline

struct ScrubEventArgs {
    TimeSpan Time{};
};

struct ScrubCompletedEventArgs {
    TimeSpan Time{};
    bool Canceled = false;
};

ENUM(TrickPlayDirection, Forward, Reverse)
ENUM(TrickPlayEndedReason, UserInteraction, Closed, LimitReached)

struct TrickPlayEndedEventArgs {
    TrickPlayEndedReason Reason;
};

struct TrickPlaySpeedChangedEventArgs {
    int Speed = 1; // of normal; negative when it goes back
};

struct MarkerClickedEventArgs {
    Ref<PositionedItem> Marker;
};

class IMediaTimeline {
public:
    virtual ~IMediaTimeline() = default;

    Event<ScrubEventArgs> ScrubStarted;
    Event<ScrubEventArgs> Scrub;
    Event<ScrubCompletedEventArgs> ScrubCompleted;
    Event<> CurrentTimeChanged; // as the viewer perceives it
    Event<> TrickPlayStarted;
    Event<TrickPlayEndedEventArgs> TrickPlayEnded;
    Event<TrickPlaySpeedChangedEventArgs> TrickPlaySpeedChanged;
    Event<> DurationChanged;
    Event<MarkerClickedEventArgs> MarkerClicked;
    Event<> ActiveScrubbingMarkerChanged;

    TimeSpan MaximumTimeBackoff{}; // the viewer gets no closer to the live edge
    List<int> AllowedPlaybackRates{-128, -64, -32, -16, -8, -4, -2, 1, 2, 4, 8, 16, 32, 64, 128};

    virtual TimeSpan StartTime() const = 0;
    virtual TimeSpan EndTime() const = 0;
    virtual TimeSpan MaximumTime() const = 0;
    TimeSpan Duration() const { return EndTime() - StartTime(); }
    virtual void SetStartTime(const TimeSpan& time) = 0;
    virtual void SetEndTime(const TimeSpan& time) = 0;     // of the content
    virtual void SetMaximumTime(const TimeSpan& time) = 0; // the latest that can be sought
    virtual TimeSpan CurrentTime() const = 0;              // while scrubbing, where the viewer is
    virtual void SetCurrentTime(const TimeSpan& time) = 0; // where playback is; does not move a scrub
    virtual void SetDownloadProgress(const double& progress) = 0;
    virtual void SetIsEnabled(const bool& enabled) = 0;
    virtual void SetThumbnail(const QImage& picture) = 0; // at the scrub position
    virtual void SetThumbnailSize(const QSizeF& size) = 0;

    virtual bool IsScrubbing() const = 0;
    virtual const bool& IsInTrickPlay() const = 0;
    virtual const bool& IsSimulatingScrub() const = 0;
    virtual void StartTrickPlay(TrickPlayDirection direction) = 0;
    virtual void EndTrickPlay(TrickPlayEndedReason reason) = 0;
    virtual bool TryManualScrub(TimeSpan step, TrickPlayDirection direction) = 0; // false at the track's end
    virtual void EndManualScrub(bool cancel) = 0;

    virtual const Ref<::Ui::ObservableList<PositionedItem>>& Markers() const = 0;
};

// ---- Transport controls

ENUM(InteractivityMode, Full, Limited)

struct AudioTrackClickedEventArgs {
    Ref<Media::AudioTrack> AudioTrack; // may be absent
};

struct TimedTextTrackClickedEventArgs {
    Ref<Media::TimedTextTrack> TimedTextTrack;
};

class IMediaTransportControls {
public:
    virtual ~IMediaTransportControls() = default;

    Event<> GoLive;
    Event<> Replay;
    Event<> PlayPauseToggle;
    Event<> Resume;
    Event<> Rewind;
    Event<> FastForward;
    Event<TimedTextTrackClickedEventArgs> TimedTextTrackClicked;
    Event<AudioTrackClickedEventArgs> AudioTrackClicked;

    virtual const Ref<IMediaTimeline>& Timeline() const = 0; // always there
    virtual void Show() = 0;
    virtual void Hide() = 0;
    virtual void GoToState(const QString& name) = 0; // one that a resource asks for

    virtual const Media::InteractivityMode& InteractivityMode() const = 0;
    virtual void SetInteractivityMode(Media::InteractivityMode mode) = 0;
    virtual const bool& IsLive() const = 0;
    virtual void SetIsLive(const bool& live) = 0;
    virtual const bool& IsGoLiveEnabled() const = 0;
    virtual void SetIsGoLiveEnabled(const bool& enabled) = 0;
    virtual const bool& IsAtLeftEdge() const = 0;
    virtual void SetIsAtLeftEdge(const bool& atLeftEdge) = 0;

    virtual const Media::TimedTextLayout& TimedTextLayout() const = 0;
    virtual void SetTimedTextLayout(const Media::TimedTextLayout& layout) = 0;
    virtual const List<Ref<AudioTrack>>& AudioTrackSource() const = 0; // absent until the engine knows it
    virtual void SetAudioTrackSource(const List<Ref<AudioTrack>>& tracks) = 0;
    virtual const Ref<AudioTrack>& SelectedAudioTrack() const = 0;
    virtual void SetSelectedAudioTrack(const Ref<AudioTrack>& track) = 0;
    virtual const List<Ref<TimedTextTrack>>& TimedTextTrackSource() const = 0; // likewise
    virtual void SetTimedTextTrackSource(const List<Ref<TimedTextTrack>>& tracks) = 0;
    virtual const Ref<TimedTextTrack>& SelectedTimedTextTrack() const = 0;
    virtual void SetSelectedTimedTextTrack(const Ref<TimedTextTrack>& track) = 0;

    virtual const bool& IsFastForwardEnabled() const = 0;
    virtual const bool& IsFastRewindEnabled() const = 0;
    virtual bool IsFullScreen() const = 0;
    virtual void EnterFullScreen() = 0;
    virtual void ExitFullScreen() = 0; // only when these controls have entered it
};

} // namespace Pryx::Media
