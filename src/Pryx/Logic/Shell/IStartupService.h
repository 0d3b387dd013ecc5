#pragma once
// IStartupService: where the user goes at the start, and after signing in or out.

#include "Pryx/Config/Configuration.h"
#include "Pryx/Logic/Navigation/NavigationParameters.h"

namespace System {
struct ActivatedArgs;
}

namespace Pryx::Logic {

class IStartupService {
public:
    virtual ~IStartupService() = default;

    virtual Task<> HandleAppInitializationAsync(
        System::ActivatedArgs activated, CancellationToken cancellation
    ) = 0;
    virtual Task<> HandleAppUpdateAsync(System::ActivatedArgs activated, CancellationToken cancellation) = 0;
    // Whether the service takes this version, and is offered here. The initialization tells the user.
    virtual Task<bool> MayRunAsync(CancellationToken cancellation) = 0;
    virtual bool MayRestorePages() const = 0; // of the run before, whose state is there
    virtual Task<> RestorePreviousStateAsync(
        System::ActivatedArgs activated, CancellationToken cancellation
    ) = 0;

    virtual Task<> LogInPortabilityAttemptAsync() = 0; // from where the service is not offered
    virtual Task<> LoggedInAsync(
        QString desiredProfileId, ModalState modalState, CancellationToken cancellation
    ) = 0;
    Task<> LoggedInAsync(CancellationToken cancellation) {
        return LoggedInAsync({}, ModalState::None, std::move(cancellation));
    }
    virtual Task<> NavigateIntoAppAsync(ModalState modalState) = 0;
    // From the question who is watching, back to the pages of the last profile. False when that takes its
    // PIN.
    virtual Task<bool> MayGoOnWatchingAsync(CancellationToken cancellation) = 0;
    virtual bool CanNavigateToDeepLink() const = 0;
    virtual Task<> NavigateToDeepLinkAsync(CancellationToken cancellation) = 0;
    virtual void ClearDeepLink() = 0;

    virtual Task<> HandleLogoutResetAppAsync() = 0; // logs out and begins anew
    virtual Task<> TryLogoutAsync() = 0;            // of this device; the page stays
    virtual Task<> LogoutAllDevicesAsync(QString email, QString password, CancellationToken cancellation) = 0;
    virtual Task<> HandlePostLogoutStateAsync(CancellationToken cancellation) = 0;
    virtual void ResetServiceState() = 0;

    virtual Task<> EnterBackgroundAsync() = 0;
    virtual Task<> LeaveBackgroundAsync(CancellationToken cancellation) = 0;

    virtual Task<bool> TryShowPconTravelMessageAsync(
        QString ratingSystem, CancellationToken cancellation
    ) = 0;
};

} // namespace Pryx::Logic
