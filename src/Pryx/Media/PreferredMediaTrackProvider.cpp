/*
 * Picks the starting tracks from the user's settings and writes the viewer's later choices back to
 * them. Audio and timed text both build a list of languages, the user's own first, and let
 * FirstInLanguage search the tracks with it. Since the Update methods store into the same
 * settings, the next selection starts from the last choice.
 */
#include "PreferredMediaTrackProvider.h"

namespace Pryx::Media {

static List<QString> WithUsersFirst(const QString& usersLanguage, const List<QString>& others) {
    List<QString> languages;
    // A blank setting is left out so that it does not stand as a wish: "de" with fallback "en"
    // gives de, en, while a blank gives just en.
    if (!IsBlank(usersLanguage))
        languages.Add(usersLanguage);
    for (const QString& language : others)
        languages.Add(language);
    return languages;
}

List<Ref<AudioTrack>> PreferredMediaTrackProvider::TryCreateAudioTracks(
    const Ref<MediaResource>&, const QList<Streaming::Rendition>& tracks
) {
    // Starts as an empty list, not an absent one, because absent would mean that the tracks are
    // not offered.
    auto created = List<Ref<AudioTrack>>::Empty();
    for (int i = 0; i < tracks.size(); ++i)
        created.Add(New<AudioTrack>(tracks[i], i));
    return created;
}

Ref<TimedTextTrack> PreferredMediaTrackProvider::TryCreateTimedTextTrack(
    const Ref<MediaResource>&, const Streaming::Rendition& track, int index
) {
    return track.IsGuess ? nullptr : New<TimedTextTrack>(track, index);
}

Ref<Rendition> PreferredMediaTrackProvider::GetPreferredAudioTrack(
    const List<Ref<Rendition>>& tracks,
    const List<QString>& fallbackLanguages,
    const Ref<IUserSettings>& settings
) {
    if (tracks.empty())
        return {};
    List<QString> languages =
        WithUsersFirst(settings ? settings->AudioLanguage() : QString(), fallbackLanguages);
    // The first track's language is the last resort: with tracks en and fr and only de wished for,
    // the list becomes de, en, so en can still match.
    languages.Add(tracks[0]->Language);
    return FirstInLanguage(tracks, languages);
}

Ref<TimedTextTrack> PreferredMediaTrackProvider::GetPreferredTimedTextTrack(
    const List<Ref<TimedTextTrack>>& tracks,
    const Ref<Rendition>&,
    const List<QString>& fallbackLanguages,
    const Ref<IUserSettings>& settings
) {
    if (!settings || !settings->AreCaptionsEnabled())
        return TimedTextTrack::Off();
    const auto languages = WithUsersFirst(settings->TimedTextLanguage(), fallbackLanguages);
    const Ref<TimedTextTrack> preferred = FirstInLanguage(tracks, languages);
    return preferred ? preferred : TimedTextTrack::Off();
}

bool PreferredMediaTrackProvider::IsPreferredClosedCaptionTrack(
    const Ref<TimedTextTrack>&, const Ref<IUserSettings>& settings
) {
    return settings && settings->AreCaptionsEnabled();
}

void PreferredMediaTrackProvider::UpdateUserTimedTextSettings(
    const Ref<IUserSettings>& settings, const Ref<TimedTextTrack>& track, TimedTextSupportMode mode
) {
    if (!settings)
        return;
    // A null track and Off both switch captions off.
    settings->SetAreCaptionsEnabled(track && track != TimedTextTrack::Off());
    // In the other modes the stored language stays as it was.
    if (mode == TimedTextSupportMode::Subtitles)
        settings->SetTimedTextLanguage(track ? track->Language : QString());
    // Raised after the writes, so handlers read the new values.
    TimedTextUserSettingsUpdated.Raise({settings, mode});
}

bool PreferredMediaTrackProvider::UpdateUserAudioSettings(
    const Ref<IUserSettings>& settings, const Ref<AudioTrack>&, const Ref<AudioTrack>& newTrack
) {
    if (settings) {
        // With settings present, newTrack must not be null.
        settings->SetAudioLanguage(newTrack->Language);
        AudioUserSettingsUpdated.Raise({settings});
    }
    return true;
}

} // namespace Pryx::Media
