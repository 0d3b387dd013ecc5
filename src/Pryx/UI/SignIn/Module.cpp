#include "Module.h"

#include "LogInPage.h"
#include "MarketingOptInPage.h"
#include "OneTimePassCodePage.h"
#include "Pryx/Core/UI/Registry.h"
#include "ServiceUnavailablePage.h"
#include "UpdatePasswordPage.h"
#include "WelcomePage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddSignIn(Registry& app) {
    app.Share<SignInServices>();
    app.Page<WelcomePage>(NavigationPage::WelcomePage);
    app.Page<LogInPage>(NavigationPage::LogInPage);
    app.Page<MarketingOptInPage>(NavigationPage::MarketingOptInPage);
    app.Page<ServiceUnavailablePage>(NavigationPage::ServiceUnavailablePage);
    app.Modal<OneTimePassCodePage>(ModalView::OneTimePassCodePage);
    app.Modal<UpdatePasswordPage>(ModalView::UpdatePasswordPage);
}

} // namespace Pryx
