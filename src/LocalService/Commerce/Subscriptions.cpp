// An account has its own subscription and perhaps one to the second brand. The service shows them in two
// forms.

#include "Module.h"
#include "Plans.h"

namespace LocalService {

namespace {
// Both subscriptions show these same times, and the renewal only while they are active.
constexpr char Began[] = "2024-03-02T09:30:00Z";
constexpr char Renews[] = "2030-01-01T00:00:00Z";

// One subscription in a neutral shape, from which Listed and WithTerms make the two forms. HeldBy
// fills it by position.
struct Held {
    QString Id;
    QString State;
    QString Partner;
    QString Sku;
    Json Plan;

    bool IsActive() const { return State == "ACTIVE"; }
};

// Expired ends in the default and is shown as churned. So would Never, but HeldBy leaves such
// subscriptions out before it asks.
QString StateOf(Standing standing) {
    switch (standing) {
    case Standing::Active: return "ACTIVE";
    case Standing::OnHold: return "HOLD";
    case Standing::Paused: return "PAUSED";
    default: return "CHURNED";
    }
}

// The account's own subscription comes first, and GetSubscriberInfo relies on that order. An
// account that never had one is skipped, as PlanOf refuses a sku that is no plan; any other
// standing therefore needs a known plan.
std::vector<Held> HeldBy(const Account& account) {
    std::vector<Held> all;
    if (account.Standing != Standing::Never)
        all.push_back(
            {"subscription-1", StateOf(account.Standing), "quillon", account.Plan, PlanOf(account.Plan)}
        );
    if (account.SecondStanding != Standing::Never) {
        const Json& plan = Shop()[u"secondPlan"];
        all.push_back(
            {"subscription-2", StateOf(account.SecondStanding), "lumra", plan[u"sku"].ToText(), plan}
        );
    }
    return all;
}

// This form knows only subscribed or not, so paused, held and churned ones look alike in "status".
// A billing hold can be told only by "cancellation", which is null for the others.
Json Listed(const Account& account, const Held& held) {
    const Json product = Fields({
        {"id", 1},
        {"sku", held.Sku},
        {"name", held.Plan[u"name"]},
        {"partner", held.Partner},
        {"status", "AVAILABLE"},
    });
    const Json onHold = Fields({{"reason", "INVOLUNTARY_CANCEL"}, {"status", "BILLING_HOLD"}});
    return Fields({
        {"id", held.Id},
        {"accountId", account.Id},
        {"isActive", held.IsActive()},
        {"type", "KEST_IDENTITY"},
        {"products", Items(std::vector<Json>{product})},
        {"source", Fields({{"provider", "KESTTECH"}, {"ref", "1"}, {"type", "D2C"}, {"subType", "PAID"}})},
        {"status", Fields({{"type", held.IsActive() ? "SUBSCRIBED" : "UNSUBSCRIBED"}})},
        {"startDate", Began},
        {"purchaseDate", Began},
        {"nextRenewalDate", held.IsActive() ? Json(Renews) : Json()},
        {"bundle", false},
        {"earlyAccess", false},
        {"cancellation", held.State == "HOLD" ? onHold : Json()},
    });
}

// Unlike Listed, this form gives the state itself, so a paused subscription can be told from a
// churned one. The names are made from the partner: "abc" would give the entitlement "ABC_PLUS"
// and the group "abc-plus".
Json WithTerms(const Held& held) {
    const QString name = held.Partner.toUpper() + "_PLUS";
    const Json entitlement = Fields({{"id", 1}, {"name", name}, {"partner", held.Partner}});
    return Fields({
        {"id", held.Id},
        {"groupId", held.Partner + "-plus"},
        {"state", held.State},
        {"partner", held.Partner},
        {"isEntitled", held.IsActive()},
        {"source", Fields({{"sourceType", "D2C"}, {"sourceProvider", "KESTTECH"}, {"sourceRef", "1"}})},
        {"product",
         Fields({
             {"id", 1},
             {"sku", held.Sku},
             {"name", held.Plan[u"name"]},
             {"entitlements", Items(std::vector<Json>{entitlement})},
             {"subscriptionPeriod", held.Plan[u"period"]},
             {"bundle", false},
             {"earlyAccess", false},
         })},
        {"term", Fields({{"startDate", Began}, {"nextRenewalDate", held.IsActive() ? Json(Renews) : Json()}})
        },
    });
}

// An account without subscriptions gets an empty list here, while GetSubscriberInfo refuses it
// with 404.
Answer GetSubscriptions(Server& server, const Request& request) {
    const Ref<Account> account = CallersAccount(server, *request.Caller);
    Json all = Json::Array();
    for (const Held& held : HeldBy(*account))
        all.Add(Listed(*account, held));
    return all;
}

// The status is active as long as one of them is. But only their own lets anybody in, see SessionOf.
Answer GetSubscriberInfo(Server& server, const Request& request) {
    const std::vector<Held> all = HeldBy(*CallersAccount(server, *request.Caller));
    // Must come before the status is worked out, which reads the first element when none is
    // active.
    if (all.empty())
        throw Refusal(404, "subscription.not.found");
    const auto active = std::ranges::find_if(all, &Held::IsActive);
    // Looks at all of them, whatever the request filters out below. With one active and the other
    // on hold, the status is "ACTIVE" and the risk "HOLD".
    const bool isAtRisk = std::ranges::find(all, "HOLD", &Held::State) != all.end();
    const QString wanted = request.Value("state");
    Json shown = Json::Array();
    // A wanted state must match exactly, and then "includeChurned" plays no part. Without one,
    // churned subscriptions are left out unless "includeChurned" is "True", spelt with a capital.
    // The filter touches only the list: if the sole subscription is churned, the status still says
    // "CHURNED" beside an empty list.
    for (const Held& held : all)
        if (wanted.isEmpty() ? held.State != "CHURNED" || request.Value("includeChurned") == "True"
                             : wanted == held.State)
            shown.Add(WithTerms(held));
    return Fields({
        {"subscriberStatus", active == all.end() ? all[0].State : active->State},
        {"subscriptionAtRisk", isAtRisk ? Json("HOLD") : Json()},
        {"subscriptions", shown},
    });
}

// The ids are the same for every account, so one means something only together with the caller,
// whose own subscriptions are searched.
Answer GetSubscription(Server& server, const Request& request) {
    for (const Held& held : HeldBy(*CallersAccount(server, *request.Caller)))
        if (held.Id == request.Parts["subscriptionId"])
            return WithTerms(held);
    throw Refusal(404, "subscription.not.found");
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
