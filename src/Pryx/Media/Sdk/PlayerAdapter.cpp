/*
 * Translates between the media controller and the service client. The constructor connects
 * handlers to the events of the controller and its player; they turn each into the client's terms,
 * look up tracks and variants in the client's playlist, and raise the adapter's own events.
 * SetSourceAsync has to come before the controller loads, because it resets the flags for one
 * source and gives the player its protection manager. Three flags and a timer then decide what is
 * worth reporting: nothing about track or bitrate changes before PlaybackInitialized, and no
 * rebuffering before playback has started. Clean disconnects the handlers for good.
 */
#include "PlayerAdapter.h"

#include "Platform/System/Machine.h"
#include "PlaybackErrors.h"

namespace Pryx::Media::Sdk {

namespace Client = Kest::Sdk::Media;
using Kest::Sdk::FetchStatus;
using Kest::Sdk::MediaSegmentType;
using Kest::Sdk::PlaybackEndedCause;
using Kest::Sdk::PlaybackPausedCause;
using Kest::Sdk::PlaybackResumedCause;
using Kest::Sdk::PlaybackSeekedCause;
using Kest::Sdk::SeekDirection;
using Kest::Sdk::ServerRequest;

namespace {
std::optional<PlaybackPausedCause> CauseOf(std::optional<MediaPausedReason> reason) {
    // No reason stays no cause, rather than becoming User. A reason other than User counts as
    // backgrounding.
    if (!reason)
        return {};
    return reason == MediaPausedReason::User ? PlaybackPausedCause::User
                                             : PlaybackPausedCause::ApplicationBackgrounded;
}

std::optional<PlaybackResumedCause> CauseOf(std::optional<MediaResumedReason> reason) {
    if (!reason)
        return {};
    switch (*reason) {
    case MediaResumedReason::ApplicationForgrounded: return PlaybackResumedCause::ApplicationForegrounded;
    case MediaResumedReason::LiveEndOfWindow: return PlaybackResumedCause::LiveEndOfWindow;
    default: return PlaybackResumedCause::User;
    }
}

// FollowEnds keeps Failure and Empty away from here, so the default stands for the remaining ways
// of closing, with User as the cause.
PlaybackEndedCause CauseOf(MediaClosedReason reason) {
    switch (reason) {
    case MediaClosedReason::App: return PlaybackEndedCause::ApplicationBackground;
    case MediaClosedReason::Ended: return PlaybackEndedCause::PlayedToEnd;
    default: return PlaybackEndedCause::User;
    }
}

// The two vocabularies cross: Scrub here is Seek for the client, and TrickPlay here is the
// client's Scrub. Matching them by name would swap the two in telemetry.
PlaybackSeekedCause CauseOf(SeekReason reason) {
    switch (reason) {
    case SeekReason::Skip: return PlaybackSeekedCause::Skip;
    case SeekReason::Scrub: return PlaybackSeekedCause::Seek;
    case SeekReason::TrickPlay: return PlaybackSeekedCause::Scrub;
    default: return PlaybackSeekedCause::App;
    }
}

Ref<ServerRequest> DescribeRequest(const ResourceDownloadedEventArgs& download) {
    const auto request = New<ServerRequest>();
    request->Method = "GET";
    request->Host = download.ResourceUri.host();
    request->Path = download.ResourceUri.path();
    request->RoundTripTime = download.RoundTripTime;
    request->TimeToFirstByte = download.TimeToFirstByte;
    // A response of whatever status fills StatusCode and RequestId. Only without one is Status
    // set, to tell a download that was called off from one that found no network.
    if (const auto& response = download.HttpResponseMessage) {
        request->StatusCode = response->Status;
        request->RequestId = QString::fromLatin1(response->Headers.Value("x-request-id"));
    } else {
        request->Status =
            download.ExtendedError.As<Cancelled>() ? FetchStatus::Cancelled : FetchStatus::NoNetwork;
    }
    return request;
}

// Ignores case, so that "en-US" and "en-us" are the same language.
bool AreSame(const QString& a, const QString& b) {
    return a.compare(b, Qt::CaseInsensitive) == 0;
}

// The first item that fits, or null. The test gets the item itself, so the list must hold no null
// entries.
template <class T, class Fits>
Ref<T> First(const List<Ref<T>>& items, Fits fits) {
    const auto found = std::ranges::find_if(items, [&](const Ref<T>& item) { return fits(*item); });
    return found == items.end() ? Ref<T>() : *found;
}

// HLS puts the address of a variant on the line after its tag, not in an attribute as for
// renditions.
QString UriOf(const Hls::Variant& variant) {
    return variant.Content.AdditionalInfo.trimmed();
}

QString UriOf(const Hls::ExtTag& rendition) {
    return rendition.GetAttribute("URI");
}

// An address in a playlist may be relative: then it is the end of the one that was downloaded.
template <class T>
Ref<T> FindByAddress(const Hls::HlsPlaylist& playlist, const QUrl& downloaded) {
    // Both sides are compared in encoded form, so that a space and its escape do not keep equal
    // addresses apart. An entry "video/720.m3u8" fits a download whose path is
    // "/show/video/720.m3u8".
    return First(playlist.ItemsOf<T>(), [address = downloaded.toEncoded()](const T& item) {
        const QByteArray uri = QUrl(UriOf(item)).toEncoded();
        // Every address ends with an empty string: without the first test, an entry that has no
        // URI would fit each download.
        return !uri.isEmpty() && address.endsWith(uri);
    });
}
} // namespace

Ref<Hls::HlsPlaylist> MasterPlaylistOf(const IMediaPlayer& player) {
    // Two steps can fail, each giving null: the source may have come without a manifest, and the
    // manifest may be of another kind than HLS.
    const auto source = player.CurrentSource().As<AdaptiveMediaSourceWithManifestResult>();
    return source ? source->Manifest.As<Hls::HlsPlaylist>() : nullptr;
}

// Wants the exact bandwidth, not the nearest; where several variants share it, the first in the
// playlist wins.
Ref<Hls::Variant> FindVariant(const Ref<Hls::HlsPlaylist>& playlist, qint64 bandwidth) {
    if (!playlist)
        return {};
    return First(playlist->ItemsOf<Hls::Variant>(), [=](auto& each) {
        return each.Bandwidth() == bandwidth;
    });
}

PlayerAdapter::PlayerAdapter(
    Ref<IMediaController> mediaController, bool preferHardwareDrm, bool hardwareDrmRequiresSetup
)
    : controller_(std::move(mediaController)),
      player_(controller_->MediaPlayer()),
      preferHardwareDrm_(preferHardwareDrm),
      hardwareDrmRequiresSetup_(hardwareDrmRequiresSetup) {
    // The handlers hold a bare this; connections_ keeps them connected, until Clean or the end of
    // the adapter.
    FollowPlayback();
    FollowEnds();
    FollowTracks();
    FollowKeys();
    FollowDownloads();
}

QString PlayerAdapter::VideoPlayerVersion() const {
    return System::Machine::Current().Package.Version.ToText(3);
}

Task<> PlayerAdapter::SetSourceAsync(
    Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken
) {
    REQUIRE(playlist);
    // The state of the previous source goes first. With initializedRaised_ false, track and
    // bitrate changes stay silent until the next MediaReady.
    startedPlayback_ = false;
    isRebuffering_ = false;
    stall_ = {};
    initializedRaised_ = false;
    drmProviders_ = std::move(drmProviders);
    // Needs the new drmProviders_, where it looks for the protection provider.
    SetUpProtection();
    playlist_ = playlist;
    if (controller_->CurrentResource())
        controller_->UnloadMedia(MediaClosedReason::User);
    co_return;
}

void PlayerAdapter::Clean() {
    // Unloads while the handlers are still connected, so that a MediaClosed raised by it still
    // becomes Ended. After connections_ is cleared, the adapter reports no more events.
    if (controller_->CurrentResource())
        controller_->UnloadMedia(MediaClosedReason::User);
    connections_.clear();
    stall_ = {};
    drmProviders_.clear();
}

Client::PlaybackMetrics PlayerAdapter::GetPlaybackMetrics() const {
    Client::PlaybackMetrics metrics{
        .CurrentPlayhead = player_->Position(),
        .CurrentBitrateAverage = AverageBitrate(),
        .CurrentBitratePeak = controller_->Bitrate(),
    };
    // Throughput is known only from an adaptive source that has measured one; otherwise the field
    // keeps its default.
    if (const auto source = player_->CurrentSource().As<AdaptiveMediaSourceResult>())
        if (const auto throughput = source->AdaptiveMediaSource->BitsPerSecond())
            metrics.CurrentThroughput = qint64(*throughput);
    if (controller_->IsLive()) {
        metrics.PlayheadProgramDateTime = player_->GetProgramDateTime();
        metrics.SeekableRangeEndProgramDateTime = player_->GetSeekableRangeEndProgramDateTime();
        metrics.IsLiveEdge = controller_->IsInsideLiveThreshold();
    }
    return metrics;
}

// ---- While it plays

void PlayerAdapter::FollowPlayback() {
    // Taken anew at each opening, also when the result is null. Average bitrates and reports of
    // variant playlists depend on it and are left out without it.
    Follow(player_->MediaOpening, [this] { hlsPlaylist_ = MasterPlaylistOf(*player_); });
    Follow(controller_->MediaReady, [this] { OnMediaReady(); });
    Follow(controller_->MediaStarted, [this] {
        // From here on buffering counts as rebuffering; the wait before the first picture does
        // not.
        startedPlayback_ = true;
        Started.Raise();
    });
    Follow(controller_->MediaPaused, [this](MediaPausedEventArgs& e) { Paused.Raise({CauseOf(e.Reason)}); });
    Follow(controller_->MediaResumed, [this](MediaResumedEventArgs& e) {
        Resumed.Raise({CauseOf(e.Reason)});
    });
    Follow(controller_->MediaBufferingStarted, [this] { OnBufferingStarted(); });
    Follow(controller_->MediaBufferingEnded, [this] {
        // Dropping the timer comes first: a jump whose wait ends within the second reports neither
        // start nor end. The exchange then lets RebufferingEnded follow only a RebufferingStarted.
        stall_ = {};
        if (std::exchange(isRebuffering_, false))
            RebufferingEnded.Raise();
    });
    Follow(controller_->Seeked, [this](SeekEventArgs& e) { OnSeeked(e); });
    Follow(controller_->BitrateChanged, [this] {
        if (initializedRaised_)
            BitrateChanged.Raise({.BitrateAverage = AverageBitrate(), .BitratePeak = controller_->Bitrate()});
    });
}

// The player buffers at each jump, also where everything is there: then only a wait that is felt counts.
void PlayerAdapter::OnBufferingStarted() {
    if (!startedPlayback_)
        return;
    // Raises once for each stall, even if buffering is announced again before it has ended.
    const auto report = [this] {
        if (!std::exchange(isRebuffering_, true))
            RebufferingStarted.Raise();
    };
    constexpr TimeSpan Noticeable = 1s;
    // After a jump, a wait of 400 ms goes unreported, while one of 3 s is reported once the first
    // second has passed. Without a jump the report is immediate.
    if (player_->Player()->IsSeeking())
        stall_ = Timer(Noticeable, report);
    else
        report();
}

void PlayerAdapter::OnMediaReady() {
    const Ref<MediaResource> resource = controller_->CurrentResource();
    if (!resource) // a handler before this one has unloaded it
        return;
    // Null when subtitles are off and also when the client's playlist does not list the track;
    // AreSubtitlesVisible is false in both cases.
    const auto subtitle = Find(player_->SelectedTimedTextTrack());
    // Set before the event is raised, so that a track which a handler of PlaybackInitialized
    // changes is already reported as a change.
    initializedRaised_ = true;
    PlaybackInitialized.Raise({
        .Variant = CurrentVariant(),
        .Audio = Find(player_->SelectedAudioTrack()),
        .Subtitle = subtitle,
        .StartupPosition = resource->StartupPosition.value_or(TimeSpan()),
        .AreSubtitlesVisible = bool(subtitle),
        .StartupBitrateAverage = AverageBitrate(),
        .StartupBitratePeak = controller_->Bitrate(),
        .StreamUrl = resource->SourceUri,
    });
    PlaybackReady.Raise({player_->GetBufferedAmount()});
}

void PlayerAdapter::OnSeeked(const SeekEventArgs& seek) {
    Client::PlaybackSeekedEventArgs args{
        .Cause = CauseOf(seek.Reason), .FromPlayhead = seek.From, .ToPlayhead = seek.To
    };
    // Only a live stream has a direction: from 100 s to 160 s is towards the live edge, from 160 s
    // to 100 s away from it.
    if (controller_->IsLive())
        args.SeekDirection = seek.From < seek.To ? SeekDirection::ToLiveEdge : SeekDirection::FromLiveEdge;
    // The size is the step that was asked for, not the difference of the two positions.
    if (seek.Reason == SeekReason::Skip)
        args.SeekSize = seek.RequestedDelta;
    PlaybackSeeked.Raise(args);
}

// ---- Its end

void PlayerAdapter::FollowEnds() {
    Follow(controller_->MediaClosed, [this](MediaClosedEventArgs& e) {
        stall_ = {};
        isRebuffering_ = false;
        // A failure has its Ended from OnBeforeMediaError, with the error in it; raising here too
        // would end one playback twice.
        if (e.Reason != MediaClosedReason::Failure && e.Reason != MediaClosedReason::Empty)
            Ended.Raise({.Cause = CauseOf(e.Reason), .PlayheadPosition = e.Position});
    });
    Follow(controller_->MediaLoadCancelled, [this] {
        // A cancelled load is an end only if it leaves the controller with no media.
        if (controller_->MediaMode() == MediaMode::None)
            Ended.Raise({.Cause = PlaybackEndedCause::User});
    });
    Follow(controller_->BeforeMediaError, [this](MediaErrorEventArgs& e) { OnBeforeMediaError(e); });
}

void PlayerAdapter::OnBeforeMediaError(MediaErrorEventArgs& error) {
    Client::EndedEventArgs ended{
        .Cause = PlaybackEndedCause::Error,
        .Error = GetPlaybackError(error.Source),
        .ErrorDetail = GetErrorDetail(error.Source),
    };
    // The handlers of Ended answer through its arguments: a Playlist put there means that the
    // client wants another network. It must therefore be read after Raise, and goes back to the
    // controller in State.
    Ended.Raise(ended);
    error.IsCdnFallbackRequested = bool(ended.Playlist);
    error.State = ended.Playlist;
}

// ---- Tracks. Those that it begins with are part of PlaybackInitialized.

void PlayerAdapter::FollowTracks() {
    Follow(player_->SelectedAudioTrackChanged, [this](SelectedAudioTrackChangedEventArgs& e) {
        if (initializedRaised_)
            AudioChanged.Raise({CurrentVariant(), Find(e.NewValue)});
    });
    Follow(player_->SelectedTimedTextTrackChanged, [this](SelectedTimedTextTrackChangedEventArgs& e) {
        // A change from one language to another gives two events, first the old track as hidden,
        // then the new one as visible. ReportSubtitles skips Off, so turning subtitles on or off
        // gives one.
        ReportSubtitles(e.OldValue, false);
        ReportSubtitles(e.NewValue, true);
    });
}

void PlayerAdapter::ReportSubtitles(const Ref<TimedTextTrack>& track, bool areVisible) {
    if (initializedRaised_ && track && track != TimedTextTrack::Off())
        SubtitleChanged.Raise({Find(track), areVisible});
}

Ref<Client::PlaybackAudioTrack> PlayerAdapter::Find(const Ref<AudioTrack>& track) const {
    if (!track || !playlist_)
        return {};
    // Matches by name alone, whereas subtitles must also agree in language. A track that the
    // playlist does not list gives null, and AudioChanged is raised all the same.
    return First(playlist_->AudioTracks, [&](auto& each) { return AreSame(each.Name, track->Name); });
}

Ref<Client::PlaybackSubtitleTrack> PlayerAdapter::Find(const Ref<TimedTextTrack>& track) const {
    if (!track || track == TimedTextTrack::Off() || !playlist_)
        return {};
    return First(playlist_->SubtitleTracks, [&](auto& each) {
        return AreSame(each.Name, track->Name) && AreSame(each.Language, track->Language);
    });
}

// The client's own variant, found by exact bandwidth; null before a playlist is set or when no
// entry has the current bitrate.
Ref<Client::PlaybackVariant> PlayerAdapter::CurrentVariant() const {
    if (!playlist_)
        return {};
    const qint64 bitrate = controller_->Bitrate();
    return First(playlist_->Variants, [=](auto& each) { return each.Bandwidth == bitrate; });
}

std::optional<qint64> PlayerAdapter::AverageBitrate() const {
    // The average stands in the HLS playlist, under the variant whose bandwidth is the current
    // bitrate; no such variant, no average.
    const auto variant = FindVariant(hlsPlaylist_, controller_->Bitrate());
    return variant ? variant->AverageBandwidth() : std::nullopt;
}

// ---- Keys and licences

template <class Provider>
Ref<Provider> PlayerAdapter::FindProvider() const {
    // Each provider may serve another purpose; the first one of the wanted type is taken.
    for (const Ref<IDrmProvider>& provider : drmProviders_)
        if (const auto found = provider.As<Provider>())
            return found;
    return {};
}

void PlayerAdapter::SetUpProtection() {
    const auto provider = FindProvider<Client::IMediaProtectionProvider>();
    if (!provider)
        return;
    const auto manager = provider->CreateProtectionManager();
    if (hardwareDrmRequiresSetup_) {
        // Written in both cases: the setting belongs to the machine, not to this manager, and an
        // earlier true must not outlast the preference.
        const Value hardwareOverride = preferHardwareDrm_ ? Value(true) : Value();
        System::Machine::Current().Settings->Set("PlayReady/HardwareOverride", hardwareOverride);
        if (preferHardwareDrm_) {
            // The two layers exclude each other, so a wish for software that came with the manager
            // is removed before hardware is asked for.
            manager->Properties.Remove("Windows.Media.Protection.UseSoftwareProtectionLayer");
            manager->Properties["Windows.Media.Protection.UseHardwareProtectionLayer"] = true;
        }
    }
    player_->SetProtectionManager(manager);
}

void PlayerAdapter::FollowKeys() {
    Follow(controller_->MediaLoading, [this] {
        const auto& resource = controller_->CurrentResource();
        // Licences for rotating keys need the protection manager, which is one reason why
        // SetSourceAsync must precede loading.
        if (resource && resource->SupportsKeyRotation && player_->ProtectionManager())
            licenseSession_ = New<Streaming::PlayReadyLicenseSession>(player_->ProtectionManager());
    });
    Follow(controller_->DrmKeyRotationRequested, [this](DrmKeyRotationRequestedEventArgs& e) {
        OnKeyRotationRequested(e.PlayReadyContentHeader);
    });
    Follow(controller_->MediaKeyRequested, [this](MediaKeyRequestedEventArgs& e) {
        // Hands over what GetKeyAsync returns without waiting for it here. Without a key provider,
        // e.Key stays as it came.
        if (const auto keys = FindProvider<Client::IEncryptionKeyProvider>())
            e.Key = keys->GetKeyAsync(e.Uri.toString());
    });
}

// A refusal reaches the application through the provider; there is no second try.
void PlayerAdapter::OnKeyRotationRequested(const Ref<Hls::PlayReadyContentHeader>& header) {
    const auto provider = FindProvider<Client::PlayReadyDrmProvider>();
    // A header whose licence is still usable costs no request, so repeated announcements of one
    // key are harmless.
    if (!provider || !licenseSession_ || licenseSession_->HasUsableLicense(header))
        return;
    const auto request = licenseSession_->CreateLicenseRequest(header);
    Detach(Settle(provider->LicenseAcquisitionRequestAsync(request, {})), "Unable to ask for a licence");
}

// ---- Downloads

void PlayerAdapter::FollowDownloads() {
    Follow(controller_->ResourceDownloaded, [this](ResourceDownloadedEventArgs& e) {
        // A playlist can be told apart only with the master playlist at hand, so without it just
        // the segments are reported.
        if (e.ResourceType == Streaming::ResourceKind::MediaSegment)
            MediaSegmentFetched.Raise({DescribeRequest(e)});
        else if (e.ResourceType == Streaming::ResourceKind::Manifest && hlsPlaylist_)
            ReportVariantPlaylist(e);
    });
}

void PlayerAdapter::ReportVariantPlaylist(const ResourceDownloadedEventArgs& download) {
    const QUrl& address = download.ResourceUri;
    Client::VariantPlaylistFetchedEventArgs args{.ServerData = DescribeRequest(download)};
    // Variants are tried before audio and audio before subtitles; the first match decides which
    // fields are filled.
    if (const auto variant = FindByAddress<Hls::Variant>(*hlsPlaylist_, address)) {
        args.MediaSegmentType = MediaSegmentType::Video;
        args.PlaylistAverageBandwidth = variant->AverageBandwidth();
        args.PlaylistBandwidth = variant->Bandwidth();
        args.PlaylistResolution = variant->Resolution();
        args.FrameRate = variant->FrameRate();
    } else if (const auto audio = FindByAddress<Hls::AudioRendition>(*hlsPlaylist_, address)) {
        args.MediaSegmentType = MediaSegmentType::Audio;
        args.PlaylistName = audio->Name();
        args.PlaylistLanguage = audio->Language();
        args.PlaylistChannels = audio->Channels();
    } else if (const auto subtitles = FindByAddress<Hls::SubtitleRendition>(*hlsPlaylist_, address)) {
        args.MediaSegmentType = MediaSegmentType::Subtitle;
        args.PlaylistName = subtitles->Name();
        args.PlaylistLanguage = subtitles->Language();
    } else {
        // The master playlist does not list this address, so its kind is unknown and no event is
        // raised.
        return;
    }
    VariantPlaylistFetched.Raise(args);
}

} // namespace Pryx::Media::Sdk
