#pragma once
// PageAccessible: how a screen reader sees a page. Its content is there only while narration is enabled.

#include "PageBase.h"

#include <QAccessibleObject>

namespace Pryx::Core::UI {

class PageAccessible : public QAccessibleObject {
public:
    static void Use(PageBase& page);

    explicit PageAccessible(PageBase* page) : QAccessibleObject(page) {}

    QAccessible::Role role() const override { return QAccessible::Pane; }
    QAccessible::State state() const override;
    QString text(QAccessible::Text /*kind*/) const override { return {}; }
    QRect rect() const override;
    QWindow* window() const override;
    QAccessibleInterface* parent() const override;
    QAccessibleInterface* child(int index) const override;
    int childCount() const override { return int(Children().size()); }
    int indexOfChild(const QAccessibleInterface* child) const override;

private:
    PageBase& Page() const { return *static_cast<PageBase*>(object()); }
    std::vector<QAccessibleInterface*> Children() const;
};

} // namespace Pryx::Core::UI
