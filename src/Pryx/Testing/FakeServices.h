/*
 * Replaces the navigation, start-up, error, exit, tracking and modal services with objects that
 * record calls and answer from plain fields. FakeNavigation and FakeApplication write to one
 * CallLog, so Calls gives their logged calls in the order in which they came, across both. Events
 * and modals are kept apart, in Tracking->Events and Modals->Views. FakeServices makes all of
 * these and bundles them into Page for a view model; Modals is not in that bundle and has to be
 * handed over separately.
 */
#pragma once
// FakeServices: stands for the application around a view model, and keeps what was asked of it.
//     const FakeServices services;
//     const auto page = New<SettingsPageViewModel>(services.Page);
//     EXPECT_EQ(services.Calls(), "Navigate HomePage");

#include "Platform/System/LifeCycle.h"
#include "Pryx/Logic/Content/Model/KavoAsset.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Testing {

using namespace Pryx::Logic;

struct CallLog : Object {
    QStringList Lines;
};

class FakeNavigation : public Object, public INavigationService {
public:
    explicit FakeNavigation(Ref<CallLog> log) : log_(std::move(log)) {}

    std::vector<NavigationPage> Pages{NavigationPage::HomePage}; // the last one is shown
    // Empty means that every page exists. A page listed here makes HasPage and the CanNavigate
    // that takes a page answer false; Navigate does not look at it.
    std::vector<NavigationPage> MissingPages;
    Value LastParameter;

    std::optional<NavigationPage> GetPreviousPage(NavigationFrame) override {
        // For {A, B} this is A; with one page or none there is no previous page.
        return Pages.size() > 1 ? std::optional(Pages[Pages.size() - 2]) : std::nullopt;
    }
    std::optional<NavigationPage> GetCurrentPage(NavigationFrame) override {
        return Pages.empty() ? std::nullopt : std::optional(Pages.back());
    }
    Ui::Page* GetCurrentPageInstance(NavigationFrame) override { return nullptr; }
    bool CanNavigate(NavigationFrame) override { return true; }
    bool CanNavigate(NavigationFrame, NavigationPage page) override { return HasPage(page); }
    bool CanNavigateBack(NavigationFrame) override { return Pages.size() > 1; }
    bool CanNavigateForward(NavigationFrame) override { return false; }
    // Replacing takes the last page off before the new one goes on: {A, B} becomes {A, C} with
    // replaces and {A, B, C} without. With no pages there is nothing to take off, and the new one
    // is simply added.
    void Navigate(NavigationFrame, NavigationPage page, const Value& parameter, bool replaces) override {
        log_->Lines += (replaces ? "Replace by " : "Navigate ") + NameOf(page);
        if (replaces && !Pages.empty())
            Pages.pop_back();
        Pages.push_back(page);
        LastParameter = parameter;
    }
    void NavigateBack(NavigationFrame) override {
        log_->Lines += "Back";
        // Needs a page to remove. {A, B} becomes {A}; from {A} nothing is left, and GetCurrentPage
        // then answers with no value.
        Pages.pop_back();
    }
    void NavigateForward(NavigationFrame) override { log_->Lines += "Forward"; }
    int GetBackStackDepth(NavigationFrame) override { return int(Pages.size()) - 1; }
    void AddEntryToBackStack(NavigationFrame, NavigationPage page, const Value&) override {
        // Goes beneath the shown page, which stays last: C added to {A, B} gives {A, C, B}. Pages
        // must not be empty, as there is then no position before the last.
        Pages.insert(Pages.end() - 1, page);
    }
    // Removes the page just beneath the shown one, {A, C, B} to {A, B}, so at least two pages are
    // required.
    void RemoveLastEntryFromBackStack(NavigationFrame) override { Pages.erase(Pages.end() - 2); }
    bool HasPage(NavigationPage page) override {
        return std::ranges::find(MissingPages, page) == MissingPages.end();
    }
    void EnsureBackStack(NavigationFrame frame, NavigationPage page, const Value& parameter) override {
        if (Pages.size() < 2)
            AddEntryToBackStack(frame, page, parameter);
    }
    bool AreAnyNavigationPagesInNavigationHistory(NavigationFrame, const std::vector<NavigationPage>& pages)
        override {
        return std::ranges::find_first_of(Pages, pages) != Pages.end();
    }
    void ClearNavigationHistory(NavigationFrame) override {
        log_->Lines += "Clear history";
        // The braces copy the shown page before the old contents go. At least one page must be
        // there.
        Pages = {Pages.back()};
    }
    void CacheContent(const Ref<KavoAsset>& content) override { log_->Lines += "Cache " + content->Id(); }

private:
    Ref<CallLog> log_;
};

