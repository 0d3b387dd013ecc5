/*
 * Tracks which profile of the account is watching and carries reads and changes of profiles to the
 * service. Remember keeps a copy of a profile in known_, SetActive makes such a copy the active
 * one, and caches and listeners are told after that. Expire marks earlier reads as out of date but
 * leaves active_ in place, so the synchronous getters still have an answer. Where both are needed,
 * Expire comes before SetActive, because SetActive notes the time of reading that Expire would
 * wipe out.
 */
#include "ProfileService.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Kest/Sdk/Orchestration/Requests.h"
#include "Platform/Foundation/Persist.h"
#include "ProfileProvider.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Orchestration;

namespace {
using Models::Account;
using Requests::NoInput;

// The text uses a fragment named profile without defining it; the requests here that do so set
// WholeProfiles.
const Request<NoInput, Account> ActiveProfileRequest{
    {.Name = "getActiveProfileRequest",
     .Result = "me.account",
     .WholeProfiles = true,
     .WantsAll = true, // what is missing would be stored with its default
     .Text = R"(
query {
  me {
    account { activeProfile { ...profile } }
  }
}
)"}
};

// The active profile is asked for by id alone, since ReadList finds the whole of it in the list.
const Request<NoInput, Account> ProfilesRequest{
    {.Name = "getProfilesRequest",
     .Result = "me.account",
     .WholeProfiles = true,
     .WantsAll = true,
     .Text = R"(
query {
  me {
    account { activeProfile { id } profiles { ...profile } }
  }
}
)"}
};

// SwitchAsync does not use the answer, so an id is enough; what matters there is that the query
// did not fail.
const Request<Models::SwitchProfileInput, Account> SetActiveProfileRequest{
    {.Name = "setActiveProfileRequest", .Result = "switchProfile.account", .Text = R"(
mutation switchProfile($input: SwitchProfileInput!) {
  switchProfile(switchProfile: $input) { account { activeProfile { id } } }
}
)"}
};

const Request<Models::CreateProfileInput, Models::CreateProfileResult> CreateProfileRequest{
    {.Name = "createProfileRequest", .Result = "createProfile", .WholeProfiles = true, .Text = R"(
mutation createProfile($input: CreateProfileInput!) {
  createProfile(createProfile: $input) { profile { ...profile } }
}
)"}
};

const Request<Models::CreateProfileWithActionGrantInput, Models::CreateProfileResult>
    CreateProfileWithActionGrantRequest{
        {.Name = "createProfileWithActionGrantRequest",
         .Result = "createProfileWithActionGrant",
         .WholeProfiles = true,
         .Text = R"(
mutation createProfileWithActionGrant($input: CreateProfileWithActionGrantInput!) {
  createProfileWithActionGrant(createProfile: $input) { profile { ...profile } }
}
)"}
    };

// The answer has the same shape as that of ProfilesRequest, so that ReadList can take both.
const Request<Models::DeleteProfileInput, Account> DeleteProfileRequest{
    {.Name = "deleteProfileRequest", .Result = "deleteProfile.account", .WholeProfiles = true, .Text = R"(
mutation deleteProfile($input: DeleteProfileInput!) {
  deleteProfile(deleteProfile: $input) {
    account { activeProfile { id } profiles { ...profile } }
  }
}
)"}
};

// The whole profile comes back, which lets UpdateImaxPreferenceAsync adopt it without a second
// read.
const Request<Models::UpdateProfileImaxEnhancedVersionInput, Models::UpdateProfileImaxEnhancedVersionResult>
    UpdateProfileImaxPreferenceRequest{
        {.Name = "updateProfileImaxPreferenceRequest",
         .Result = "updateProfileImaxEnhancedVersion",
         .WholeProfiles = true,
         .Text = R"(
mutation updateProfileImaxEnhancedVersion($input: UpdateProfileImaxEnhancedVersionInput!) {
  updateProfileImaxEnhancedVersion(updateProfileImaxEnhancedVersion: $input) {
    accepted
    profile { ...profile }
  }
}
)"}
    };

Ref<Models::CreateProfileFieldInput> InputOf(const Profile& profile) {
    const auto input = New<Models::CreateProfileFieldInput>();
    input->ProfileName = profile.Name;
    input->Attributes = FromJson<Models::ProfileAttributesInput>(AttributesOf(profile));
    // This has to follow the conversion, which replaces Attributes as a whole, and it counts on
    // the conversion having filled PlaybackSettings.
    input->Attributes->PlaybackSettings->PreviewVideoOnHome = profile.IsBackgroundVideoEnabled;
    return input;
}
} // namespace

