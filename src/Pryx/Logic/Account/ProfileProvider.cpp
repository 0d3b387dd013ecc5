#include "ProfileProvider.h"

namespace Pryx::Logic {

using Kest::Sdk::UserProfile::UserProfile;

namespace {
Ref<UserProfile> UserProfileOf(const Profile& profile) {
    const auto record = New<UserProfile>();
    record->ProfileId = profile.Id;
    record->ProfileName = profile.Name;
    record->Metadata.Clear();
    const Json attributes = AttributesOf(profile);
    for (const Json& attribute : attributes.Members())
        if (attribute.Name != "tandro") // this setting has requests of its own
            record->Attributes[attribute.Name] = attribute;
    return record;
}

// A setting that is missing or of another type takes its default, which may differ from that of a new
// profile.
Ref<Profile> ProfileOf(const Ref<UserProfile>& record) {
    if (!record)
        return nullptr;
    const auto group = [&](const char* name) {
        const Json* found = record->Attributes.Find(name);
        return found ? *found : Json();
    };
    const auto flag = [](const Json& value, bool otherwise = false) {
        return value.GetKind() == Json::Kind::Bool ? value.ToBool() : otherwise;
    };
    const auto profile = New<Profile>();
    profile->Id = record->ProfileId;
    profile->Name = record->ProfileName;
    profile->IsDefault = flag(group("isDefault"));
    profile->IsKidsModeEnabled = flag(group("kidsModeEnabled"));
    const Json avatar = group("avatar"), language = group("languagePreferences"),
               playback = group("playbackSettings");
    profile->AvatarId = avatar[u"id"].ToText();
    profile->IsAvatarUserSelected = flag(avatar[u"userSelected"]);
    profile->ApplicationLanguage = language[u"appLanguage"].ToText();
    profile->PlaybackLanguage = language[u"playbackLanguage"].ToText();
    profile->SubtitleLanguage = language[u"subtitleLanguage"].ToText();
    profile->SubtitlesEnabled = flag(language[u"subtitlesEnabled"]);
    profile->PreferAudioDescription = flag(language[u"preferAudioDescription"]);
    profile->PreferSdh = flag(language[u"preferSDH"]);
    if (const Json& given = language[u"subtitleAppearance"]; !given.IsNull()) {
        SubtitleAppearance& appearance = *profile->SubtitleAppearance;
        bool isNumber = false;
        const int opacity =
            QString::fromUtf8(given[u"backgroundOpacity"].Write()).remove(u'"').toInt(&isNumber);
        appearance.BackgroundOpacity = isNumber ? opacity : 100;
        appearance.BackgroundColor = given[u"backgroundColor"].ToText();
        appearance.Description = given[u"description"].ToText();
        appearance.Font = given[u"font"].ToText();
        appearance.Size = given[u"size"].ToText();
        appearance.TextColor = given[u"textColor"].ToText();
    }
    profile->IsAutoplayEnabled = flag(playback[u"autoplay"], !playback.IsNull());
    profile->IsPreviewAudioOnHomeEnabled = flag(playback[u"previewAudioOnHome"], !playback.IsNull());
    profile->IsBackgroundVideoEnabled = flag(playback[u"backgroundVideo"], !playback.IsNull());
    profile->Prefer133AspectRatio = flag(playback[u"prefer133"]);
    profile->PreferImaxEnhancedVersion = flag(playback[u"preferImaxEnhancedVersion"]);
    const Json live = group("parentalControls")[u"liveAndUnratedContent"];
    profile->IsLiveAndUnratedContentEnabled = flag(live[u"enabled"], true);
    profile->IsKidProofExitEnabled = flag(group("parentalControls")[u"kidProofExitEnabled"]);
    profile->IsPinProtected = flag(group("parentalControls")[u"isPinProtected"]);
    profile->IsTandroEnabled = flag(group("tandro")[u"enabled"], true);
    profile->IsOnboardedToLumra = flag(group("flows")[u"lumra"][u"isOnboarded"]);
    profile->IsEligibleForLumraOnboarding = flag(group("flows")[u"lumra"][u"eligibleForOnboarding"]);
    return profile;
}

Task<Ref<Profile>> ReadAsync(Task<Ref<UserProfile>> record) {
    co_return ProfileOf(co_await record);
}

Task<List<Ref<Profile>>> ReadAsync(Task<List<Ref<UserProfile>>> records) {
    auto profiles = List<Ref<Profile>>::Empty();
    for (const Ref<UserProfile>& record : co_await records)
        profiles.Add(ProfileOf(record));
    co_return profiles;
}
} // namespace

Task<Ref<Profile>> ProfileProvider::CreateProfileAsync(const Profile& profile, CancellationToken cancellation)
    const {
    const auto record = UserProfileOf(profile);
    return ReadAsync(
        api_->CreateUserProfileAsync(profile.Name, record->Attributes, record->Metadata, cancellation)
    );
}

Task<Ref<Profile>> ProfileProvider::GetProfileAsync(const QString& profileId, CancellationToken cancellation)
    const {
    if (profileId.isEmpty())
        throw ArgumentFailure("profileId", "It is missing.");
    return ReadAsync(api_->GetUserProfileAsync(profileId, cancellation));
}

Task<List<Ref<Profile>>> ProfileProvider::GetProfilesAsync(CancellationToken cancellation) const {
    return ReadAsync(api_->GetUserProfilesAsync(cancellation));
}

Task<Ref<Profile>> ProfileProvider::GetActiveProfileAsync(CancellationToken cancellation) const {
    return ReadAsync(api_->GetActiveUserProfileAsync(cancellation));
}

Task<> ProfileProvider::SetActiveProfileAsync(
    const Profile& profile, QString entryPin, CancellationToken cancellation
) const {
    return api_->SetActiveUserProfileAsync(UserProfileOf(profile), entryPin, cancellation);
}

Task<> ProfileProvider::UpdateProfileAsync(const Profile& profile, CancellationToken cancellation) const {
    return api_->UpdateUserProfileAsync(UserProfileOf(profile), cancellation);
}

Task<> ProfileProvider::DeleteProfileAsync(const Profile& profile, CancellationToken cancellation) const {
    return api_->DeleteUserProfileAsync(UserProfileOf(profile), cancellation);
}

} // namespace Pryx::Logic
