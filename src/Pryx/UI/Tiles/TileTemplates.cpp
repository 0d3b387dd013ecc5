#include "TileTemplates.h"

namespace Pryx::UI {

using Logic::ContentAssetContainer;

namespace {
using enum TileTemplate::Family;
namespace RowKind = Logic::RowKind;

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

constexpr Named Styles[] = {
    {"brand", Brand},
    {"brandSix", Brand},
    {"poster", Blockbuster},
    {"editorialPanel", EditorialPanel},
    {"heroInline", EditorialPanel},
    {"editorialPanelLarge", EditorialPanelLarge},
};

constexpr const char* StartedSets[] = {"BookmarkSet", "ContinueWatchingSet"};
constexpr const char* StartedStyles[] = {"ContinueWatchingSet", "continueWatching"};

bool Is(const QString& text, const char* name) {
    return text.compare(QLatin1StringView(name), Qt::CaseInsensitive) == 0;
}

template <std::size_t Count>
bool IsOneOf(const QString& text, const char* const (&names)[Count]) {
    return std::ranges::any_of(names, [&](const char* name) { return Is(text, name); });
}

template <std::size_t Count>
const Named* Find(const Named (&table)[Count], const QString& name) {
    const auto row = std::ranges::find_if(table, [&](const Named& named) { return Is(name, named.Name); });
    return row == std::end(table) ? nullptr : row;
}

QString SetTypeOf(const ContentAssetContainer& row) {
    return Logic::MemberOf(row.LayoutSet(), &Logic::LayoutSet::Type);
}

QString StyleOf(const ContentAssetContainer& row) {
    return row.Style().isEmpty() ? SetTypeOf(row) : row.Style();
}

const Named* FindOverride(const ContentAssetContainer& row) {
    const Dict<QString>* ofPage =
        row.Configuration().TileTemplateOverridesByLayoutKey.Find(row.ContentClass());
    const QString* name = ofPage ? ofPage->Find(StyleOf(row)) : nullptr;
    return name ? Find(Overrides, *name) : nullptr;
}
} // namespace

TileTemplate::Family ChooseTemplate(const ContentAssetContainer& row, const Logic::ContentAsset& tile) {
    if (const Named* wanted = FindOverride(row))
        return wanted->Family;
    if (row.IsHero())
        return Standard;
    const QString style = StyleOf(row);
    if (const Named* byStyle = Find(Styles, style))
        return byStyle->Family;
    const bool isVideo = bool(tile.Asset().As<Logic::KavoVideo>()); // not a series or a collection
    if (isVideo && (IsOneOf(SetTypeOf(row), StartedSets) || IsOneOf(style, StartedStyles)))
        return ContinueWatching;
    if (Is(style, "collectionLogos"))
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

#include "moc_TileTemplates.cpp"
