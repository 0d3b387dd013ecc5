/*
 * Turns a playback request and its title into data for the media service and for video analytics.
 * Before the stream is open, it gives the wanted media format, the playback context and the
 * Conviva tags, which are gathered in layers. Once the stream is open, DescribeStream adds what
 * only the playlist and the player can tell: the frame rate and a formatted stream address. What
 * the device, display and settings allow is read anew on each call.
 */
#include "PlaybackDescriber.h"

#include "DataUsageFilter.h"
#include "Kest/Sdk/SdkSession.h"
#include "MediaFormatParameters.h"
#include "PlaybackMetadata.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/ConfigurationService.h"
#include "Pryx/Config/LanguageService.h"
#include "Pryx/Core/CompositeFormat.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Logic/Content/Presentation/AssetTexts.h"
#include "Pryx/Logic/Experiments/FerrixService.h"
#include "Pryx/Logic/Tracking/ActivitySessionService.h"
#include "Pryx/Logic/Tracking/ApplicationEnvironment.h"
#include "Pryx/Media/Sdk/PlayerAdapter.h"

#include <QGuiApplication>
#include <QRegularExpression>
#include <QScreen>

namespace Pryx::Logic {

namespace Client = Kest::Sdk::Media;
namespace Hls = Pryx::Media::Hls;
using Core::EnvironmentHelper;

namespace {
// A blank value is not written, and a tag set earlier under the same key then stays as it was.
void Write(Dict<QString>& tags, const QString& key, const QString& value) {
    if (!IsBlank(value))
        tags[key] = value;
}

// A missing number gives a null string, which Write leaves out, so a film gets no season or
// episode tag.
QString TextOf(const std::optional<int>& number) {
    return number ? QString::number(*number) : QString();
}

QString TextOf(const std::optional<QUuid>& id) {
    return id ? id->toString(QUuid::WithoutBraces) : QString();
}

QString TextOf(ProgramType type) {
    // Unknown has no name to send, so it is reported and counted as a movie. The tag is therefore
    // always filled.
    if (type != ProgramType::Unknown)
        return InfoOf<ProgramType>().Find(int(type))->Wire;
    Alert(QString("Unknown ProgramType.%1. Unable to log accurate conviva programType.").arg(NameOf(type)));
    return "movie";
}

QString BrandOf(const KavoAsset& asset) {
    // The first storefront brand wins. Without one the text is empty and no franchise tag is
    // written.
    for (const Ref<AssetGroup>& group : asset.Groups)
        if (group->Type == AssetGroupType::StorefrontBrand)
            return group->Name;
    return {};
}

QString VideoSubTypeOf(const Ref<Hls::Variant>& variant) {
    // The codec names are matched as whole words: "hvc1.2.4.L120,mp4a.40.2" counts as HEVC and
    // "avc1.64001f" as H264. A missing variant also counts as H264.
    static const QRegularExpression hevc(R"(\b(hvc1|hev1|dvh1|dvhe)\b)");
    return variant && variant->Codecs().contains(hevc) ? "HEVC" : "H264";
}
} // namespace

// ---- For the media service

Client::MediaDescriptor PlaybackDescriber::GetMediaDescriptor(const QString& playbackUrl) const {
    Client::MediaPreferences wanted;
    if (needs_.Capabilities->IsDolbyAtmosSupported())
        wanted.PreferredAudioType = Client::AudioType::Atmos;
    // Forced hardware protection decides three things together: CBCS encryption, regular quality
    // and the larger resolution limit below.
    const bool isProtectedByHardware = needs_.Capabilities->ForceHardwareDrmAndCbcEncryption();
    if (isProtectedByHardware) {
        wanted.PreferredEncryptionMode = Client::EncryptionMode::Cbcs;
        wanted.PreferredMediaQuality = Client::MediaQuality::Regular;
    }
    // On Xbox no resolution is asked for. Elsewhere the limit is 1920x1080 with forced hardware
    // protection and 1280x720 without it.
    if (EnvironmentHelper::ActualDeviceType() != Core::DeviceType::Xbox)
        wanted.PreferredResolution.Add(
            isProtectedByHardware ? Client::ResolutionMax::Res1920X1080 : Client::ResolutionMax::Res1280X720
        );
    return {.PlaybackUrl = playbackUrl, .MediaPreferences = wanted};
}

Ref<Client::PlaybackContext> PlaybackDescriber::GetPlaybackContext(const PlaybackRequest& request) const {
    const Config::QosConfiguration& qos = *needs_.Configuration->Qos;
    // With this measuring switched off there is no context at all, so callers must be ready for
    // null.
    if (!qos.IsEnabled)
        return {};
    Json experiments = Json::Array();
    for (const FerrixExperiment& experiment : MediaExperiments())
        experiments.Add(ToJson(*experiment.Experiment));
    const KavoMedia& media = *request.Media;
    // A title played alone has an empty groupId, and isTandroSession tells the two cases apart.
    return needs_.Session->Media->InitializePlaybackContext({
        .Intent = GetPlaybackIntent(request.PlaybackIntent),
        .AdditionalData =
            {
                {"contentId", media.ContentId},
                {"mediaId", media.MediaId()},
                {"assetName", media.InternalTitle},
                {"contentDuration", double(media.RunTimeInMilliseconds())},
                {"clientPlatform", GetClientPlatform(qos)},
                {"appVersion", GetApplicationVersion(needs_.ConfigurationService->Environment())},
                {"activitySessionId", needs_.ActivitySession->SessionId()},
                {"groupId", TextOf(request.GroupId)},
                {"isTandroSession", request.GroupId.has_value()},
                {"streamType", GetStreamType(media)},
                {"ferrixExperiments", experiments},
            },
        .InteractionId = request.InteractionId,
    });
}

std::vector<FerrixExperiment> PlaybackDescriber::MediaExperiments() const {
    // The experiments are an optional dependency; without them the list is simply empty.
    if (!needs_.Experiments)
        return {};
    // The list is a copy, so dropping the experiments that are not about media leaves that of the
    // service untouched.
    auto experiments = needs_.Experiments->ActiveExperiments();
    std::erase_if(experiments, [](auto& each) { return each.Type != Config::FerrixFeatureType::Media; });
    return experiments;
}

// ---- For video analytics, before the stream is open

Task<Dict<QString>> PlaybackDescriber::BuildConvivaInformationAsync(
    PlaybackRequest request, Ref<Playlist> playlist, CancellationToken cancellation
) const {
    // The layers are written from general to specific, and a later one replaces an earlier one
    // under the same key: the playlist's tracking data, then application tags, then title tags,
    // and the session's ids last.
    auto tags = Dict<QString>::Empty();
    if (!needs_.Configuration->Conviva->IsEnabled)
        co_return tags;
    if (playlist)
        AddTrackingData(*playlist, tags);
    AddApplicationTags(tags);
    AddTitleTags(request, tags);

    const auto keys = needs_.Configuration->Conviva->CustomTagDefinitions;
    // The value moves from the Fguid key to that of the playlist session, and the old key is not
    // sent. This follows the layers above, so it works whichever of them has supplied it.
    if (const QString* id = tags.Find(keys->Fguid)) {
        Write(tags, keys->PlaylistSessionId, *id);
        tags.Remove(keys->Fguid);
    }
    // Analytics can do without the ids: if the session cannot be read, the tags gathered so far
    // are returned.
    const auto session =
        co_await Try(needs_.Session->GetSessionAsync(cancellation), "Unable to read the session", {});
    if (session) {
        // A session may lack a device, an account or a profile. The missing one is left out and
        // the others are still written.
        Write(tags, keys->DeviceId, session->Device ? session->Device->Id : QString());
        Write(tags, keys->AccountId, session->Account ? session->Account->Id : QString());
        Write(tags, keys->ProfileId, session->Profile ? session->Profile->Id : QString());
        Write(tags, keys->SessionId, session->SessionId);
    }
    co_return tags;
}

void PlaybackDescriber::AddTrackingData(const Playlist& playlist, Dict<QString>& tags) {
    // These values bypass Write, so an empty one is sent too. Null becomes an empty text, text is
    // taken as it is, and anything else is written as JSON: the number 5 becomes "5".
    for (const auto& [name, value] : playlist.GetTrackingData(Client::MediaAnalyticsKey::Conviva))
        tags[name] = value.IsNull() ? QString("") : value.IsText() ? value.ToText() : QString(value.Write());
}

void PlaybackDescriber::AddApplicationTags(Dict<QString>& tags) const {
    const Config::ConvivaConfiguration& conviva = *needs_.Configuration->Conviva;
    const auto& keys = *conviva.CustomTagDefinitions;
    for (const auto& [name, value] : conviva.CustomTags)
        Write(tags, name, value);
    // An experiment without a value still gets its tag, with an empty text, so that taking part in
    // it remains visible.
    for (const FerrixExperiment& experiment : MediaExperiments())
        tags[experiment.ConvivaTag] = experiment.Value.isNull() ? QString("") : experiment.Value;

    // The mode of the display comes first. Otherwise the size of the primary screen is scaled to
    // real pixels: 1280x720 at a ratio of 1.5 gives 1920x1080. With no screen either, the tag
    // reads 0x0.
    const auto mode = needs_.Capabilities->Hardware.Display->CurrentMode();
    const QScreen* first = QGuiApplication::primaryScreen();
    const QSize screen = mode ? mode->Resolution
        : first               ? first->size() * first->devicePixelRatio()
                              : QSize(0, 0);
    Write(tags, keys.ScreenResolution, QString("%1x%2").arg(screen.width()).arg(screen.height()));
    const QString version = System::Machine::Current().Package.Version.ToText(3);
    Write(tags, keys.AppVersion, version);
    Write(tags, keys.PlayerVersion, version);
    Write(tags, keys.AppConfigVersion, needs_.ApplicationSettings->ConfigVersion);
    Write(tags, keys.ApplicationLanguage, needs_.Language->IsoLanguageCode());
    const DataUsageType usage = needs_.Preferences->DataUsageType();
    // Both tags appear together, and only if the user's data usage setting has an option in the
    // configuration.
    if (const auto limit = DataUsageOptionOf(usage, *needs_.Configuration->DataUsage)) {
        Write(tags, keys.ResolutionConstraint, "datasaver");
        Write(tags, keys.ResolutionConstraintValue, QString::number(limit->MaxResolutionHeight));
    }
}

void PlaybackDescriber::AddTitleTags(const PlaybackRequest& request, Dict<QString>& tags) const {
    const auto& keys = *needs_.Configuration->Conviva->CustomTagDefinitions;
    const KavoMedia& media = *request.Media;
    Write(tags, keys.Tandro, request.IsTandroSession() ? "true" : "false");
    if (request.IsTandroSession())
        Write(tags, keys.TandroGroupId, TextOf(request.GroupId));
    Write(tags, keys.StreamType, GetStreamType(media));
    Write(tags, keys.AssetName, media.InternalTitle);
    Write(tags, keys.Title, media.Title());
    Write(tags, keys.ContentDuration, QString::number(media.RunTimeInMilliseconds()));
    Write(tags, keys.ProgramType, TextOf(media.ProgramType));
    Write(tags, keys.SeasonNumber, TextOf(media.SeasonSequenceNumber));
    Write(tags, keys.EpisodeNumber, TextOf(media.EpisodeSequenceNumber));
    // Genres and franchise are added for a KavoVideo only; other media go without these two tags.
    if (request.Media.As<KavoVideo>()) {
        const List<QString> genres = needs_.Texts->Genres(media);
        Write(tags, keys.Genre, QStringList(genres.begin(), genres.end()).join(','));
        Write(tags, keys.Franchise, BrandOf(media));
    }
    Write(tags, keys.PlaybackIntent, GetPlaybackIntentString(request.PlaybackIntent));
}

QString PlaybackDescriber::GetPlaybackIntentString(MediaPlaybackIntent intent) const {
    const auto& texts = *needs_.Configuration->Conviva->PlaybackIntent;
    // An intent without a case of its own is reported as an action of the user.
    switch (intent) {
    case MediaPlaybackIntent::AutoPlay: return texts.AutoPlay;
    case MediaPlaybackIntent::AutoAdvance: return texts.AutoAdvance;
    case MediaPlaybackIntent::UserAdvance: return texts.UserAdvance;
    case MediaPlaybackIntent::FeedSwitch: return texts.FeedSwitch;
    default: return texts.UserAction;
    }
}

// ---- For video analytics, when it is open

bool PlaybackDescriber::DescribeStream(
    const KavoMedia& media,
    const Pryx::Media::IMediaController& controller,
    Pryx::Media::Conviva::ContentInfo& info
) const {
    // Without a master playlist there is nothing to describe. The false result keeps StartAsync
    // from sending an update.
    const auto playlist = Pryx::Media::Sdk::MasterPlaylistOf(*controller.MediaPlayer());
    if (!playlist)
        return false;
    const Config::ConvivaConfiguration& conviva = *needs_.Configuration->Conviva;
    // The variant is looked up by the bitrate that the controller reports now, so the frame rate
    // and codec are those of this moment.
    const auto variant = Pryx::Media::Sdk::FindVariant(playlist, controller.Bitrate());
    if (variant && variant->FrameRate())
        info.Tags[conviva.CustomTagDefinitions->ConvivaEncodedFrameRate] =
            QString::number(*variant->FrameRate());

    const auto& texts = *conviva.StreamUrlConfiguration;
    // The result is still true, because the frame rate may have been added above and has to be
    // sent.
    if (!texts.IsEnabled)
        return true;
    Guarded("Unable to update Conviva stream url.", [&] {
        const QUrl& source = controller.CurrentResource()->SourceUri;
        const bool isHevc = VideoSubTypeOf(variant).compare(texts.HevcSubType, Qt::CaseInsensitive) == 0;
        // The configured format refers to these values by position, so their order must stay:
        // scheme, codec, video range, audio codec, channels, and the address without its scheme.
        info.StreamUrl = Core::Format(
            texts.StreamUrlFormat,
            {source.scheme(),
             isHevc ? texts.VideoCodecH265 : texts.VideoCodecH264,
             GetVideoRangeString(media),
             GetAudioCodecString(media),
             GetAudioChannelsString(*playlist),
             source.toString().section("://", 1)}
        );
    })();
    return true;
}

QString PlaybackDescriber::GetVideoRangeString(const KavoMedia& media) const {
    const auto& texts = *needs_.Configuration->Conviva->StreamUrlConfiguration;
    const auto& display = *needs_.Capabilities->Hardware.Display;
    const MediaFormatParameters formats(media);
    // The title must offer the format and the display must be in that mode. Dolby Vision is asked
    // first, so a title with both formats on a display in HDR10 mode is reported as HDR10, and as
    // SDR if neither mode is on.
    if (formats.MediaSupportsDolbyVision && display.IsInDolbyVisionMode())
        return texts.VideoRangeDolbyVision;
    return formats.MediaSupportsHdr10 && display.IsInHdr10Mode() ? texts.VideoRangeHdr10
                                                                 : texts.VideoRangeSdr;
}

QString PlaybackDescriber::GetAudioCodecString(const KavoMedia& media) const {
    using enum Pryx::Media::Audio::SupportedAudioType;
    const auto& texts = *needs_.Configuration->Conviva->StreamUrlConfiguration;
    const auto device = needs_.Capabilities->SupportedAudioType();
    const MediaFormatParameters formats(media);
    // Device and title must both be capable of surround sound. A title with Dolby 5.1 on a stereo
    // device is reported as AAC.
    const bool isSurround = (device == Atmos || device == MultiChannel) &&
        (formats.MediaSupportsDolbyAtmos || formats.MediaSupportsDolby51);
    return isSurround ? texts.AudioCodecEac3 : texts.AudioCodecAac;
}

QString PlaybackDescriber::GetAudioChannelsString(const Hls::HlsPlaylist& playlist) const {
    const auto& texts = *needs_.Configuration->Conviva->StreamUrlConfiguration;
    const auto renditions = playlist.ItemsOf<Hls::AudioRendition>();
    // The playlist's default rendition stands for the sound that plays; the user's own choice is
    // not looked at here.
    const auto found = std::ranges::find_if(renditions, [](auto& each) { return each->Default(); });
    if (found == renditions.end()) {
        Alert("Unable to determine the selected audio track for Conviva stream URL.");
        return texts.AudioChannelTwo;
    }
    const Hls::AudioRendition& audio = **found;
    // Atmos is tested before the channels are counted, since such a rendition must not be reported
    // as plain 5.1.
    if (audio.IsAtmos())
        return texts.AudioChannelDolbyAtmos;
    if (audio.NumericChannels() == 6)
        return texts.AudioChannelDolby51;
    // Any other number, such as 8, is reported with an alert and then treated as two channels, so
    // the address is still complete.
    if (audio.NumericChannels() != 2)
        Alert(
            "Unable to determine the number of audio channels for Conviva stream URL. Value = " +
            audio.Channels()
        );
    return texts.AudioChannelTwo;
}

} // namespace Pryx::Logic
