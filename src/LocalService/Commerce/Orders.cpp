// Payment cards and orders. Of a card only its first six and last four digits are kept; those that end as
// "refusedCards" in data/commerce.json says are stored, but never pay.

#include "Module.h"
#include "Plans.h"

namespace LocalService {

namespace {
// Place fills this by position, so the order of the fields matters.
struct Purchase {
    QString Account;
    QString Failure; // null when it was paid
    bool WasAskedFor = false;
};

// Shared by the handlers that place orders and the one that tells their status. It is not part of
// the server's state, so orders do not outlive the handlers.
struct Orders : Object {
    Dict<Purchase> Placed;
};

// The Luhn check: from the right, every second digit is doubled, the digits of the result are
// added up, and the sum must be a multiple of 10. A doubled 7 gives 14 and counts as 1 + 4 = 5.
// Characters that are no digits spoil the sum, but the form refuses them anyway.
bool IsCardNumber(const QString& number) {
    static const QRegularExpression form(R"(^\d{15,19}$)");
    int sum = 0;
    for (qsizetype place = 0; place < number.size(); ++place) {
        const int value = number[number.size() - 1 - place].digitValue() * (place % 2 ? 2 : 1);
        sum += value / 10 + value % 10;
    }
    return form.match(number).hasMatch() && sum % 10 == 0;
}

Answer StoreCard(Server& server, const Request& request) {
    const Ref<Account> account = CallersAccount(server, *request.Caller);
    const Json content = request.Content();
    const QString number = TextAt(content, "creditCardNumber");
    const Json& details = content[u"passthroughData"];
    TextAt(details, "usage");
    if (content[u"namespaceId"].ToInteger() != 1)
        throw Refusal(404, "namespace.not-found");
    // Only the form of the number is checked here. A card that will be refused later is stored
    // like the others, and shows itself when an order is placed.
    if (!IsCardNumber(number) || details[u"billingAddress"][u"country"].IsNull())
        throw Refusal(422, "payment-method.invalid");
    const QString id = NewId();
    const Json card = Fields({
        {"paymentMethodId", id},
        {"type", "PaymentCard"},
        {"cardType", "CREDIT"},
        {"firstSix", number.left(6)},
        {"lastFour", number.right(4)},
    });
    account->Cards[id] = Merged(details, card);
    if (details[u"isDefault"].ToBool())
        account->DefaultCard = id;
    server.State.Changed();
    return Fields({{"paymentMethodId", id}});
}

// The default is known by the account, not by the card, so "isDefault" is worked out at each
// reading. The caller chooses the status for a missing card: 404 when the card itself was asked
// for, 400 when an order names it.
Json CardOf(const Account& account, const QString& id, int refusal) {
    if (const Json* card = account.Cards.Find(id))
        return Merged(*card, Fields({{"isDefault", id == account.DefaultCard}}));
    throw Refusal(refusal, "payment-method.not-found");
}

Answer GetCard(Server& server, const Request& request) {
    const Ref<Account> account = CallersAccount(server, *request.Caller);
    // The address of the default card has no id in it, and so falls back to the account's default.
    return CardOf(*account, request.Parts.value("paymentMethodId", account->DefaultCard), 404);
}

// A failing order is also answered with an id; StatusOf tells the failure later. An account that
// is already active cannot buy again, whatever its card. A card that is not listed as refused must
// give a null text here, as null is what marks the order as paid.
Answer Place(Server& server, Orders& orders, Account& account, const Json& content, const QString& sku) {
    const Json card = CardOf(account, TextAt(content, "paymentMethodId"), 400);
    const QString failure = account.Standing == Standing::Active
        ? "order.product.blocked"
        : Shop()[u"refusedCards"][card[u"lastFour"].ToText()].ToText();
    const QString id = NewId();
    orders.Placed[id] = {account.Id, failure};
    if (failure.isNull())
        SetStanding(server, account, Standing::Active, sku);
    return Fields({{"guid", id}});
}

Answer Submit(Server& server, Orders& orders, const Request& request) {
    const Json content = request.Content();
    const auto& items = content[u"lineItems"].Members();
    if (items.size() != 1)
        throw Refusal(400, "request.invalid", "An order is for one plan.");
    const QString sku = TextAt(items[0], "sku");
    // Called for its refusal: an unknown plan must stop the order before anything is kept.
    PlanOf(sku);
    return Place(server, orders, *CallersAccount(server, *request.Caller), content, sku);
}

Answer Resume(Server& server, Orders& orders, const Request& request) {
    const Ref<Account> account = CallersAccount(server, *request.Caller);
    const Json content = request.Content();
    if (account->Standing == Standing::Never || content[u"subscriptions"].Members().empty())
        throw Refusal(400, "subscription.not.found");
    // Takes the plan the account had before, not one from the request.
    return Place(server, orders, *account, content, account->Plan);
}

// The first question always comes too early.
Answer StatusOf(Server&, Orders& orders, const Request& request) {
    const QString id = request.Parts["guid"];
    const Purchase* order = orders.Placed.Find(id);
    // The order of these tests matters. The exchange marks the order as asked for and gives the
    // earlier value, so the first question gets 404 and the second goes on. A question from
    // another account ends before it, and does not use up that first time.
    if (!order || order->Account != request.Caller->Account ||
        !std::exchange(orders.Placed[id].WasAskedFor, true))
        throw Refusal(404, "order.not-found");
    if (!order->Failure.isNull())
        throw Refusal(422, order->Failure);
    return Fields({{"guid", id}, {"orderStatus", "SUCCESS"}});
}
} // namespace

void AddOrderService(Server& server) {
    const auto add = [&](const char* endpoint, const char* method, const char* path, ShopHandler run) {
        AddShopRoute(server, endpoint, method, path, Caller::Account, std::move(run));
    };
    // The Orders object is made once, with this lambda, and each handler wrapped by it gets the
    // same one.
    const auto withOrders = [orders = New<Orders>()](auto run) {
        return [=](Server& server, const Request& request) { return run(server, *orders, request); };
    };
    add("commerce/createPaymentMethod", "POST", "/commerce/cards", StoreCard);
    add("commerce/getDefaultPaymentMethod", "GET", "/commerce/default-card", GetCard);
    add("commerce/getPaymentCard", "GET", "/commerce/cards/{paymentMethodId}", GetCard);
    add("commerce/submitOrderWithPaymentMethod", "POST", "/commerce/orders", withOrders(Submit));
    add("commerce/resumeAccount", "POST", "/commerce/resumptions", withOrders(Resume));
    add("commerce/getOrderStatus", "GET", "/commerce/orders/{guid}", withOrders(StatusOf));
}

} // namespace LocalService