ProfileService::ProfileService(
    Ref<Kest::Sdk::SdkSession> session,
    Ref<ILocalizationService> localizationService,
    Ref<ActionGrants> actionGrants,
    Ref<Config::ProfileConfiguration> configuration,
    Ref<Core::Messenger> messenger
)
    : session_(std::move(session)),
      localizationService_(std::move(localizationService)),
      actionGrants_(std::move(actionGrants)),
      configuration_(std::move(configuration)),
      messenger_(std::move(messenger)) {
    // The members are checked, not the parameters, which have been moved from by now.
    Require(
        "session, localizationService, actionGrants, configuration, messenger",
        session_,
        localizationService_,
        actionGrants_,
        configuration_,
        messenger_
    );
}

Task<Ref<Models::Session>> ProfileService::GetSessionAsync(CancellationToken cancellation) {
    return session_->GetSessionAsync(std::move(cancellation));
}

// ---- Reading

void ProfileService::SetActive(Ref<Profile> remembered) {
    active_ = std::move(remembered);
    // Having no profile is not kept as an answer: without a time of reading, GetActiveProfileAsync
    // asks the service again.
    readAt_ = active_ ? std::optional(Clock::Now()) : std::nullopt;
    // The first profile sets what later ones are compared with; otherwise the first read would be
    // announced as a change. Audience::Of looks at this object, so active_ must be set before.
    if (active_ && !audience_)
        audience_ = Audience::Of(*this);
}

// The copy separates what is kept from what the caller may go on editing. A profile with the same
// id is replaced at its place in known_, so there is one entry for each id. active_ may still hold
// the replaced object until SetActive is called.
Ref<Profile> ProfileService::Remember(const Profile& profile) {
    const auto kept = New<Profile>(profile);
    const auto same = std::ranges::find(known_, profile.Id, [](const auto& each) { return each->Id; });
    if (same == known_.end())
        known_.Add(kept);
    else
        *same = kept;
    return kept;
}

// To be called once the service has taken a change. The shared read and the list read ahead may
// have begun before it, so both are given up.
void ProfileService::Expire() {
    readAt_.reset();
    reading_.Drop();
    ahead_.reset();
    // Queries under way in ReadAsync notice this and ask again.
    ++changes_;
}

Task<Ref<Profile>> ProfileService::GetActiveProfileAsync(CancellationToken cancellation) {
    // The time is tested for presence before it is used. It is set only together with an active
    // profile, so a kept answer is not null.
    const bool isKept = configuration_->ActiveProfileCachingEnabled && readAt_ &&
        Clock::IsWithin(configuration_->ActiveProfileCacheTTL, *readAt_);
    // The shared run hands its own token to the read, not that of the caller who happened to start
    // it.
    const Ref<Profile> active =
        isKept ? active_ : co_await reading_.Join(cancellation, [this](CancellationToken token) {
            return ReadActiveProfileAsync(token);
        });
    // A copy, so that an edit the service has not accepted does not show up in active_.
    co_return active ? New<Profile>(*active) : nullptr;
}

