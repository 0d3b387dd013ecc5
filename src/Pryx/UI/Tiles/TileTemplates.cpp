#include "TileTemplates.h"

namespace Pryx::UI {

namespace {
using enum TileTemplate::Family;
namespace RowKind = Logic::RowKind;

struct Named {
    const char* Name;
    TileTemplate::Family Family;
};

// As the configuration calls them. One family serves every width.
constexpr Named Overrides[] = {
    {"OneByOneTemplate", Standard},
    {"SixByFiveTemplate", Standard},
    {"SixteenByNineThreeUpTemplate", Standard},
    {"SixteenByNineFourUpTemplate", Standard},
    {"SixteenByNineFiveUpTemplate", Standard},
    {"HeroTemplate", Hero},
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
    {"collectionLogos", Logo},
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
std::optional<TileTemplate::Family> Find(const Named (&table)[Count], const QString& name) {
    for (const Named& row : table)
        if (Is(name, row.Name))
            return row.Family;
    return {};
}

std::optional<TileTemplate::Family> FindOverride(
    const TileQuestion& question, const Config::ContentConfiguration& configuration
) {
    const Dict<QString>* ofPage = configuration.TileTemplateOverridesByLayoutKey.Find(question.ContentClass);
    const QString* name = ofPage ? ofPage->Find(question.Style) : nullptr;
    return name ? Find(Overrides, *name) : std::nullopt;
}
} // namespace

TileTemplate::Family ChooseTemplate(
    const TileQuestion& question, const Config::ContentConfiguration& configuration
) {
    if (const auto wanted = FindOverride(question, configuration))
        return *wanted;
    if (question.Kind == RowKind::Hero || question.Kind == RowKind::FullBleedHero ||
        question.Kind == RowKind::InteractiveHero)
        return Hero;
    if (const auto byStyle = Find(Styles, question.Style))
        return *byStyle;
    if (question.IsVideo &&
        (IsOneOf(question.SetType, StartedSets) || IsOneOf(question.Style, StartedStyles)))
        return ContinueWatching;
    if (question.IsVideo &&
        question.Style.compare(configuration.EpisodesContentClass, Qt::CaseInsensitive) == 0)
        return Episode;
    return Standard;
}

TileTemplate::Family ChooseTemplate(
    const Logic::ContentAssetContainer& row, const Logic::ContentAsset& tile
) {
    const QString setType = Logic::Follow(row.LayoutSet(), &Logic::LayoutSet::Type);
    return ChooseTemplate(
        {
            .Kind = row.Kind(),
            .ContentClass = row.ContentClass(),
            .Style = row.Style().isEmpty() ? setType : row.Style(),
            .SetType = setType,
            .IsVideo = bool(tile.Asset().As<Logic::KavoVideo>()),
        },
        row.Configuration()
    );
}

} // namespace Pryx::UI

#include "moc_TileTemplates.cpp"