// Each call may fail with what the test has put into Failure.
class FakeApplication : public Object, public IStartupService, public IErrorService, public IAppExitService {
public:
    explicit FakeApplication(Ref<CallLog> log) : log_(std::move(log)) {}

    // Used up by the next call that goes through Do. Methods that answer directly, such as
    // MayRunAsync or HandleExceptionAsync, neither throw it nor clear it.
    std::exception_ptr Failure;

    QString GetExceptionMessage(const Caught& failure) const override { return failure->Message; }
    Task<> HandleExceptionAsync(Caught failure, CancellationToken) override {
        log_->Lines += "Tell about " + failure->Name();
        co_return;
    }
    void ThrowActivationException(const Caught& failure, bool) override {
        // An ActivationException is thrown on as it is, so it is not wrapped twice; any other
        // failure is handed to a new one together with its message.
        if (failure.As<Ui::ActivationException>())
            failure.Throw();
        throw Ui::ActivationException(failure->Message, failure);
    }

    Task<> HandleAppInitializationAsync(System::ActivatedArgs, CancellationToken) override {
        return Do("Begin");
    }
    Task<> HandleAppUpdateAsync(System::ActivatedArgs, CancellationToken) override { return Do("Update"); }
    Task<bool> MayRunAsync(CancellationToken) override { co_return true; }
    bool MayRestorePages() const override { return true; }
    Task<> RestorePreviousStateAsync(System::ActivatedArgs, CancellationToken) override {
        return Do("Restore");
    }
    Task<> LogInPortabilityAttemptAsync() override { return Do("Log in from abroad"); }
    Task<> LoggedInAsync(QString, ModalState, CancellationToken) override { return Do("Logged in"); }
    Task<> NavigateIntoAppAsync(ModalState) override { return Do("Enter"); }
    Task<bool> MayGoOnWatchingAsync(CancellationToken) override { co_return true; }
    bool CanNavigateToDeepLink() const override { return false; }
    Task<> NavigateToDeepLinkAsync(CancellationToken) override { return Do("Link"); }
    void ClearDeepLink() override {}
    Task<> HandleLogoutResetAppAsync() override { return Do("Log out and begin anew"); }
    Task<> TryLogoutAsync() override { return Do("Log out"); }
    Task<> LogoutAllDevicesAsync(QString, QString, CancellationToken) override {
        return Do("Log out everywhere");
    }
    Task<> HandlePostLogoutStateAsync(CancellationToken) override { return Do("After log-out"); }
    void ResetServiceState() override {}
    Task<> EnterBackgroundAsync() override { return Do("Background"); }
    Task<> LeaveBackgroundAsync(CancellationToken) override { return Do("Foreground"); }
    Task<bool> TryShowPconTravelMessageAsync(QString, CancellationToken) override { co_return false; }
    Task<> LaunchStoreAsync() override { return Do("Store"); }
    bool IsExitDue() const override { return false; }
    Task<> ExitAppAsync() override { return Do("Exit"); }
    Task<> RestartOrExitAppAsync(QString) override { return Do("Restart"); }
    Task<> RestartInOtherFormAsync(QUrl) override { return Do("Restart in the other form"); }

private:
    Task<> Do(QString call) {
        // Logged before the failure is thrown, so a failed call shows up in Calls as well. The
        // exchange empties Failure first: with one failure set, the first of two calls throws and
        // the second succeeds.
        log_->Lines += call;
        if (Failure)
            std::rethrow_exception(std::exchange(Failure, nullptr));
        co_return;
    }

