#include "Platform/Ui/KnownTypes.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Core/UI/NavigationServiceBase.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "ScriptedPage.h"

#include <QTemporaryDir>

using namespace Pryx::Core::UI;
using namespace Testing;

namespace Testing {
ENUM(FrameName, Main, Missing)
ENUM(PageName, Scripted, Second, Unmapped)

struct EmailNavigation : RecordOf<EmailNavigation> {
    QString Email;
    QString ActionGrant;
    RECORD(FIELD(Email, "email"), FIELD(ActionGrant, "actionGrant", Secret))
};
} // namespace Testing

namespace {
class Navigator : public NavigationServiceBase<FrameName, PageName> {
public:
    Ui::Frame* Frame = nullptr;

protected:
    Ui::Frame* GetFrameControl(FrameName frame) override {
        return frame == FrameName::Main ? Frame : nullptr;
    }

    QString GetPageType(PageName page) override {
        switch (page) {
        case PageName::Scripted: return ScriptedPage::QmlName;
        case PageName::Second: return SecondPage::QmlName;
        default: return {};
        }
    }

    std::optional<PageName> ResolvePage(const QString& type) override {
        for (const PageName page : {PageName::Scripted, PageName::Second})
            if (GetPageType(page) == type)
                return page;
        return {};
    }
};

class Navigation : public ScriptedPageTest {
protected:
    void SetUp() override {
        ScriptedPageTest::SetUp();
        Open();
        navigator_->Navigating.Connect(script_.Get(), [this](auto& args) {
            heard_ += "to " + NameOf(args.Page);
            args.Cancel = refuses_;
        });
        navigator_->Navigated.Connect(script_.Get(), [this](auto& args) {
            heard_ += "at " + NameOf(args.Page) + " " + args.Parameter.ToText();
        });
        navigator_->BackStackChanged.Connect(script_.Get(), [this](auto& args) {
            heard_ += "changed " + args.Entry.Parameter.ToText();
        });
    }

    void Open() { navigator_->Frame = static_cast<Ui::Frame*>(Show("Frame { name: 'MainFrame' }")); }

    Ref<ScriptedViewModel> Shown() const {
        return navigator_->Frame->Content()->GetViewModel().As<ScriptedViewModel>();
    }

    const Ref<Navigator> navigator_ = New<Navigator>();
    QStringList heard_;
    bool refuses_ = false;
};
} // namespace

TEST_F(Navigation, TellsWhereItGoesAndCanBeRefused) {
    navigator_->Navigate(FrameName::Main, PageName::Scripted, "1", true); // nothing to remove yet
    navigator_->Navigate(FrameName::Main, PageName::Second, "2", false);
    navigator_->Navigate(FrameName::Main, PageName::Scripted, "3", true);
    EXPECT_EQ(
        std::exchange(heard_, {}),
        QStringList(
            {"to Scripted",
             "at Scripted 1",
             "to Second",
             "at Second 2",
             "to Scripted",
             "at Scripted 3",
             "changed 2"}
        )
    );
    EXPECT_EQ(navigator_->GetBackStackDepth(FrameName::Main), 1);
    refuses_ = true;
    navigator_->Navigate(FrameName::Main, PageName::Second, "4", true);
    navigator_->NavigateBack(FrameName::Main);
    EXPECT_EQ(std::exchange(heard_, {}), QStringList({"to Second", "to Scripted"}));
    EXPECT_EQ(Shown()->Parameter().ToText(), "3");
    EXPECT_EQ(navigator_->GetBackStackDepth(FrameName::Main), 1);
}

