#pragma once
// ViewModelBase: the base of nearly all pages and modals. It reports what the user sees of the page, and
// turns each failure of the activation into a view with a way on.
//
//     class SettingsPageViewModel : public Logic::ViewModelBase {
//         …
//     public:
//         SettingsPageViewModel(Ref<PageServices> services, Ref<ISettingsService> settings)
//             : ViewModelBase(services), settings_(std::move(settings)) {}
//         QString PageLoadEventName() const override { return SettingsPageUrns::PageActivatedUrn; }
//
//     protected:
//         Task<> OnActivateAsync(CancellationToken cancellation) override {
//             return LoadPageAsync([=, this] { return ReadSettingsAsync(cancellation); });
//         }
//     };

#include "IAppExitService.h"
#include "IErrorService.h"
#include "IStartupService.h"
#include "PageReports.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Tracking/BackgroundVideoMetadata.h"
#include "Pryx/Logic/Tracking/TrackingService.h"
#include "Reaction.h"
#include "SimpleViewModelBase.h"

#include <QScopeGuard>

namespace Pryx::Logic {

class ContentAsset;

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

    bool CanNavigateBack() const override { return requests_ == 0; }

protected:
    const Ref<INavigationService>& NavigationService() const { return services_->NavigationService; }
    const Ref<IStartupService>& StartupService() const { return services_->StartupService; }
    const Ref<IErrorService>& ErrorService() const { return services_->ErrorService; }
    const Ref<ITrackingService>& TrackingService() const { return services_->TrackingService; }
    const Ref<Core::Messenger>& Messenger() const { return services_->Messenger; }

    // ---- What most pages do

    struct LoadOptions {
        QString ErrorEventName;          // reports an ordinary failure
        bool MarksCancelledLoad = false; // a load that was cancelled is not reported
    };

    // The activation of a page: it times the steps, turns their failure into an error view, and reports the
    // load either way.
    Task<> LoadPageAsync(std::function<Task<>()> steps, LoadOptions options);
    Task<> LoadPageAsync(std::function<Task<>()> steps) { return LoadPageAsync(std::move(steps), {}); }

    // What the load has failed with. After one that was cancelled, the page reports nothing until the next.
    Task<Caught> FailureOfLoadAsync(AnyTask load);
    bool WasPageLoadCanceled() const { return wasPageLoadCanceled_; }

    // Something that the user has asked for. True when it has succeeded; of a failure that has no row, the
    // error service tells. Cancellations pass.
    //     co_await TryActionAsync(SaveAsync(), On<InvalidEmailException>([this] { Refuse(text); }), …)
    template <class... Rows>
    Task<bool> TryActionAsync(Task<> action, Rows... rows) {
        return ReactAsync(std::move(action), {std::move(rows)...});
    }

    // Shows that the page works, for what no button does or where its ring is out of sight. The dots go with
    // the last of several works. Where they are to go sooner, before a modal or a film, the page sets
    // IsProgressIndicationEnabled by hand.
    template <class T>
    Task<T> WithProgressAsync(Task<T> work) {
        ++works_;
        SetIsProgressIndicationEnabled(true);
        const QScopeGuard ended([this] {
            if (--works_ == 0)
                SetIsProgressIndicationEnabled(false);
        });
        co_return co_await work;
    }

    // The page stays during a request: the user would not learn what has become of it.
    template <class T>
    Task<T> StayDuringAsync(Task<T> request) {
        ++requests_;
        Q_EMIT canNavigateBackChanged();
        const QScopeGuard ended([this] {
            --requests_;
            Q_EMIT canNavigateBackChanged();
        });
        co_return co_await request;
    }

    // A row for each button or field of a container that is seen as a whole.
    static Ref<VirtualTileContainer> MakeContainer(
        TileContainerType type, const std::vector<TileElementType>& elements
    );
    void ReportSeen(const Ref<VirtualTileContainer>& container) const;
    void TrackClick(
        const QString& eventName,
        const Ref<VirtualTileContainer>& container,
        TileElementType element,
        Values variables = {}
    ) const;
    void TrackEvent(const QString& eventName, Values variables = {}) const; // with the variables of the page
    void TrackFailure(const QString& eventName, const Caught& failure) const;

    // What to say when a browser takes over. The machine may have none, and nobody would learn of it.
    QString ContinueInBrowser(const QUrl& address) const;

    // ---- Reports. An event without a name is not sent.

    virtual QString PageLoadEventName() const { return {}; }
    virtual QString ContainerViewEventName() const { return {}; }
    virtual QString BackgroundPlaybackStartedEventName() const { return {}; }
    virtual QString PrimaryActivationErrorButtonClickEventName() const { return {}; }
    virtual QString SecondaryActivationErrorButtonClickEventName() const { return {}; }

    // LoadPageAsync calls it; a page that has nothing to wait for does so itself. What was seen before
    // follows.
    virtual void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {});
    virtual void TrackContainerView(const ContainerViewMessage& message, Values variables = {});
    virtual void TrackBackgroundPlaybackStarted(
        const Ref<BackgroundVideoMetadata>& metadata, Values variables = {}
    );

    // The variables of all events come from CreateTrackingVariables; these add to some of them.
    virtual Values CreatePageLoadTrackingVars(Values variables) const;
    virtual Values CreateContainerViewTrackingVars(const ContainerViewMessage& message, Values variables)
        const;
    virtual Values CreateContainerTrackingVars(const Ref<ITileContainer>& container, Values variables = {})
        const;
    // Of a title whose tile was pressed. That may be before its row has come to rest and reported it: then
    // the tile alone counts as seen.
    Values CreateTileTrackingVars(const Ref<ContentAsset>& tile, Values variables = {}) const;

    PageReports Reports;
    bool TrackPageLoadOnResume = true;

    // ---- Failures

    void SetActivationErrorViewModelFor(const Caught& failure) override;
    virtual void NavigateAway(); // back, else home; a modal closes
    // For a page that cannot be left backwards: after a failure to load, there is a way on besides trying
    // again.
    void OfferBesidesRetry(const QString& text, const Ref<Ui::Command>& command) const;

    virtual Task<> HandleActiveProfileNotFoundErrorAsync(); // leads to the other profiles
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

    Task<bool> ReactAsync(Task<> action, std::vector<Reaction> rows);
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
    bool wasPageLoadCanceled_ = false;
    int works_ = 0;    // that show dots
    int requests_ = 0; // for which the page stays
    Connection containerViews_;
};

} // namespace Pryx::Logic
