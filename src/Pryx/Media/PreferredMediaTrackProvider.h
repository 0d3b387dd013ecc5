#pragma once
// PreferredMediaTrackProvider: which tracks a resource offers, which of them start selected, and what a
// choice means for the next playback. The application replaces it for its own titles.

#include "Tracks.h"
#include "UserSettings.h"

namespace Pryx::Media {

struct MediaResource;

ENUM(TimedTextSupportMode, ClosedCaptions, Subtitles, None) // how a resource carries timed text

struct AudioUserSettingsUpdatedEventArgs {
    Ref<IUserSettings> UserSettings; // with the new values
};

struct TimedTextUserSettingsUpdatedEventArgs {
    Ref<IUserSettings> UserSettings;
    Media::TimedTextSupportMode TimedTextSupportMode;
};

class IPreferredMediaTrackProvider {
public:
    virtual ~IPreferredMediaTrackProvider() = default;

    Event<TimedTextUserSettingsUpdatedEventArgs> TimedTextUserSettingsUpdated;
    Event<AudioUserSettingsUpdatedEventArgs> AudioUserSettingsUpdated;

    // Absent when the track or the tracks are not offered.
    virtual List<Ref<AudioTrack>> TryCreateAudioTracks(
        const Ref<MediaResource>& resource, const QList<Streaming::Rendition>& tracks
    ) = 0;
    virtual Ref<TimedTextTrack> TryCreateTimedTextTrack(
        const Ref<MediaResource>& resource, const Streaming::Rendition& track, int index
    ) = 0;

    // Absent when none is to be selected.
    virtual Ref<Rendition> GetPreferredAudioTrack(
        const List<Ref<Rendition>>& tracks,
        const List<QString>& fallbackLanguages,
        const Ref<IUserSettings>& settings
    ) = 0;
    virtual Ref<TimedTextTrack> GetPreferredTimedTextTrack( // Off when none fits
        const List<Ref<TimedTextTrack>>& tracks,
        const Ref<Rendition>& currentAudio,
        const List<QString>& fallbackLanguages,
        const Ref<IUserSettings>& settings
    ) = 0;
    virtual bool IsPreferredClosedCaptionTrack(
        const Ref<TimedTextTrack>& track, const Ref<IUserSettings>& settings
    ) = 0;
    virtual bool IsTimedTextTrackSelectable(const Ref<TimedTextTrack>& track) = 0; // by the viewer

    virtual void UpdateUserTimedTextSettings(
        const Ref<IUserSettings>& settings, const Ref<TimedTextTrack>& track, TimedTextSupportMode mode
    ) = 0;
    // False when the new track cannot be switched to in place: the media is then opened again.
    virtual bool UpdateUserAudioSettings(
        const Ref<IUserSettings>& settings, const Ref<AudioTrack>& oldTrack, const Ref<AudioTrack>& newTrack
    ) = 0;
};

class PreferredMediaTrackProvider : public Object, public IPreferredMediaTrackProvider {
public:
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
    bool IsTimedTextTrackSelectable(const Ref<TimedTextTrack>&) override { return true; }
    void UpdateUserTimedTextSettings(
        const Ref<IUserSettings>& settings, const Ref<TimedTextTrack>& track, TimedTextSupportMode mode
    ) override;
    bool UpdateUserAudioSettings(
        const Ref<IUserSettings>& settings, const Ref<AudioTrack>& oldTrack, const Ref<AudioTrack>& newTrack
    ) override;
};

} // namespace Pryx::Media
