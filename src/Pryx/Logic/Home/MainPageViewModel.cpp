/*
 * Keeps the frame around the pages up to date by reacting to events. OnInitialize subscribes to
 * modals, navigation, profiles and strings, and the handlers set the properties that the view
 * shows. Activation first tries to bring back the pages of a terminated run and otherwise leaves
 * the start to the startup service. SetCurrentProfile is the one place where profile_ changes, and
 * skin, font, menu, name, picture and badge follow from there. FindWayBack decides both whether a
 * back button is visible and what a back request does, so that the two agree.
 */
#include "MainPageViewModel.h"

#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Core/Logger.h"
#include "Pryx/Logic/Diagnostics/Diagnostics.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Navigation/DeepLinkService.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "RejoinPrompt.h"

#include <QScopeGuard>

namespace Pryx::Logic {

// The base class is built first and reads needs.Page before needs is moved into the member. From
// then on, the parameter is empty and the body has to use needs_.
MainPageViewModel::MainPageViewModel(Needs needs) : ViewModelBase(needs.Page), needs_(std::move(needs)) {
    SetDeveloper(needs_.Developer);
    BuildNavigationMenu();
}

// ---- Lifecycle

void MainPageViewModel::OnInitialize() {
    ViewModelBase::OnInitialize();
    // The handlers capture this, so their connections are kept in connections_, which
    // OnUninitialize empties.
    const auto follow = [this](auto& event, auto handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    };
    // The inner handler keeps just the pointer to the format text, which works because both
    // callers pass literals. HasView is asked afresh on each event: when one of two open modals
    // closes, narration of the page stays off.
    const auto onModal = [this](const char* what) {
        return [this, what](ModalViewArgs& args) {
            Core::Logger::Current()->Log(
                QString(what).arg(args.ViewModel->metaObject()->className()), LogCategories::Navigation
            );
            SetIsNarrationEnabled(!needs_.Modals->HasView());
            UpdateBackButtonVisibility();
        };
    };
    follow(needs_.Modals->ViewOpened, onModal("Opened %1"));
    follow(needs_.Modals->ViewClosed, onModal("Closed %1"));
    follow(NavigationService()->Navigated, [this](Navigated& navigated) { OnNavigated(navigated); });
    follow(NavigationService()->BackStackChanged, [this] { UpdateBackButtonVisibility(); });
    follow(needs_.NavigationHelper->BackRequested, [this](Ui::NavigationRequest& request) {
        OnBackRequested(request);
    });
    follow(needs_.NavigationHelper->ForwardRequested, [this](Ui::NavigationRequest& request) {
        OnForwardRequested(request);
    });
    follow(needs_.Profiles->ActiveProfileChanged, [this](ProfileChange& change) {
        SetCurrentProfile(change.Profile);
    });
    // Profiles other than the current one can be updated too. Both references are tested before
    // the ids are read, as either may be null.
    follow(needs_.Profiles->ProfileUpdated, [this](ProfileChange& change) {
        if (profile_ && change.Profile && change.Profile->Id == profile_->Id)
            SetCurrentProfile(change.Profile);
    });
    // Labels and menu widths both depend on the language. The entries are changed in place, so the
    // selected one stays selected.
    follow(StringService()->Changed, [this] {
        TranslateNavigationMenu();
        SizeMenus();
    });
    connections_.push_back(Messenger()->Register<AccountVerifiedMessage>([this] {
        Detach(
            RefreshSettingsMenuBadgeIconAsync(SettingsBadge::Account::IsVerified, PageToken()),
            "Failed to refresh settings menu badge icon on Account Verify"
        );
    }));
    connections_.push_back(Messenger()->Register<UpdateBackButtonVisibilityMessage>([this] {
        UpdateBackButtonVisibility();
    }));
    // The prompt keeps a function that captures this, so it has to be stopped in OnUninitialize.
    if (needs_.Rejoin)
        needs_.Rejoin->Start([this] { return IsOnContentPage(); });
}

void MainPageViewModel::OnUninitialize() {
    ViewModelBase::OnUninitialize();
    // Connections go before the modals are closed, so that a ViewClosed event raised by
    // CloseAllViews finds no handler here any more.
    connections_.clear();
    if (needs_.Rejoin)
        needs_.Rejoin->Stop();
    needs_.Modals->CloseAllViews();
}

Task<> MainPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    co_await ViewModelBase::OnActivateAsync(cancellation);
    // Without a link as parameter, the startup gets an empty QUrl. IsFirst keeps its default here,
    // while OnUpdateAsync sets it to false.
    const System::ActivatedArgs activated{.Link = Parameter().As<QUrl>().value_or(QUrl())};
    Core::Logger::Current()->Log(
        "PreviousExecutionState: " + NameOf(needs_.LifeCycle->LastEnd()), LogCategories::Application
    );
    // Settle keeps the failure as a value, so it can be sorted here: fatal ones and cancellations
    // are thrown on unchanged, the others go to the error service.
    const auto begun = co_await Settle(BeginAsync(activated, cancellation));
    if (!begun.Failure)
        co_return;
    if (begun.Failure.IsFatalOrCanceled())
        begun.Failure.Throw();
    // The reset stands before the call that passes the failure on, because a line after it would
    // be skipped when that call throws.
    StartupService()->ResetServiceState();
    ErrorService()->ThrowActivationException(begun.Failure);
}

