/*
 * Carries a page from loading through its reports to its failures. LoadPageAsync times the steps
 * and reports the load, and what was seen before that waits in Reports until TrackPageLoad
 * releases it. An ordinary failure is handed to the error service to be thrown as an activation
 * failure; SetActivationErrorViewModelFor then looks it up in ActivationErrorTable, whose rows
 * give the button and the handler behind it. The page view id joins these parts: it marks the
 * events of one showing and sorts out messages that belong to another.
 */
#include "ViewModelBase.h"

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Logic/Account/TryingAgain.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Media/Tandro/TandroExceptions.h"
#include "TrackingHelper.h"

namespace Pryx::Logic {

PageServices::PageServices(Needs needs) : PageNeeds(std::move(needs)) {}

// The services are read for the base class before the body runs, so they must not be null.
ViewModelBase::ViewModelBase(const Ref<PageServices>& services, bool handleContainerViews)
    : SimpleViewModelBase(services->StringService),
      services_(services),
      handleContainerViews_(handleContainerViews) {
    // Not in OnRetryAsync: some pages begin anew in their own way.
    connect(RetryCommand().Get(), &Ui::Command::isExecutingChanged, this, [this] {
        // The signal comes at the start and at the end of a retry. The test lets the start
        // through, so one retry sends one message.
        if (RetryCommand()->IsExecuting())
            Messenger()->Send(TryingAgain{});
    });
    // The arrow over the page belongs to the main page.
    connect(this, &ViewModelBase::canNavigateBackChanged, this, [this] {
        Messenger()->Send(UpdateBackButtonVisibilityMessage());
    });
}

// ---- One showing of the page

Task<> ViewModelBase::InitializeAsync(Value parameter, Value state) {
    if (handleContainerViews_) {
        const auto receive = [this](ContainerViewMessage& message) {
            OnContainerViewMessageReceived(message);
        };
        // Registered before the base initializes, so that a row which reports itself during that
        // time is not missed. A page built with handleContainerViews false does not listen, and
        // its calls to ReportSeen do not come back to it.
        containerViews_ = Messenger()->Register<ContainerViewMessage>(receive);
    }
    co_await SimpleViewModelBase::InitializeAsync(parameter, state);
}

Task<> ViewModelBase::UninitializeAsync() {
    // Lets go of the registration before the base winds down, because its handler works on this
    // page.
    containerViews_ = {};
    co_await SimpleViewModelBase::UninitializeAsync();
}

Task<> ViewModelBase::SuspendAsync() {
    // The reports start over here, while the id changes only in ResumeAsync.
    if (handleContainerViews_)
        Reports.BeginNewPageView();
    co_await SimpleViewModelBase::SuspendAsync();
}

// A resumed page counts as a new one, whose rows are seen again.
Task<> ViewModelBase::ResumeAsync() {
    // The new id must come before the report, so that the load event carries it. From here on,
    // messages with the old id are turned away. The load time is zero because nothing is loaded
    // again, and a load marked as cancelled keeps this report from being sent.
    SetPageViewId(QUuid::createUuid());
    if (TrackPageLoadOnResume)
        TrackPageLoad(Clock::Now(), 0s);
    co_await SimpleViewModelBase::ResumeAsync();
}

// ---- What most pages do

Task<> ViewModelBase::LoadPageAsync(std::function<Task<>()> steps, LoadOptions options) {
    const DateTime started = Clock::Now();
    const Task<> run = steps();
    // The failure is held as a value, so that the load can be reported before it is thrown.
    // Without MarksCancelledLoad the cancelled mark is left as it was, and a cancelled load is
    // then reported like another.
    const Caught failure =
        options.MarksCancelledLoad ? co_await FailureOfLoadAsync(run) : (co_await Settle(run)).Failure;
    // Cancellations, fatal failures and those that are activation failures already are passed on
    // unchanged and not reported under ErrorEventName. Other failures are reported there and then
    // go to the error service.
    const bool isExpected = failure && (failure.IsFatalOrCanceled() || failure.As<Ui::ActivationException>());
    if (failure && !isExpected)
        TrackFailure(options.ErrorEventName, failure);
    Guarded("Unable to report the loading of a page", [&] {
        TrackPageLoad(started, Clock::Now() - started);
    })();
    if (isExpected)
        failure.Throw();
    if (failure)
        ErrorService()->ThrowActivationException(failure);
}

Task<Caught> ViewModelBase::FailureOfLoadAsync(AnyTask load) {
    co_await WaitUntilCompleted(load);
    const Caught failure = load.Failure();
    // Set anew by each load that comes this way, so a later one that is not cancelled lets the
    // page report again.
    wasPageLoadCanceled_ = bool(failure.As<Cancelled>());
    co_return failure;
}

Task<bool> ViewModelBase::ReactAsync(Task<> action, std::vector<Reaction> rows) {
    const Caught failure = (co_await Settle(action)).Failure;
    if (!failure)
        co_return true;
    if (failure.IsFatalOrCanceled())
        failure.Throw();
    // The rows are tried in their order and the first match wins, so a row for a narrow type must
    // stand before one for its base type. If two rows match, only the first reacts. Either way the
    // caller gets false, because the action has failed even if the user was told.
    const auto row = std::ranges::find_if(rows, [&](const Reaction& each) { return each.Matches(failure); });
    co_await (row != rows.end() ? row->React(failure) : ErrorService()->HandleExceptionAsync(failure));
    co_return false;
}

QString ViewModelBase::ContinueInBrowser(const QUrl& address) const {
    // Without its scheme the address still starts with two slashes, which mid(2) cuts off. So
    // "//host/tv/" becomes "host/tv/", and the step below makes it "host/tv". The query is left
    // out of what the user reads.
    QString shown = address.toDisplayString(QUrl::RemoveScheme | QUrl::RemoveQuery).mid(2);
    if (shown.endsWith('/'))
        shown.chop(1);
    return Replacer(StringService()->continue_in_browser()).Add("web_address", shown).Render();
}

Ref<VirtualTileContainer> ViewModelBase::MakeContainer(
    TileContainerType type, const std::vector<TileElementType>& elements
) {
    const auto container = New<VirtualTileContainer>(type);
    for (const TileElementType element : elements)
        container->Elements.Add(New<TileElement>(element));
    return container;
}

void ViewModelBase::ReportSeen(const Ref<VirtualTileContainer>& container) const {
    // The message comes back to this page through OnContainerViewMessageReceived if it listens, so
    // a container made by hand is reported the same way as a row of titles.
    Messenger()->Send(ContainerViewMessage(PageViewId(), container));
}

void ViewModelBase::TrackClick(
    const QString& eventName,
    const Ref<VirtualTileContainer>& container,
    TileElementType element,
    Values variables
) const {
    // Finds the first button of that type in the container. If there is none, the event is still
    // sent with the type of the element, but without a tile.
    const auto tile = std::ranges::find_if(container->Elements, [element](const Ref<ITile>& each) {
        const auto button = each.As<TileElement>();
        return button && button->TileElementType == element;
    });
    TrackInteraction(
        TrackingService(),
        eventName,
        element,
        tile == container->Elements.end() ? nullptr : *tile,
        CreateContainerTrackingVars(container, std::move(variables))
    );
}

void ViewModelBase::TrackEvent(const QString& eventName, Values variables) const {
    TrackingService()->TrackEvent(eventName, CreateTrackingVariables(std::move(variables)));
}

void ViewModelBase::TrackFailure(const QString& eventName, const Caught& failure) const {
    if (!eventName.isEmpty())
        TrackingService()->TrackEvent(eventName, CreateFailureTrackingVariables(failure));
}

// ---- Reports

void ViewModelBase::TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables) {
    // Returning here also leaves the waiting reports where they are, since they are released
    // further down.
    if (wasPageLoadCanceled_ || PageLoadEventName().isEmpty())
        return;
    TrackPageLoaded(
        TrackingService(), PageLoadEventName(), startTime, loadTime, CreatePageLoadTrackingVars(variables)
    );
    // The load event has gone out by now. The views of rows follow it, and the other waiting
    // events come last.
    Reports.WasPageLoadTracked = true;
    Reports.ProcessPendingContainerViews();
    Reports.ProcessPendingTrackingEvents();
}

