#pragma once
// TandroAddIn: makes one playback take part in a group. It tells the group what the user does, and keeps the
// player where the group is. One operation runs at a time: a newer one ends the older before it begins.
// TandroAddIn.cpp follows the events, TandroAddInSynchronization.cpp moves the player.

#include "ITandroApi.h"
#include "ITandroMediaTransportControls.h"
#include "Pryx/Config/PlaybackConfiguration.h"
#include "Pryx/Media/IMediaController.h"
#include "TandroMembership.h"
#include "WeightedRingBuffer.h"

#include <QScopeGuard>

namespace Pryx::Media::Tandro {

class TandroAddIn : public Object, public IMediaAddIns {
public:
    using PreparePlaybackAsync = std::function<Task<>()>;

    // With resumePlaybackOnLoad the host starts the group even when its stream counts as started.
    TandroAddIn(
        const TandroMembership& member,
        Ref<ITandroApi> tandroApi,
        Ref<Config::TandroConfiguration> tandroConfiguration,
        bool resumePlaybackOnLoad = false,
        PreparePlaybackAsync preparePlaybackAsync = {}
    );

    void Initialize(IMediaController& controller) override;
    void Uninitialize() override; // for good; also by itself, when the group goes on to another title

private:
    using Operation = std::function<Task<>(CancellationToken)>;
    using Reason = std::optional<PlayheadUpdatedReason>;

    void FollowControls();
    void FollowGroup();
    bool HasGroupMovedOn(const Playhead& playhead) const;
    bool IsForUs(const Playhead& playhead) const;
    bool IsUserSearching() const { return activity_ >= Activity::Seeking; }

    void Execute(Operation operation);
    void ExecuteUnmonitored(Operation operation);
    void MonitorPlayhead();

    // The start
    void OnMediaReady();
    Task<> HandleMediaReadyAsync(CancellationToken cancellation);
    Task<> StartAsHostAsync(CancellationToken cancellation);

    // What this user does
    Task<> HandleUserPlayedAsync(CancellationToken cancellation);
    Task<> HandleUserPausedAsync(CancellationToken cancellation);
    void OnUserSkipped(TimeSpan position, bool isForward);
    void OnScrubbingStarted();
    void OnScrubbingCompleted(ScrubCompletedEventArgs scrub);
    Task<> HandleUserSeekedAsync(
        TimeSpan position, bool isForward, bool resumePlaybackIfPaused, CancellationToken cancellation
    );
    Task<TimeSpan> FindPositionAsync(CancellationToken cancellation);
    TimeSpan OnArrival(TimeSpan position) const; // of a message that is sent now

    // What the others do
    void OnMonitorAnswer(const Ref<LatencyResponse>& answer);
    void OnMemberMoved(const Ref<Playhead>& playhead);
    Task<> HandleMemberPausedAsync(Ref<Playhead> playhead, CancellationToken cancellation);
    void OnReaction(const ReactionMulticasted& reaction);

    // Getting in step
    Task<> SynchronizePlayheadAsync(
        Ref<Playhead> playhead,
        std::optional<TimeSpan> totalLatency,
        Reason reason,
        CancellationToken cancellation
    );
    Task<> PutPlayerInPausedStateAsync(Ref<Playhead> playhead, Reason reason, CancellationToken cancellation);
    Task<> AdjustPlaybackRateAsync(TimeSpan delta, CancellationToken cancellation);
    Task<> PerformSynchronizedSeekAsync(
        Ref<Playhead> playhead, TimeSpan livePosition, Reason reason, CancellationToken cancellation
    );
    Task<> WaitForBufferedRangeAvailableAsync(
        TimeSpan position, TimeSpan additionalWait, CancellationToken cancellation
    );
    bool IsBuffered(TimeSpan position) const;
    void LearnSeekDuration(TimeSpan duration);
    TimeSpan WithinTitle(TimeSpan position) const;

    // The player and its controls
    bool IsPaused() const { return player_->CurrentState() == MediaPlayerState::Paused; }
    bool StaysPaused() const;
    void Play();
    void Pause();
    void Hold();
    void Resume();
    bool EndPause() const;
    void Tell(void (ITandroMediaTransportControls::*what)()) const;
    [[nodiscard]] auto ShowSynchronizing() const {
        Tell(&ITandroMediaTransportControls::OnSynchronizingStarted);
        return qScopeGuard([this] { Tell(&ITandroMediaTransportControls::OnSychronizingCompleted); });
    }
    void Queue(const TandroNotification& notification) const;
    void QueueSeekNotification(const QUuid& groupProfileId, TimeSpan position, bool isForward) const;
    Ref<ITandroMediaTransportControls> TransportControls() const; // may be absent

    const TandroMembership member_;
    const Ref<ITandroApi> api_;
    const Ref<Config::TandroConfiguration> configuration_;
    const bool resumePlaybackOnLoad_;
    const PreparePlaybackAsync prepare_;
    WeightedRingBuffer seekDurations_;

    Weak<IMediaController> controller_;
    Ref<IMediaPlayer> player_;
    std::vector<Connection> connections_; // none while it is not attached
    std::vector<Connection> controlsConnections_;
    LatestOnly operation_;
    LatestOnly monitor_;

    enum class Activity { Following, Synchronizing, Seeking, Scrubbing }; // the last two are the user's
    Activity activity_ = Activity::Following;
    bool isHeld_ = false; // the player is paused only to wait, and is meant to play
    TimeSpan scrubStartPosition_{};
};

} // namespace Pryx::Media::Tandro
