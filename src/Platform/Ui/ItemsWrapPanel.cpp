#include "ItemsWrapPanel.h"

#include "ScrollViewer.h"

#include <QQmlEngine>

namespace Ui {

bool ItemsWrapPanel::IsVirtualizing() const {
    return Items() && ItemTemplate() && MeasureItem().isCallable() && ScrollViewer::Around(this);
}

void ItemsWrapPanel::OnPropertyChanged(const QString& name) {
    if (name == ItemsProperty) {
        const auto anew = [this] {
            DropContainers({});
            polish();
        };
        for (const auto& connection : std::exchange(itemsChanged_, {}))
            disconnect(connection);
        if (Items())
            itemsChanged_ = {
                connect(Items(), &ItemsSource::countChanged, this, anew),
                connect(Items(), &ItemsSource::modelReset, this, anew),
                connect(Items(), &ItemsSource::rowsMoved, this, anew),
                connect(Items(), &ItemsSource::dataChanged, this, anew),
            };
        anew();
    }
    polish();
}

void ItemsWrapPanel::OnLoaded() {
    if (const ScrollViewer* viewer = ScrollViewer::Around(this)) {
        for (const char* signal :
             {SIGNAL(contentXChanged()),
              SIGNAL(contentYChanged()),
              SIGNAL(widthChanged()),
              SIGNAL(heightChanged())})
            connect(viewer->Flickable(), signal, this, SLOT(InvalidateLayout()), Qt::UniqueConnection);
    }
    polish();
}

void ItemsWrapPanel::itemChange(ItemChange change, const ItemChangeData& data) {
    Control::itemChange(change, data);
    if (Items() || (change != ItemChildAddedChange && change != ItemChildRemovedChange))
        return;
    for (const auto signal :
         {&QQuickItem::widthChanged, &QQuickItem::heightChanged, &QQuickItem::visibleChanged})
        if (change == ItemChildAddedChange)
            connect(data.item, signal, this, &QQuickItem::polish);
    polish();
}

void ItemsWrapPanel::geometryChange(const QRectF& now, const QRectF& before) {
    Control::geometryChange(now, before);
    if (Orientation() == Qt::Horizontal ? now.width() != before.width() : now.height() != before.height())
        polish();
}

void ItemsWrapPanel::updatePolish() {
    if (IsVirtualizing())
        ArrangeItems();
    else
        ArrangeChildren();
}

// No line is lower than one before it.
void ItemsWrapPanel::BuildLines(const std::vector<QSizeF>& sizes) {
    const bool isAcross = Orientation() == Qt::Horizontal;
    const double room = isAcross ? width() : height();
    double along = 0, across = 0, lineHeight = 0;
    layout_.clear();
    for (const QSizeF& own : sizes) {
        const QSizeF size = isAcross ? own : own.transposed();
        if (room < along + size.width()) {
            along = 0;
            across += lineHeight;
        }
        layout_.emplace_back(isAcross ? QPointF(along, across) : QPointF(across, along), own);
        along += size.width();
        lineHeight = std::max(lineHeight, size.height());
    }
    if (isAcross)
        setImplicitHeight(across + lineHeight);
    else
        setImplicitWidth(across + lineHeight);
}

void ItemsWrapPanel::ArrangeChildren() {
    QList<QQuickItem*> children = childItems();
    children.removeIf([this](const QQuickItem* child) { // such as a Repeater
        return child->size().isEmpty() || (isVisible() && !child->isVisible());
    });
    std::vector<QSizeF> sizes;
    for (const QQuickItem* child : children)
        sizes.push_back(child->size());
    BuildLines(sizes);
    for (int i = 0; i < children.size(); ++i)
        children[i]->setPosition(layout_[i].topLeft());
    cached_ = visible_ = children.empty() ? Range() : Range{0, int(children.size()) - 1};
}

void ItemsWrapPanel::ArrangeItems() {
    std::vector<QSizeF> sizes;
    for (int i = 0; i < Items()->Count(); ++i) {
        const QJSValue size = MeasureItem().call({qmlEngine(this)->newQObject(Items()->At(i).Get())});
        sizes.push_back(size.toVariant().toSizeF());
    }
    BuildLines(sizes);
    cached_ = visible_ = FindVisible();
    const int margin = int(CacheLength() * (visible_.Last - visible_.First + 1) / 2);
    if (visible_.First >= 0)
        cached_ = {
            std::max(0, visible_.First - margin), std::min(int(sizes.size()) - 1, visible_.Last + margin)
        };
    DropContainers(cached_);
    for (int i = cached_.First; i >= 0 && i <= cached_.Last; ++i) {
        QQuickItem*& container = containers_[i];
        if (!container) {
            const QVariantMap item{{"item", QVariant::fromValue<QObject*>(Items()->At(i).Get())}};
            container = qobject_cast<QQuickItem*>(
                ItemTemplate()->createWithInitialProperties(item, ItemTemplate()->creationContext())
            );
            if (!container) {
                qWarning() << "An item template cannot be created:" << ItemTemplate()->errors();
                return;
            }
            container->setParent(this);
            container->setParentItem(this);
        }
        container->setPosition(layout_[i].topLeft());
        container->setSize(layout_[i].size());
    }
}

ItemsWrapPanel::Range ItemsWrapPanel::FindVisible() const {
    const QRectF view = mapRectFromScene(SceneRect(ScrollViewer::Around(this)->Flickable()));
    Range range;
    for (int i = 0; i < int(layout_.size()); ++i)
        if (layout_[i].intersects(view))
            range = {range.First < 0 ? i : range.First, i};
    return range;
}

void ItemsWrapPanel::DropContainers(Range kept) {
    std::erase_if(containers_, [kept](const auto& entry) {
        const bool goes = entry.first < kept.First || entry.first > kept.Last;
        if (goes)
            Dispose(entry.second);
        return goes;
    });
}

} // namespace Ui

#include "moc_ItemsWrapPanel.cpp"
