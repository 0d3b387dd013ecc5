#include "Figures.h"
#include "Platform/System/Application.h"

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
    Bench::MeasureLine();
    Bench::MeasureData();
    Bench::MeasureTasks();
    Bench::MeasureTelemetry();
    return Bench::HasMissedALimit();
}
