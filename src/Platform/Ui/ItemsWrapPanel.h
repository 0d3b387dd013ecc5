#pragma once
// ItemsWrapPanel: places items of free sizes side by side, and begins a new line where the next does not fit.
// Either its children are the items, or, for long lists in a Flickable, it makes only those in and near the
// view:
//     ItemsWrapPanel { width: 600; Repeater { … } }
//     ItemsWrapPanel { width: 600; items: vm.tags; itemTemplate: Chip { required property Tag item }; measureItem: tag => Qt.size(…) }

#include "Control.h"

#include <map>
#include <QQmlComponent>

namespace Ui {

class ItemsWrapPanel : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(Qt::Orientation, Orientation, orientation, Qt::Horizontal)
    PROPERTY(double, CacheLength, cacheLength, 2) // views' worth of items that are kept beside those in sight
    PROPERTY(Ui::ItemsSource*, Items, items, nullptr)
    PROPERTY(QQmlComponent*, ItemTemplate, itemTemplate, nullptr)
    PROPERTY(QJSValue, MeasureItem, measureItem)

public:
    using Control::Control;

    struct Range {
        int First = -1;
        int Last = -1;
    };

    bool IsVirtualizing() const;
    const std::vector<QRectF>& Layout() const { return layout_; }
    Range Visible() const { return visible_; }
    Range Cached() const { return cached_; }

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnLoaded() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void updatePolish() override;

private:
    void BuildLines(const std::vector<QSizeF>& sizes);
    void ArrangeChildren();
    void ArrangeItems();
    Range FindVisible() const;
    void DropContainers(Range kept);
    Q_SLOT void InvalidateLayout() { polish(); }

    std::vector<QRectF> layout_;
    Range visible_;
    Range cached_;
    std::map<int, QQuickItem*> containers_;
    std::vector<QMetaObject::Connection> itemsChanged_;
};

} // namespace Ui
