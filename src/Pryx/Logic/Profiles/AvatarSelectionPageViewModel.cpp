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
    const auto sets = ShowSetsAsync(co_await collection, idsInUse, cancellation);
    const QString shown = IsBlank(wanted->AvatarId)
        ? co_await FindFreeDefaultAvatarAsync(profiles, cancellation)
        : wanted->AvatarId;
    SetProfileAvatar(co_await GetAvatarAsync(shown, cancellation));
    co_await sets;
}

// The collection brings only the first page of each set.
Task<> AvatarSelectionPageViewModel::ShowSetsAsync(
    Ref<CollectionBySlug> collection, QStringList idsInUse, CancellationToken cancellation
) {
    std::vector<std::pair<Ref<ContentAssetContainer>, Task<bool>>> rows;
    for (const Ref<LayoutContainer>& layout : collection->Containers) {
        if (!layout->Set ||
            Core::AreEqualIgnoringCase(layout->Style, configuration_->DefaultAvatarContainerStyle))
            continue;
        const auto row = rows_->Create(layout, collection->CollectionGroup, RowKind::Shelf);
        const auto whole = row->Assets()->LoadUntilAsync(row->Assets()->MaxNumberOfItems(), cancellation);
        rows.emplace_back(row, Try(Wait(whole, cancellation, 3s), "Unable to load further avatars"));
    }
    for (const auto& [row, whole] : rows)
        co_await whole;
    Sets()->Clear();
    for (const auto& [row, whole] : rows)
        ShowSet(*row, idsInUse);
}

void AvatarSelectionPageViewModel::ShowSet(const ContentAssetContainer& row, const QStringList& idsInUse) {
    const auto set = New<AvatarSet>();
    set->SetTitle(row.Title());
    set->SetSpokenTitle(Replacer(Services().AccessibilityStrings->profilesetup_category_title())
                            .Add("category_title", set->Title())
                            .Render());
    set->SetBackgroundImageUri(row.BackgroundImageUri());
    for (int i = 0; i < row.Assets()->Count(); ++i) {
        const Ref<ContentAsset> item = (*row.Assets())[i];
        if (const auto avatar = item->Asset().As<Avatar>(); avatar && !idsInUse.contains(avatar->AvatarId))
            set->Avatars()->Append({item});
    }
    if (set->Avatars()->Count() > 0)
        Sets()->Append({set});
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
