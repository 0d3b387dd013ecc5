#pragma once
// ProfileTrackPreferences: the languages that the user chooses in the player belong to the profile, and
// follow it to other devices. What is chosen in a live programme says little about films, and is mostly not
// kept.

#include "Pryx/Logic/Content/Model/KavoAsset.h"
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

    void Apply(const Profile& profile); // to the player's settings, before a playback

    Task<> StoreAudioAsync(Ref<KavoMedia> playing);
    Task<> StoreTimedTextAsync(Ref<KavoMedia> playing);

private:
    Ref<IProfileService> profiles_;
    Ref<UserMediaPreferencesStorageService> preferences_;
};

} // namespace Pryx::Logic
