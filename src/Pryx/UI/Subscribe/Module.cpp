#include "Module.h"

#include "EarlyAccessPurchasePage.h"
#include "LumraIntroPage.h"
#include "NotEntitledPage.h"
#include "Pryx/Core/UI/Registry.h"

namespace Pryx {

using Logic::NavigationPage;

void AddSubscribe(Registry& app) {
    app.Page<UI::NotEntitledPage>(NavigationPage::NotEntitledPage, PageFor::Anybody);
    app.Page<UI::EarlyAccessPurchasePage>(NavigationPage::EarlyAccessPurchasePage);
    app.Page<UI::LumraIntroPage>(NavigationPage::LumraIntro, PageFor::Anybody);
}

} // namespace Pryx
