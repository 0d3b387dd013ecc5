/*
 * Checks that an open modal takes the input away from the page beneath it and can be left by
 * keyboard, pad or mouse, and that a dialog without a default button takes no accidental answer.
 * The AModal test runs once for each Situation; inside a run each WayOut opens a modal, tries to
 * break out of it and then closes it. The count of views taken before the loop is what each way
 * out has to restore, so one round must not leave a modal for the next.
 */
#include "ApplicationTest.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Shell/DialogService.h"
#include "Pryx/Logic/Shell/IMessageService.h"

using namespace Pryx::Logic;
using Testing::Driver;

namespace {
enum Situation { Loading, Failed, Stacked, AfterSleep };
enum WayOut { Keyboard, Pad, Mouse };

// Searches depth first and lets a later match replace an earlier one, so with two modals stacked
// the last "CloseModal" in child order is returned. An invisible item hides its whole subtree from
// the search; null means that nothing shown has the name.
QQuickItem* FindShown(QQuickItem* item, const QString& name) {
    if (!item->isVisible())
        return nullptr;
    QQuickItem* found = item->objectName() == name ? item : nullptr;
    for (QQuickItem* child : item->childItems())
        if (QQuickItem* above = FindShown(child, name))
            found = above;
    return found;
}

class AModal : public ApplicationTest, public testing::WithParamInterface<Situation> {
protected:
    Ref<IModalService> Modals() const { return app_->Services().Resolve<IModalService>(); }
    Ui::Activation::State State() const { return Modals()->GetCurrentView()->ActivationState(); }
    void Open() {
        const size_t before = Modals()->GetAllViews().size();
        const auto parameter = New<OneTimePassCodeNavigation>("robin@quillon.example");
        Detach(
            Modals()->OpenAsync<Ui::PageViewModel>(ModalView::OneTimePassCodePage, parameter),
            "Unable to open"
        );
        // The opening runs detached, so this waits until the view is counted. It may still be
        // loading then, which is why the test waits for its state separately.
        EXPECT_TRUE(Driver::WaitUntil([&] { return Modals()->GetAllViews().size() > before; }));
    }
};
} // namespace

TEST_P(AModal, KeepsTheUserToItselfAndHasWaysOut) {
    choosesProfile_ = false;
    Start();
    ASSERT_TRUE(Shows("Who’s watching?") && Driver::WaitUntil([&] { return user_->Focused() == "Robin"; }));
    ASSERT_TRUE(Spoken().contains("Who’s watching?"));
    if (GetParam() == Loading)
        AddFault(R"({"where": "orchestration/requestOtp", "delay": 20})");
    if (GetParam() == Failed)
        AddFault(R"({"where": "orchestration/requestOtp", "status": 400})");
    if (GetParam() == Stacked)
        Open();
    const size_t beneath = Modals()->GetAllViews().size();

    for (const WayOut way : {Keyboard, Pad, Mouse}) {
        SCOPED_TRACE(way);
        Open();
        // Under Loading the request is held back, so the modal has to keep the user and let them
        // out before it is activated.
        if (GetParam() != Loading)
            ASSERT_TRUE(Driver::WaitUntil([&] {
                return State() == (GetParam() == Failed ? Ui::Activation::Failed : Ui::Activation::Activated);
            }));
        if (GetParam() == AfterSleep) {
            System::Machine::Current().LifeCycle->SetHidden(true);
            System::Machine::Current().LifeCycle->SetHidden(false);
        }
        Driver::Wait(300ms);
        const auto modal = Modals()->GetCurrentView();
        for (const Qt::Key key :
             {Qt::Key_Down, Qt::Key_Right, Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Left, Qt::Key_Up, Qt::Key_Tab}) {
            user_->Press(key);
            // The last argument marks the key as repeating, as when Return is held down. It must
            // neither press something on the page beneath nor close the modal, which is compared
            // with the current one after the loop.
            QKeyEvent held(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier, {}, true);
            QCoreApplication::sendEvent(&app_->Window(), &held);
            EXPECT_FALSE(QStringList({"Robin", "Noor", "Pip", "Add profile", "Edit profiles"})
                             .contains(user_->Focused()));
        }
        Driver::Wait(100ms);
        ASSERT_EQ(Modals()->GetCurrentView(), modal);
        EXPECT_FALSE(Spoken().contains("Who’s watching?"));
        // Under Stacked two modals have the same heading, yet it is spoken once: the one beneath
        // is silent. Loading and Failed never get as far as the heading.
        EXPECT_EQ(
            Spoken().count("Check your email"), GetParam() == Stacked || GetParam() == AfterSleep ? 1 : 0
        );

        if (way == Keyboard) {
            user_->Press(Qt::Key_Escape);
        } else if (way == Pad) {
            user_->Press(Ui::Input::GamepadB);
        } else {
            user_->Click(app_->Window().contentItem(), {900, 20}); // the mouse wakes up
            const QQuickItem* button = FindShown(app_->Window().contentItem(), "CloseModal");
            ASSERT_TRUE(button);
            user_->Click(button, button->boundingRect().center());
        }
        ASSERT_TRUE(Driver::WaitUntil([&] { return Modals()->GetAllViews().size() == beneath; }))
            << WhatIsSeen();
        Driver::Wait(300ms);
    }
    // Under Stacked the modal opened before the loop is still there.
    Modals()->CloseAllViews();
    alerts_.Lines.clear();
}

INSTANTIATE_TEST_SUITE_P(In, AModal, testing::Values(Loading, Failed, Stacked, AfterSleep));

using ADialog = ApplicationTest;

TEST_F(ADialog, WithoutADefaultButtonWaitsUntilTheUserHasGoneToOne) {
    Start();
    ASSERT_TRUE(Shows("New this month")) << WhatIsSeen();
    QStringList answers;
    const auto button = [&answers](const char* text) {
        return DialogButton{text, New<Ui::Command>([&answers, text] { answers += text; })};
    };
    const auto closed = app_->Services().Resolve<IDialogService>()->ShowContentDialogAsync(
        "Are you sure?", "", button("Yes"), button("No"), ContentDialogButton::None
    );
    // With no default button the focus starts on the title, so the first Return answers nothing.
    // Down then leads to the first button, and the second Return gives "Yes".
    ASSERT_TRUE(Driver::WaitUntil([&] { return user_->Focused() == "Are you sure?"; })) << WhatIsSeen();
    user_->SavePicture("dialog-without-default");
    user_->Press(Qt::Key_Return);
    Driver::Wait(100ms);
    EXPECT_FALSE(closed.IsCompleted());
    user_->Press(Qt::Key_Down);
    user_->Press(Qt::Key_Return);
    RunToEnd(closed);
    EXPECT_EQ(answers, QStringList("Yes"));
}
