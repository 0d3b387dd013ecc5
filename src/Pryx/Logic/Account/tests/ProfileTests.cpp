/*
 * Runs ProfileService, ActionGrants and ProfileProvider, mostly against the local service of
 * LocalSessionTest. The fixture logs in, loads the profiles and keeps one service_, while Make()
 * gives a second one on the same session that stands for another run or another device. What the
 * second one changes reaches service_ through the stored data, so tests can compare what service_
 * remembers with what is stored. Advancing the clock by five minutes makes the remembered profile
 * out of date, and injected faults and request counts show how failures and repeated questions are
 * handled.
 */
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Kest/Sdk/tests/LocalSession.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Account/ProfileProvider.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Account/UserRegions.h"
#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Strings/PryxGlobalizationService.h"

using namespace Pryx;
using namespace Pryx::Logic;
using Kest::Sdk::Account::ActionGrantRejectedException;

namespace {
class ProfileTest : public LocalSessionTest {
protected:
    ProfileTest() {
        LogIn(session_);
        RunToEnd(localization_->InitializeAsync("en", {}));
        service_->ActiveProfileChanged.Connect(service_.Get(), [this](ProfileChange& change) {
            changes_ += change.Profile ? change.Profile->Name : QString("nobody");
        });
        profiles_ = RunToEnd(service_->GetProfilesAsync({}));
    }

    // Shares session, grants and messenger with service_, but remembers no active profile of its
    // own yet. Because the messenger is shared, its messages arrive at the same listeners.
    Ref<ProfileService> Make() {
        return New<ProfileService>(
            session_, localization_, grants_, New<Config::ProfileConfiguration>(), messenger_
        );
    }

    // Makes the named profile active and returns the very object in profiles_, so a later edit of
    // the result also shows there. The name must be the current one: once a test has renamed Robin
    // to Rob, "Robin" is no longer to be found. A refused PIN comes out as an exception.
    Ref<Profile> Enter(const char* name, const QString& pin = {}) {
        const auto found =
            std::ranges::find(profiles_, name, [](const auto& profile) { return profile->Name; });
        RunToEnd(service_->SetActiveProfileAsync(*found, pin, {}));
        return *found;
    }

    Ref<Profile> Active() { return RunToEnd(service_->GetActiveProfileAsync({})); }

    // Members are built in the order they stand here, and later ones use earlier ones: Make()
    // reads session_, localization_, grants_ and messenger_, so service_ must come after them.
    Ref<Kest::Sdk::SdkSession> session_ = Start();
    Ref<Config::ApplicationLanguages> languages_ =
        New<Config::ApplicationLanguages>(System::MakeSettings(), QStringList{"en"});
    Ref<ILocalizationService> localization_ = New<LocalizationService>(
        New<LanguageService>(languages_),
        New<UserRegions>(
            session_,
            New<QuillonPlusAccountService>(session_->Orchestration, New<Config::LocationConfiguration>())
        ),
        New<PryxGlobalizationService>(session_->Orchestration),
        New<Config::LocalizationSettingsConfiguration>(),
        QStringList{"en"}
    );
    Ref<Core::Messenger> messenger_ = New<Core::Messenger>();
    Ref<ActionGrants> grants_ = New<ActionGrants>(session_->Orchestration);
    Ref<ProfileService> service_ = Make();
    List<Ref<Profile>> profiles_;
    QStringList changes_;
};
} // namespace

TEST_F(ProfileTest, OnlyTheRightPinLetsSomebodyElseWatch) {
    ASSERT_EQ(profiles_.size(), 3);
    EXPECT_FALSE(service_->ActiveProfile());
    EXPECT_TRUE(profiles_[1]->IsPinProtected);

    Enter("Pip");
    EXPECT_TRUE(service_->IsInKidsMode());
    // This is Noor. Her language is set before the wrong PIN is tried, so a refused entry that had
    // already switched something would show as "de" in the check after it.
    profiles_[1]->ApplicationLanguage = "de";
    EXPECT_ANY_THROW(Enter("Noor", "1111"));
    EXPECT_TRUE(service_->IsInKidsMode());
    EXPECT_EQ(languages_->Current(), "en");
    Enter("Noor", "2468");
    EXPECT_FALSE(service_->IsInKidsMode());
    EXPECT_EQ(languages_->Current(), "de");
    EXPECT_EQ(Active()->Name, "Noor");

    RunToEnd(service_->ClearActiveProfileAsync({}));
    EXPECT_FALSE(service_->ActiveProfile());
    // Three names for four attempts: the refused PIN raised no event.
    EXPECT_EQ(changes_.join(' '), "Pip Noor nobody");
}

