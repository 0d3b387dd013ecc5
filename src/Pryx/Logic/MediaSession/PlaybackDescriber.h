#pragma once
// PlaybackDescriber: a playback in the words of the media service, of its telemetry and of video analytics.

#include "CustomMediaCapabilitiesProvider.h"
#include "Kest/Sdk/Media/MediaApi.h"
#include "PlaybackRequest.h"
#include "Pryx/Media/AddIns/ConvivaAddIn.h"

namespace Kest::Sdk {
class SdkSession;
}

namespace Pryx::Config {
struct ApplicationSettings;
class IConfigurationService;
class ILanguageService;
} // namespace Pryx::Config

namespace Pryx::Logic {

class ActivitySessionService;
class AssetTexts;
struct FerrixExperiment;
class IFerrixService;

class PlaybackDescriber : public Object {
    using Playlist = Kest::Sdk::Media::Playlist;

public:
    struct Needs {
        Ref<Config::MediaConfiguration> Configuration;
        Ref<CustomMediaCapabilitiesProvider> Capabilities;
        Ref<UserMediaPreferencesStorageService> Preferences;
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<Config::ApplicationSettings> ApplicationSettings;
        Ref<Config::IConfigurationService> ConfigurationService;
        Ref<Config::ILanguageService> Language;
        Ref<ActivitySessionService> ActivitySession;
        Ref<AssetTexts> Texts;
        Ref<IFerrixService> Experiments; // may be absent
    };

    explicit PlaybackDescriber(Needs needs) : needs_(std::move(needs)) {}

    Kest::Sdk::Media::MediaDescriptor GetMediaDescriptor(const QString& playbackUrl) const;
    // Tells telemetry that a playback is requested. Absent when quality of service is not reported.
    Ref<Kest::Sdk::Media::PlaybackContext> GetPlaybackContext(const PlaybackRequest& request) const;

    // ---- Video analytics
    // The playlist is absent before the service has answered.
    Task<Dict<QString>> BuildConvivaInformationAsync(
        PlaybackRequest request, Ref<Playlist> playlist, CancellationToken cancellation
    ) const;
    // Frame rate and formats of what the controller has opened. False when they are not known.
    bool DescribeStream(
        const KavoMedia& media,
        const Pryx::Media::IMediaController& controller,
        Pryx::Media::Conviva::ContentInfo& info
    ) const;
    static void AddTrackingData(const Playlist& playlist, Dict<QString>& tags); // of its present network

private:
    std::vector<FerrixExperiment> MediaExperiments() const;
    void AddApplicationTags(Dict<QString>& tags) const;
    void AddTitleTags(const PlaybackRequest& request, Dict<QString>& tags) const;
    QString GetPlaybackIntentString(MediaPlaybackIntent intent) const;
    QString GetVideoRangeString(const KavoMedia& media) const;
    QString GetAudioCodecString(const KavoMedia& media) const;
    QString GetAudioChannelsString(const Pryx::Media::Hls::HlsPlaylist& playlist) const;

    Needs needs_;
};

} // namespace Pryx::Logic