Task<Ref<Profile>> ProfileService::ReadActiveProfileAsync(CancellationToken cancellation) {
    // Settle holds a failure back, so that a missing profile can be turned into this layer's own
    // exception. Other failures come out at the await of read.Work below.
    const auto read = co_await Settle(ReadAsync(ActiveProfileRequest, cancellation));
    if (read.Failed<Kest::Sdk::UserProfile::UserProfileNotFoundException>())
        throw ActiveProfileNotFoundException(read.Failure);
    const Ref<Account> account = co_await read.Work;
    const bool hasProfile = account && account->ActiveProfile;
    // With no active_ to lose, the same answer is no error: the result is null.
    if (active_ && !hasProfile) // deleted on another device: its limits stay until another one is entered
        throw ActiveProfileNotFoundException();
    SetActive(hasProfile ? Remember(*ReadProfile(*account->ActiveProfile)) : nullptr);
    FollowAudience();
    co_return active_;
}

// What has changed meanwhile is read again.
Task<Ref<Account>> ProfileService::ReadAsync(
    Request<NoInput, Account> request, CancellationToken cancellation
) {
    // An answer counts only if no Expire came while it was on its way. If changes_ was 4 when the
    // query left and is 5 when it returns, the answer may show the old state, and the query is
    // sent again. A failure or a cancellation leaves the loop.
    for (;;) {
        const int changes = changes_;
        const auto account = co_await session_->Orchestration->QueryAsync(request, cancellation);
        if (changes == changes_)
            co_return account;
    }
}

List<Ref<Profile>> ProfileService::ReadList(const Ref<Account>& account) {
    auto profiles = List<Ref<Profile>>::Empty();
    // known_ is rebuilt from the answer, so profiles that are no longer listed drop out. Without
    // an account it stays empty, and so does the result.
    known_.Clear();
    listedAt_ = Clock::Now();
    // Cleared first, because SetActive sets it again only if the answer names an active profile
    // from the list.
    readAt_.reset();
    if (account)
        for (const auto& given : account->Profiles) {
            // The caller's list and known_ hold separate objects, so editing a listed profile does
            // not touch the active one.
            const Ref<Profile> profile = profiles.Add(ReadProfile(*given));
            const Ref<Profile> kept = Remember(*profile);
            if (account->ActiveProfile && account->ActiveProfile->Id == profile->Id)
                SetActive(kept); // an answer without an active profile leaves the one that is known
        }
    // After the loop, when active_ is final, so that one answer causes at most one announcement.
    FollowAudience();
    return profiles;
}

void ProfileService::ReadProfilesAhead() {
    // Started but not awaited, and without a token, as no caller is waiting yet. A failure stays
    // in the task, where GetProfilesAsync finds it.
    ahead_ = ReadAsync(ProfilesRequest, {});
    aheadSince_ = Clock::Now();
    (void)Settle(*ahead_);
}

Task<List<Ref<Profile>>> ProfileService::GetProfilesAsync(CancellationToken cancellation) {
    // The exchange makes sure that a list read ahead is used once at most, even if it is too old.
    // One started 40 seconds ago is awaited and used, one started 70 seconds ago is dropped. If it
    // failed, or the wait was cancelled, the ordinary read below takes over.
    if (const auto ahead = std::exchange(ahead_, {}); ahead && Clock::IsWithin(1min, aheadSince_))
        if (const auto read = co_await Settle(Wait(*ahead, cancellation)); !read.Failure)
            co_return ReadList(co_await read.Work);
    // A callable instead of a running task, so that each call by Persist sends a new query.
    const auto read = [=, this] { return ReadAsync(ProfilesRequest, cancellation); };
    co_return ReadList(co_await Persist(5s, read, cancellation)); // nobody gets in without them
}

// ---- Who is watching

bool ProfileService::TellCachesOfAudience() {
    const Audience now = Audience::Of(*this);
    // Stores the new audience and compares the old one in one step. An absent audience_ differs
    // from any other, so the caches are told then too. As the new value is in place before the
    // message goes out, a handler that leads back here finds nothing to tell.
    if (std::exchange(audience_, now) == now)
        return false;
    messenger_->Send(AudienceChanged{});
    return true;
}

