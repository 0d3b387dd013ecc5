#include "Outcome.h"
#include "Platform/System/Machine.h"

using namespace Pryx;
using namespace Pryx::Corvent;

namespace {
struct Canned : System::HttpResponse {
    Canned(int status, QByteArray body) : Content(std::move(body)) { Status = status; }
    Task<QByteArray> Body(CancellationToken) override { co_return Content; }

    QByteArray Content;
};

// Holds each request until the test answers it.
struct Wire : Object, System::IHttpClient {
    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until
    ) override {
        Requests.push_back(request);
        if (!Prepared.empty())
            co_return Prepared.takeFirst();
        co_return co_await Wait(Open.emplace_back().Task(), cancellation);
    }

    Ref<Canned> Answer(int status, QByteArray body) {
        return Prepared.emplace_back(New<Canned>(status, body));
    }

    std::vector<System::HttpRequest> Requests;
    QList<Ref<Canned>> Prepared;
    std::vector<Completion<Ref<System::HttpResponse>>> Open;
};

constexpr char LoggedIn[] = R"({"data": {"token": {"access_token": "a", "ttl": 60, "refresh_token": "r",
    "refresh_ttl": 600, "raze": "{1/2?}", "id_token": "i"}}})";
constexpr char Limited[] = R"({"data": {"etag": "e"}, "error": {"errors": [{"code": "RATE_LIMITED"}]}})";

class OddAnswers : public testing::Test {
protected:
    static Ref<Config::CorventConfiguration> At(const QString& baseUrl) {
        const auto configuration = New<Config::CorventConfiguration>();
        configuration->ClientId = "C";
        configuration->BaseUrls["baseUrl"] = baseUrl;
        return configuration;
    }

    QString Sent(const char* header = nullptr) const {
        const System::HttpRequest& last = wire_->Requests.back();
        return header ? last.Headers.Value(header) : last.Method + ' ' + last.Url.toEncoded();
    }

    Testing::FrozenClock clock_;
    System::Machine machine_ = System::MakeMachine();
    Ref<Wire> wire_ = New<Wire>();
    Ref<Config::CorventConfiguration> configuration_ = At("https://id.example");
    Ref<ICorventSignIn> corvent_ = New<CorventService>(CorventService::Needs{
        New<CorventClient>(configuration_, wire_), configuration_, machine_.Secrets, machine_.Settings
    });
    CorventPairingData pairing_{"CODE", "t", 7, "https://poll.example"};
};
} // namespace

TEST_F(OddAnswers, NothingTravelsWithoutTls) {
    for (const char* baseUrl : {"http://id.example", "HTTPS://id.example"})
        EXPECT_THROW(New<CorventClient>(At(baseUrl), wire_), ArgumentFailure);
    pairing_.VeliskHost = "http://poll.example";
    EXPECT_TRUE(Testing::Throws<ArgumentFailure>(corvent_->WaitForAuthenticationAsync(pairing_)));
    EXPECT_TRUE(wire_->Requests.empty());
}

TEST_F(OddAnswers, AddressesAndKeys) {
    corvent_->SetLanguagePreference("fr-FR");
    corvent_->SetCountryCode("FR");
    wire_->Answer(502, "<html>")->Headers.Add("API-Key", "k1");
    EXPECT_EQ(OutcomeOf(corvent_->GetConfigurationSiteAsync()), "ContentException: Error parsing content.");
    EXPECT_EQ(Sent(), "GET https://id.example/C/configuration/site?langPref=fr-FR&countryCode=FR");

    wire_->Answer(200, LoggedIn);
    RunToEnd(corvent_->LoginAsync("a@b.example", "word"));
    EXPECT_EQ(Sent("Authorization"), "APIKEY k1") << "also an answer that fails brings a key";

    wire_->Answer(200, "");
    RunToEnd(corvent_->CheckAuthorizationAsync());
    EXPECT_EQ(Sent(), "GET https://id.example/C/guest/check-authorization/%7B1%2F2%3F%7D?langPref=fr-FR");
    EXPECT_EQ(Sent("Authorization"), "Bearer a");

    wire_->Answer(200, R"({"data": {"text": ""}})");
    RunToEnd(corvent_->GetDisclosureDocumentTextAsync("../guest#x"));
    EXPECT_EQ(Sent(), "GET https://id.example/C/document/..%2Fguest%23x");
    EXPECT_EQ(Sent("Authorization"), "");
    EXPECT_TRUE(Testing::Throws<ArgumentFailure>(corvent_->GetDisclosureDocumentTextAsync("..")));
    EXPECT_EQ(
        OutcomeOf(corvent_->LoginAsync("a@b.example", {})), "ArgumentFailure: Password cannot be null."
    );
}