TEST_F(ProfileTest, SettingsComeBackAsTheyWereStored) {
    const auto robin = Enter("Robin");
    robin->Name = "Rob";
    robin->ApplicationLanguage = "de";
    robin->PlaybackLanguage = "fr";
    robin->SubtitlesEnabled = true;
    robin->SubtitleAppearance->Size = "Large";
    robin->IsAutoplayEnabled = false;
    robin->IsKidProofExitEnabled = true;
    QString updated;
    service_->ProfileUpdated.Connect(robin.Get(), [&](ProfileChange& change) {
        updated = change.Profile->Name;
    });
    RunToEnd(service_->UpdateProfileAsync(robin, {}));
    EXPECT_EQ(updated, "Rob");
    EXPECT_EQ(languages_->Current(), "de");

    // A fresh service remembers nothing, so this profile comes from what was stored. Comparing the
    // two as JSON covers the fields without listing them.
    const auto read = RunToEnd(Make()->GetActiveProfileAsync({}));
    EXPECT_EQ(ToJson(*read).Write(), ToJson(*robin).Write());
    RunToEnd(service_->UpdateImaxPreferenceAsync(false, {}));
    EXPECT_FALSE(service_->PreferImaxVersion());
    EXPECT_EQ(Active()->PlaybackLanguage, "fr");
}

// One that is not would be read as its default, and the next change of any other would store that default for
// all devices.
TEST_F(ProfileTest, EverySettingIsAskedForAnsweredAndRead) {
    using namespace Kest::Sdk::Orchestration;
    const Request<Requests::NoInput, Models::Account> request{
        {.Name = "profile",
         .Result = "me.account",
         .WholeProfiles = true,
         .Text = "query { me { account { activeProfile { ...profile } } } }"}
    };
    Enter("Robin");
    const auto answer = RunToEnd(session_->Orchestration->SendAsync(request, nullptr, {}));
    const Json answered = answer->Data[u"me"][u"account"][u"activeProfile"];
    const Json read = ToJson(*FromJson<Models::Profile>(answered));
    // The same answer is read into the input for a new profile. A setting missing from that type
    // would be lost when a profile is created; the names in neverSent are the exceptions.
    const Json sent = ToJson(*FromJson<Models::CreateProfileFieldInput>(answered)); // with a new profile
    const QStringList neverSent{
        "attributes.isDefault",
        "attributes.parentalControls.isPinProtected",
        "attributes.parentalControls.liveAndUnratedContent.enabled"
    };
    const QString document = DocumentOf(request);
    const Json settings = ToJson(Profile());
    // A member's name is its dotted path. "attributes.parentalControls.isPinProtected" gives three
    // words to be found in the document, and the word boundaries keep "enabled" from matching
    // inside a longer name.
    for (const Json& setting : settings.Members()) {
        for (const QString& name : setting.Name.split(u'.')) // the last may be only "enabled"
            EXPECT_TRUE(document.contains(QRegularExpression("\\b" + name + "\\b")))
                << setting.Name.toStdString();
        EXPECT_FALSE(LocalService::At(answered, setting.Name).IsNull()) << setting.Name.toStdString();
        EXPECT_FALSE(LocalService::At(read, setting.Name).IsNull()) << setting.Name.toStdString();
        if (setting.Name.startsWith("attributes.") && !neverSent.contains(setting.Name))
            EXPECT_FALSE(LocalService::At(sent, setting.Name).IsNull()) << setting.Name.toStdString();
    }
}