// After the service has answered: a parent may have changed the profile on another device.
void ProfileService::FollowAudience() {
    // The caches hear of it before the listeners do. The event is detached, so a read does not
    // wait for listeners or fail because of them.
    if (active_ && TellCachesOfAudience())
        Detach(ProfileUpdated.RaiseAndWait({{}, active_}), "Unable to tell of a changed profile");
}

Task<> ProfileService::TellOfViewerAsync(ProfileChange change) {
    // Sent without comparing, unlike in TellCachesOfAudience: another viewer may have the same
    // audience and is still a change. Storing it keeps a later FollowAudience from telling the
    // same again.
    audience_ = Audience::Of(*this);
    messenger_->Send(AudienceChanged{});
    return ActiveProfileChanged.RaiseAndWait(std::move(change));
}

// Never cancelled: the service could have switched without our knowing.
Task<> ProfileService::SwitchAsync(QString profileId, QString entryPin) {
    const auto input = New<Models::SwitchProfileInput>();
    input->ProfileId = profileId;
    input->EntryPin = entryPin;
    co_await session_->Orchestration->QueryAsync(SetActiveProfileRequest, input, CancellationToken());
    // Reached only if the query succeeded, so a wrong PIN leaves the local state as it was.
    // active_ is still the former profile here; the caller has to set the new one.
    Expire();
}

Task<> ProfileService::SetActiveProfileAsync(
    Ref<Profile> profile, QString entryPin, CancellationToken asker
) {
    REQUIRE(profile);
    // Null means that no PIN was given. An empty string that is not null counts as a PIN.
    const bool isOpen = entryPin.isNull();
    const auto speakItsLanguage = [&] {
        return localizationService_->SetPreferredUiLanguageAndResourcesAsync(
            profile->ApplicationLanguage, {}
        );
    };
    // Without a PIN the texts come first, and a failure there stops the switch. With one they wait
    // until the service has let the viewer in; by then the switch cannot be undone by a failure,
    // so it is only reported.
    if (isOpen) // a PIN may be wrong
        co_await speakItsLanguage();
    co_await SwitchAsync(profile->Id, entryPin);
    const Ref<Profile> entered = Remember(*profile);
    SetActive(entered);
    // Replaces the time that SetActive has just set, since the profile is as old as the list it
    // came from. With a list read at 10:00 and a profile chosen at 12:00, a caching time of five
    // minutes is long over, and the next GetActiveProfileAsync asks the service. Without any list
    // the time is absent, with the same effect.
    readAt_ = listedAt_; // the list may have been on the screen for hours
    if (!isOpen) {
        entered->IsPinProtected = true; // the profile may have been read before it had a PIN
        co_await Try(speakItsLanguage(), "Unable to use the language of the profile");
    }
    // Listeners are told even if the asker has gone, because the profile is active at the service;
    // HasEntered is false then.
    co_await TellOfViewerAsync({{}, entered, !asker.stop_requested()});
}

Task<> ProfileService::ClearActiveProfileAsync(CancellationToken cancellation) {
    Expire();
    SetActive(nullptr);
    // Started here and awaited last, so a failure to reset the texts comes out after the listeners
    // have been told that nobody is watching.
    const auto reset = localizationService_->ResetPreferredUiLanguageAndResourcesAsync(cancellation);
    co_await TellOfViewerAsync({}); // not after the texts: a profile may be active by then
    co_await reset;
}

// ---- Settings

Task<> ProfileService::UpdateProfileAsync(Ref<Profile> profile, CancellationToken cancellation) {
    REQUIRE(profile);
    // If this fails, nothing has changed here yet.
    co_await ProfileProvider(session_->UserProfileApi).UpdateProfileAsync(*profile, cancellation);
    const Ref<Profile> stored = Remember(*profile);
    if (IsActive(*stored)) {
        Expire();
        SetActive(stored);
        const QString& language = stored->ApplicationLanguage;
        // The service has already stored the settings, so trouble with the language must not make
        // the update look failed.
        co_await Try(
            localizationService_->SetPreferredUiLanguageAndResourcesAsync(language, cancellation),
            "Unable to use the language of the profile"
        );
    }
    // Also called for a profile that is not active; the audience is then usually unchanged, and no
    // message goes out.
    TellCachesOfAudience();
    co_await ProfileUpdated.RaiseAndWait({{}, stored});
}

