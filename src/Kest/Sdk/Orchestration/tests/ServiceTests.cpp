#include "Kest/Sdk/tests/LocalSession.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Orchestration;
using namespace Kest::Sdk::Orchestration::Requests;

namespace {
template <class T>
Json Shown(const Ref<T>& record) {
    return record ? ToJson(*record) : Json();
}

Json Shown(const QString& text) {
    return text;
}

Json Shown(std::optional<bool> flag) {
    return flag ? Json(*flag) : Json();
}

// One operation: what goes in, and what the answer must hold at a place. A name in angle brackets keeps that
// for the inputs of later steps.
struct Step {
    std::function<Task<Json>(Ref<IOrchestrationApi> api, Json input)> Send;
    const char* Name;
    QString Input;
    QString Place;
    QString Expected;
};

template <class Input, class Answer>
Step Call(const Request<Input, Answer>& request, QString input, QString place, QString expected) {
    auto send = [&request](Ref<IOrchestrationApi> api, Json json) -> Task<Json> {
        Ref<Input> filled;
        if constexpr (!std::is_same_v<Input, NoInput>)
            filled = json.IsNull() ? nullptr : FromJson<Input>(json);
        co_return Shown(co_await api->QueryAsync(request, filled));
    };
    return {
        [send](Ref<IOrchestrationApi> api, Json json) { return Async(send, api, json); },
        request.Name,
        std::move(input),
        std::move(place),
        std::move(expected)
    };
}

class LocalServiceTest : public LocalSessionTest {
protected:
    void LogIn() {
        RunAll({
            Call(LoginRequest, "{<proof>}", "account.profiles.1.id", "<second>"),
            Call(MeRequest, "null", "account.profiles.0.id", "<first>"),
            Call(SwitchProfileRequest, R"({"profileId":"<first>"})", "account.id", "<account>"),
            Call(AuthenticateForActionGrantRequest, "{<proof>}", "actionGrant", "<grant>"),
        });
        kept_["grant"] = R"("actionGrant":")" + kept_["grant"] + '"';
    }

    void RunAll(const std::vector<Step>& steps) {
        for (const Step& step : steps)
            Run(step);
    }

    void Run(const Step& step) {
        SCOPED_TRACE(step.Name);
        const auto sent =
            RunToEnd(Settle(step.Send(session_->Orchestration, Json::Parse(Filled(step.Input).toUtf8()))));
        ASSERT_FALSE(sent.Failure) << Explain(sent.Failure);
        Json found = RunToEnd(sent.Work);
        for (const QString& part : step.Place.split(u'.', Qt::SkipEmptyParts)) {
            bool isIndex = false;
            const std::size_t index = part.toUInt(&isIndex);
            found = Json(isIndex && index < found.Members().size() ? found.Members()[index] : found[part]);
        }
        if (step.Expected.startsWith(u'<')) {
            ASSERT_FALSE(found.ToText().isEmpty()) << step.Place.toStdString();
            kept_[step.Expected.mid(1).chopped(1)] = found.ToText();
        } else {
            EXPECT_EQ(QString::fromUtf8(found.Write()), Filled(step.Expected));
        }
    }

    QString Filled(QString text) const {
        for (const auto& [name, value] : kept_)
            text.replace("<" + name + ">", value);
        return text;
    }

    static std::string Explain(const Caught& failure) {
        const auto* refused = failure->Inner.As<Services::GraphQlServiceException>();
        return (failure.Text() + " " + (refused ? refused->GetDominantError() : QString())).toStdString();
    }

    Ref<SdkSession> session_ = Start();
    Dict<QString> kept_{
        {"email", "robin@quillon.example"},
        {"proof", R"("email":"robin@quillon.example","password":"lantern-harbour-7")"}
    };
};
} // namespace

// clang-format off
TEST_F(LocalServiceTest, ServesADeviceWithoutUser) {
    RunAll({
        Call(ActiveSessionRequest, "null", "device.platform", R"("desktop")"),
        Call(AnonymousRequest, R"({"language":"en"})", "activeSession.isSubscriber", "false"),
        Call(DocumentsRequest, R"({"language":"en"})", "legal.0.disclosureCode", "<document>"),
        Call(GlobalizationRequest, R"({"preferredLanguages":["en"]})", "uiLanguage", "<language>"),
        Call(UpdateDeviceOperatingSystemRequest, R"({"operatingSystemVersion":"7"})", "accepted", "true"),
        Call(CheckRequest, R"({"email":"<email>"})", "operations", R"(["Login","OTP"])"),
        Call(RegisterRequest, R"({"email":"new@quillon.example","password":"harbour-9","attributes":{},"profileName":"A"})",
            "account.profiles.0.name", R"("A")"),
    });
}

