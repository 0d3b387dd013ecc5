/*
 * Loads an editorial collection by the slug in its navigation and takes the page's pictures, logo
 * and title from the result. The rows are left to the base class, which also announces property
 * changes; on Xbox a change of the selected asset switches the blur over the background.
 */
#include "CollectionPageViewModel.h"

#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"

namespace Pryx::Logic {

Ref<CollectionNavigation> CollectionPageViewModel::Navigation() const {
    const auto navigation = Parameter().To<CollectionNavigation>();
    // An empty navigation replaces a missing or different parameter, so callers need no null
    // check.
    return navigation ? navigation : New<CollectionNavigation>();
}

CollectionViewModelBase::PageTraits CollectionPageViewModel::Traits() const {
    return {
        "Editorial_Containers_" + Navigation()->Slug,
        Configuration()->NavigationRestoreCache->EditorialCollectionCacheTtl,
        CollectionPageUrns::AssetClickedUrn,
    };
}

Task<> CollectionPageViewModel::LoadAsync(CancellationToken cancellation) {
    const Ref<CollectionNavigation> navigation = Navigation();
    const Ref<CollectionBySlug> collection = co_await LoadCollectionForSlugAndContentClassAsync(
        {navigation->Slug, navigation->ContentClass, navigation->Subtype},
        Traits().CacheKey,
        KeptRows::AreRefreshed,
        cancellation
    );
    SetBackgroundImageUri(FindPicture(*collection, "background", "hero_collection", 1920, ImageFormat::Jpeg));
    SetBlurredImageUri(FindPicture(*collection, "background", "hero_collection", 40, ImageFormat::Jpeg));
    SetPageLogoImageUri(FindPicture(*collection, "logo", "title_treatment", 800, ImageFormat::Png));
    const QString title = collection->Texts.First(TextType::Title);
    // The logo must be set before this, since its address decides: with a logo the title is null,
    // without one it is the collection's title, or an empty string if that is null.
    SetPageTitle(!PageLogoImageUri().isEmpty() ? QString() : title.isNull() ? QString("") : title);
}

QUrl CollectionPageViewModel::FindPicture(
    const CollectionBySlug& collection, const char* key, const char* purpose, int width, ImageFormat format
) const {
    const ImageSearch search = GetImageSearch(Navigation()->ContentClass, key, purpose);
    return Services()->ImageAddresses->GetImageUri(collection.Images.Find(search), width, format);
}

void CollectionPageViewModel::OnPropertyChanged(const QString& name) {
    CollectionViewModelBase::OnPropertyChanged(name);
    // The blur shows once the selection is outside the first row, and hides when it comes back. On
    // other devices the state keeps its default.
    if (name == SelectedAssetProperty && Core::EnvironmentHelper::DeviceType() == Core::DeviceType::Xbox)
        SetBlurState(IsAssetOutsideFirstRow(SelectedAsset()) ? "BlurVisible" : "BlurHidden");
}

} // namespace Pryx::Logic

#include "moc_CollectionPageViewModel.cpp"
