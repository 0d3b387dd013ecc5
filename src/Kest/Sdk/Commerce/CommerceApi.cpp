/*
 * Carries out pricing, ordering and payment method calls through the ServiceCaller. Each Operation
 * table says how an answer is read by its status and which service failure becomes which
 * application failure; the methods check their arguments, build the request and unpack the record.
 * Two things link the calls. The region kept from pricing selects the endpoint for a new payment
 * method, and each placed order or resumed account sets statusDue_, which the first status request
 * afterwards waits for.
 */
#include "CommerceApi.h"

#include "Calls.h"
#include "CommerceExceptions.h"
#include "Kest/Sdk/Configuration/SectionConfigurations.h"
#include "Kest/Sdk/Helpers/OrEmpty.h"
#include "Kest/Sdk/Helpers/RetryManager.h"
#include "ReasonCodes.h"

namespace Kest::Sdk::Commerce {

using namespace Services::Commerce;

namespace {
// ---- Prices

void CheckPrices(PriceOrderResponse& priced) {
    // The item is checked before its members because it may be null and is dereferenced next. An
    // answer with an empty list passes.
    for (const Ref<OrderItem>& item : priced.OrderItems) {
        Expect(item, "orderItems");
        Expect(item->Sku, "sku");
        Expect(item->Price, "price");
    }
}

// Both refusals, 400 and 422, reach the application as the same UnpriceableOrderException.
const Operation priceOrder{
    .Api = ApiEvents::PriceOrder,
    .Service = ServiceEvents::PriceOrder,
    .Endpoint = "priceOrder",
    .Answers =
        {
            GivesChecked<PriceOrderResponse, CheckPrices>(200),
            FailsPlain<PriceOrderBadRequestException>(400),
            FailsPlain<PriceOrderUnprocessableException>(422),
        },
    .Cases =
        {
            Case<PriceOrderBadRequestException, UnpriceableOrderException>(),
            Case<PriceOrderUnprocessableException, UnpriceableOrderException>(),
        },
};

// The lookup uses no token. A 403 here means a bad zip code to the application, not a lack of
// rights; 404 has no case of its own in this table.
const Operation lookupByZipCode{
    .Api = ApiEvents::GetLocationCandidates,
    .Service = ServiceEvents::LookupByZipCode,
    .Endpoint = "lookupByZipCode",
    .Token = TokenUse::None,
    .Answers =
        {
            GivesListOf<ZipLocation>(200),
            {403, 403, Detail::ThrowPlain<LookupZipCodeForbiddenException>, true},
            FailsPlain<LookupZipCodeNotFoundException>(404),
        },
    .Cases = {Case<LookupZipCodeForbiddenException, InvalidZipCodeException>()},
};

// Puts the campaign's two codes at the top level of the body. Without a campaign an empty one
// stands in, so the request goes out with campaignCode "" and voucherCode "" and the caller's
// request stays unchanged.
QByteArray BodyOf(const PriceOrderRequest& request) {
    const auto campaign = request.OrderCampaign ? request.OrderCampaign : New<OrderCampaign>();
    const auto orEmpty = [](const QString& code) { return code.isNull() ? QString("") : code; };
    Json body = ToJson(request);
    body.Add("campaignCode", orEmpty(campaign->CampaignCode));
    body.Add("voucherCode", orEmpty(campaign->VoucherCode));
    return body.Write();
}

// ---- Orders

struct PlacedOrder : RecordOf<PlacedOrder> {
    QString Guid;
    QString ReferenceId; // of the order at the shop, for the log
    QString ReferenceUrl;
    // Kept as raw JSON, since CheckPlaced asks only whether there is something in it.
    Json Error;

