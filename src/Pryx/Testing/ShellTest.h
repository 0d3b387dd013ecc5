/*
 * Puts a table of services in place of the application's own for the length of each test, with
 * working modals and notifications in it. ShellServices fills the table once per fixture object;
 * SetUp installs it and keeps the former one, and TearDown gives that back. A test reaches the
 * same objects through services_ that the shell finds through the table.
 */
#pragma once
// ShellTest: a window with the shell around its pages, and the real services for modals and notifications.

#include "Platform/System/Machine.h"
#include "Platform/Ui/Announcer.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Core/UI/ServiceTable.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Testing/FakeServices.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Shell/MessagePage.h"
#include "Pryx/UI/Shell/ModalLayer.h"
#include "Pryx/UI/Shell/NotificationService.h"

namespace Testing {

struct ShellServices : FakeServices {
    // This body runs after the initialisers of the members below, so Table, Pages and Modals
    // already exist here.
    ShellServices() {
        const StringServices& strings = StringServices::Current();
        Table->Use<IAppStringService>(strings.App);
        Table->Use<IAccessibilityStringService>(strings.Accessibility);
        Table->Use<ISdkErrorsStringService>(strings.SdkErrors);
        Table->Use<IPconStringService>(strings.Pcon);
        Table->Use<PageServices>(Page);
        Table->Use<Pryx::Core::Messenger>(Messenger);
        Table->Use<IModalService>(Modals);
        Table->Use<INotificationService>(Notifications);
        Table->Use(New<Pryx::Core::UI::SuspensionManager>(System::MakeMachine().Local));
        Table->Make<MessagePageViewModel>();
        Table->Make<DialogPageViewModel>();
        // Modals was given this same Pages table, so the entries made here are the ones it can
        // see.
        Pages->Modals.Set(int(ModalView::MessagePage), Pryx::UI::MessagePage::QmlName);
        Pages->Modals.Set(int(ModalView::ContentDialog), Pryx::UI::DialogPage::QmlName);
    }

    const Ref<Pryx::Core::UI::ServiceTable> Table = New<Pryx::Core::UI::ServiceTable>();
    const Ref<Pryx::Core::UI::PageTable> Pages = New<Pryx::Core::UI::PageTable>();
    const Ref<Pryx::UI::ModalService> Modals = New<Pryx::UI::ModalService>(Pages);
    const Ref<Pryx::UI::NotificationService> Notifications = New<Pryx::UI::NotificationService>(
        StringServices::Current().App,
        StringServices::Current().Drevik,
        StringServices::Current().Pcon,
        New<Pryx::Config::NotificationConfiguration>()
    );
};

class ShellTest : public QmlTest {
protected:
    static void SetUpTestSuite() {
        Imports = "import Pryx.UI.Common\nimport Pryx.UI.Shell\n";
        // A static local is initialised once per process, however many suites derive from this
        // one. The comma gives the call a value to keep.
        static const bool isPrepared = (Pryx::UI::PrepareAppearance(*Window().engine()), true);
        Q_UNUSED(isPrepared)
    }

    void SetUp() override { before_ = Pryx::Core::UI::ApplicationService::Replace(services_.Table); }

    // The order matters: modals close while the window and the table still stand, and the former
    // services return last, since the QML that is torn down in between may still ask for the
    // table.
    void TearDown() override {
        services_.Modals->CloseAllViews({});
        QmlTest::TearDown();
        Pryx::Core::UI::ApplicationService::Replace(before_);
    }

    const ShellServices services_;

private:
    Ref<Pryx::Core::UI::IApplicationService> before_;
};

} // namespace Testing
