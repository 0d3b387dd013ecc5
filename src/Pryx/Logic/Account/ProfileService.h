#pragma once
// IProfileService: the viewers of the signed-in account, and who of them is watching.
//     const auto profile = co_await profiles->GetActiveProfileAsync(cancellation);

#include "ActionGrants.h"
#include "Audience.h"
#include "ContentViewer.h"
#include "Kest/Sdk/SdkSession.h"
#include "Profile.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

namespace Pryx::Logic {

// A change of the profile ends when its listeners have followed: each of them may defer that.
struct ProfileChange : Deferrable {
    Ref<Logic::Profile> Profile; // absent when nobody is watching any more
    bool HasEntered = false;     // it was chosen, with its PIN if it has one
};

class IProfileService : public IContentViewer {
public:
    Event<ProfileChange> ActiveProfileChanged;
    Event<ProfileChange> ProfileUpdated; // its settings, active or not

    // The active profile is kept for a few minutes. Callers get profiles of their own to change: an edit
    // counts once the service has accepted it. Absent when there is none; ActiveProfileNotFoundException when
    // the service does not know the active one any more.
    virtual Task<Ref<Profile>> GetActiveProfileAsync(CancellationToken cancellation) = 0;
    virtual Task<List<Ref<Profile>>> GetProfilesAsync(CancellationToken cancellation) = 0;
    virtual void ReadProfilesAhead() {} // for a caller who asks for them soon

    // All texts take the language of the profile. Without the right PIN nothing changes. The token does
    // not cancel the switch: when the page that asked has gone before the answer, the profile is active, but
    // nobody has entered it.
    virtual Task<> SetActiveProfileAsync(Ref<Profile> profile, QString entryPin, CancellationToken asker) = 0;
    virtual Task<> ClearActiveProfileAsync(CancellationToken cancellation) = 0; // here, not at the service

    virtual Task<> UpdateProfileAsync(Ref<Profile> profile, CancellationToken cancellation) = 0;
    // A profile is sent with all its settings, and only what is not sent stays as it is at the service. So
    // this starts from what is stored there now, one change at a time.
    virtual Task<> ChangeActiveProfileAsync(std::function<void(Profile&)> change) = 0;
    virtual Task<> UpdateImaxPreferenceAsync(bool preferImax, CancellationToken cancellation) = 0;
    virtual Task<List<Ref<Profile>>> DeleteProfileAsync(
        Ref<Profile> profile, CancellationToken cancellation
    ) = 0; // gives the remaining profiles
    virtual Task<> OnboardActiveProfileToLumraAsync(CancellationToken cancellation) = 0;
    virtual Task<> OnboardNewProfileToLumraAsync(Ref<Profile> profile) = 0; // while it has no PIN

    // These need an action grant for their reason, creating only where it is protected; they fail with
    // ActionGrantRejectedException before anything is sent when there is none.
    virtual Task<bool> CheckIsProfileCreationProtectedAsync(CancellationToken cancellation) = 0;
    virtual Task<Ref<Profile>> CreateProfileAsync(Ref<Profile> profile, CancellationToken cancellation) = 0;
    virtual Task<> UpdateProfilePinAsync(
        QString profileId, QString newPin, CancellationToken cancellation
    ) = 0;
    virtual Task<> UpdateProfileMaturityRatingAsync(
        Ref<Profile> profile, QString ratingSystem, QString maturityRating, CancellationToken cancellation
    ) = 0;
    virtual Task<bool> EnableProfileAge21VerifiedAsync(CancellationToken cancellation
    ) = 0; // of the active one

    // The same with a proof that the caller brings.
    virtual Task<Ref<Profile>> CreateProfileAsync(
        Ref<Profile> profile, QString actionGrant, CancellationToken cancellation
    ) = 0;
    virtual Task<> UpdateProfilePinAsync(
        QString profileId, QString email, QString password, QString newPin, CancellationToken cancellation
    ) = 0;
    virtual Task<> UpdateProfilePinWithActionGrantAsync(
        QString profileId, QString actionGrant, QString newPin, CancellationToken cancellation
    ) = 0;
    virtual Task<> UpdateProfileMaturityRatingWithActionGrantAsync(
        Ref<Profile> profile,
        QString actionGrant,
        QString ratingSystem,
        QString maturityRating,
        CancellationToken cancellation
    ) = 0;
    virtual Task<bool> EnableProfileAge21VerifiedWithActionGrantAsync(
        QString actionGrant, CancellationToken cancellation
    ) = 0;

    // All profiles that the service has named since the list was cleared.
    virtual List<Ref<Profile>> ProfilesForAnalytics() const = 0;
    virtual void ClearAnalyticsData() = 0;

    // As last read, without a request. To be read only.
    virtual Ref<Profile> ActiveProfile() const = 0;

    bool IsActive(const Profile& profile) const {
        return ActiveProfile() && ActiveProfile()->Id == profile.Id;
    }
    bool IsInKidsMode() const override { return OfActive(&Profile::IsKidsModeEnabled); }
    bool IsBackgroundVideoEnabled() const override { return OfActive(&Profile::IsBackgroundVideoEnabled); }
    bool IsLiveAndUnratedContentEnabled() const override {
        return OfActive(&Profile::IsLiveAndUnratedContentEnabled);
    }
    bool IsTandroEnabled() const { return OfActive(&Profile::IsTandroEnabled); }
    bool PreferImaxVersion() const { return OfActive(&Profile::PreferImaxEnhancedVersion); }
    Ref<Logic::MaturityRating> MaturityRating() const { return OfActive(&Profile::MaturityRating); }

private:
    template <class Setting>
    Setting OfActive(Setting Profile::* setting) const {
        const Ref<Profile> active = ActiveProfile();
        return active ? active.Get()->*setting : Setting{}; // nobody is watching
    }
};

class ProfileService : public Object, public IProfileService {
    using Account = Kest::Sdk::Orchestration::Models::Account;
    using NoInput = Kest::Sdk::Orchestration::Requests::NoInput;

public:
    ProfileService(
        Ref<Kest::Sdk::SdkSession> session,
        Ref<ILocalizationService> localizationService,
        Ref<ActionGrants> actionGrants,
        Ref<Config::ProfileConfiguration> configuration,
        Ref<Core::Messenger> messenger
    );

