#pragma once
// Which template draws the tiles of a row, and in which shape: tables, by configuration, style and set.

#include "Pryx/Config/ContentConfiguration.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"

namespace Pryx::UI {

namespace TileTemplate = Logic::TileTemplate;

struct TemplateInfo {
    TileTemplate::Family Family;
    const char* Component; // in TileTemplates.qml
    int TextLines;         // below the picture, in a row
};

const TemplateInfo& InfoOf(TileTemplate::Family family);
TileTemplate::Family ChooseTemplate(const Logic::ContentAssetContainer& row, const Logic::ContentAsset& tile);
double ChooseAspectRatio(const Logic::ContentAssetContainer& row, double windowWidth);

} // namespace Pryx::UI
