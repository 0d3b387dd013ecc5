#include "AssetOf.h"

#include "CarouselListView.h"
#include "Platform/Ui/ItemsPanel.h"

namespace Pryx::UI {

Ref<Logic::ContentAsset> AssetOf(const QQuickItem& element) {
    const QQuickItem* parent = element.parentItem();
    if (const auto* panel = qobject_cast<const Ui::ItemsPanel*>(parent))
        return panel->ItemFromContainer(&element).As<Logic::ContentAsset>();
    for (; parent; parent = parent->parentItem())
        if (const auto* carousel = qobject_cast<const InfiniteCarouselListView*>(parent))
            return carousel->CurrentItem();
    return {};
}

} // namespace Pryx::UI
