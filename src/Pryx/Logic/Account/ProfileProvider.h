#pragma once
// ProfileProvider: profiles by the REST side of the service, which knows neither ratings nor co-viewing.

#include "Kest/Sdk/SdkSession.h"
#include "Profile.h"

namespace Pryx::Logic {

class ProfileProvider {
public:
    explicit ProfileProvider(Ref<Kest::Sdk::UserProfile::IUserProfileApi> api) : api_(std::move(api)) {}

    Task<Ref<Profile>> CreateProfileAsync(const Profile& profile, CancellationToken cancellation) const;
    Task<Ref<Profile>> GetProfileAsync(const QString& profileId, CancellationToken cancellation) const;
    Task<List<Ref<Profile>>> GetProfilesAsync(CancellationToken cancellation) const;
    Task<Ref<Profile>> GetActiveProfileAsync(CancellationToken cancellation
    ) const; // absent when there is none
    Task<> SetActiveProfileAsync(const Profile& profile, QString entryPin, CancellationToken cancellation)
        const;
    Task<> UpdateProfileAsync(const Profile& profile, CancellationToken cancellation) const;
    Task<> DeleteProfileAsync(const Profile& profile, CancellationToken cancellation) const;

private:
    Ref<Kest::Sdk::UserProfile::IUserProfileApi> api_;
};

} // namespace Pryx::Logic