TEST_F(LocalServiceTest, SignsInAndOut) {
    RunAll({
        Call(RequestLicensePlateRequest, "null", "licensePlate", "<plate>"),
        Call(RequestOtpRequest, R"({"email":"<email>","reason":"Login"})", "accepted", "true"),
        Call(AuthenticateForActionGrantRequest, "{<proof>}", "actionGrant", "<grant>"),
        Call(LoginWithActionGrantRequest, R"({"actionGrant":"<grant>"})", "account.id", "<account>"),
        Call(LoginRequest, "{<proof>}", "account.id", R"("<account>")"),
        Call(MeRequest, R"({"purchaseContext":"PlanSwitch"})", "account.id", R"("<account>")"),

        Call(ExchangeLicensePlateForOffDeviceGrantRequest, R"({"licensePlate":"<plate>"})", "offDeviceGrant", "<other>"),
        Call(RequestConnectedDeviceDetailsRequest, R"({"offDeviceGrant":"<other>"})", "deviceProfile", R"("desktop")"),
        Call(RedeemOffDeviceGrantRequest, R"({"offDeviceGrant":"<other>"})", "accepted", "true"),

        Call(UpdatePasswordRequest, R"({"email":"<email>","oldPassword":"lantern-harbour-7","newPassword":"harbour-8"})",
            "account.id", R"("<account>")"),
        Call(UpdatePasswordWithActionGrantRequest, R"({"actionGrant":"<grant>","newPassword":"lantern-harbour-7"})",
            "account.id", R"("<account>")"),
        Call(UpdateEmailRequest, R"({"oldEmail":"<email>","newEmail":"n@quillon.example","password":"lantern-harbour-7"})",
            "accepted", "true"),
        Call(UpdateEmailWithActionGrantRequest, R"({"actionGrant":"<grant>","newEmail":"<email>"})", "accepted", "true"),
        Call(LogoutAllDevicesWithActionGrantRequest, R"({"actionGrant":"<grant>"})", "accepted", "true"),
    });
    RunToEnd(session_->ResetAsync()); // its tokens have ended
    RunAll({Call(LoginRequest, "{<proof>}", "account.id", R"("<account>")"),
        Call(LogoutAllDevicesRequest, "{<proof>}", "accepted", "true")});
}

TEST_F(LocalServiceTest, ChangesProfiles) {
    LogIn();
    RunAll({
        Call(SwitchProfileRequest, R"({"profileId":"<second>","entryPin":"2468"})", "account.activeProfile.id", R"("<second>")"),
        Call(SwitchProfileRequest, R"({"profileId":"<first>"})", "activeSession.profile.id", R"("<first>")"),
        Call(CreateProfileRequest, R"({"createProfile":{"attributes":{},"profileName":"New"}})", "profile.id", "<new>"),
        Call(UpdateProfileNameRequest, R"({"profileId":"<new>","profileName":"Newer"})", "accepted", "true"),
        Call(UpdateProfileAvatarRequest, R"({"profileId":"<new>","avatarId":"avatar-05"})", "accepted", "true"),
        Call(UpdateProfileAppLanguageRequest, R"({"profileId":"<new>","appLanguage":"de"})", "accepted", "true"),
        Call(UpdateProfileLanguagePreferencesRequest, R"({"playbackLanguage":"de"})", "profile.id", R"("<first>")"),
        Call(UpdateProfileAutoplayRequest, R"({"profileId":"<new>","autoplay":false})", "profile.name", R"("Newer")"),
        Call(UpdateProfileBackgroundVideoRequest, R"({"profileId":"<new>"})", "accepted", "true"),
        Call(UpdateProfileRemasteredAspectRatioRequest, R"({"remasteredAspectRatio":true})", "accepted", "true"),
        Call(UpdateProfileImaxEnhancedVersionRequest, R"({"imaxEnhancedVersion":true})", "accepted", "true"),
        Call(EnableProfileTandroRequest, R"({"profileId":"<new>",<proof>})", "profile.id", R"("<new>")"),
        Call(EnableProfileTandroWithActionGrantRequest, R"({"profileId":"<new>",<grant>})", "profile.id", R"("<new>")"),
        Call(DisableProfileTandroRequest, R"({"profileId":"<new>"})", "profile.id", R"("<new>")"),
        Call(DeleteProfileRequest, R"({"profileId":"<new>"})", "account.profiles.3", "null"),
    });
}

