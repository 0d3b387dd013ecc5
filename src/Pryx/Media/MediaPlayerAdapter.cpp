/*
 * Implements the engine's player on top of the platform's: commands go down to player_, and its
 * events come back up translated. currentSource_ marks what is open, and since events are raised
 * synchronously, a handler may close or replace it in the middle of a method. Methods that go on
 * working with a source after raising an event therefore compare it with the one they began with.
 * Reasons for playing and pausing are stored before the command and handed out with the state
 * change that follows. Tracks are created in a posted task after opening, and selections reach the
 * player as indexes.
 */
#include "MediaPlayerAdapter.h"

#include "Platform/Streaming/AudioOutput.h"

namespace Pryx::Media {

MediaPlayerAdapter::MediaPlayerAdapter(Ref<Streaming::IPlayer> player) : player_(std::move(player)) {
    player_->Prepared.Connect(this, [this] { MediaInitialized.Raise(); });
    player_->Opened.Connect(this, [this] { MediaOpened.Raise(); });
    player_->StateChanged.Connect(this, [this] { OnPlayerStateChanged(); });
    player_->SeekCompleted.Connect(this, [this] { SeekCompleted.Raise(); });
    player_->Failed.Connect(this, [this](Streaming::PlaybackFailed& e) {
        // The flag is read when the failure arrives, so the same error is worded differently
        // before and after the first change to Playing.
        OnFailure(std::make_exception_ptr(MediaFailedException::Create(e, hasPlaybackStarted_)));
    });
    player_->Ended.Connect(this, [this] {
        // An end that follows a failure is not passed on, so listeners do not take failed media
        // for media played to its end.
        if (!hasFailed_ && IsMediaOpen())
            MediaEnded.Raise();
    });
    player_->VolumeChanged.Connect(this, [this] { VolumeChanged.Raise({Volume()}); });
    player_->SubtitlesFailed.Connect(this, [this](Streaming::PlaybackFailed& e) {
        const auto mode = TimedMetadataTrackPresentationMode::PlatformPresented;
        SetSelectedTimedTextTrackFailed.Raise({selectedTimedTextTrack_, mode, e.Failure});
    });
}

MediaPlayerState MediaPlayerAdapter::CurrentState() const {
    switch (player_->State()) {
    case Streaming::PlayerState::None: return MediaPlayerState::Closed;
    case Streaming::PlayerState::Opening: return MediaPlayerState::Opening;
    case Streaming::PlayerState::Buffering: return MediaPlayerState::Buffering;
    case Streaming::PlayerState::Playing: return MediaPlayerState::Playing;
    case Streaming::PlayerState::Paused: return MediaPlayerState::Paused;
    }
    // Reached only by a value outside the cases above. Stopped has no counterpart in the
    // platform's states and is never returned.
    throw InvalidOperation("The player is in an unknown state.");
}

void MediaPlayerAdapter::OnPlayerStateChanged() {
    CurrentStateChangedEventArgs args;
    const MediaPlayerState state = CurrentState();
    if (state == MediaPlayerState::Playing) {
        hasPlaybackStarted_ = true;
        // Taking the reason out also clears it. After Play(LiveEndOfWindow) the first change to
        // Playing carries the reason; a later one, after buffering for instance, carries none.
        args.ResumedReason = std::exchange(resumedReason_, {});
    } else if (state == MediaPlayerState::Paused) {
        args.PausedReason = std::exchange(pausedReason_, {});
    }
    CurrentStateChanged.Raise(args);
}

// ---- Opening and closing

Ref<Streaming::AdaptiveSource> MediaPlayerAdapter::AdaptiveSource() const {
    const auto adaptive = currentSource_.As<AdaptiveMediaSourceResult>();
    return adaptive ? adaptive->AdaptiveMediaSource : Ref<Streaming::AdaptiveSource>();
}

void MediaPlayerAdapter::SetAudioCategory(MediaPlayerAudioCategory category) {
    Streaming::SetSoundRole(InfoOf<MediaPlayerAudioCategory>().Find(int(category))->Wire.toUtf8());
}

void MediaPlayerAdapter::OpenMedia(Ref<MediaSourceResult> source, std::optional<TimeSpan> startPosition) {
    hasFailed_ = false;
    hasPlaybackStarted_ = false;
    // Set before MediaOpening, so that handlers can already read the source, and so that the check
    // below can tell whether one of them closed or replaced it.
    currentSource_ = source;
    MediaOpening.Raise();
    if (currentSource_ != source) // a handler has closed it again
        return;
    if (const auto adaptive = AdaptiveSource()) {
        // The manager has to be in place before Open, which may start asking for licences.
        adaptive->Protection = protection_;
        // A resource that names no start arrives with 0: a live stream then begins at its edge.
        player_->Open(adaptive, startPosition == TimeSpan() ? std::nullopt : startPosition);
    } else {
        // A plain file needs a definite position, so no start means its beginning.
        player_->OpenFile(source->MediaResource->SourceUri, startPosition.value_or(TimeSpan()));
    }
    // As with all that the platform reports, the tracks arrive when the caller has finished.
    Post([weak = Weak<MediaPlayerAdapter>(this), source] {
        // By now the adapter may be gone or other media open. If B is opened before A's task has
        // run, A's task finds B and does nothing, and B's own task creates the tracks.
        if (const auto self = weak.Lock(); self && self->currentSource_ == source)
            self->CreateTracks(source);
    });
}

void MediaPlayerAdapter::CloseMedia() {
    // isClosing_ stops a handler of MediaClosing that calls CloseMedia from starting a second
    // round.
    if (isClosing_ || !IsMediaOpen())
        return;
    isClosing_ = true;
    MediaClosing.Raise();
    isClosing_ = false;
    player_->Close();
    // The state is cleared before the last two events, so their handlers find a closed player and
    // may open something new. Nothing may be reset after MediaClosed, or it would wipe that new
    // media's state.
    currentSource_ = nullptr;
    hasFailed_ = false;
    hasPlaybackStarted_ = false;
    audioTracks_ = {};
    timedTextTracks_ = {};
    selectedAudioTrack_ = nullptr;
    selectedTimedTextTrack_ = nullptr;
    ResetPlaybackRate.Raise();
    MediaClosed.Raise();
}

void MediaPlayerAdapter::OnFailure(const Caught& error) {
    // Keeps MediaFailed to one for each opening. Failures from the player and from outside both
    // pass here, and the first one wins.
    if (hasFailed_ || !IsMediaOpen())
        return;
    hasFailed_ = true;
    MediaFailed.Raise({error});
}

void MediaPlayerAdapter::Play(std::optional<MediaResumedReason> reason) {
    ResetPlaybackRate.Raise();
    // Stored before the command because the state may change inside the call. A call without a
    // reason also replaces an older one that was never handed out.
    resumedReason_ = reason;
    player_->Play();
}

void MediaPlayerAdapter::Pause(std::optional<MediaPausedReason> reason) {
    pausedReason_ = reason;
    player_->Pause();
}

// ---- Time

std::optional<TimeSpan> MediaPlayerAdapter::Duration() const {
    const TimeSpan duration = player_->Duration();
    // An unknown length, reported as zero or less, becomes an empty value.
    return duration > 0s ? std::optional(duration) : std::nullopt;
}

Streaming::TimeRange MediaPlayerAdapter::GetSeekableRange() const {
    if (const auto adaptive = AdaptiveSource())
        return adaptive->SeekableRange();
    return {TimeSpan(), player_->Duration()};
}

TimeSpan MediaPlayerAdapter::GetBufferedAmount() const {
    TimeSpan amount{};
    // Adds up separate stretches wherever they lie: 0 to 10 s and 20 to 25 s give 15 s, which is
    // not how far playback can run on from the current position.
    for (const Streaming::TimeRange& range : player_->Buffered())
        amount += range.End - range.Start;
    return amount;
}

void MediaPlayerAdapter::SeekOperation(
    TimeSpan to, SeekReason reason, std::optional<TimeSpan> requestedDelta
) {
    const Ref<MediaSourceResult> source = currentSource_;
    if (!source)
        return;
    // The window of a broadcast moves on by whole segments, also while a place in it is loaded. It may be
    // short.
    constexpr TimeSpan LivePlaceMargin = 15s;
    if (const auto adaptive = AdaptiveSource(); adaptive && adaptive->IsLive()) {
        const Streaming::TimeRange range = GetSeekableRange();
        // Keeps the target 15 s clear of the moving start, or at the end if the window is shorter.
        // With a window from 100 s to 400 s, a seek to 100 s goes to 115 s; with one from 100 s to
        // 108 s it goes to 108 s.
        to = std::max(to, std::min(range.Start + LivePlaceMargin, range.End));
    }
    // From has to be read before the player moves. Both events get these same values, also when
    // the player has moved on by the time of Seeked.
    SeekEventArgs args{Position(), to, requestedDelta, reason};
    BeforeSeek.Raise(args);
    if (currentSource_ != source)
        return;
    player_->Seek(to);
    Seeked.Raise(args);
}

void MediaPlayerAdapter::SkipTo(TimeSpan position, TimeSpan requestedDelta) {
    ResetPlaybackRate.Raise();
    SeekOperation(position, SeekReason::Skip, requestedDelta);
}

void MediaPlayerAdapter::Seek(TimeSpan position, SeekReason reason) {
    ResetPlaybackRate.Raise();
    SeekOperation(position, reason);
}

void MediaPlayerAdapter::Seek(DateTime programDateTime, SeekReason reason) {
    const std::optional<DateTime> now = GetProgramDateTime();
    if (!now)
        return;
    const Streaming::TimeRange range = GetSeekableRange();
    // Turns the date into a position by its distance from the date now shown. If 100 s shows
    // 12:00:00, a request for 12:00:30 goes to 130 s, and dates outside the window go to its
    // nearer end.
    Seek(std::clamp(Position() + (programDateTime - *now), range.Start, range.End), reason);
}

void MediaPlayerAdapter::ScrubTo(TimeSpan position, SeekReason reason) {
    // Does not raise ResetPlaybackRate, unlike Seek and SkipTo, so a search at another speed goes
    // on.
    SeekOperation(position, reason);
}

std::optional<DateTime> MediaPlayerAdapter::GetProgramDateTime() const {
    const auto adaptive = AdaptiveSource();
    return adaptive ? adaptive->ProgramDateTimeAt(Position()) : std::nullopt;
}

std::optional<DateTime> MediaPlayerAdapter::GetSeekableRangeEndProgramDateTime() const {
    const std::optional<DateTime> now = GetProgramDateTime();
    // Counts on from the date being shown: 12:00:00 at 100 s with a window ending at 160 s gives
    // 12:01:00. This takes dates to advance evenly with media time.
    return now ? std::optional(*now + (GetSeekableRange().End - Position())) : std::nullopt;
}

std::optional<DateTime> MediaPlayerAdapter::GetLiveEdgeProgramDateTime() const {
    const std::optional<DateTime> end = GetSeekableRangeEndProgramDateTime();
    // The offset can be read without a test, because an end date exists only for an adaptive
    // source, and GetLiveOffset then has a value. An end at 12:01:00 and an offset of 20 s give
    // 12:01:20.
    return end ? std::optional(*end + *GetLiveOffset()) : std::nullopt;
}

std::optional<TimeSpan> MediaPlayerAdapter::GetLiveOffset() const {
    const auto adaptive = AdaptiveSource();
    return adaptive ? std::optional(adaptive->LiveOffset()) : std::nullopt;
}

// ---- Tracks

void MediaPlayerAdapter::CreateTracks(const Ref<MediaSourceResult>& source) {
    const auto adaptive = AdaptiveSource();
    const Ref<MediaResource> resource = source->MediaResource;
    const Ref<IPreferredMediaTrackProvider> provider = resource->PreferredMediaTrackProvider;
    // Plain files, and resources without a provider, get no tracks and no track events.
    if (!adaptive || !provider)
        return;
    if (const auto tracks = provider->TryCreateAudioTracks(resource, adaptive->AudioTracks())) {
        audioTracks_ = tracks;
        AudioTracksInitialized.Raise({tracks});
    }
    if (currentSource_ != source) // a handler has closed it
        return;
    InsertTimedTextTracks();
    // The source owns this event, so a strong reference held in the handler would keep the source
    // alive through itself. The comparison ignores captions found for a source that is no longer
    // the open one.
    adaptive->CaptionsFound.Connect(this, [this, found = Weak(adaptive)] {
        if (AdaptiveSource() == found.Lock())
            InsertTimedTextTracks();
    });
}

// Captions may be found late: the tracks that are there already stay as they are.
void MediaPlayerAdapter::InsertTimedTextTracks() {
    const Ref<MediaSourceResult> source = currentSource_;
    const Ref<MediaResource> resource = source->MediaResource;
    const QList<Streaming::Rendition> offered = AdaptiveSource()->SubtitleTracks();
    // The source is compared again on each round, since a handler of TimedTextTrackInserted may
    // have closed it.
    for (int i = 0; i < offered.size() && currentSource_ == source; ++i) {
        const auto isIt = [i](const Ref<TimedTextTrack>& track) { return track->Index == i; };
        // A track is recognised by its place in the offered list, so that order has to stay
        // stable. With 0 and 1 present and three offered, only 2 is created. A rendition the
        // provider declined has no track, and is offered to it again next time.
        if (std::ranges::any_of(timedTextTracks_, isIt))
            continue;
        if (const auto track =
                resource->PreferredMediaTrackProvider->TryCreateTimedTextTrack(resource, offered[i], i)) {
            // Added before the event, so that a handler finds the track in the list and can select
            // it at once.
            timedTextTracks_.Add(track);
            TimedTextTrackInserted.Raise({track});
        }
    }
}

void MediaPlayerAdapter::SetSelectedAudioTrack(const Ref<AudioTrack>& track) {
    if (!track)
        throw ArgumentFailure("value", "SelectedAudioTrack cannot be null.");
    if (track == selectedAudioTrack_)
        return;
    const Ref<MediaSourceResult> source = currentSource_;
    const Ref<AudioTrack> before = selectedAudioTrack_;
    SelectedAudioTrackChangingEventArgs changing{before, track};
    SelectedAudioTrackChanging.Raise(changing);
    // Until here nothing has changed, so a cancelled selection needs no undoing. If the media was
    // closed meanwhile, the track belongs to a source that is gone.
    if (changing.Cancel || currentSource_ != source)
        return;
    selectedAudioTrack_ = track;
    player_->SelectAudio(track->Index);
    SelectedAudioTrackChanged.Raise({before, track});
}

void MediaPlayerAdapter::SetSelectedTimedTextTrack(const Ref<TimedTextTrack>& track) {
    if (track == selectedTimedTextTrack_)
        return;
    // The new track has to be in the field before PresentTimedText, which reads it from there.
    // Null is allowed, unlike for audio, and means no subtitles.
    const Ref<TimedTextTrack> before = std::exchange(selectedTimedTextTrack_, track);
    PresentTimedText();
    SelectedTimedTextTrackChanged.Raise({before, track});
}

void MediaPlayerAdapter::PresentTimedText() {
    // Selection and hiding are kept apart: a track chosen while text is hidden is remembered, but
    // the player gets -1 until ShowTimedText is called.
    const bool isShown = selectedTimedTextTrack_ && !isHidingTimedText_;
    player_->ShowSubtitles(isShown ? selectedTimedTextTrack_->Index : -1); // which is the index of Off
}

void MediaPlayerAdapter::HideTimedText() {
    isHidingTimedText_ = true;
    PresentTimedText();
}

void MediaPlayerAdapter::ShowTimedText() {
    isHidingTimedText_ = false;
    PresentTimedText();
}

} // namespace Pryx::Media