// The same row is reported once for each showing of the page.
void ViewModelBase::OnContainerViewMessageReceived(ContainerViewMessage message) {
    // Pages share one messenger, so messages from another page, or from an earlier showing of this
    // one, arrive here too.
    if (message.PageViewId != PageViewId() || !message.TileContainer)
        return;
    // The message is captured by copy, because the report may have to wait for the load event.
    // TrackContainerView therefore tests for a cancelled load when it runs, not here.
    if (const auto seen = Reports.See(std::move(message)))
        Reports.AddContainerView([this, seen] { TrackContainerView(*seen); });
}

void ViewModelBase::TrackContainerView(const ContainerViewMessage& message, Values variables) {
    if (!wasPageLoadCanceled_ && !ContainerViewEventName().isEmpty())
        TrackingService()->TrackEvent(
            ContainerViewEventName(), CreateContainerViewTrackingVars(message, std::move(variables))
        );
}

void ViewModelBase::TrackBackgroundPlaybackStarted(
    const Ref<BackgroundVideoMetadata>& metadata, Values variables
) {
    const QString name = BackgroundPlaybackStartedEventName();
    if (wasPageLoadCanceled_ || name.isEmpty())
        return;
    // Name and variables are settled now and captured by copy. An event that has to wait still
    // carries the page view id of the moment when playback began.
    variables = CreateTrackingVariables(std::move(variables));
    variables[TrackingKeys::BackgroundVideoMetadata] = metadata;
    Reports.AddTrackingEvent([=, this] { TrackingService()->TrackEvent(name, variables); });
}