TEST_F(LocalServiceTest, ProtectsProfiles) {
    LogIn();
    RunAll({
        Call(CreateProfilePinRequest, R"({"newPin":"1357"})", "accepted", "true"),
        Call(RetrieveProfilePinRequest, R"({"profileId":"<first>",<proof>})", "", R"("1357")"),
        Call(UpdateProfilePinRequest, R"({"profileId":"<second>",<proof>,"newPin":"1111"})", "accepted", "true"),
        Call(UpdateProfilePinWithActionGrantRequest, R"({"profileId":"<second>",<grant>,"newPin":"2222"})", "accepted", "true"),
        Call(RetrieveProfilePinWithActionGrantRequest, R"({"profileId":"<second>",<grant>})", "", R"("2222")"),
        Call(DeleteProfilePinRequest, R"({"profileId":"<second>",<proof>})", "accepted", "true"),
        Call(DeleteProfilePinWithActionGrantRequest, R"({"profileId":"<first>",<grant>})", "accepted", "true"),

        Call(UpdateProfileMaturityRatingRequest,
            R"({"profileId":"<first>",<proof>,"ratingSystem":"s","contentMaturityRating":"TV-14"})", "accepted", "true"),
        Call(GetMaturityRatingRequest, "null", "contentMaturityRating", R"("TV-14")"),
        Call(UpdateProfileMaturityRatingWithActionGrantRequest,
            R"({"profileId":"<first>",<grant>,"contentMaturityRating":"TV-MA"})", "accepted", "true"),
        Call(EnableProfileAge21VerifiedWithActionGrantRequest, "{<grant>}", "accepted", "true"),

        Call(EnableProfileKidsModeRequest, R"({"profileId":"<second>"})", "profile.attributes.kidsModeEnabled", "true"),
        Call(DisableProfileKidsModeRequest, R"({"profileId":"<second>",<proof>})", "profile.attributes.kidsModeEnabled", "false"),
        Call(DisableProfileKidsModeWithActionGrantRequest, R"({"profileId":"<second>",<grant>})", "accepted", "true"),
        Call(UpdateProfileKidProofExitRequest, R"({"profileId":"<second>",<proof>,"kidProofExitEnabled":true})",
            "profile.attributes.parentalControls.kidProofExitEnabled", "true"),
        Call(UpdateProfileKidProofExitWithActionGrantRequest, R"({"profileId":"<second>",<grant>})", "accepted", "true"),
        Call(EnableProfileLiveAndUnratedContentWithActionGrantRequest, R"({"profileId":"<second>",<grant>})",
            "profile.id", R"("<second>")"),
        Call(DisableProfileLiveAndUnratedContentRequest, R"({"profileId":"<second>"})", "profile.id", R"("<second>")"),

        Call(UpdateProtectProfileCreationRequest, R"({<proof>,"isProfileCreationProtected":true})", "accepted", "true"),
        Call(CheckIsProfileCreationProtectedRequest, "null", "", "true"),
        Call(CreateProfileWithActionGrantRequest, R"({<grant>,"createProfile":{"attributes":{},"profileName":"N"}})", "profile.name", R"("N")"),
        Call(UpdateProtectProfileCreationWithActionGrantRequest, "{<grant>}", "accepted", "true"),
        Call(CheckIsProfileCreationProtectedRequest, "null", "", "false"),
    });
}

TEST_F(LocalServiceTest, TakesNoteOfTheRest) {
    LogIn();
    RunAll({
        Call(OnboardAccountToLumraRequest, "null", "accepted", "true"),
        Call(OnboardProfileToLumraRequest, "null", "accepted", "true"),
        Call(OnboardMarketingPreferencesRequest, "null", "accepted", "true"),
        Call(CreateMarketingPreferencesRequest, R"({"marketingPreferences":["LumraPlus"]})", "accepted", "true"),
        Call(UpdateMarketingPreferencesRequest, "{<proof>}", "accepted", "true"),
        Call(UpdateMarketingPreferencesWithActionGrantRequest, "{<grant>}", "accepted", "true"),
        Call(UpdateTaxIdRequest, R"({"taxId":"7"})", "accepted", "true"),
        Call(DeleteTaxIdRequest, "null", "accepted", "true"),
        Call(RequestPreAuthRequest, R"({"email":"<email>"})", "accepted", "true"),
        Call(RequestAgeVerificationRequest, "{}", "accepted", "true"),
        Call(RedeemAgeVerificationRequest, "{}", "accepted", "true"),
        Call(ResendAgeVerificationPasscodeRequest, "null", "accepted", "true"),
    });
}
// clang-format on

TEST_F(LocalServiceTest, KeepsIdentities) {
    using namespace Kest::Sdk::Identity::Kest;
    const auto api = session_->KestIdentity;
    const QString email = "identity@quillon.example";
    RunToEnd(api->CreateIdentityAsync(email, "old-harbour-1", {{"korid", "k"}}));
    EXPECT_EQ(RunToEnd(api->GetIdentityAsync())->Email, email);
    EXPECT_FALSE(api->RequiresAuthentication());
    RunToEnd(api->UpdatePasswordAsync("old-harbour-1", "new-harbour-2"));
    RunToEnd(api->AuthenticateAsync(email, "new-harbour-2"));

    RunToEnd(api->RequestOneTimePasscodeAsync(email, OneTimePasscodeRequestReason::ForgotPassword));
    RunToEnd(api->AuthenticateWithPasscodeAsync(email, service_->Passcodes.At(email)));
    RunToEnd(api->RequestPasswordResetAsync(email));
    RunToEnd(api->ResetPasswordAsync("newer-harbour-3", service_->Passcodes.At(email)));
    RunToEnd(api->AuthenticateAsync(email, "newer-harbour-3"));
    RunToEnd(api->UpdateEmailAsync("newer-harbour-3", "moved@quillon.example"));
    RunToEnd(api->UpdateIdentityAsync(RunToEnd(api->GetIdentityAsync())));
    RunToEnd(api->LogoutAllDevicesAsync());
}
