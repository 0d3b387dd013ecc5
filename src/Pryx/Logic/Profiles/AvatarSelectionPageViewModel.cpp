#include "AvatarSelectionPageViewModel.h"

#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

Task<> AvatarSelectionPageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto wanted = Parameter().To<AvatarSelectionNavigation>();
    if (!wanted || !wanted->Profile)
        throw Ui::ActivationException(StringService()->message_error_unexpected());
    SetIsNewProfile(wanted->IsNewProfile);
    SetProfileName(wanted->IsNewProfile ? QString() : wanted->Profile->Name);
    const auto asked = Services().Profiles->GetProfilesAsync(cancellation);
    const auto collection = Services().Avatars->GetAvatarCollectionAsync(true, cancellation);
    co_await WhenAll({asked, collection});
    const List<Ref<Logic::Profile>> profiles = co_await asked;

    // An avatar that this profile was given, and the user has not chosen, stays on offer.
    QStringList idsInUse = wanted->IsUserSelected ? QStringList{wanted->AvatarId} : QStringList();
    for (const auto& profile : profiles)
        if (profile->Id != wanted->Profile->Id)
            idsInUse += profile->AvatarId;
    ShowSets(*co_await collection, idsInUse);
    const QString shown = IsBlank(wanted->AvatarId)
        ? co_await FindFreeDefaultAvatarAsync(profiles, cancellation)
        : wanted->AvatarId;
    SetProfileAvatar(co_await GetAvatarAsync(shown, cancellation));
}

void AvatarSelectionPageViewModel::ShowSets(const CollectionBySlug& collection, const QStringList& idsInUse) {
    Sets()->Clear();
    for (const Ref<LayoutContainer>& row : collection.Containers) {
        if (!row->Set || Core::AreEqualIgnoringCase(row->Style, configuration_->DefaultAvatarContainerStyle))
            continue;
        const auto set = New<AvatarSet>();
        set->SetTitle(row->Set->Title());
        set->SetSpokenTitle(Replacer(Services().AccessibilityStrings->profilesetup_category_title())
                                .Add("category_title", set->Title())
                                .Render());
        for (const Ref<KavoAsset>& item : row->Set->Items)
            if (const auto avatar = item.As<Avatar>(); avatar && !idsInUse.contains(avatar->AvatarId))
                set->Avatars()->Append({Present(avatar)});
        if (set->Avatars()->Count() > 0)
            Sets()->Append({set});
    }
}

void AvatarSelectionPageViewModel::AssetSelected(Ref<ContentAsset> avatar) {
    SetProfileAvatar(avatar);
    Result = AvatarSelectionResult::Selected;
    Close();
}

void AvatarSelectionPageViewModel::AvatarSkipped() {
    Result = AvatarSelectionResult::Skipped;
    Close();
}

Task<bool> AvatarSelectionPageViewModel::OnBackRequestedAsync() {
    Result = AvatarSelectionResult::Skipped;
    co_return true;
}

} // namespace Pryx::Logic

#include "moc_AvatarSelectionPageViewModel.cpp"
