#pragma once
// MediaTrackSelectionProvider: which sound and subtitles a title offers and begins with. It tells descriptive
// audio, forced subtitles and those for the deaf and hard of hearing from the usual ones.
//
// It needs a MainContentMediaResource, the tracks that it has made and the application's settings. Anything
// else is an alert, and gets the most cautious answer.

#include "AugmentedTracks.h"
#include "CustomMediaCapabilitiesProvider.h"
#include "Pryx/Media/PreferredMediaTrackProvider.h"

namespace Pryx::Logic {

class MediaTrackSelectionProvider : public Object, public Pryx::Media::IPreferredMediaTrackProvider {
    using AudioTrack = Pryx::Media::AudioTrack;
    using IUserSettings = Pryx::Media::IUserSettings;
    using MediaResource = Pryx::Media::MediaResource;
    using Rendition = Pryx::Media::Rendition;
    using TimedTextTrack = Pryx::Media::TimedTextTrack;

public:
    explicit MediaTrackSelectionProvider(Ref<CustomMediaCapabilitiesProvider> customMediaCapabilitiesProvider
    );

    List<Ref<AudioTrack>> TryCreateAudioTracks(
        const Ref<MediaResource>& resource, const QList<Streaming::Rendition>& tracks
    ) override;
    Ref<TimedTextTrack> TryCreateTimedTextTrack(
        const Ref<MediaResource>& resource, const Streaming::Rendition& track, int index
    ) override;

    Ref<Rendition> GetPreferredAudioTrack(
        const List<Ref<Rendition>>& tracks,
        const List<QString>& fallbackLanguages,
        const Ref<IUserSettings>& settings
    ) override;
    Ref<TimedTextTrack> GetPreferredTimedTextTrack(
        const List<Ref<TimedTextTrack>>& tracks,
        const Ref<Rendition>& currentAudio,
        const List<QString>& fallbackLanguages,
        const Ref<IUserSettings>& settings
    ) override;
    bool IsPreferredClosedCaptionTrack(const Ref<TimedTextTrack>& track, const Ref<IUserSettings>& settings)
        override;
    bool IsTimedTextTrackSelectable(const Ref<TimedTextTrack>& track) override;

    void UpdateUserTimedTextSettings(
        const Ref<IUserSettings>& settings,
        const Ref<TimedTextTrack>& track,
        Pryx::Media::TimedTextSupportMode mode
    ) override;
    bool UpdateUserAudioSettings(
        const Ref<IUserSettings>& settings, const Ref<AudioTrack>& oldTrack, const Ref<AudioTrack>& newTrack
    ) override;

private:
    Ref<CustomMediaCapabilitiesProvider> capabilities_;
};

} // namespace Pryx::Logic
