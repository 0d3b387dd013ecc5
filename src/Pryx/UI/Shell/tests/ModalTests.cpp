#include "ColouredPage.h"
#include "Pryx/Logic/Shell/MessageService.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "Pryx/Testing/ShellTest.h"

using namespace Testing;

namespace {
class Modals : public ShellTest {
protected:
    void SetUp() override {
        ShellTest::SetUp();
        AddPage<ColouredPage>(__FILE__);
        services_.Table->Make<ColouredViewModel>();
        services_.Pages->Modals.Set(int(ModalView::ProfilePinPage), ColouredPage::QmlName);
        const auto* window = Show(R"(
            Item {
                Pressable {
                    property int clicks: 0
                    objectName: "Below"
                    width: 100
                    height: 100
                    onClicked: ++clicks
                }
                ModalLayer { anchors.fill: parent }
            }
        )");
        layer_ = window->findChild<Pryx::UI::ModalLayer*>();
        Focus().TryFocus(Find("Below"));
    }

    Task<MessagePageResult> Ask(MessageType type) { return messages_->ShowAsync(type); }
    // A screen reader says it when focus enters the dialog.
    static QString NameOfDialog() {
        auto* item = QAccessible::queryAccessibleInterface(Focus().GetFocusedElement());
        while (item && item->role() != QAccessible::Dialog)
            item = item->parent();
        return item ? item->text(QAccessible::Name) : QString();
    }
    MessagePageViewModel& Current() {
        return *services_.Modals->GetCurrentView({}).As<MessagePageViewModel>();
    }

    Pryx::UI::ModalLayer* layer_ = nullptr;
    const Ref<IMessageService> messages_ = New<MessageService>(services_.Modals);
};
} // namespace

// A message is answered by keyboard, game pad and mouse, and a screen reader reads it out.
TEST_F(Modals, EveryKindOfMessageOpensWithItsTextsAndIsAnswered) {
    QStringList heard;
    const Connection listening =
        Ui::Announcer::Instance().Announced.Connect([&](Ui::Announcement& said) { heard += said.Text; });
    const AlertLog alerts;
    for (const EnumInfo::Entry& kind : InfoOf<MessageType>().Entries()) {
        for (const auto& press : std::initializer_list<std::function<void()>>{
                 [&] { user_.Press(Qt::Key_Return); },
                 [&] { user_.Press(Ui::GamepadButton::GamepadA); },
                 [&] { user_.Click(Focus().GetFocusedElement()); }
             }) {
            const auto answer = Ask(MessageType(kind.Value));
            const auto message = Current().MessageViewModel();
            const QString heading = message->Title().isEmpty() ? message->Message() : message->Title();
            if (message->DefaultButton() ==
                Pryx::Logic::ContentDialogButton::Secondary) { // a key pressed twice must not answer it
                ASSERT_EQ(user_.Focused(), message->SecondaryButtonContent());
                user_.Press(Qt::Key_Left);
            }
            ASSERT_EQ(user_.Focused(), message->PrimaryButtonContent()) << kind.Name.toStdString();
            EXPECT_TRUE(NameOfDialog().startsWith(heading)) << NameOfDialog().toStdString();
            EXPECT_TRUE(NameOfDialog().contains(message->Message()));
            EXPECT_EQ(heard, QStringList()); // not a second time
            press();
            ASSERT_TRUE(answer.IsCompleted()) << kind.Name.toStdString();
            EXPECT_EQ(RunToEnd(answer), MessagePageResult::PrimaryButtonClicked);
            EXPECT_EQ(user_.Focused(), "Below");
        }
    }
}

TEST_F(Modals, TheSecondButtonIsReachedAndEscapeIsNoAnswer) {
    const auto answer = Ask(MessageType::DeleteProfile);
    user_.Press(Qt::Key_Escape);
    EXPECT_FALSE(answer.IsCompleted());
    user_.Press({Qt::Key_Left, Qt::Key_Right, Qt::Key_Return});
    EXPECT_EQ(RunToEnd(answer), MessagePageResult::SecondaryButtonClicked);
}

