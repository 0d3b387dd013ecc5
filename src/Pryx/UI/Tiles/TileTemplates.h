#pragma once
// Which template draws a row and which its tiles: tables, by the row's kind, style and columns.

#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"

namespace Pryx::UI {

namespace TileTemplate {
Q_NAMESPACE
QML_ELEMENT
enum Family {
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
Q_ENUM_NS(Family)
} // namespace TileTemplate

// All that decides, as plain data.
struct TileQuestion {
    Logic::RowKind::Kind Kind = Logic::RowKind::Shelf;
    QString ContentClass; // of the page
    QString Style;        // of the row, else the type of its set
    QString SetType;
    bool IsVideo = false; // not a series or a collection
};

TileTemplate::Family ChooseTemplate(
    const TileQuestion& question, const Config::ContentConfiguration& configuration
);
TileTemplate::Family ChooseTemplate(const Logic::ContentAssetContainer& row, const Logic::ContentAsset& tile);

} // namespace Pryx::UI
