/*
 * Matches the renditions of a stream with what the catalogue knows of the title, picks the sound
 * and subtitles to begin with, and writes the user's choices back to the settings. The TryCreate
 * methods wrap renditions in augmented tracks that carry a track type. The GetPreferred methods
 * rely on that type: they cast the tracks back, sort them by type and then search by language. The
 * Update methods change the settings first and raise their event afterwards, so a listener reads
 * the new values.
 */
#include "MediaTrackSelectionProvider.h"

#include "MainContentMediaResource.h"

namespace Pryx::Logic {

using Pryx::Media::AudioTrack;
using Pryx::Media::FirstInLanguage;
using Pryx::Media::Rendition;
using Pryx::Media::TimedTextTrack;
using Mode = Pryx::Media::TimedTextSupportMode;
using Preferences = UserMediaPreferencesStorageService;

namespace {
// A failed cast is reported with the member's name and gives null, so callers must test the
// result. Where a missing resource is a normal case, the caller checks for it beforehand and no
// alert is raised.
template <class Wanted, class Given>
Ref<Wanted> Expect(const Ref<Given>& given, const char* member) {
    const auto wanted = given.template As<Wanted>();
    if (!wanted)
        Alert(QString("Invalid type in MediaTrackSelectionProvider.%1").arg(member));
    return wanted;
}

// The tracks keep their order. One that is not of the augmented type causes an alert and is left
// out, and the others are still considered.
template <class Augmented, class Track, class Type>
List<Ref<Track>> OfType(const List<Ref<Track>>& tracks, std::initializer_list<Type> types) {
    List<Ref<Track>> found;
    for (const Ref<Track>& track : tracks)
        if (const auto augmented = Expect<Augmented>(track, "TryCastList"))
            if (Contains(types, augmented->TrackType))
                found.Add(track);
    return found;
}

// Puts the user's language ahead of the fallbacks: "de" with "en" and "fr" gives de, en, fr. A
// blank first language is left out, giving en, fr.
List<QString> Languages(const QString& first, const List<QString>& others) {
    List<QString> languages;
    if (!IsBlank(first))
        languages.Add(first);
    for (const QString& language : others)
        languages.Add(language);
    return languages;
}

// The catalogue names a track by the playlist's NAME.
bool Names(const QString& renditionName, const Streaming::Rendition& track) {
    // An empty name matches nothing; otherwise it would fit any rendition that has no name.
    return !renditionName.isEmpty() && renditionName.compare(track.Name, Qt::CaseInsensitive) == 0;
}
} // namespace

MediaTrackSelectionProvider::MediaTrackSelectionProvider(
    Ref<CustomMediaCapabilitiesProvider> customMediaCapabilitiesProvider
)
    : capabilities_(std::move(customMediaCapabilitiesProvider)) {
    Require("customMediaCapabilitiesProvider", capabilities_);
}

// ---- What is offered

List<Ref<AudioTrack>> MediaTrackSelectionProvider::TryCreateAudioTracks(
    const Ref<MediaResource>& resource, const QList<Streaming::Rendition>& tracks
) {
    const auto title = resource ? Expect<MainContentMediaResource>(resource, __func__) : nullptr;
    if (!title)
        return {};
    auto offered = List<Ref<AudioTrack>>::Empty();
    // The index is the place in the whole playlist, not in the offered list. If the first
    // rendition is suppressed, the first offered track still has index 1.
    for (int i = 0; i < tracks.size(); ++i) {
        if (Contains(title->SuppressedAudioLanguages, tracks[i].Language, Qt::CaseInsensitive))
            continue;
        // Without catalogue data each rendition that is not suppressed is offered, with no model.
        // With such data a rendition needs a model that names it, or it is not offered.
        if (title->KnownAudioTracks.empty())
            offered.Add(New<AugmentedAudioTrack>(tracks[i], i, nullptr));
        for (const Ref<AudioTrackModel>& known : title->KnownAudioTracks)
            if (Names(known->RenditionName, tracks[i]))
                offered.Add(New<AugmentedAudioTrack>(tracks[i], i, known));
    }
    return offered;
}

Ref<TimedTextTrack> MediaTrackSelectionProvider::TryCreateTimedTextTrack(
    const Ref<MediaResource>& resource, const Streaming::Rendition& track, int index
) {
    const auto title = resource ? Expect<MainContentMediaResource>(resource, __func__) : nullptr;
    if (!title || Contains(title->SuppressedTimedTextLanguages, track.Language, Qt::CaseInsensitive))
        return {};
    const auto& known = title->KnownTimedTextTracks;
    // A single closed caption track needs no matching name: there is nothing to confuse it with,
    // so the first entry is taken.
    const bool isTheOnlyOne = title->TimedTextSupportMode == Mode::ClosedCaptions && known.size() == 1;
    const auto found = std::ranges::find_if(known, [&](auto& each) {
        return isTheOnlyOne || Names(each->RenditionName, track);
    });
    // A guessed rendition counts only if the catalogue confirms it. One that the playlist states
    // is offered even without a model.
    if (track.IsGuess && found == known.end())
        return {};
    return New<AugmentedTimedTextTrack>(track, index, found == known.end() ? nullptr : *found);
}

bool MediaTrackSelectionProvider::IsTimedTextTrackSelectable(const Ref<TimedTextTrack>& track) {
    // Off is tested first because it is not sent through the cast, which expects an augmented
    // track.
    if (track == TimedTextTrack::Off())
        return true;
    const auto augmented = Expect<AugmentedTimedTextTrack>(track, __func__);
    return augmented && augmented->TrackType != TimedTextTrackType::Forced;
}

// ---- What it begins with

Ref<Rendition> MediaTrackSelectionProvider::GetPreferredAudioTrack(
    const List<Ref<Rendition>>& tracks,
    const List<QString>& fallbackLanguages,
    const Ref<IUserSettings>& settings
) {
    using enum AudioTrackType;
    const auto user = Expect<Preferences>(settings, __func__);
    if (!user || tracks.empty())
        return {};
    // Descriptive audio is taken in the user's own language only. If there is none, the usual
    // sound below is preferred to a description in a fallback language.
    if (user->PreferDescriptiveAudio()) {
        const auto descriptive = OfType<IAugmentedAudioTrack>(tracks, {DescriptiveAudio});
        if (const auto track = FirstInLanguage(descriptive, Languages(user->AudioLanguage(), {})))
            return track;
    }
    List<QString> languages = Languages(user->AudioLanguage(), fallbackLanguages);
    // The language of the first track is the last resort. With "de" chosen, "en" as fallback and a
    // first track in "ja", the search runs de, en, ja, and still leaves descriptive tracks aside.
    languages.Add(tracks[0]->Language);
    return FirstInLanguage(OfType<IAugmentedAudioTrack>(tracks, {Primary, Unknown}), languages);
}

Ref<TimedTextTrack> MediaTrackSelectionProvider::GetPreferredTimedTextTrack(
    const List<Ref<TimedTextTrack>>& tracks,
    const Ref<Rendition>& currentAudio,
    const List<QString>& fallbackLanguages,
    const Ref<IUserSettings>& settings
) {
    using enum TimedTextTrackType;
    const auto user = Expect<Preferences>(settings, __func__);
    if (!user)
        return TimedTextTrack::Off();
    const auto ofType = [&](std::initializer_list<TimedTextTrackType> types) {
        return OfType<AugmentedTimedTextTrack>(tracks, types);
    };
    const QString language = user->TimedTextLanguage();
    Ref<TimedTextTrack> track;
    if (user->AreCaptionsEnabled() && !IsBlank(language)) {
        if (user->PreferSdh())
            track = FirstInLanguage(ofType({Sdh}), {language});
        // The aids are appended behind the usual tracks. With "de" wanted and "en" as fallback, a
        // title with usual subtitles in "en" and SDH in "de" gives the German SDH track.
        List<Ref<TimedTextTrack>> usual = ofType({Normal, Unknown});
        for (const auto& aid : ofType({Sdh, ClosedCaptions})) // better than another language, or none
            usual.Add(aid);
        if (!track)
            track = FirstInLanguage(usual, Languages(language, fallbackLanguages));
    } else if (currentAudio) {
        // Reached with captions off, or on but without a language. Forced subtitles follow the
        // sound that plays, not the language set for subtitles.
        track = FirstInLanguage(ofType({Forced}), {currentAudio->Language});
    }
    return track ? track : TimedTextTrack::Off();
}

bool MediaTrackSelectionProvider::IsPreferredClosedCaptionTrack(
    const Ref<TimedTextTrack>& track, const Ref<IUserSettings>& settings
) {
    if (!track || !settings || !settings->AreCaptionsEnabled())
        return false;
    return IsBlank(track->Language) || // captions inside the picture, of which nobody knows more
        settings->TimedTextLanguage().compare(track->Language, Qt::CaseInsensitive) == 0;
}

// ---- What the user chooses

bool MediaTrackSelectionProvider::UpdateUserAudioSettings(
    const Ref<IUserSettings>& settings, const Ref<AudioTrack>& oldTrack, const Ref<AudioTrack>& newTrack
) {
    const auto user = Expect<Preferences>(settings, __func__);
    const auto before = Expect<IAugmentedAudioTrack>(oldTrack, __func__);
    const auto chosen = Expect<IAugmentedAudioTrack>(newTrack, __func__);
    if (!user || !before || !chosen)
        return true;
    user->SetAudioLanguage(newTrack->Language);
    user->SetPreferDescriptiveAudio(chosen->TrackType == AudioTrackType::DescriptiveAudio);
    AudioUserSettingsUpdated.Raise({settings});
    // The result is false only if the device supports Atmos and the choice moves between a track
    // with Atmos and one without. Going from one stereo track to another gives true.
    return !capabilities_->IsDolbyAtmosSupported() || before->IsAtmosSupported == chosen->IsAtmosSupported;
}

void MediaTrackSelectionProvider::UpdateUserTimedTextSettings(
    const Ref<IUserSettings>& settings, const Ref<TimedTextTrack>& track, Mode mode
) {
    const auto user = Expect<Preferences>(settings, __func__);
    if (!user || mode == Mode::None)
        return;
    // Switching off leaves the stored language and SDH preference as they are, so they still apply
    // when captions are switched on again. In closed caption mode only the switch itself is
    // stored.
    const bool isOn = track && track != TimedTextTrack::Off();
    user->SetAreCaptionsEnabled(isOn);
    if (isOn && mode == Mode::Subtitles) {
        user->SetTimedTextLanguage(track->Language);
        const auto chosen = Expect<AugmentedTimedTextTrack>(track, __func__);
        if (!chosen)
            return;
        user->SetPreferSdh(chosen->TrackType == TimedTextTrackType::Sdh);
    }
    TimedTextUserSettingsUpdated.Raise({settings, mode});
}

} // namespace Pryx::Logic
