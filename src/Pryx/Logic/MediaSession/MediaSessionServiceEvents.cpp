// What the player reports, and what the session makes of it.
#include "MediaSessionService.h"
#include "Pryx/Logic/Content/Api/LastBookmarkService.h"
#include "Pryx/Media/Sdk/PlaybackErrors.h"

namespace Pryx::Logic {

using namespace Pryx::Media;

// The handlers capture only the service and read playback_ when they run, so they act on the
// playback that is current at that moment, not on the one that was current when they were
// connected.
void MediaSessionService::FollowController() {
    CustomMediaController& controller = *needs_.Controller;
    // FollowPlayer takes the player out of the controller, so it has to wait until the controller
    // has been initialized.
    controller.Initialized.Connect(this, [this] { FollowPlayer(); });
    controller.MediaLoaded.Connect(this, [this] { playback_->HasReportedAudioLanguage = false; });
    // A stream that is ready proves that the chosen sound works. Storing it first also clears
    // HasUnheardSound, so a failure during the start is no longer put down to the language.
    controller.MediaReady.Connect(this, [this] {
        StoreLanguageThatPlays();
        Detach(StartAsync(playback_), "Unable to start playback");
    });
    // HasNewPlace is what lets TrySendCurrentBookmark through: starting, resuming and ending set
    // it, a pause takes it away.
    controller.MediaStarted.Connect(this, [this] { playback_->HasStarted = playback_->HasNewPlace = true; });
    controller.MediaResumed.Connect(this, [this] { playback_->HasNewPlace = true; });
    controller.MediaEnded.Connect(this, [this] { playback_->HasEnded = playback_->HasNewPlace = true; });
    // After a jump back from the end, a bookmark must hold the real position again and not the
    // full running time.
    controller.Seeked.Connect(this, [this] { playback_->HasEnded = false; });
    controller.MediaPaused.Connect(this, [this] {
        // The order matters: with HasNewPlace cleared first, the bookmark of this pause would be
        // dropped.
        TrySendCurrentBookmark();
        playback_->HasNewPlace = false;
    });
    controller.MediaPositionChanged.Connect(this, [this](MediaPositionChangedEventArgs& e) {
        OnPositionChanged(e.Time);
    });
    controller.MediaError.Connect(this, [this](MediaErrorEventArgs& e) {
        // An error that asks for no other network resets CdnFallback to null. The handlers of
        // MediaClosed and MediaFailed read it to choose between reopening and giving up.
        playback_->CdnFallback = e.IsCdnFallbackRequested ? e.State.As<Playlist>() : nullptr;
        playback_->Place.Keep(playback_->Request, *needs_.Controller);
    });
    controller.MediaClosed.Connect(this, [this](MediaClosedEventArgs& e) {
        // While another network is tried the add-in stays, and FallBackAsync removes it if that
        // fails too. Any other close removes it here, and the exchange empties the member before
        // Remove runs.
        if (e.Reason == MediaClosedReason::Failure && playback_->CdnFallback)
            Detach(FallBackAsync(playback_), "Unable to play from another network");
        else
            Remove(std::exchange(playback_->TandroAddIn, {}));
    });
    controller.MediaFailed.Connect(this, [this](MediaFailedEventArgs& e) {
        if (playback_->CdnFallback) // a reload has not come far enough to close anything
            Detach(FallBackAsync(playback_), "Unable to play from another network");
        else
            Detach(FailAsync(playback_, e.Source), "Unable to tell why playback has failed");
    });
    // The timeout is handed to the player as a failure of its own instead of being dealt with
    // here.
    controller.BufferingTimeoutReached.Connect(this, [this] {
        FailPlayer(MediaFailedException::Create(std::make_exception_ptr(BufferingTimeoutException())));
    });
    controller.MediaReadyTimeoutReached.Connect(this, [this] { OnMediaReadyTimeoutReached(); });
    controller.ResumingComplete.Connect(this, [this] {
        // The member is emptied before the event is set, so a start that comes later finds nothing
        // to wait for. Without a suspension before the start there is no event, and nothing
        // happens.
        if (const auto resuming = std::exchange(resuming_, std::nullopt))
            resuming->Set();
    });
}

void MediaSessionService::FollowPlayer() {
    IMediaPlayer& player = *needs_.Controller->MediaPlayer();
    // The moment kept here is the one that StartAsync takes and seeks to when the title is opened
    // again.
    player.MediaClosing.Connect(this, [this] {
        TrySendCurrentBookmark();
        playback_->Place.KeepMoment(*needs_.Controller);
    });
    player.SeekCompleted.Connect(this, [this] { StoreLanguageThatPlays(); });
    player.SelectedAudioTrackChanged.Connect(this, [this](SelectedAudioTrackChangedEventArgs& e) {
        ReportAudioLanguage(e.NewValue->Language);
    });
    player.SetSelectedTimedTextTrackFailed.Connect(this, [this](SetSelectedTimedTextTrackFailedEventArgs& e) {
        Alert(
            QString("Failed to set timed text track (%1 - %2) to %3 for content Id %4 media Id %5.")
                .arg(
                    MemberOf(e.Track, &Rendition::Name),
                    MemberOf(e.Track, &Rendition::Language),
                    NameOf(e.PresentationMode),
                    MemberOf(Media(), &KavoMedia::ContentId),
                    MemberOf(Media(), &KavoMedia::MediaMetadata, &MediaMetadata::MediaId)
                ),
            e.Exception
        );
    });
}

void MediaSessionService::FollowTrackChoices() {
    // A new sound is only marked here and reaches the profile through StoreLanguageThatPlays.
    // Timed text is stored at once, as the handler below shows.
    needs_.Tracks->AudioUserSettingsUpdated.Connect(this, [this] { playback_->HasUnheardSound = true; });
    needs_.Tracks->TimedTextUserSettingsUpdated.Connect(this, [this] {
        Detach(
            needs_.ProfilePreferences->StoreTimedTextAsync(Media()),
            "Unable to persist the selected timed text track."
        );
    });
}

// The profile has a chosen language once it plays: the servers may lack it.
void MediaSessionService::StoreLanguageThatPlays() {
    // Both MediaReady and SeekCompleted lead here. The exchange makes sure that one choice is
    // stored once, and that a seek without a new choice stores nothing.
    if (std::exchange(playback_->HasUnheardSound, false))
        Detach(
            needs_.ProfilePreferences->StoreAudioAsync(Media()), "Unable to persist the selected audio track."
        );
}

// ---- The start

Task<> MediaSessionService::StartAsync(Ref<Playback> playback) {
    // From here on the coroutine uses the playback that it was given. playback_ may be another one
    // after any of the waits below, and the token tells when this one is over.
    const CancellationToken cancellation = playback->Life.Token();
    if (!playback->Resource)
        co_return;
    // SuspendAsync creates this event if the application is suspended before the start;
    // ResumingComplete sets it.
    if (resuming_)
        co_await Wait(resuming_->Task(), cancellation);
    // The content info is sent again only if DescribeStream found a master playlist to describe.
    Guarded("Call to Conviva UpdateContentInfo failed.", [&] {
        const auto info = playback->Analytics->ContentInfo();
        if (info && needs_.Describer->DescribeStream(*playback->Request.Media, *needs_.Controller, *info))
            playback->Analytics->UpdateContentInfo();
    })();
    // An advisory that was not completed ends the start here, before the player is touched.
    if (playback->Advisory && !co_await *playback->Advisory)
        co_return;
    // The waits above may have outlasted the playback, so cancellation is checked and the player
    // is fetched only now. It may be missing or closed by this time, which the next test covers.
    ThrowIfCancelled(cancellation);
    const Ref<IMediaPlayer> player = needs_.Controller->MediaPlayer();
    if (playback->TandroAddIn || !player || !player->IsMediaOpen()) // a group is started by its add-in
        co_return;
    // The seek comes before Start, so that a reopened title goes on from the kept moment.
    // TakeMoment belongs to this playback's Place, which MediaClosing has filled.
    if (const auto moment = playback->Place.TakeMoment())
        player->Seek(*moment, SeekReason::Seek);
    if (!playback->HasStarted) // else it may still be paused, and tells its place only once
        needs_.LastBookmark->Clear();
    needs_.Controller->Start();
}

void MediaSessionService::ReportAudioLanguage(const QString& language) {
    const auto& analytics = playback_->Analytics;
    if (!analytics || !playback_->Resource)
        return;
    const QString& tag = needs_.Configuration->Conviva->CustomTagDefinitions->AudioLanguage;
    playback_->Resource->ConvivaTrackingInfo[tag] = language; // for a report that begins after a sleep
    // Only the first language after MediaLoaded is sent as an update. Later ones change the
    // tracking info of the resource and stop here.
    if (std::exchange(playback_->HasReportedAudioLanguage, true) || !analytics->ContentInfo())
        return;
    analytics->ContentInfo()->Tags[tag] = language;
    analytics->UpdateContentInfo();
}

// ---- Milestones and bookmarks

void MediaSessionService::OnPositionChanged(TimeSpan position) {
    // The copy keeps this playback alive during the loop and is what playback_ is compared with.
    // Once a handler has replaced playback_, the remaining milestones of the old title are
    // dropped.
    const Ref<Playback> playback = playback_;
    for (const auto& milestone : playback->Milestones.AdvanceTo(position))
        if (playback == playback_) // a handler may have loaded the next title
            Raise(milestone, position);
}

void MediaSessionService::Raise(const PlaybackMilestones::Reached& milestone, TimeSpan position) {
    RangedMilestoneReachedEventArgs args{milestone.Range.Start, milestone.Range.End, position};
    switch (milestone.Type) {
    case MilestoneType::RecapStart: return RecapStartMilestoneReached.Raise(args);
    case MilestoneType::RecapEnd: return RecapEndMilestoneReached.Raise(args);
    case MilestoneType::IntroStart: return IntroStartMilestoneReached.Raise(args);
    case MilestoneType::IntroEnd: return IntroEndMilestoneReached.Raise(args);
    case MilestoneType::TagStart: return SkipCreditsStartMilestoneReached.Raise(args);
    case MilestoneType::TagEnd: return SkipCreditsEndMilestoneReached.Raise(args);
    case MilestoneType::UpNext:
        // The bookmark goes out before the event, because a handler may load the next title, and
        // then the position would no longer be that of this one.
        TrySendCurrentBookmark();
        return UpNextMilestoneReached.Raise({args.StartPosition, position});
    case MilestoneType::Unknown:
    case MilestoneType::FirstFrameEndCredits:
    case MilestoneType::LastFrameEndCredits: break;
    }
}

// The newest place counts on all devices. That of a pause is as old as the pause, also when the film is left
// hours later.
void MediaSessionService::TrySendCurrentBookmark() {
    const auto video = Media().As<KavoVideo>();
    const TimeSpan position = needs_.Controller->MediaPlayer()->Position();
    // The resources are compared by identity. If the controller holds another one than this
    // playback, its position says nothing about this title.
    const bool isThisTitle = needs_.Controller->CurrentResource().Get() == playback_->Resource.Get();
    if (!video || !playback_->HasNewPlace || !isThisTitle || position == 0s)
        return;
    playback_->Session->CollectStreamSample();
    // Other kinds of video get the stream sample above but no bookmark. A film of 100:00 that
    // ended at 99:58 is stored as 100:00; one left at 40:00 is stored as 40:00.
    if (video->ProgramContentType == ProgramContentType::Full) // whose last frame lies before the end
        needs_.LastBookmark->Set(
            video, playback_->HasEnded ? std::max(position, video->RunTime()) : position
        );
}

// ---- Failures

// For the next attempt. A choice that was not heard is tried once more: no film must be locked by it.
Ref<SoundChoice> MediaSessionService::SoundAfter(const Playback& failed) const {
    // A request that already carries a sound was itself the second try. Unheard without one gives
    // the sound again; unheard with one gives null. A sound that was heard gives null too, except
    // for a live title, which is handed the sound once more.
    const bool wasTriedAgain = failed.HasUnheardSound && failed.Request.Sound;
    const bool isInProfile = !failed.HasUnheardSound && !failed.Request.IsLive();
    return isInProfile || wasTriedAgain ? nullptr : needs_.ProfilePreferences->Sound();
}

Task<> MediaSessionService::FallBackAsync(Ref<Playback> playback) {
    // Settle turns the outcome into a value, so a cancelled attempt can end quietly while a real
    // failure goes on to FailAsync.
    const auto opened = co_await Settle(OpenOnAnyNetworkAsync(playback, playback->Life.Token()));
    if (!opened.Failure || opened.Failed<Cancelled>())
        co_return;
    Remove(std::exchange(playback->TandroAddIn, {}));
    co_await FailAsync(playback, opened.Failure);
}

Task<> MediaSessionService::FailAsync(Ref<Playback> playback, Caught failure) {
    DispatchEvents();
    // The language is blamed only if the choice has not been heard yet and no other cause is
    // known: no group, no failed media update and no lost connection.
    const bool isBecauseOfSound = playback->HasUnheardSound && !playback->Request.GroupId &&
        !playback->MediaUpdateFailure && !IsLostConnection(failure);
    if (isBecauseOfSound) {
        ThrowIfCancelled(playback->Life.Token());
        // FallBackAsync comes back to FailAsync when it fails, so the two take turns. Each round
        // moves to the next address, until no substitute is left and the language is given up
        // below.
        if (playback->Networks && playback->Networks->HasSubstitute()) { // which may have it
            playback->Networks->AdvanceNextUrl();
            playback->CdnFallback = playback->Networks;
            co_return co_await FallBackAsync(playback);
        }
        Alert("The chosen language cannot be played.", failure);
        co_return needs_.Failures->PlayAgain(playback->Place, nullptr); // in the language of the profile
    }
    co_await needs_.Failures->HandleAsync(
        failure, playback->MediaUpdateFailure, playback->Place, SoundAfter(*playback), playback->Life.Token()
    );
}

void MediaSessionService::FailPlayer(const MediaFailedException& failure) {
    const Ref<IMediaPlayer> player = needs_.Controller->MediaPlayer();
    player->OnFailure(std::make_exception_ptr(failure));
}

void MediaSessionService::OnMediaReadyTimeoutReached() {
    if (needs_.Controller->MediaPlayer()->IsMediaOpen())
        FailPlayer(MediaFailedException::Create(std::make_exception_ptr(MediaReadyTimeoutException())));
    else // the master playlist has not come: there is nothing in the player yet that could fail
        needs_.Controller->FailOpening(Caught(std::make_exception_ptr(MediaReadyTimeoutException())));
}

void MediaSessionService::OnMediaUpdateFailed(const Caught& failure) {
    using Reason = Kest::Sdk::Media::MediaNotAllowedErrors;
    // The rows are tried from the top and the first match wins. SecurityLevelViolation has a type
    // of its own; the other three share Other and differ by the name of the reason.
    constexpr std::pair<Reason, DrmErrorType> DrmErrors[]{
        {Reason::ClientRevoked, DrmErrorType::Other},
        {Reason::ClockSyncError, DrmErrorType::Other},
        {Reason::UnspecifiedDrmError, DrmErrorType::Other},
        {Reason::SecurityLevelViolation, DrmErrorType::SecurityLevel},
    };
    // The failure is kept even if no row matches. Nothing is stopped then, but should playback
    // fail later, FailAsync does not blame the language and passes this failure on to the handler.
    playback_->MediaUpdateFailure = failure;
    for (const auto& [reason, type] : DrmErrors) {
        if (!Pryx::Media::Sdk::IsRefusedFor(failure, reason))
            continue;
        const QString description =
            failure.As<Kest::Sdk::Media::MediaNotAllowedException>()->Errors[0].Description;
        return FailPlayer(
            MediaFailedException::Create(type, NameOf(reason), description, playback_->HasStarted)
        );
    }
}

void MediaSessionService::DispatchEvents() {
    Detach(needs_.MediaApi->DispatchEventsAsync(), "Unable to dispatch the events of a playback");
}

// ---- The application's life

void MediaSessionService::TryEnterBackground() {
    Guarded("Error trying to pause the media controller when entering background.", [this] {
        needs_.Controller->EnterBackground();
    })();
}

// The process may end after this: the place is kept, and nothing waits for the network before it is.
Task<> MediaSessionService::SuspendAsync(CancellationToken cancellation) {
    // This makes StartAsync wait for the resumption if nothing has played yet. An existing event
    // is left alone, since a start may already be waiting on it.
    if (!playback_->HasStarted && !resuming_)
        resuming_.emplace();
    // The bookmark reads the position from the player, which is there only after initialization,
    // and it must be read before the controller is suspended.
    if (needs_.Controller->IsInitialized())
        TrySendCurrentBookmark();
    needs_.Controller->Suspend();
    co_await needs_.MediaApi->DispatchEventsAsync(cancellation);
}

} // namespace Pryx::Logic