Task<> MainPageViewModel::BeginAsync(System::ActivatedArgs activated, CancellationToken cancellation) {
    // RestoreStateAsync answers true when the pages are back, and then the normal start is left
    // out. False leads on to the normal start.
    if (needs_.Identity->IsLoggedIn() && co_await RestoreStateAsync(activated, cancellation))
        co_return;
    co_await StartupService()->HandleAppInitializationAsync(activated, cancellation);
    // IsLoggedIn is asked a second time since the initialization has run in between. A profile
    // that a message has set meanwhile is not read again.
    if (needs_.Identity->IsLoggedIn() && !profile_) // chosen in an earlier run: no message has come
        co_await Try(ShowActiveProfileAsync(cancellation), "Unable to show the last viewer");
}

// After a run that the system has ended, the user goes on where they were. A session that is over is no
// matter of the pages: the activation deals with it.
Task<bool> MainPageViewModel::RestoreStateAsync(
    System::ActivatedArgs activated, CancellationToken cancellation
) {
    // MayRunAsync is asked only after a terminated run, since the second operand is skipped
    // otherwise.
    if (needs_.LifeCycle->LastEnd() != System::PreviousEnd::Terminated ||
        !co_await StartupService()->MayRunAsync(cancellation))
        co_return false;
    // The profile has to be there before the pages, because RestorePagesAsync refuses to show them
    // while profile_ is null. The call stands outside Settle, so a missing active profile goes
    // straight up to OnActivateAsync.
    co_await ShowActiveProfileAsync(cancellation);
    const auto restored = co_await Settle(RestorePagesAsync(activated, cancellation));
    if (!restored.Failure)
        co_return co_await restored.Work;
    // These failures end the activation. Whatever else goes wrong while restoring is logged and
    // answered with false, so that BeginAsync starts the application as usual.
    if (restored.Failed<Kest::Sdk::UserProfile::UserProfileNotFoundException>() ||
        restored.Failed<Kest::Sdk::ExpiredAuthenticationException>() ||
        restored.Failed<ActiveProfileNotFoundException>() || IsAccountGrantInvalid(restored.Failure) ||
        restored.Failure.IsFatalOrCanceled())
        restored.Failure.Throw();
    Core::Logger::Current()->Log(
        "Restore failed: " + restored.Failure.Text(), LogCategories::Application, Core::LogLevel::Error
    );
    co_return false;
}

