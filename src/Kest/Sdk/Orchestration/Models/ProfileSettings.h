#pragma once
// The settings of a profile, as answers give them and as inputs change them.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Orchestration::Models {

struct ProfileAvatar : RecordOf<ProfileAvatar> {
    QString Id;
    bool UserSelected = false;

    RECORD(FIELD(Id, "id"), FIELD(UserSelected, "userSelected"))
};

struct SubtitleAppearance : RecordOf<SubtitleAppearance> {
    QString BackgroundColor;
    std::optional<int> BackgroundOpacity;
    QString Description;
    QString Font;
    QString Size;
    QString TextColor;

    RECORD(
        FIELD(BackgroundColor, "backgroundColor"),
        FIELD(BackgroundOpacity, "backgroundOpacity", OmitNull),
        FIELD(Description, "description"),
        FIELD(Font, "font"),
        FIELD(Size, "size"),
        FIELD(TextColor, "textColor")
    )
};

struct LanguagePreferences : RecordOf<LanguagePreferences> {
    QString AppLanguage;
    QString PlaybackLanguage;
    std::optional<bool> PreferAudioDescription;
    std::optional<bool> PreferSDH; // subtitles for the deaf and hard of hearing
    Ref<SubtitleAppearance> SubtitleAppearance;
    QString SubtitleLanguage;
    std::optional<bool> SubtitlesEnabled;

    RECORD(
        FIELD(AppLanguage, "appLanguage"),
        FIELD(PlaybackLanguage, "playbackLanguage"),
        FIELD(PreferAudioDescription, "preferAudioDescription", OmitNull),
        FIELD(PreferSDH, "preferSDH", OmitNull),
        FIELD(SubtitleAppearance, "subtitleAppearance"),
        FIELD(SubtitleLanguage, "subtitleLanguage"),
        FIELD(SubtitlesEnabled, "subtitlesEnabled", OmitNull)
    )
};

struct LiveAndUnratedContent : RecordOf<LiveAndUnratedContent> {
    bool Enabled = false;

    RECORD(FIELD(Enabled, "enabled"))
};

struct ParentalControls : RecordOf<ParentalControls> {
    bool IsPinProtected = false;      // entering the profile takes a PIN
    bool KidProofExitEnabled = false; // leaving it takes the code shown on screen
    Ref<LiveAndUnratedContent> LiveAndUnratedContent;

    RECORD(
        FIELD(IsPinProtected, "isPinProtected"),
        FIELD(KidProofExitEnabled, "kidProofExitEnabled"),
        FIELD(LiveAndUnratedContent, "liveAndUnratedContent")
    )
};

struct PlaybackSettings : RecordOf<PlaybackSettings> {
    std::optional<bool> Autoplay;
    std::optional<bool> BackgroundVideo;
    std::optional<bool> Prefer133;
    bool PreferImaxEnhancedVersion = false;
    std::optional<bool> PreviewAudioOnHome;
    std::optional<bool> PreviewVideoOnHome;

    RECORD(
        FIELD(Autoplay, "autoplay", OmitNull),
        FIELD(BackgroundVideo, "backgroundVideo", OmitNull),
        FIELD(Prefer133, "prefer133", OmitNull),
        FIELD(PreferImaxEnhancedVersion, "preferImaxEnhancedVersion"),
        FIELD(PreviewAudioOnHome, "previewAudioOnHome", OmitNull),
        FIELD(PreviewVideoOnHome, "previewVideoOnHome", OmitNull)
    )
};

// Watching together.
struct Tandro : RecordOf<Tandro> {
    std::optional<bool> Enabled;

    RECORD(FIELD(Enabled, "enabled", OmitNull))
};

// The service takes these as it gives them.
using AvatarInput = ProfileAvatar;
using SubtitleAppearanceInput = SubtitleAppearance;
using LanguagePreferencesInput = LanguagePreferences;
using TandroInput = Tandro;

struct PlaybackSettingsInput : RecordOf<PlaybackSettingsInput> {
    std::optional<bool> Autoplay;
    std::optional<bool> BackgroundVideo;
    std::optional<bool> Prefer133;
    std::optional<bool> PreferImaxEnhancedVersion;
    std::optional<bool> PreviewAudioOnHome;
    std::optional<bool> PreviewVideoOnHome;

    RECORD(
        FIELD(Autoplay, "autoplay", OmitNull),
        FIELD(BackgroundVideo, "backgroundVideo", OmitNull),
        FIELD(Prefer133, "prefer133", OmitNull),
        FIELD(PreferImaxEnhancedVersion, "preferImaxEnhancedVersion", OmitNull),
        FIELD(PreviewAudioOnHome, "previewAudioOnHome", OmitNull),
        FIELD(PreviewVideoOnHome, "previewVideoOnHome", OmitNull)
    )
};

struct ParentalControlsInput : RecordOf<ParentalControlsInput> {
    std::optional<bool> KidProofExitEnabled;

    RECORD(FIELD(KidProofExitEnabled, "kidProofExitEnabled", OmitNull))
};

struct ProfileAttributesInput : RecordOf<ProfileAttributesInput> {
    Ref<AvatarInput> Avatar;
    std::optional<bool> KidsModeEnabled;
    Ref<LanguagePreferencesInput> LanguagePreferences;
    Ref<PlaybackSettingsInput> PlaybackSettings;
    Ref<TandroInput> Tandro;
    Ref<ParentalControlsInput> ParentalControls;

    RECORD(
        FIELD(Avatar, "avatar"),
        FIELD(KidsModeEnabled, "kidsModeEnabled", OmitNull),
        FIELD(LanguagePreferences, "languagePreferences"),
        FIELD(PlaybackSettings, "playbackSettings"),
        FIELD(Tandro, "tandro"),
        FIELD(ParentalControls, "parentalControls")
    )
};

// Of the first profile, which a registration creates.
struct RegistrationInputAttributes : RecordOf<RegistrationInputAttributes> {
    Ref<AvatarInput> Avatar;
    Ref<LanguagePreferencesInput> LanguagePreferences;
    List<QString> LegalAssertions;
    Ref<PlaybackSettingsInput> PlaybackSettings;
    std::optional<bool> KidsModeEnabled;
    Ref<TandroInput> Tandro;
    Ref<ParentalControlsInput> ParentalControls;

    RECORD(
        FIELD(Avatar, "avatar"),
        FIELD(LanguagePreferences, "languagePreferences"),
        FIELD(LegalAssertions, "legalAssertions"),
        FIELD(PlaybackSettings, "playbackSettings"),
        FIELD(KidsModeEnabled, "kidsModeEnabled", OmitNull),
        FIELD(Tandro, "tandro"),
        FIELD(ParentalControls, "parentalControls")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