    Ref<CallLog> log_;
};

class FakeTracking : public Object, public ITrackingService {
public:
    struct Event {
        QString Name;
        Values Variables;
    };
    std::vector<Event> Events;

    void TrackEvent(QString eventUrn, Values variables) override {
        Events.push_back({std::move(eventUrn), std::move(variables)});
    }
    QStringList Names() const { // their last parts
        QStringList names;
        for (const Event& event : Events)
            names += event.Name.section(':', -1);
        return names;
    }
};

// Opens nothing. The test ends a modal with Answer.
class FakeModals : public Object, public IModalService {
public:
    struct Opened {
        ModalView View;
        Value Parameter;
        Completion<Ref<Ui::PageViewModel>> Closed;
    };
    std::vector<Opened> Views;
    QStringList ClosedViews;

    Task<Ref<Ui::PageViewModel>> OpenViewAsync(
        ModalContainer, ModalView view, Value parameter, ModalViewOptions, CancellationToken cancellation
    ) override {
        // This method is no coroutine, so the entry is in Views as soon as the call returns,
        // before anybody awaits the task. The test finds it there and completes Closed to let the
        // caller go on.
        Views.push_back({view, parameter, {}});
        return Wait(Views.back().Closed.Task(), cancellation);
    }
    bool CloseView(const Ref<Ui::PageViewModel>& viewModel) override {
        // Records the runtime class name and nothing else: the entry in Views stays and its task
        // is not completed. The view model must not be null.
        ClosedViews += viewModel->metaObject()->className();
        return true;
    }
    bool CloseCurrentView(std::optional<ModalContainer>) override { return false; }
    bool CloseAllViews(std::optional<ModalContainer>) override { return false; }
    Ref<Ui::PageViewModel> GetCurrentView(std::optional<ModalContainer>) const override { return {}; }
    List<Ref<Ui::PageViewModel>> GetAllViews(std::optional<ModalContainer>) const override { return {}; }
    Task<> WaitForAllViewsToCloseAsync(CancellationToken) override { co_return; }
    bool IsPersistentBackgroundMode() const override { return isBackgroundPersistent_; }
    void SetIsPersistentBackgroundMode(bool isOn) override { isBackgroundPersistent_ = isOn; }

private:
    bool isBackgroundPersistent_ = false;
};

struct FakeServices {
    ~FakeServices() { Modals->Views.clear(); } // they hold pages, and those hold the service

    // Reading empties the log: once "Navigate HomePage" has been returned, a second call gives an
    // empty string until something new is logged. A test can therefore check step by step.
    QString Calls() const { return std::exchange(Log->Lines, {}).join(", "); }

    // Has to stay ahead of Navigation and Application: members are initialized in the order of
    // declaration, and those two take Log. Page stands last for the same reason.
    const Ref<CallLog> Log = New<CallLog>();
    const Ref<FakeNavigation> Navigation = New<FakeNavigation>(Log);
    const Ref<FakeApplication> Application = New<FakeApplication>(Log);
    const Ref<FakeTracking> Tracking = New<FakeTracking>();
    const Ref<FakeModals> Modals = New<FakeModals>();
    const Ref<Pryx::Core::Messenger> Messenger = New<Pryx::Core::Messenger>();
    // One FakeApplication fills three places, so start-up and exit calls share its Failure.
    // StringServices::Current is read here, so the strings meant for the test must be current
    // before a FakeServices is made.
    const Ref<PageServices> Page = New<PageServices>(PageServices::Needs{
        .NavigationService = Navigation,
        .StartupService = Application,
        .ErrorService = Application,
        .StringService = StringServices::Current().App,
        .TrackingService = Tracking,
        .Messenger = Messenger,
        .AppExitService = Application,
    });
};

} // namespace Testing