// Numbers the tiles in place, from 0 in the order of the container, so three buttons get 0, 1 and
// 2. Of the content rows only tabs are numbered; other kinds keep the positions they have, and so
// does a made container with background metadata.
static void UpdateElementPositions(const Ref<ITileContainer>& container) {
    if (const auto row = container.As<ContentAssetContainer>()) {
        for (int i = 0; row->Kind() == RowKind::Tabs && i < row->Assets()->Count(); ++i)
            (*row->Assets())[i]->PositionIndex = i;
        return;
    }
    const auto made = container.As<VirtualTileContainer>();
    if (!made || made->BackgroundMetadata)
        return;
    for (int index = 0; const Ref<ITile>& element : made->Elements)
        element->PositionIndex = index++;
}

Values ViewModelBase::CreatePageLoadTrackingVars(Values variables) const {
    return CreateTrackingVariables(std::move(variables));
}

Values ViewModelBase::CreateContainerViewTrackingVars(const ContainerViewMessage& message, Values variables)
    const {
    variables = CreateTrackingVariables(std::move(variables));
    // This changes the shared tiles themselves, although the method is const. It comes before they
    // are put into the variables, so that the event is built with current positions.
    UpdateElementPositions(message.TileContainer);
    auto elements = Value::Items::Empty();
    for (const Ref<ITile>& tile : message.ItemsViewed)
        elements.Add(tile);
    variables[TrackingKeys::Container] = message.TileContainer;
    variables[TrackingKeys::VisibleElements] = elements;
    variables[TrackingKeys::FirstVisibleIndex] = message.FirstVisibleIndex;
    variables[TrackingKeys::LastVisibleIndex] = message.LastVisibleIndex;
    variables[TrackingKeys::ElementsPerRow] = message.ElementsPerRow;
    return variables;
}

// About a row that was not seen yet, an event says only which page it is on.
Values ViewModelBase::CreateContainerTrackingVars(const Ref<ITileContainer>& container, Values variables)
    const {
    const auto seen = Reports.GetContainerViewMessage(container);
    return seen ? CreateContainerViewTrackingVars(*seen, std::move(variables))
                : CreateTrackingVariables(std::move(variables));
}

