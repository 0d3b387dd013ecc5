/*
 * Holds the state that the view around the pages binds to, as properties and commands, together
 * with the handlers that change it. Services come in once, through Needs, and stay the same for
 * the life of the object. The lifecycle overrides open and close the subscriptions and start the
 * activation, whose failures for a lost session lead back to its beginning. Navigation, modals and
 * profile changes then drive the private methods, which write the properties.
 */
#pragma once
// MainPageViewModel: the page around all others. It keeps the menu, the way back and the profile in step with
// what happens in the application, for as long as the window is there.

#include "DeveloperTools.h"
#include "Platform/System/LifeCycle.h"
#include "Pryx/Core/UI/NavigationHelper.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Content/Presentation/ContentAsset.h"
#include "Pryx/Logic/Navigation/GlobalMenu.h"
#include "Pryx/Logic/Navigation/KidProofExit.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Startup/Application.h"
#include "SettingsBadge.h"

namespace Pryx::Logic {

// A forward declaration is enough for the Ref in Needs. The .cpp includes RejoinPrompt.h before it
// calls the prompt.
class RejoinPrompt;

class MainPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    LIST(Pryx::Logic::GlobalMenuItem, MenuItems, menuItems)
    OBJECT(Pryx::Logic::GlobalMenuItem, SelectedMenuItem, selectedMenuItem) // where the user is
    PROPERTY(QVariantList, DesktopMenuBreakpointWidths, desktopMenuBreakpointWidths)
    PROPERTY(double, XboxMenuOpenWidth, xboxMenuOpenWidth, 0)
    PROPERTY(bool, IsMenuOpen, isMenuOpen, false)
    PROPERTY(bool, IsFullScreen, isFullScreen, true)                // the page in it has no menu beside it
    PROPERTY(bool, IsBackButtonVisible, isBackButtonVisible, false) // for a mouse
    PROPERTY(bool, IsNarrationEnabled, isNarrationEnabled, true)
    PROPERTY(QString, CurrentProfileName, currentProfileName)
    PROPERTY(QString, CurrentProfileAccessibilityName, currentProfileAccessibilityName)
    OBJECT(Pryx::Logic::ContentAsset, CurrentProfileAvatar, currentProfileAvatar)
    PROPERTY(
        Pryx::Logic::ApplicationSkin, CurrentProfileSkin, currentProfileSkin, ApplicationSkin::GeneralAudience
    )
    PROPERTY(
        Pryx::Logic::ApplicationFontFamily,
        CurrentProfileFontFamily,
        currentProfileFontFamily,
        ApplicationFontFamily::Avenir
    )
    Q_PROPERTY(QString skinName READ SkinName NOTIFY currentProfileSkinChanged FINAL)
    Q_PROPERTY(QString fontFamilyName READ FontFamilyName NOTIFY currentProfileFontFamilyChanged FINAL)
    OBJECT(Pryx::Logic::DeveloperTools, Developer, developer)
    COMMAND(GoBackCommand, goBackCommand, &MainPageViewModel::GoBack)
    COMMAND(SelectMenuItemCommand, selectMenuItemCommand, &MainPageViewModel::NavigateToSelectedMenuItem)
    COMMAND(
        NavigateToProfileSwitcherCommand,
        navigateToProfileSwitcherCommand,
        &MainPageViewModel::NavigateToProfileSwitcherAsync
    )

public:
    Q_SIGNAL void topWanted(); // of the page: its own entry was chosen

    // Modals, Profiles and NavigationHelper, among others, are used without a test for null, so
    // whoever fills this has to provide them.
    struct Needs {
        Ref<PageServices> Page;
        // Weak, so it has to be locked before use, and the lock may give nothing.
        Weak<IApplication> Application;
        Ref<IModalService> Modals;
        Ref<Core::UI::NavigationHelper> NavigationHelper;
        Ref<IKestIdentityService> Identity;
        Ref<IProfileService> Profiles;
        Ref<Logic::SettingsBadge> SettingsBadge;
        Ref<DeveloperTools> Developer;
        Ref<IContentService> Content;
        Ref<TilePresenter> Presenter;
        Ref<ILastBookmarkService> LastBookmark;
        Ref<ILocalizationService> Localization;
        Ref<IAccessibilityStringService> AccessibilityStrings;
        Ref<System::ILifeCycle> LifeCycle;
        Ref<Core::UI::SuspensionManager> Suspension;
        Ref<Logic::KidProofExit> KidProofExit;
        Ref<Config::Configuration> Configuration;
        Ref<Config::ILanguageService> Language;
        Ref<RejoinPrompt> Rejoin; // may be absent
    };

