#pragma once
// PositionedItemsPanel: lays out along a line of values what shows PositionedItems:
//     PositionedItemsPanel {
//         minimum: 0; maximum: 3600
//         Repeater { model: timeline.markers; PositionedElement { required item; … } }
//     }

#include "Platform/Ui/Control.h"
#include "PositionedItem.h"

namespace Pryx::Media {

class PositionedElement : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(Pryx::Media::PositionedItem*, Item, item, nullptr)

public:
    using Control::Control;
};

class PositionedItemsPanel : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(double, Minimum, minimum, 0)
    PROPERTY(double, Maximum, maximum, 100)
    PROPERTY(bool, DisplayAllItems, displayAllItems, true) // otherwise only those between the next two
    PROPERTY(double, MinPosition, minPosition, std::numeric_limits<double>::quiet_NaN()) // NaN: no bound
    PROPERTY(double, MaxPosition, maxPosition, std::numeric_limits<double>::quiet_NaN())

public:
    using Control::Control;

protected:
    void OnPropertyChanged(const QString& /*name*/) override { polish(); }
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void updatePolish() override;
};

} // namespace Pryx::Media
