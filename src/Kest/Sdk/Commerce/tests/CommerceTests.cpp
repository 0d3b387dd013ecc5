/*
 * Runs the commerce, paywall, entitlement, purchase and subscription calls of a session against a
 * local service, and checks the exceptions, the requests sent and what changes for the account.
 * CommerceTest signs in an account that has expired and sets the configured waits to zero. Script
 * sends one endpoint to a prepared answer and records what it is asked, and FailureOf runs a task
 * to its end and gives the name of its exception. A script stays in force until the endpoint's
 * Href is set again, so the order of steps within a test matters.
 */
#include "../CommerceApi.h"
#include "../EntitlementApi.h"
#include "../PaywallApi.h"
#include "../PurchaseApi.h"
#include "../SubscriptionApi.h"
#include "Kest/Sdk/tests/LocalSession.h"

#include <QDirIterator>
#include <QElapsedTimer>

using namespace Kest::Sdk;
using namespace Kest::Sdk::Commerce;
using LocalService::Standing;

namespace {
constexpr char GoodCard[] = "4111111111111111";
// The local service takes this card when it is stored and when it is ordered with, and declines
// only when the order's status is asked for.
constexpr char DeclinedCard[] = "4000000000000002";
constexpr char SecurityCode[] = "7319";
const QString Unexpected = "UnexpectedErrorException";
const QString Unavailable = "TemporarilyUnavailableException";

class CommerceTest : public LocalSessionTest {
protected:
    // The settings and the account's standing are put in place before the session starts and logs
    // in, so that both already find them.
    void SetUp() override {
        machine_.Settings->Set("customerCollectionsId", QString("collections-of-robin"));
        // The same id is the customer in SellInStore; if they differed, the purchases entered
        // there would belong to somebody else.
        machine_.Settings->Set("customerPurchaseId", QString("purchases-of-robin"));
        // Expired, so that a test can show by IsSubscriber, or by the standing itself, whether an
        // order or purchase took effect.
        account_->Standing = Standing::Expired;
        session_ = Start();
        LogIn(session_);
        commerce_ = session_->Commerce;
        const auto services = session_->Core.Configuration->Services;
        // With this pause and the retry periods at zero, the tests need not wait; a test about the
        // pause sets its own value afterwards.
        services->Commerce->Extras->CheckOrderStatusDelay = 0s;
        services->Commerce->Extras->RetryPolicy->RetryBasePeriod = 0s;
        services->Purchase->Extras->RetryPolicy->RetryBasePeriod = 0s;
        // The security code is listed with its quotes, "7319", because four bare digits could turn
        // up by chance inside a longer number.
        outside_->Secrets +=
            {GoodCard, DeclinedCard, QString("\"%1\"").arg(SecurityCode), "purchases-of-robin"};
    }