Values ViewModelBase::CreateTileTrackingVars(const Ref<ContentAsset>& tile, Values variables) const {
    const Ref<ITileContainer> container = tile->ParentContainer();
    // Compares ids and not references, so another object for the same title counts as the same
    // tile.
    const auto isPressed = [&](const Ref<ITile>& each) { return each->Id() == tile->Id(); };
    const int index = tile->PositionIndex;
    // A seen row is used only if the pressed tile was among those viewed. Otherwise a message is
    // made for the tile alone: at position 7, first and last visible index are both 7 and the list
    // holds one tile. The tile must have a parent container, which is asked for its columns.
    auto seen = Reports.GetContainerViewMessage(container);
    if (!seen || std::ranges::none_of(seen->ItemsViewed, isPressed))
        seen =
            ContainerViewMessage(PageViewId(), container, container->NumberOfColumns(), index, index, {tile});
    return CreateContainerViewTrackingVars(*seen, std::move(variables));
}

// ---- Failures of the activation: what they say and where their button leads

struct ActivationErrorTable {
    // A row holds plain function and member pointers, which lets the table be constexpr. Title
    // stays null for failures that bring no title of their own.
    struct Row {
        bool (*Matches)(const Caught& failure);
        QString (AppKeys::*Button)() const;
        Ref<Ui::Command> (*Command)(ViewModelBase* page);
        QString (*Title)(const Caught& failure) = nullptr;
    };

    template <class F>
    static bool Is(const Caught& failure) {
        return failure.As<F>();
    }

    template <class F>
    static QString TitleOf(const Caught& failure) {
        // Not checked for null, so it may be called only after Is has matched the same type. The
        // table pairs the two.
        return failure.As<F>()->Title;
    }

    template <auto Handler>
    static Ref<Ui::Command> Run(ViewModelBase* page) {
        // Makes a new command for each error view. The handler is a template argument, so that
        // different handlers fit the same pointer type in Row.
        return New<Ui::Command>(page, Handler);
    }

    // Hands out the page's own command instead of a new one. OfferBesidesRetry compares against it
    // to recognize a view that offers a retry.
    static Ref<Ui::Command> Retry(ViewModelBase* page) { return page->RetryCommand(); }

    static const Row* Find(const Caught& failure) {
        using Page = ViewModelBase;
        using Text = AppKeys;
        // The rows are tried from the top, so the general Ui::ActivationException must stay last:
        // higher up it would catch the types derived from it and offer them a retry. A new failure
        // with a button of its own needs a row above it. The table is static, so the pointer that
        // Find returns stays valid.
        static constexpr Row Rows[]{
            {Is<NotEntitledActivationException>, &Text::btn_ok, Run<&Page::HandleNotEntitledActivationError>},
            {Is<MediaActivationException>, &Text::btn_ok, Run<&Page::NavigateAway>},
            {Is<ContentNotFoundActivationException>, &Text::btn_ok, Run<&Page::NavigateAway>},
            {Is<AccountGrantInvalidActivationException>,
             &Text::btn_logout,
             Run<&Page::HandleAccountGrantInvalidActivationErrorAsync>,
             TitleOf<AccountGrantInvalidActivationException>},
            {Is<ActiveProfileNotFoundActivationException>,
             &Text::btn_ok,
             Run<&Page::HandleActiveProfileNotFoundErrorAsync>},
            {Is<GroupStateActivationException>, &Text::btn_ok, Run<&Page::HandleGroupStateError>},
            {Is<StreamConcurrencyActivationException>,
             &Text::btn_ok,
             Run<&Page::NavigateAway>,
             TitleOf<StreamConcurrencyActivationException>},
            {Is<ClientUpgradeRequiredActivationException>,
             &Text::btn_update_app,
             Run<&Page::HandleClientUpgradeRequiredErrorAsync>,
             TitleOf<ClientUpgradeRequiredActivationException>},
            {Is<PconRestrictedActivationException>,
             &Text::btn_ok,
             Run<&Page::HandlePconRestrictedError>,
             TitleOf<PconRestrictedActivationException>},
            {Is<Ui::ActivationException>, &Text::btn_retry, Retry},
        };
        const auto* found = std::ranges::find_if(Rows, [&](const Row& row) { return row.Matches(failure); });
        return found == std::end(Rows) ? nullptr : found;
    }

