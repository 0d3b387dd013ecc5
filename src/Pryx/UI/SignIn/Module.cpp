#include "Module.h"

#include "CtvActivationPairingPage.h"
#include "LicensePlatePage.h"
#include "LogInPage.h"
#include "MarketingOptInPage.h"
#include "OffDeviceSuccessPage.h"
#include "OneTimePassCodePage.h"
#include "Pryx/Core/UI/Registry.h"
#include "ServiceUnavailablePage.h"
#include "TvConnectSuccessPage.h"
#include "UpdatePasswordPage.h"
#include "WelcomePage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddSignIn(Registry& app) {
    app.Share<SignInServices>();
    app.Page<WelcomePage>(NavigationPage::WelcomePage, PageFor::Anybody);
    app.Page<LogInPage>(NavigationPage::LogInPage, PageFor::Anybody);
    app.Page<LicensePlatePage>(NavigationPage::LicensePlatePage, PageFor::Anybody);
    app.Page<MarketingOptInPage>(NavigationPage::MarketingOptInPage, PageFor::Anybody);
    app.Page<ServiceUnavailablePage>(NavigationPage::ServiceUnavailablePage, PageFor::Anybody);
    app.Modal<OneTimePassCodePage>(ModalView::OneTimePassCodePage);
    app.Modal<UpdatePasswordPage>(ModalView::UpdatePasswordPage);
    app.Modal<CtvActivationPairingPage>(ModalView::CtvActivationPairingPage);
    app.Modal<OffDeviceSuccessPage>(ModalView::OffDeviceSuccessPage);
    app.Modal<TvConnectSuccessPage>(ModalView::TvConnectSuccessPage);
}

} // namespace Pryx