Task<bool> MainPageViewModel::RestorePagesAsync(
    System::ActivatedArgs activated, CancellationToken cancellation
) {
    // A function rather than a value, so that RestoreAsync can ask at the moment when it needs the
    // answer.
    const auto mayShowPages = [this] { return profile_ && StartupService()->MayRestorePages(); };
    if (!co_await needs_.Suspension->RestoreAsync(mayShowPages))
        co_return false;
    const auto page = NavigationService()->GetCurrentPage();
    const Ui::Page* view = NavigationService()->GetCurrentPageInstance();
    if (!page || !view)
        throw InvalidOperation("There is no page to go on with.");
    // Called by hand to bring menu, full screen and back button in line with the restored page.
    // The mode Back keeps SetSelectedMenuItemFor from falling back to its second candidate: a page
    // without an entry of its own then selects nothing.
    OnNavigated(
        {NavigationFrame::MainFrame, *page, view->GetViewModel()->Parameter(), Ui::NavigationMode::Back}
    );
    co_await StartupService()->RestorePreviousStateAsync(activated, cancellation);
    co_return true;
}

Task<> MainPageViewModel::OnUpdateAsync() {
    co_await ViewModelBase::OnUpdateAsync();
    const System::ActivatedArgs activated{.Link = Parameter().As<QUrl>().value_or(QUrl()), .IsFirst = false};
    co_await Developer()->CheckForDebugModeAsync(activated.Link, PageToken());
    // A link that leads nowhere is reported and the user stays on the present page. Awaiting the
    // finished work in the other branch throws any other failure again and does nothing after a
    // success.
    const auto followed =
        co_await Settle(WithProgressAsync(StartupService()->HandleAppUpdateAsync(activated, PageToken())));
    if (followed.Failed<InvalidOrMissingDeepLinkException>())
        Alert("Deep link failed", followed.Failure);
    else
        co_await followed.Work;
}

Task<> MainPageViewModel::BeginSignedOutAsync() {
    // The logout comes first: with a login still in place, BeginAsync would try to restore the
    // pages again and could meet the same failure.
    co_await StartupService()->TryLogoutAsync();
    co_await ActivateAsync();
}

// ---- The menu

void MainPageViewModel::BuildNavigationMenu() {
    // The entries are merged into the list that MenuItems already holds, so a view bound to it
    // keeps the same object.
    Core::Merge(*MenuItems(), MakeGlobalMenu(*StringService(), *needs_.AccessibilityStrings));
    SizeMenus();
}

// Some languages have longer words.
void MainPageViewModel::SizeMenus() {
    // Looks for the language's own value, then for "default", then takes the built-in one. If the
    // Xbox table has neither an entry for the language nor a default, the width is 247.
    const auto forLanguage = [this](const auto& table, const auto& fallback) {
        const auto* own = table.Find(needs_.Language->IsoLanguageCode());
        const auto* found = own ? own : table.Find("default");
        return found ? *found : fallback;
    };
    const Config::Configuration& configuration = *needs_.Configuration;
    SetXboxMenuOpenWidth(forLanguage(configuration.GlobalNavigationMenuXboxOpenWidths, 247.0));
    const auto widths =
        forLanguage(configuration.GlobalNavigationMenuDesktopBreakpointWidths, List<double>{646, 1165, 1313});
    SetDesktopMenuBreakpointWidths(QVariantList(widths.begin(), widths.end()));
}

bool MainPageViewModel::IsOnContentPage() const {
    using enum NavigationPage;
    // The prompt for rejoining a group asks on these pages alone, through the function given to
    // Rejoin->Start. VideoPage and SettingsPage are not among them, so no question interrupts
    // there.
    constexpr NavigationPage Pages[]{
        HomePage,
        OriginalsPage,
        SearchPage,
        WatchlistPage,
        SeriesDetailsPage,
        MovieDetailsPage,
        QuillonPlusContentTypeLandingPage,
        BrandCollectionPage,
        CollectionPage,
        LumraPlusContentTypeLandingPage
    };
    return Contains(Pages, NavigationService()->GetCurrentPage());
}

// Badges stay.
void MainPageViewModel::TranslateNavigationMenu() {
    const auto translated = MakeGlobalMenu(*StringService(), *needs_.AccessibilityStrings);
    // Entries are matched by position: MenuItems must have the order of MakeGlobalMenu and at
    // least as many entries.
    for (std::size_t i = 0; i < translated.size(); ++i) {
        const Ref<GlobalMenuItem> item = (*MenuItems())[int(i)];
        item->SetLabel(translated[i]->Label());
        item->SetAccessibilityLabel(translated[i]->AccessibilityLabel());
    }
}

