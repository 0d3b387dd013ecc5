#include "../OrchestrationApi.h"
#include "../Requests.h"
#include "Kest/Sdk/Identity/KestIdentityApi.h"
#include "Kest/Sdk/tests/TestAccess.h"
#include "LocalService/Server.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Orchestration;
using namespace Kest::Sdk::Orchestration::Requests;

namespace {
// Uses each token that the service hands out.
struct KeptAccess : Object, IGrantedAccess {
    explicit KeptAccess(Ref<TestAccess> tokens) : Tokens(std::move(tokens)) {}

    QString RefreshToken() const override { return Tokens->Token.As<AccessContext>()->RefreshToken; }

    Task<> SetActiveTokenAsync(Ref<AccessContext> context, bool, Ref<Models::Session>) override {
        Tokens->Token = context;
        co_return;
    }

    Task<> SetDeviceGrantAsync(Ref<Grant>) override { co_return; }

    Ref<TestAccess> Tokens;
};

struct WholeLog : Object, ILogSink {
    void Log(const Ref<LogEvent>& event) override {
        Text += event->Message.toUtf8() + event->ExtraData.Write() + '\n';
    }

    QByteArray Text;
};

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
    std::function<Task<Json>(Ref<OrchestrationApi> api, Json input)> Send;
    const char* Name;
    QString Input;
    QString Place;
    QString Expected;
};

template <class Input, class Answer>
Step Call(const Request<Input, Answer>& request, QString input, QString place, QString expected) {
    auto send = [&request](Ref<OrchestrationApi> api, Json json) -> Task<Json> {
        Ref<Input> filled;
        if constexpr (!std::is_same_v<Input, NoInput>)
            filled = json.IsNull() ? nullptr : FromJson<Input>(json);
        co_return Shown(co_await api->QueryAsync(request, filled));
    };
    return {
        [send](Ref<OrchestrationApi> api, Json json) { return Async(send, api, json); },
        request.Name,
        std::move(input),
        std::move(place),
        std::move(expected)
    };
}

class LocalServiceTest : public testing::Test {
protected:
    LocalServiceTest() { logger_->AddSink(log_); }

    Ref<ServiceCaller> CallerOf(const QString& area) const {
        const auto configuration = New<ClientConfiguration>();
        const Json endpoints = service_->Routes.Endpoints(area, service_->Origin());
        for (const Json& endpoint : endpoints.Members())
            configuration->Endpoints[endpoint.Name] = FromJson<ServiceEndpoint>(endpoint);
        return New<ServiceCaller>(configuration, New<HttpStack>(System::MakeHttpClient()), tokens_, logger_);
    }

    void TearDown() override {
        EXPECT_FALSE(log_->Text.isEmpty());
        const QString refreshToken = tokens_->Token.As<AccessContext>()->RefreshToken;
        for (const QString& secret :
             {QString("harbour"), QString("2468"), tokens_->Token->Token, refreshToken})
            EXPECT_FALSE(log_->Text.contains(secret.toUtf8())) << secret.toStdString();
    }

    void RegisterDevice() {
        const auto device = FromJson<Models::RegisterDeviceInput>(Json::Parse(R"({
        "deviceFamily": "browser", "applicationRuntime": "desktop", "deviceProfile": "linux", "deviceLanguage": "en",
        "attributes": {"operatingSystem": "Linux", "operatingSystemVersion": "6", "osDeviceIds": []}
    })"));
        RunToEnd(manager_->RegisterDeviceAsync(device, "key", {}));
    }

    void LogIn() {
        RegisterDevice();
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
        const auto sent = RunToEnd(Settle(step.Send(api_, Json::Parse(Filled(step.Input).toUtf8()))));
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

    Ref<LocalService::Server> service_ = New<LocalService::Server>();
    Ref<TestAccess> tokens_ = New<TestAccess>();
    Ref<Logger> logger_ = New<Logger>(LogLevel::Trace);
    Ref<WholeLog> log_ = New<WholeLog>();
    Ref<ServiceCaller> caller_ = CallerOf("orchestration");
    Ref<OrchestrationManager> manager_ = New<OrchestrationManager>(caller_, New<KeptAccess>(tokens_));
    Ref<OrchestrationApi> api_ = New<OrchestrationApi>(manager_, caller_);
    Dict<QString> kept_{
        {"email", "robin@quillon.example"},
        {"proof", R"("email":"robin@quillon.example","password":"lantern-harbour-7")"}
    };
};
} // namespace

// clang-format off
TEST_F(LocalServiceTest, ServesADeviceWithoutUser) {
    RegisterDevice();
    RunAll({
        Call(ActiveSessionRequest, "null", "device.platform", R"("linux")"),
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
    RegisterDevice();
    RunAll({
        Call(RequestLicensePlateRequest, "null", "licensePlate", "<plate>"),
        Call(RequestOtpRequest, R"({"email":"<email>","reason":"Login"})", "accepted", "true"),
        Call(AuthenticateForActionGrantRequest, "{<proof>}", "actionGrant", "<grant>"),
        Call(LoginWithActionGrantRequest, R"({"actionGrant":"<grant>"})", "account.id", "<account>"),
        Call(LoginRequest, "{<proof>}", "account.id", R"("<account>")"),
        Call(MeRequest, R"({"purchaseContext":"PlanSwitch"})", "account.id", R"("<account>")"),

        Call(ExchangeLicensePlateForOffDeviceGrantRequest, R"({"licensePlate":"<plate>"})", "offDeviceGrant", "<other>"),
        Call(RequestConnectedDeviceDetailsRequest, R"({"offDeviceGrant":"<other>"})", "deviceProfile", R"("linux")"),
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
    RegisterDevice(); // its tokens have ended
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
        Call(RequestPreAuthRequest, "{}", "accepted", "true"),
        Call(RequestAgeVerificationRequest, "{}", "accepted", "true"),
        Call(RedeemAgeVerificationRequest, "{}", "accepted", "true"),
        Call(ResendAgeVerificationPasscodeRequest, "null", "accepted", "true"),
    });
}
// clang-format on

TEST_F(LocalServiceTest, KeepsIdentities) {
    using namespace Kest::Sdk::Identity::Kest;
    RegisterDevice();
    const auto manager = New<KestIdentityManager>(New<KestIdentityManagerConfiguration>());
    const auto api = New<KestIdentityApi>(CallerOf("kestIdentity"), manager, NextTurn);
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
