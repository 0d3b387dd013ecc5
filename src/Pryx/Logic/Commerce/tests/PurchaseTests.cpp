#include "../EntitlementService.h"
#include "../PurchaseService.h"
#include "Platform/Testing/Testing.h"

using namespace Pryx::Logic;
using namespace Kest::Sdk;
using Purchase::AccessStatus;

namespace {
// Grants temporary access, whose confirmation the test ends.
struct SlowStore : Object, Purchase::IPurchaseApi {
    Task<Ref<AccessStatus>> RedeemAsync(CancellationToken) override {
        const Completion<> confirmed = Confirmations.emplace_back();
        co_return New<AccessStatus>([confirmed](CancellationToken token) {
            return Wait(confirmed.Task(), token);
        });
    }
    Task<Ref<AccessStatus>> RestoreAsync(CancellationToken) override { co_return nullptr; }

    std::vector<Completion<>> Confirmations;
};

struct Refusing : Object, Entitlement::IEntitlementApi {
    Task<> VerifyMediaRightsAsync(QString codes, CancellationToken) override {
        Services::ForbiddenException refusal;
        for (const QString& code : codes.split(u' '))
            refusal.Reasons.Add(New<ErrorReason>(code));
        throw Entitlement::EntitlementFailureException(Caught(std::make_exception_ptr(refusal)));
        co_return;
    }
};
} // namespace

TEST(Purchases, OnlyTheNewestConfirmationIsToldOf) {
    const auto store = New<SlowStore>();
    const auto purchases = New<PurchaseService>(store);
    QStringList told;
    purchases->PurchaseRetrySucceeded.Connect(store.Get(), [&] { told += "succeeded"; });
    purchases->PurchaseRetryFailed.Connect(store.Get(), [&](Caught& failure) { told += failure->Name(); });

    RunToEnd(purchases->RedeemAsync({}));
    RunToEnd(purchases->RedeemAsync({}));
    RunToEnd(purchases->RestoreAsync({}));
    store->Confirmations[0].Set();
    EXPECT_TRUE(purchases->IsRetrying());
    store->Confirmations[1].Fail(std::make_exception_ptr(Purchase::PurchaseInvalidException()));
    EXPECT_FALSE(purchases->IsRetrying());
    RunToEnd(purchases->RedeemAsync({}));
    store->Confirmations[2].Set();
    EXPECT_EQ(told.join(u' '), "PurchaseInvalidException succeeded");
}

TEST(Entitlements, OfSeveralReasonsTheWeightiestCounts) {
    const auto entitlements = New<EntitlementService>(New<Refusing>());
    const std::pair<const char*, const char*> cases[]{
        {"blackout not-entitled", "NotEntitledException"},
        {"kids-mode-enabled blackout", "BlackoutException"},
        {"login.required kids-mode-enabled", "KidsModeEnabledException"},
        {"parental-controls-restricted login.required", "LoginRequiredException"},
        {"profile-missing parental-controls-restricted", "ParentalControlsRestrictedException"},
        {"pin-missing profile-missing", "UserProfileNotFoundException"},
        {"pin-missing", "EntitlementFailureException"},
    };
    for (const auto& [codes, failure] : cases)
        EXPECT_EQ(RunToEnd(Settle(entitlements->VerifyMediaRightsAsync(codes, {}))).Failure->Name(), failure);
}
