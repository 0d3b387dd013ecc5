#pragma once
// IProfileService: the viewers of the signed-in account, and who of them is watching.
//     const auto profile = co_await profiles->GetActiveProfileAsync(cancellation);

#include "Kest/Sdk/Orchestration/Models/Profile.h"
#include "Kest/Sdk/SdkSession.h"

namespace Pryx::Logic {

using Kest::Sdk::Orchestration::Models::MaturityRating;

class Profile : public Object {
public:
    Profile() = default;
    explicit Profile(const Kest::Sdk::Orchestration::Models::Profile& profile);

    QString Id;
    QString Name;
    QString AvatarId;
    QString ApplicationLanguage;
    bool IsKidsModeEnabled = false;
    bool IsBackgroundVideoEnabled = false;
    bool IsPinProtected = false;
    bool IsKidProofExitEnabled = false; // leaving it takes a code
    bool IsLiveAndUnratedContentEnabled = true;
    Ref<Logic::MaturityRating> MaturityRating;
};

// Whoever changes the profile waits for what depends on it.
struct ProfileChange : Deferrable {
    Ref<Logic::Profile> Profile; // absent when nobody is signed in any more
};

class IProfileService {
public:
    virtual ~IProfileService() = default;

    Event<ProfileChange> ActiveProfileChanged;
    Event<ProfileChange> ProfileUpdated; // its settings, active or not

    // Absent when there is none. It fails with ActiveProfileNotFoundException when the service knows the
    // active one no longer.
    virtual Task<Ref<Profile>> GetActiveProfileAsync(CancellationToken cancellation) = 0;
    virtual Task<List<Ref<Profile>>> GetProfilesAsync(CancellationToken cancellation) = 0;
    virtual Task<> OnboardActiveProfileToLumraAsync(CancellationToken cancellation) = 0;

    // The last one read, without a request.
    virtual Ref<Profile> ActiveProfile() const = 0;

    bool IsInKidsMode() const { return ActiveProfile() && ActiveProfile()->IsKidsModeEnabled; }
    bool IsBackgroundVideoEnabled() const {
        return ActiveProfile() && ActiveProfile()->IsBackgroundVideoEnabled;
    }
    bool IsLiveAndUnratedContentEnabled() const {
        return ActiveProfile() && ActiveProfile()->IsLiveAndUnratedContentEnabled;
    }
    Ref<Logic::MaturityRating> MaturityRating() const {
        return ActiveProfile() ? ActiveProfile()->MaturityRating : nullptr;
    }
};

// Follows the session: whatever changes its profile is told here.
class ProfileService : public Object, public IProfileService {
public:
    explicit ProfileService(Ref<Kest::Sdk::SdkSession> session);

    Task<Ref<Profile>> GetActiveProfileAsync(CancellationToken cancellation) override;
    Task<List<Ref<Profile>>> GetProfilesAsync(CancellationToken cancellation) override;
    Task<> OnboardActiveProfileToLumraAsync(CancellationToken cancellation) override;
    Ref<Profile> ActiveProfile() const override { return active_; }

private:
    Task<Ref<Profile>> ReadAsync(CancellationToken cancellation);
    Task<> FollowAsync(QString profileId);

    Ref<Kest::Sdk::SdkSession> session_;
    Ref<Profile> active_;
    int changes_ = 0; // an answer from before the last one is out of date
    SharedRun<Ref<Profile>> reading_;
};

} // namespace Pryx::Logic
