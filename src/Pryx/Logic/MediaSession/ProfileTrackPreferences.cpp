#include "ProfileTrackPreferences.h"

#include "Pryx/Logic/Account/ProfileService.h"

namespace Pryx::Logic {

void ProfileTrackPreferences::Apply(const Profile& profile) {
    preferences_->SetAudioLanguage(profile.PlaybackLanguage);
    preferences_->SetPreferDescriptiveAudio(profile.PreferAudioDescription);
    preferences_->SetAreCaptionsEnabled(profile.SubtitlesEnabled);
    preferences_->SetTimedTextLanguage(profile.SubtitleLanguage);
    preferences_->SetPreferSdh(profile.PreferSdh);
}

Task<> ProfileTrackPreferences::StoreAudioAsync(Ref<KavoMedia> playing) {
    if (Follow(playing->MediaMetadata, &MediaMetadata::ProductType) == MediaProductType::Live)
        co_return;
    co_await profiles_->ChangeActiveProfileAsync([this](Profile& profile) {
        profile.PlaybackLanguage = preferences_->AudioLanguage();
        profile.PreferAudioDescription = preferences_->PreferDescriptiveAudio();
    });
}

Task<> ProfileTrackPreferences::StoreTimedTextAsync(Ref<KavoMedia> playing) {
    const auto type = Follow(playing->MediaMetadata, &MediaMetadata::ProductType);
    if (type == MediaProductType::Unknown)
        co_return Alert("Unexpected MediaProductType.Unknown. Unable to persist timed text preferences");
    const bool keepsLanguage = type == MediaProductType::Vod && !playing->IsReplay();
    co_await profiles_->ChangeActiveProfileAsync([this, keepsLanguage](Profile& profile) {
        profile.SubtitlesEnabled = preferences_->AreCaptionsEnabled();
        if (keepsLanguage) {
            profile.SubtitleLanguage = preferences_->TimedTextLanguage();
            profile.PreferSdh = preferences_->PreferSdh();
        }
    });
}

} // namespace Pryx::Logic
