#include "Figures.h"
#include "Platform/UiTesting/Driver.h"
#include "Sample/Shell.h"

#include <QQmlComponent>
#include <QQmlEngine>

using Testing::Driver;

namespace Bench {

namespace {
// What plain Qt Quick makes of the same task.
class PlainWindow {
public:
    explicit PlainWindow(const QByteArray& document) : component_(window_.engine()) {
        component_.setData("import QtQuick\n" + document, {});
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

// Goes there and back by turns. A press is handled when it returns, and counts only when focus has moved.
std::function<double()> MovesOfFocus(QQuickWindow& window, Qt::Key there, Qt::Key back) {
    return [&window, there, back, isThere = false]() mutable {
        window.requestActivate();
        Driver::Wait(30ms); // frames are drawn and pictures loaded in between
        isThere = !isThere;
        const QQuickItem* before = window.activeFocusItem();
        const double time = Milliseconds([&] { Driver(window).Press({isThere ? there : back}); });
        if (window.activeFocusItem() == before)
            throw InvalidOperation("The key press has moved nothing.");
        return time;
    };
}

int CountItems(const QQuickItem* item) {
    int count = 1;
    for (const QQuickItem* child : item->childItems())
        count += CountItems(child);
    return count;
}
} // namespace

void MeasurePages() {
    using namespace Sample;
    Services::Current().Catalogue = New<Catalogue>();
    Shell shell;
    const Ref<Navigation> navigation = shell.Navigation();
    Services::Current().Navigation = navigation;
    navigation->ShowSection("home");
    shell.Window().show();
    Driver::Wait(1s);

    PlainWindow pair(
        "Row { Rectangle { id: left; focus: true; width: 9; height: 9; KeyNavigation.right: right }"
        " Rectangle { id: right; width: 9; height: 9; KeyNavigation.left: left } }"
    );
    Compare({
        .Name = "key press to moved focus",
        .Unit = "ms",
        .Ours = MovesOfFocus(shell.Window(), Qt::Key_Right, Qt::Key_Left),
        .Baseline = "two items with KeyNavigation",
        .Theirs = MovesOfFocus(pair.Window(), Qt::Key_Right, Qt::Key_Left),
        .AtMost = 2,
        .Samples = 31,
    });
    Compare({
        .Name = "key press to another row",
        .Unit = "ms",
        .Ours = MovesOfFocus(shell.Window(), Qt::Key_Down, Qt::Key_Up),
        .Baseline = "two items with KeyNavigation",
        .Theirs = MovesOfFocus(pair.Window(), Qt::Key_Left, Qt::Key_Right),
        .AtMost = 2,
        .Samples = 31,
    });

    navigation->ShowDetails("1");
    Driver::Wait(500ms);
    const int items = CountItems(shell.Window().contentItem());
    navigation->GoBack();
    PlainWindow texts("Item { Repeater { model: " + QByteArray::number(items) + "; Text { text: index } } }");
    Compare({
        .Name = "details page, built and focused",
        .Unit = "ms",
        .Ours =
            [&] {
                Driver::Wait(100ms);
                const double time = Milliseconds([&] { navigation->ShowDetails("1"); });
                Driver::Wait(100ms);
                navigation->GoBack();
                return time;
            },
        .Baseline = QStringLiteral("%1 plain texts").arg(items),
        .Theirs = [&] { return Milliseconds([&] { texts.Renew(); }); },
    });
    Services::Current() = {};
}

} // namespace Bench