    Task<Ref<Session>> GetSessionAsync(CancellationToken cancellation) override;
    Task<Ref<Profile>> GetActiveProfileAsync(CancellationToken cancellation) override;
    Task<List<Ref<Profile>>> GetProfilesAsync(CancellationToken cancellation) override;
    void ReadProfilesAhead() override;
    Task<> SetActiveProfileAsync(Ref<Profile> profile, QString entryPin, CancellationToken asker) override;
    Task<> ClearActiveProfileAsync(CancellationToken cancellation) override;
    Task<> UpdateProfileAsync(Ref<Profile> profile, CancellationToken cancellation) override;
    Task<> ChangeActiveProfileAsync(std::function<void(Profile&)> change) override;
    Task<> UpdateImaxPreferenceAsync(bool preferImax, CancellationToken cancellation) override;
    Task<List<Ref<Profile>>> DeleteProfileAsync(Ref<Profile> profile, CancellationToken cancellation)
        override;
    Task<> OnboardActiveProfileToLumraAsync(CancellationToken cancellation) override;
    Task<> OnboardNewProfileToLumraAsync(Ref<Profile> profile) override;
    Task<bool> CheckIsProfileCreationProtectedAsync(CancellationToken cancellation) override;
    Task<Ref<Profile>> CreateProfileAsync(Ref<Profile> profile, CancellationToken cancellation) override;
    Task<> UpdateProfilePinAsync(QString profileId, QString newPin, CancellationToken cancellation) override;
    Task<> UpdateProfileMaturityRatingAsync(
        Ref<Profile> profile, QString ratingSystem, QString maturityRating, CancellationToken cancellation
    ) override;
    Task<bool> EnableProfileAge21VerifiedAsync(CancellationToken cancellation) override;
    Task<Ref<Profile>> CreateProfileAsync(
        Ref<Profile> profile, QString actionGrant, CancellationToken cancellation
    ) override;
    Task<> UpdateProfilePinAsync(
        QString profileId, QString email, QString password, QString newPin, CancellationToken cancellation
    ) override;
    Task<> UpdateProfilePinWithActionGrantAsync(
        QString profileId, QString actionGrant, QString newPin, CancellationToken cancellation
    ) override;
    Task<> UpdateProfileMaturityRatingWithActionGrantAsync(
        Ref<Profile> profile,
        QString actionGrant,
        QString ratingSystem,
        QString maturityRating,
        CancellationToken cancellation
    ) override;
    Task<bool> EnableProfileAge21VerifiedWithActionGrantAsync(
        QString actionGrant, CancellationToken cancellation
    ) override;
    List<Ref<Profile>> ProfilesForAnalytics() const override { return known_; }
    void ClearAnalyticsData() override { known_.Clear(); }
    Ref<Profile> ActiveProfile() const override { return active_; }

private:
    Task<> SwitchAsync(QString profileId, QString entryPin = {});
    Task<Ref<Profile>> ReadActiveProfileAsync(CancellationToken cancellation);
    Task<Ref<Account>> ReadAsync(
        Kest::Sdk::Orchestration::Request<NoInput, Account> request, CancellationToken cancellation
    );
    List<Ref<Profile>> ReadList(const Ref<Account>& account);
    // Then tell of it. Of another viewer, or none: TellOfViewerAsync. Of the same one, as the service has
    // just given it: FollowAudience; as it was stored from here: TellCachesOfAudience, then ProfileUpdated.
    void SetActive(Ref<Profile> remembered);
    bool TellCachesOfAudience(); // false when it is the one that they know
    void FollowAudience();
    Task<> TellOfViewerAsync(ProfileChange change);
    Ref<Profile> Remember(const Profile& profile); // gives the copy that it keeps
    Ref<Profile> ReadCreated(const Ref<Kest::Sdk::Orchestration::Models::CreateProfileResult>& created);
    void TakePinUpdate(
        const QString& profileId, const Ref<Kest::Sdk::Orchestration::Models::UpdateProfilePinResult>& updated
    );
    void Expire(); // the next call asks the service again
    QString GetActionGrant(AuthenticateReason reason) const;

    Ref<Kest::Sdk::SdkSession> session_;
    Ref<ILocalizationService> localizationService_;
    Ref<ActionGrants> actionGrants_;
    Ref<Config::ProfileConfiguration> configuration_;
    Ref<Core::Messenger> messenger_;

    Ref<Profile> active_;
    std::optional<Audience> audience_; // as the caches know it; absent until a profile has been read
    List<Ref<Profile>> known_;
    std::optional<DateTime> readAt_; // absent when it must be read again
    std::optional<DateTime> listedAt_;
    int changes_ = 0; // an answer from before the last one is out of date
    SharedRun<Ref<Profile>> reading_;
    AsyncLock changing_;
    std::optional<Task<Ref<Account>>> ahead_;
    DateTime aheadSince_;
};

} // namespace Pryx::Logic
