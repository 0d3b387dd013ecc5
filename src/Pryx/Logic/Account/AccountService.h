/*
 * Declares the account questions as an interface, together with the implementation that asks the
 * orchestration service. Most questions are tasks that take a cancellation token; what is already
 * in memory, such as RecentAttributes and the onboarding flag, is answered at once. The
 * implementation keeps attributes and locations between calls, so ForgetAccount has to be called
 * when the user changes.
 */
#pragma once
// IQuillonAccountService: facts about the account of the user who is signed in.
//     if (!co_await accountService->GetIsUserVerifiedAsync(cancellation)) …

#include "Kest/Sdk/Orchestration/Models/Account.h"
#include "Kest/Sdk/Orchestration/Request.h"
#include "Pryx/Config/AccountConfiguration.h"
#include "Pryx/Logic/Storage/CachingService.h"

namespace Pryx::Logic {

using AccountAttributes = Kest::Sdk::Orchestration::Models::AccountAttributes;
using AccountLocations = Kest::Sdk::Orchestration::Models::Locations;

class IQuillonAccountService {
public:
    virtual ~IQuillonAccountService() = default;

    // Absent, or an absent text, where the service knows nothing.
    virtual Task<Ref<AccountAttributes>> GetAttributesAsync(CancellationToken cancellation) = 0;
    // Does not start a query. An implementation that remembers nothing may leave it at null, so
    // callers need GetAttributesAsync to fall back on.
    virtual Ref<AccountAttributes> RecentAttributes() const { return {}; } // if they were read a moment ago
    virtual Task<QString> GetEmailAsync(CancellationToken cancellation) = 0;
    // The exception to the rule above: QuillonPlusAccountService throws when the service does not
    // say, instead of returning false.
    virtual Task<bool> GetIsUserVerifiedAsync(CancellationToken cancellation) = 0;

    // Countries
    virtual Task<QString> GetRegistrationLocationAsync(CancellationToken cancellation) = 0;
    virtual Task<Ref<AccountLocations>> GetLocationAsync(CancellationToken cancellation) = 0;
    // The first country that is not blank, in the order manual, purchase, registration.
    virtual Task<QString> GetPrioritizedLocationAsync(CancellationToken cancellation) = 0;
    virtual void ClearAccountLocationCache() = 0;
    // By default only the locations are dropped. An implementation that keeps more about the
    // account has to override this, as the one below does.
    virtual void ForgetAccount() { ClearAccountLocationCache(); } // when its user has signed out

    // Maturity ratings: those of the first profile that has any.
    virtual Task<bool> IsPconEnabledAsync(CancellationToken cancellation) = 0;
    virtual Task<QString> GetRatingSystemAsync(CancellationToken cancellation) = 0;
    virtual Task<QString> GetMaxRatingSystemValueAsync(CancellationToken cancellation) = 0;

    // The second brand
    virtual Task<bool> IsLumraOnboardedAsync(CancellationToken cancellation) = 0;
    // Throws if the service does not accept; a normal return means that the account is onboarded.
    virtual Task<> OnboardToLumraAsync(CancellationToken cancellation) = 0;
    virtual Task<bool> IsLumraEligibleAsync(CancellationToken cancellation) = 0;
    virtual bool IsNewSubscriberLumraOnboarding() const = 0;
    // Stays set until an onboarding is accepted or the account is forgotten. It lives in memory
    // only.
    virtual void SetNewSubscriberLumraOnboarding() = 0;
};

class QuillonPlusAccountService : public Object, public IQuillonAccountService {
    using Account = Kest::Sdk::Orchestration::Models::Account;
    using MaturityRating = Kest::Sdk::Orchestration::Models::MaturityRating;

public:
    QuillonPlusAccountService(
        Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService,
        Ref<Config::LocationConfiguration> locationConfiguration
    );

    Task<Ref<AccountAttributes>> GetAttributesAsync(CancellationToken cancellation) override;
    Ref<AccountAttributes> RecentAttributes() const override;
    Task<QString> GetEmailAsync(CancellationToken cancellation) override;
    Task<bool> GetIsUserVerifiedAsync(CancellationToken cancellation) override;
    Task<QString> GetRegistrationLocationAsync(CancellationToken cancellation) override;
    Task<Ref<AccountLocations>> GetLocationAsync(CancellationToken cancellation) override;
    Task<QString> GetPrioritizedLocationAsync(CancellationToken cancellation) override;
    // Leaves the remembered attributes alone, so RecentAttributes may still return the locations
    // inside them.
    void ClearAccountLocationCache() override { locations_.Clear(); }
    void ForgetAccount() override;
    Task<bool> IsPconEnabledAsync(CancellationToken cancellation) override;
    Task<QString> GetRatingSystemAsync(CancellationToken cancellation) override;
    Task<QString> GetMaxRatingSystemValueAsync(CancellationToken cancellation) override;
    Task<bool> IsLumraOnboardedAsync(CancellationToken cancellation) override;
    Task<> OnboardToLumraAsync(CancellationToken cancellation) override;
    Task<bool> IsLumraEligibleAsync(CancellationToken cancellation) override;
    bool IsNewSubscriberLumraOnboarding() const override { return isNewSubscriberLumraOnboarding_; }
    void SetNewSubscriberLumraOnboarding() override { isNewSubscriberLumraOnboarding_ = true; }

private:
    // The common source of the three rating questions; null if no profile has a rating system.
    Task<Ref<MaturityRating>> GetMaturityRatingAsync(CancellationToken cancellation);

    Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService_;
    Ref<Config::LocationConfiguration> configuration_;
    // Holds a single entry, which may be a null: an account known to have no locations.
    CachingService<Ref<AccountLocations>> locations_;
    // The run of the attributes query that callers join; ForgetAccount drops it so that the next
    // user does not join a run begun for the last one.
    SharedRun<Ref<Account>> attributes_{Unwatched::Stops};
    // Belongs together with readAt_: both are set in one step, and the answer counts for 30 s from
    // then.
    Ref<AccountAttributes> recent_;
    DateTime readAt_;
    int forgotten_ = 0; // counts the accounts that have left: an answer about one of them is not kept
    bool isNewSubscriberLumraOnboarding_ = false;
};

} // namespace Pryx::Logic
