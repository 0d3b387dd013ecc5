/*
 * Checks how the application meets exceptions in its event loop and an exit in the middle of its
 * work. The first are expected as one alert each, the second as an end with its own exit code.
 */
#include "Platform/Testing/Testing.h"

#include <QTimer>
#include <unistd.h>

using namespace Testing;

namespace {
class Thrower : public QObject {
public:
    bool event(QEvent*) override { throw InvalidOperation("posted"); }
};
} // namespace

TEST(Application, ExceptionsInEventHandlersBecomeAlerts) {
    const AlertLog alerts;
    Thrower thrower;
    QCoreApplication::postEvent(&thrower, new QEvent(QEvent::User));
    QTimer::singleShot(0, [] { throw InvalidOperation("timer"); });
    QObject::connect(&thrower, &QObject::objectNameChanged, [] { throw InvalidOperation("slot"); });
    // Queued, so that the slot throws inside the event loop and not in the body of the test.
    QMetaObject::invokeMethod(qApp, [&] { thrower.setObjectName("a"); }, Qt::QueuedConnection);
    RunToEnd(Delay(20ms));
    EXPECT_EQ(alerts.Lines.size(), 3);
    for (const char* place : {"posted", "timer", "slot"})
        EXPECT_EQ(alerts.Lines.filter(place).size(), 1) << place;
}

// As the library of the display does when that has gone, while other threads still draw.
TEST(Application, AnEndingInTheMiddleClearsNothingAway) {
    struct Used {
        // std::exit destroys the thread's own objects by default, and this one would turn the exit
        // code into 3. The expected 1 shows that its destructor did not run.
        ~Used() { _exit(3); }
    };
    const auto end = [] {
        thread_local const Used used;
        (void)&used;
        std::exit(1);
    };
    EXPECT_EXIT(end(), testing::ExitedWithCode(1), "");
}
