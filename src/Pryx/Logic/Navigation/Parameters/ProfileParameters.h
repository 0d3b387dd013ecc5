/*
 * Declares the plain records whose values travel to a profile screen as it opens. Each record
 * lists its members again in RECORD: FIELD gives a member the name it is written under, LOCAL
 * lists it without one. References to profiles are always LOCAL here, while flags and states
 * mostly have names. A member added to a struct therefore needs its entry in RECORD too.
 */
#pragma once
// What the pages and modals of profiles are opened with.

#include "Kest/Sdk/Orchestration/Models/SignIn.h"
#include "Pryx/Logic/Navigation/NavigationParameters.h"

namespace Pryx::Logic {

using Kest::Sdk::Orchestration::Models::AuthenticateReason;

ENUM(
    PasswordLicensePlateState,
    None, // a PIN is set
    ProfileCreationProtected,
    UpdatedMaturityRating,
    R21,
    ProfileDeletionProtected
)

struct Profile;

// Two members bear the names of their own types and hide them inside the struct, which is why the
// types are written with Logic:: in front.
struct PasswordLicensePlateNavigation : RecordOf<PasswordLicensePlateNavigation> {
    Logic::PasswordLicensePlateState PasswordLicensePlateState = Logic::PasswordLicensePlateState::None;
    List<AuthenticateReason> Reasons;
    Ref<Logic::Profile> Profile; // that is to change; absent for the active one

    RECORD(
        FIELD(PasswordLicensePlateState, "passwordLicensePlateState"),
        FIELD(Reasons, "reasons"),
        LOCAL(Profile)
    )
};

ENUM(AgeVerificationState, R21)

struct AgeVerificationNavigation : RecordOf<AgeVerificationNavigation> {
    AgeVerificationState State = AgeVerificationState::R21;

    RECORD(FIELD(State, "state"))
};

ENUM(CreateProfilePinState, Standard, R21)

struct CreateProfilePinNavigation : RecordOf<CreateProfilePinNavigation> {
    Ref<Logic::Profile> Profile; // absent for the active one
    CreateProfilePinState State = CreateProfilePinState::Standard;

    RECORD(LOCAL(Profile), FIELD(State, "state"))
};

// Has the same values as CreateProfilePinState but is a type of its own, so the state for creating
// a PIN cannot be passed where this one is expected.
ENUM(ProfilePinState, Standard, R21)

struct ProfilePinNavigation : RecordOf<ProfilePinNavigation> {
    Ref<Logic::Profile> Profile;
    ProfilePinState State = ProfilePinState::Standard;

    RECORD(LOCAL(Profile), FIELD(State, "state"))
};

struct AvatarSelectionNavigation : RecordOf<AvatarSelectionNavigation> {
    // Null unless the caller sets it, as with a default-constructed QString.
    QString AvatarId;
    bool IsNewProfile = false;
    bool IsUserSelected = false;
    Ref<Logic::Profile> Profile;

    RECORD(
        FIELD(AvatarId, "avatarId"),
        FIELD(IsNewProfile, "isNewProfile"),
        FIELD(IsUserSelected, "isUserSelected"),
        LOCAL(Profile)
    )
};

struct MaturityRatingConfirmationNavigation : RecordOf<MaturityRatingConfirmationNavigation> {
    bool HideBackButton = false;

    RECORD(FIELD(HideBackButton, "hideBackButton"))
};

struct UpdateMaturityNavigation : RecordOf<UpdateMaturityNavigation> {
    bool ShowMaturityDecision = false;

    RECORD(FIELD(ShowMaturityDecision, "showMaturityDecision"))
};

struct ProfileSelectionNavigation : RecordOf<ProfileSelectionNavigation> {
    bool CheckForPconTraveling = false;
    bool HasDeepLink = false; // one waits for the choice: StartupService follows it
    bool IsEditProfilesState = false;
    Logic::ModalState ModalState = Logic::ModalState::None;
    bool MayLeaveKidsProfile = false;   // the code was just given; counts for one visit
    List<Ref<Logic::Profile>> Profiles; // were just read; likewise

    // The two members that count for one visit are LOCAL, so they have no written name, unlike the
    // four that follow.
    RECORD(
        LOCAL(MayLeaveKidsProfile),
        LOCAL(Profiles),
        FIELD(CheckForPconTraveling, "checkForPconTraveling"),
        FIELD(HasDeepLink, "hasDeepLink"),
        FIELD(IsEditProfilesState, "isEditProfilesState"),
        FIELD(ModalState, "modalState")
    )
};

} // namespace Pryx::Logic