TEST_F(ProfileTest, CachesAreToldOfAnotherAudienceBeforeAnybodyElseIsToldOfIt) {
    ASSERT_FALSE(service_->ActiveProfile());
    QStringList told;
    // The three listeners write into one list, which therefore shows the order in which they were
    // told.
    messenger_->Register<AudienceChanged>(service_.Get(), [&] { told += "audience"; });
    service_->ActiveProfileChanged.Connect(service_.Get(), [&] { told += "viewer"; });
    service_->ProfileUpdated.Connect(service_.Get(), [&] { told += "profile"; });
    const auto toldAfter = [&](const std::function<void(Profile&)>& change) {
        told.clear();
        RunToEnd(service_->ChangeActiveProfileAsync(change));
        return told.join(", ");
    };
    RunToEnd(Make()->SetActiveProfileAsync(profiles_[0], {}, {})); // in an earlier run
    // service_ has not met this profile yet and must find it first. That is no change of viewer,
    // so neither "audience" nor "viewer" appears.
    EXPECT_EQ(toldAfter([](Profile& viewer) { viewer.SubtitlesEnabled = true; }), "profile");
    EXPECT_EQ(toldAfter([](Profile& viewer) { viewer.ApplicationLanguage = "de"; }), "audience, profile");
    EXPECT_EQ(toldAfter([](Profile& viewer) { viewer.IsKidsModeEnabled = true; }), "audience, profile");
    told.clear();
    Enter("Robin");
    RunToEnd(service_->ClearActiveProfileAsync({}));
    EXPECT_EQ(told.join(", "), "audience, viewer, audience, viewer");

    // A copy, since an edit of the original would also alter the object that service_ was given.
    // The value is flipped, not set, so that it differs whatever the steps before have left.
    const auto elsewhere = New<Profile>(*Enter("Robin"));
    elsewhere->IsKidsModeEnabled = !elsewhere->IsKidsModeEnabled;
    RunToEnd(Make()->UpdateProfileAsync(elsewhere, {}));
    // The other service shares the messenger, so what its update told is cleared away before
    // service_ finds the change for itself.
    told.clear();
    Clock::Advance(5min);
    Active();
    EXPECT_EQ(told.join(", "), "audience, profile");
}

TEST_F(ProfileTest, AnEditCountsOnceTheServiceHasAcceptedIt) {
    const auto robin = Enter("Robin");
    robin->IsKidsModeEnabled = true;
    robin->IsBackgroundVideoEnabled = false;
    EXPECT_FALSE(service_->IsInKidsMode());
    // The fault is used up by one request. The first update is refused and must leave both
    // settings as they were; the second sends the same edit and gets through.
    AddFault(R"({"where": "*/updateUserProfile", "status": 400, "times": 1})");
    EXPECT_ANY_THROW(RunToEnd(service_->UpdateProfileAsync(robin, {})));
    EXPECT_FALSE(service_->IsInKidsMode());
    EXPECT_TRUE(service_->IsBackgroundVideoEnabled());
    RunToEnd(service_->UpdateProfileAsync(robin, {}));
    EXPECT_TRUE(service_->IsInKidsMode());
    EXPECT_FALSE(service_->IsBackgroundVideoEnabled());
}

TEST_F(ProfileTest, ChangesKeepEachOtherAndWhatWasSetElsewhere) {
    const auto elsewhere = New<Profile>(*Enter("Robin"));
    elsewhere->IsKidProofExitEnabled = true;
    RunToEnd(Make()->UpdateProfileAsync(elsewhere, {}));
    // Both changes are started before either is awaited, and service_ has not yet seen the edit
    // made elsewhere. Sending a whole remembered profile would lose one of the three settings.
    RunToEnd(WhenAll(
        {service_->ChangeActiveProfileAsync([](Profile& profile) { profile.PlaybackLanguage = "fr"; }),
         service_->ChangeActiveProfileAsync([](Profile& profile) { profile.SubtitlesEnabled = true; })}
    ));
    const auto stored = RunToEnd(Make()->GetActiveProfileAsync({}));
    EXPECT_TRUE(stored->IsKidProofExitEnabled);
    EXPECT_EQ(stored->PlaybackLanguage, "fr");
    EXPECT_TRUE(stored->SubtitlesEnabled);
}

TEST_F(ProfileTest, AChangeIsNotMadeToWhoeverWatchesNext) {
    Enter("Robin");
    const auto change =
        service_->ChangeActiveProfileAsync([](Profile& profile) { profile.PlaybackLanguage = "fr"; });
    // The change is asked for while Robin watches and awaited after Noor has come in. It must end
    // without an exception and leave Noor's language alone; what becomes of it for Robin is not
    // checked here.
    Enter("Noor", "2468");
    RunToEnd(change);
    EXPECT_NE(RunToEnd(Make()->GetActiveProfileAsync({}))->PlaybackLanguage, "fr");
}

