/*
 * Reads the shop's data, decides what an account may play, and changes its standing. The other
 * parts of the shop add their routes through AddShopRoute, which hands the server to their
 * handlers.
 */
#include "Plans.h"

namespace LocalService {

const Json& Shop() {
    // Read at the first call and kept, so references into it stay valid, and later edits of the
    // file have no effect until a restart.
    static const Json shop = ReadData("commerce.json");
    return shop;
}

Json PlanOf(const QString& sku) {
    if (const Json* plan = Shop()[u"plans"].Find(sku))
        return *plan;
    throw Refusal(400, "product.unknown", sku);
}

bool MayPlay(const Account& account, const QString& media) {
    const bool isSoldSeparately =
        std::ranges::any_of(Shop()[u"earlyAccess"][u"media"].Members(), [&](const Json& sold) {
            return sold.ToText() == media;
        });
    return account.Standing == Standing::Active && (!isSoldSeparately || Contains(account.Bought, media));
}

// A null sku keeps the plan. The account is changed before the devices are told, so that a quick
// refresh finds the new standing.
void SetStanding(Server& server, Account& account, Standing standing, const QString& sku) {
    account.Standing = standing;
    if (!sku.isNull())
        account.Plan = sku;
    server.State.Changed();
    server.Socket.SendToAll("urn:pryx:event:edge:sdk:token:refresh", Fields({{"reason", "entitlements"}}));
}

void AddShopRoute(
    Server& server, const char* endpoint, const char* method, const char* path, Caller who, ShopHandler run
) {
    server.Routes.Add(
        {.Endpoint = endpoint, .Method = method, .Path = path, .Who = who},
        [&server, run](const Request& request) { return run(server, request); }
    );
}

} // namespace LocalService