    static Ref<ActivationErrorViewModel> Make(ViewModelBase* page, const Caught& failure) {
        if (const auto* offline = failure.As<NoInternetConnectionActivationException>()) {
            const auto error = page->MakeNoInternetError();
            if (offline->IsMediaException) { // the player would begin anew: leave it
                error->SetPrimaryButtonContent(page->StringService()->btn_ok());
                error->SetPrimaryButtonCommand(Run<&ViewModelBase::NavigateAway>(page));
            }
            return error;
        }
        const Row* row = Find(failure);
        // An empty result still reaches SetActivationErrorViewModel, where it replaces the view of
        // an earlier failure.
        if (!row)
            return {};
        const auto* restricted = failure.As<PconRestrictedActivationException>();
        const auto error = New<ActivationErrorViewModel>(
            failure->Message,
            restricted ? TileContainerType::PconRestrictedErrorMessage
                       : TileContainerType::ActivationErrorMessage
        );
        // A fatal failure shows its message alone, whichever row has matched: title and buttons
        // are set below this point.
        if (failure.As<Ui::FatalActivationException>())
            return error;
        if (row->Title)
            error->SetTitle(row->Title(failure));
        error->SetPrimaryButtonContent((page->StringService().Get()->*row->Button)());
        error->SetPrimaryButtonCommand(row->Command(page));
        if (restricted) {
            // The failure brings its own button text, which replaces that of the row. The element
            // added next is the one that HandlePconRestrictedError reports as pressed, so it must
            // be the first in the container.
            error->SetPrimaryButtonContent(restricted->ButtonText);
            error->ErrorContainer->Elements.Add(New<TileElement>(TileElementType::OkButton));
        }
        if (failure.As<ClientUpgradeRequiredActivationException>()) {
            error->SetSecondaryButtonContent(page->StringService()->btn_cancel());
            error->SetSecondaryButtonCommand(Run<&ViewModelBase::NavigateAway>(page));
        }
        // Whether the group has ended is known from the inner failure, not from the activation
        // failure around it. Only the texts change here; the button keeps the command of its row.
        const auto* group = failure->Inner.As<Media::Tandro::GroupStateException>();
        if (failure.As<GroupStateActivationException>() && group && group->HasGroupEnded()) {
            error->SetMessage(page->StringService()->tandro_group_ended_body());
            error->SetTitle(page->StringService()->tandro_group_ended_header());
            error->SetPrimaryButtonContent(page->StringService()->tandro_ok_cta());
        }
        return error;
    }
};

void ViewModelBase::SetActivationErrorViewModelFor(const Caught& failure) {
    // An expired log-in gets no error view: the handler runs detached, since this method cannot
    // wait for it.
    if (failure.As<ExpiredAuthenticationActivationException>())
        Detach(HandleExpiredAuthenticationActivationErrorAsync(), "Unable to begin anew after a log-out");
    else
        SetActivationErrorViewModel(ActivationErrorTable::Make(this, failure));
    // Read back from the property, because the table may have made no view. The error container is
    // reported like a row, so its display can be tracked as well.
    if (const auto error = ActivationErrorViewModel())
        Messenger()->Send(ContainerViewMessage(PageViewId(), error->ErrorContainer));
}

void ViewModelBase::OfferBesidesRetry(const QString& text, const Ref<Ui::Command>& command) const {
    const auto error = ActivationErrorViewModel();
    // A second button is added only beside a retry. Where the first button already leads
    // elsewhere, the view is left alone.
    if (!error || error->PrimaryButtonCommand() != RetryCommand())
        return;
    error->SetSecondaryButtonContent(text);
    error->SetSecondaryButtonCommand(command);
}

void ViewModelBase::NavigateAway() {
    if (IsModal())
        Close();
    else if (NavigationService()->CanNavigateBack())
        NavigationService()->NavigateBack();
    else
        NavigationService()->NavigateToPage(NavigationPage::HomePage, {}, true);
}