TEST_F(ProfileTest, AProofOfOnesOwnCountsAsMuchAsAKeptOne) {
    const auto robin = Enter("Robin");
    RunToEnd(service_->UpdateProfilePinAsync(robin->Id, Email, Password, "1234", {}));
    EXPECT_TRUE(Active()->IsPinProtected);
    EXPECT_ANY_THROW(RunToEnd(service_->UpdateProfilePinAsync(robin->Id, Email, "wrong", "4321", {})));
    // Shows that the refused call changed nothing: had 4321 been stored, this would succeed.
    EXPECT_ANY_THROW(Enter("Robin", "4321"));

    using enum AuthenticateReason;
    const List reasons{
        CreateProfile, UpdateProfilePin, UpdateProfileMaturityRating, EnableProfileAge21Verified
    };
    const QString grant = RunToEnd(grants_->AuthenticateForActionGrantAsync(Email, Password, reasons, {}));
    // With the kept grants gone, the calls below have to succeed on the grant that is handed to
    // them.
    grants_->Clear();
    RunToEnd(service_->UpdateProfilePinWithActionGrantAsync(robin->Id, grant, "4321", {}));
    Enter("Robin", "4321");
    RunToEnd(service_->UpdateProfileMaturityRatingWithActionGrantAsync(robin, grant, "MPAAAndTVPG", "PG", {})
    );
    EXPECT_EQ(service_->MaturityRating()->ContentMaturityRating, "PG");
    EXPECT_TRUE(RunToEnd(service_->EnableProfileAge21VerifiedWithActionGrantAsync(grant, {})));
    const auto profile = NewProfile(*localization_);
    profile->Name = "Ada";
    EXPECT_EQ(RunToEnd(service_->CreateProfileAsync(profile, grant, {}))->Name, "Ada");
    EXPECT_ANY_THROW(RunToEnd(service_->CreateProfileAsync(profile, "forged", {})));
}

TEST_F(ProfileTest, TheActiveProfileIsAskedForOnlyWhenItMayHaveChanged) {
    const auto robin = Enter("Robin");
    const auto isAskedFor = [this] {
        const auto before = outside_->Requests.size();
        Active();
        return outside_->Requests.size() > before;
    };
    EXPECT_FALSE(isAskedFor());
    Clock::Advance(5min);
    // After five minutes the remembered profile is asked for again. The answer then counts afresh,
    // so the next question sends nothing.
    EXPECT_TRUE(isAskedFor());
    EXPECT_FALSE(isAskedFor());

    EXPECT_TRUE(
        Testing::Throws<ActionGrantRejectedException>(service_->UpdateProfilePinAsync(robin->Id, "1234", {}))
    );
    EXPECT_FALSE(isAskedFor());
    const List reasons{AuthenticateReason::UpdateProfilePin, AuthenticateReason::UpdateProfileMaturityRating};
    RunToEnd(grants_->AuthenticateForActionGrantAsync(Email, Password, reasons, {}));
    RunToEnd(service_->UpdateProfilePinAsync(robin->Id, "1234", {}));
    EXPECT_TRUE(service_->ActiveProfile()->IsPinProtected); // at once: the line may be gone
    // The remembered profile already shows the PIN, but a successful change also makes the next
    // question go to the service. The rejected one above did not.
    EXPECT_TRUE(isAskedFor());

    EXPECT_TRUE(service_->MaturityRating()->IsMaxContentMaturityRating);
    RunToEnd(service_->UpdateProfileMaturityRatingAsync(robin, "MPAAAndTVPG", "PG", {}));
    EXPECT_FALSE(service_->MaturityRating()->IsMaxContentMaturityRating);
    EXPECT_TRUE(isAskedFor());
    EXPECT_EQ(service_->MaturityRating()->ContentMaturityRating, "PG");
}

TEST_F(ProfileTest, ChildrenCannotAddAProfileWhereThatIsProtected) {
    using namespace Kest::Sdk::Orchestration;
    Enter("Pip");
    const auto protection = New<Models::UpdateProtectProfileCreationInput>();
    protection->Email = Email;
    protection->Password = Password;
    protection->IsProfileCreationProtected = true;
    RunToEnd(session_->Orchestration->QueryAsync(Requests::UpdateProtectProfileCreationRequest, protection));

    const auto profile = NewProfile(*localization_);
    profile->Name = "Ada";
    profile->IsBackgroundVideoEnabled = false;
    // No grant is given and none is kept, so the creation is refused, and the count of three shows
    // that nothing was stored.
    EXPECT_TRUE(Testing::Throws<ActionGrantRejectedException>(service_->CreateProfileAsync(profile, {})));
    EXPECT_EQ(RunToEnd(service_->GetProfilesAsync({})).size(), 3);

    RunToEnd(
        grants_->AuthenticateForActionGrantAsync(Email, Password, {AuthenticateReason::CreateProfile}, {})
    );
    // Again no grant is handed over; this time the one kept a moment ago is used.
    const auto created = RunToEnd(service_->CreateProfileAsync(profile, {}));
    EXPECT_EQ(created->Name, "Ada");
    EXPECT_TRUE(created->IsAutoplayEnabled);
    EXPECT_FALSE(created->IsBackgroundVideoEnabled);
    EXPECT_EQ(RunToEnd(service_->DeleteProfileAsync(created, {})).size(), 3);
}

