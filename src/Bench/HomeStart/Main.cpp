#include "Platform/System/Application.h"
#include "Platform/System/Machine.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/UI/Common/PictureView.h"
#include "Pryx/UI/Tiles/ContainerLayoutListView.h"
#include "QuillonPlus/App.h"
#include "QuillonPlus/tests/FirstProfile.h"

#include <cstdio>
#include <QElapsedTimer>
#include <QTimer>

using Pryx::UI::ContainerLayoutListView;
using Pryx::UI::PictureView;

static void Collect(const QQuickItem* item, std::vector<const QQuickItem*>& all) {
    all.push_back(item);
    for (const QQuickItem* child : item->childItems())
        if (child->isVisible())
            Collect(child, all);
}

// With all its pictures, as far as they are on the screen.
static bool IsFirstRowThere(const QQuickWindow& window) {
    std::vector<const QQuickItem*> items;
    Collect(window.contentItem(), items);
    const ContainerLayoutListView* rows = nullptr;
    for (const QQuickItem* item : items) {
        if (item->objectName() == "Curtain" && item->opacity() == 1)
            return false;
        rows = rows ? rows : qobject_cast<const ContainerLayoutListView*>(item);
    }
    const auto* panel = rows ? rows->findChild<Ui::ItemsPanel*>("Rows") : nullptr;
    const QQuickItem* first = panel ? panel->ContainerFromIndex(0) : nullptr;
    if (!first)
        return false;
    items.clear();
    Collect(first, items);
    int ready = 0;
    for (const QQuickItem* item : items) {
        const auto* picture = qobject_cast<const PictureView*>(item);
        if (!picture || picture->IsMissing() || !Pryx::UI::IsOnScreen(picture))
            continue; // a hero has one more, for the next title
        if (!picture->IsReady())
            return false;
        ++ready;
    }
    return ready > 0;
}

// Of the splash film, or of the question who is watching.
struct LastEnd : Object, Pryx::Core::ILogSink {
    QElapsedTimer Since;

    int MaxLogEntries() const override { return -1; }
    void SetMaxLogEntries(int) override {}
    void Clear() override {}
    void ProcessReportProperty(const Pryx::Core::ReportProperty&) override {}
    void ProcessLogEntry(const Pryx::Core::LogEntry& entry) override {
        if (entry.Message == "Splash video completed")
            Since.start();
    }
};

// The application as its main() starts it, until home is there. Then it says how many milliseconds ago the
// splash film has ended, or the user has chosen a profile, and ends.
//     homeStart DEPLOYMENT
int main(int argc, char** argv) {
    const System::Application application(argc, argv);
    System::UseThisMachine("quillonplus-figures");
    const Ref<System::ILifeCycle> lifeCycle = System::Machine::Current().LifeCycle;
    const auto app = New<QuillonPlus::App>(Pryx::Config::ReadDeployment(argv[1]));
    lifeCycle->Activated.Connect(app.Get(), [&](System::ActivatedArgs& activated) {
        app->Activate(activated);
    });
    const auto lastEnd = New<LastEnd>();
    Pryx::Core::Logger::Current()->AddSink(lastEnd);
    const Testing::FirstProfile firstProfile(*app, [&] { lastEnd->Since.start(); });
    QTimer watch;
    QObject::connect(&watch, &QTimer::timeout, &watch, [&] {
        if (!IsFirstRowThere(app->Window()))
            return;
        watch.stop();
        std::printf("%lld\n", lastEnd->Since.elapsed());
        std::fflush(stdout);
        lifeCycle->Exit();
    });
    watch.start(2);
    if (!lifeCycle->Start())
        return 1;
    return QGuiApplication::exec();
}
