/*
 * Carries track choices between the profile and the player's settings. Apply writes the profile's
 * choices to the settings before a playback; the two Store methods read the settings back and
 * change the active profile. How much goes back depends on the kind of title that is playing.
 */
#include "ProfileTrackPreferences.h"

#include "Pryx/Logic/Account/ProfileService.h"

namespace Pryx::Logic {

void ProfileTrackPreferences::Apply(const Profile& profile, const Ref<SoundChoice>& sound) {
    // A given sound replaces both language and description, so the two are never mixed from
    // different sources.
    preferences_->SetAudioLanguage(sound ? sound->Language : profile.PlaybackLanguage);
    preferences_->SetPreferDescriptiveAudio(sound ? sound->IsDescribed : profile.PreferAudioDescription);
    preferences_->SetAreCaptionsEnabled(profile.SubtitlesEnabled);
    preferences_->SetTimedTextLanguage(profile.SubtitleLanguage);
    preferences_->SetPreferSdh(profile.PreferSdh);
}

Ref<SoundChoice> ProfileTrackPreferences::Sound() const {
    const auto sound = New<SoundChoice>();
    sound->Language = preferences_->AudioLanguage();
    sound->IsDescribed = preferences_->PreferDescriptiveAudio();
    return sound;
}

Task<> ProfileTrackPreferences::StoreAudioAsync(Ref<KavoMedia> playing) {
    if (MemberOf(playing->MediaMetadata, &MediaMetadata::ProductType) == MediaProductType::Live)
        co_return;
    // Read before the profile is changed, so that the lambda carries copies and a later change of
    // the settings cannot slip in.
    const QString language = preferences_->AudioLanguage();
    const bool isDescribed = preferences_->PreferDescriptiveAudio();
    co_await profiles_->ChangeActiveProfileAsync([=](Profile& profile) {
        profile.PlaybackLanguage = language;
        profile.PreferAudioDescription = isDescribed;
    });
}

Task<> ProfileTrackPreferences::StoreTimedTextAsync(Ref<KavoMedia> playing) {
    const auto type = MemberOf(playing->MediaMetadata, &MediaMetadata::ProductType);
    if (type == MediaProductType::Unknown)
        co_return Alert("Unexpected MediaProductType.Unknown. Unable to persist timed text preferences");
    // A film stores its language and SDH along with the switch. A live programme or a replay
    // stores just whether subtitles are on, and the profile keeps its former language.
    const bool keepsLanguage = type == MediaProductType::Vod && !playing->IsReplay();
    const bool isOn = preferences_->AreCaptionsEnabled();
    const QString language = preferences_->TimedTextLanguage();
    const bool isSdh = preferences_->PreferSdh();
    co_await profiles_->ChangeActiveProfileAsync([=](Profile& profile) {
        profile.SubtitlesEnabled = isOn;
        if (keepsLanguage) {
            profile.SubtitleLanguage = language;
            profile.PreferSdh = isSdh;
        }
    });
}

} // namespace Pryx::Logic
