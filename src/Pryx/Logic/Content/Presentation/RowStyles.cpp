#include "RowStyles.h"

namespace Pryx::Logic {

namespace {
using namespace AspectRatios;

const PictureShapes WhiteMark{{ImagePurpose::TileWhite, SixteenByNine}};
const PictureShapes Squares{{ImagePurpose::Tile, OneByOne}, {ImagePurpose::Logo, OneByOne}};
const PictureShapes Wide{
    {ImagePurpose::HeroTile, ThreePointNineOne}, {ImagePurpose::Hero, ThreePointNineOne}
};
const PictureShapes FullWidth{{ImagePurpose::HeroTile, ThreeByOne}, {ImagePurpose::Hero, ThreeByOne}};

// Some heroes go by the type of their row instead of its style, and have a line by that name.
const RowStyle Styles[] = {
    {.Name = "brand",
     .Kind = RowKind::Brand,
     .Template = TileTemplate::Brand,
     .Speech = TileSpeech::Brand,
     .Focused = WhiteMark},
    {.Name = "brandSix",
     .Kind = RowKind::Brand,
     .Template = TileTemplate::Brand,
     .Speech = TileSpeech::Brand,
     .Focused = WhiteMark},
    {.Name = "featured", .Kind = RowKind::Featured},
    {.Name = "tabs", .Kind = RowKind::Tabs},
    {.Name = "heroInteractive", .Kind = RowKind::InteractiveHero, .Speech = TileSpeech::Hero},
    {.Name = "heroSingle", .Kind = RowKind::SingleHero, .Speech = TileSpeech::Hero},
    {.Name = "heroInline",
     .Kind = RowKind::InlineHero,
     .Template = TileTemplate::EditorialPanel,
     .Speech = TileSpeech::Panel},
    {.Name = "HeroContainer", .Speech = TileSpeech::Hero, .Pictures = Wide},
    {.Name = "HeroFullBleedContainer", .Pictures = FullWidth, .IsFullBleed = true},
    {.Name = "editorialPanel", .Template = TileTemplate::EditorialPanel, .Speech = TileSpeech::Panel},
    {.Name = "editorialPanelLarge", .Template = TileTemplate::EditorialPanelLarge},
    {.Name = "poster", .Template = TileTemplate::Blockbuster},
    {.Name = "collectionLogos", .Template = TileTemplate::Logo, .Pictures = Squares},
    {.Name = "ContinueWatchingSet",
     .Template = TileTemplate::ContinueWatching,
     .Speech = TileSpeech::Started,
     .Focused = Stills},
    {.Name = "continueWatching",
     .Template = TileTemplate::ContinueWatching,
     .Speech = TileSpeech::Started,
     .Focused = Stills},
    {.Name = "episode", .Speech = TileSpeech::Started, .Pictures = Stills},
};
} // namespace

const RowStyle& RowStyle::Named(const QString& name) {
    static const RowStyle plain;
    const auto found = std::ranges::find_if(Styles, [&](const RowStyle& style) {
        return name.compare(QLatin1StringView(style.Name), Qt::CaseInsensitive) == 0;
    });
    return found == std::end(Styles) ? plain : *found;
}

} // namespace Pryx::Logic

#include "moc_RowStyles.cpp"