    RECORD(
        FIELD(Guid, "guid"),
        FIELD(ReferenceId, "referenceId"),
        FIELD(ReferenceUrl, "referenceUrl"),
        FIELD(Error, "error")
    )
};

// A status of 200 alone does not mean that the order was taken. An answer with a guid and an error
// is refused, and so is one with a blank guid and no error.
void CheckPlaced(PlacedOrder& order) {
    if (IsBlank(order.Guid) || !order.Error.IsNull())
        throw Services::ServiceRequestException("The service has not taken the order.");
}

void CheckStatus(QueryOrderResponse& order) {
    // Must come first, as the next line dereferences the optional status.
    Expect(order.OrderStatus, "orderStatus");
    if (!IsKnown(*order.OrderStatus))
        throw ArgumentFailure("orderStatus", "The order has no known status.");
}

const Operation submitOrder{
    .Api = ApiEvents::SubmitOrderWithPaymentMethod,
    .Service = ServiceEvents::SubmitOrderWithPaymentMethod,
    .Endpoint = "submitOrderWithPaymentMethod",
    .Answers = {GivesChecked<PlacedOrder, CheckPlaced>(200), Fails<SubmitOrderBadRequestException>(400)},
    .Cases = {Case<SubmitOrderBadRequestException, InvalidDataException>()},
};

const Operation resumeAccount{
    .Api = ApiEvents::ResumeAccount,
    .Service = ServiceEvents::ResumeAccount,
    .Endpoint = "resumeAccount",
    .Answers = {GivesChecked<PlacedOrder, CheckPlaced>(200), Fails<ResumeAccountBadRequestException>(400)},
    .Cases = {Case<ResumeAccountBadRequestException, InvalidDataException>()},
};

// An answer of 200 or 202 carries a status and ends the polling in ValidateOrderAsync, while 206,
// 404 and 5xx count as successes without a record, so that the polling goes on. A 503 is therefore
// no failure by itself. The failures for 422 are told apart by reason code: "order.ft.fraud"
// becomes OrderFraudFailureException. A 429 and retries that run out both become
// OrderTimeoutException.
const Operation getOrderStatus{
    .Api = ApiEvents::CheckOrderStatus,
    .Service = ServiceEvents::GetOrderStatus,
    .Endpoint = "getOrderStatus",
    .Answers =
        {
            GivesChecked<QueryOrderResponse, CheckStatus>(200),
            GivesChecked<QueryOrderResponse, CheckStatus>(202),
            Succeeds(206), // these three: no status yet
            Succeeds(404),
            Succeeds(500, 599),
            Fails<GetOrderStatusBadRequestException>(400),
            Fails<GetOrderStatusUnprocessableException>(422),
            EdgeOr<GetOrderStatusTooManyRequestsException>(429),
        },
    .Cases =
        {
            Case<GetOrderStatusUnprocessableException, OrderProductBlockedException>("order.product.blocked"),
            Case<GetOrderStatusUnprocessableException, OrderFraudFailureException>("order.ft.fraud"),
            Case<GetOrderStatusUnprocessableException, OrderPaymentDeclinedException>("order.failed"),
            Case<GetOrderStatusTooManyRequestsException, OrderTimeoutException>(),
            {Detail::Is<RetryFailedException>,
             {},
             [](const Caught&) { return Make<OrderTimeoutException>({}); }},
        },
};

// Rebuilds the request's JSON member by member, in the same order, so that "attributes" can be
// left out when there is no purchase context.
QByteArray BodyOf(const SubmitOrderWithPaymentMethodRequest& request) {
    const bool hasContext = request.Attributes && !request.Attributes->PurchaseContext.isNull();
    const Json all = ToJson(request);
    Json body = Json::Object();
    for (const Json& member : all.Members())
        if (hasContext || member.Name != "attributes")
            body.Add(member.Name, member);
    // The member is present in every body: a request that brings no security code sends it as
    // null.
    if (!body.Find(u"cardSecurityCode"))
        body.Add("cardSecurityCode", Json());
    return body.Write();
}

// ---- Payment methods

void CheckStored(PaymentMethod& method) {
    // The identifier is all that CreatePaymentMethodAsync returns, so an answer without it is of
    // no use.
    Expect(method.PaymentMethodId, "paymentMethodId");
}

// Reads the content twice: first as the general record to learn its type, then, for a card, as
// CardPaymentMethod. Callers can therefore cast the result down to reach the card's own members;
// other types stay plain records.
Ref<Object> ReadPaymentMethod(const QByteArray& body) {
    const Json content = Detail::ParseContent(body);
    const auto method = FromJson<PaymentMethod>(content);
    if (method->Type == PaymentMethodType::PaymentCard)
        return FromJson<CardPaymentMethod>(content);
    return method;
}

// Makes a 200 for some other kind of payment method a failure, where it would otherwise pass as a
// card record.
void CheckCard(CardPaymentMethod& card) {
    if (card.Type != PaymentMethodType::PaymentCard)
        throw ArgumentFailure("paymentMethodResponse", "Does not represent a card payment method.");
}

const Operation createPaymentMethod{
    .Api = ApiEvents::CreatePaymentMethod,
    .Service = ServiceEvents::CreatePaymentMethod,
    .Endpoint = "createPaymentMethod",
    .Answers =
        {
            GivesChecked<PaymentMethod, CheckStored>(200),
            Fails<CreatePaymentMethodBadRequestException>(400),
            Fails<CreatePaymentMethodNotFoundException>(404),
            Fails<CreatePaymentMethodUnprocessableException>(422),
        },
    .Cases = {Case<CreatePaymentMethodUnprocessableException, InvalidPaymentInformationException>()},
};

// The reader is given directly, not through GivesChecked, because the record's type depends on the
// content.
const Operation getDefaultPaymentMethod{
    .Api = ApiEvents::GetDefaultPaymentMethod,
    .Service = ServiceEvents::GetDefaultPaymentMethod,
    .Endpoint = "getDefaultPaymentMethod",
    .Answers =
        {
            {200, 200, ReadPaymentMethod},
            Fails<GetDefaultPaymentMethodBadRequestException>(400),
            Fails<GetDefaultPaymentMethodNotFoundException>(404),
        },
    .Cases = {Case<GetDefaultPaymentMethodNotFoundException, PaymentMethodNotFoundException>()},
};

// A 404 becomes PaymentMethodNotFoundException only with this reason code, whereas the table for
// the default method asks for no code.
const Operation getPaymentCard{
    .Api = ApiEvents::GetPaymentCard,
    .Service = ServiceEvents::GetPaymentCard,
    .Endpoint = "getPaymentCard",
    .Answers =
        {
            GivesChecked<CardPaymentMethod, CheckCard>(200),
            Fails<GetPaymentCardBadRequestException>(400),
            Fails<GetPaymentCardNotFoundException>(404),
        },
    .Cases = {Case<GetPaymentCardNotFoundException, PaymentMethodNotFoundException>(
        ReasonCodes::GetPaymentCard::PaymentMethodNotFound
    )},
};

// The card number stands at the top level, and the card's own JSON goes under passthroughData. A
// reusable card is sent as "multi_use", any other as "single_use".
QByteArray BodyOf(const PaymentMethodInformation& card, int namespaceId) {
    Json body = Json::Object();
    body.Add("creditCardNumber", card.CreditCardNumber);
    body.Add("namespaceId", namespaceId);
    body.Add("passthroughData", ToJson(card)).Add("usage", card.IsReusable ? "multi_use" : "single_use");
    return body.Write();
}

class CommerceApi final : public Object, public ICommerceApi {
public:
    // OrEmpty is applied at each level, so a missing configuration, client or extras gives an
    // empty record, and the methods can read orders_ and cards_ without null checks.
    CommerceApi(Ref<ServiceCaller> service, const Ref<CommerceManagerConfiguration>& configuration)
        : service_(std::move(service)),
          orders_(OrEmpty(OrEmpty(configuration)->Extras)),
          cards_(OrEmpty(OrEmpty(OrEmpty(configuration)->Client)->Extras)) {}

