/*
 * Turns values into places on a panel and finds the item at a value. The two meet in DrawnWidth,
 * which sets how far from its position a point can still be hit; a point with a drawn width of 0
 * is not found.
 */
#include "PositionedItem.h"

namespace Pryx::Media {

QRectF PlaceItem(const PositionedItem& item, QSizeF size, QSizeF panel, const PositionedRange& range) {
    const double length = range.Maximum - range.Minimum;
    const double position = item.Position();
    const bool isInSight =
        position >= range.From.value_or(range.Minimum) && position <= range.To.value_or(range.Maximum);
    if (!isInSight || length <= 0)
        return {};
    // With values from 0 to 100 on a panel 500 wide the scale is 5, so a centred item 10 wide at
    // 20 gets x = 100 - 5 = 95.
    const double scale = panel.width() / length;
    const double x = (position - range.Minimum) * scale;
    const double y = (panel.height() - size.height()) / 2;
    if (item.Alignment() == MarkerAlignment::Stretch)
        return {x, y, item.Duration() * scale, size.height()};
    return {x - size.width() / 2, y, size.width(), size.height()};
}

Ref<PositionedItem> FindItemAt(
    const ::Ui::ObservableList<PositionedItem>& items, double position, double pixelsPerUnit
) {
    for (int i = 0; i < items.Count(); ++i) {
        const Ref<PositionedItem> item = items[i];
        const double distance = position - item->Position();
        // The ends of a span do not count. A point drawn 10 wide at 2 pixels per unit is hit less
        // than 2.5 units away.
        const bool isHit = item->Duration() > 0 ? distance > 0 && distance < item->Duration()
                                                : item->DrawnWidth() / 2 > std::abs(distance) * pixelsPerUnit;
        if (isHit)
            return item;
    }
    return {};
}

} // namespace Pryx::Media

#include "moc_PositionedItem.cpp"
