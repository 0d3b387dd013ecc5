#pragma once
// ViewModelBase: the base of nearly all pages and modals. It reports what the user sees of the page, and
// turns each failure of the activation into a view with a way on.
//
//     class SettingsPageViewModel : public Logic::ViewModelBase {
//         …
//     public:
//         SettingsPageViewModel(Ref<PageServices> services, Ref<ISettingsService> settings)
//             : ViewModelBase(services), settings_(std::move(settings)) {}
//         QString PageLoadEventName() const override { return "app:page:settings:state:Activated"; }
//
//     protected:
//         Task<> OnActivateAsync(CancellationToken cancellation) override {
//             const PageLoad load(*this);                       // reported when the page has been loaded
//             …
//         }
//     };

#include "IAppExitService.h"
#include "IErrorService.h"
#include "IStartupService.h"
#include "Messages.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Tracking/BackgroundVideoMetadata.h"
#include "Pryx/Logic/Tracking/TrackingService.h"
#include "SimpleViewModelBase.h"

namespace Pryx::Logic {

// What every page needs of the application.
struct PageNeeds {
    Ref<INavigationService> NavigationService;
    Ref<IStartupService> StartupService;
    Ref<IErrorService> ErrorService;
    Ref<IAppStringService> StringService;
    Ref<ITrackingService> TrackingService;
    Ref<Core::Messenger> Messenger;
    Ref<IAppExitService> AppExitService;
};

struct PageServices : Object, PageNeeds {
    using Needs = PageNeeds;
    explicit PageServices(Needs needs);
};

class ViewModelBase : public Pryx::Logic::SimpleViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS
    COMMAND(
        BackgroundPlaybackStartedCommand,
        backgroundPlaybackStartedCommand,
        &ViewModelBase::OnBackgroundPlaybackStarted
    )

public:
    explicit ViewModelBase(const Ref<PageServices>& services, bool handleContainerViews = true);

    Task<> InitializeAsync(Value parameter = {}, Value state = Ui::PageState()) override;
    Task<> UninitializeAsync() override;
    Task<> SuspendAsync() override;
    Task<> ResumeAsync() override;

protected:
    const Ref<INavigationService>& NavigationService() const { return services_->NavigationService; }
    const Ref<IStartupService>& StartupService() const { return services_->StartupService; }
    const Ref<IErrorService>& ErrorService() const { return services_->ErrorService; }
    const Ref<ITrackingService>& TrackingService() const { return services_->TrackingService; }
    const Ref<Core::Messenger>& Messenger() const { return services_->Messenger; }

    // ---- Reports. An event without a name is not sent.

    virtual QString PageLoadEventName() const { return {}; }
    virtual QString ContainerViewEventName() const { return {}; }
    virtual QString BackgroundPlaybackStartedEventName() const { return {}; }
    virtual QString PrimaryActivationErrorButtonClickEventName() const { return {}; }
    virtual QString SecondaryActivationErrorButtonClickEventName() const { return {}; }

    // Reports the loading of the page when it ends. What was seen before follows.
    class PageLoad {
    public:
        explicit PageLoad(ViewModelBase& page) : page_(page) {}
        PageLoad(const PageLoad&) = delete;
        PageLoad& operator=(const PageLoad&) = delete;
        ~PageLoad();

    private:
        ViewModelBase& page_;
        const DateTime started_ = Clock::Now();
    };

    virtual void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {});
    virtual void TrackContainerView(const ContainerViewMessage& message, Values variables = {});
    virtual void TrackBackgroundPlaybackStarted(
        const Ref<BackgroundVideoMetadata>& metadata, Values variables = {}
    );

    // The variables of all events come from CreateTrackingVariables; these add to some of them.
    virtual Values CreatePageLoadTrackingVars(Values variables) const;
    virtual Values CreateContainerViewTrackingVars(const ContainerViewMessage& message, Values variables)
        const;
    Values CreateContainerTrackingVars(const Ref<ITileContainer>& container, Values variables = {}) const;
    std::optional<ContainerViewMessage> GetContainerViewMessage(const Ref<ITileContainer>& container) const;

    bool WasPageLoadCanceled = false; // nothing is reported from then on
    bool TrackPageLoadOnResume = true;

    // ---- Failures

    void SetActivationErrorViewModelFor(const Caught& failure) override;
    void NavigateAway(); // back, else home

    virtual Task<> HandleActiveProfileNotFoundErrorAsync() { return TryHandleLogoutResetAppAsync(); }
    virtual Task<> HandleAccountGrantInvalidActivationErrorAsync() { return TryHandleLogoutResetAppAsync(); }
    virtual Task<> HandleExpiredAuthenticationActivationErrorAsync() {
        return TryHandleLogoutResetAppAsync();
    }

    // These tell the user about failures by themselves.
    Task<> TryHandleLogoutResetAppAsync();
    Task<> TryLogoutAllDevicesAsync(QString email, QString password, LogoutAllDevicesReason reason);
    Task<> TryFinishLogoutAllDevicesAsync(LogoutAllDevicesReason reason);

private:
    friend struct ActivationErrorTable;

    struct HeldBackEvent {
        QString Name;
        Values Variables;
    };

    void OnContainerViewMessageReceived(ContainerViewMessage message);
    void OnBackgroundPlaybackStarted(Ref<BackgroundVideoMetadata> metadata) {
        TrackBackgroundPlaybackStarted(metadata);
    }

    void HandleNotEntitledActivationError();
    void HandleGroupStateError();
    void HandlePconRestrictedError();
    Task<> HandleClientUpgradeRequiredErrorAsync();
    Task<> EndSessionEverywhereAsync(Task<> logout, LogoutAllDevicesReason reason);

    Ref<PageServices> services_;
    const bool handleContainerViews_;
    Connection containerViews_;
    bool wasPageLoadTracked_ = false;
    Dict<ContainerViewMessage> seenContainers_;
    std::vector<ContainerViewMessage> heldBackContainers_;
    std::vector<HeldBackEvent> heldBackEvents_;
};

} // namespace Pryx::Logic
