/*
 * Checks which dictionary and which key SubscriptionDescriber picks, over a table of subscriptions
 * written as JSON. The fake service parses the JSON for whichever lookup the describer uses, and
 * the fake dictionaries answer with their own name and the key they were asked for. The resulting
 * text therefore shows the whole choice at once.
 */
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Settings/SubscriptionDescriber.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/SubscriptionsStrings.h"

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
// Serves both lookups from the same array: the stacked one gets every member, the active one only
// the first.
struct Subscriptions : Object, IQuendaSubscriptionService {
    Json All;

    Task<bool> IsSubscriberAsync(CancellationToken) override { co_return true; }
    Task<List<Ref<SubscriberSubscription>>> GetEntitledOrPausedBaseSubscriptionsAsync(CancellationToken
    ) override {
        List<Ref<SubscriberSubscription>> all;
        for (const Json& each : All.Members())
            all.Add(FromJson<SubscriberSubscription>(each));
        co_return all;
    }
    Task<Ref<Subscription>> GetActiveBaseSubscriptionAsync(CancellationToken) override {
        // An empty array stands for an account with no active subscription, so the describer meets
        // a null reference.
        co_return All.Members().empty() ? nullptr : FromJson<Subscription>(All.Members()[0]);
    }
};

// Answers with its name and the key. It has no title for the provider "bare".
template <class Interface>
struct Dictionary : Object, Interface {
    explicit Dictionary(QString name) : Name(std::move(name)) {}
    QString Name;
    QString GetResource(const QString& key) const override {
        // The common prefix is cut to keep the table short: "account_subscription_title_shop"
        // asked of "app" gives "app:title_shop". The single space for "bare" is blank but not
        // null, which exercises the describer's blank check.
        return key.endsWith("title_bare") ? " " : Name + ':' + QString(key).remove("account_subscription_");
    }
};
} // namespace

TEST(SubscriptionDescriber, ChoosesDictionaryAndKeyByProviderPartnerAndBundle) {
    const struct {
        bool IsStacking;
        const char* All;
        // Title and message joined by a space, or "none" for nullopt. Where the title is dropped,
        // the text begins with that space, as in " app:message_bare".
        std::string Texts;
    } cases[]{
        {true, "[]", "none"},
        {true, "[{}]", "none"},
        {true, "[{}, {}]", "app:title_multiple app:message_multiple"},
        {true,
         R"([{"source": {"sourceProvider": "KESTTECH"}, "partner": "Lumra", "product": {"bundle": true}}])",
         "partner:title_kesttech_lumra_bundle partner:message_kesttech_lumra_bundle"},
        {true, R"([{"source": {"sourceProvider": "Shop"}}])", "app:title_shop app:message_shop"},
        {true, R"([{"source": {"sourceProvider": "bare"}}])", " app:message_bare"},
        {false, "[]", "none"},
        {false,
         R"([{"source": {"provider": "KESTTECH"}, "products": [{"partner": "QUILLON"}]}])",
         "partner:title_kesttech_quillon partner:message_kesttech_quillon"},
        {false,
         R"([{"source": {"provider": "Shop"}, "products": [], "bundle": true}])",
         "app:title_shop_bundle app:message_shop_bundle"},
    };
    for (const auto& each : cases) {
        const auto subscriptions = New<Subscriptions>();
        subscriptions->All = Json::Parse(each.All);
        const auto account = New<Config::AccountConfiguration>();
        // Selects the lookup under test. The JSON must fit it: the stacked one reads
        // "sourceProvider" and a "partner" beside the source, the active one "provider" and the
        // partner of the first product.
        account->IsHorizontalStackingEnabled = each.IsStacking;
        // The key configuration is built with its defaults, so the expected texts also pin the
        // default key formats and the default list of partner providers.
        const auto describer = New<SubscriptionDescriber>(SubscriptionDescriber::Needs{
            .Subscriptions = subscriptions,
            .Strings = New<Dictionary<IAppStringService>>("app"),
            .PartnerStrings = New<Dictionary<ISubscriptionsStringService>>("partner"),
            .Keys = New<Config::SubscriptionProviderConfiguration>(),
            .Account = account,
        });
        const auto texts = RunToEnd(describer->DescribeAsync({}));
        // The JSON is printed on failure to tell which row of the table broke.
        EXPECT_EQ(texts ? (texts->Title + ' ' + texts->Message).toStdString() : "none", each.Texts)
            << each.All;
    }
}