TEST_F(OddAnswers, AnErrorInASuccessMeansThatNothingWasChanged) {
    const auto redeemed = FromJson<RedeemedOtpData>(
        Json::Parse(R"({"recoveryToken": {"access_token": "a"}, "accountRecoveryProfiles": [{"raze": "1"}]})")
    );
    const struct {
        std::vector<const char*> Answers;
        std::function<AnyTask()> Call;
    } cases[] = {
        {{LoggedIn, Limited}, [&] { return corvent_->ChangeGuestPasswordAsync("a", "b", "c"); }},
        {{LoggedIn, Limited, Limited}, [&] { return corvent_->ChangeGuestEmailAsync("a", "b", "c"); }},
        {{Limited}, [&] { return corvent_->ChangePasswordAndLoginAsync(redeemed, "a", "b"); }},
        {{Limited}, [&] { return corvent_->VerifyOneTimePasscodeAsync("a", "b"); }},
        {{Limited}, [&] { return corvent_->SendOneTimePasscodeEmailAsync("a"); }},
        {{Limited}, [&] { return corvent_->CheckAuthorizationAsync(); }},
        {{Limited}, [&] { return corvent_->UpdateGuestAsync({}, {"a"}); }},
        {{"{}", Limited}, [&] { return corvent_->UpdateMarketingAsync("a", {}, {}); }},
    };
    for (const auto& each : cases) {
        for (const char* answer : each.Answers)
            wire_->Answer(200, answer);
        EXPECT_EQ(OutcomeOf(each.Call()), "RATE_LIMITED") << &each - cases;
        EXPECT_TRUE(wire_->Prepared.empty());
    }
}

TEST_F(OddAnswers, WithoutAnIdentityToken) {
    constexpr char Missing[] = "ContentException: Missing external identity token.";
    constexpr char Partial[] = R"({"data": {"token": {"ttl": 60}}})";
    wire_->Answer(200, "{}");
    wire_->Answer(200, Partial);
    EXPECT_EQ(OutcomeOf(corvent_->CreateAccountAsync("a", "b", true)), Missing);
    EXPECT_TRUE(wire_->Requests.back().Body.endsWith(R"("marketing":null,"legalAssertions":null})"));
    EXPECT_FALSE(RunToEnd(corvent_->IsAuthenticatedAsync()));
    wire_->Answer(200, Partial);
    EXPECT_EQ(OutcomeOf(corvent_->LoginAsync("a", "b")), Missing);
    EXPECT_TRUE(RunToEnd(corvent_->IsAuthenticatedAsync()));

    wire_->Answer(200, LoggedIn);
    RunToEnd(corvent_->LoginAsync("a", "b"));
    wire_->Answer(200, "{}");
    EXPECT_EQ(RunToEnd(corvent_->RefreshAuthenticationAsync()).IdentityToken, "i") << "the old one stays";
}

TEST_F(OddAnswers, ASlowSiteIsNotKeptForTheNextCountry) {
    const auto site = [](const QByteArray& country) {
        return New<Canned>(
            200, R"({"data": {"compliance": {"ageBands": {"ADULT": {"country": ")" + country + R"("}}}}})"
        );
    };
    corvent_->SetCountryCode("US");
    const auto slow = corvent_->GetConfigurationSiteAsync();
    corvent_->SetCountryCode("DE");
    wire_->Prepared += site("DE");
    RunToEnd(corvent_->GetConfigurationSiteAsync());
    wire_->Open.at(0).Set(site("US"));
    EXPECT_EQ(RunToEnd(slow)->AdultCountry(), "US");
    wire_->Prepared += site("asked again");
    EXPECT_EQ(RunToEnd(corvent_->GetConfigurationSiteAsync())->AdultCountry(), "DE");
}