Task<> ViewModelBase::HandleActiveProfileNotFoundErrorAsync() {
    // A modal closes before the page beneath it is changed. The history is cleared after the
    // navigation, so that the way back does not lead to the page that failed.
    if (IsModal())
        Close();
    NavigationService()->NavigateToPage(NavigationPage::ProfileSelectionPage);
    NavigationService()->ClearNavigationHistory();
    co_return;
}

void ViewModelBase::HandleNotEntitledActivationError() {
    NavigationService()->NavigateToPage(NavigationPage::NotEntitledPage, {}, true);
    NavigationService()->ClearNavigationHistory();
}

// The room of a group that has ended is no page to go back to.
void ViewModelBase::HandleGroupStateError() {
    // Must come before NavigateAway, which goes back by one page. With home, room and this page in
    // a row, the room is taken out and the user lands on home.
    if (NavigationService()->GetPreviousPage() == NavigationPage::TandroRoomPage)
        NavigationService()->RemoveLastEntryFromBackStack(NavigationFrame::MainFrame);
    NavigateAway();
}

void ViewModelBase::HandlePconRestrictedError() {
    // Relies on the error view still being set and on the element that ActivationErrorTable::Make
    // has added. The click is reported before the navigation, while the page still stands.
    const Ref<VirtualTileContainer> container = ActivationErrorViewModel()->ErrorContainer;
    TrackInteraction(
        TrackingService(),
        PrimaryActivationErrorButtonClickEventName(),
        TileElementType::OkButton,
        container->Elements[0],
        CreateContainerTrackingVars(container)
    );
    NavigationService()->NavigateToPage(NavigationPage::HomePage);
    NavigationService()->ClearNavigationHistory();
}

Task<> ViewModelBase::HandleClientUpgradeRequiredErrorAsync() {
    // The store is opened first, while the application still runs. If that fails, the exit is not
    // reached.
    co_await services_->AppExitService->LaunchStoreAsync();
    co_await services_->AppExitService->ExitAppAsync();
}

// ---- Logging out

Task<> ViewModelBase::TryHandleLogoutResetAppAsync() {
    const auto reset = co_await Settle(StartupService()->HandleLogoutResetAppAsync());
    if (!reset.Failure)
        co_return;
    if (reset.Failure.IsFatalOrCanceled())
        reset.Failure.Throw();
    co_await ErrorService()->HandleExceptionAsync(reset.Failure);
}

Task<> ViewModelBase::TryLogoutAllDevicesAsync(
    QString email, QString password, LogoutAllDevicesReason reason
) {
    // Both ways of logging out differ only in the call to the startup service; what follows its
    // success or failure is shared.
    return EndSessionEverywhereAsync(StartupService()->LogoutAllDevicesAsync(email, password, {}), reason);
}

Task<> ViewModelBase::TryFinishLogoutAllDevicesAsync(LogoutAllDevicesReason reason) {
    return EndSessionEverywhereAsync(StartupService()->TryLogoutAsync(), reason);
}

Task<> ViewModelBase::EndSessionEverywhereAsync(Task<> logout, LogoutAllDevicesReason reason) {
    const auto ended = co_await Settle(logout);
    if (!ended.Failure) {
        // The reason travels with the navigation, so that the next page can tell why the user is
        // there. Clearing the history then bars the way back into the ended session.
        const auto parameter = New<LogoutAllDevicesNavigation>();
        parameter->Reason = reason;
        NavigationService()->NavigateToPage(NavigationPage::LogoutAllDevicesPage, parameter, true);
        NavigationService()->ClearNavigationHistory();
        co_return;
    }
    if (ended.Failure.IsFatalOrCanceled())
        ended.Failure.Throw();
    co_await ErrorService()->HandleExceptionAsync(ended.Failure);
    // If the failure says that authentication is required, the local log-out follows as well. It
    // comes after the user has been told, and reports a failure of its own in the same way.
    if (ended.Failed<Kest::Sdk::Identity::Kest::AuthenticationRequiredException>())
        co_await TryHandleLogoutResetAppAsync();
}

} // namespace Pryx::Logic

#include "moc_ViewModelBase.cpp"
