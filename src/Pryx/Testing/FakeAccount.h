/*
 * Answers account questions from two flags that a test sets directly, and the rest from fixed
 * values, such as null attributes and "GB" for the registration and prioritized locations.
 * Onboarding is the one call that changes something: it raises an event and sets a flag, which
 * later answers of IsLumraOnboardedAsync reflect.
 */
#pragma once
// FakeAccount: an account that answers what the test has put in.

#include "Pryx/Logic/Account/AccountService.h"

namespace Testing {

using namespace Pryx::Logic;

struct FakeAccount : Object, IQuillonAccountService {
    bool IsOnboarded = false;
    bool IsVerified = true;
    Event<> Onboarding;

    Task<Ref<AccountAttributes>> GetAttributesAsync(CancellationToken) override { co_return nullptr; }
    Task<QString> GetEmailAsync(CancellationToken) override { co_return ""; }
    Task<bool> GetIsUserVerifiedAsync(CancellationToken) override { co_return IsVerified; }
    Task<QString> GetRegistrationLocationAsync(CancellationToken) override { co_return "GB"; }
    Task<Ref<AccountLocations>> GetLocationAsync(CancellationToken) override { co_return nullptr; }
    Task<QString> GetPrioritizedLocationAsync(CancellationToken) override { co_return "GB"; }
    void ClearAccountLocationCache() override {}
    Task<bool> IsPconEnabledAsync(CancellationToken) override { co_return true; }
    Task<QString> GetRatingSystemAsync(CancellationToken) override { co_return ""; }
    Task<QString> GetMaxRatingSystemValueAsync(CancellationToken) override { co_return ""; }
    Task<bool> IsLumraOnboardedAsync(CancellationToken) override { co_return IsOnboarded; }
    Task<> OnboardToLumraAsync(CancellationToken) override {
        // Raised before the flag changes, so a handler that reads IsOnboarded still sees the old
        // value, false on a first onboarding. A second call raises the event again.
        Onboarding.Raise();
        IsOnboarded = true;
        co_return;
    }
    Task<bool> IsLumraEligibleAsync(CancellationToken) override { co_return true; }
    bool IsNewSubscriberLumraOnboarding() const override { return false; }
    void SetNewSubscriberLumraOnboarding() override {}
};

} // namespace Testing
