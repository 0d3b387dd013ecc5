#pragma once
// Which template draws the tiles of a row, and in which shape: tables, by configuration, style and set.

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

TileTemplate::Family ChooseTemplate(const Logic::ContentAssetContainer& row, const Logic::ContentAsset& tile);
double ChooseAspectRatio(const Logic::ContentAssetContainer& row, double windowWidth);

} // namespace Pryx::UI
