#pragma once
// PlainWindow: what plain Qt Quick makes of a task, for comparison.

#include "Figures.h"
#include "Platform/UiTesting/Driver.h"

#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickView>

namespace Bench {

class PlainWindow {
public:
    explicit PlainWindow(const QByteArray& qml) : component_(window_.engine()) {
        component_.setData("import QtQuick\n" + qml, {});
        Renew();
        window_.resize(1920, 1080);
        window_.show();
    }

    void Renew() {
        item_.reset(qobject_cast<QQuickItem*>(component_.create()));
        if (!item_)
            throw InvalidOperation(component_.errorString());
        item_->setParentItem(window_.contentItem());
    }

    QQuickWindow& Window() { return window_; }

private:
    QQuickView window_;
    QQmlComponent component_;
    std::unique_ptr<QQuickItem> item_;
};

// Two items between which the arrow keys move focus.
inline constexpr char TwoItems[] =
    "Row { Rectangle { id: left; focus: true; width: 9; height: 9; KeyNavigation.right: right }"
    " Rectangle { id: right; width: 9; height: 9; KeyNavigation.left: left } }";

// Goes there and back by turns. A press is handled when it returns, and counts only when focus has moved.
inline std::function<double()> MovesOfFocus(QQuickWindow& window, Qt::Key there, Qt::Key back) {
    return [&window, there, back, isThere = false]() mutable {
        window.requestActivate();
        Testing::Driver::Wait(30ms); // frames are drawn and pictures loaded in between
        isThere = !isThere;
        const QQuickItem* before = window.activeFocusItem();
        const double time = Milliseconds([&] { Testing::Driver(window).Press({isThere ? there : back}); });
        if (window.activeFocusItem() == before)
            throw InvalidOperation("The key press has moved nothing.");
        return time;
    };
}

} // namespace Bench
