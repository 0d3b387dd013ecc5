#include "TileTemplates.h"

#include "Platform/Foundation/CompleteTable.h"

namespace Pryx::UI {

using Logic::ContentAssetContainer;

namespace {
using enum TileTemplate::Family;
namespace RowKind = Logic::RowKind;

constexpr TemplateInfo Templates[] = {
    {Standard, "standard", 1},
    {Hero, "hero", 1},
    {ContinueWatching, "continueWatching", 3},
    {Episode, "episode", 3},
    {Brand, "brand", 0},
    {Logo, "logo", 1},
    {Blockbuster, "poster", 1},
    {EditorialPanel, "editorialPanel", 0},
    {EditorialPanelLarge, "editorialPanelLarge", 0},
};
static_assert(HasEach<TileTemplate::Family>(Templates, &TemplateInfo::Family));

struct Named {
    const char* Name;
    TileTemplate::Family Family;
    double AspectRatio = 0; // 0: as the layout says
};

// As the configuration calls them. One family serves every width.
constexpr Named Overrides[] = {
    {"OneByOneTemplate", Standard, Logic::AspectRatios::OneByOne},
    {"SixByFiveTemplate", Standard, Logic::AspectRatios::SixByFive},
    {"SixteenByNineThreeUpTemplate", Standard, Logic::AspectRatios::SixteenByNine},
    {"SixteenByNineFourUpTemplate", Standard, Logic::AspectRatios::SixteenByNine},
    {"SixteenByNineFiveUpTemplate", Standard, Logic::AspectRatios::SixteenByNine},
    {"HeroTemplate", Hero, Logic::AspectRatios::ThreePointNineOne},
    {"BrandTemplate", Brand},
    {"BrandSixTemplate", Brand},
    {"EditorialPanelTemplate", EditorialPanel},
    {"EditorialPanelLargeTemplate", EditorialPanelLarge},
    {"BlockbusterTemplate", Blockbuster},
    {"LogoTemplate", Logo},
};

constexpr const char* StartedSets[] = {"BookmarkSet", "ContinueWatchingSet"};

bool Is(const QString& text, const char* name) {
    return text.compare(QLatin1StringView(name), Qt::CaseInsensitive) == 0;
}

QString SetTypeOf(const ContentAssetContainer& row) {
    return Logic::MemberOf(row.LayoutSet(), &Logic::LayoutSet::Type);
}

bool HasStartedSet(const ContentAssetContainer& row) {
    return std::ranges::any_of(StartedSets, [&](const char* type) { return Is(SetTypeOf(row), type); });
}

QString StyleOf(const ContentAssetContainer& row) {
    return row.Style().isEmpty() ? SetTypeOf(row) : row.Style();
}

const Named* FindOverride(const ContentAssetContainer& row) {
    const Dict<QString>* ofPage =
        row.Configuration().TileTemplateOverridesByLayoutKey.Find(row.ContentClass());
    const QString* name = ofPage ? ofPage->Find(StyleOf(row)) : nullptr;
    if (!name)
        return nullptr;
    const auto named =
        std::ranges::find_if(Overrides, [&](const Named& each) { return Is(*name, each.Name); });
    return named == std::end(Overrides) ? nullptr : named;
}
} // namespace

const TemplateInfo& InfoOf(TileTemplate::Family family) {
    return *std::ranges::find(Templates, family, &TemplateInfo::Family);
}

TileTemplate::Family ChooseTemplate(const ContentAssetContainer& row, const Logic::ContentAsset& tile) {
    if (const Named* wanted = FindOverride(row))
        return wanted->Family;
    if (row.IsHero())
        return Standard;
    const QString style = StyleOf(row);
    const TileTemplate::Family ofStyle = Logic::RowStyle::Named(style).Template;
    if (ofStyle != Standard && ofStyle != ContinueWatching && ofStyle != Logo)
        return ofStyle;
    const bool isVideo = bool(tile.Asset().As<Logic::KavoVideo>()); // not a series or a collection
    if (isVideo && (ofStyle == ContinueWatching || HasStartedSet(row)))
        return ContinueWatching;
    if (ofStyle == Logo)
        return Logo;
    if (isVideo && style.compare(row.Configuration().EpisodesContentClass, Qt::CaseInsensitive) == 0)
        return Episode;
    return Standard;
}

double ChooseAspectRatio(const ContentAssetContainer& row, double windowWidth) {
    const Named* wanted = FindOverride(row);
    return wanted && wanted->AspectRatio > 0 ? wanted->AspectRatio : row.aspectRatioAt(windowWidth);
}

} // namespace Pryx::UI
