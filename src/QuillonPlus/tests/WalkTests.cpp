// A careless user on a bad line. WALK_SEED and WALK_STEPS lead elsewhere and further.
#include "FilmTest.h"
#include "Pryx/Logic/Analytics/Omniture/OmnitureService.h"
#include "Pryx/Logic/Home/MainPageViewModel.h"
#include "Pryx/Logic/Navigation/ModalService.h"

#include <QRegularExpression>
#include <random>

using namespace Pryx::Logic;
using System::DeviceFamily;

namespace {
constexpr const char* Links[] = {
    "home",
    "watchlist",
    "search",
    "originals",
    "movies",
    "series",
    "brand/northlight",
    "editorial/the-sea-the-sea",
    "edit-profiles",
    "movie_details/low-orbit",
    "series_details/the-varn-ferry",
};

// Reached through the navigation service instead of a link.
constexpr NavigationPage PagesWithoutLinks[] = {
    NavigationPage::SettingsPage,
    NavigationPage::AppSettingsPage,
    NavigationPage::AccountPage,
};

// Each is limited to one to three times, so a fault passes and the application can be expected to
// recover from it.
constexpr const char* Faults[] = {
    R"({"where": "content/*", "status": 503, "times": 2})",
    R"({"where": "content/*", "broken": true, "times": 1})",
    R"({"where": "content/*", "delay": 0.5, "times": 3})",
    R"({"where": "orchestration/*", "status": 500, "times": 1})",
    R"({"where": "/playback/*", "status": 500, "times": 1})",
    R"({"drop": true, "times": 3})",
};

// A variable that is set but holds no number gives 0, not the default. WALK_STEPS=abc would thus
// walk no step and fail at the count of pages.
int Setting(const char* name, int otherwise) {
    return qEnvironmentVariableIsSet(name) ? qEnvironmentVariableIntValue(name) : otherwise;
}

// One walk for each device family. The random numbers, the recorded warnings and the steps are
// kept here; the test below only judges what each step led to.
class Walk : public FilmTest, public testing::WithParamInterface<DeviceFamily> {
protected:
    // The family has to be set before the test body starts the application. A message handler is a
    // plain function and can capture nothing, which is why warnings_ is static.
    Walk() {
        System::Machine::Current().Device.Family = GetParam();
        before_ = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& text) {
            if (type != QtDebugMsg && (text.contains("qrc:") || text.contains("focus manager")))
                warnings_ += text;
        });
    }
    // Runs before the base class takes the application down, so the picture still shows where the
    // walk failed. user_ is null if the start itself did not get that far.
    ~Walk() override {
        if (HasFailure() && user_)
            user_->SavePicture("walk-" + NameOf(GetParam()));
        qInstallMessageHandler(before_);
    }

    template <class T, std::size_t N>
    const T& AnyOf(const T (&all)[N]) {
        return all[random_() % N];
    }

    // Returns what was done.
    QString Step(bool withFaults) {
        using enum Ui::Input::GamepadButton;
        // Down and Right appear twice among six, so the walk drifts deeper into a page instead of
        // circling at its top.
        constexpr Qt::Key Arrows[] = {
            Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down, Qt::Key_Down, Qt::Key_Right
        };
        // Of a hundred: 58 move the focus, 22 press, 10 go back, 2 open a page, 4 follow a link
        // and 4 cause a fault. Without faults the last eight all follow links. On the desktop 6 of
        // the 58 are Tab.
        const unsigned deed = random_() % 100;
        const bool isTenFoot = GetParam() == DeviceFamily::TenFoot;
        if (deed < 58) {
            const Qt::Key key = deed < 6 && !isTenFoot ? Qt::Key_Tab : AnyOf(Arrows);
            user_->Press(key);
            return QKeySequence(key).toString();
        }
        if (deed < 80) {
            // Noted before the press, which may move the focus. It is returned even if the press
            // is withheld.
            const QString pressed = "press " + user_->Focused();
            if (!WouldEndTheWalk())
                user_->Press(Qt::Key_Return);
            return pressed;
        }
        if (deed < 90) {
            if (isTenFoot)
                user_->Press(GamepadB);
            else
                user_->Press(Qt::Key_Escape);
            return "back";
        }
        if (deed < 92) {
            const NavigationPage page = AnyOf(PagesWithoutLinks);
            Service<INavigationService>()->NavigateToPage(page);
            return "to " + NameOf(page);
        }
        if (deed < 96 || !withFaults) {
            const QString link = QString("quillonplus://") + AnyOf(Links);
            app_->Activate({.Link = QUrl(link), .IsFirst = false});
            return link;
        }
        const char* fault = AnyOf(Faults);
        AddFault(fault);
        return fault;
    }

    // Pressing such an item would log out, delete something or change the language, after which
    // the rest of the walk would mean little.
    bool WouldEndTheWalk() const {
        // "log.?out" allows one character between the words, so "Logout" and "log-out" both match.
        static const QRegularExpression ending(
            "log.?out|delete|language", QRegularExpression::CaseInsensitiveOption
        );
        return user_->Focused().contains(ending);
    }

    // An item's opacity is its own, not its parents', so all ancestors are looked at. With nothing
    // focused the loop is skipped and the answer is no. Lying partly inside the window is enough.
    bool HasVisibleFocus() const {
        const QQuickItem* item = Ui::FocusManager::Instance().GetFocusedElement();
        const QRectF window({}, app_->Window().size());
        for (const QQuickItem* around = item; around; around = around->parentItem())
            if (around->opacity() < 0.1)
                return false;
        return item && item->isVisible() && item->mapRectToScene(QRectF({}, item->size())).intersects(window);
    }

    // One way is enough: a page to go back to, an open dialog, a main page that is not full
    // screen, or the choice of profiles, from which one goes on by choosing.
    bool HasAWayOut() const {
        const auto navigation = Service<INavigationService>();
        const Ui::Page* main = navigation->GetCurrentPageInstance(NavigationFrame::RootFrame);
        return navigation->CanNavigateBack() || Service<IModalService>()->HasView() ||
            !main->GetViewModel().As<MainPageViewModel>()->IsFullScreen() ||
            navigation->GetCurrentPage() == NavigationPage::ProfileSelectionPage;
    }

    // A fixed seed by default, so a failing walk can be repeated. Every further draw shifts all
    // that follow it.
    std::mt19937 random_{unsigned(Setting("WALK_SEED", 40))};
    QtMessageHandler before_;
    static inline QStringList warnings_;
};
} // namespace

// The service is sound for the first half of the way: an alert there is the application's own fault. After
// it, one must name a failure of the line or the service.
TEST_P(Walk, LeavesNobodyStranded) {
    static const QRegularExpression explained(
        "Network|Service|Server|Json|Api|UnexpectedError|Content|Media|Unable to get"
    );
    // These outweigh the list above: an alert with both "Content" and "InvalidOperation" is still
    // the application's own fault.
    static const QRegularExpression own("Unobserved|NullReference|InvalidOperation|Argument|OutOfRange");
    StartAtHome();
    // Kept from here on: a busy machine may miss its time limit.
    const auto hasVisitorId = [this] {
        return !RunToEnd(Service<OmnitureService>()->GetMidAsync()).isEmpty();
    };
    ASSERT_TRUE(user_->WaitUntil(hasVisitorId));
    app_->Window().showNormal();
    app_->Window().resize(1280, 720);
    firstProfile_.reset();
    // Alerts from the start are dropped; only those of the walk are judged.
    alerts_.Lines.clear();
    QStringList way;
    QSet<QString> seen;
    const int steps = Setting("WALK_STEPS", 400);
    for (int step = 0; step < steps; ++step) {
        // With 400 steps, 0 to 199 are without faults and 200 to 399 may have them.
        const bool withFaults = step >= steps / 2;
        const QString page = NameOf(*Service<INavigationService>()->GetCurrentPage());
        seen += page;
        // The page was read before the step, so each line names where the deed was done, not where
        // it led.
        way += page + ": " + Step(withFaults);
        // Three times in four the next step comes after 10 ms, before most things can settle;
        // otherwise after 150 ms.
        user_->Wait(random_() % 4 ? 10ms : 150ms);
        // A failure shows the last twelve steps. The smaller number is taken because last() must
        // not be asked for more than there are.
        SCOPED_TRACE(way.last(std::min<qsizetype>(way.size(), 12)).join('\n').toStdString());
        ASSERT_TRUE(user_->WaitUntil([this] { return HasVisibleFocus(); }))
            << user_->Focused().toStdString() << '\n'
            << WhatIsSeen();
        ASSERT_TRUE(user_->WaitUntil([this] { return HasAWayOut(); })) << WhatIsSeen();
        // Emptied at each step, so a warning is reported with the step that brought it.
        EXPECT_EQ(std::exchange(warnings_, {}).join('\n').toStdString(), "");
        for (const QString& alert : std::exchange(alerts_.Lines, {}))
            EXPECT_TRUE(withFaults && alert.contains(explained) && !alert.contains(own))
                << alert.toStdString();
    }
    // Keeps a walk that got stuck without an alert from passing. A very small WALK_STEPS can fail
    // here for want of steps.
    EXPECT_GE(seen.size(), 8) << "the walk has hardly left home";
    RecordProperty("pages", QStringList(seen.values()).join(' ').toStdString());
}

INSTANTIATE_TEST_SUITE_P(
    ,
    Walk,
    testing::Values(DeviceFamily::Desktop, DeviceFamily::TenFoot),
    [](const auto& each) { return NameOf(each.param).toStdString(); }
);
