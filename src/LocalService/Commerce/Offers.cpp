// The paywall, prices, and the right to play a title.

#include "LocalService/Catalogue/Catalogue.h"
#include "Module.h"
#include "Plans.h"

#include <cmath>

namespace LocalService {

namespace {
// Paused and expired accounts get the same context. A Standing without a case here would end at
// the null pointer.
const char* ContextOf(const Ref<Account>& account) {
    if (!account)
        return "anonymous";
    switch (account->Standing) {
    case Standing::Active: return "account_active_entitlement";
    case Standing::Never: return "account_never_entitled";
    case Standing::Paused:
    case Standing::Expired: return "account_expired_entitlement";
    case Standing::OnHold: return "account_on_billing_hold";
    }
    return nullptr;
}

// A product is a subscription only if it has a "unit". Without one its "subscription" is null, and
// PriceOrder gives it a period of 0.
Json Offered(const QString& sku, const Json& product) {
    const Json terms = Fields(
        {{"sourceType", "D2C"}, {"sourceProvider", "KESTTECH"}, {"subscriptionPeriod", product[u"unit"]}}
    );
    return Fields({
        {"productType", "D2C"},
        {"name", product[u"name"]},
        {"sku", sku},
        {"offerId", product[u"offerId"]},
        {"entitlements", Items(QStringList{"QUILLON_PLUS"})},
        {"groups", Json::Array()},
        {"campaign", Fields({{"campaignCode", "standard"}, {"voucherCode", "standard"}})},
        {"subscription", product.Find(u"unit") ? terms : Json()},
    });
}

// Early access is decided before the account's standing is looked at. In the other order an active
// subscriber would hear "purchased" and never see the offer. No products are listed for a title
// that is no longer sold, nor for an active account that asks for the plans; the reason tells the
// two apart.
Answer Paywall(Server& server, const Request& request) {
    const Ref<Account> account = server.State.FindAccount(request.Caller->Account);
    Json products = Json::Array();
    const char* reason = "purchaseAllowed";
    if (request.Value("purchaseContext") == "earlyAccess") {
        const Json& earlyAccess = Shop()[u"earlyAccess"];
        const auto isAsked = [&](const Json& id) {
            return id.ToText() == request.Value("purchaseContextId");
        };
        if (std::ranges::any_of(earlyAccess[u"noLongerSold"].Members(), isAsked))
            reason = "blockout";
        else
            products.Add(Offered(earlyAccess[u"sku"].ToText(), earlyAccess));
    } else if (account && account->Standing == Standing::Active) {
        reason = "purchased";
    } else {
        for (const Json& plan : Shop()[u"plans"].Members())
            products.Add(Offered(plan.Name, plan));
    }
    return Fields({
        {"skus", products},
        {"paywallHash", "local"},
        {"context", ContextOf(account)},
        {"assertions", ReadData("people.json")[u"offer"][u"assertions"]},
        {"reason", reason},
    });
}

// Rounds to whole cents: 0.906675 becomes 90.6675, then 91, then 0.91.
double InCents(double amount) {
    return std::round(amount * 100) / 100;
}

Answer PriceOrder(Server&, const Request& request) {
    const Json content = request.Content();
    // Without an address there is nothing to base a tax on, so the rate is 0 and the total is the
    // bare price.
    const double taxRate = content[u"address"].IsNull() ? 0 : Shop()[u"taxRate"].ToDouble();
    const Json& earlyAccess = Shop()[u"earlyAccess"];
    Json items = Json::Array();
    double subtotal = 0;
    double taxes = 0;
    for (const Json& sku : content[u"productIdentifiers"].Members()) {
        // The early access product is kept apart from the plans, so PlanOf would refuse its sku.
        // Any other sku must be a plan, and one unknown sku refuses the whole request.
        const Json product =
            sku.ToText() == earlyAccess[u"sku"].ToText() ? earlyAccess : PlanOf(sku.ToText());
        const double price = product[u"price"].ToDouble();
        // Tax is rounded for each item, and the order's tax is the sum of these, so that the items
        // add up to it. Two items of 10.99 at a rate of 0.0825 give 0.91 each and 1.82 together;
        // rounding once over 21.98 would give 1.81.
        const double tax = InCents(price * taxRate);
        subtotal += price;
        taxes += tax;
        items.Add(Fields({
            {"sku",
             Fields(
                 {{"name", sku},
                  {"productDescription", product[u"name"]},
                  {"currencyCode", Shop()[u"currency"]}}
             )},
            {"price",
             Fields({{"subtotalAmount", price}, {"taxAmount", tax}, {"totalAmount", InCents(price + tax)}})},
            {"subscriptionPeriod", product.Find(u"unit") ? 1 : 0},
            {"subscriptionTimeUnit", product[u"unit"]},
        }));
    }
    // An empty list gets through the loop without a refusal, and is caught here.
    if (items.Members().empty())
        throw Refusal(400, "request.invalid", "Missing field: productIdentifiers");
    // The sums are rounded again, since adding doubles leaves small errors: 0.1 + 0.2 is slightly
    // more than 0.3.
    Answer answer = Fields({
        {"orderItems", items},
        {"orderSubTotal", InCents(subtotal)},
        {"orderTaxAmount", InCents(taxes)},
        {"orderTotalAmount", InCents(subtotal + taxes)},
        {"paymentRequired", true},
    });
    answer.Headers.Add("X-KestTech-Region", "local");
    return answer;
}

// A code that is not five digits, such as "1234", is refused with 403; a well-formed one that the
// shop's data does not list gets 404.
Answer LookUpPlace(Server&, const Request& request) {
    static const QRegularExpression form(R"(^\d{5}$)");
    const QString code = request.Parts["zipcode"];
    if (!form.match(code).hasMatch())
        throw Refusal(403, "zipcode.invalid");
    if (const Json* places = Shop()[u"places"].Find(code))
        return *places;
    throw Refusal(404, "zipcode.not-found");
}

// The order of the checks decides which refusal a device gets: first for a missing account, then
// for an unknown title, last for a missing right. An empty 204 means that the title may be played.
Answer VerifyMediaRights(Server& server, const Request& request) {
    const QString media = request.Parts["mediaId"];
    const Ref<Account> account = server.State.FindAccount(request.Caller->Account);
    if (!account)
        throw Refusal(403, "login.required");
    // Ids that begin with "live-" are not looked up in the catalogue, but still need the right to
    // play below.
    if (!media.startsWith("live-") && !Catalogue::Get().Find(media))
        throw Refusal(404, "media.missing", media);
    if (!MayPlay(*account, media))
        throw Refusal(403, "not-entitled");
    return Answer(204);
}
} // namespace

void AddOffers(Server& server) {
    AddShopRoute(server, "paywall/paywall", "GET", "/paywall", Caller::Device, Paywall);
    AddShopRoute(server, "commerce/priceOrder", "POST", "/commerce/prices", Caller::Device, PriceOrder);
    AddShopRoute(
        server, "commerce/lookupByZipCode", "GET", "/commerce/places/{zipcode}", Caller::Anyone, LookUpPlace
    );
    AddShopRoute(
        server, "entitlement/verifyMediaRights", "GET", "/rights/{mediaId}", Caller::Device, VerifyMediaRights
    );
}

} // namespace LocalService
