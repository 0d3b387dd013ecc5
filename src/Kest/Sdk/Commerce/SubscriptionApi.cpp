/*
 * Asks the service for subscriptions and links those of the device to the account. Each Operation
 * names an endpoint and maps the status of an answer to a reader or an exception, and
 * SubscriptionApi hands it with a request to the shared ServiceCaller. The Check functions run
 * while a 200 is being read, so an incomplete answer fails the call instead of reaching the caller
 * with null parts. The class itself holds no state but the reference to that ServiceCaller.
 */
#include "SubscriptionApi.h"

#include "Calls.h"
#include "CommerceExceptions.h"
#include "Kest/Sdk/Account/AccountApi.h"

namespace Kest::Sdk::Subscription {

using namespace Services::Subscription;
using Subscriber::SubscriberInfo;

namespace {
// Keeps the promise made at Subscription in SubscriptionModels.h. The list is checked before the
// loop walks it, and each product before its status is read.
void CheckSubscription(const Subscription& subscription) {
    Expect(subscription.Source, "source");
    Expect(subscription.Status, "status");
    Expect(subscription.Products, "products");
    for (const Ref<Product>& product : subscription.Products) {
        Expect(product, "products");
        // A product without a status keeps the default ProductStatus::Unknown, which counts as
        // known: "products": [{}] passes.
        if (!IsKnown(product->Status))
            throw ArgumentFailure("status", "A product has no known status.");
    }
}

// One subscription that fails its check refuses the whole answer, so callers never get a shortened
// list.
Ref<Object> ReadSubscriptions(const QByteArray& body) {
    const Ref<Object> list = Detail::ReadContents<Subscription>(body);
    for (const Ref<Subscription>& subscription : list.As<ListOf<Subscription>>()->Items)
        CheckSubscription(*subscription);
    return list;
}

// Serves getAccountSubscription directly and getSubscriberInfo through CheckSubscriber. Product
// has to be checked before its Entitlements are reached through it.
void CheckTerms(Subscriber::Subscription& subscription) {
    Expect(subscription.Source, "source");
    Expect(subscription.Product, "product");
    Expect(subscription.Product->Entitlements, "entitlements");
    Expect(subscription.Term, "term");
}

void CheckSubscriber(SubscriberInfo& subscriber) {
    Expect(subscriber.Subscriptions, "subscriptions");
    for (const auto& subscription : subscriber.Subscriptions) {
        Expect(subscription, "subscriptions");
        CheckTerms(*subscription);
    }
}

const Operation getSubscriptions{
    .Api = ApiEvents::GetSubscriptions,
    .Service = ServiceEvents::GetSubscriptions,
    .Endpoint = "getSubscriptions",
    .Answers =
        {
            {200, 200, ReadSubscriptions},
            Fails<GetSubscriptionsBadRequestException>(400),
            EdgeOr<GetSubscriptionsUnauthorizedException>(401),
            Fails<GetSubscriptionsServerErrorException>(500),
        },
};

// A 202 is listed as a failure although HTTP counts it as success: it means that some
// subscriptions were linked but not all, and the caller has to hear of that.
const Operation linkSubscriptions{
    .Service = ServiceEvents::LinkSubscriptionFromDevice,
    .Endpoint = "linkSubscriptionsFromDevice",
    .Answers =
        {
            Succeeds(200),
            Fails<PartialCopyException>(202),
            Fails<LinkSubscriptionsFromDeviceBadRequestException>(400),
            EdgeOr<LinkSubscriptionsFromDeviceUnauthorizedException>(401),
            Fails<LinkSubscriptionsFromDeviceServerErrorException>(500),
        },
};

// A 404 becomes SubscriptionNotFoundException only with the code "subscription.not.found"; with an
// empty body it ends as an unexpected error.
const Operation getSubscriberInfo{
    .Api = ApiEvents::GetSubscriberInfo,
    .Service = ServiceEvents::GetSubscriberInfo,
    .Endpoint = "getSubscriberInfo",
    .Answers =
        {
            GivesChecked<SubscriberInfo, CheckSubscriber>(200),
            Fails<GetSubscriberInfoNotFoundException>(404),
        },
    .Cases = {Case<GetSubscriberInfoNotFoundException, SubscriptionNotFoundException>("subscription.not.found"
    )},
};

const Operation getAccountSubscription{
    .Api = ApiEvents::GetAccountSubscription,
    .Service = ServiceEvents::GetAccountSubscription,
    .Endpoint = "getAccountSubscription",
    .Answers =
        {
            GivesChecked<Subscriber::Subscription, CheckTerms>(200),
            Fails<GetAccountSubscriptionNotFoundException>(404),
        },
    .Cases =
        {
            Case<GetAccountSubscriptionNotFoundException, SubscriptionNotFoundException>(
                "subscription.not.found"
            ),
        },
};

// Gives the text from the WIRE list, so Paused becomes "PAUSED". A number cast to the enumeration
// that has no entry there is refused, since the service would have no text for it.
QString TextOf(Subscriber::SubscriptionState state) {
    if (const EnumInfo::Entry* entry = InfoOf<Subscriber::SubscriptionState>().Find(int(state)))
        return entry->Wire;
    throw ArgumentFailure(
        "SubscriptionState", "Transformation of null SubscriptionState should not be attempted."
    );
}

// One class serves both interfaces, so the linking that Account needs shares the ServiceCaller and
// the operations above.
class SubscriptionApi final : public Object, public ISubscriptionApi, public Account::ISubscriptionManager {
public:
    explicit SubscriptionApi(Ref<ServiceCaller> service) : service_(std::move(service)) {}

