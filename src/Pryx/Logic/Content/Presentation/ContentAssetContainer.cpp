#include "ContentAssetContainer.h"

#include "Platform/Foundation/CompleteTable.h"

namespace Pryx::Logic {

namespace {
struct KindInfo {
    RowKind::Kind Kind;
    const char* TypeKey;
    const char* ClassName; // as the configuration knows it
    bool IsHero = false;
    bool ManagesInitialFocus = false;
};
constexpr KindInfo RowKinds[] = {
    {RowKind::Brand, "brand", "BrandContentAssetContainer"},
    {RowKind::Featured, "featured", "FeaturedContentAssetContainer"},
    {RowKind::Tabs, "tabs", "TabsContentAssetContainer"},
    {RowKind::Shelf, "ShelfContainer", "ScrollingContentAssetContainer"},
    {RowKind::Grid, "GridContainer", "GridContentAssetContainer"},
    {RowKind::Hero, "HeroContainer", "HeroScrollingContentAssetContainer", true, true},
    {RowKind::FullBleedHero, "HeroFullBleedContainer", "FullBleedScrollingContentAssetContainer", true, true},
    {RowKind::InteractiveHero, "HeroContainer", "InteractiveHeroContentAssetContainer", true},
    {RowKind::SingleHero, "HeroContainer", "SingleHeroContentAssetContainer", true},
    {RowKind::InlineHero, "heroInline", "HeroInlineContentAssetContainer"},
    {RowKind::Placeholder, "PlaceholderContentAssetContainer", "PlaceholderContentAssetContainer"},
    {RowKind::EmptyHero, "EmptyHeroContainer", "EmptyHeroContainer"},
};

static_assert(HasEach<RowKind::Kind>(RowKinds, &KindInfo::Kind));

const KindInfo& KindOf(RowKind::Kind kind) {
    return *std::ranges::find(RowKinds, kind, &KindInfo::Kind);
}
} // namespace

ContentAssetContainer::ContentAssetContainer(Options options) : options_(std::move(options)) {
    const auto& [presenter, configuration] = std::tie(options_.Presenter, options_.Configuration);
    REQUIRE(presenter, configuration);
    const QString style = LayoutStyle();
    context_ = New<TileContext>(
        presenter,
        TilePlace{
            .LayoutKey = ContentClass(),
            .SubType = style,
            .IsOriginalsBadgeSuppressed =
                presenter->Layouts->IsOriginalsBadgeSuppressed(ContentClass(), Style()),
        }
    );
    context_->Container = Weak<ITileContainer>(this);
    context_->SetId = MemberOf(options_.LayoutSet, &Logic::LayoutSet::SetId);
    // A user who picks one episode out of many series is offered nothing after it.
    context_->IsUpNextDisabled =
        Style().compare(configuration->EpisodesContentClass, Qt::CaseInsensitive) == 0;
    const auto addButtons = [this](Logic::TileContainerType type, VirtualContainerKind kind) {
        const auto buttons = New<VirtualTileContainer>(type);
        buttons->Kind = kind;
        buttons->ParentContainer = Weak<ITileContainer>(this);
        TileContainers.Add(buttons);
    };
    if (Kind() == RowKind::SingleHero)
        addButtons(Logic::TileContainerType::Collection, VirtualContainerKind::SingleHero);
    if (Kind() != RowKind::InlineHero)
        return;

    HorizontalPositionIndex = 1;
    addButtons(Logic::TileContainerType::HeroInlineDetailsCta, VirtualContainerKind::Plain);
    if (const auto collection = MemberOf(options_.LayoutSet, &Logic::LayoutSet::Collection))
        SetLinkedCollection(New<ContentAsset>(collection, context_));
}

// Some heroes are laid out alike, whatever their style.
QString ContentAssetContainer::LayoutStyle() const {
    const List<QString>& byType = options_.Configuration->ContainersThatUseTypeInsteadOfContainerStyle;
    const bool isByType = Contains(byType, KindOf(Kind()).ClassName);
    return isByType ? TypeKey() : Style();
}

QString ContentAssetContainer::TypeKey() const {
    return KindOf(Kind()).TypeKey;
}

bool ContentAssetContainer::IsHero() const {
    return KindOf(Kind()).IsHero;
}

bool ContentAssetContainer::ManagesInitialFocus() const {
    return KindOf(Kind()).ManagesInitialFocus;
}

bool ContentAssetContainer::ContainsAsset(const KavoAsset& asset) const {
    if (LinkedCollection() && LinkedCollection()->Asset().Get() == &asset)
        return true;
    for (int i = 0; i < assets_->Count(); ++i)
        if ((*assets_)[i]->Asset().Get() == &asset)
            return true;
    return false;
}

// The tile that has shown this title, or an episode that has gone in favour of this one.
static int FindTileOf(
    const ContentAsset& title, const Ui::ObservableList<ContentAsset>& tiles, const Ui::ItemsSource& fresh
) {
    const int own = tiles.IndexOfId(title.Id());
    for (int i = 0; own < 0 && !title.SeriesId().isEmpty() && i < tiles.Count(); ++i)
        if (tiles[i]->SeriesId() == title.SeriesId() && fresh.IndexOfId(tiles[i]->Id()) < 0)
            return i;
    return own;
}

void ContentAssetContainer::Refresh(
    const ContentAssetContainer& fresh, PagedList<ContentAsset>::Source furtherPages
) {
    auto tiles = List<Ref<ContentAsset>>::Empty();
    for (int i = 0; i < fresh.assets_->Count(); ++i) {
        const auto tile = New<ContentAsset>((*fresh.assets_)[i]->Asset(), context_);
        const int known = FindTileOf(*tile, *assets_, *fresh.assets_);
        if (known >= 0)
            (*assets_)[known]->Update(*tile);
        tiles.Add(known >= 0 ? (*assets_)[known] : tile);
    }
    options_.LayoutSet = fresh.LayoutSet();
    context_->SetId = fresh.context_->SetId;
    assets_->Reset(tiles, std::move(furtherPages));
    if (std::exchange(options_.Title, fresh.Title()) != fresh.Title())
        Q_EMIT titleChanged();
}

// ---- Layout

bool ContentAssetContainer::ShouldRender() const {
    const PageLayouts& layouts = *context_->Presenter->Layouts;
    const auto set = layouts.GetLayoutSet(ContentClass(), LayoutStyle());
    const bool isWanted = MemberOf(set, &PageLayoutSet::ShouldRender).value_or(true);
    return assets_->Count() > 0 && isWanted && layouts.IsAllowListed(Style());
}

bool ContentAssetContainer::ShouldRenderTitle() const {
    const auto set = context_->Presenter->Layouts->GetLayoutSet(ContentClass(), LayoutStyle());
    return !isTitleSuppressed_ && Kind() != RowKind::Brand && Kind() != RowKind::Featured &&
        MemberOf(set, &PageLayoutSet::ShelfAndGridLayout, &SetLayout::ShouldRenderTitle).value_or(true);
}

void ContentAssetContainer::SuppressTitle(bool isSuppressed) {
    if (std::exchange(isTitleSuppressed_, isSuppressed) != isSuppressed)
        Q_EMIT titleChanged();
}

void ContentAssetContainer::SetNumberOfColumns(int columns) {
    numberOfColumns_ = columns;
    if (Kind() == RowKind::Grid)
        assets_->SetColumns(columns);
}

Ref<TileLayout> ContentAssetContainer::LayoutAt(double windowWidth) const {
    return context_->Presenter->Layouts->GetTileLayout(ContentClass(), LayoutStyle(), windowWidth);
}

int ContentAssetContainer::columnsAt(double windowWidth) const {
    const int columns = MemberOf(LayoutAt(windowWidth), &TileLayout::Tiles);
    if (Kind() != RowKind::Brand)
        return columns > 0 ? columns : options_.Configuration->DefaultLayoutTilesPerRow;
    // All brands stand side by side, unless the window is so narrow that the layout wants fewer tiles.
    constexpr int Fewest = 3; // or one tile would fill the screen
    constexpr double FullWidth = 1920;
    const int all = std::max(Fewest, assets_->Count());
    const bool isNarrow = columns < MemberOf(LayoutAt(FullWidth), &TileLayout::Tiles);
    return isNarrow ? std::clamp(columns, 1, all) : all;
}

static Ref<ImageLayout> TileImage(const Ref<TileLayout>& layout, const QString& key) {
    const Ref<ImageLayout>* image = layout ? layout->Images.Find(key) : nullptr;
    return image ? *image : nullptr;
}

double ContentAssetContainer::aspectRatioAt(double windowWidth) const {
    const auto image = TileImage(LayoutAt(windowWidth), options_.Configuration->DefaultTileImageKey);
    const double aspectRatio = MemberOf(image, &ImageLayout::AspectRatio);
    return aspectRatio > 0 ? aspectRatio : AspectRatios::SixteenByNine;
}

bool ContentAssetContainer::isAnimatedAt(double windowWidth) const {
    const auto image = TileImage(LayoutAt(windowWidth), options_.Configuration->DefaultTileImageKey);
    return MemberOf(image, &ImageLayout::Hover) == ImageHoverBehavior::Animate;
}

int ContentAssetContainer::ItemsBeforeMore() const {
    if (Kind() == RowKind::InteractiveHero)
        return options_.Configuration->HeroInteractiveIndexFromEndToTrigger;
    return Kind() == RowKind::Grid
        ? options_.Configuration->GridContainerDefaultIndexFromEndToTrigger
        : options_.Configuration->HorizontalPagingShelfDefaultIndexFromEndToTrigger;
}

int ContentAssetContainer::AutoRotateMilliseconds() const {
    return int(ToSeconds(options_.Configuration->HeroAutoRotateDuration) * 1000);
}

} // namespace Pryx::Logic

#include "moc_ContentAssetContainer.cpp"