    // Gives an empty text for success, so a test expects "" where nothing should fail. Events are
    // processed here while the task is running, which lets the local service answer on the same
    // thread.
    static QString FailureOf(const AnyTask& work) {
        QElapsedTimer round; // the clock runs meanwhile: retries rest
        round.start();
        for (const QDeadlineTimer limit(30'000); !work.IsCompleted();) {
            // Moves the test clock by the real time that has passed, in steps of at least 10 ms.
            // If 12 ms have gone by, restart() returns 12 and begins again from zero, so no time
            // is lost between steps.
            if (round.elapsed() >= 10)
                Clock::Advance(std::chrono::milliseconds(round.restart()));
            // After 30 real seconds a stuck task gives a text that no exception has as its name,
            // so the comparison fails and the run goes on.
            if (limit.hasExpired())
                return "no end";
            // Returns as soon as no events are pending and after about 20 ms at the latest, so
            // that the clock and the limit are looked at often.
            QCoreApplication::processEvents(QEventLoop::AllEvents, 20);
        }
        const Caught failure(work.Failure());
        return failure ? failure->Name() : QString();
    }

    // From now on the endpoint answers so, and what it is asked is kept.
    void Script(
        const QString& endpoint, int status, const QByteArray& body, System::HttpHeaders headers = {}
    ) {
        const auto configured = EndpointOf(endpoint);
        // Each script gets a path of its own, such as /scripted/1 and then /scripted/2, so an
        // earlier route cannot answer for a later one.
        const QString path = "/scripted/" + QString::number(++scripts_);
        // The status, body and headers are captured by copy because the route is called long after
        // Script has returned; asked_ is reached through this.
        const auto answer = [=, this](const LocalService::Request& request) {
            asked_.push_back(request);
            LocalService::Answer scripted(status);
            scripted.Body = body;
            scripted.Headers = headers;
            return scripted;
        };
        service_->Routes.Add({.Method = configured->Method.toLatin1(), .Path = path}, answer);
        // EndpointOf returns the session's own endpoint, so the new address applies to the next
        // call without a restart. Whoever needs the real service again has to save the old Href
        // first.
        configured->Href = service_->Url(path).toString();
    }

    // Looks through the five clients in turn and takes the first endpoint of that name. A misspelt
    // name throws, so a script cannot silently miss its target.
    Ref<ServiceEndpoint> EndpointOf(const QString& name) const {
        const auto all = session_->Core.Configuration->Services;
        const List<Ref<ClientConfiguration>> clients{
            all->Commerce->Client,
            all->Purchase->Client,
            all->Subscriptions->Client,
            all->Paywall->Client,
            all->Entitlement->Client
        };
        for (const auto& client : clients)
            if (const auto* endpoint = client->Endpoints.Find(name))
                return *endpoint;
        throw KeyNotFound(name);
    }

    // Without a campaign the request still has both codes, as empty texts.
    Task<Ref<PriceOrderResponse>> PriceAsync(Ref<OrderCampaign> campaign = {}) {
        const auto request = New<PriceOrderRequest>();
        request->ProductIdentifiers = {"quillon-plus-annual"};
        request->OrderCampaign = campaign;
        return commerce_->PriceOrderAsync(request);
    }

    // Sets no more than the number and the country; the other members keep their defaults, which
    // the test of the request's form spells out.
    Task<QString> StoreAsync(const QString& number, const Ref<PriceOrderResponse>& priced) {
        const auto card = New<PaymentMethodInformation>();
        card->CreditCardNumber = number;
        card->BillingAddress = New<BillingAddress>();
        card->BillingAddress->Country = "US";
        return commerce_->CreatePaymentMethodAsync(card, priced);
    }

    // Prices first, because both storing the card and SetOrder need the priced order, and then
    // uses the id of the stored card. The campaign "c" with "v" is there to be found again in the
    // submitted request.
    Ref<SubmitOrderWithPaymentMethodRequest> OrderWith(const QString& number) {
        const auto priced = RunToEnd(PriceAsync(New<OrderCampaign>("c", "v")));
        const auto order = New<SubmitOrderWithCardPaymentMethodRequest>();
        order->SetOrder(*priced);
        order->PaymentMethodId = RunToEnd(StoreAsync(number, priced));
        order->CardSecurityCode = SecurityCode;
        return order;
    }

    // Enters a purchase at the local service. The terms are JSON members without braces, such as
    // "pending": 3, and are set into the body after the comma.
    void SellInStore(const QByteArray& terms) {
        const QByteArray body =
            R"({"customer": "purchases-of-robin", "sku": "quillon-plus-annual", )" + terms + '}';
        RunToEnd(machine_.Http->Send({.Method = "POST", .Url = service_->Url("/control/store"), .Body = body})
        );
    }

    // Asks the session anew each time, so the answer follows a change made since the last call.
    bool IsSubscriber() { return RunToEnd(session_->GetSessionAsync())->IsSubscriber; }

    Ref<LocalService::Account> account_ = service_->State.Accounts[0];
    Ref<SdkSession> session_;
    Ref<ICommerceApi> commerce_;
    // Requests to scripted endpoints in order of arrival, across all scripts of a test; back() is
    // the latest.
    std::vector<LocalService::Request> asked_;
    int scripts_ = 0;
};

// Errors({"a", "b"}) gives {"errors": [{"code": "a"}, {"code": "b"}]}. The separator closes one
// object and opens the next, so a single code needs no special case.
QByteArray Errors(const QByteArrayList& codes) {
    return R"({"errors": [{"code": ")" + codes.join(R"("}, {"code": ")") + R"("}]})";
}
} // namespace

// clang-format off
TEST_F(CommerceTest, EachOperationSucceedsOrFailsAsItIsKnownTo) {
    // An empty Failure means that the call must succeed with that answer.
    struct Refusal { int Status; QByteArray Body; QString Failure; };
    // Call is a function and not a task, because each row makes its call once for the real answer
    // and once more for every scripted one.
    struct Row { const char* Endpoint; std::function<AnyTask()> Call; std::vector<Refusal> Refusals; };
    const auto order = OrderWith(GoodCard);
    const auto priced = RunToEnd(PriceAsync());
    // An order that really exists, so that getOrderStatus can succeed before it is scripted.
    const QString paid = RunToEnd(commerce_->SubmitOrderWithPaymentMethodAsync(order));
    const auto resumption = New<ResumeAccountRequest>();
    resumption->PaymentMethodId = order->PaymentMethodId;
    resumption->Subscriptions = {"subscription-1"};
    resumption->CardSecurityCode = SecurityCode;
    const auto subscriptions = session_->Subscriptions;
    // Well-formed, but with a code that the operations do not know, to show what the status alone
    // leads to.
    const QByteArray none = Errors({"other"});
    // Shared by the three purchase endpoints. A 202 succeeds only if temporary access was granted,
    // and a 200 whose body is null is no answer.
    const std::vector<Refusal> ofStore{
        {400, none, Unexpected}, {401, none, Unexpected}, {403, none, Unexpected},
        {202, R"({"temporaryAccessGranted": false})", "PurchaseInvalidException"},
        {202, R"({"temporaryAccessGranted": true})", ""}, {200, "null", Unexpected},
    };
    // The 404 counts as not found only with its code. The {} shows that a 200 lacking the required
    // parts is refused by the checks in SubscriptionApi.cpp.
    const std::vector<Refusal> ofSubscriber{
        {404, Errors({"subscription.not.found"}), "SubscriptionNotFoundException"}, {404, "", Unexpected},
        {200, "{}", Unexpected},
    };
    const Row rows[]{
        {"paywall", [&] { return session_->PaywallApi->GetPaywallAsync(); }, {
            {400, none, Unexpected}, {200, R"({"skus": [{"productType": "NEW"}]})", Unexpected},
            {200, R"({"skus": [{"productType": 7}]})", "ArgumentFailure"}, {200, R"({"context": "new"})", ""}}},
        {"priceOrder", [&] { return PriceAsync(); }, {
            {400, "<", "UnpriceableOrderException"}, {422, none, "UnpriceableOrderException"},
            {200, R"({"orderItems": [{"sku": {}}]})", Unexpected}}},
        {"lookupByZipCode", [&] { return commerce_->GetLocationCandidatesAsync("42223"); }, {
            {403, none, "InvalidZipCodeException"}, {403, Errors({"forbidden"}), "RequestTemporarilyBlockedException"},
            {404, none, Unexpected}, {200, "[]", ""}}},
        {"submitOrderWithPaymentMethod", [&] { return commerce_->SubmitOrderWithPaymentMethodAsync(order); }, {
            {400, none, "InvalidDataException"}, {200, "{}", Unexpected},
            {200, R"({"guid": "g", "error": {"code": 5}})", Unexpected}}},
        {"resumeAccount", [&] { return commerce_->ResumeAccountAsync(resumption); }, {
            {400, "", "InvalidDataException"}, {400, "null", "InvalidDataException"}, {200, "{}", Unexpected}}},
        {"getOrderStatus", [&] { return commerce_->ValidateOrderAsync(paid); }, {
            {202, R"({"orderStatus": "TDA"})", ""}, {200, "{}", Unexpected}, {201, "{}", Unexpected},
            {200, R"({"orderStatus": 9})", "ArgumentFailure"}, {400, none, Unexpected}, {422, none, Unexpected},
            {422, Errors({"order.failed"}), "OrderPaymentDeclinedException"},
            {422, Errors({"order.failed", "order.ft.fraud"}), "OrderFraudFailureException"},
            {422, Errors({"order.ft.fraud", "order.product.blocked"}), "OrderProductBlockedException"},
            {429, none, "OrderTimeoutException"}, {429, Errors({"throttled"}), "TemporarilyThrottledException"},
            {206, "", "OrderTimeoutException"}, {404, "", "OrderTimeoutException"}}},
        {"createPaymentMethod", [&] { return StoreAsync(GoodCard, priced); }, {
            {422, none, "InvalidPaymentInformationException"}, {400, none, Unexpected}, {404, none, Unexpected},
            {200, "{}", Unexpected}}},
        {"getDefaultPaymentMethod", [&] { return commerce_->GetDefaultPaymentMethodAsync(); }, {
            {404, none, "PaymentMethodNotFoundException"}, {400, none, Unexpected},
            {200, R"({"type": "PayPalExpress"})", ""}}},
        {"getPaymentCard", [&] { return commerce_->GetPaymentCardAsync(order->PaymentMethodId); }, {
            {404, Errors({"payment-method.not-found"}), "PaymentMethodNotFoundException"}, {404, none, Unexpected},
            {200, R"({"type": "PayPalExpress"})", "ArgumentFailure"}}},
        {"getSubscriptions", [&] { return subscriptions->GetSubscriptionsAsync(); }, {
            {400, none, Unexpected}, {401, none, Unexpected}, {500, none, Unavailable}, {200, "[]", ""},
            {200, R"([{"source": {}, "status": {}}])", Unexpected},
            {200, R"([{"source": {}, "status": {"type": "NEW"}, "products": []}])", Unexpected}}},
        {"linkSubscriptionsFromDevice", [&] { return session_->Account->LinkSubscriptionsFromDeviceAsync(); }, {
            {202, Errors({"copy.limit.reached"}), "LinkSubscriptionPartialException"}, {204, "", Unexpected},
            {400, none, Unexpected}, {401, none, Unexpected}, {500, none, Unavailable}}},
        {"getSubscriberInfo", [&] { return subscriptions->GetSubscriberInfoAsync(); }, ofSubscriber},
        {"getAccountSubscription", [&] { return subscriptions->GetAccountSubscriptionAsync("subscription-1"); },
            ofSubscriber},
        {"verifyMediaRights", [&] { return session_->EntitlementApi->VerifyMediaRightsAsync("deep-field"); }, {
            {200, "{}", Unexpected}, {403, none, "EntitlementFailureException"}, {403, "<", Unexpected},
            {404, none, "MediaUnavailableException"}}},
        {"getTokens", [&] { return session_->Purchases->RedeemAsync(); }, ofStore},
        {"redeemPurchases", [&] { return session_->Purchases->RedeemAsync(); }, ofStore},
        {"restorePurchases", [&] { return session_->Purchases->RestoreAsync(); }, ofStore},
    };
    for (const auto& [endpoint, call, refusals] : rows) {
        SCOPED_TRACE(endpoint);
        // The call must first succeed against the real route; otherwise a failure in the rows
        // below could have another cause than the script.
        EXPECT_EQ(FailureOf(call()), "");
        const QString href = EndpointOf(endpoint)->Href;
        for (const auto& [status, body, failure] : refusals) {
            Script(endpoint, status, body);
            EXPECT_EQ(FailureOf(call()), failure) << status << ' ' << body.data();
        }
        // Every endpoint has to treat 503 as a passing trouble; for the order's status this ends
        // as a timeout.
        Script(endpoint, 503, "");
        EXPECT_EQ(FailureOf(call()), endpoint == QString("getOrderStatus") ? "OrderTimeoutException" : Unavailable);
        // Later rows need the real address back: RedeemAsync uses both getTokens and
        // redeemPurchases, so a 503 left on the first would spoil the row of the second.
        EndpointOf(endpoint)->Href = href;
    }
    RunToEnd(session_->SuspendAsync()); // what telemetry still holds goes to the disk
    // Asks for the path of an arbitrary entry just to learn the cache's directory, then walks all
    // files below it.
    QDirIterator files(QFileInfo(machine_.Cache->PathOf("any")).path(), QDir::Files, QDirIterator::Subdirectories);
    // Without a single file the loop would check nothing and the test would still pass.
    ASSERT_TRUE(files.hasNext());
    while (files.hasNext()) {
        QFile file(files.next());
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        EXPECT_FALSE(file.readAll().contains(GoodCard)) << file.fileName().toStdString();
    }
    // Looks for the code with its opening quote, that is as the start of a JSON text, in the form
    // of the order that is meant for the log.
    EXPECT_FALSE(ToJson(*order, Use::Log).Write().contains('"' + QByteArray(SecurityCode)));
}
// clang-format on

TEST_F(CommerceTest, OnlyAPaidOrderMakesASubscriber) {
    // Renews the authorization after a refused order too, so that IsSubscriber judges a fresh
    // session in both cases.
    const auto buy = [&](const char* card) {
        const QString id = RunToEnd(commerce_->SubmitOrderWithPaymentMethodAsync(OrderWith(card)));
        const QString failure = FailureOf(commerce_->ValidateOrderAsync(id));
        RunToEnd(session_->ReauthorizeAsync());
        return failure;
    };
    // The declined card goes first, because after the good one the account is a subscriber and the
    // check for false would prove nothing.
    EXPECT_EQ(buy(DeclinedCard), "OrderPaymentDeclinedException");
    EXPECT_FALSE(IsSubscriber());
    EXPECT_EQ(buy(GoodCard), "");
    EXPECT_TRUE(IsSubscriber());
    EXPECT_EQ(
        RunToEnd(session_->Subscriptions->GetSubscriptionsAsync())[0]->Products[0]->Sku, "quillon-plus-annual"
    );
    EXPECT_EQ(RunToEnd(commerce_->GetDefaultPaymentMethodAsync()).As<CardPaymentMethod>()->LastFour, "1111");
}

TEST_F(CommerceTest, TheStatusIsAskedForOnlyAfterThePause) {
    // Replaces the zero of SetUp before the order is submitted, so that the pause applies to this
    // order.
    session_->Core.Configuration->Services->Commerce->Extras->CheckOrderStatusDelay = 5s;
    const QString id = RunToEnd(commerce_->SubmitOrderWithPaymentMethodAsync(OrderWith(GoodCard)));
    // Started but not awaited, so that the test can look at what has been sent while the pause
    // lasts.
    const auto status = commerce_->ValidateOrderAsync(id);
    Clock::Advance(4s);
    // Another request is run to its end so that events are processed; a status request sent too
    // early would reach the service and be counted.
    RunToEnd(PriceAsync());
    EXPECT_EQ(outside_->Count("/commerce/orders/" + id), 0);
    // 4 s and 1 s make up the full 5 s, so the request becomes due just now.
    Clock::Advance(1s);
    EXPECT_EQ(FailureOf(status), "");
    EXPECT_EQ(outside_->Count("/commerce/orders/" + id), 2);
}

TEST_F(CommerceTest, RequestsHaveTheFormThatTheServiceReads) {
    const auto order = OrderWith(GoodCard);
    order->PaymentMethodId = "p";
    order->Attributes = New<OfferAttributes>();
    const auto priced = RunToEnd(PriceAsync());
    // The answer is a plain 400 because only the request matters; the failure is ignored and the
    // body of the latest request returned.
    const auto sent = [&](const char* endpoint, auto call) {
        Script(endpoint, 400, "");
        FailureOf(call());
        return asked_.back().Body.toStdString();
    };
    EXPECT_EQ(
        sent("priceOrder", [&] { return PriceAsync(); }),
        R"({"productIdentifiers":["quillon-plus-annual"],"identifierType":0,"campaignCode":"","voucherCode":""})"
    );
    // Parsed and not compared as a whole text; the count of four members shows that nothing
    // besides the expected ones is sent.
    const Json submitted = Json::Parse(QByteArray::fromStdString(sent("submitOrderWithPaymentMethod", [&] {
        return commerce_->SubmitOrderWithPaymentMethodAsync(order);
    })));
    EXPECT_EQ(submitted.Members().size(), 4u) << submitted.Write().data();
    EXPECT_EQ(submitted[u"cardSecurityCode"].ToText(), SecurityCode);
    EXPECT_EQ(
        submitted[u"orderCampaigns"].Write(),
        R"([{"campaignCode":"c","voucherCode":"v","redemptionCode":""}])"
    );
    // The whole text is compared, so a changed default, a null that is left out or another order
    // of members shows up here.
    EXPECT_EQ(
        sent("createPaymentMethod", [&] { return StoreAsync(GoodCard, priced); }),
        R"({"creditCardNumber":"4111111111111111","namespaceId":1,"passthroughData":{"alternateName":null,)"
        R"("expiryMonth":0,"expiryYear":0,"ownerFullName":null,"isDefault":true,"billingAddress":{"country":"US"},)"
        R"("isShared":false,"usage":"single_use"}})"
    );

    Script("paywall", 200, "{}");
    // Has to follow Script, which replaces the whole address. The query already in it must be kept
    // and extended.
    EndpointOf("paywall")->Href += "?v=2";
    RunToEnd(session_->PaywallApi->GetPaywallAsync({"a&b", "earlyAccess"}, {}));
    // The & inside "a&b" has to arrive as %26, or the service would read it as the start of
    // another parameter.
    EXPECT_EQ(asked_.back().Query.toString(), "v=2&purchaseContextId=a%26b&purchaseContext=earlyAccess");
    // The empty list is needed, since CheckSubscriber refuses an answer without subscriptions.
    Script("getSubscriberInfo", 200, R"({"subscriptions": []})");
    using Subscription::Subscriber::SubscriptionState;
    RunToEnd(session_->Subscriptions->GetSubscriberInfoAsync({SubscriptionState::Paused, false}, {}));
    EXPECT_EQ(asked_.back().Query.toString(), "state=PAUSED&includeChurned=False");
}

TEST_F(CommerceTest, ACardGoesToItsRegionOrNowhere) {
    // Only priced, not made with OrderWith, which would store a card at the general endpoint and
    // upset the count at the end.
    const auto priced = RunToEnd(PriceAsync());
    const auto client = session_->Core.Configuration->Services->Commerce->Client;
    client->Extras->CreatePaymentMethodRegionalEndpoints["local"] = "createPaymentMethodLocal";
    // The region's endpoint is named but not configured yet. The call must fail and not fall back
    // to the general one.
    EXPECT_EQ(FailureOf(StoreAsync(GoodCard, priced)), "KeyNotFound");
    // A copy, so that scripting the regional endpoint leaves the address of the general one as it
    // was.
    client->Endpoints["createPaymentMethodLocal"] = New<ServiceEndpoint>(*EndpointOf("createPaymentMethod"));
    Script("createPaymentMethodLocal", 200, R"({"paymentMethodId": "regional"})");
    EXPECT_EQ(RunToEnd(StoreAsync(GoodCard, priced)), "regional");
    // Covers both attempts: neither the failed nor the regional one sent the card to the general
    // address.
    EXPECT_EQ(outside_->Count("/commerce/cards"), 0);
}

TEST_F(CommerceTest, NewTextsOfEnumerationsDoNotSpoilAnAnswer) {
    using namespace Subscription;
    using enum SubscriptionSourceSubType;
    for (const auto& [text, expected] :
         {std::pair{"GIFT_SUB", GiftSubscription}, {"RECURRING", None}, {"NEW", Other}}) {
        const QByteArray source = R"({"subType": ")" + QByteArray(text) + "\"}";
        // The least that CheckSubscription accepts: an empty status, one empty product and a
        // source.
        Script("getSubscriptions", 200, R"([{"status": {}, "products": [{}], "source": )" + source + "}]");
        const auto subscription = RunToEnd(session_->Subscriptions->GetSubscriptionsAsync())[0];
        EXPECT_EQ(subscription->Source->SubType, expected) << text;
        EXPECT_EQ(subscription->Bundle(), BundleStatus::Unknown);
        EXPECT_TRUE(subscription->Products[0]->Entitlements);
    }
    // Comes from the local service's own answer, since this endpoint is scripted only on the next
    // line; no risk is reported, so the member is empty.
    EXPECT_FALSE(RunToEnd(session_->Subscriptions->GetSubscriberInfoAsync())->SubscriptionAtRisk);
    Script("getSubscriberInfo", 200, R"({"subscriptions": [], "subscriptionAtRisk": "NEW"})");
    EXPECT_EQ(
        RunToEnd(session_->Subscriptions->GetSubscriberInfoAsync())->SubscriptionAtRisk,
        Subscriber::RiskState::Other
    );
}

