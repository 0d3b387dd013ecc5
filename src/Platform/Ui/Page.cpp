#include "Page.h"

namespace Ui {

Page* Page::Around(const QQuickItem* item) {
    while (item && !qobject_cast<const Page*>(item))
        item = item->parentItem();
    return const_cast<Page*>(static_cast<const Page*>(item));
}

} // namespace Ui

#include "moc_Page.cpp"
