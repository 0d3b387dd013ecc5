#pragma once
// Pages whose service does what the test says, and a stage with that service.

#include "Platform/Ui/Frame.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Core/UI/ServiceTable.h"
#include "Pryx/Core/UI/ViewModelBase.h"

namespace Testing {
// What the page's service does, and what the page has done.
struct Script : Object {
    std::function<Task<>(CancellationToken)> Load;
    std::function<Task<>()> Refresh;
    QStringList Log;
    QStringList Shelves;
};

class ScriptedViewModel : public Pryx::Core::UI::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    explicit ScriptedViewModel(Ref<Script> script, bool deactivateOnSuspend = true)
        : ViewModelBase(deactivateOnSuspend),
          script_(script) {
        SetRefreshInterval(1min);
    }

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        script_->Log += "activate " + Parameter().ToText();
        if (script_->Load)
            co_await script_->Load(cancellation);
    }

    Task<> OnDeactivateAsync() override { return Write("deactivate"); }
    Task<> OnSuspendAsync() override { return Write("suspend"); }
    Task<> OnResumeAsync() override { return Write("resume"); }
    Task<> OnUpdateAsync() override { return Write("update " + Parameter().ToText()); }
    void OnUninitialize() override { script_->Log += "end"; }

    Task<> OnRefreshAsync() override {
        script_->Log += "refresh";
        if (script_->Refresh)
            co_await script_->Refresh();
    }

private:
    Task<> Write(QString what) {
        script_->Log += what;
        co_return;
    }

    Ref<Script> script_;
};

class ScriptedPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(PryxTests, ScriptedPage)
    VIEW_MODEL(Testing::ScriptedViewModel)
};

class SecondPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(PryxTests, SecondPage)
    VIEW_MODEL(Testing::ScriptedViewModel)
};

// A page with rows of things, all of them in lists.
class Shelf : public Ui::ViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, Id, id)
    LIST(Testing::Thing, Things, things)
};

class ShelvesViewModel : public Pryx::Core::UI::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    LIST(Testing::Shelf, Shelves, shelves)

public:
    explicit ShelvesViewModel(Ref<Script> script) : script_(script) {}

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    Ref<Script> script_;
};

class ShelvesPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(PryxTests, ShelvesPage)
    VIEW_MODEL(Testing::ShelvesViewModel)
};

// A page with a menu and a frame of its own.
class MainPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(PryxTests, MainPage)
    VIEW_MODEL(Testing::ScriptedViewModel)

public:
    Ui::Frame* Inner() const { return findChild<Ui::Frame*>("InnerFrame"); }

protected:
    void OnApplyTemplate() override { RegisterFrame(Inner()); }
};

class ScriptedPageTest : public QmlTest {
protected:
    static void SetUpTestSuite() {
        Imports = "import Pryx.Core.UI\n";
        AddPage<ScriptedPage>(__FILE__);
        AddPage<SecondPage>(__FILE__);
        AddPage<ShelvesPage>(__FILE__);
        AddPage<MainPage>(__FILE__);
    }

    void SetUp() override {
        services_->Use<Script>(script_);
        services_->Make<ScriptedViewModel>();
        services_->Make<ShelvesViewModel>();
        before_ = Pryx::Core::UI::ApplicationService::Replace(services_);
    }

    void TearDown() override {
        QmlTest::TearDown();
        Pryx::Core::UI::ApplicationService::Replace(before_);
    }

    QStringList TakeLog() { return std::exchange(script_->Log, {}); }

    const FrozenClock clock_;
    const Ref<Script> script_ = New<Script>();
    const Ref<Pryx::Core::UI::ServiceTable> services_ = New<Pryx::Core::UI::ServiceTable>();

private:
    Ref<Pryx::Core::UI::IApplicationService> before_;
};

} // namespace Testing
