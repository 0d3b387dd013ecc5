#pragma once
// ServiceUnavailablePageViewModel: the service is not offered where the user is. They can log in, or out.

#include "Pryx/Logic/Account/IdentityService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

class ServiceUnavailablePageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, OffersLogOut, offersLogOut, false)
    COMMAND(LogInCommand, logInCommand, &ServiceUnavailablePageViewModel::TryLoginAsync)
    COMMAND(LogOutCommand, logOutCommand, &ServiceUnavailablePageViewModel::TryLogoutAsync)

public:
    ServiceUnavailablePageViewModel(const Ref<PageServices>& services, Ref<IKestIdentityService> identity)
        : ViewModelBase(services),
          identity_(std::move(identity)) {}

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;

private:
    Task<> TryLoginAsync();
    Task<> TryLogoutAsync() { return TryHandleLogoutResetAppAsync(); }

    const Ref<IKestIdentityService> identity_;
};

} // namespace Pryx::Logic