Task<> ProfileService::ChangeActiveProfileAsync(std::function<void(Profile&)> change) {
    // Noted before waiting for the turn, so that a switch made during the wait is noticed below.
    const Ref<Profile> viewer = active_;
    // Held to the end of the method, listeners of ProfileUpdated included. If two callers each
    // change one setting, the second reads what the first has stored; without turns it would send
    // back the old value of the first setting.
    const auto turn = co_await changing_.Enter();
    // Forces a read from the service, where the settings may be newer than the kept ones.
    Expire();
    const Ref<Profile> profile = co_await GetActiveProfileAsync({});
    if (!profile || (viewer && viewer->Id != profile->Id)) // another profile has become active meanwhile
        co_return;
    // Works on a copy, so if the change throws, active_ stays as it was and nothing is sent.
    change(*profile);
    co_await UpdateProfileAsync(profile, {});
}

Task<> ProfileService::UpdateImaxPreferenceAsync(bool preferImax, CancellationToken cancellation) {
    // No profile id is sent: the preference is that of the profile active at the service.
    const auto input = New<Models::UpdateProfileImaxEnhancedVersionInput>();
    input->ImaxEnhancedVersion = preferImax;
    const auto answer =
        co_await session_->Orchestration->QueryAsync(UpdateProfileImaxPreferenceRequest, input, cancellation);
    Expire();
    if (answer && answer->Profile && answer->Profile->Attributes) // else it is read again
        SetActive(Remember(*ReadProfile(*answer->Profile)));
    FollowAudience();
}

Task<> ProfileService::OnboardActiveProfileToLumraAsync(CancellationToken cancellation) {
    const auto answer =
        co_await session_->Orchestration->QueryAsync(Requests::OnboardProfileToLumraRequest, cancellation);
    // A missing answer counts as a refusal.
    if (!answer || !answer->Accepted)
        throw LumraOnboardingFailedException("Onboarding the active profile to Lumra was not accepted.");
    Expire();
}

// The service onboards only the active profile, so a new one is active for a moment. The user does not enter
// it: their own profile becomes active again, unless that takes its PIN. Then the user is asked who is
// watching.
Task<> ProfileService::OnboardNewProfileToLumraAsync(Ref<Profile> profile) {
    REQUIRE(profile);
    const Ref<Profile> viewer = active_;
    co_await SwitchAsync(profile->Id);
    // The failure is held back, because the way back to the viewer's own profile has to be tried
    // in either case.
    const auto onboarded = co_await Settle(OnboardActiveProfileToLumraAsync({}));
    profile->IsOnboardedToLumra = !onboarded.Failure;
    const bool hasViewer = viewer && !viewer->IsPinProtected;
    // When this succeeds, the viewer is the same as before and no listener is told. With no
    // viewer, a viewer with a PIN, or a failed switch, the new profile remains the active one at
    // the service, and the other branch follows that.
    if (hasViewer && !(co_await Settle(SwitchAsync(viewer->Id))).Failure) {
        SetActive(viewer);
    } else {
        SetActive(Remember(*profile));
        // HasEntered keeps its default of false, as nobody has chosen this profile.
        co_await TellOfViewerAsync({{}, active_});
    }
    // Throws what onboarding failed with, now that the active profile is settled.
    co_await onboarded.Work;
}

// ---- Creating and deleting

Task<bool> ProfileService::CheckIsProfileCreationProtectedAsync(CancellationToken cancellation) {
    const auto& request = Requests::CheckIsProfileCreationProtectedRequest;
    const auto isProtected = co_await session_->Orchestration->QueryAsync(request, cancellation);
    // No value counts as not protected, and CreateProfileAsync then takes the way without a grant.
    co_return isProtected.value_or(false);
}