// The user has chosen. Pages of the menu take each other's place in the history.
void MainPageViewModel::NavigateToSelectedMenuItem(Ref<GlobalMenuItem> item) {
    SetIsMenuOpen(false);
    if (!item)
        return;
    // Choosing the entry of the present page does not navigate. The page is told through topWanted
    // instead.
    if (item == SelectedMenuItem())
        return topWanted();
    // Setting the property runs the callback of the entry by way of OnPropertyChanged. The
    // parameter item holds its own reference, so the next line can read it even if the callback
    // has removed the entry from the menu.
    SetSelectedMenuItem(item);
    NavigationService()->NavigateToPage(item->Page, item->Parameter, true);
}

void MainPageViewModel::OnPropertyChanged(const QString& name) {
    ViewModelBase::OnPropertyChanged(name);
    if (name != SelectedMenuItemProperty || !SelectedMenuItem())
        return;
    // The callback is copied before the call: if it cleared the member while running from it, it
    // would destroy itself. It also runs when the selection follows a navigation, not just after a
    // click.
    if (const auto selected = SelectedMenuItem()->ItemSelectedCallback) // it may take itself away
        selected(*SelectedMenuItem());
}

// The menu follows the page and never leads anywhere by itself.
void MainPageViewModel::SetSelectedMenuItemFor(const Navigated& navigated) {
    const auto wanted = New<GlobalMenuItem>();
    wanted->Page = navigated.Page;
    wanted->Parameter = navigated.Parameter;
    const auto home = New<GlobalMenuItem>();
    // The first round looks for the page itself, the second for an untouched GlobalMenuItem as
    // fallback. The second is reached only on a new navigation to a page with a menu while nothing
    // is selected. Otherwise a page without an entry, such as one opened from a list, leaves the
    // selection as it was.
    for (const Ref<GlobalMenuItem>& each : {wanted, home}) {
        for (int i = 0; i < MenuItems()->Count(); ++i)
            if (each->Equals(*(*MenuItems())[i]))
                return SetSelectedMenuItem((*MenuItems())[i]);
        if (SelectedMenuItem() || IsFullScreen() || navigated.Mode != Ui::NavigationMode::New)
            return;
    }
}

static bool HasMenu(NavigationPage page) {
    using enum NavigationPage;
    // This list differs from the one in IsOnContentPage: SettingsPage has a menu but is no content
    // page, and SeriesDetailsPage is the reverse. Pages that are not listed fill the screen.
    constexpr NavigationPage Pages[]{
        MainPage,
        HomePage,
        OriginalsPage,
        SearchPage,
        WatchlistPage,
        SettingsPage,
        QuillonPlusContentTypeLandingPage,
        TolvexPage,
        LumraPlusContentTypeLandingPage
    };
    return std::ranges::find(Pages, page) != std::end(Pages);
}

void MainPageViewModel::OnNavigated(const Navigated& navigated) {
    if (navigated.Frame != NavigationFrame::MainFrame)
        return;
    Core::Logger::Current()->Log("Navigated to " + NameOf(navigated.Page), LogCategories::Navigation);
    // Has to come before the next two calls, since both read IsFullScreen.
    SetIsFullScreen(!HasMenu(navigated.Page));
    SetSelectedMenuItemFor(navigated);
    UpdateBackButtonVisibility();
}

// ---- Back and forward

std::optional<MainPageViewModel::WayBack> MainPageViewModel::FindWayBack() const {
    WayBack way{needs_.Modals->GetCurrentView(), {}};
    // An open modal is a way back even with an empty history. Without one, the history must have a
    // page to return to.
    if (!way.Modal && !NavigationService()->CanNavigateBack())
        return {};
    const Ui::Page* page = NavigationService()->GetCurrentPageInstance();
    // The topmost modal is asked before the page. If neither is a SimpleViewModelBase, Asked stays
    // null and nobody can refuse the way back.
    way.Asked = (way.Modal ? way.Modal : page ? page->GetViewModel() : nullptr).As<SimpleViewModelBase>();
    if (way.Asked && !way.Asked->CanNavigateBack())
        return {};
    return way;
}