    explicit MainPageViewModel(Needs needs);

    // Null until a profile has been read, and again when nobody is signed in. The reference shows
    // whatever profile_ holds at the time: copy the Ref to keep one profile across a wait.
    const Ref<Profile>& CurrentProfile() const { return profile_; }
    bool IsOnContentPage() const;
    // Derived from CurrentProfileSkin and not stored, so skinName shares the change signal of that
    // property. FontFamilyName works alike.
    QString SkinName() const { return NameOf(CurrentProfileSkin()); }
    QString FontFamilyName() const { return NameOf(CurrentProfileFontFamily()); }

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnUpdateAsync() override; // the user has opened a link
    void OnPropertyChanged(const QString& name) override;
    void NavigateAway() override { RetryCommand()->Execute(); } // all others are inside it

    // A session that is over ends here: nobody is signed in when the page begins again.
    Task<> HandleActiveProfileNotFoundErrorAsync() override { return BeginSignedOutAsync(); }
    Task<> HandleAccountGrantInvalidActivationErrorAsync() override { return BeginSignedOutAsync(); }
    Task<> HandleExpiredAuthenticationActivationErrorAsync() override { return BeginSignedOutAsync(); }

private:
    using Navigated = Core::UI::NavigatedEventArgs<NavigationFrame, NavigationPage>;

    Task<> BeginAsync(System::ActivatedArgs activated, CancellationToken cancellation);
    Task<> BeginSignedOutAsync();
    // True means that the pages are back and the normal start is not needed, false that it has to
    // run. An exception ends the activation.
    Task<bool> RestoreStateAsync(System::ActivatedArgs activated, CancellationToken cancellation);
    Task<bool> RestorePagesAsync(System::ActivatedArgs activated, CancellationToken cancellation);

    void BuildNavigationMenu();
    void TranslateNavigationMenu();
    void SizeMenus();
    void NavigateToSelectedMenuItem(Ref<GlobalMenuItem> item);
    // Reads IsFullScreen, so OnNavigated has to set that first.
    void SetSelectedMenuItemFor(const Navigated& navigated);
    void OnNavigated(const Navigated& navigated);

    // Passed by value into GoBackAsync, so that its references keep the modal and the view model
    // alive while the answer is awaited.
    struct WayBack {
        Ref<Ui::PageViewModel> Modal; // that closes; without one, the page before comes back
        // The view model that may refuse: that of the modal or, without one, of the present page.
        // Null if neither can be asked.
        Ref<SimpleViewModelBase> Asked;
    };
    // Empty when there is nothing to go back to or when Asked does not allow it.
    std::optional<WayBack> FindWayBack() const;
    // Goes through the helper and not straight to GoBackAsync, which would skip the checks in
    // OnBackRequested.
    void GoBack() { needs_.NavigationHelper->HandleBackRequest(); }
    void OnBackRequested(Ui::NavigationRequest& request);
    void OnForwardRequested(Ui::NavigationRequest& request);
    Task<> GoBackAsync(WayBack way);
    void UpdateBackButtonVisibility();

    Task<> ShowActiveProfileAsync(CancellationToken cancellation);
    void SetCurrentProfile(const Ref<Profile>& profile);
    // Takes the profile by value to compare it with profile_ once the picture has come.
    Task<> ShowAvatarAsync(Ref<Profile> profile, CancellationToken cancellation);
    Task<Ref<ContentAsset>> GetAvatarAsync(Ref<Profile> profile, CancellationToken cancellation);
    Task<> NavigateToProfileSwitcherAsync();

    Task<> RefreshSettingsMenuBadgeIconAsync(SettingsBadge::Account account, CancellationToken cancellation);

    const Needs needs_;

    std::vector<Connection> connections_; // from OnInitialize to OnUninitialize
    // Replaced in SetCurrentProfile alone, which compares old and new before it does so.
    Ref<Profile> profile_;
    // True while a page or modal considers a back request. It keeps a second request from starting
    // another GoBackAsync in that time.
    bool isGoingBack_ = false;
};

} // namespace Pryx::Logic