Ref<Profile> ProfileService::ReadCreated(const Ref<Models::CreateProfileResult>& created) {
    if (!created || !created->Profile)
        throw Core::UnexpectedServiceException();
    const Ref<Profile> profile = ReadProfile(*created->Profile);
    // The new profile becomes known but not active, and the caller gets an object apart from the
    // kept one.
    Remember(*profile);
    return profile;
}

Task<Ref<Profile>> ProfileService::CreateProfileAsync(Ref<Profile> profile, CancellationToken cancellation) {
    REQUIRE(profile);
    if (co_await CheckIsProfileCreationProtectedAsync(cancellation)) {
        // Throws when there is no grant, before the creation is sent.
        const QString actionGrant = GetActionGrant(AuthenticateReason::CreateProfile);
        co_return co_await CreateProfileAsync(profile, actionGrant, cancellation);
    }
    const auto input = New<Models::CreateProfileInput>();
    input->CreateProfile = InputOf(*profile);
    co_return ReadCreated(
        co_await session_->Orchestration->QueryAsync(CreateProfileRequest, input, cancellation)
    );
}

Task<Ref<Profile>> ProfileService::CreateProfileAsync(
    Ref<Profile> profile, QString actionGrant, CancellationToken cancellation
) {
    REQUIRE(profile);
    const auto input = New<Models::CreateProfileWithActionGrantInput>();
    input->ActionGrant = actionGrant;
    input->CreateProfile = InputOf(*profile);
    co_return ReadCreated(
        co_await session_->Orchestration->QueryAsync(CreateProfileWithActionGrantRequest, input, cancellation)
    );
}

Task<List<Ref<Profile>>> ProfileService::DeleteProfileAsync(
    Ref<Profile> profile, CancellationToken cancellation
) {
    REQUIRE(profile);
    const auto input = New<Models::DeleteProfileInput>();
    input->ProfileId = profile->Id;
    const auto account =
        co_await session_->Orchestration->QueryAsync(DeleteProfileRequest, input, cancellation);
    Expire();
    // The answer carries the remaining profiles, so known_ loses the deleted one without another
    // query.
    co_return ReadList(account);
}

// ---- What takes a proof

QString ProfileService::GetActionGrant(AuthenticateReason reason) const {
    const QString grant = actionGrants_->Get({reason});
    if (grant.isNull())
        throw Kest::Sdk::Account::ActionGrantRejectedException();
    return grant;
}

void ProfileService::TakePinUpdate(
    const QString& profileId, const Ref<Models::UpdateProfilePinResult>& updated
) {
    if (!updated || !updated->Accepted)
        throw ProfileUpdateFailedException("Profile pin update not accepted");
    Expire();
    // Set on the kept object, as active_ outlives Expire and OnboardNewProfileToLumraAsync looks
    // at this flag to decide whether it can switch back.
    if (active_ && active_->Id == profileId)
        active_->IsPinProtected = true;
}

Task<> ProfileService::UpdateProfilePinAsync(
    QString profileId, QString newPin, CancellationToken cancellation
) {
    const QString actionGrant = GetActionGrant(AuthenticateReason::UpdateProfilePin);
    co_await UpdateProfilePinWithActionGrantAsync(profileId, actionGrant, newPin, cancellation);
}

Task<> ProfileService::UpdateProfilePinWithActionGrantAsync(
    QString profileId, QString actionGrant, QString newPin, CancellationToken cancellation
) {
    const auto input = New<Models::UpdateProfilePinWithActionGrantInput>();
    input->ProfileId = profileId;
    input->NewPin = newPin;
    input->ActionGrant = actionGrant;
    const auto& request = Requests::UpdateProfilePinWithActionGrantRequest;
    // The query has to finish before TakePinUpdate runs, so a failed one leaves the flag alone.
    TakePinUpdate(profileId, co_await session_->Orchestration->QueryAsync(request, input, cancellation));
}