TEST_F(CommerceTest, ARefusedTitleNamesTheReasonsThatAreKnown) {
    Script(
        "verifyMediaRights", 403, Errors({"blackout", "login-required", "pin-missing", "age-not-verified-kr"})
    );
    // Settle keeps the outcome as a value, so the exception can be looked into and is not thrown
    // here.
    const auto refused = RunToEnd(Settle(session_->EntitlementApi->VerifyMediaRightsAsync("m")));
    // Of the four codes two have a name here, and each is followed by &; "login-required" and
    // "age-not-verified-kr" add nothing.
    EXPECT_EQ(
        refused.Failed<Entitlement::EntitlementFailureException>()->Case, "blackout&profilePinMissing&"
    );
}

TEST_F(CommerceTest, TemporaryAccessEndsAsTheServiceDecides) {
    // The successful purchase stands last because it makes the account a subscriber, which would
    // hide that the two before it did not.
    const std::pair<const char*, const char*> cases[]{
        {R"("pending": 9)", "PurchaseRetryFailedException"},
        {R"("pending": 2, "refunded": true)", "PurchaseInvalidException"},
        {R"("pending": 3)", ""},
    };
    for (const auto& [terms, failure] : cases) {
        SellInStore(terms);
        const auto status = RunToEnd(session_->Purchases->RedeemAsync());
        ASSERT_TRUE(status->IsTemporary());
        EXPECT_EQ(FailureOf(status->MakePermanentAsync()), failure) << terms;
        // The first character of an empty text is zero, so !*failure is true just for the case
        // that must succeed.
        EXPECT_EQ(IsSubscriber(), !*failure) << terms;
    }
    // Three rounds with one RedeemAsync each give three requests; MakePermanentAsync added none.
    EXPECT_EQ(outside_->Count("/purchases/uwp/tokens"), 3); // confirming uses the keys that it has

    // Temporary before the store was asked: confirming begins anew.
    const QString tokens = EndpointOf("getTokens")->Href;
    Script("getTokens", 202, R"({"temporaryAccessGranted": true})");
    const auto status = RunToEnd(session_->Purchases->RestoreAsync());
    // The script was needed for RestoreAsync alone; confirming must reach the real endpoint to get
    // its keys.
    EndpointOf("getTokens")->Href = tokens;
    EXPECT_EQ(FailureOf(status->MakePermanentAsync()), "");
    Script("restorePurchases", 200, R"({"invalid": [{"code": "receipt.invalid"}]})");
    EXPECT_EQ(FailureOf(status->MakePermanentAsync()), "PurchaseInvalidException");
    // Restoring by itself succeeds and lists the invalid purchase, while confirming the same
    // answer fails.
    EXPECT_EQ(RunToEnd(session_->Purchases->RestoreAsync())->Invalid[0]->Code, "receipt.invalid");
}

