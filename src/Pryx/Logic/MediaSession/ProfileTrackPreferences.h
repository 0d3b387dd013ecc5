#pragma once
// ProfileTrackPreferences: the languages that the user chooses in the player belong to the profile, and
// follow it to other devices. What is chosen in a live programme says little about films, and is mostly not
// kept.

#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "UserMediaPreferencesStorageService.h"

namespace Pryx::Logic {

class IProfileService;
struct Profile;

class ProfileTrackPreferences : public Object {
public:
    ProfileTrackPreferences(
        Ref<IProfileService> profiles, Ref<UserMediaPreferencesStorageService> preferences
    )
        : profiles_(std::move(profiles)),
          preferences_(std::move(preferences)) {}

    // To the player's settings, before a playback. The sound is that of the profile unless another is wanted.
    void Apply(const Profile& profile, const Ref<SoundChoice>& sound);
    Ref<SoundChoice> Sound() const; // that is wanted now, whether or not it has been heard

    Task<> StoreAudioAsync(Ref<KavoMedia> playing);
    Task<> StoreTimedTextAsync(Ref<KavoMedia> playing);

private:
    Ref<IProfileService> profiles_;
    Ref<UserMediaPreferencesStorageService> preferences_;
};

} // namespace Pryx::Logic
