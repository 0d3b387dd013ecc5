/*
 * Keeps the scroll positions of a page's named lists in its page state and scrolls them back on
 * return. Saving and restoring both walk the item tree for viewers and match them by object name,
 * so a name has to be the same on both occasions. A list without a saved position is left as it
 * stands.
 */
#include "ScrollingRestorationPageBase.h"

#include "Platform/Ui/ItemsPanel.h"
#include "Platform/Ui/ScrollViewer.h"

namespace Pryx::UI {

namespace {
using Ui::ScrollViewer;

constexpr char PositionsKey[] = "ScrollPositionsKey";
constexpr char XKey[] = "ScrollPositionsKey_X";
constexpr char YKey[] = "ScrollPositionsKey_Y";

// Goes from parent to child, and emplace leaves an existing entry alone, so the outermost of
// nested items with one name wins.
void FindNamedViewers(QQuickItem* item, std::map<QString, ScrollViewer*>& viewers) {
    if (!item->objectName().isEmpty()) {
        // The name may be on the scroller itself or on a panel inside one; other named items give
        // null and are passed over.
        ScrollViewer* viewer = ScrollViewer::IsScroller(item) ? ScrollViewer::Of(item)
            : qobject_cast<Ui::ItemsPanel*>(item)             ? ScrollViewer::Around(item)
                                                              : nullptr;
        if (viewer)
            viewers.emplace(item->objectName(), viewer);
    }
    for (QQuickItem* child : item->childItems())
        FindNamedViewers(child, viewers);
}

std::map<QString, ScrollViewer*> NamedViewersIn(QQuickItem* page) {
    std::map<QString, ScrollViewer*> viewers;
    FindNamedViewers(page, viewers);
    return viewers;
}

// Takes null and passes it on, so lookups can be chained: with no saved state, the position, x and
// y all come out null.
const Value* MemberOf(const Value* record, const QString& name) {
    const Values* members = record ? record->ToDict() : nullptr;
    return members ? members->Find(name) : nullptr;
}
} // namespace

void ScrollingRestorationPageBase::OnSaveState(Ui::PageState& state) {
    if (!IsScrollingRestorationEnabled())
        return;
    const auto viewers = NamedViewersIn(this);
    Values positions;
    // A list "rows" heading for (0, 340) is stored under "rows" with X 0 and Y 340.
    for (const auto& [name, viewer] : viewers)
        positions[name] = Values{{XKey, viewer->Goal().x()}, {YKey, viewer->Goal().y()}};
    // With no named viewer, the positions already in the state stay untouched.
    if (!viewers.empty())
        state[PositionsKey] = positions;
}

void ScrollingRestorationPageBase::OnRestoreState(const Ui::PageState& state) {
    for (const auto& [name, viewer] : NamedViewersIn(this)) {
        const Value* position = MemberOf(state.Find(PositionsKey), name);
        const Value* x = MemberOf(position, XKey);
        const Value* y = MemberOf(position, YKey);
        // Both numbers must be there; one that does not read as a double counts as 0.
        if (x && y)
            viewer->ChangeView({x->As<double>().value_or(0), y->As<double>().value_or(0)}, false);
    }
    Ui::UpdateLayout(this);
}

void ScrollingRestorationPageBase::clearScrollingRestoration() {
    GetViewModel()->State().Remove(PositionsKey);
}

} // namespace Pryx::UI

#include "moc_ScrollingRestorationPageBase.cpp"
