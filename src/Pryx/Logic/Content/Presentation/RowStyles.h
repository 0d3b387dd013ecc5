#pragma once
// RowStyle: all that follows from the style of a row, a line for each style in the .cpp. What the
// configuration or the layout document says of a row goes before it.
//     RowStyle::Named("heroInline").Kind

#include "Pryx/Logic/Content/Model/KavoImages.h"

#include <QtQml/qqmlregistration.h>

namespace Pryx::Logic {

namespace RowKind {
Q_NAMESPACE
QML_ELEMENT
enum Kind : int {
    Brand,
    Featured,
    Tabs,
    Shelf,
    Grid,
    Hero,            // turns by itself
    FullBleedHero,   // the same over the whole width
    InteractiveHero, // shows the title whose tile has the focus
    SingleHero,
    InlineHero, // leads to a collection
    Placeholder,
    EmptyHero // keeps the place of a hero that is not shown
};
Q_ENUM_NS(Kind)
} // namespace RowKind

// What draws the tiles of a row.
namespace TileTemplate {
enum Family : int {
    Standard, // a picture of any shape
    Hero,
    ContinueWatching,
    Episode,
    Brand,
    Logo,
    Blockbuster,
    EditorialPanel,
    EditorialPanelLarge
};
} // namespace TileTemplate

// What a screen reader says of a tile.
enum class TileSpeech { Title, Hero, Brand, Panel, Started };

struct PictureShape {
    ImagePurpose Purpose;
    double AspectRatio;
};
using PictureShapes = std::vector<PictureShape>; // in the order of preference

inline const PictureShapes Stills{
    {ImagePurpose::Thumbnail, AspectRatios::SixteenByNine},
    {ImagePurpose::Thumbnail, AspectRatios::FourByThree},
    {ImagePurpose::Thumbnail, AspectRatios::Any}
};

struct RowStyle {
    const char* Name = "";
    std::optional<RowKind::Kind> Kind{}; // else the type of the row decides
    TileTemplate::Family Template = TileTemplate::Standard;
    TileSpeech Speech = TileSpeech::Title;
    PictureShapes Pictures{}; // of the tiles; empty: one of the tile's own shape
    PictureShapes Focused{};  // in their place while the tile has the focus; most have none
    bool IsFullBleed = false;

    static const RowStyle& Named(const QString& name); // in any case; one without a line is a plain row
};

} // namespace Pryx::Logic
