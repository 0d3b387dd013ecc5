#include "PageAccessible.h"

#include <QQmlContext>
#include <QQmlEngine>
#include <QQmlProperty>
#include <QQuickWindow>

namespace Pryx::Core::UI {

namespace {
QAccessibleInterface* MakePageAccessible(const QString& className, QObject* object) {
    const bool isPage = className == QLatin1StringView(PageBase::staticMetaObject.className());
    return isPage ? new PageAccessible(static_cast<PageBase*>(object)) : nullptr;
}

// Items that say nothing about themselves are passed over for what is in them.
void Collect(const QQuickItem& item, std::vector<QAccessibleInterface*>& found) {
    for (QQuickItem* child : item.childItems()) {
        if (QAccessibleInterface* interface = QAccessible::queryAccessibleInterface(child))
            found.push_back(interface);
        else
            Collect(*child, found);
    }
}
} // namespace

// Qt asks the page for its content only when it has a role, which is set as in a QML file.
void PageAccessible::Use(PageBase& page) {
    static const bool isInstalled = (QAccessible::installFactory(MakePageAccessible), true);
    Q_UNUSED(isInstalled)
    QQmlProperty(&page, "Accessible.role", qmlContext(&page)).write(int(QAccessible::Pane));
}

std::vector<QAccessibleInterface*> PageAccessible::Children() const {
    std::vector<QAccessibleInterface*> children;
    if (Page().IsNarrationEnabled())
        Collect(Page(), children);
    return children;
}

QAccessible::State PageAccessible::state() const {
    QAccessible::State state;
    state.invisible = !Page().isVisible();
    return state;
}

QRect PageAccessible::rect() const {
    const QPoint corner = window() ? window()->mapToGlobal(Page().mapToScene({}).toPoint()) : QPoint();
    return {corner, Page().size().toSize()};
}

QWindow* PageAccessible::window() const {
    return Page().window();
}

QAccessibleInterface* PageAccessible::parent() const {
    for (QQuickItem* item = Page().parentItem(); item; item = item->parentItem())
        if (QAccessibleInterface* interface = QAccessible::queryAccessibleInterface(item))
            return interface;
    return QAccessible::queryAccessibleInterface(window());
}

QAccessibleInterface* PageAccessible::child(int index) const {
    const auto children = Children();
    return index >= 0 && index < int(children.size()) ? children[index] : nullptr;
}

int PageAccessible::indexOfChild(const QAccessibleInterface* child) const {
    const auto children = Children();
    const auto found = std::ranges::find(children, child);
    return found == children.end() ? -1 : int(found - children.begin());
}

} // namespace Pryx::Core::UI