    Task<Ref<PriceOrderResponse>> PriceOrderAsync(
        Ref<PriceOrderRequest> request, CancellationToken cancellation
    ) override {
        REQUIRE(request);
        if (request->ProductIdentifiers.empty())
            throw ArgumentFailure("request", "An order needs at least one product.");
        // The caller's own campaign goes back onto the answer, null if there was none, and not the
        // empty one that BodyOf makes for the wire.
        const auto campaign = request->OrderCampaign;
        const auto answer =
            co_await service_->CallAsync(priceOrder, {.Body = BodyOf(*request)}, cancellation);
        const auto priced = answer.As<PriceOrderResponse>();
        priced->OrderCampaign = campaign;
        // Comes from a header, not from the body. CreatePaymentMethodAsync reads it later, so the
        // caller must pass on this same response.
        priced->Region = QString::fromUtf8(answer.Headers.Value("x-kesttech-region"));
        co_return priced;
    }

    Task<List<Ref<ZipLocation>>> GetLocationCandidatesAsync(QString zipCode, CancellationToken cancellation)
        override {
        // This method is no coroutine and returns at once, so the lambda must copy zipCode and
        // cancellation. The argument check stands inside, which makes its failure part of the
        // operation's run.
        return service_->RunAsync(this, lookupByZipCode, [=, this]() -> Task<List<Ref<ZipLocation>>> {
            REQUIRE(zipCode);
            const ServiceRequest request{.InAddress = {{"zipcode", zipCode}}};
            co_return (co_await service_->SendAsync(lookupByZipCode, request, cancellation))
                .AsListOf<ZipLocation>();
        });
    }

    Task<QString> SubmitOrderWithPaymentMethodAsync(
        Ref<SubmitOrderWithPaymentMethodRequest> request, CancellationToken cancellation
    ) override {
        REQUIRE(request);
        Require("LineItems, PaymentMethodId", request->LineItems, request->PaymentMethodId);
        // A card request is recognised by its run-time type and must also bring its security code,
        // although the parameter is declared as the base type.
        if (const auto withCard = request.As<SubmitOrderWithCardPaymentMethodRequest>())
            Require("CardSecurityCode", withCard->CardSecurityCode);
        co_return co_await PlaceAsync(&submitOrder, BodyOf(*request), cancellation);
    }

    Task<QString> ResumeAccountAsync(Ref<ResumeAccountRequest> request, CancellationToken cancellation)
        override {
        REQUIRE(request);
        Require("Subscriptions, PaymentMethodId", request->Subscriptions, request->PaymentMethodId);
        co_return co_await PlaceAsync(&resumeAccount, ToJson(*request).Write(), cancellation);
    }

