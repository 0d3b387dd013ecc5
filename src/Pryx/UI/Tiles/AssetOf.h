#pragma once
// AssetOf: the title that a control stands for: what it hands to its command. Absent for every other element,
// also for what is inside a tile.

#include "Pryx/Logic/Content/Presentation/ContentAsset.h"

class QQuickItem;

namespace Pryx::UI {

inline constexpr char AssetOfControl[] = "parameter"; // of a Pressable

Ref<Logic::ContentAsset> AssetOf(const QQuickItem& element);

} // namespace Pryx::UI
