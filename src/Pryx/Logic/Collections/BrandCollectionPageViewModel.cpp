/*
 * Drives the page of one brand. The navigation parameter supplies the entrance, the slug to load
 * and the cache key, so the entrance can be filled before the rows arrive. Loaded rows are first
 * arranged so that equal titles are neighbours, then grouped under headings, which are worked out
 * again whenever the row count or the content changes. The selected tile decides the video,
 * picture and logo behind the rows, where the layout of its row goes before the general settings.
 */
#include "BrandCollectionPageViewModel.h"

#include "Pryx/Logic/Tracking/EventNames.h"

namespace Pryx::Logic {

namespace {
// The asset must have a context with a presenter; the layout that comes back may be null, and
// callers check for that.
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
    // Rows may be added or removed after the first load, and either can change which rows are
    // neighbours.
    connect(
        Assets().Get(), &Ui::ItemsSource::countChanged, this, &BrandCollectionPageViewModel::ShowHeadings
    );
}

Ref<BrandLandingCollectionNavigation> BrandCollectionPageViewModel::Navigation() const {
    const auto navigation = Parameter().To<BrandLandingCollectionNavigation>();
    // An empty navigation stands in for a missing or different parameter, so callers need no null
    // check.
    return navigation ? navigation : New<BrandLandingCollectionNavigation>();
}

CollectionViewModelBase::PageTraits BrandCollectionPageViewModel::Traits() const {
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
    // The title is set only without a logo; otherwise it is left as it was, which is null at
    // first.
    if (brand->LogoImageUri.isEmpty())
        SetPageTitle(brand->Title);
    CollectionViewModelBase::OnInitialize();
}

Task<> BrandCollectionPageViewModel::LoadAsync(CancellationToken cancellation) {
    const auto brand = Navigation();
    co_await LoadCollectionForSlugAndContentClassAsync(
        {brand->Slug, brand->ContentClass, brand->Subtype},
        Traits().CacheKey,
        KeptRows::AreRefreshed,
        cancellation
    );
}

// Rows of one title stand together, where the first of them stands. Only the last of all may go on and on.
void BrandCollectionPageViewModel::ArrangeRows(List<Ref<LayoutContainer>>& rows) {
    // The row at next matches its own title, so each partition moves on by at least one row and
    // the loop ends. Titles A, B, A, blank, B become A, A, B, B, blank. Rows with a blank title
    // are not gathered, as they share no heading, and the partition keeps the order within a
    // title.
    for (auto next = rows.begin(); next != rows.end();) {
        const QString title = TitleOfRow(*next);
        next = IsBlank(title) ? next + 1 : std::stable_partition(next, rows.end(), [&](const auto& row) {
            return TitleOfRow(row) == title;
        });
    }
    // This must follow the sorting, which may have put another row at the end. An empty list never
    // reaches the index.
    for (const auto& row : rows)
        row->IsLastContainer = row == rows[rows.size() - 1];
}

// A row that was refreshed in its place may have another title.
void BrandCollectionPageViewModel::UpdateContentProperties() {
    CollectionViewModelBase::UpdateContentProperties();
    ShowHeadings();
}

// The first row of a group shows its heading. One whose title was only known late may stand apart, and shows
// it again.
void BrandCollectionPageViewModel::ShowHeadings() {
    auto rows = List<Ref<ContentAssetContainer>>::Empty();
    for (int i = 0; i < Assets()->Count(); ++i)
        rows.Add((*Assets())[i]);
    GroupedAssets()->Reset(ContentAssetContainerGroup::ByTitle(rows));
    for (int i = 0; i < GroupedAssets()->Count(); ++i) {
        int above = -1; // the row of the group before this one
        const auto& group = *(*GroupedAssets())[i]->Items();
        for (int item = 0; item < group.Count(); ++item) {
            const int place = Assets()->IndexOf(group[item].Get());
            // A group at places 0, 1 and 4 shows its title at 0, hides it at 1 and shows it again
            // at 4. The test for item is needed because above starts at -1, which would make a
            // first row at place 0 look like a follower.
            group[item]->SuppressTitle(item > 0 && place == above + 1);
            above = place;
        }
    }
}

// ---- Behind the rows

void BrandCollectionPageViewModel::SetPropertiesForSelectedAsset(const Ref<ContentAsset>& asset) {
    // FindVideo reads the asset's title without a check, so it is called only when there is one.
    // Without a title all three addresses become empty, and nothing of the last selection stays
    // behind.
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
    // The reference must live as long as wanted, which points into the layout.
    const Ref<TileLayout> layout = LayoutOf(asset);
    const Ref<VideoArtLayout>* wanted = layout ? layout->VideoArt.Find("background") : nullptr;
    const bool isNamed = wanted && *wanted && (*wanted)->Purposes;
    // Purposes named by the layout replace the configured one altogether. They are tried in order,
    // and the first with an address wins.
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
    ImageSearch search = GetImageSearch(Navigation()->ContentClass, key, purpose);
    const Ref<TileLayout> layout = LayoutOf(asset);
    const Ref<ImageLayout>* wanted = layout ? layout->Images.Find(key) : nullptr;
    // Purposes and aspect ratio are replaced independently: a layout with a ratio but no purposes
    // keeps the page's purposes, and a ratio of 0 leaves the page's ratio.
    if (wanted && *wanted && !(*wanted)->Purposes.empty())
        search.Purposes = (*wanted)->Purposes;
    if (wanted && *wanted && (*wanted)->AspectRatio > 0)
        search.AspectRatio = (*wanted)->AspectRatio;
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
    // The key has to be on the metadata before the report is sent.
    metadata->CollectionKey = Navigation()->Key;
    TrackBackgroundPlaybackStarted(metadata);
}

Values BrandCollectionPageViewModel::CreateTrackingVariables(Values variables) const {
    variables = CollectionViewModelBase::CreateTrackingVariables(std::move(variables));
    const auto group = MemberOf(Collection(), &CollectionBySlug::CollectionGroup);
    // The content class of the loaded collection goes first; that of the navigation stands in
    // while there is no group.
    variables[TrackingKeys::ContentClass] = group ? group->ContentClass : Navigation()->ContentClass;
    variables[TrackingKeys::BrandSlug] = Navigation()->Slug;
    return variables;
}

} // namespace Pryx::Logic

#include "moc_BrandCollectionPageViewModel.cpp"