TEST_F(Navigation, AnswersForFramesAndPagesThatDoNotExist) {
    EXPECT_EQ(navigator_->GetCurrentPage(FrameName::Main), std::nullopt);
    navigator_->Navigate(FrameName::Main, PageName::Scripted, {}, false);
    EXPECT_EQ(navigator_->GetCurrentPage(FrameName::Main), PageName::Scripted);
    EXPECT_EQ(navigator_->GetPreviousPage(FrameName::Main), std::nullopt);
    const struct {
        FrameName Frame;
        PageName Page;
        bool Can;
        QString Missing;
    } cases[] = {
        {FrameName::Main, PageName::Second, true, {}},
        {FrameName::Main, PageName::Scripted, false, {}}, // shown already
        {FrameName::Main, PageName::Unmapped, false, "page"},
        {FrameName::Missing, PageName::Second, false, "frame"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(navigator_->CanNavigate(c.Frame, c.Page), c.Can);
        QString missing;
        try {
            navigator_->AddEntryToBackStack(c.Frame, c.Page, {});
        } catch (const ArgumentFailure& failure) {
            missing = failure.Argument;
        }
        EXPECT_EQ(missing, c.Missing);
    }
}

// After a deep link, home is put beneath the details: it must not find what the details have left.
TEST_F(Navigation, EachPageOfTheHistoryKeepsItsOwnState) {
    navigator_->Navigate(FrameName::Main, PageName::Second, "details", false);
    Shown()->State()["tab"] = 3;
    navigator_->AddEntryToBackStack(FrameName::Main, PageName::Scripted, "home");
    navigator_->NavigateBack(FrameName::Main);
    EXPECT_EQ(Shown()->Parameter().ToText(), "home");
    EXPECT_FALSE(Shown()->State().Find("tab"));
    navigator_->NavigateForward(FrameName::Main);
    EXPECT_EQ(Shown()->State().At("tab").As<int>(), 3);
}

TEST_F(Navigation, StandsWhereItWasAfterTheNextStart) {
    Ui::KnownTypes::Add<EmailNavigation>("EmailNavigation");
    Ui::KnownTypes::Add<PageName>("PageName");
    const QTemporaryDir folder;
    const auto files = System::OpenFolder(folder.path());
    const auto email = New<EmailNavigation>();
    email->Email = "ada@example.com";
    email->ActionGrant = "very secret";
    const QString link = "13405056-876e-4ff7-9672-57bf5644adb3|System.Anything|<a/>"; // a text like any other
    {
        const auto suspension = New<SuspensionManager>(files);
        suspension->RegisterFrame(navigator_->Frame);
        suspension->GetServiceState("Startup")["page"] = PageName::Second;
        navigator_->Navigate(FrameName::Main, PageName::Scripted, link, false);
        navigator_->Navigate(FrameName::Main, PageName::Second, email, false);
        user_.Press({Qt::Key_Right});
        Shown()->State()["tab"] = 3;
        RunToEnd(suspension->SuspendAsync());
        RunToEnd(suspension->SaveAsync());
    }
    const QByteArray saved = RunToEnd(files->ReadAsync(RunToEnd(files->ListAsync()).value(0)));
    EXPECT_TRUE(saved.contains("ada@example.com"));
    EXPECT_FALSE(saved.contains("very secret"));

    QmlTest::TearDown(); // the process ends
    const auto suspension = New<SuspensionManager>(files);
    RunToEnd(suspension->RestoreAsync());
    Open();
    suspension->RegisterFrame(navigator_->Frame);
    EXPECT_EQ(navigator_->GetCurrentPage(FrameName::Main), PageName::Second);
    EXPECT_EQ(user_.Focused(), "Second");
    EXPECT_EQ(Shown()->Parameter().To<EmailNavigation>()->Email, "ada@example.com");
    EXPECT_EQ(Shown()->Parameter().To<EmailNavigation>()->ActionGrant, QString());
    EXPECT_EQ(Shown()->State().At("tab").As<int>(), 3);
    EXPECT_EQ(suspension->GetServiceState("Startup").At("page").As<PageName>(), PageName::Second);
    navigator_->NavigateBack(FrameName::Main);
    EXPECT_EQ(Shown()->Parameter().As<QString>(), link);
}

TEST_F(Navigation, AMissingOrDamagedSessionChangesNothing) {
    const QTemporaryDir folder;
    const auto files = System::OpenFolder(folder.path());
    const auto suspension = New<SuspensionManager>(files);
    suspension->RegisterFrame(navigator_->Frame);
    navigator_->Navigate(FrameName::Main, PageName::Scripted, "1", false);
    suspension->GetServiceState("Startup")["step"] = 2;
    EXPECT_TRUE(Throws<System::FileNotFound>(suspension->RestoreAsync()));
    RunToEnd(suspension->SaveAsync());
    const QString name = RunToEnd(files->ListAsync()).value(0);
    const QByteArray saved = RunToEnd(files->ReadAsync(name));
    RunToEnd(files->WriteAsync(name, saved.left(saved.size() / 2)));
    EXPECT_TRUE(Throws<JsonFailure>(suspension->RestoreAsync()));
    EXPECT_EQ(Shown()->Parameter().ToText(), "1");
    EXPECT_EQ(suspension->GetServiceState("Startup").At("step").As<int>(), 2);
}

TEST_F(Navigation, BackFindsTheSameItemAtTheSamePlaceBeforeTheFirstFrame) {
    script_->Shelves = QString("a b c d e f g h").split(' ');
    Ui::Frame& frame = *navigator_->Frame;
    frame.Navigate<ShelvesPage>();
    for (int i = 0; i < 5; ++i)
        user_.Press(Qt::Key_Down);
    for (int i = 0; i < 20; ++i)
        user_.Press(Qt::Key_Right);
    user_.Press(Qt::Key_Left);
    Ui::UpdateLayout(frame.Content());
    EXPECT_EQ(user_.Focused(), "f19");
    const QPointF place = Focus().GetFocusedElement()->mapToScene({});
    const QByteArray saved = frame.SaveHistory().Write();

    frame.Navigate<SecondPage>();
    frame.GoBack();
    EXPECT_EQ(user_.Focused(), "f19");
    EXPECT_EQ(Focus().GetFocusedElement()->mapToScene({}), place);

    // The rows have changed, and the page takes its time; the same holds for the next start.
    script_->Shelves = QString("a f b c d").split(' ');
    script_->Load = [](CancellationToken cancellation) { return Delay(1s, cancellation); };
    frame.RestoreHistory(Json::Parse(saved));
    Clock::Advance(1s);
    EXPECT_EQ(user_.Focused(), "f19");
    EXPECT_EQ(Focus().GetFocusedElement()->mapToScene({}).x(), place.x());

    script_->Shelves = {"a", "b"}; // it is not there any more
    frame.RestoreHistory(Json::Parse(saved));
    Clock::Advance(1s);
    EXPECT_EQ(user_.Focused(), "a0");
}

TEST_F(Navigation, AFrameInAPageLivesAndEndsWithIt) {
    const QTemporaryDir folder;
    const auto files = System::OpenFolder(folder.path());
    const auto suspension = New<SuspensionManager>(files);
    services_->Use<SuspensionManager>(suspension);
    Ui::Frame& frame = *navigator_->Frame;
    suspension->RegisterFrame(&frame);
    const auto inner = [&] { return static_cast<MainPage*>(frame.Content())->Inner(); };
    frame.Navigate<MainPage>("main");
    EXPECT_EQ(user_.Focused(), "Menu");
    script_->Load = [](CancellationToken cancellation) { return Delay(1s, cancellation); };
    inner()->Navigate<ScriptedPage>("home");
    EXPECT_EQ(user_.Focused(), "Loading");
    Clock::Advance(1s);
    EXPECT_EQ(user_.Focused(), "First");
    inner()->Navigate<SecondPage>("details");
    Clock::Advance(1s);
    user_.Press(Qt::Key_Right);
    RunToEnd(suspension->SaveAsync());
    TakeLog();

    frame.Navigate<SecondPage>("video"); // in place of the whole page
    EXPECT_EQ(TakeLog(), QStringList({"deactivate", "end", "deactivate", "end", "activate video"}));
    EXPECT_EQ(suspension->FindFrame("InnerFrame"), nullptr);
    frame.Navigate<MainPage>("main");
    EXPECT_EQ(inner()->Content(), nullptr); // it does not go on where another left off

    QmlTest::TearDown(); // the process ends
    const auto next = New<SuspensionManager>(files);
    services_->Use<SuspensionManager>(next);
    RunToEnd(next->RestoreAsync());
    Open();
    next->RegisterFrame(navigator_->Frame);
    Clock::Advance(1s);
    Clock::Advance(1s);
    EXPECT_EQ(next->FindFrame("InnerFrame")->Current()->Parameter.ToText(), "details");
    EXPECT_EQ(user_.Focused(), "Second");
}
