#include "BrandCollectionPageViewModel.h"

#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

namespace {
Ref<TileLayout> LayoutOf(const ContentAsset& asset) {
    const TileContext& context = *asset.Context();
    return context.Presenter->Layouts->GetTileLayout(context.Place.LayoutKey, context.Place.SubType);
}

QString TitleOfRow(const Ref<LayoutContainer>& row) {
    return row && row->Set ? row->Set->Title() : QString();
}
} // namespace

BrandCollectionPageViewModel::BrandCollectionPageViewModel(Ref<CollectionServices> services)
    : CollectionViewModelBase(std::move(services)) {
    SetIsSplashVideoEnabled(ProfileService()->IsBackgroundVideoEnabled());
    SetIsActivationProgressEnabled(false);
}

Ref<BrandLandingCollectionNavigation> BrandCollectionPageViewModel::Navigation() const {
    const auto navigation = Parameter().To<BrandLandingCollectionNavigation>();
    return navigation ? navigation : New<BrandLandingCollectionNavigation>();
}

CollectionViewModelBase::Page BrandCollectionPageViewModel::GetPage() const {
    return {
        "Brand_Containers_" + Navigation()->Slug,
        Configuration()->NavigationRestoreCache->BrandCollectionCacheTtl,
        BrandCollectionPageUrns::AssetClickedUrn,
    };
}

// ---- Loading

void BrandCollectionPageViewModel::OnInitialize() {
    const auto brand = Navigation();
    SetSplashVideoUri(brand->SplashVideoUri);
    SetSplashImageUri(brand->SplashImageUri);
    SetPageLogoImageUri(brand->LogoImageUri);
    if (brand->LogoImageUri.isEmpty())
        SetPageTitle(brand->Title);
    CollectionViewModelBase::OnInitialize();
}

Task<> BrandCollectionPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    const PageLoad load(*this);
    const auto brand = Navigation();
    GroupedAssets()->Clear();
    co_await RunLoadAsync(LoadCollectionForSlugAndContentClassAsync(
        {brand->Slug, brand->ContentClass, brand->Subtype},
        GetPage().CacheKey,
        KeptRows::AreRefreshed,
        cancellation
    ));
    co_await CollectionViewModelBase::OnActivateAsync(cancellation);
}

// Rows of one title stand together, where the first of them stands.
void BrandCollectionPageViewModel::ArrangeRows(List<Ref<LayoutContainer>>& rows) {
    for (auto next = rows.begin(); next != rows.end();) {
        const QString title = TitleOfRow(*next);
        next = std::stable_partition(next, rows.end(), [&](const auto& row) {
            return TitleOfRow(row) == title;
        });
    }
}

// The title of its first row is the heading of a group.
void BrandCollectionPageViewModel::OnAssetsAdded(const List<Ref<ContentAssetContainer>>& rows) {
    const auto groups = ContentAssetContainerGroup::ByTitle(rows);
    for (const auto& group : groups)
        for (int i = 1; i < group->Items()->Count(); ++i)
            (*group->Items())[i]->SuppressTitle = true;
    GroupedAssets()->Append(groups);
}

// ---- Behind the rows

void BrandCollectionPageViewModel::SetPropertiesForSelectedAsset(const Ref<ContentAsset>& asset) {
    const bool isTitle = asset && asset->Asset();
    SetBackgroundVideoUri(
        isTitle && ProfileService()->IsBackgroundVideoEnabled() ? FindVideo(*asset) : QUrl()
    );
    SetBackgroundImageUri(backgroundOf(asset.Get()));
    SetLogoImageUri(logoOf(asset.Get()));
}

QUrl BrandCollectionPageViewModel::backgroundOf(ContentAsset* title) const {
    const QString& key = Configuration()->ImageLayoutKeys->Background;
    return title && title->Asset() ? FindPicture(*title, key, "hero_collection", 1920, ImageFormat::Jpeg)
                                   : QUrl();
}

QUrl BrandCollectionPageViewModel::logoOf(ContentAsset* title) const {
    const QString& key = Configuration()->ImageLayoutKeys->Logo;
    return title && title->Asset() ? FindPicture(*title, key, "logo", 546, ImageFormat::Png) : QUrl();
}

QUrl BrandCollectionPageViewModel::FindVideo(const ContentAsset& asset) const {
    const Ref<TileLayout> layout = LayoutOf(asset);
    const Ref<VideoArtLayout>* wanted = layout ? layout->VideoArt.Find("background") : nullptr;
    const bool isNamed = wanted && *wanted && (*wanted)->Purposes;
    for (const QString& purpose :
         isNamed ? (*wanted)->Purposes : List<QString>{Configuration()->VideoArtBackgroundPurposeKey})
        if (const QString address = asset.Asset()->VideoArtUri(purpose); !address.isEmpty())
            return QUrl(address);
    return {};
}

// The layout of the title's row has the first word, then that of the page.
QUrl BrandCollectionPageViewModel::FindPicture(
    const ContentAsset& asset, const QString& key, const char* purpose, int width, ImageFormat format
) const {
    const Ref<TileLayout> layout = LayoutOf(asset);
    const Ref<ImageLayout>* wanted = layout ? layout->Images.Find(key) : nullptr;
    const ImageSearch search = wanted && *wanted ? ImageSearch{(*wanted)->Purposes, (*wanted)->AspectRatio}
                                                 : GetImageSearch(Navigation()->ContentClass, key, purpose);
    return Services()->ImageAddresses->GetImageUri(asset.Asset()->Images.Find(search), width, format);
}

// ---- Reports

QString BrandCollectionPageViewModel::PageLoadEventName() const {
    return BrandCollectionPageUrns::PageActivatedUrn;
}

QString BrandCollectionPageViewModel::ContainerViewEventName() const {
    return BrandCollectionPageUrns::ContainerViewedUrn;
}

QString BrandCollectionPageViewModel::BackgroundPlaybackStartedEventName() const {
    return BrandCollectionPageUrns::BackgroundVideoPlaybackStartedUrn;
}

void BrandCollectionPageViewModel::TrackBackgroundVideoPlaybackStarted(
    const Ref<BackgroundVideoMetadata>& metadata
) {
    metadata->CollectionKey = Navigation()->Key;
    TrackBackgroundPlaybackStarted(metadata);
}

Values BrandCollectionPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = CollectionViewModelBase::CreateTrackingVariables(std::move(variables));
    const auto group = Follow(Collection(), &CollectionBySlug::CollectionGroup);
    variables[TrackingKeys::ContentClass] = group ? group->ContentClass : Navigation()->ContentClass;
    variables[TrackingKeys::BrandSlug] = Navigation()->Slug;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_BrandCollectionPageViewModel.cpp"