    Task<Ref<QueryOrderResponse>> ValidateOrderAsync(QString orderId, CancellationToken cancellation)
        override {
        // Checked before the run starts, so a blank id fails without any waiting or polling.
        if (IsBlank(orderId))
            throw ArgumentNull("orderId");
        // One attempt. It uses SendAsync and not CallAsync, because RunAsync below spans the pause
        // and all attempts as a single run of the operation. Each attempt has its own token.
        const auto ask = [orderId,
                          service = service_](CancellationToken attempt) -> Task<Ref<QueryOrderResponse>> {
            const ServiceRequest request{.InAddress = {{"guid", orderId}}};
            co_return (co_await service->SendAsync(getOrderStatus, request, attempt))
                .As<QueryOrderResponse>();
        };
        const auto poll = [=, this]() -> Task<Ref<QueryOrderResponse>> {
            // Waits only for what is left: with a delay of 5 s and an order placed 2 s ago, the
            // pause is 3 s. The upper limit matters when the clock has been set back, which would
            // otherwise stretch the pause by the same amount.
            if (const TimeSpan pause = statusDue_ - Clock::Now(); pause > 0s)
                co_await Delay(std::min(pause, orders_->CheckOrderStatusDelay), cancellation);
            // No record means ask again. Any known status ends the polling, whatever it says about
            // the order.
            const auto isOpen = [](const Ref<QueryOrderResponse>& status) { return !status; };
            co_return co_await RetryAsync(OrEmpty(orders_->RetryPolicy), ask, isOpen, cancellation);
        };
        co_return co_await service_->RunAsync(this, getOrderStatus, poll);
    }

    Task<QString> CreatePaymentMethodAsync(
        Ref<PaymentMethodInformation> paymentMethodInformation,
        Ref<PriceOrderResponse> priceOrderResponse,
        CancellationToken cancellation
    ) override {
        // The priced order is required for its region alone; its items and prices are not sent.
        REQUIRE(paymentMethodInformation, priceOrderResponse);
        Require("BillingAddress", paymentMethodInformation->BillingAddress);
        ServiceRequest request{.Body = BodyOf(*paymentMethodInformation, cards_->NamespaceId)};
        // When the region's endpoint is not configured, the call fails: the card goes nowhere else.
        if (const QString& region = priceOrderResponse->Region; !IsBlank(region))
            if (const QString* regional = cards_->CreatePaymentMethodRegionalEndpoints.Find(region))
                request.Endpoint = regional->isNull() ? "" : *regional;
        const auto answer = co_await service_->CallAsync(createPaymentMethod, request, cancellation);
        co_return answer.As<PaymentMethod>()->PaymentMethodId;
    }

    Task<Ref<PaymentMethod>> GetDefaultPaymentMethodAsync(CancellationToken cancellation) override {
        co_return (co_await service_->CallAsync(getDefaultPaymentMethod, {}, cancellation))
            .As<PaymentMethod>();
    }

    Task<Ref<CardPaymentMethod>> GetPaymentCardAsync(QString paymentMethodId, CancellationToken cancellation)
        override {
        // The id becomes part of the address, so a blank one is turned away before anything is
        // sent.
        if (IsBlank(paymentMethodId))
            throw ArgumentNull("paymentMethodId");
        const ServiceRequest request{.InAddress = {{"paymentMethodId", paymentMethodId}}};
        co_return (co_await service_->CallAsync(getPaymentCard, request, cancellation))
            .As<CardPaymentMethod>();
    }

private:
    // Shared by new orders and resumed accounts. The operation comes as a pointer to one of the
    // constants above, which outlive the coroutine.
    Task<QString> PlaceAsync(const Operation* operation, QByteArray body, CancellationToken cancellation) {
        const ServiceAnswer answer = co_await service_->CallAsync(*operation, {.Body = body}, cancellation);
        // Set once the answer has arrived; a failed call throws before this and leaves the old
        // time in place. There is one time for the whole object, so a later order also delays the
        // status request for an earlier one.
        statusDue_ = Clock::Now() + orders_->CheckOrderStatusDelay;
        co_return answer.As<PlacedOrder>()->Guid;
    }

    Ref<ServiceCaller> service_;
    Ref<CommerceClientExtrasMap> orders_;
    Ref<CommerceClientExtras> cards_;
    // Starts at the present, so validating an order that this object did not place begins without
    // a pause.
    DateTime statusDue_ = Clock::Now(); // the service needs a moment after each order
};
} // namespace

Ref<ICommerceApi> MakeCommerceApi(
    Ref<ServiceCaller> service, Ref<CommerceManagerConfiguration> configuration
) {
    // The configuration may be null, as the constructor replaces it with an empty one.
    return New<CommerceApi>(std::move(service), configuration);
}

} // namespace Kest::Sdk::Commerce