TEST_F(OddAnswers, TheWaitForACode) {
    const auto messages = [](std::initializer_list<std::pair<const char*, const char*>> list) {
        Json body = Json::Object();
        Json& all = body.Add("messages", Json::Array());
        for (const auto& [operation, payload] : list) {
            Json& message = all.Add(Json::Object());
            message.Add("op", operation);
            message.Add("pl", payload);
        }
        return body.Write();
    };
    const char* const token = R"({"refresh_token": "a\\b"})";
    const struct {
        int Status;
        QByteArray Body;
        const char* Outcome;
    } cases[] = {
        {200, messages({{"P", token}}), "ok"},
        {200, messages({{"P", R"({\"refresh_token\": \"a\\\\b\"})"}}), "ok"},
        {200, messages({{"P", "{}"}, {"P", "noise"}, {"P", token}}), "ok"},
        {200,
         messages({{"P", token}, {"M", ""}}),
         "UnexpectedServiceException: The server is in maintenance mode."},
        {200, messages({{"P", token}, {"P", R"({"message": "No"})"}}), "VeliskLoginFailedException: No"},
        {200, messages({{"S", R"({"message": "No"})"}}), "AuthenticationFailedException: No"},
        {200, messages({{"P", "noise"}}), "ContentException: Error parsing content."},
        {200, R"({"messages": [null]})", "ContentException: Error parsing content."},
        {200, "", "ContentException: Error parsing content."},
        {204, "", "AuthenticationTimeoutException: Authentication process timed out by the server."},
        {410, "", "VeliskLoginGoneException: "},
        {500,
         "<html>",
         "UnexpectedServiceException: Request to get user authentication failed, response code 500"},
    };
    for (const auto& each : cases) {
        wire_->Prepared.clear();
        wire_->Answer(each.Status, each.Body);
        wire_->Answer(200, LoggedIn);
        EXPECT_EQ(OutcomeOf(corvent_->WaitForAuthenticationAsync(pairing_)), each.Outcome)
            << each.Body.data();
        if (each.Outcome == QByteArray("ok"))
            EXPECT_EQ(wire_->Requests.back().Body, R"({"refreshToken":"a\\b"})");
    }

    wire_->Prepared.clear();
    const auto silent = corvent_->WaitForAuthenticationAsync(pairing_);
    EXPECT_EQ(Sent(), "POST https://poll.example/VeliskService/profiles/7/topics/t/poll");
    Clock::Advance(14min);
    EXPECT_FALSE(silent.IsCompleted());
    Clock::Advance(1min);
    EXPECT_EQ(OutcomeOf(silent), "AuthenticationTimeoutException: Authentication request timed out.");
}

TEST_F(OddAnswers, WhichErrorCounts) {
    const std::pair<const char*, const char*> cases[] = {
        {"", "refused"},
        {R"({"error": {"errors": [{"code": "NEW", "data": "text"}, {"code": 5}]}})", "Unrecognized"},
        {R"({"error": {"errors": [{"code": 187}]}})", "VERIFICATION_RETRY"},
        {R"({"error": {"errors": [{"code": "PHONE_VERIFICATION_NOT_ALLOWED\u00a0"}]}})",
         "PHONE_VERIFICATION_NOT_ALLOWED"},
        {R"({"error": {"keyCategory": "ADVISORY", "errors": [{"category": "ADVISORY"}, {"code": "RATE_LIMITED"}]}})",
         "RATE_LIMITED"},
        {R"({"error": {"keyCategory": "GUEST_BLOCKED",
            "errors": [{"code": "RATE_LIMITED"}, {"code": "PROFILE_USER_BANNED", "category": "GUEST_BLOCKED"}]}})",
         "PROFILE_USER_BANNED"},
    };
    for (const auto& [body, outcome] : cases) {
        wire_->Answer(400, body);
        EXPECT_EQ(OutcomeOf(corvent_->LoginAsync("a", "b")), outcome) << body;
    }
    const VannicException locked(FromJson<VannicError>(Json::Parse(
        R"({"errors": [{}, {"code": 28, "category": "ACTIONABLE_INPUT", "developerMessage": "m"}]})"
    )));
    EXPECT_TRUE(locked.IsAccountLocked());
    EXPECT_TRUE(locked.Message.endsWith(
        ", Error 2 - Category: ActionableInput, Code: AUTHORIZATION_ACCOUNT_LOCKED_OUT, DeveloperMessage: m"
    ));
}
