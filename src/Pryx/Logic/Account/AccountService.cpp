/*
 * Answers questions about the signed-in account by sending fixed queries to the orchestration
 * service. E-mail, verification and countries all go through GetAttributesAsync, whose latest
 * answer is remembered for a short while, with a separate cache for the locations. Maturity
 * ratings and the Lumra questions are asked anew on each call. ForgetAccount empties what is kept
 * and raises forgotten_, which the reading methods compare before and after waiting, so that a
 * late answer about the previous account is not stored.
 */
#include "AccountService.h"

#include "Kest/Sdk/Orchestration/Requests.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"

namespace Pryx::Logic {

using Kest::Sdk::Orchestration::Request;
using Kest::Sdk::Orchestration::Requests::NoInput;
using Account = Kest::Sdk::Orchestration::Models::Account;

namespace {
// One fixed key is enough, since the cache holds the locations of one account at a time and is
// cleared when that account leaves.
constexpr char LocationsKey[] = "Account_Locations";

const Request<NoInput, Account> AttributesRequest{
    {.Name = "getAccountAttributesRequest", .Result = "me.account", .Needed = "me", .Text = R"(
query {
  me {
    account { attributes { email userVerified locations { registration { geoIp { country } } } } }
  }
}
)"}
};

// GetMaturityRatingAsync reads the profiles of the answer without a null check, so .Needed matters
// here. The eligibility request below has none, and its reader checks the account itself.
const Request<NoInput, Account> MaturityRatingRequest{
    {.Name = "getMaturityRating", .Result = "me.account", .Needed = "me.account.profiles", .Text = R"(
query {
  me {
    account { profiles { maturityRating { ratingSystem maxRatingSystemValue } } }
  }
}
)"}
};

const Request<NoInput, Account> LumraEligibleRequest{
    {.Name = "isLumraEligibleRequest", .Result = "me.account", .Text = R"(
query {
  me {
    account { profiles { flows { lumra { eligibleForOnboarding } } } }
  }
}
)"}
};

// The optional keeps "no answer" apart from a plain false; IsLumraOnboardedAsync depends on the
// difference.
const Request<NoInput, std::optional<bool>> LumraOnboardedRequest{
    {.Name = "isAccountLumraOnboardedRequest", .Result = "me.account.flows.lumra.isOnboarded", .Text = R"(
query {
  me {
    account { flows { lumra { isOnboarded } } }
  }
}
)"}
};
} // namespace

QuillonPlusAccountService::QuillonPlusAccountService(
    Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService,
    Ref<Config::LocationConfiguration> locationConfiguration
)
    : orchestrationService_(std::move(orchestrationService)),
      configuration_(std::move(locationConfiguration)) {
    Require("orchestrationService, locationConfiguration", orchestrationService_, configuration_);
}

void QuillonPlusAccountService::ForgetAccount() {
    attributes_.Drop();
    recent_ = nullptr;
    ClearAccountLocationCache();
    isNewSubscriberLumraOnboarding_ = false;
    // Marks answers still under way as outdated. A call that began at 0 finds 1 when it resumes:
    // it still returns its answer to its caller but does not keep it.
    ++forgotten_;
}

// ---- Who it is, and where

Task<Ref<AccountAttributes>> QuillonPlusAccountService::GetAttributesAsync(CancellationToken cancellation) {
    // Has to be read before the first wait, because the account may be forgotten while the query
    // runs.
    const int forgotten = forgotten_;
    // The query holds its own reference to the orchestration service instead of this, so it does
    // not rely on this object staying alive.
    const Ref<Account> account =
        co_await attributes_.Join(cancellation, [queries = orchestrationService_](auto token) {
            return queries->QueryAsync(AttributesRequest, token);
        });
    const Ref<AccountAttributes> attributes = account ? account->Attributes : nullptr;
    // If the query throws, this is not reached, and the previous answer stays with its old time.
    if (forgotten == forgotten_) {
        readAt_ = Clock::Now();
        recent_ = attributes;
    }
    co_return attributes;
}

Ref<AccountAttributes> QuillonPlusAccountService::RecentAttributes() const {
    // Null means either that the last answer is older than 30 s or that it held no attributes, so
    // a caller cannot tell the two apart.
    return Clock::IsWithin(30s, readAt_) ? recent_ : nullptr;
}

Task<QString> QuillonPlusAccountService::GetEmailAsync(CancellationToken cancellation) {
    const auto attributes = co_await GetAttributesAsync(cancellation);
    co_return attributes ? attributes->Email : QString();
}

Task<bool> QuillonPlusAccountService::GetIsUserVerifiedAsync(CancellationToken cancellation) {
    const auto attributes = co_await GetAttributesAsync(cancellation);
    // Unknown is not the same as unverified: a missing flag throws, so that a false always comes
    // from the service.
    if (!attributes || !attributes->UserVerified)
        throw Core::UnexpectedServiceException();
    co_return *attributes->UserVerified;
}

Task<Ref<AccountLocations>> QuillonPlusAccountService::GetLocationAsync(CancellationToken cancellation) {
    const auto kept = locations_.Get(LocationsKey);
    // The type of the result decides, not its value: a kept null is a hit too and spares another
    // query for an account without locations.
    if (kept.Type == CacheResultType::Hit)
        co_return kept.Value;
    // GetAttributesAsync guards only its own remembered answer, so the location cache needs a
    // check of its own.
    const int forgotten = forgotten_;
    const auto attributes = co_await GetAttributesAsync(cancellation);
    const Ref<AccountLocations> locations = attributes ? attributes->Locations : nullptr;
    if (configuration_->AccountLocationCachingEnabled && forgotten == forgotten_)
        locations_.Add(LocationsKey, locations, configuration_->AccountLocationCacheTTL);
    co_return locations;
}

// Any missing link on the way to the country gives a null text.
static QString RegistrationCountry(const Ref<AccountLocations>& locations) {
    const bool isKnown = locations && locations->Registration && locations->Registration->GeoIp;
    return isKnown ? locations->Registration->GeoIp->Country : QString();
}

Task<QString> QuillonPlusAccountService::GetRegistrationLocationAsync(CancellationToken cancellation) {
    co_return RegistrationCountry(co_await GetLocationAsync(cancellation));
}

// A country set by hand goes before that of the purchase, and this before that of the
// registration. A blank one is passed over: with Manual blank and Purchase "DE" the answer is
// "DE".
Task<QString> QuillonPlusAccountService::GetPrioritizedLocationAsync(CancellationToken cancellation) {
    const auto locations = co_await GetLocationAsync(cancellation);
    if (locations && locations->Manual && !IsBlank(locations->Manual->Country))
        co_return locations->Manual->Country;
    if (locations && locations->Purchase && !IsBlank(locations->Purchase->Country))
        co_return locations->Purchase->Country;
    co_return RegistrationCountry(locations);
}

// ---- Maturity ratings

Task<Ref<QuillonPlusAccountService::MaturityRating>> QuillonPlusAccountService::GetMaturityRatingAsync(
    CancellationToken cancellation
) {
    const auto account = co_await orchestrationService_->QueryAsync(MaturityRatingRequest, cancellation);
    // Profiles without a rating system are skipped, and the first one that has it decides,
    // whichever profile is active. Null means that none has one.
    for (const auto& profile : account->Profiles)
        if (profile && profile->MaturityRating && !IsBlank(profile->MaturityRating->RatingSystem))
            co_return profile->MaturityRating;
    co_return nullptr;
}

Task<QString> QuillonPlusAccountService::GetRatingSystemAsync(CancellationToken cancellation) {
    const auto rating = co_await GetMaturityRatingAsync(cancellation);
    co_return rating ? rating->RatingSystem : QString();
}

// Runs a query of its own, so asking for the system and then for the value costs two.
Task<QString> QuillonPlusAccountService::GetMaxRatingSystemValueAsync(CancellationToken cancellation) {
    const auto rating = co_await GetMaturityRatingAsync(cancellation);
    co_return rating ? rating->MaxRatingSystemValue : QString();
}

Task<bool> QuillonPlusAccountService::IsPconEnabledAsync(CancellationToken cancellation) {
    // Enabled means just that some profile has a rating system; the maximum value plays no part.
    co_return bool(co_await GetMaturityRatingAsync(cancellation));
}

// ---- The second brand

// Without an answer the account counts as onboarded, so that the user is not asked again.
Task<bool> QuillonPlusAccountService::IsLumraOnboardedAsync(CancellationToken cancellation) {
    const auto isOnboarded = co_await orchestrationService_->QueryAsync(LumraOnboardedRequest, cancellation);
    co_return isOnboarded.value_or(true);
}

Task<bool> QuillonPlusAccountService::IsLumraEligibleAsync(CancellationToken cancellation) {
    const auto account = co_await orchestrationService_->QueryAsync(LumraEligibleRequest, cancellation);
    if (!account)
        co_return false;
    // One eligible profile is enough for the whole account. Without any profiles the answer is
    // false.
    co_return std::ranges::any_of(account->Profiles, [](const auto& profile) {
        const auto lumra = profile && profile->Flows ? profile->Flows->Lumra : nullptr;
        return lumra && lumra->EligibleForOnboarding;
    });
}

Task<> QuillonPlusAccountService::OnboardToLumraAsync(CancellationToken cancellation) {
    const auto answer = co_await orchestrationService_->QueryAsync(
        Kest::Sdk::Orchestration::Requests::OnboardAccountToLumraRequest, cancellation
    );
    // No answer at all counts as a refusal.
    if (!answer || !answer->Accepted)
        throw LumraOnboardingFailedException("Onboarding the account to Lumra was not accepted.");
    // Reached only after acceptance; if the query or the check above throws, the flag stays set.
    isNewSubscriberLumraOnboarding_ = false;
}

} // namespace Pryx::Logic
