/*
 * Lays out child elements in Qt's polish step. Changes of size, children or properties only ask
 * for a polish, so several of them before a frame cost one layout.
 */
#include "PositionedItemsPanel.h"

#include <cmath>

namespace Pryx::Media {

void PositionedItemsPanel::geometryChange(const QRectF& now, const QRectF& before) {
    Control::geometryChange(now, before);
    polish();
}

void PositionedItemsPanel::itemChange(ItemChange change, const ItemChangeData& data) {
    Control::itemChange(change, data);
    if (change == ItemChildAddedChange || change == ItemChildRemovedChange)
        polish();
}

void PositionedItemsPanel::updatePolish() {
    PositionedRange range{Minimum(), Maximum()};
    // NaN must not get into the range: comparisons with it are false, so PlaceItem would take
    // every item for out of sight.
    if (!DisplayAllItems() && !std::isnan(MinPosition()))
        range.From = MinPosition();
    if (!DisplayAllItems() && !std::isnan(MaxPosition()))
        range.To = MaxPosition();
    for (QQuickItem* child : childItems()) {
        const auto* element = qobject_cast<PositionedElement*>(child);
        PositionedItem* item = element ? element->Item() : nullptr;
        if (!item) // the Repeater
            continue;
        // The implicit size, since the size itself is overwritten below: an item once out of sight
        // has size zero and would never come back.
        const QSizeF wanted(child->implicitWidth(), child->implicitHeight());
        const QRectF place = PlaceItem(*item, wanted, size(), range);
        child->setPosition(place.topLeft());
        child->setSize(place.size());
        item->SetDrawnWidth(place.width());
    }
}

} // namespace Pryx::Media

#include "moc_PositionedItemsPanel.cpp"
