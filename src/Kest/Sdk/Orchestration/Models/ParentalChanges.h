#pragma once
// What protects profiles: PIN, maturity rating, kids mode. Each takes the password or an action grant.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

struct UpdateProfilePinInput : RecordOf<UpdateProfilePinInput> {
    QString ProfileId;
    QString Email;
    QString Password;
    QString NewPin;

    RECORD(
        FIELD(ProfileId, "profileId"),
        FIELD(Email, "email"),
        FIELD(Password, "password", Secret),
        FIELD(NewPin, "newPin", Secret)
    )
};

struct UpdateProfilePinWithActionGrantInput : RecordOf<UpdateProfilePinWithActionGrantInput> {
    QString ProfileId;
    QString NewPin;
    QString ActionGrant;

    RECORD(
        FIELD(ProfileId, "profileId"),
        FIELD(NewPin, "newPin", Secret),
        FIELD(ActionGrant, "actionGrant", Secret)
    )
};

struct CreateProfilePinInput : RecordOf<CreateProfilePinInput> {
    QString NewPin;

    RECORD(FIELD(NewPin, "newPin", Secret))
};

struct DeleteProfilePinInput : RecordOf<DeleteProfilePinInput> {
    QString ProfileId;
    QString Email;
    QString Password;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(Email, "email"), FIELD(Password, "password", Secret))
};

struct DeleteProfilePinWithActionGrantInput : RecordOf<DeleteProfilePinWithActionGrantInput> {
    QString ProfileId;
    QString ActionGrant;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(ActionGrant, "actionGrant", Secret))
};

struct UpdateProfileMaturityRatingInput : RecordOf<UpdateProfileMaturityRatingInput> {
    QString ProfileId;
    QString Email;
    QString Password;
    QString RatingSystem;
    QString ContentMaturityRating;

    RECORD(
        FIELD(ProfileId, "profileId"),
        FIELD(Email, "email"),
        FIELD(Password, "password", Secret),
        FIELD(RatingSystem, "ratingSystem"),
        FIELD(ContentMaturityRating, "contentMaturityRating")
    )
};

struct UpdateProfileMaturityRatingWithActionGrantInput
    : RecordOf<UpdateProfileMaturityRatingWithActionGrantInput> {
    QString ProfileId;
    QString ActionGrant;
    QString RatingSystem;
    QString ContentMaturityRating;

    RECORD(
        FIELD(ProfileId, "profileId"),
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(RatingSystem, "ratingSystem"),
        FIELD(ContentMaturityRating, "contentMaturityRating")
    )
};

struct UpdateProtectProfileCreationInput : RecordOf<UpdateProtectProfileCreationInput> {
    QString Email;
    QString Password;
    bool IsProfileCreationProtected = false;

    RECORD(
        FIELD(Email, "email"),
        FIELD(Password, "password", Secret),
        FIELD(IsProfileCreationProtected, "isProfileCreationProtected")
    )
};

struct UpdateProtectProfileCreationWithActionGrantInput
    : RecordOf<UpdateProtectProfileCreationWithActionGrantInput> {
    QString ActionGrant;
    bool IsProfileCreationProtected = false;

    RECORD(
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(IsProfileCreationProtected, "isProfileCreationProtected")
    )
};

struct EnableProfileTandroInput : RecordOf<EnableProfileTandroInput> {
    QString ProfileId;
    QString Email;
    QString Password;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(Email, "email"), FIELD(Password, "password", Secret))
};

struct EnableProfileTandroWithActionGrantInput : RecordOf<EnableProfileTandroWithActionGrantInput> {
    QString ProfileId;
    QString ActionGrant;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(ActionGrant, "actionGrant", Secret))
};

struct DisableProfileTandroInput : RecordOf<DisableProfileTandroInput> {
    QString ProfileId;

    RECORD(FIELD(ProfileId, "profileId"))
};

struct EnableProfileAge21VerifiedWithActionGrantInput
    : RecordOf<EnableProfileAge21VerifiedWithActionGrantInput> {
    QString ActionGrant;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret))
};

struct UpdateProfileKidProofExitInput : RecordOf<UpdateProfileKidProofExitInput> {
    QString ProfileId;
    QString Email;
    QString Password;
    bool KidProofExitEnabled = false;

    RECORD(
        FIELD(ProfileId, "profileId"),
        FIELD(Email, "email"),
        FIELD(Password, "password", Secret),
        FIELD(KidProofExitEnabled, "kidProofExitEnabled")
    )
};

struct UpdateProfileKidProofExitWithActionGrantInput
    : RecordOf<UpdateProfileKidProofExitWithActionGrantInput> {
    QString ProfileId;
    QString ActionGrant;
    bool KidProofExitEnabled = false;

    RECORD(
        FIELD(ProfileId, "profileId"),
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(KidProofExitEnabled, "kidProofExitEnabled")
    )
};

struct EnableProfileKidsModeInput : RecordOf<EnableProfileKidsModeInput> {
    QString ProfileId;

    RECORD(FIELD(ProfileId, "profileId"))
};

struct DisableProfileKidsModeInput : RecordOf<DisableProfileKidsModeInput> {
    QString ProfileId;
    QString Email;
    QString Password;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(Email, "email"), FIELD(Password, "password", Secret))
};

struct DisableProfileKidsModeWithActionGrantInput : RecordOf<DisableProfileKidsModeWithActionGrantInput> {
    QString ProfileId;
    QString ActionGrant;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(ActionGrant, "actionGrant", Secret))
};

struct EnableProfileLiveAndUnratedContentWithActionGrantInput
    : RecordOf<EnableProfileLiveAndUnratedContentWithActionGrantInput> {
    QString ProfileId;
    QString ActionGrant;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(ActionGrant, "actionGrant", Secret))
};

struct DisableProfileLiveAndUnratedContentInput : RecordOf<DisableProfileLiveAndUnratedContentInput> {
    QString ProfileId;

    RECORD(FIELD(ProfileId, "profileId"))
};

} // namespace Kest::Sdk::Orchestration::Models
