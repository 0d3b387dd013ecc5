// From the request for a title to its stream in the player, and its end.
#include "MediaSessionService.h"

#include "AdvisoryBeforeFilm.h"

#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Platform/Foundation/Persist.h"
#include "PlaybackMetadata.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Core/HttpExtensions.h"
#include "Pryx/Logic/Content/Api/LastBookmarkService.h"
#include "Pryx/Logic/Content/Presentation/AssetPictures.h"
#include "Pryx/Logic/CoViewing/TandroPlayback.h"
#include "Pryx/Logic/Experiments/FerrixService.h"
#include "Pryx/Media/Sdk/PlayerAdapter.h"

#include <QScopeGuard>

namespace Pryx::Logic {

namespace Client = Kest::Sdk::Media;
using namespace Pryx::Media;

namespace {
// Only the first range counts, in upper or lower case: "hdr10" before "dolby_vision" gives HDR10.
// An empty list or an unknown name gives StandardDefinition.
VideoRange GetVideoRange(const Client::MediaItem& item) {
    const auto ranges = MemberOf(item.Attributes(), &Client::PlaybackAttributes::VideoRanges);
    const QString first = ranges.empty() ? QString() : ranges[0].toUpper();
    return first == "DOLBY_VISION" ? VideoRange::DolbyVision
        : first == "HDR10"         ? VideoRange::HDR10
                                   : VideoRange::StandardDefinition;
}

Pryx::Media::TimedTextSupportMode ForEngine(Logic::TimedTextSupportMode mode) {
    using Engine = Pryx::Media::TimedTextSupportMode;
    switch (mode) {
    case Logic::TimedTextSupportMode::ClosedCaptions: return Engine::ClosedCaptions;
    case Logic::TimedTextSupportMode::Subtitles: return Engine::Subtitles;
    default: return Engine::None;
    }
}
} // namespace

// The parameter is moved from at once, so everything after it, systemControls_ included, has to
// read needs_.
MediaSessionService::MediaSessionService(Needs needs)
    : needs_(std::move(needs)),
      systemControls_(New<SystemTransportControlsAddIn>(needs_.SystemControls)) {
    // These two add-ins stay for the whole session. Those of a single title come and go through
    // Attach and Remove, which change the list in this same configuration.
    const auto configuration = New<MediaControllerConfiguration>(
        needs_.Preferences, List<Ref<IMediaAddIns>>{systemControls_, needs_.Thumbnails->AddIn}
    );
    configuration->BufferingTimeout = needs_.Configuration->BufferingMaxTime;
    configuration->MediaReadyTimeout = needs_.Configuration->MediaReadyTimeout;
    needs_.Controller->Configuration = configuration;
    FollowController();
    FollowTrackChoices();
}

// ---- Loading

Task<> MediaSessionService::LoadMediaAsync(PlaybackRequest request, CancellationToken cancellation) {
    Require("media", request.Media);
    if (!needs_.Controller->IsInitialized())
        throw InvalidOperation("The MediaController must be initialized prior to preparing media.");
    // Runs before anything of the new title is set, because it replaces playback_ with an empty
    // Playback. The reference taken next stays with this title even if another load replaces
    // playback_ during a wait.
    EndPlayback(MediaClosedReason::User);
    const Ref<Playback> playback = playback_;
    playback->Request = request;
    playback->Place = PlaybackPlace(request);
    playback->HasUnheardSound = bool(request.Sound);
    const KavoMedia& media = *request.Media;
    constexpr int PictureWidth = 480;
    systemControls_->SetTitle(
        media.Title(),
        media.IsEpisode() ? media.SeriesTitle() : QString(),
        needs_.Pictures ? needs_.Pictures->Get(Picture::Detail, media, {}, PictureWidth) : QUrl()
    );
    JoinGroup(*playback);

    // Stops the load when the caller cancels or when EndPlayback ends this playback, whichever
    // comes first.
    const CancellationSource either(cancellation, playback->Life.Token());
    const auto loaded = co_await Settle(LoadAsync(playback, either.Token()));
    // Only a cancellation by Dispose ends quietly, which is why Dispose sets isDisposed_ first.
    // When the caller or a newer load cancels, the caller still gets the exception from the last
    // line.
    if (!loaded.Failure || (loaded.Failed<Cancelled>() && isDisposed_))
        co_return;
    // Analytics is absent when the load failed before its first tags were there. The report gets
    // the original failure, before a lost connection is wrapped in another exception below.
    if (!loaded.Failure.IsFatalOrCanceled() && playback->Analytics)
        playback->Analytics->ReportError(loaded.Failure, Conviva::ErrorSeverity::Fatal);
    if (IsLostConnection(loaded.Failure)) // so that the user is told just that
        throw Core::NetworkFailedException(loaded.Failure);
    loaded.Failure.Throw();
}

Task<> MediaSessionService::LoadAsync(Ref<Playback> playback, CancellationToken cancellation) {
    const PlaybackRequest& request = playback->Request;
    // Awaited further down, after the tags, but before OpenClientSession, which asks Capabilities
    // for the DRM setting of the adapter.
    const auto capabilities = needs_.Capabilities->RefreshMediaCapabilitiesAsync(false, cancellation);
    const auto firstTags = co_await needs_.Describer->BuildConvivaInformationAsync(request, {}, cancellation);
    // EndPlayback may have run during the wait. Going on would attach an add-in to the controller
    // that nobody removes, because this playback has already been cleared.
    ThrowIfCancelled(cancellation);
    playback->Analytics =
        New<Conviva::ConvivaAddIn>(needs_.Configuration->Conviva, needs_.Http, viewerId_, firstTags);
    Attach(playback->Analytics);
    // The load does not wait for this report and does not fail with it.
    if (needs_.Experiments)
        Detach(
            needs_.Experiments->TryTrackExperimentsAsync(Config::FerrixFeatureType::Media, cancellation),
            "Unable to report experiments"
        );
    co_await capabilities;
    ThrowIfCancelled(cancellation);

    OpenClientSession(*playback);
    const PlaybackMetadata metadata = GetPlaybackMetadata(*request.Media);
    // Without an address there is nothing to fetch, so the load fails here and does not get as far
    // as Persist.
    if (metadata.PlaybackUrl.isEmpty())
        throw Client::MediaUnavailableException({});
    const auto context = needs_.Describer->GetPlaybackContext(request);
    playback->SessionId = context ? context->PlaybackSessionId : QString();
    // Captures copies, so that the function does not hang on the locals of this coroutine. A live
    // title asks for the Slide playlist, any other for the Complete one.
    const auto fetch = [=,
                        fetcher = needs_.Fetcher,
                        descriptor = needs_.Describer->GetMediaDescriptor(metadata.PlaybackUrl),
                        type =
                            request.IsLive() ? Client::PlaylistType::Slide : Client::PlaylistType::Complete] {
        return fetcher->FetchMediaAsync(descriptor, context, type, cancellation);
    };
    // The time given is the configured MediaReadyTimeout, or 20 seconds when none is set.
    const auto item =
        co_await Persist(needs_.Configuration->MediaReadyTimeout.value_or(20s), fetch, cancellation);
    ThrowIfCancelled(cancellation);

    // An absent start goes on to the resource as absent, so that it can be told from an explicit
    // zero. The milestones and the advisory count it as zero.
    const std::optional<TimeSpan> start = playback->Place.GetStartupPosition(
        request, item->Playhead(), {needs_.LastBookmark, needs_.Tandro, needs_.TandroConfiguration}
    );
    playback->Milestones = PlaybackMilestones(
        *request.Media, start.value_or(0s), needs_.PlaybackConfiguration->SkipCreditsMinimumDelta
    );
    // Not awaited here: the load goes on while the advisory is shown, and whoever starts the title
    // waits for the stored task. The last argument stands in for the result on failure, so an
    // advisory that cannot be shown does not hold the title back. Analytics must exist by now, as
    // the advisory reports to it.
    if (needs_.Advisory->IsDue(request, start.value_or(0s)))
        playback->Advisory =
            Try(ShowNegativeContentAdvisoryAsync(playback), "Unable to show the advisory", true);
    if (request.ProductType() == MediaProductType::Vod)
        Detach(needs_.Thumbnails->LoadAsync(request.Media->ContentId, item), "Unable to load thumbnails");

    // The service client learns what will play, and gets its keys ready. The player has nothing yet.
    const auto playlist = co_await playback->Session->PrepareAsync(item, {}, cancellation);
    // From here to the last call only this playback's own data changes. A cancelled load is
    // therefore caught by the check at the top of the loop in OpenOnAnyNetworkAsync, before it
    // reaches the controller.
    playback->Networks = playlist;
    const auto resource = BuildMediaResource(*request.Media, *item, playlist);
    resource->IsLive = request.IsLive();
    resource->StartupPosition = start;
    resource->SupportsKeyRotation = metadata.IsLinear;
    // The second description of the title: the first, for the add-in, was made before there was a
    // playlist and so could not draw on it.
    resource->ConvivaTrackingInfo =
        co_await needs_.Describer->BuildConvivaInformationAsync(request, playlist, cancellation);
    // Must be set before the next call, which uses Resource without a check.
    playback->Resource = resource;
    co_await OpenOnAnyNetworkAsync(playback, cancellation);
}

void MediaSessionService::JoinGroup(Playback& playback) {
    const PlaybackRequest& request = playback.Request;
    // The ids below are read without a check, so IsTandroSession has to come first. Media other
    // than a KavoVideo is played without the group.
    if (!request.IsTandroSession() || !request.Media.As<KavoVideo>() || !needs_.Tandro)
        return;
    // The add-in is kept in the playback and holds this callback, so a strong reference would be a
    // cycle and neither would be freed. The callback looks for Advisory only when it is called,
    // because LoadAsync sets it after this method. If the playback is gone or has no advisory, the
    // wait ends at once.
    playback.TandroAddIn = needs_.Tandro->CreateAddIn(
        {*request.GroupId, *request.PlayheadId, *request.GroupProfileId, *request.GroupDeviceId},
        needs_.Advisory->IsFor(request),
        [weak = Weak<Playback>(Ref(&playback))] {
            return Async([playback = weak.Lock()]() -> Task<> {
                if (playback && playback->Advisory)
                    co_await *playback->Advisory;
            });
        }
    );
    Attach(playback.TandroAddIn);
}

void MediaSessionService::OpenClientSession(Playback& playback) {
    const auto adapter = New<Pryx::Media::Sdk::PlayerAdapter>(
        needs_.Controller,
        needs_.Capabilities->ForceHardwareDrmAndCbcEncryption(),
        Core::EnvironmentHelper::ActualDeviceType() == Core::DeviceType::Desktop
    );
    playback.Session = needs_.MediaApi->CreatePlaybackSession(adapter);
    // The handler holds a bare pointer to this service. EndPlayback drops the connection before it
    // releases the session.
    playback.UpdateFailures = playback.Session->MediaFailure.Connect([this](Client::MediaFailureEventArgs& e
                                                                     ) { OnMediaUpdateFailed(e.Exception); });
}

Ref<MainContentMediaResource> MediaSessionService::BuildMediaResource(
    const KavoMedia& media, const MediaItem& item, const Ref<Playlist>& playlist
) const {
    const Config::MediaConfiguration& configuration = *needs_.Configuration;
    const auto resource = New<MainContentMediaResource>();
    resource->SourceUri = playlist->StreamUri();
    resource->HasSubstitute = playlist->HasSubstitute();
    resource->ContentType = "application/vnd.apple.mpegurl";
    resource->VideoRange = GetVideoRange(item);
    resource->TimedTextSupportMode = ForEngine(media.TimedTextSupportMode());
    resource->TimedTextLayout = TimedTextLayout::List;
    resource->KnownAudioTracks = MemberOf(media.MediaMetadata, &MediaMetadata::AudioTracks);
    resource->KnownTimedTextTracks = MemberOf(media.MediaMetadata, &MediaMetadata::TimedTextTracks);
    resource->PreferredMediaTrackProvider = needs_.Tracks;
    resource->SuppressedAudioLanguages = configuration.SuppressedAudioLanguages;
    resource->SuppressedTimedTextLanguages = configuration.SuppressedTimedTextLanguages;
    resource->RemoveTimedTextStyle = configuration.RemoveTimedTextStyle;
    // Without this setting the resource has no fetch function of its own. With it, the function
    // ignores the address it is given and filters the playlist captured here. It holds the filter
    // itself and not the service.
    if (configuration.FilterMasterPlaylist) {
        const auto languages =
            MemberOf(needs_.Controller->Configuration, &MediaControllerConfiguration::FallbackAudioLanguages);
        resource->FetchAdaptiveManifestAsync =
            [=, filter = needs_.PlaylistFilter](QUrl, CancellationToken token) {
                return filter->FilterHlsPlaylistAsync(playlist, languages, std::move(token));
            };
    }
    return resource;
}

// Each attempt uses up CdnFallback, so that only another error of the media leads to another attempt.
Task<> MediaSessionService::OpenOnAnyNetworkAsync(Ref<Playback> playback, CancellationToken cancellation) {
    for (;;) {
        ThrowIfCancelled(cancellation);
        // Empty on the first pass, so the resource is opened as LoadAsync built it. On a later
        // pass the resource gets the address of the next network.
        if (const auto next = std::exchange(playback->CdnFallback, {})) {
            playback->Resource->SourceUri = next->StreamUri();
            playback->Resource->HasSubstitute = next->HasSubstitute();
            // A title that is not live goes on from where it had got to, and not from the start
            // chosen in LoadAsync. A live one keeps its StartupPosition.
            if (!playback->Request.IsLive())
                playback->Resource->StartupPosition = playback->Place.ResumeFrom();
            PlaybackDescriber::AddTrackingData(*next, playback->Resource->ConvivaTrackingInfo);
            // Only content that the add-in already knows is updated. Otherwise the new tags just
            // wait in the resource.
            if (playback->Analytics->ContentInfo())
                playback->Analytics->UpdateTrackingInformation(*playback->Resource);
        }
        const auto playlist = New<MediaPlaylist>(List<Ref<MediaResource>>{playback->Resource});
        const auto opened = co_await Settle(needs_.Controller->LoadMediaAsync(playlist, cancellation));
        if (!opened.Failure)
            co_return;
        // CdnFallback is set outside this loop, so it is looked at only after the events have been
        // dispatched. If the first network fails and a second is named, the loop goes round; if
        // that one fails and none is named, its failure is thrown.
        DispatchEvents();
        if (!playback->CdnFallback)
            opened.Failure.Throw();
    }
}

Task<bool> MediaSessionService::ShowNegativeContentAdvisoryAsync(Ref<Playback> playback) {
    systemControls_->Disable(); // their Play would start the title behind the advisory
    // Brings the controls back however the coroutine ends, also by an exception or a cancellation.
    // It holds the add-in and not the service.
    const auto again = qScopeGuard([controls = systemControls_] { controls->Enable(); });
    playback->Analytics->AdStart();
    const bool isCompleted = co_await needs_.Advisory->ShowAsync(playback->Life.Token());
    // An advisory that was broken off gets no AdEnd, and its false result keeps the title from
    // starting.
    if (isCompleted)
        playback->Analytics->AdEnd();
    co_return isCompleted;
}

// ---- The end

void MediaSessionService::EndPlayback(MediaClosedReason reason) {
    needs_.Controller->UnloadMedia(reason); // first: its bookmark is that of the title which has played
    // Swapped and not just emptied, so that playback_ is not null for the getters, which use it
    // without a check.
    const Ref<Playback> ended = std::exchange(playback_, New<Playback>());
    // Disconnected before the release, so that a failure reported during it no longer reaches
    // OnMediaUpdateFailed.
    ended->UpdateFailures = {};
    if (ended->Session)
        ended->Session->Release();
    // Analytics is null when the load ended early; Remove then does nothing.
    Remove(ended->Analytics);
    Remove(std::exchange(ended->TandroAddIn, {}));
    needs_.Thumbnails->Clear();
    // Comes last: a step that wakes up because of it finds the new playback_ in place and the
    // add-ins gone.
    ended->Life.Cancel();
}

void MediaSessionService::Dispose(MediaClosedReason reason) {
    // Set before anything else, so that a second call, even from a handler during the first,
    // returns at once and LoadMediaAsync can tell this end from a plain cancellation.
    if (std::exchange(isDisposed_, true))
        return;
    // Keeps the service alive to the end of the method, should a handler let go of the last other
    // reference.
    const Ref<MediaSessionService> self(this);
    viewerId_ = QString();
    // Goes before Uninitialize, since it still unloads through the controller and takes add-ins
    // out of its configuration. The caller's reason is passed on here.
    EndPlayback(reason);
    needs_.Controller->Uninitialize(MediaClosedReason::User);
}

// Needs a controller that has its configuration. Each add-in added here has to be given to Remove
// when its playback ends.
void MediaSessionService::Attach(const Ref<IMediaAddIns>& addIn) {
    addIn->Initialize(*needs_.Controller);
    needs_.Controller->Configuration->AddIns.Add(addIn);
}

// A controller without a configuration has ended its add-ins by itself.
void MediaSessionService::Remove(const Ref<IMediaAddIns>& addIn) {
    const auto configuration = needs_.Controller->Configuration;
    if (!addIn || !configuration)
        return;
    auto& addIns = configuration->AddIns;
    // Expects an add-in that Attach has put in the list. It is taken out before it is
    // uninitialized, so that the list does not hold an ended one.
    addIns.RemoveAt(std::ranges::find(addIns, addIn) - addIns.begin());
    addIn->Uninitialize();
}

} // namespace Pryx::Logic
