#pragma once
// PagingScroller: scrolls its content, also by whole pages, with buttons for a mouse, whose wheel scrolls the
// page around it.
//     PagingScroller { contentWidth: tiles.width; padding: 2 * Theme.edge; ItemsPanel { id: tiles; … } }

#include "Platform/Ui/Control.h"

namespace Pryx::UI {

class PagingScroller : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(PagingScrollerCode)
    PROPERTY(QQuickItem*, ScrollArea, scrollArea, nullptr)
    PROPERTY(Qt::Orientation, Orientation, orientation, Qt::Horizontal)
    PROPERTY(double, Padding, padding, 0) // a page is so much shorter than what is in sight
    PROPERTY(bool, HasPreviousPage, hasPreviousPage, false)
    PROPERTY(bool, HasNextPage, hasNextPage, false)

public:
    using Control::Control;

    Q_INVOKABLE void scrollToPreviousPage() { ScrollByPages(-1); }
    Q_INVOKABLE void scrollToNextPage() { ScrollByPages(1); }
    Q_INVOKABLE void scrollBy(double distance);

protected:
    void OnApplyTemplate() override;

private:
    bool IsHorizontal() const { return Orientation() == Qt::Horizontal; }
    void ScrollByPages(int pages) { scrollBy(pages * ((IsHorizontal() ? width() : height()) - Padding())); }
    Q_SLOT void UpdatePages();
};

} // namespace Pryx::UI
