#include "Module.h"

#include "CommerceService.h"
#include "EntitlementService.h"
#include "Kest/Sdk/SdkSession.h"
#include "PaywallService.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/SignedOut.h"
#include "PurchaseService.h"
#include "QuendaSubscriptionService.h"
#include "SubscriptionService.h"

namespace Pryx {

using namespace Logic;

void AddCommerce(Registry& app) {
    const auto session = app.Resolve<Kest::Sdk::SdkSession>();
    app.Use<ICommerceService>(session->Commerce);
    app.Use<IPaywallService>(session->PaywallApi);
    app.Use<ISubscriptionService>(session->Subscriptions);
    app.Use<IEntitlementService>(New<EntitlementService>(session->EntitlementApi));
    app.Use<IPurchaseService>(New<PurchaseService>(session->Purchases));
    app.Share<IQuendaSubscriptionService, QuendaSubscriptionService>();
    app.On<SignedOut, IPurchaseService>(&IPurchaseService::CancelRetryIfActive);
}

} // namespace Pryx
