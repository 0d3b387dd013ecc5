/*
 * Measures the sample application at moving focus and building a page, beside plain Qt Quick
 * windows. All three comparisons share one shell and leave it on the home page. The catalogue is
 * put into Services before the shell is made, and the navigation after, since it comes from the
 * shell.
 */
#include "Figures.h"
#include "PlainWindow.h"
#include "Sample/Shell.h"

using Testing::Driver;

namespace Bench {

namespace {
// Counts the item itself and everything below it, visible or not, so an item without children
// gives 1.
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

    PlainWindow pair(TwoItems);
    Compare({
        .Name = "key press to moved focus",
        .Unit = "ms",
        .Ours = MovesOfFocus(shell.Window(), Qt::Key_Right, Qt::Key_Left),
        .Baseline = "two items with KeyNavigation",
        .Theirs = MovesOfFocus(pair.Window(), Qt::Key_Right, Qt::Key_Left),
        .AtMost = 2,
        .Samples = 31,
    });
    // The 31 presses above, an odd number, leave the pair's focus on its right item, so its keys
    // begin with Left here: Right would move nothing and throw.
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
    // Counted while the details page is open, and over the whole window, so that the baseline
    // builds as many items.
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
