#include "Figures.h"
#include "Platform/System/Application.h"

#include <QThreadPool>

// Without a display, the processor draws in place of a graphics card. Qt would share that out to its thread
// pool, down to each letter of a faded text. Waking threads for a letter takes longer than drawing it, and
// the figures for frames would not count what they draw. Qt draws by itself where it finds itself on the pool
// already; there is no other switch.
bool QThreadPool::contains(const QThread*) const {
    return true;
}

// figures [WORD...]: only those whose name has these words.
int main(int argc, char** argv) {
    if (!qEnvironmentVariableIsSet("ON_SCREEN")) {
        qputenv("QT_QPA_PLATFORM", "offscreen");
        qputenv("QT_QUICK_BACKEND", "software");
    }
    const System::Application application(argc, argv);
    Bench::MeasureTiles(); // first, because it tells how much memory it takes
    Bench::MeasureStart();
    Bench::MeasureHome();
    Bench::MeasureDetails();
    Bench::MeasureWatching();
    Bench::MeasurePlayback();
    Bench::MeasureData();
    Bench::MeasureTasks();
    Bench::MeasureTelemetry();
    return Bench::HasMissedALimit();
}
