#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Commerce/QuendaSubscriptionService.h"

using namespace Kest::Sdk::Subscription;

namespace {
struct Mixed : Object, ISubscriptionApi {
    Task<List<Ref<Subscription>>> GetSubscriptionsAsync(CancellationToken) override {
        const Json all = Json::Parse(R"([
            {"id": "early", "isActive": true, "earlyAccess": true},
            {"id": "unknown", "isActive": true},
            {"id": "ended", "isActive": false, "earlyAccess": false},
            {"id": "base", "isActive": true, "earlyAccess": false}])");
        List<Ref<Subscription>> subscriptions;
        for (const Json& each : all.Members())
            subscriptions.Add(FromJson<Subscription>(each));
        co_return subscriptions;
    }

    Task<Ref<Subscriber::SubscriberInfo>> GetSubscriberInfoAsync(
        SubscriberInfoRequestParameters, CancellationToken
    ) override {
        co_return FromJson<Subscriber::SubscriberInfo>(Json::Parse(R"({"subscriptions": [
            {"id": "held", "state": "HOLD", "product": {}},
            {"id": "paused", "state": "PAUSED", "product": {}},
            {"id": "early", "state": "ACTIVE", "product": {"earlyAccess": true}},
            {"id": "churned", "state": "CHURNED", "product": {}},
            {"id": "cancelled", "state": "CANCELLED", "product": {"earlyAccess": false}}]})"));
    }

    Task<Ref<Subscriber::Subscription>> GetAccountSubscriptionAsync(QString, CancellationToken) override {
        co_return nullptr;
    }
};
} // namespace

TEST(BaseSubscriptions, AreNeitherEarlyAccessNorOver) {
    const auto service = New<Pryx::Logic::QuendaSubscriptionService>(nullptr, New<Mixed>());
    EXPECT_EQ(RunToEnd(service->GetActiveBaseSubscriptionAsync({}))->Id, "base");
    QStringList ids;
    for (const auto& each : RunToEnd(service->GetEntitledOrPausedBaseSubscriptionsAsync({})))
        ids += each->Id;
    EXPECT_EQ(ids.join(' '), "paused cancelled");
}
