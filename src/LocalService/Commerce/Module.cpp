/*
 * Puts the whole shop on a server, part by part.
 */
#include "Module.h"

namespace LocalService {

void AddCommerce(Server& server) {
    AddOffers(server);
    AddOrderService(server);
    AddStorePurchases(server);
    AddSubscriptions(server);
    AddWebShop(server);
}

} // namespace LocalService
