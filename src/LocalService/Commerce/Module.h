/*
 * Declares the call that adds the shop, and those for its parts.
 */
#pragma once

namespace LocalService {

class Server;

void AddCommerce(Server& server);

void AddOffers(Server& server);
void AddOrderService(Server& server);
void AddStorePurchases(Server& server);
void AddSubscriptions(Server& server);
void AddWebShop(Server& server);

} // namespace LocalService
