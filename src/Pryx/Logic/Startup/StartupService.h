#pragma once
// StartupService: decides where the user goes: after the start, after signing in or out, on coming back
// after a long time, and after following a link.

#include "MinimumVersion.h"
#include "Platform/System/LifeCycle.h"
#include "ProfileGate.h"
#include "Pryx/Core/Messenger.h"
#include "Pryx/Core/UI/SuspensionManager.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Commerce/QuendaSubscriptionService.h"
#include "Pryx/Logic/Experiments/FerrixService.h"
#include "Pryx/Logic/Navigation/DeepLinkService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/IStartupService.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"
#include "Pryx/Logic/Strings/Forward.h"
#include "Pryx/Logic/Strings/LocalizationService.h"

namespace Pryx::Logic {

class StartupService : public Object, public IStartupService, public Core::UI::ISuspendable {
public:
    struct Needs {
        Ref<Kest::Sdk::SdkSession> Session;
        Ref<IKestIdentityService> IdentityService;
        Ref<IQuendaSubscriptionService> SubscriptionService;
        Ref<IProfileService> ProfileService;
        Ref<INavigationService> NavigationService;
        Ref<IModalService> ModalService;
        Ref<IMessageService> MessageService;
        Ref<IDeepLinkService> DeepLinkService;
        Ref<ISdkErrorsStringService> SdkErrors;
        Ref<ILocalizationService> LocalizationService;
        Ref<IQuillonAccountService> AccountService;
        Ref<IFerrixService> FerrixService;
        Ref<LocalStorageService> Storage;
        Ref<Core::UI::SuspensionManager> SuspensionManager;
        Ref<Config::Configuration> Configuration;
        Ref<Config::ApplicationSettings> ApplicationSettings;
        Ref<Core::Messenger> Messenger;
        Ref<ProfileGate> Gate;
        Ref<Logic::MinimumVersion> MinimumVersion;
    };

    explicit StartupService(Needs needs);

    Task<> HandleAppInitializationAsync(System::ActivatedArgs activated, CancellationToken cancellation)
        override;
    Task<> HandleAppUpdateAsync(System::ActivatedArgs activated, CancellationToken cancellation) override;
    Task<bool> MayRunAsync(CancellationToken cancellation) override;
    bool MayRestorePages() const override;
    Task<> RestorePreviousStateAsync(System::ActivatedArgs activated, CancellationToken cancellation)
        override;

    Task<> LogInPortabilityAttemptAsync() override { return NavigateToLandingPageAsync(); }
    using IStartupService::LoggedInAsync;
    Task<> LoggedInAsync(QString desiredProfileId, ModalState modalState, CancellationToken cancellation)
        override;
    Task<> NavigateIntoAppAsync(ModalState modalState) override;
    Task<bool> MayGoOnWatchingAsync(CancellationToken cancellation) override;
    bool CanNavigateToDeepLink() const override;
    Task<> NavigateToDeepLinkAsync(CancellationToken cancellation) override;
    void ClearDeepLink() override { link_ = QUrl(); }

    Task<> HandleLogoutResetAppAsync() override;
    Task<> TryLogoutAsync() override;
    Task<> LogoutAllDevicesAsync(QString email, QString password, CancellationToken cancellation) override;
    Task<> HandlePostLogoutStateAsync(CancellationToken cancellation) override;
    void ResetServiceState() override { needs_.Gate->IsOpen = false; }

    Task<> EnterBackgroundAsync() override;
    Task<> LeaveBackgroundAsync(CancellationToken cancellation) override;
    Task<> SuspendAsync() override;
    Task<> ResumeAsync() override;

    Task<bool> TryShowPconTravelMessageAsync(QString ratingSystem, CancellationToken cancellation) override;

private:
    enum class History { Cleared, Replaced };

    void ForgetPages();
    void Show(NavigationPage page, const Value& parameter = {}, History history = History::Cleared);
    Task<bool> StopsHereAsync(CancellationToken cancellation);
    Task<bool> IsUnsupportedLocationAsync(CancellationToken cancellation);
    Task<bool> IsSubscriberAsync(CancellationToken cancellation);
    Task<> NavigateToLandingPageAsync();
    Task<> SelectProfileAsync(
        QString desiredProfileId, ModalState modalState, CancellationToken cancellation
    );
    Task<> AskForProfileAsync(
        List<Ref<Profile>> profiles, ModalState modalState, CancellationToken cancellation
    );
    Task<> EnterAsync(
        Ref<Profile> profile, QString ratingSystem, ModalState modalState, CancellationToken cancellation
    );
    Task<> UseLanguageOfAsync(Ref<Profile> profile, CancellationToken cancellation);
    Task<> OnboardToLumraAsync(Ref<Profile> profile, CancellationToken cancellation);
    bool IsInside() const;
    Task<> AskAgainWhoWatchesAsync(CancellationToken cancellation);
    Task<> FollowLinkAsync(CancellationToken cancellation);
    Task<bool> LeaveAsync();
    Task<> ForgetAccountAsync();
    void Tell(const QString& text);
    Task<> ChangeAccountAsync();
    Task<> ComeBackAsync(bool wasLongAway, CancellationToken cancellation);
    Task<bool> ShowTravelMessageAsync(QString ratingSystem, CancellationToken cancellation);
    DateTime SuspensionTime() const;
    bool IsLongSince(DateTime leaving) const;

    const Needs needs_;
    std::optional<QUrl> link_; // absent until the start has brought one; empty when nothing waits
    LatestOnly following_;
    std::optional<Task<>> followed_; // the last link
    SharedRun<bool> leaving_;
    std::optional<DateTime> backgroundedAt_; // while the application is in the background
};

} // namespace Pryx::Logic
