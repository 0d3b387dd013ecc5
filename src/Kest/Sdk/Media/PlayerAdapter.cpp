/*
 * Plays a playlist through the platform's player and retells what that player does as adapter
 * events. SetSourceAsync takes down the old source; LoadAsync then fetches and parses the master
 * playlist, opens a source from it and gives that to the player. The player's events are connected
 * once, in the constructor, while those of a source come and go with it. source_, playlist_ and
 * masterPlaylist_ are set and cleared together, so a check of source_ covers all three.
 */
#include "PlayerAdapter.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"

namespace Kest::Sdk::Media {

using Streaming::PlayerState;
using CreationStatus = AdaptiveMediaSourceCreationStatus;

PlayerAdapter::PlayerAdapter(
    Ref<Streaming::IPlayer> player,
    Ref<System::IHttpClient> http,
    Ref<IPlatformMetricsProvider> metrics,
    System::Version version
)
    : player_(std::move(player)),
      http_(std::move(http)),
      metrics_(std::move(metrics)),
      version_(version) {
    Require("player, http", player_, http_);
    const auto on = [this]<class Args, class Handler>(Event<Args>& event, Handler handler) {
        playerEvents_.push_back(event.Connect(std::move(handler)));
    };
    on(player_->StateChanged, [this] { OnStateChanged(); });
    on(player_->Opened, [this] { OnOpened(); });
    on(player_->PositionChanged, [this] { OnPositionChanged(); });
    on(player_->SeekCompleted, [this] {
        // The exchange empties both fields, so a seek that did not come through SeekTo is reported
        // without cause or origin, not with those of an earlier one.
        PlaybackSeeked.Raise({
            .Cause = std::exchange(seekReason_, {}),
            .FromPlayhead = std::exchange(seekOrigin_, {}),
            .ToPlayhead = player_->Position(),
        });
    });
    on(player_->Ended,
       [this] { End({.Cause = PlaybackEndedCause::PlayedToEnd, .PlayheadPosition = player_->Position()}); });
    on(player_->Failed, [this](Streaming::PlaybackFailed& failed) {
        const bool isOfNetwork = failed.Failure.As<Streaming::MediaNetworkFailure>();
        End({
            .Cause = PlaybackEndedCause::Error,
            .PlayheadPosition = player_->Position(),
            .Error = isOfNetwork ? PlaybackError::NetworkFailure : PlaybackError::Unknown,
            .ErrorDetail = failed.Failure.Text(),
        });
    });
}

// ---- Sources

Task<> PlayerAdapter::SetSourceAsync(
    Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken cancellation
) {
    // Checked before TearDown, so a null playlist leaves the current source playing.
    REQUIRE(playlist);
    TearDown();
    co_await loading_.Run(cancellation, [this, playlist, drmProviders](CancellationToken token) {
        return LoadAsync(playlist, drmProviders, token);
    });
}

// Works on locals until the source has opened, so a load that fails leaves the adapter as TearDown
// left it, without a source. The failures caught here become a SetSourceException; others pass
// through as they are.
Task<> PlayerAdapter::LoadAsync(
    Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken cancellation
) {
    Ref<Streaming::AdaptiveSource> source;
    Ref<Hls::MasterPlaylist> master;
    try {
        const auto fetched = co_await playlist->FetchMasterPlaylistAsync(cancellation);
        master = Hls::ParseMasterPlaylist(QString::fromUtf8(fetched.Data));
        source = New<Streaming::AdaptiveSource>(fetched.RequestUri, http_);
        co_await source->OpenAsync(cancellation, fetched.Data);
    } catch (const NetworkConnectionException&) {
        throw SetSourceException(CreationStatus::ManifestDownloadFailure);
    } catch (const Hls::ParseMasterPlaylistFailedException&) {
        throw SetSourceException(CreationStatus::ManifestParseFailure);
    } catch (const Streaming::MediaFailure&) {
        throw SetSourceException(CreationStatus::UnknownFailure);
    }
    // A newer call may have cancelled this load during the last wait; without the check, the old
    // source could replace the newer one.
    ThrowIfCancelled(cancellation);
    Ref<IEncryptionKeyProvider> keys;
    for (const Ref<IDrmProvider>& provider : drmProviders) {
        // The first provider of each kind wins, and one provider may fill both roles.
        if (!keys)
            keys = provider.As<IEncryptionKeyProvider>();
        if (const auto protection = provider.As<IMediaProtectionProvider>();
            protection && !source->Protection)
            source->Protection = protection->CreateProtectionManager();
    }
    source_ = source;
    playlist_ = playlist;
    masterPlaylist_ = master;
    hasStarted_ = false;
    hasEnded_ = false;
    bitrate_ = 0;
    audio_.reset();
    subtitles_ = -1;
    Watch(source, keys);
    MediaLoading.Raise({source});
    // A handler of MediaLoading may have called Clean or SetSourceAsync, and then this source must
    // not be opened.
    if (source_ == source)
        player_->Open(source);
}

void PlayerAdapter::Watch(
    const Ref<Streaming::AdaptiveSource>& source, const Ref<IEncryptionKeyProvider>& keys
) {
    auto& downloads = source->Downloads();
    if (keys)
        sourceEvents_.push_back(downloads.Requested.Connect([keys](Streaming::DownloadRequested& request) {
            // Only keys are answered here. The handler holds keys by value, so the provider lives
            // as long as the connection.
            if (request.Kind == Streaming::ResourceKind::Key)
                request.Answer = keys->GetKeyAsync(request.Url.toString());
        }));
    sourceEvents_.push_back(downloads.Finished.Connect([this](Streaming::DownloadFinished& download) {
        Report(download);
    }));
}

// Closes a source that has not opened yet, too, or it would begin to play after all.
void PlayerAdapter::TearDown() {
    // Comes before the check, since a load under way has no source_ yet.
    loading_.Cancel();
    if (!source_)
        return;
    const auto source = source_;
    // Handlers of this event and of Ended still find the adapter's fields set. The connections go
    // before source->Close, so that downloads broken off by it are not reported.
    MediaUnloading.Raise({source});
    Close();
    sourceEvents_.clear();
    source->Close();
    source_ = nullptr;
    playlist_ = nullptr;
    masterPlaylist_ = nullptr;
}

// Nothing connects the player's events again, so the adapter cannot be put back to use after this.
void PlayerAdapter::Clean() {
    TearDown();
    playerEvents_.clear();
}

void PlayerAdapter::Close() {
    // Read before closing, which may lose it. A film that has played out or failed has had its
    // Ended, so closing it afterwards raises no other.
    const TimeSpan position = player_->Position();
    player_->Close();
    if (!hasEnded_)
        End({.Cause = PlaybackEndedCause::User, .PlayheadPosition = position});
}

void PlayerAdapter::End(EndedEventArgs args) {
    // Set before the event, so that a handler that calls Close does not bring about a second
    // Ended.
    hasEnded_ = true;
    Ended.Raise(args);
}

// ---- Playback

void PlayerAdapter::OnStateChanged() {
    // Events come from the change, not from the state alone. Playing, Buffering, Playing raises
    // RebufferingStarted and RebufferingEnded but no Resumed; Playing, Paused, Playing raises
    // Paused and Resumed. A pause before the first Playing raises nothing.
    const PlayerState state = player_->State();
    const PlayerState previous = std::exchange(previousState_, state);
    if (state == PlayerState::Buffering && previous != PlayerState::Buffering)
        RebufferingStarted.Raise();
    if (state != PlayerState::Buffering && previous == PlayerState::Buffering)
        RebufferingEnded.Raise();
    if (state == PlayerState::Playing) {
        if (!std::exchange(hasStarted_, true))
            Started.Raise();
        else if (previous != PlayerState::Buffering) // the way out of a stall is no resume
            Resumed.Raise();
    } else if (state == PlayerState::Paused && hasStarted_) {
        Paused.Raise();
    }
}

// Goes by the playhead, not by what is being downloaded; 0 when there is no source.
qint64 PlayerAdapter::Bitrate() const {
    return source_ ? source_->BandwidthAt(player_->Position()) : 0;
}

// Matched by bandwidth alone, so of two variants with the same figure the first is returned; null
// when none fits.
Ref<PlaybackVariant> PlayerAdapter::CurrentVariant() const {
    if (playlist_)
        for (const Ref<PlaybackVariant>& variant : playlist_->Variants)
            if (variant->Bandwidth == Bitrate())
                return variant;
    return {};
}

template <class Track>
static Ref<Track> FindTrack(const List<Ref<Track>>& tracks, const Streaming::Rendition& rendition) {
    for (const Ref<Track>& track : tracks)
        if (track->Name == rendition.Name && track->Language == rendition.Language)
            return track;
    return {};
}

void PlayerAdapter::OnOpened() {
    if (!source_)
        return;
    bitrate_ = Bitrate();
    PlaybackInitializedEventArgs args;
    args.Variant = CurrentVariant();
    const QList<Streaming::Rendition> sounds = source_->AudioTracks();
    const auto usual = std::ranges::find_if(sounds, &Streaming::Rendition::IsDefault);
    // A choice made since the load goes first, then the default. If the second track is the
    // default, the index is 1; if none is, it is 0.
    const qsizetype sound = audio_.value_or(usual == sounds.end() ? 0 : usual - sounds.begin());
    args.Audio = FindTrack(playlist_->AudioTracks, sounds.value(sound));
    // With -1 or an index past the end, value gives an empty rendition instead of failing, and
    // FindTrack returns null unless a track has neither name nor language.
    args.Subtitle = FindTrack(playlist_->SubtitleTracks, source_->SubtitleTracks().value(subtitles_));
    args.AreSubtitlesVisible = subtitles_ >= 0;
    args.StartupPosition = player_->Position();
    args.StartupBitratePeak = bitrate_;
    args.StreamUrl = playlist_->StreamUri();
    PlaybackInitialized.Raise(args);

    TimeSpan buffered{};
    // Gaps do not count: 0 to 10 s and 20 to 25 s make 15 s.
    for (const Streaming::TimeRange& range : player_->Buffered())
        buffered += range.End - range.Start;
    PlaybackReady.Raise({buffered});
}

void PlayerAdapter::OnPositionChanged() {
    const qint64 bitrate = Bitrate();
    // A zero on either side skips the exchange, so a moment without a figure does not lose the old
    // one: 3,000,000, 0, 3,000,000 raises nothing, and 5,000,000 after that raises one event.
    if (bitrate_ && bitrate && std::exchange(bitrate_, bitrate) != bitrate)
        BitrateChanged.Raise({.BitratePeak = bitrate});
}

PlaybackMetrics PlayerAdapter::GetPlaybackMetrics() const {
    PlaybackMetrics metrics;
    metrics.CurrentPlayhead = player_->Position();
    metrics.CurrentBitratePeak = Bitrate();
    if (source_)
        if (const auto speed = source_->BitsPerSecond())
            metrics.CurrentThroughput = qint64(*speed);
    return metrics;
}

void PlayerAdapter::SeekTo(TimeSpan position, PlaybackSeekedCause reason) {
    // Noted before the seek, as the playhead has moved by the time SeekCompleted is raised.
    seekOrigin_ = player_->Position();
    seekReason_ = reason;
    player_->Seek(position);
}

void PlayerAdapter::SelectAudio(qsizetype index) {
    // Kept for OnOpened, in case the source has not opened yet. The event needs playlist_, so none
    // is raised without a source.
    audio_ = index;
    player_->SelectAudio(index);
    if (source_)
        AudioChanged.Raise(
            {CurrentVariant(), FindTrack(playlist_->AudioTracks, source_->AudioTracks().value(index))}
        );
}

void PlayerAdapter::ShowSubtitles(qsizetype index) {
    subtitles_ = index;
    player_->ShowSubtitles(index);
    if (source_)
        SubtitleChanged.Raise(
            {FindTrack(playlist_->SubtitleTracks, source_->SubtitleTracks().value(index)), index >= 0}
        );
}

// ---- Downloads

Ref<ServerRequest> PlayerAdapter::DescribeRequest(const Streaming::DownloadFinished& download) const {
    const auto request = New<ServerRequest>();
    request->Method = "GET";
    request->Host = download.Url.host();
    request->Path = download.Url.path();
    request->RequestId = QString::number(download.RequestId);
    if (metrics_)
        request->NetworkType = metrics_->GetNetworkType();
    // An answer, even a 404, gives a status code and a time. Without one the code stays unset;
    // Status then tells a cancelled download from a lost one, and only the latter gets an Error.
    if (download.Response) {
        request->StatusCode = download.Response->Status;
        request->RoundTripTime = download.UntilLastByte;
    } else {
        const bool isCancelled = download.Failure.As<Cancelled>();
        request->Status = isCancelled ? FetchStatus::Cancelled : FetchStatus::NoNetwork;
        if (!isCancelled)
            request->Error = NetworkError::Unknown;
    }
    return request;
}

void PlayerAdapter::Report(const Streaming::DownloadFinished& download) {
    if (download.Kind == Streaming::ResourceKind::MediaSegment)
        MediaSegmentFetched.Raise({DescribeRequest(download)});
    else if (download.Kind == Streaming::ResourceKind::Manifest)
        ReportPlaylist(download.Url, DescribeRequest(download));
}

// Which of the master playlist's entries it was: variants first.
void PlayerAdapter::ReportPlaylist(const QUrl& address, const Ref<ServerRequest>& request) {
    // Entries may hold relative addresses, so the ends are compared: audio/en.m3u8 fits an address
    // ending in /film/audio/en.m3u8. Both sides are encoded alike first. An empty URI is passed
    // over, since any address ends with it.
    const QByteArray whole = address.toEncoded();
    const auto find = [&]<class Entry>(Ref<Entry>& found, auto uriOf) {
        for (const Ref<Hls::HlsContent>& item : masterPlaylist_->Items)
            if (const auto entry = item.As<Entry>(); entry && !found)
                if (const auto uri = QUrl(uriOf(*entry)).toEncoded(); !uri.isEmpty() && whole.endsWith(uri))
                    found = entry;
        return bool(found);
    };
    const auto uriOfRendition = [](const Hls::Rendition& rendition) { return rendition.Uri; };
    VariantPlaylistFetchedEventArgs args;
    args.ServerData = request;
    Ref<Hls::Variant> variant;
    Ref<Hls::AudioRendition> audio;
    Ref<Hls::SubtitleRendition> subtitles;
    if (find(variant, [](const Hls::Variant& entry) { return entry.AdditionalInfo; })) {
        args.MediaSegmentType = MediaSegmentType::Video;
        args.PlaylistBandwidth = variant->Bandwidth;
        args.PlaylistAverageBandwidth = variant->AverageBandwidth;
        args.PlaylistResolution = variant->Resolution;
        args.FrameRate = variant->FrameRate;
    } else if (find(audio, uriOfRendition)) {
        args.MediaSegmentType = MediaSegmentType::Audio;
        args.PlaylistName = audio->Name;
        args.PlaylistLanguage = audio->Language;
        args.PlaylistChannels = audio->Channels;
    } else if (find(subtitles, uriOfRendition)) {
        args.MediaSegmentType = MediaSegmentType::Subtitle;
        args.PlaylistName = subtitles->Name;
        args.PlaylistLanguage = subtitles->Language;
    } else {
        // An address that fits no entry raises nothing.
        return;
    }
    VariantPlaylistFetched.Raise(args);
}

} // namespace Kest::Sdk::Media
