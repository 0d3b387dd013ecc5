/*
 * Times the way back from a title's page to the tile it was opened from. MeasureHome starts the
 * application against a local service and moves the focus to a tile inside the page. A sample ends
 * with the focus where it began, so the next can start without any preparation.
 */
#include "Figures.h"
#include "LocalDeployment.h"
#include "Platform/System/Machine.h"
#include "Platform/UiTesting/Driver.h"
#include "QuillonPlus/App.h"

using Testing::Driver;

namespace Bench {

namespace {
// Opens a title and comes back to its tile.
double TimeBackToHome(QuillonPlus::App& app) {
    const Driver user(app.Window());
    const QString left = user.Focused();
    user.Press(Qt::Key_Return);
    Driver::Wait(500ms);
    const double time = Milliseconds([&] {
        user.Press(Qt::Key_Escape);
        // Only a turn of the event loop lies between two looks, as a fixed delay would add to the
        // time.
        while (user.Focused() != left)
            RunToEnd(NextTurn());
    });
    Driver::Wait(500ms);
    return time;
}
} // namespace

void MeasureHome() {
    System::Machine::Current() = System::MakeMachine();
    System::Machine::Current().Http = System::MakeHttpClient();
    const LocalDeployment deployment;
    const auto app = New<QuillonPlus::App>(Pryx::Config::ReadDeployment(deployment.File()));
    app->Activate({});
    Driver::Wait(3s);
    Driver(app->Window()).Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right, Qt::Key_Right});
    Driver::Wait(500ms);
    Compare({
        .Name = "back to home, to the tile that was left",
        .Unit = "ms",
        .Ours = [&] { return TimeBackToHome(*app); },
        .AtMost = 60,
    });
}

} // namespace Bench