void MainPageViewModel::OnBackRequested(Ui::NavigationRequest& request) {
    if (request.IsHandled)
        return;
    // In this mode, the first request merely ends the mode. It counts as having led back, although
    // the history is untouched.
    if (needs_.Modals->IsPersistentBackgroundMode() && !needs_.Modals->HasView()) {
        needs_.Modals->SetIsPersistentBackgroundMode(false); // the next of the series takes too long
        request.IsHandled = request.HasLedBack = true;
        return;
    }
    // While a page still considers an earlier request, a second one finds no way back. On Xbox it
    // is swallowed as handled, elsewhere it stays open for others.
    const auto way = isGoingBack_ ? std::nullopt : FindWayBack();
    request.HasLedBack = way.has_value();
    // On the television, the button never leads out of the application.
    request.IsHandled = way || Core::EnvironmentHelper::DeviceType() == Core::DeviceType::Xbox;
    if (way)
        Detach(GoBackAsync(*way), "Unable to go back");
}

Task<> MainPageViewModel::GoBackAsync(WayBack way) {
    {
        isGoingBack_ = true;
        // The guard lowers the flag on a refusal, on an exception and on consent alike. Its block
        // ends before the modal closes or the page changes, so requests that arise from that are
        // no longer held off.
        const QScopeGuard answered([this] { isGoingBack_ = false; });
        if (way.Asked && !co_await way.Asked->OnBackRequestedAsync())
            co_return;
    }
    // The modal found at the time of the request is closed, not one that has opened during the
    // wait. The history may have changed as well, so it is asked again.
    if (way.Modal)
        needs_.Modals->CloseView(way.Modal);
    else if (NavigationService()->CanNavigateBack())
        NavigationService()->NavigateBack();
}

void MainPageViewModel::OnForwardRequested(Ui::NavigationRequest& request) {
    // A modal blocks the way forward, and the request then stays unhandled. Unlike on the way
    // back, the page is not asked.
    if (request.IsHandled || needs_.Modals->HasView() || !NavigationService()->CanNavigateForward())
        return;
    request.IsHandled = true;
    NavigationService()->NavigateForward();
}

void MainPageViewModel::UpdateBackButtonVisibility() {
    // The helper learns whether there is a way back at all, the property below is narrower. On
    // SettingsPage with a history, the first is true and the second false, because that page has a
    // menu.
    needs_.NavigationHelper->SetIsBackButtonVisible(FindWayBack().has_value());
    // Pages beside the menu have it as their way out, modals and the player have buttons of their own.
    SetIsBackButtonVisible(
        needs_.NavigationHelper->IsBackButtonVisible() && IsFullScreen() && !needs_.Modals->HasView() &&
        NavigationService()->GetCurrentPage() != NavigationPage::VideoPage
    );
}

// ---- The profile

Task<> MainPageViewModel::ShowActiveProfileAsync(CancellationToken cancellation) {
    // A missing active profile is thrown on, so that activation can sign the user out. For a
    // failure that Try absorbs, the profile becomes null, and RestorePagesAsync then shows no
    // pages.
    const auto read = co_await Settle(needs_.Profiles->GetActiveProfileAsync(cancellation));
    if (read.Failed<ActiveProfileNotFoundException>())
        read.Failure.Throw();
    SetCurrentProfile(co_await Try(read.Work, "Unable to read the active profile", nullptr));
    if (needs_.Rejoin)
        needs_.Rejoin->CheckForTandroState();
}

