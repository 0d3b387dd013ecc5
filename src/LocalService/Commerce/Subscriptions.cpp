// An account has one subscription at most, which the service shows in two forms.

#include "Module.h"
#include "Plans.h"

namespace LocalService {

namespace {
constexpr char Id[] = "subscription-1";
constexpr char Began[] = "2024-03-02T09:30:00Z";
constexpr char Renews[] = "2030-01-01T00:00:00Z";

const char* StateOf(const Account& account) {
    return account.Standing == Standing::Active ? "ACTIVE"
        : account.Standing == Standing::OnHold  ? "HOLD"
                                                : "CHURNED";
}

Json Listed(const Account& account) {
    const bool isActive = account.Standing == Standing::Active;
    const Json product = Fields({
        {"id", 1},
        {"sku", account.Plan},
        {"name", PlanOf(account.Plan)[u"name"]},
        {"partner", "quillon"},
        {"status", "AVAILABLE"},
    });
    const Json onHold = Fields({{"reason", "INVOLUNTARY_CANCEL"}, {"status", "BILLING_HOLD"}});
    return Fields({
        {"id", Id},
        {"accountId", account.Id},
        {"isActive", isActive},
        {"type", "KEST_IDENTITY"},
        {"products", Items(std::vector<Json>{product})},
        {"source", Fields({{"provider", "KESTTECH"}, {"ref", "1"}, {"type", "D2C"}, {"subType", "PAID"}})},
        {"status", Fields({{"type", isActive ? "SUBSCRIBED" : "UNSUBSCRIBED"}})},
        {"startDate", Began},
        {"purchaseDate", Began},
        {"nextRenewalDate", isActive ? Json(Renews) : Json()},
        {"bundle", false},
        {"earlyAccess", false},
        {"cancellation", account.Standing == Standing::OnHold ? onHold : Json()},
    });
}

Json WithTerms(const Account& account) {
    const bool isActive = account.Standing == Standing::Active;
    const Json plan = PlanOf(account.Plan);
    const Json entitlement = Fields({{"id", 1}, {"name", "QUILLON_PLUS"}, {"partner", "quillon"}});
    return Fields({
        {"id", Id},
        {"groupId", "quillon-plus"},
        {"state", StateOf(account)},
        {"partner", "quillon"},
        {"isEntitled", isActive},
        {"source", Fields({{"sourceType", "D2C"}, {"sourceProvider", "KESTTECH"}, {"sourceRef", "1"}})},
        {"product",
         Fields({
             {"id", 1},
             {"sku", account.Plan},
             {"name", plan[u"name"]},
             {"entitlements", Items(std::vector<Json>{entitlement})},
             {"subscriptionPeriod", plan[u"period"]},
             {"bundle", false},
             {"earlyAccess", false},
         })},
        {"term", Fields({{"startDate", Began}, {"nextRenewalDate", isActive ? Json(Renews) : Json()}})},
    });
}

Ref<Account> Subscriber(const Server& server, const Request& request) {
    const Ref<Account> account = CallersAccount(server, *request.Caller);
    if (account->Standing == Standing::Never)
        throw Refusal(404, "subscription.not.found");
    return account;
}

Answer GetSubscriptions(Server& server, const Request& request) {
    const Ref<Account> account = CallersAccount(server, *request.Caller);
    Json all = Json::Array();
    if (account->Standing != Standing::Never)
        all.Add(Listed(*account));
    return all;
}

Answer GetSubscriberInfo(Server& server, const Request& request) {
    const Ref<Account> account = Subscriber(server, request);
    const QString state = StateOf(*account);
    const QString wanted = request.Value("state");
    const bool isShown =
        wanted.isEmpty() ? state != "CHURNED" || request.Value("includeChurned") == "True" : wanted == state;
    return Fields({
        {"subscriberStatus", state},
        {"subscriptionAtRisk", state == "HOLD" ? Json(state) : Json()},
        {"subscriptions", isShown ? Items(std::vector<Json>{WithTerms(*account)}) : Json::Array()},
    });
}

Answer GetSubscription(Server& server, const Request& request) {
    if (request.Parts["subscriptionId"] != Id)
        throw Refusal(404, "subscription.not.found");
    return WithTerms(*Subscriber(server, request));
}
} // namespace

void AddSubscriptions(Server& server) {
    const auto add = [&](const char* endpoint, const char* method, const char* path, ShopHandler run) {
        AddShopRoute(server, endpoint, method, path, Caller::Account, std::move(run));
    };
    add("subscription/getSubscriptions", "GET", "/subscriptions", GetSubscriptions);
    add("subscription/getSubscriberInfo", "GET", "/subscriber", GetSubscriberInfo);
    add("subscription/getAccountSubscription", "GET", "/subscriptions/{subscriptionId}", GetSubscription);
    // No device has subscriptions of its own here.
    add("subscription/linkSubscriptionsFromDevice", "POST", "/subscriber/links", [](auto&, auto&) {
        return Answer(200);
    });
}

} // namespace LocalService
