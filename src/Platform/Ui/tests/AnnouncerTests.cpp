#include "Platform/Testing/Child.h"
#include "Platform/Testing/ScreenReader.h"
#include "Platform/Testing/XServer.h"
#include "Platform/Ui/Announcer.h"

#include <QTemporaryDir>
#include <QWindow>

namespace Ui {

using namespace Testing;

TEST(Child, DISABLED_Announces) {
    QWindow window;
    window.show();
    window.requestActivate();
    for (;;) { // until somebody has heard it
        Announcer::Instance().Say("Added to your list");
        Announcer::Instance().Say("2020  ·  1h 50m");
        RunToEnd(Delay(50ms));
    }
}

TEST(Announcer, AScreenReaderHearsWhatIsAnnounced) {
    const Bus desktop;
    const XServer display;
    const QTemporaryDir folder;
    const ScreenReader reader(desktop);
    const Child child(folder.path(), "Announces");
    for (const char* text : {"Added to your list", "2020, 1h 50m"})
        EXPECT_TRUE(reader.Hears(text)) << reader.Heard.join(u'|').toStdString();
}

} // namespace Ui
