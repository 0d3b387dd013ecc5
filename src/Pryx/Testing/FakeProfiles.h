/*
 * Holds one profile in Active and answers from it, both as the active profile and as the only
 * entry of the profile list. Two calls change it: SetActiveProfileAsync puts another object in its
 * place and raises ActiveProfileChanged, while ChangeActiveProfileAsync edits the object itself.
 * The other changes, such as PINs, ratings and deletion, finish without effect.
 */
#pragma once
// FakeProfiles: somebody who watches, without a service.

#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Account/ProfileService.h"

namespace Pryx::Logic {

struct FakeProfiles : Object, IProfileService {
    // Public, so a test can replace it directly, which raises no event. It must not be null when
    // ChangeActiveProfileAsync runs, as that dereferences it.
    Ref<Profile> Active = New<Profile>();

    FakeProfiles() { Active->ApplicationLanguage = "en"; }

    // Each call makes a new Session, so what a caller writes into one is not seen by the next.
    Task<Ref<Session>> GetSessionAsync(CancellationToken) override { co_return New<Session>(); }
    Task<Ref<Profile>> GetActiveProfileAsync(CancellationToken) override { co_return Active; }
    Task<List<Ref<Profile>>> GetProfilesAsync(CancellationToken) override {
        co_return List<Ref<Profile>>{Active};
    }
    Task<> SetActiveProfileAsync(Ref<Profile> profile, QString, CancellationToken) override {
        // Set before the event, so a handler that asks for ActiveProfile gets the new one. The
        // task ends only after RaiseAndWait has.
        Active = profile;
        co_await ActiveProfileChanged.RaiseAndWait({{}, profile, true});
    }
    Task<> ClearActiveProfileAsync(CancellationToken) override { co_return; }
    Task<> UpdateProfileAsync(Ref<Profile>, CancellationToken) override { co_return; }
    Task<> ChangeActiveProfileAsync(std::function<void(Profile&)> change) override {
        // Works on the shared object, so everyone who holds the reference sees the change, and no
        // ActiveProfileChanged follows.
        change(*Active);
        co_return;
    }
    Task<> UpdateImaxPreferenceAsync(bool, CancellationToken) override { co_return; }
    Task<List<Ref<Profile>>> DeleteProfileAsync(Ref<Profile>, CancellationToken) override {
        co_return List<Ref<Profile>>{};
    }
    Task<> OnboardActiveProfileToLumraAsync(CancellationToken) override { co_return; }
    Task<> OnboardNewProfileToLumraAsync(Ref<Profile>) override { co_return; }
    Task<bool> CheckIsProfileCreationProtectedAsync(CancellationToken) override { co_return false; }
    // Hands back the very object passed in and does not add it to the list: GetProfilesAsync still
    // answers with Active alone.
    Task<Ref<Profile>> CreateProfileAsync(Ref<Profile> profile, CancellationToken) override {
        co_return profile;
    }
    Task<> UpdateProfilePinAsync(QString, QString, CancellationToken) override { co_return; }
    Task<> UpdateProfileMaturityRatingAsync(Ref<Profile>, QString, QString, CancellationToken) override {
        co_return;
    }
    Task<bool> EnableProfileAge21VerifiedAsync(CancellationToken) override { co_return false; }
    Task<Ref<Profile>> CreateProfileAsync(Ref<Profile> profile, QString, CancellationToken) override {
        co_return profile;
    }
    Task<> UpdateProfilePinAsync(QString, QString, QString, QString, CancellationToken) override {
        co_return;
    }
    Task<> UpdateProfilePinWithActionGrantAsync(QString, QString, QString, CancellationToken) override {
        co_return;
    }
    Task<> UpdateProfileMaturityRatingWithActionGrantAsync(
        Ref<Profile>, QString, QString, QString, CancellationToken
    ) override {
        co_return;
    }
    Task<bool> EnableProfileAge21VerifiedWithActionGrantAsync(QString, CancellationToken) override {
        co_return false;
    }
    List<Ref<Profile>> ProfilesForAnalytics() const override { return {}; }
    void ClearAnalyticsData() override {}
    Ref<Profile> ActiveProfile() const override { return Active; }
};

} // namespace Pryx::Logic