    Task<List<Ref<Subscription>>> GetSubscriptionsAsync(CancellationToken cancellation) override {
        co_return (co_await service_->CallAsync(getSubscriptions, {}, cancellation)).AsListOf<Subscription>();
    }

    Task<Ref<SubscriberInfo>> GetSubscriberInfoAsync(
        SubscriberInfoRequestParameters parameters, CancellationToken cancellation
    ) override {
        // The endpoint is looked up here as well because AddToQuery needs it to build the query.
        const ServiceEndpoint& endpoint = service_->GetEndpoint(getSubscriberInfo.Endpoint);
        ServiceRequest request;
        if (const auto state = parameters.SubscriptionState)
            AddToQuery(request, endpoint, "state", TextOf(*state));
        // The condition tests whether a value was given, not whether it is true: false is sent as
        // "includeChurned=False", and an empty optional sends nothing.
        if (const auto isIncluded = parameters.IncludeChurnedSubscriptions)
            AddToQuery(request, endpoint, "includeChurned", *isIncluded ? "True" : "False");
        const ServiceAnswer answer = co_await service_->CallAsync(getSubscriberInfo, request, cancellation);
        co_return answer.As<SubscriberInfo>();
    }

    Task<Ref<Subscriber::Subscription>> GetAccountSubscriptionAsync(
        QString subscriptionId, CancellationToken cancellation
    ) override {
        // The id becomes part of the address, so a blank one is refused before any request is
        // made.
        if (IsBlank(subscriptionId))
            throw ArgumentFailure("subscriptionId", "Invalid subscriptionId; cannot be null or whitespace.");
        const ServiceRequest request{.InAddress = {{"subscriptionId", subscriptionId}}};
        const auto answer = co_await service_->CallAsync(getAccountSubscription, request, cancellation);
        co_return answer.As<Subscriber::Subscription>();
    }

    Task<> LinkSubscriptionsFromDeviceAsync(CancellationToken cancellation) override {
        // There is no result to read; a partial link arrives as the exception of this task.
        co_await service_->SendAsync(linkSubscriptions, {}, cancellation);
    }

private:
    Ref<ServiceCaller> service_;
};
} // namespace

Ref<ISubscriptionApi> MakeSubscriptionApi(Ref<ServiceCaller> service) {
    // Each factory makes an object of its own, which costs nothing in consistency because neither
    // keeps anything between calls.
    return New<SubscriptionApi>(std::move(service));
}

Ref<Account::ISubscriptionManager> MakeSubscriptionManager(Ref<ServiceCaller> service) {
    return New<SubscriptionApi>(std::move(service));
}

} // namespace Kest::Sdk::Subscription
