#include "Module.h"

#include "AccountChangeEmailPage.h"
#include "AccountPage.h"
#include "AppSettingsPage.h"
#include "HelpPage.h"
#include "LegalCenterPage.h"
#include "LogoutAllDevicesPage.h"
#include "LogoutAllDevicesPasswordPage.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/SignedOut.h"
#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"
#include "SettingsPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddSettings(Registry& app) {
    app.Share<UpdatedEmail>();
    app.On<SignedOut, UpdatedEmail>(&UpdatedEmail::Clear);
    app.Share<SettingsServices>();
    app.Share<SubscriptionDescriber>();
    app.Page<SettingsPage>(NavigationPage::SettingsPage);
    app.Page<AccountPage>(NavigationPage::AccountPage);
    app.Page<AccountChangeEmailPage>(NavigationPage::AccountChangeEmailPage);
    app.Page<LogoutAllDevicesPasswordPage>(NavigationPage::LogoutAllDevicesPasswordPage);
    app.Page<LogoutAllDevicesPage>(NavigationPage::LogoutAllDevicesPage, PageFor::Anybody);
    app.Page<AppSettingsPage>(NavigationPage::AppSettingsPage);
    app.Page<HelpPage>(NavigationPage::HelpPage, PageFor::Anybody);
    app.Modal<LegalCenterPage>(ModalView::LegalCenterPage);
}

} // namespace Pryx
