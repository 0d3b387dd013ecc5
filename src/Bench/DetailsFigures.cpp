/*
 * Drives the application by key presses against a local service and times the way from a tile to
 * its details page, then the frames of a walk through a season. MeasureDetails makes one
 * application that all three comparisons share, so a sample must leave it ready for the next:
 * TimeToDetails goes back and moves one tile down. The walk comes last because it leaves the
 * movies page for a series.
 */
#include "Figures.h"
#include "LocalDeployment.h"
#include "Platform/System/Machine.h"
#include "Platform/UiTesting/Driver.h"
#include "Pryx/Logic/Details/TitlePageViewModelBase.h"
#include "Pryx/UI/Common/PictureView.h"
#include "QuillonPlus/App.h"

using namespace Pryx::Logic;
using Testing::Driver;

namespace Bench {

namespace {
// Knows how much work each frame of a window was.
class FrameTimes : public QObject {
public:
    explicit FrameTimes(QQuickWindow& window) { window.installEventFilter(this); }

    // Sorts the frames and takes the one at 99% of their number: of 200 frames that is index 198,
    // the second longest, and of 100 or fewer it is the longest. With no frame at all, at()
    // throws.
    double SlowestOfHundred() {
        std::ranges::sort(frames_);
        return frames_.at(frames_.size() * 99 / 100);
    }

protected:
    bool eventFilter(QObject* window, QEvent* event) override {
        if (event->type() != QEvent::UpdateRequest)
            return false;
        const double before = BusyTime();
        // The window handles the event here, between the two readings. A direct call to event()
        // does not come through the filter again, and returning true keeps Qt from delivering the
        // same event a second time.
        window->event(event);
        frames_.push_back(BusyTime() - before);
        return true;
    }

private:
    std::vector<double> frames_;
};

// isArt uses title without a check; the && below keeps it from running when the page's view model
// is not that of a title.
bool ShowsTitleArt(const Ui::Page* page) {
    const auto title = page->GetViewModel().As<TitlePageViewModelBase>();
    const auto isArt = [&](const Pryx::UI::PictureView* picture) {
        return picture->IsReady() && picture->Source() == title->LogoImageUri();
    };
    return title && std::ranges::any_of(page->findChildren<Pryx::UI::PictureView*>(), isArt);
}

// Looks before it waits, so a condition that already holds costs no delay. Between two looks the
// event loop runs for about 1 ms, which is also how finely a time taken around this call can tell.
void RunUntil(const std::function<bool()>& condition) {
    const DateTime limit = Clock::Now() + 20s;
    while (!condition()) {
        if (Clock::Now() > limit)
            throw TimeoutFailure();
        RunToEnd(Delay(1ms)); // it takes time to look
    }
}

// Each time another film, whose art was not shown before.
double TimeToDetails(QuillonPlus::App& app) {
    const Driver user(app.Window());
    const auto navigation = app.Services().Resolve<INavigationService>();
    const double time = Milliseconds([&] {
        user.Press(Qt::Key_Return);
        RunUntil([&] {
            const Ui::Page* page = navigation->GetCurrentPageInstance();
            return page->IsReady() && Ui::IsWithin(Ui::FocusManager::Instance().GetFocusedElement(), page) &&
                ShowsTitleArt(page);
        });
    });
    // From here on nothing is timed. The page is left and the focus goes one tile down, with a
    // pause after each step, so that the next sample can begin with Return.
    Driver::Wait(500ms);
    navigation->NavigateBack();
    Driver::Wait(500ms);
    user.Press(Qt::Key_Down);
    Driver::Wait(500ms);
    return time;
}

// As fast as a held key goes.
double WalkThroughSeason(QuillonPlus::App& app) {
    const Driver user(app.Window());
    app.Activate({.Link = QUrl("quillonplus://series_details/polar-post"), .IsFirst = false});
    Driver::Wait(2s);
    user.Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
    Driver::Wait(1s);
    // Made only now, so the frames of opening the page and of the first keys are not among those
    // judged.
    FrameTimes frames(app.Window());
    for (int presses = 0; user.Focused() != "polar-post.s1.e200"; ++presses) {
        if (presses == 1000)
            throw InvalidOperation("The last episode was not reached.");
        user.Press(Qt::Key_Down);
        Driver::Wait(33ms);
    }
    return frames.SlowestOfHundred();
}
} // namespace

void MeasureDetails() {
    System::Machine::Current() = System::MakeMachine();
    System::Machine::Current().Http = System::MakeHttpClient();
    const LocalDeployment deployment;
    const auto app = New<QuillonPlus::App>(Pryx::Config::ReadDeployment(deployment.File()));
    app->Window().resize(1920, 1080);
    app->Activate({.Link = QUrl("quillonplus://movies")}); // elsewhere, some titles have more to load
    Driver::Wait(3s);
    const auto toDetails = [&] { return TimeToDetails(*app); };
    // Run in full, this comparison and the next take 9 + 2 * 7 = 23 samples, each one tile further
    // down, so the page needs that many films.
    Compare({
        .Name = "details: from a tile to title art and focus",
        .Unit = "ms",
        .Ours = toDetails,
        .AtMost = 120,
        .Samples = 9,
    });
    Compare({
        .Name = "details: from a tile, analytics silent",
        .Unit = "ms",
        .Ours = [&] { return deployment.WithSilentAnalytics(toDetails); },
        .Baseline = "analytics answering",
        .Theirs = toDetails,
        .AtMostTimes = 1.2,
        .Samples = 7,
    });
    // A frame at 60 Hz lasts about 16.7 ms, so 16 ms of work just fits into it. One sample already
    // sums up all frames of the walk.
    Compare({
        .Name = "details: 200 episodes by keys, 99% of frames",
        .Unit = "ms",
        .Ours = [&] { return WalkThroughSeason(*app); },
        .AtMost = 16,
        .Samples = 1,
    });
}

} // namespace Bench
