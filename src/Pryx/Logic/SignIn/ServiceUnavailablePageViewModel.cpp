#include "ServiceUnavailablePageViewModel.h"

namespace Pryx::Logic {

Task<> ServiceUnavailablePageViewModel::OnActivateAsync(CancellationToken) {
    SetOffersLogOut(identity_->IsLoggedIn());
    co_return;
}

Task<> ServiceUnavailablePageViewModel::TryLoginAsync() {
    co_await TryActionAsync(StartupService()->LogInPortabilityAttemptAsync());
}

} // namespace Pryx::Logic

#include "moc_ServiceUnavailablePageViewModel.cpp"