TEST_F(CommerceTest, APurchaseCountsThoughNoNewTokenIsToBeHad) {
    SellInStore(R"("pending": 0)");
    // The purchase goes through and the token exchange after it is refused, so RedeemAsync must
    // still succeed and leave an alert.
    AddFault(R"({"where": "token/exchange", "status": 400})");
    const auto status = RunToEnd(session_->Purchases->RedeemAsync());
    EXPECT_EQ(status->Purchases[0]->Status, Purchase::PurchaseActivationStatus::Active);
    EXPECT_TRUE(alerts_.Lines.join(u'\n').contains("after a purchase"));
    // The purchase is active at once, so there is nothing temporary to make permanent.
    EXPECT_EQ(FailureOf(status->MakePermanentAsync()), "InvalidOperation");
}

TEST_F(CommerceTest, AnOrderIntoAConnectionThatDropsIsSentOnce) {
    const auto order = OrderWith(GoodCard);
    // Added after OrderWith, so pricing and storing the card are done. The fault strikes once, so
    // a second attempt would get through and change the account's standing.
    AddFault(R"({"where": "commerce/submitOrderWithPaymentMethod", "drop": true, "times": 1})");
    EXPECT_EQ(FailureOf(commerce_->SubmitOrderWithPaymentMethodAsync(order)), "NetworkConnectionException");
    EXPECT_EQ(account_->Standing, Standing::Expired); // a second one would have been taken
}
