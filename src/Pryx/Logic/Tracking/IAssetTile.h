#pragma once
// IAssetTile: a tile that is no ContentAsset but stands for a title, such as an episode in a list. Reports
// name it by that title.

#include "Pryx/Logic/Content/Presentation/Tiles.h"

namespace Pryx::Logic {

class IAssetTile : public ITile {
public:
    virtual Ref<KavoAsset> Asset() const = 0;
};

} // namespace Pryx::Logic
