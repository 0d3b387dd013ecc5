// What was bought in a device's store. The control address stands in for the store:
//     {"customer": "KEY", "sku": "quillon-plus-annual", "pending": 2, "refunded": false}
// The service cannot confirm it for so many requests, and grants temporary access meanwhile.

#include "Module.h"
#include "Plans.h"

namespace LocalService {

namespace {
struct StorePurchase {
    QString Sku;
    qint64 Pending = 0;
    bool IsRefunded = false;
};

struct Store : Object {
    Dict<StorePurchase> Purchases; // by customer

    // A new sale to the same customer replaces the earlier one, and its count of pending requests
    // starts again. An unknown sku is refused before anything is kept. Without "pending" the
    // purchase can be confirmed at once.
    Answer Sell(const Json& content) {
        const QString sku = TextAt(content, "sku");
        PlanOf(sku);
        Purchases[TextAt(content, "customer")] = {
            sku, content[u"pending"].ToInteger().value_or(0), content[u"refunded"].ToBool()
        };
        return Answer(204);
    }

    Answer Activate(Server& server, const Request& request) {
        const Json content = request.Content();
        TextAt(content, "collectionsUserToken");
        const QString customer = TextAt(content, "purchaseUserToken");
        // A customer who bought nothing gets an empty list, not a refusal.
        if (!Purchases.Find(customer))
            return Fields({{"purchases", Json::Array()}});
        // A reference, since the count below must go down in the stored purchase.
        StorePurchase& purchase = Purchases[customer];
        // With "pending" at 2, the first two requests get 202 and temporary access while the count
        // goes to 1 and 0; the third goes on. This comes before the refund, so a refunded purchase
        // also has its temporary access first.
        if (purchase.Pending > 0) {
            --purchase.Pending;
            return {Fields({{"temporaryAccessGranted", true}}), 202};
        }
        if (purchase.IsRefunded) {
            const Json errors = Items(std::vector<Json>{Fields({{"code", "purchase.refunded"}})});
            return {Fields({{"temporaryAccessGranted", false}, {"errors", errors}}), 202};
        }
        // The purchase stays in the store, so a later restore activates the account again.
        SetStanding(server, *CallersAccount(server, *request.Caller), Standing::Active, purchase.Sku);
        const Json activated = Fields({{"sku", purchase.Sku}, {"status", "ACTIVE"}});
        Answer answer = Fields({{"purchases", Items(std::vector<Json>{activated})}});
        answer.Headers.Add("X-KestTech-Refresh-Access-Token", "true");
        return answer;
    }
};

// New ids at each call, and none is kept: Activate finds a purchase by its customer alone.
Answer GetTickets(Server&, const Request&) {
    return Fields({{"collectionsAccessToken", NewId()}, {"purchaseAccessToken", NewId()}});
}
} // namespace

void AddStorePurchases(Server& server) {
    const auto add = [&](const char* endpoint, const char* method, const char* path, ShopHandler run) {
        // The store in the address is checked here once, before any of the handlers added this way
        // runs.
        AddShopRoute(server, endpoint, method, path, Caller::Account, [run](auto& server, auto& request) {
            if (request.Parts["store"] != "uwp")
                throw Refusal(400, "store.unknown");
            return run(server, request);
        });
    };
    // One store for both sides: what the control address sells is what redeem and restore find.
    const auto store = New<Store>();
    const auto activate = [store](Server& server, const Request& request) {
        return store->Activate(server, request);
    };
    add("purchase/getTokens", "GET", "/purchases/{store}/tokens", GetTickets);
    add("purchase/redeemPurchases", "POST", "/purchases/{store}/redeem", activate);
    add("purchase/restorePurchases", "POST", "/purchases/{store}/restore", activate);
    AddShopRoute(
        server,
        "",
        "POST",
        "/control/store",
        Caller::Anyone,
        [store](Server&, const Request& request) { return store->Sell(request.Content()); }
    );
}

} // namespace LocalService