Task<> ProfileService::UpdateProfilePinAsync(
    QString profileId, QString email, QString password, QString newPin, CancellationToken cancellation
) {
    const auto input = New<Models::UpdateProfilePinInput>();
    input->ProfileId = profileId;
    input->Email = email;
    input->Password = password;
    input->NewPin = newPin;
    const auto& request = Requests::UpdateProfilePinRequest;
    // Differs from the way with a grant in the proof alone; the answer is handled alike.
    TakePinUpdate(profileId, co_await session_->Orchestration->QueryAsync(request, input, cancellation));
}

Task<> ProfileService::UpdateProfileMaturityRatingAsync(
    Ref<Profile> profile, QString ratingSystem, QString maturityRating, CancellationToken cancellation
) {
    const QString actionGrant = GetActionGrant(AuthenticateReason::UpdateProfileMaturityRating);
    co_await UpdateProfileMaturityRatingWithActionGrantAsync(
        profile, actionGrant, ratingSystem, maturityRating, cancellation
    );
}

Task<> ProfileService::UpdateProfileMaturityRatingWithActionGrantAsync(
    Ref<Profile> profile,
    QString actionGrant,
    QString ratingSystem,
    QString maturityRating,
    CancellationToken cancellation
) {
    REQUIRE(profile);
    const auto input = New<Models::UpdateProfileMaturityRatingWithActionGrantInput>();
    input->ProfileId = profile->Id;
    input->ActionGrant = actionGrant;
    input->RatingSystem = ratingSystem;
    input->ContentMaturityRating = maturityRating;
    const auto& request = Requests::UpdateProfileMaturityRatingWithActionGrantRequest;
    const auto answer = co_await session_->Orchestration->QueryAsync(request, input, cancellation);
    if (!answer || !answer->Accepted)
        throw ProfileUpdateFailedException("Maturity rating update not accepted");
    const auto& previous = profile->MaturityRating;
    // A new object, so that others who hold the previous rating do not see it change. Copying
    // carries over MaxRatingSystemValue, which the comparison below needs.
    const auto rating = previous ? New<Logic::MaturityRating>(*previous) : New<Logic::MaturityRating>();
    rating->RatingSystem = ratingSystem;
    rating->ContentMaturityRating = maturityRating;
    // Case does not matter: "tv-ma" against a highest value of "TV-MA" gives true.
    rating->IsMaxContentMaturityRating =
        maturityRating.compare(rating->MaxRatingSystemValue, Qt::CaseInsensitive) == 0;
    // The caller's profile gets the accepted rating whether or not it is the active one.
    profile->MaturityRating = rating;
    if (!IsActive(*profile))
        co_return;
    Expire();
    // The caller's profile may be a copy, so active_ needs the rating too, before the caches
    // compare audiences.
    active_->MaturityRating = rating;
    TellCachesOfAudience();
}

Task<bool> ProfileService::EnableProfileAge21VerifiedAsync(CancellationToken cancellation) {
    const QString actionGrant = GetActionGrant(AuthenticateReason::EnableProfileAge21Verified);
    co_return co_await EnableProfileAge21VerifiedWithActionGrantAsync(actionGrant, cancellation);
}

Task<bool> ProfileService::EnableProfileAge21VerifiedWithActionGrantAsync(
    QString actionGrant, CancellationToken cancellation
) {
    const auto input = New<Models::EnableProfileAge21VerifiedWithActionGrantInput>();
    input->ActionGrant = actionGrant;
    const auto& request = Requests::EnableProfileAge21VerifiedWithActionGrantRequest;
    const auto answer = co_await session_->Orchestration->QueryAsync(request, input, cancellation);
    // A refusal or a missing answer gives false here, where the PIN and rating updates throw.
    co_return answer && answer->Accepted;
}

} // namespace Pryx::Logic
