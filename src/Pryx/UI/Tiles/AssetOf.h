#pragma once
// AssetOf: the title that an element stands for, such as a tile or the button over a carousel. Absent for
// every other element, also for what is inside a tile.

#include "Pryx/Logic/Content/Presentation/ContentAsset.h"

class QQuickItem;

namespace Pryx::UI {

Ref<Logic::ContentAsset> AssetOf(const QQuickItem& element);

} // namespace Pryx::UI