TEST_F(ProfileTest, AProfileThatIsGoneIsToldApartFromATroubledNetwork) {
    AddFault(R"({"where": "orchestration/*", "status": 404, "code": "account.profile.not.found", "times": 1})"
    );
    EXPECT_TRUE(Testing::Throws<ActiveProfileNotFoundException>(service_->GetActiveProfileAsync({})));
    RunToEnd(Make()->DeleteProfileAsync(Enter("Pip"), {})); // on another device
    // Without this step the remembered Pip would still be the answer and the deletion would go
    // unnoticed.
    Clock::Advance(5min);
    EXPECT_TRUE(Testing::Throws<ActiveProfileNotFoundException>(service_->GetActiveProfileAsync({})));
    // The limits of a child's profile stay in force although the profile is gone; otherwise
    // deleting it would lift them.
    EXPECT_TRUE(service_->IsInKidsMode());
    // From here on requests fail in the network. The question before brought no profile, so this
    // one is sent without advancing the clock again.
    outside_->StepsLeft = -1;
    EXPECT_TRUE(Testing::Throws<Kest::Sdk::NetworkConnectionException>(service_->GetActiveProfileAsync({})));
}

TEST(ActionGrantsTest, AGrantCountsForAllReasonsTogetherOrNot) {
    // Throws when it is asked, which shows that Set and Get work from memory.
    struct Nobody : Object, Kest::Sdk::Orchestration::IQueries {
        Task<Ref<Kest::Sdk::Orchestration::GraphQl::GraphQlResponse>> SendAsync(
            Kest::Sdk::Orchestration::RequestRow, Ref<Record>, CancellationToken
        ) override {
            throw InvalidOperation("Nobody is asked.");
        }
    };
    using enum AuthenticateReason;
    ActionGrants grants(New<Nobody>());
    grants.Set("a", {CreateProfile, UpdateProfilePin});
    grants.Set("b", {DeleteProfilePin});
    grants.Set("", {CreateProfile});
    EXPECT_EQ(grants.Get({CreateProfile, UpdateProfilePin}), "a");
    // Both reasons are covered, but by two different grants, "a" and "b". One grant has to cover
    // the whole list, so the answer is null. A single uncovered reason, like LogoutAllDevices
    // next, has the same effect.
    EXPECT_TRUE(grants.Get({CreateProfile, DeleteProfilePin}).isNull());
    EXPECT_TRUE(grants.Get({CreateProfile, LogoutAllDevices}).isNull());
    EXPECT_TRUE(grants.Get({}).isNull());
}

TEST_F(ProfileTest, TheRestSideKnowsTheSameProfiles) {
    // ProfileProvider works through UserProfileApi, while profiles_ was read through
    // ProfileService. The profile made here has to come back with its settings and be deleted
    // again before the two lists are compared.
    const ProfileProvider provider(session_->UserProfileApi);
    const auto made = NewProfile(*localization_);
    made->Name = "Jo";
    made->IsAutoplayEnabled = false;
    const auto created = RunToEnd(provider.CreateProfileAsync(*made, {}));
    RunToEnd(provider.SetActiveProfileAsync(*created, {}, {}));
    const auto active = RunToEnd(provider.GetActiveProfileAsync({}));
    EXPECT_EQ(active->Name, "Jo");
    EXPECT_FALSE(active->IsAutoplayEnabled);
    EXPECT_TRUE(active->IsBackgroundVideoEnabled);
    RunToEnd(provider.DeleteProfileAsync(*created, {}));

    const auto all = RunToEnd(provider.GetProfilesAsync({}));
    // ASSERT, because the loop indexes both lists by the size of one. It compares by position, so
    // both sides must give the profiles in the same order.
    ASSERT_EQ(all.size(), profiles_.size());
    for (std::size_t i = 0; i < all.size(); ++i) {
        EXPECT_EQ(all[i]->IsKidsModeEnabled, profiles_[i]->IsKidsModeEnabled);
        EXPECT_EQ(all[i]->AvatarId, profiles_[i]->AvatarId);
        EXPECT_EQ(all[i]->PreferImaxEnhancedVersion, profiles_[i]->PreferImaxEnhancedVersion);
    }
}
