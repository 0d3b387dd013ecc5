#include "PurchaseApi.h"

#include "Calls.h"
#include "Kest/Sdk/Helpers/OrEmpty.h"
#include "Kest/Sdk/Helpers/RetryManager.h"

namespace Kest::Sdk::Purchase {

using namespace Services::Purchase;

namespace {
constexpr char Store[] = "uwp";
constexpr char PublisherUserId[] = "dummy";

void CheckTickets(StoreAccessTokens& tickets) {
    Expect(tickets.CollectionsAccessToken, "collectionsAccessToken");
    Expect(tickets.PurchaseAccessToken, "purchaseAccessToken");
}

void CheckActivations(SuccessfulActivationResponse& response) {
    for (const Ref<PurchaseActivation>& purchase : response.Purchases) {
        Expect(purchase, "purchases");
        if (!IsKnown(purchase->Status))
            purchase->Status = PurchaseActivationStatus::Unknown;
    }
}

const Operation getTokens{
    .Service = ServiceEvents::GetTokens,
    .Endpoint = "getTokens",
    .Answers =
        {
            GivesChecked<StoreAccessTokens, CheckTickets>(200),
            Gives<TemporaryAccessResponse>(202),
            Fails<PurchaseActivationBadRequestException>(400),
            EdgeOr<PurchaseActivationUnauthorizedException>(401),
        },
};

Operation Activation(const char* api, const char* service, const char* endpoint) {
    return {
        .Api = api,
        .Service = service,
        .Endpoint = endpoint,
        .Answers =
            {
                GivesChecked<SuccessfulActivationResponse, CheckActivations>(200),
                Gives<TemporaryAccessResponse>(202),
                Fails<PurchaseActivationBadRequestException>(400),
                EdgeOr<PurchaseActivationUnauthorizedException>(401),
                EdgeOr<PurchaseActivationForbiddenException>(403),
            },
    };
}

const Operation redeem = Activation(ApiEvents::Redeem, ServiceEvents::Redeem, "redeemPurchases");
const Operation restore = Activation(ApiEvents::Restore, ServiceEvents::Restore, "restorePurchases");

[[noreturn]] void Refuse(const ErrorReasons& reasons) {
    PurchaseInvalidException refusal;
    refusal.Reasons = reasons ? reasons : ErrorReasons::Empty();
    throw refusal;
}

// Confirming a purchase gives no status: it only fails, or does not.
void RefuseUnlessActivated(const AccessStatus& status) {
    ErrorReasons reasons = status.Invalid;
    for (const Ref<PurchaseActivation>& purchase : status.Purchases) {
        if (purchase->Status == PurchaseActivationStatus::Active)
            return;
        if (purchase->Reason || purchase->Status == PurchaseActivationStatus::Failed)
            reasons.Add(purchase->Reason ? purchase->Reason : New<ErrorReason>());
    }
    if (!reasons.empty())
        Refuse(reasons);
}

class PurchaseApi final : public Object, public IPurchaseApi {
public:
    PurchaseApi(
        Ref<ServiceCaller> service,
        Ref<IAccessTokenProvider> tokens,
        Ref<System::IStore> store,
        Ref<RetryPolicy> retryPolicy
    )
        : service_(std::move(service)),
          tokens_(std::move(tokens)),
          store_(std::move(store)),
          retryPolicy_(OrEmpty(retryPolicy)) {}

    Task<Ref<AccessStatus>> RedeemAsync(CancellationToken cancellation) override {
        return service_->RunAsync(this, redeem, [=, this] {
            return AttemptAsync(&redeem, {}, cancellation);
        });
    }

    Task<Ref<AccessStatus>> RestoreAsync(CancellationToken cancellation) override {
        return service_->RunAsync(this, restore, [=, this] {
            return AttemptAsync(&restore, {}, cancellation);
        });
    }

private:
    // Begins with the store, unless an earlier attempt has come as far as its keys.
    Task<Ref<AccessStatus>> AttemptAsync(
        const Operation* activation, Ref<ReceiptCredentials> keys, CancellationToken cancellation
    ) {
        ServiceRequest request{.InAddress = {{"store", Store}}};
        ServiceAnswer answer;
        if (!keys) {
            answer = co_await service_->SendAsync(getTokens, request, cancellation);
            if (const auto tickets = answer.As<StoreAccessTokens>())
                keys = co_await AskStoreAsync(tickets);
        }
        if (keys) {
            request.Body = ToJson(*keys).Write();
            answer = co_await service_->SendAsync(*activation, request, cancellation);
        }
        // What the service has decided holds, with a new token or without.
        if (answer.Flag("X-KestTech-Refresh-Access-Token"))
            co_await Try(
                tokens_->RefreshAccessTokenAsync(true, {}, cancellation),
                "Unable to refresh the access token after a purchase"
            );
        co_return StatusOf(answer, activation, keys);
    }

    Task<Ref<ReceiptCredentials>> AskStoreAsync(Ref<StoreAccessTokens> tickets) {
        const auto keys = New<ReceiptCredentials>();
        try {
            keys->CollectionsUserToken = co_await store_->GetCustomerCollectionsIdAsync(
                tickets->CollectionsAccessToken, PublisherUserId
            );
            keys->PurchaseUserToken =
                co_await store_->GetCustomerPurchaseIdAsync(tickets->PurchaseAccessToken, PublisherUserId);
        } catch (const std::exception&) {
            throw UnexpectedErrorException(Caught::Current());
        }
        co_return keys;
    }

    Ref<AccessStatus> StatusOf(
        const ServiceAnswer& answer, const Operation* activation, const Ref<ReceiptCredentials>& keys
    ) {
        if (const auto activated = answer.As<SuccessfulActivationResponse>())
            return New<AccessStatus>(activated->Purchases, activated->Errors);
        const auto temporary = answer.As<TemporaryAccessResponse>();
        if (!temporary->TemporaryAccessGranted)
            Refuse(temporary->Errors);
        return New<AccessStatus>([self = Ref<PurchaseApi>(this), activation, keys](CancellationToken token) {
            return ServiceCaller::TranslateAsync(*activation, self->ConfirmAsync(activation, keys, token));
        });
    }

    Task<> ConfirmAsync(
        const Operation* activation, Ref<ReceiptCredentials> keys, CancellationToken cancellation
    ) {
        const auto attempt = [=, this](CancellationToken token) {
            return AttemptAsync(activation, keys, token);
        };
        const auto isTemporary = [](const Ref<AccessStatus>& status) { return status->IsTemporary(); };
        RefuseUnlessActivated(*co_await RetryAsync(retryPolicy_, attempt, isTemporary, cancellation));
    }

    Ref<ServiceCaller> service_;
    Ref<IAccessTokenProvider> tokens_;
    Ref<System::IStore> store_;
    Ref<RetryPolicy> retryPolicy_;
};
} // namespace

Task<> AccessStatus::MakePermanentAsync(CancellationToken cancellation) {
    if (!IsTemporary())
        throw InvalidOperation("Access is already permanent. Always check IsTemporary before calling.");
    try {
        co_await confirm_(cancellation);
    } catch (const RetryFailedException&) {
        throw PurchaseRetryFailedException(Caught::Current());
    }
}

Ref<IPurchaseApi> MakePurchaseApi(
    Ref<ServiceCaller> service,
    Ref<IAccessTokenProvider> tokens,
    Ref<System::IStore> store,
    Ref<RetryPolicy> retryPolicy
) {
    return New<PurchaseApi>(std::move(service), std::move(tokens), std::move(store), std::move(retryPolicy));
}

} // namespace Kest::Sdk::Purchase
