#pragma once
// Which template draws the tiles of a row, and in which shape: tables, by configuration, style and set.

#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"

namespace Pryx::UI {

namespace TileTemplate = Logic::TileTemplate;

TileTemplate::Family ChooseTemplate(const Logic::ContentAssetContainer& row, const Logic::ContentAsset& tile);
double ChooseAspectRatio(const Logic::ContentAssetContainer& row, double windowWidth);

} // namespace Pryx::UI
