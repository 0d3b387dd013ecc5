#include "ProfileService.h"

#include "Exceptions.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Kest/Sdk/Orchestration/Requests.h"

namespace Pryx::Logic {

namespace Sdk = Kest::Sdk;
namespace Requests = Sdk::Orchestration::Requests;

Profile::Profile(const Sdk::Orchestration::Models::Profile& profile)
    : Id(profile.Id),
      Name(profile.Name),
      MaturityRating(profile.MaturityRating) {
    const auto& attributes = profile.Attributes;
    if (!attributes)
        return;
    IsKidsModeEnabled = attributes->KidsModeEnabled.value_or(false);
    if (attributes->Avatar)
        AvatarId = attributes->Avatar->Id;
    if (attributes->LanguagePreferences)
        ApplicationLanguage = attributes->LanguagePreferences->AppLanguage;
    if (attributes->PlaybackSettings)
        IsBackgroundVideoEnabled = attributes->PlaybackSettings->BackgroundVideo.value_or(false);
    const auto& controls = attributes->ParentalControls;
    if (!controls)
        return;
    IsPinProtected = controls->IsPinProtected;
    IsKidProofExitEnabled = controls->KidProofExitEnabled;
    if (controls->LiveAndUnratedContent)
        IsLiveAndUnratedContentEnabled = controls->LiveAndUnratedContent->Enabled;
}

static QString ProfileIdOf(const Ref<Sdk::Orchestration::Models::Session>& session) {
    return session && session->Profile ? session->Profile->Id : QString();
}

ProfileService::ProfileService(Ref<Sdk::SdkSession> session) : session_(std::move(session)) {
    REQUIRE(session_);
    session_->SessionChanged().Connect(this, [this](const Sdk::SessionChange& change) {
        const QString id = ProfileIdOf(change.NewSession);
        if (id != ProfileIdOf(change.OldSession))
            Detach(FollowAsync(id), "Unable to follow the active profile");
    });
}

Task<> ProfileService::FollowAsync(QString profileId) {
    active_ = nullptr;
    reading_.Drop();
    const int change = ++changes_;
    Ref<Profile> profile;
    if (!profileId.isEmpty())
        profile = co_await GetActiveProfileAsync({});
    if (change == changes_)
        co_await ActiveProfileChanged.RaiseAndWait({{}, profile});
}

// It stays as it is until the session says otherwise, so that going back to a page never waits for it.
Task<Ref<Profile>> ProfileService::GetActiveProfileAsync(CancellationToken cancellation) {
    if (active_)
        co_return active_;
    co_return co_await reading_.Join(cancellation, [this](CancellationToken token) {
        return ReadAsync(token);
    });
}

Task<Ref<Profile>> ProfileService::ReadAsync(CancellationToken cancellation) {
    const int change = changes_;
    const auto asked =
        co_await Settle(session_->Orchestration->QueryAsync(Requests::MeRequest, {}, cancellation));
    if (asked.Failed<Sdk::UserProfile::UserProfileNotFoundException>())
        throw ActiveProfileNotFoundException(asked.Failure);
    const auto me = co_await asked.Work;
    const auto account = me ? me->Account : nullptr;
    const auto profile = account && account->ActiveProfile ? New<Profile>(*account->ActiveProfile) : nullptr;
    if (change == changes_)
        active_ = profile;
    co_return profile;
}

Task<List<Ref<Profile>>> ProfileService::GetProfilesAsync(CancellationToken cancellation) {
    const auto me = co_await session_->Orchestration->QueryAsync(Requests::MeRequest, {}, cancellation);
    List<Ref<Profile>> profiles{};
    profiles.Clear();
    if (me && me->Account)
        for (const auto& profile : me->Account->Profiles)
            profiles.Add(New<Profile>(*profile));
    co_return profiles;
}

Task<> ProfileService::OnboardActiveProfileToLumraAsync(CancellationToken cancellation) {
    const auto result =
        co_await session_->Orchestration->QueryAsync(Requests::OnboardProfileToLumraRequest, cancellation);
    if (!result || !result->Accepted)
        throw LumraOnboardingFailedException("Onboarding the active profile to Lumra was not accepted.");
}

} // namespace Pryx::Logic
