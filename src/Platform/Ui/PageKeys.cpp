#include "PageKeys.h"

#include "FocusManager.h"
#include "FocusSearch.h"
#include "ScrollViewer.h"

namespace Ui {

namespace {
bool CanScroll(const ScrollViewer& viewer) {
    return viewer.Extent().height() > viewer.Viewport().height() + 1;
}

void FindLargest(QQuickItem* item, ScrollViewer*& largest) {
    if (!item->isVisible() || !item->isEnabled())
        return;
    ScrollViewer* viewer = ScrollViewer::IsScroller(item) ? ScrollViewer::Of(item) : nullptr;
    if (viewer && CanScroll(*viewer) &&
        (!largest || viewer->Viewport().height() > largest->Viewport().height()))
        largest = viewer;
    for (QQuickItem* child : item->childItems())
        FindLargest(child, largest);
}

bool IsAtEnd(int key, const ScrollViewer& viewer) {
    const double offset = viewer.Goal().y();
    return key == Qt::Key_Home || key == Qt::Key_PageUp
        ? offset <= 1
        : offset >= viewer.Extent().height() - viewer.Viewport().height() - 1;
}

// What scrolls by itself with the focus comes first, then what is around it. A list that is at its end leaves
// the key to the page.
ScrollViewer* FindPage(int key, QQuickItem* focused) {
    ScrollViewer* found = nullptr;
    if (focused)
        FindLargest(focused, found);
    for (ScrollViewer* viewer = focused && !found ? ScrollViewer::Around(focused) : nullptr; viewer;
         viewer = ScrollViewer::Around(viewer->Flickable())) {
        if (!CanScroll(*viewer))
            continue;
        found = viewer;
        if (!IsAtEnd(key, *viewer))
            break;
    }
    if (!found)
        FindLargest(FocusManager::Instance().Root(), found);
    return found;
}

double OffsetFor(int key, const ScrollViewer& viewer) {
    const double step = viewer.Viewport().height() * 0.75; // what was cut off is seen whole
    switch (key) {
    case Qt::Key_Home: return 0;
    case Qt::Key_End: return viewer.Extent().height();
    case Qt::Key_PageUp: return viewer.Goal().y() - step;
    default: return viewer.Goal().y() + step;
    }
}

// Chooses among the elements in sight, which come line by line. At the end of the page, no key leads back up.
QQuickItem* Choose(int key, const std::vector<QQuickItem*>& seen, const QQuickItem* focused) {
    const double last = SceneRect(seen.back()).top();
    const double least = key == Qt::Key_End  ? last
        : key == Qt::Key_PageDown && focused ? std::min(last, SceneRect(focused).top() + 1)
                                             : SceneRect(seen.front()).top();
    return *std::ranges::find_if(seen, [least](const QQuickItem* element) {
        return SceneRect(element).top() >= least;
    });
}
} // namespace

bool TurnPage(int key) {
    constexpr int Keys[] = {Qt::Key_Home, Qt::Key_End, Qt::Key_PageUp, Qt::Key_PageDown};
    FocusManager& focus = FocusManager::Instance();
    QQuickItem* focused = focus.GetFocusedElement();
    ScrollViewer* viewer = std::ranges::find(Keys, key) != std::end(Keys) ? FindPage(key, focused) : nullptr;
    if (!viewer)
        return false;
    const QPointF before = viewer->Goal();
    viewer->ChangeView({before.x(), OffsetFor(key, *viewer)}, focus.UsesPointer());
    if (focus.UsesPointer())
        return true;

    UpdateLayout(viewer->Flickable()); // lists have there what was out of sight
    const auto seen = FindElementsInView(viewer->Flickable(), SceneRect(viewer->Flickable()));
    QQuickItem* next = seen.empty() ? viewer->Flickable() : Choose(key, seen, focused);
    if (!seen.empty())
        focus.TryFocus(next, FocusState::Keyboard);

    const QPointF goal = viewer->Goal(); // it glides there, over one screen at most
    const double height = viewer->Viewport().height();
    viewer->Place({goal.x(), std::clamp(before.y(), goal.y() - height, goal.y() + height)});
    const double place = next->mapToItem(viewer->Flickable(), {}).y();
    UpdateLayout(viewer->Flickable());
    const double shift = next->mapToItem(viewer->Flickable(), {}).y() - place; // by rows that were never seen
    viewer->ChangeView(goal + QPointF(0, shift));
    return true;
}

} // namespace Ui
