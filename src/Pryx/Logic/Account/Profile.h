#pragma once
// Profile: one viewer of an account with their settings. Pages may change it; ProfileService stores it.

#include "Kest/Sdk/Orchestration/Models/Profile.h"

namespace Pryx::Logic {

class ILocalizationService;

using Kest::Sdk::Orchestration::Models::MaturityRating;
using Kest::Sdk::Orchestration::Models::SubtitleAppearance;

struct Profile : RecordOf<Profile> {
    QString Id;
    QString Name;
    bool IsDefault = false;
    bool IsKidsModeEnabled = false;
    QString AvatarId;
    bool IsAvatarUserSelected = false;

    QString ApplicationLanguage;
    QString PlaybackLanguage; // of the sound
    bool PreferAudioDescription = false;
    bool SubtitlesEnabled = false;
    QString SubtitleLanguage;
    bool PreferSdh = false; // subtitles for the deaf and hard of hearing
    Ref<Logic::SubtitleAppearance> SubtitleAppearance = New<Logic::SubtitleAppearance>();

    bool IsAutoplayEnabled = false;
    bool IsBackgroundVideoEnabled = false;
    bool IsPreviewAudioOnHomeEnabled = false;
    bool Prefer133AspectRatio = false; // as it was first shown
    bool PreferImaxEnhancedVersion = false;
    bool IsTandroEnabled = true; // watching together

    bool IsPinProtected = false;        // entering it takes a PIN
    bool IsKidProofExitEnabled = false; // leaving it takes the code shown on screen
    bool IsLiveAndUnratedContentEnabled = true;
    Ref<Logic::MaturityRating> MaturityRating; // absent for a new profile

    bool IsEligibleForLumraOnboarding = false;
    bool IsOnboardedToLumra = false;

    Profile() { SubtitleAppearance->BackgroundOpacity = 0; } // absent, it would count as 100 elsewhere

    bool NeedLumraOnboarding() const {
        return IsEligibleForLumraOnboarding && !IsOnboardedToLumra && !IsKidsModeEnabled;
    }

    // The names are those of the service, from its profile down.
    RECORD(
        FIELD(Id, "id"),
        FIELD(Name, "name"),
        FIELD(IsDefault, "attributes.isDefault"),
        FIELD(IsKidsModeEnabled, "attributes.kidsModeEnabled"),
        FIELD(AvatarId, "attributes.avatar.id"),
        FIELD(IsAvatarUserSelected, "attributes.avatar.userSelected"),
        FIELD(ApplicationLanguage, "attributes.languagePreferences.appLanguage"),
        FIELD(PlaybackLanguage, "attributes.languagePreferences.playbackLanguage"),
        FIELD(PreferAudioDescription, "attributes.languagePreferences.preferAudioDescription"),
        FIELD(SubtitlesEnabled, "attributes.languagePreferences.subtitlesEnabled"),
        FIELD(SubtitleLanguage, "attributes.languagePreferences.subtitleLanguage"),
        FIELD(PreferSdh, "attributes.languagePreferences.preferSDH"),
        FIELD(SubtitleAppearance, "attributes.languagePreferences.subtitleAppearance"),
        FIELD(IsAutoplayEnabled, "attributes.playbackSettings.autoplay"),
        FIELD(IsBackgroundVideoEnabled, "attributes.playbackSettings.backgroundVideo"),
        FIELD(IsPreviewAudioOnHomeEnabled, "attributes.playbackSettings.previewAudioOnHome"),
        FIELD(Prefer133AspectRatio, "attributes.playbackSettings.prefer133"),
        FIELD(PreferImaxEnhancedVersion, "attributes.playbackSettings.preferImaxEnhancedVersion"),
        FIELD(IsTandroEnabled, "attributes.tandro.enabled"),
        FIELD(IsPinProtected, "attributes.parentalControls.isPinProtected"),
        FIELD(IsKidProofExitEnabled, "attributes.parentalControls.kidProofExitEnabled"),
        FIELD(IsLiveAndUnratedContentEnabled, "attributes.parentalControls.liveAndUnratedContent.enabled"),
        FIELD(MaturityRating, "maturityRating"),
        FIELD(IsEligibleForLumraOnboarding, "flows.lumra.eligibleForOnboarding"),
        FIELD(IsOnboardedToLumra, "flows.lumra.isOnboarded")
    )
};

// What a profile does not want to see, whatever its rating allows.
struct AdvisoryFilters : RecordOf<AdvisoryFilters> {
    bool IsDrugsDisabled = false;
    bool IsBadLanguageDisabled = false;
    bool IsDiscriminationDisabled = false;
    bool IsScaryDisabled = false;
    bool IsSexualDisabled = false;
    bool IsViolenceDisabled = false;

    RECORD(
        FIELD(IsDrugsDisabled, "drugs"),
        FIELD(IsBadLanguageDisabled, "badLanguage"),
        FIELD(IsDiscriminationDisabled, "discrimination"),
        FIELD(IsScaryDisabled, "scary"),
        FIELD(IsSexualDisabled, "sexual"),
        FIELD(IsViolenceDisabled, "violence")
    )
};

struct PconRestrictions : RecordOf<PconRestrictions> {
    QString ContentMaturityRating;
    Ref<Logic::AdvisoryFilters> AdvisoryFilters;

    RECORD(FIELD(ContentMaturityRating, "contentMaturityRating"), FIELD(AdvisoryFilters, "advisoryFilters"))
};

Ref<Profile> ReadProfile(const Kest::Sdk::Orchestration::Models::Profile& profile);
Json AttributesOf(const Profile& profile); // as the service takes them

// What adding a profile starts from. It gets its true id from the service.
Ref<Profile> NewProfile(const ILocalizationService& localizationService);

} // namespace Pryx::Logic
