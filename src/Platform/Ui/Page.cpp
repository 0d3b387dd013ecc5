#include "Page.h"

namespace Ui {

Page* Page::Around(const QQuickItem* item) {
    while (item && !qobject_cast<const Page*>(item))
        item = item->parentItem();
    return const_cast<Page*>(static_cast<const Page*>(item));
}

// Without a view model the page is given up: see PageView.
void Page::componentComplete() {
    if (viewModel_)
        Control::componentComplete();
    else
        QQuickItem::componentComplete();
}

} // namespace Ui

#include "moc_Page.cpp"