// The profile is absent when nobody is signed in any more. Its picture and the badge of the menu follow
// later: a change of profile does not wait for them.
void MainPageViewModel::SetCurrentProfile(const Ref<Profile>& profile) {
    const QString language = MemberOf(profile, &Profile::ApplicationLanguage);
    const bool isKid = profile && profile->IsKidsModeEnabled;
    // Compared with the old profile, so it must be worked out before profile_ is replaced. A
    // change from "en" to "EN" in the same mode keeps the menu, while a first profile, another
    // kids mode or an empty language builds it anew.
    const bool hasNewMenu = language.isEmpty() || !profile_ || isKid != profile_->IsKidsModeEnabled ||
        language.compare(profile_->ApplicationLanguage, Qt::CaseInsensitive) != 0;
    // An update of the same viewer has the same id and keeps the bookmark.
    if (MemberOf(profile, &Profile::Id) != MemberOf(profile_, &Profile::Id))
        needs_.LastBookmark->Clear(); // it was the other viewer's
    profile_ = profile;
    SetCurrentProfileSkin(isKid ? ApplicationSkin::Kids : ApplicationSkin::GeneralAudience);
    SetCurrentProfileFontFamily(
        profile ? needs_.Localization->GetApplicationFontFamily(language) : ApplicationFontFamily::Avenir
    );
    // The application is held weakly and may be gone. The properties of this page are set in
    // either case.
    if (const Ref<IApplication> application = needs_.Application.Lock()) {
        application->SetSkin(CurrentProfileSkin());
        application->SetFontFamily(CurrentProfileFontFamily());
    }
    if (hasNewMenu)
        BuildNavigationMenu();
    SetCurrentProfileName(MemberOf(profile, &Profile::Name));
    SetCurrentProfileAccessibilityName(
        profile ? Replacer(needs_.AccessibilityStrings->cdnav_profile())
                      .Add("user_profile", profile->Name)
                      .Render()
                : QString()
    );
    Detach(ShowAvatarAsync(profile, PageToken()), "Unable to show the picture of a profile");
    // Follows BuildNavigationMenu, because the badge goes to the settings entry that is in the
    // menu at this moment.
    Detach(
        RefreshSettingsMenuBadgeIconAsync(SettingsBadge::Account::IsAsked, PageToken()),
        "Unable to refresh the settings menu badge"
    );
}

Task<> MainPageViewModel::ShowAvatarAsync(Ref<Profile> profile, CancellationToken cancellation) {
    const Ref<ContentAsset> avatar = co_await Try(
        GetAvatarAsync(profile, cancellation), "Unable to fetch the picture of a profile", nullptr
    );
    // The picture of an earlier profile may arrive after a change and is then dropped. References
    // are compared, not ids: an updated profile of the same viewer brings its picture by its own
    // call. With no profile, the null clears the old picture.
    if (profile == profile_)
        SetCurrentProfileAvatar(avatar);
}

Task<Ref<ContentAsset>> MainPageViewModel::GetAvatarAsync(
    Ref<Profile> profile, CancellationToken cancellation
) {
    if (!profile || profile->AvatarId.isEmpty())
        co_return nullptr;
    const auto avatars = co_await needs_.Content->GetAvatarsById({profile->AvatarId}, cancellation);
    // One id was asked for, so the first picture is the one. An unknown id gives an empty list and
    // no picture.
    co_return avatars.empty() ? nullptr : New<ContentAsset>(avatars[0], New<TileContext>(needs_.Presenter));
}

Task<> MainPageViewModel::NavigateToProfileSwitcherAsync() {
    // The permission to leave the kids profile, set below, is given only after this question has
    // been answered with yes.
    if (!co_await needs_.KidProofExit->MayLeaveAsync(PageToken()))
        co_return;
    const auto parameter = New<ProfileSelectionNavigation>();
    parameter->MayLeaveKidsProfile = true;
    NavigationService()->NavigateToPage(NavigationPage::ProfileSelectionPage, parameter);
}

Task<> MainPageViewModel::RefreshSettingsMenuBadgeIconAsync(
    SettingsBadge::Account account, CancellationToken cancellation
) {
    // The first settings entry gets the badge and ends the search. A menu without one is left
    // alone.
    for (int i = 0; i < MenuItems()->Count(); ++i)
        if (const Ref<GlobalMenuItem> item = (*MenuItems())[i]; item->Page == NavigationPage::SettingsPage)
            co_return co_await needs_.SettingsBadge->ShowAsync(item, account, cancellation);
}

} // namespace Pryx::Logic

#include "moc_MainPageViewModel.cpp"
