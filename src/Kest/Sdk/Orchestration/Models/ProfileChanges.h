#pragma once
// Creating, switching, changing and deleting profiles.

#include "Account.h"
#include "Identity.h"
#include "Profile.h"
#include "ProfileSettings.h"
#include "Session.h"
#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

struct CreateProfileResult : RecordOf<CreateProfileResult> {
    Ref<Account> Account;
    Ref<Session> ActiveSession;
    Ref<Profile> Profile;

    RECORD(FIELD(Account, "account"), FIELD(ActiveSession, "activeSession"), FIELD(Profile, "profile"))
};

struct DeleteProfileResult : RecordOf<DeleteProfileResult> {
    Ref<Account> Account;
    Ref<Session> ActiveSession;
    Ref<Token> Token;

    RECORD(FIELD(Account, "account"), FIELD(ActiveSession, "activeSession"), FIELD(Token, "token"))
};

struct SwitchProfileResult : RecordOf<SwitchProfileResult> {
    Ref<Account> Account;
    Ref<Session> ActiveSession;
    Ref<Identity> Identity;
    Ref<Token> Token;

    RECORD(
        FIELD(Account, "account"),
        FIELD(ActiveSession, "activeSession"),
        FIELD(Identity, "identity"),
        FIELD(Token, "token")
    )
};

struct CreateProfileFieldInput : RecordOf<CreateProfileFieldInput> {
    Ref<ProfileAttributesInput> Attributes;
    Ref<MetadataInput> Metadata;
    QString ProfileName;

    RECORD(FIELD(Attributes, "attributes"), FIELD(Metadata, "metadata"), FIELD(ProfileName, "profileName"))
};

struct CreateProfileInput : RecordOf<CreateProfileInput> {
    Ref<CreateProfileFieldInput> CreateProfile;

    RECORD(FIELD(CreateProfile, "createProfile"))
};

struct CreateProfileWithActionGrantInput : RecordOf<CreateProfileWithActionGrantInput> {
    QString ActionGrant;
    Ref<CreateProfileFieldInput> CreateProfile;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret), FIELD(CreateProfile, "createProfile"))
};

struct DeleteProfileInput : RecordOf<DeleteProfileInput> {
    QString ProfileId;

    RECORD(FIELD(ProfileId, "profileId"))
};

struct SwitchProfileInput : RecordOf<SwitchProfileInput> {
    QString ProfileId;
    QString EntryPin;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(EntryPin, "entryPin", Secret))
};

struct UpdateProfileNameInput : RecordOf<UpdateProfileNameInput> {
    QString ProfileId;
    QString ProfileName;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(ProfileName, "profileName"))
};

struct UpdateProfileAvatarInput : RecordOf<UpdateProfileAvatarInput> {
    QString ProfileId;
    QString AvatarId;
    bool UserSelected = false;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(AvatarId, "avatarId"), FIELD(UserSelected, "userSelected"))
};

struct UpdateProfileAppLanguageInput : RecordOf<UpdateProfileAppLanguageInput> {
    QString ProfileId;
    QString AppLanguage;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(AppLanguage, "appLanguage"))
};

struct UpdateProfileLanguagePreferencesInput : RecordOf<UpdateProfileLanguagePreferencesInput> {
    QString PlaybackLanguage;
    bool PreferAudioDescription = false;
    bool PreferSDH = false;
    Ref<SubtitleAppearanceInput> SubtitleAppearance;
    QString SubtitleLanguage;
    bool SubtitlesEnabled = false;

    RECORD(
        FIELD(PlaybackLanguage, "playbackLanguage"),
        FIELD(PreferAudioDescription, "preferAudioDescription"),
        FIELD(PreferSDH, "preferSDH"),
        FIELD(SubtitleAppearance, "subtitleAppearance"),
        FIELD(SubtitleLanguage, "subtitleLanguage"),
        FIELD(SubtitlesEnabled, "subtitlesEnabled")
    )
};

struct UpdateProfileAutoplayInput : RecordOf<UpdateProfileAutoplayInput> {
    QString ProfileId;
    bool Autoplay = false;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(Autoplay, "autoplay"))
};

struct UpdateProfileBackgroundVideoInput : RecordOf<UpdateProfileBackgroundVideoInput> {
    QString ProfileId;
    bool BackgroundVideo = false;

    RECORD(FIELD(ProfileId, "profileId"), FIELD(BackgroundVideo, "backgroundVideo"))
};

struct UpdateProfileRemasteredAspectRatioInput : RecordOf<UpdateProfileRemasteredAspectRatioInput> {
    bool RemasteredAspectRatio = false;

    RECORD(FIELD(RemasteredAspectRatio, "remasteredAspectRatio"))
};

struct UpdateProfileImaxEnhancedVersionInput : RecordOf<UpdateProfileImaxEnhancedVersionInput> {
    bool ImaxEnhancedVersion = false;

    RECORD(FIELD(ImaxEnhancedVersion, "imaxEnhancedVersion"))
};

} // namespace Kest::Sdk::Orchestration::Models