TEST_F(Modals, OneOverAnotherEachEndsByItself) {
    QStringList events;
    services_.Modals->ViewOpened.Connect(services_.Log.Get(), [&] { events += "opened"; });
    services_.Modals->ViewClosed.Connect(services_.Log.Get(), [&] {
        events += services_.Modals->HasView() ? "closed" : "closed the last";
    });
    const auto first = Ask(MessageType::DeleteProfile);
    const auto second = Ask(MessageType::UnexpectedError);
    const auto allClosed = services_.Modals->WaitForAllViewsToCloseAsync({});
    EXPECT_EQ(services_.Modals->GetAllViews({}).size(), 2u);
    user_.Press(Qt::Key_Return);
    EXPECT_EQ(RunToEnd(second), MessagePageResult::PrimaryButtonClicked);
    EXPECT_FALSE(first.IsCompleted() || allClosed.IsCompleted());
    EXPECT_EQ(user_.Focused(), StringServices::Current().App->btn_cancel());
    EXPECT_TRUE(services_.Modals->CloseCurrentView({}));
    EXPECT_EQ(RunToEnd(first), MessagePageResult::NoButtonClicked);
    RunToEnd(allClosed);
    EXPECT_EQ(events, QStringList({"opened", "opened", "closed", "closed the last"}));
    EXPECT_FALSE(services_.Modals->CloseAllViews({}) || services_.Modals->CloseCurrentView({}));
}

TEST_F(Modals, OneThatFailsBeneathAnotherIsHeardOnceItIsInSight) {
    const AlertLog alerts;
    QStringList heard;
    const Connection listening =
        Ui::Announcer::Instance().Announced.Connect([&](Ui::Announcement& said) { heard += said.Text; });
    const auto closed = services_.Modals->OpenAsync<ColouredViewModel>(ModalView::ProfilePinPage, "");
    const auto failing = services_.Modals->GetCurrentView({}).As<ColouredViewModel>();
    const auto above = Ask(MessageType::UnexpectedError);
    ASSERT_TRUE(Driver::WaitUntil([&] { return failing->ActivationState() == Ui::Activation::Failed; }));
    EXPECT_EQ(heard, QStringList());
    user_.Press(Qt::Key_Return);
    EXPECT_TRUE(above.IsCompleted());
    EXPECT_EQ(heard.size(), 1) << heard.join("; ").toStdString();
    services_.Modals->CloseCurrentView({});
}

TEST_F(Modals, ClosesOnEscapeWhereTheCallerWantsIt) {
    const auto parameter = New<MessageNavigation>();
    const auto closed = services_.Modals->OpenViewAsync(
        ModalContainer::MainContainer, ModalView::MessagePage, parameter, {.CloseOnEscapeKey = true}, {}
    );
    const auto above = Ask(MessageType::UnexpectedError);
    user_.Press(Qt::Key_Escape);
    EXPECT_FALSE(closed.IsCompleted() || above.IsCompleted()); // the one above does not want it
    services_.Modals->CloseCurrentView({});
    user_.Press(Qt::Key_Escape);
    EXPECT_TRUE(closed.IsCompleted());
}

TEST_F(Modals, FailsWhereThereIsNoSuchModalOrNoPlaceForIt) {
    const auto open = [this](ModalContainer layer, ModalView view) {
        return services_.Modals->OpenViewAsync(layer, view, {}, {}, {});
    };
    EXPECT_TRUE(Throws<ArgumentFailure>(open(ModalContainer::MainContainer, ModalView::DebugPage)));
    EXPECT_TRUE(Throws<InvalidOperation>(open(ModalContainer::DebugContainer, ModalView::MessagePage)));
    EXPECT_FALSE(services_.Modals->HasView());
}

// A series of modals, each with its background: no flash of the page between them, and nothing stays behind.
TEST_F(Modals, ABackgroundStaysFromOneModalToTheNext) {
    const auto show = [this](const char* colour) {
        const auto closed = services_.Modals->OpenAsync<ColouredViewModel>(ModalView::ProfilePinPage, colour);
        services_.Modals->CloseCurrentView({});
        EXPECT_TRUE(closed.IsCompleted());
        return layer_->KeptBackground().name();
    };
    EXPECT_EQ(layer_->KeptBackground(), QColor(Qt::transparent));
    show("#112233");
    EXPECT_EQ(layer_->KeptBackground(), QColor(Qt::transparent));
    services_.Modals->SetIsPersistentBackgroundMode(true);
    EXPECT_EQ(show("#112233"), "#112233");
    EXPECT_EQ(show("#445566"), "#445566");
    const auto clicks = [this] { return Find("Below")->property("clicks").toInt(); };
    user_.Press(Qt::Key_Return);
    user_.Click(Find("Below"));
    EXPECT_EQ(clicks(), 0); // nobody sees what is there
    services_.Modals->SetIsPersistentBackgroundMode(false);
    EXPECT_EQ(layer_->KeptBackground(), QColor(Qt::transparent));
    user_.Press(Qt::Key_Return);
    EXPECT_EQ(clicks(), 1);
}
