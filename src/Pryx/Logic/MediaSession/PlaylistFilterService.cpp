/*
 * Downloads a playlist and prepares it for the player. A playlist that already lists segments is
 * handed on as its text; a master playlist is parsed, filtered by sound, data usage and, on some
 * devices, session keys, and then gets its default audio. The filters and the choice of audio work
 * on the same parsed object, which becomes the result. The default is chosen last, among the
 * renditions that the filters have left.
 */
#include "PlaylistFilterService.h"

#include "AugmentedTracks.h"
#include "DataUsageFilter.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Platform/Foundation/Persist.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Media/Hls/HlsParser.h"
#include "Pryx/Media/Hls/HlsPlaylistExtensions.h"

namespace Pryx::Logic {

using namespace Pryx::Media::Hls;
using Kest::Sdk::Media::FetchResult;
using Kest::Sdk::Media::Playlist;

namespace {
// Lets the track provider judge a rendition of the playlist like a track of the player. It copies
// what it needs and keeps no link to the rendition, which is why the choice is later matched by
// language and kind.
struct AugmentedAudioRendition : Pryx::Media::Rendition, IAugmentedAudioTrack {
    explicit AugmentedAudioRendition(const AudioRendition& rendition) {
        Name = Label = rendition.Name();
        Language = rendition.Language();
        Index = 0;
        TrackType =
            rendition.IsDescriptiveAudio() ? AudioTrackType::DescriptiveAudio : AudioTrackType::Primary;
        IsAtmosSupported = rendition.IsAtmos();
    }
};

// The only variant of a film, which may last for hours: there is nothing to choose from.
struct VariantPlaylist : Object, Pryx::Media::IAdaptiveManifest {
    explicit VariantPlaylist(QByteArray text) : Text(std::move(text)) {}
    QByteArray AsStream() const override { return Text; }
    const QByteArray Text;
};

// Where another network may have the film, it is asked at once.
Task<FetchResult> FetchAsync(Ref<Playlist> playlist, TimeSpan patience, CancellationToken cancellation) {
    using enum DownloadMasterPlaylistFailedReason;
    const auto fetch = [=] { return playlist->FetchMasterPlaylistAsync(cancellation); };
    const auto fetched =
        co_await Settle(Persist(playlist->HasSubstitute() ? 0s : patience, fetch, cancellation));
    // Fatal failures and cancellations are not wrapped: they leave unchanged where the settled
    // work is awaited below. The reason keeps a lost connection apart from other failures.
    if (fetched.Failure && !fetched.Failure.IsFatalOrCanceled())
        throw DownloadMasterPlaylistFailedException(
            fetched.Failed<Kest::Sdk::NetworkConnectionException>() ? NetworkConnection : HttpFailure,
            fetched.Failure
        );
    const FetchResult result = co_await fetched.Work;
    // The tag has seven characters and is sought in the first sixteen bytes, so up to nine bytes
    // may stand before it.
    if (!result.Data.left(16).contains("#EXTM3U")) // an error page would pass as a playlist without variants
        throw DownloadMasterPlaylistFailedException(NoContent);
    co_return result;
}

void LogBestVariant(const HlsPlaylist& playlist) {
    const auto variants = playlist.ItemsOf<Variant>();
    // A variant without a bandwidth counts as 0, and of equals the first is taken. An empty list
    // gives the end, which must not be dereferenced.
    const auto best =
        std::ranges::max_element(variants, {}, [](auto& each) { return each->Bandwidth().value_or(0); });
    if (best == variants.end())
        return;
    Values attributes;
    for (const auto& [name, value] : (*best)->GetAttributes())
        attributes[name] = value;
    Core::Logger::Current()->Log(
        "Master playlist loaded", LogCategories::Application, Core::LogLevel::Information, attributes
    );
}
} // namespace

Task<Pryx::Media::AdaptiveManifest> PlaylistFilterService::FilterHlsPlaylistAsync(
    Ref<Playlist> playlist, List<QString> fallbackAudioLanguages, CancellationToken cancellation
) {
    const FetchResult fetched =
        co_await FetchAsync(playlist, needs_.Configuration->MediaReadyTimeout.value_or(20s), cancellation);
    // EXTINF describes a segment, which a master playlist does not have. The newline before it
    // makes the tag count only at the start of a line.
    if (fetched.Data.contains("\n#EXTINF:"))
        co_return Pryx::Media::AdaptiveManifest{fetched.RequestUri, New<VariantPlaylist>(fetched.Data)};
    const Ref<HlsPlaylist> master = HlsParser::ParseHlsPlaylist(QString::fromUtf8(fetched.Data));
    Pryx::Media::Hls::Filter(master, needs_.Capabilities->SupportedAudioType());
    Filter(*master, needs_.Preferences->DataUsageType(), *needs_.Configuration->DataUsage);
    if (needs_.Capabilities->ForceHardwareDrmAndCbcEncryption())
        Pryx::Media::Hls::Filter<SessionKey>(master);
    SetDefaultAudioRenditions(*master, fallbackAudioLanguages);
    LogBestVariant(*master);
    co_return Pryx::Media::AdaptiveManifest{fetched.RequestUri, master};
}

// The preferred language becomes the default of every group.
void PlaylistFilterService::SetDefaultAudioRenditions(
    const HlsPlaylist& playlist, const List<QString>& fallbackLanguages
) const {
    // Two lists are filled side by side: the renditions to be changed, and their descriptions for
    // the provider. A suppressed language enters neither, so it cannot be chosen here and its
    // default flag is not touched.
    List<Ref<AudioRendition>> candidates;
    List<Ref<Pryx::Media::Rendition>> tracks;
    for (const Ref<AudioRendition>& rendition : playlist.ItemsOf<AudioRendition>()) {
        if (Contains(
                needs_.Configuration->SuppressedAudioLanguages, rendition->Language(), Qt::CaseInsensitive
            ))
            continue;
        candidates.Add(rendition);
        tracks.Add(New<AugmentedAudioRendition>(*rendition));
    }
    const auto preferred =
        needs_.Tracks->GetPreferredAudioTrack(tracks, fallbackLanguages, needs_.Preferences)
            .As<AugmentedAudioRendition>();
    // Without a preferred track the defaults stay as the playlist has them.
    if (!preferred)
        return;
    // Language and kind must both match. If English is chosen without description, the plain
    // English rendition of each group becomes a default, while described English and other
    // languages among the candidates lose the flag.
    const bool isDescriptive = preferred->TrackType == AudioTrackType::DescriptiveAudio;
    for (const Ref<AudioRendition>& rendition : candidates)
        rendition->SetDefault(
            rendition->IsDescriptiveAudio() == isDescriptive &&
            rendition->Language().compare(preferred->Language, Qt::CaseInsensitive) == 0
        );
}

} // namespace Pryx::Logic
