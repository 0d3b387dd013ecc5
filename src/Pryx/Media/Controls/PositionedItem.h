#pragma once
// PositionedItem: something with a place on a line of values, such as a marker on a timeline. See
// PositionedItemsPanel.

#include "Platform/Ui/ViewModel.h"

#include <QRectF>

namespace Pryx::Media {

namespace MarkerAlignment {
Q_NAMESPACE
QML_ELEMENT
enum Alignment { Center, Stretch }; // on its position; from there over its duration
Q_ENUM_NS(Alignment)
} // namespace MarkerAlignment

class PositionedItem : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(double, Position, position, 0)
    PROPERTY(double, Duration, duration, 0)
    PROPERTY(Pryx::Media::MarkerAlignment::Alignment, Alignment, alignment, MarkerAlignment::Center)
    PROPERTY(double, DrawnWidth, drawnWidth, 0)

public:
    explicit PositionedItem(double position = 0, double duration = 0) {
        SetPosition(position);
        SetDuration(duration);
    }
};

struct PositionedRange {
    double Minimum = 0;
    double Maximum = 100;
    std::optional<double> From = {}; // only what lies between these two is shown; the scale stays
    std::optional<double> To = {};
};

// Where an item of the given size lies on a panel; empty when it is out of sight.
QRectF PlaceItem(const PositionedItem& item, QSizeF size, QSizeF panel, const PositionedRange& range);

// The first item at the position: a point under half its width, a span between its ends.
Ref<PositionedItem> FindItemAt(
    const ::Ui::ObservableList<PositionedItem>& items, double position, double pixelsPerUnit
);

} // namespace Pryx::Media
