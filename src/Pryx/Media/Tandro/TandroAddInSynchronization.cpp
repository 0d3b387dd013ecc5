// Bringing the player to where the group is: not at all, by its speed, or by a seek.
#include "TandroAddIn.h"

#include <QScopedValueRollback>

namespace Pryx::Media::Tandro {

namespace {
constexpr TimeSpan BufferPollInterval = 200ms;
constexpr TimeSpan LongestFrame = 50ms; // a paused player stands on a frame, never between two

TimeSpan Scaled(TimeSpan span, double factor) {
    return FromSeconds(ToSeconds(span) * factor);
}
} // namespace

Task<> TandroAddIn::SynchronizePlayheadAsync(
    Ref<Playhead> playhead,
    std::optional<TimeSpan> totalLatency,
    Reason reason,
    CancellationToken cancellation
) {
    const QScopedValueRollback synchronizing(activity_, Activity::Synchronizing);
    if (!playhead) {
        const auto answer = co_await api_->GetLatencyAsync(member_.GroupId, member_.PlayheadId, cancellation);
        playhead = answer->Playhead;
        totalLatency = answer->TotalLatency();
    }
    ThrowIfCancelled(cancellation);
    if (!playhead->IsPlaying()) {
        co_await PutPlayerInPausedStateAsync(playhead, reason, cancellation);
        co_return;
    }

    const TimeSpan latency = totalLatency.value_or(api_->GetWeightedLatency());
    const TimeSpan live = playhead->CurrentPlayheadPosition() + latency / 2 + playhead->TimeSinceCreation();
    const TimeSpan expected = WithinTitle(live);
    const TimeSpan delta = expected - player_->Position();
    const TimeSpan excess = abs(delta) - Scaled(latency, configuration_->LatencyCoefficient);
    if (excess <= configuration_->AcceptableDeltaThreshold) {
        Resume(); // at the end of the title too: only a player that plays there ends it
    } else if (configuration_->IsPlaybackRateAdjustmentEnabled && excess < configuration_->SeekThreshold) {
        co_await AdjustPlaybackRateAsync(delta, cancellation);
    } else {
        co_await PerformSynchronizedSeekAsync(playhead, live, reason, cancellation);
    }
}

Task<> TandroAddIn::PutPlayerInPausedStateAsync(
    Ref<Playhead> playhead, Reason reason, CancellationToken cancellation
) {
    const TimeSpan position = WithinTitle(playhead->CurrentPlayheadPosition());
    const TimeSpan ahead = player_->Position() - position;
    if (reason == PlayheadUpdatedReason::UserSeeked)
        QueueSeekNotification(playhead->LastUpdateInitiatingGroupProfileId, position, ahead < 0s);
    if (IsPaused()) {
        Pause(); // it may have been told to play just now
        if (abs(ahead) > LongestFrame)
            controller_.Lock()->Seek(position);
        if (!StaysPaused())
            Tell(&ITandroMediaTransportControls::OnPause);
        co_return;
    }

    const TimeSpan limit = configuration_->AcceptableDeltaThreshold +
        Scaled(api_->GetWeightedLatency(), configuration_->LatencyCoefficient);
    const bool isNear = abs(ahead) <= limit;
    if (isNear && ahead < 0s)
        co_await Delay(-ahead, cancellation); // it plays up to there
    Pause();
    if (!isNear)
        controller_.Lock()->Seek(position);
    Tell(&ITandroMediaTransportControls::OnPause);
}

Task<> TandroAddIn::AdjustPlaybackRateAsync(TimeSpan delta, CancellationToken cancellation) {
    const double rate =
        delta < 0s ? configuration_->SlowDownPlaybackRate : configuration_->CatchupPlaybackRate;
    const TimeSpan distance = abs(delta) + configuration_->PlaybackRateAdjustmentDeltaAddition;
    const Ref<Streaming::IPlayer> platform = player_->Player();
    platform->SetRate(rate);
    const auto normal = qScopeGuard([&] { platform->SetRate(1); });
    Resume();
    co_await Delay(Scaled(distance, 1 / std::abs(rate - 1)), cancellation);
}

// The player goes ahead of the group, fills its buffer there, and starts when the group arrives.
Task<> TandroAddIn::PerformSynchronizedSeekAsync(
    Ref<Playhead> playhead, TimeSpan livePosition, Reason reason, CancellationToken cancellation
) {
    EndPause();
    const TimeSpan ahead = livePosition + configuration_->OvershootDuration;
    const bool mustLoad = !IsBuffered(ahead);
    const TimeSpan target = WithinTitle(ahead + (mustLoad ? seekDurations_.GetWeightedAverage() : 0s));
    if (reason == PlayheadUpdatedReason::UserSeeked)
        QueueSeekNotification( // with the member's own place, not with the one that this player aims at
            playhead->LastUpdateInitiatingGroupProfileId,
            playhead->CurrentPlayheadPosition(),
            target > player_->Position()
        );

    const auto shown = ShowSynchronizing();
    Hold();
    const TimeSpan begun = Clock::Elapsed();
    controller_.Lock()->Seek(target);
    co_await WaitForBufferedRangeAvailableAsync(target, 0s, cancellation);
    const TimeSpan seekDuration = Clock::Elapsed() - begun;
    if (mustLoad)
        LearnSeekDuration(seekDuration);
    if (const TimeSpan early = target - (livePosition + seekDuration); early > 0s)
        co_await Delay(early, cancellation);
    Play();
}

// Running out of time is no failure: playback goes on, and buffers as it must.
Task<> TandroAddIn::WaitForBufferedRangeAvailableAsync(
    TimeSpan position, TimeSpan additionalWait, CancellationToken cancellation
) {
    const TimeSpan deadline = Clock::Elapsed() + configuration_->MaxWaitForAvailableBufferedRange;
    const auto timeLeft = [deadline] { return deadline - Clock::Elapsed(); };
    while (!IsBuffered(position) && timeLeft() > 0s)
        co_await Delay(std::min(BufferPollInterval, timeLeft()), cancellation);
    if (const TimeSpan wait = std::min(additionalWait, timeLeft()); wait > 0s)
        co_await Delay(wait, cancellation);
    ThrowIfCancelled(cancellation);
}

bool TandroAddIn::IsBuffered(TimeSpan position) const {
    const TimeSpan tolerance = configuration_->AcceptableBufferedRangeTolerance;
    return std::ranges::any_of(player_->Player()->Buffered(), [=](const Streaming::TimeRange& range) {
        return range.Start - tolerance <= position && position <= range.End + tolerance;
    });
}

// A line that was down says nothing about the next seek, which would go as far ahead of the group.
void TandroAddIn::LearnSeekDuration(TimeSpan duration) {
    constexpr TimeSpan Longest = 10s;
    if (duration < Longest)
        seekDurations_.Add(duration);
}

TimeSpan TandroAddIn::WithinTitle(TimeSpan position) const {
    return std::min(position, player_->Duration().value_or(position));
}

// ---- The player

void TandroAddIn::Play() {
    isHeld_ = false;
    player_->Play();
}

void TandroAddIn::Pause() {
    isHeld_ = false;
    player_->Pause();
}

void TandroAddIn::Hold() {
    isHeld_ = true;
    player_->Pause();
}

void TandroAddIn::Resume() {
    const bool wasPaused = EndPause();
    if (wasPaused || isHeld_)
        Play();
}

// For the controls. The player may have been told to pause, and not have done it yet.
bool TandroAddIn::EndPause() const {
    const bool isPaused = IsPaused() || StaysPaused();
    if (isPaused)
        Tell(&ITandroMediaTransportControls::OnPlay);
    return isPaused;
}

} // namespace Pryx::Media::Tandro
