/*
 * Keeps the two page flags in step with the scroll area's position and sizes, and turns a distance
 * into scrolling along the one axis in use.
 */
#include "PagingScroller.h"

#include "Platform/Ui/ScrollViewer.h"

namespace Pryx::UI {

void PagingScroller::OnApplyTemplate() {
    const auto across = {SIGNAL(contentXChanged()), SIGNAL(contentWidthChanged()), SIGNAL(widthChanged())};
    const auto down = {SIGNAL(contentYChanged()), SIGNAL(contentHeightChanged()), SIGNAL(heightChanged())};
    // The axis is chosen here once, when the template is applied.
    for (const char* signal : IsHorizontal() ? across : down)
        connect(ScrollArea(), signal, this, SLOT(UpdatePages()));
    UpdatePages();
}

// Less than half a pixel is no page.
void PagingScroller::UpdatePages() {
    const Ui::ScrollViewer* viewer = Ui::ScrollViewer::Of(ScrollArea());
    const QSizeF room = viewer->Extent() - viewer->Viewport();
    const double offset = IsHorizontal() ? viewer->Offset().x() : viewer->Offset().y();
    SetHasPreviousPage(offset > 0.5);
    // With an extent of 1000 and a viewport of 400, an offset of 600 leaves 0: no next page.
    SetHasNextPage((IsHorizontal() ? room.width() : room.height()) - offset > 0.5);
}

void PagingScroller::scrollBy(double distance) {
    const double across = IsHorizontal() ? distance : 0;
    // One of the two is always 0.
    Ui::ScrollViewer::Of(ScrollArea())->scrollBy(across, distance - across);
}

} // namespace Pryx::UI

#include "moc_PagingScroller.cpp"
