/*
 * Drives one player through the resources of a playlist: it opens each by way of a fresh
 * AdaptiveManager, moves on when a source cannot be created, and closes it again. Loads, reloads
 * and unloads may overtake each other while one of them waits or an event handler runs. So each
 * takes a turn, a rising number, and compares it with turn_ before it touches shared state again;
 * whoever finds a newer number leaves that state alone. Initialize has to come before a load, and
 * Uninitialize undoes it.
 */
#include "MediaController.h"

namespace Pryx::Media {

MediaController::MediaController(
    Ref<Config::MediaConfiguration> adaptiveManagerConfig,
    Ref<System::IHttpClient> http,
    Ref<IScreenSaverManager> screenSaverManager
)
    : config_(std::move(adaptiveManagerConfig)),
      http_(std::move(http)),
      screenSaverManager_(std::move(screenSaverManager)) {}

MediaController::~MediaController() {
    // Cut first, the other way round than in DropAdaptiveManager: downloads that Dispose aborts
    // must not be reported by a controller that is being destroyed.
    sourceConnections_.clear();
    if (manager_)
        manager_->Dispose();
}

// ---- From Initialize to Uninitialize

void MediaController::Initialize(Ref<IMediaPlayer> mediaPlayer, Ref<IMediaPlayerElement> element) {
    mediaPlayer_ = std::move(mediaPlayer);
    if (element)
        AttachMediaPlayerElement(std::move(element));
    if (const auto settings = Settings(); settings && settings->Volume())
        mediaPlayer_->SetVolume(*settings->Volume());
    if (const auto configuration = Configuration)
        for (const Ref<IMediaAddIns>& addIn : List(configuration->AddIns))
            addIn->Initialize(*this);
    // Only now, so LoadMediaAsync fails if an add-in calls it from its Initialize.
    isInitialized_ = true;
    Initialized.Raise();
}

void MediaController::Uninitialize(MediaClosedReason reason) {
    if (!isInitialized_)
        return;
    if (element_)
        element_->ExitFullScreen();
    const Turn turn = UnloadCurrentMedia(reason);
    if (turn != turn_) // a handler has loaded something: that is unloaded as well
        UnloadCurrentMedia(reason);
    currentResource_ = nullptr;
    mediaPlaylist_ = nullptr;
    // Taken out of the member first, so add-ins find no Configuration on the controller, and a
    // later Initialize needs it set anew.
    if (const auto configuration = std::exchange(Configuration, {}))
        for (const Ref<IMediaAddIns>& addIn : List(configuration->AddIns))
            addIn->Uninitialize();
    if (element_)
        DetachMediaPlayerElement();
    mediaPlayer_ = nullptr;
    isInitialized_ = false;
    Uninitialized.Raise();
}

void MediaController::AttachMediaPlayerElement(Ref<IMediaPlayerElement> element) {
    if (element_)
        throw InvalidOperation("MediaPlayerElement already attached.");
    element_ = std::move(element);
    element_->AttachMediaPlayer(mediaPlayer_);
    WireTransportControls();
    // Media was opened before the element came, so what OpenMediaAsync does for an attached
    // element is made up for here.
    if (manager_) {
        InitializeMediaPlayerElementWithMedia();
        UpdateTimeline();
    }
    OnAttachedMediaPlayerElement();
}

void MediaController::DetachMediaPlayerElement() {
    if (!element_)
        throw InvalidOperation("MediaPlayerElement already detached.");
    OnDetachingMediaPlayerElement();
    EndSimulatedScrub();
    controlsConnections_.clear();
    if (const auto element = std::exchange(element_, {}))
        element->DetachMediaPlayer();
}

// ---- Turns

MediaController::Turn MediaController::TakeTurn() {
    // The new number comes first, then the cancelling, which may run waiting code at once. If that
    // code loads something, turn_ has moved on and the number returned here is already out of
    // date; callers therefore check it straight away. The new source is in place before Cancel, so
    // such a load is not cancelled with the old one.
    const Turn turn = ++turn_;
    openingFailure_ = {};
    std::exchange(fetching_, CancellationSource()).Cancel();
    return turn;
}

void MediaController::FailOpening(Caught why) {
    // Keeps the turn and cancels only the fetching. OpenMediaAsync finds this reason and throws
    // MediaSourceCreationFailureException in place of the cancellation, so that the next resource
    // can be tried. It has to be stored before Cancel.
    openingFailure_ = std::move(why);
    std::exchange(fetching_, CancellationSource()).Cancel();
}

void MediaController::ThrowIfOvertaken(Turn turn) const {
    if (turn != turn_)
        throw Cancelled("Another load or an unload has taken its place.");
}

// ---- Loading

Task<> MediaController::LoadMediaAsync(Ref<MediaPlaylist> mediaPlaylist, CancellationToken cancellation) {
    if (!mediaPlaylist) // the text means UnloadMedia
        throw ArgumentFailure("mediaPlaylist", "Call UnloadMediaAsync to unload media");
    if (!isInitialized_)
        throw InvalidOperation("Call Initialize prior to LoadMediaAsync");
    const Turn turn = TakeTurn();
    ThrowIfOvertaken(turn);
    mediaPlaylist_ = std::move(mediaPlaylist);
    ResetFlags();
    StartMediaReadyTimer();
    screenSaverManager_->DisableScreenSaver();

    const auto loaded =
        co_await Settle(LoadNextMediaResourceAsync(turn, MediaClosedReason::User, {}, cancellation));
    if (!loaded.Failure)
        co_return;
    // After a newer load, the timers and connections belong to that one and must stay.
    if (turn == turn_) {
        EndPlayback();
        if (loaded.Failed<Cancelled>())
            OnMediaLoadCancelled();
    }
    loaded.Failure.Throw();
}

Task<> MediaController::LoadNextMediaResourceAsync(
    Turn turn, MediaClosedReason reason, Caught error, CancellationToken cancellation
) {
    while (HasNextResource()) {
        // Ends the previous resource if the player still has it open, the first time with the
        // caller's reason, later with the failure of the one before.
        CloseMedia(turn, reason, error);
        ThrowIfOvertaken(turn);
        ResetFlags();
        const auto opened = co_await Settle(DequeueMediaResourceAsync(turn, cancellation));
        if (!opened.Failure)
            co_return;
        // Only a source that could not be created gives the next one its chance. With three
        // resources, such failures of the first two lead to the third, whose own failure is
        // thrown.
        const bool mayTryNext = opened.Failed<MediaSourceCreationFailureException>() && turn == turn_;
        if (!mayTryNext || !HasNextResource())
            opened.Failure.Throw();
        reason = MediaClosedReason::Failure;
        error = opened.Failure;
    }
}

Task<> MediaController::DequeueMediaResourceAsync(Turn turn, CancellationToken cancellation) {
    const auto opened = co_await Settle(Async(this, [=, this]() -> Task<> {
        currentResource_ = mediaPlaylist_->TakeNext();
        while (currentResource_->SourceUri.isEmpty()) { // a placeholder
            // Goes through loaded and closed without the player, then makes room for the next.
            OnMediaLoaded();
            ThrowIfOvertaken(turn);
            OnMediaClosed({MediaClosedReason::Empty, {}, {}});
            ThrowIfOvertaken(turn);
            currentResource_ = nullptr;
            currentResource_ = mediaPlaylist_->TakeNext();
        }
        InitializeTransportControlTimedTextLayout();
        DropAdaptiveManager();
        // Has to follow DropAdaptiveManager, which may store the old manager's slot there. A new
        // resource must start without it, while ReloadMediaAsync goes straight to OpenMediaAsync
        // and so keeps it.
        liveSlot_.reset();
        mediaPlayer_->SetAudioCategory(currentResource_->AudioCategory);
        co_await OpenMediaAsync(turn, currentResource_->StartupPosition.value_or(TimeSpan()), cancellation);
    }));
    if (!opened.Failure)
        co_return;
    if (turn == turn_ && !opened.Failed<Cancelled>())
        ReportError(opened.Failure);
    opened.Failure.Throw();
}

Task<> MediaController::OpenMediaAsync(Turn turn, TimeSpan startupPosition, CancellationToken cancellation) {
    DropAdaptiveManager();
    manager_ = New<AdaptiveManager>(mediaPlayer_, *config_, http_);
    manager_->SetBitrateLimits(minimumBitrate_, maximumBitrate_);
    manager_->MinimumTime = beginningTime_.value_or(TimeSpan());
    manager_->StartupPosition = startupPosition;
    manager_->Earlier = liveSlot_;
    lastGoodPosition_ = startupPosition;
    WireAdaptiveManager();
    WireMediaPlayer(); // after the manager, which must know everything before we tell others
    InitializeMediaPlayerElementWithMedia();
    OnMediaLoading();
    ThrowIfOvertaken(turn);

    const CancellationSource either(cancellation, fetching_.Token());
    const auto created = co_await Settle(manager_->CreateMediaSourceAsync(currentResource_, either.Token()));
    // Before anything else, since after a newer load manager_ is no longer the one made here.
    ThrowIfOvertaken(turn);
    if (created.Failure) {
        DropAdaptiveManager();
        if (const Caught why = std::exchange(openingFailure_, {}))
            throw MediaSourceCreationFailureException(why);
        created.Failure.Throw();
    }
    if (currentResource_->ProtectionManager)
        mediaPlayer_->SetProtectionManager(currentResource_->ProtectionManager);
    mediaPlayer_->OpenMedia(co_await created.Work, startupPosition);
    ThrowIfOvertaken(turn);
    OnMediaLoaded();
}

Task<> MediaController::ReloadMediaAsync(
    std::optional<TimeSpan> resumePosition, CancellationToken cancellation
) {
    if (!currentResource_)
        throw InvalidOperation("There is no media to load again.");
    // Read now, because UnloadCurrentMedia drops the manager. The order is: the given position,
    // the manager's startup position for loaded media, that of the resource, then 0.
    if (mediaMode_ == MediaMode::Loaded && manager_ && !resumePosition)
        resumePosition = manager_->StartupPosition;
    const Turn turn =
        mediaMode_ == MediaMode::Loaded ? UnloadCurrentMedia(MediaClosedReason::User) : TakeTurn();
    ThrowIfOvertaken(turn);
    lastGoodPosition_ = {};
    StartMediaReadyTimer();
    screenSaverManager_->DisableScreenSaver();

    if (!resumePosition)
        resumePosition = currentResource_->StartupPosition;
    const auto opened =
        co_await Settle(OpenMediaAsync(turn, resumePosition.value_or(TimeSpan()), cancellation));
    if (!opened.Failure)
        co_return;
    if (turn == turn_) {
        const bool wasCancelled = opened.Failed<Cancelled>();
        if (!wasCancelled)
            ReportError(opened.Failure);
        // Checked again, since a handler of the reported error may have begun a load.
        if (turn == turn_)
            EndPlayback();
        if (turn == turn_ && wasCancelled)
            OnMediaLoadCancelled();
    }
    opened.Failure.Throw();
}

// ---- Unloading

void MediaController::CloseMedia(Turn turn, MediaClosedReason reason, const Caught& error) {
    if (!mediaPlayer_->IsMediaOpen())
        return;
    const TimeSpan position = mediaPlayer_->Position();
    mediaPlayer_->CloseMedia();
    if (turn != turn_)
        return;
    DropAdaptiveManager();
    OnMediaClosed({reason, position, error}); // last: a handler may load the next media
    // Not after a handler has loaded something, whose resource would be lost.
    if (turn == turn_)
        currentResource_ = nullptr;
}

// Taking a turn first overtakes any load still running. MediaClosed is raised only if the player
// had media open. currentResource_ stays for ReloadMediaAsync; UnloadMedia and Uninitialize clear
// it themselves.
MediaController::Turn MediaController::UnloadCurrentMedia(MediaClosedReason reason, const Caught& error) {
    const Turn turn = TakeTurn();
    if (turn != turn_)
        return turn;
    const bool wasOpen = mediaPlayer_->IsMediaOpen();
    const TimeSpan position = mediaPlayer_->Position();
    mediaPlayer_->CloseMedia();
    if (turn != turn_)
        return turn;
    EndPlayback();
    DropAdaptiveManager();
    if (wasOpen)
        OnMediaClosed({reason, position, error}); // last: a handler may load the next media
    return turn;
}

void MediaController::EndPlayback() {
    mediaReadyTimer_ = {};
    bufferingTimer_ = {};
    playerConnections_.clear();
    ResetFlags();
    screenSaverManager_->EnableScreenSaver();
}

void MediaController::UnloadMedia(MediaClosedReason reason) {
    if (!isInitialized_)
        return;
    const Turn turn = UnloadCurrentMedia(reason);
    // A MediaClosed handler has loaded something; clearing now would take away its playlist.
    if (turn != turn_)
        return;
    currentResource_ = nullptr;
    mediaPlaylist_ = nullptr;
}

void MediaController::ResetFlags() {
    haveTimedTextTracksInitialized_ = false;
    isPlaying_ = false;
    isPaused_ = false;
    isBuffering_ = false;
    wasBufferingOrOpening_ = false;
}

void MediaController::DropAdaptiveManager() {
    managerConnections_.clear();
    const auto untilAborted = std::exchange(sourceConnections_, {}); // aborted downloads are reported too
    contentKeys_ = nullptr;
    // The member is empty before Dispose runs, so nothing called from there meets the old manager.
    // Without a newest slot, the earlier one is kept.
    if (const auto manager = std::exchange(manager_, {})) {
        if (const auto slot = manager->NewestSlot())
            liveSlot_ = slot;
        manager->Dispose();
    }
}

// ---- What outlives one media

void MediaController::SetBeginningTime(std::optional<TimeSpan> time) {
    // Remembered without a manager too, for OpenMediaAsync gives it to the next one. None counts
    // as 0.
    beginningTime_ = time;
    if (manager_)
        manager_->MinimumTime = time.value_or(TimeSpan());
    if (const auto controls = Controls())
        controls->Timeline()->SetStartTime(time.value_or(TimeSpan()));
}

void MediaController::SetMinimumBitrate(std::optional<quint32> bitrate) {
    minimumBitrate_ = bitrate;
    if (manager_)
        manager_->SetBitrateLimits(minimumBitrate_, maximumBitrate_);
}

void MediaController::SetMaximumBitrate(std::optional<quint32> bitrate) {
    maximumBitrate_ = bitrate;
    if (manager_)
        manager_->SetBitrateLimits(minimumBitrate_, maximumBitrate_);
}

// ---- Events with an effect of their own

void MediaController::OnMediaLoaded() {
    // Set before the event, as in the two methods below, so that handlers read the new mode.
    mediaMode_ = MediaMode::Loaded;
    MediaLoaded.Raise();
}

void MediaController::OnMediaClosed(MediaClosedEventArgs args) {
    mediaMode_ = MediaMode::None;
    MediaClosed.Raise(args);
}

void MediaController::OnMediaFailed(MediaFailedEventArgs args) {
    mediaMode_ = MediaMode::Failed;
    MediaFailed.Raise(args);
}

void MediaController::OnMediaReady() {
    mediaReadyTimer_ = {};
    MediaReady.Raise();
}

void MediaController::OnMediaError(MediaErrorEventArgs& args) {
    OnBeforeMediaError(args);
    MediaError.Raise(args);
}

} // namespace Pryx::Media
