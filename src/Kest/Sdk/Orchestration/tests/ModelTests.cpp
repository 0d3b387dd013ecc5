#include "../Models/Consent.h"
#include "../Models/Globalization.h"
#include "../Models/Me.h"
#include "../Models/Order.h"
#include "../Models/OtherDevice.h"
#include "../Models/ParentalChanges.h"
#include "../Models/ProfileChanges.h"
#include "../Models/Registration.h"
#include "../Models/Results.h"
#include "../Models/SignIn.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk::Orchestration::Models;

namespace {
template <class T>
QString Again(const QByteArray& json, Use use = Use::Wire) {
    return QString::fromUtf8(ToJson(*FromJson<T>(Json::Parse(json)), use).Write());
}
} // namespace

// Of what holds nothing, optional flags and numbers are left out; everything else is sent as null.
TEST(Models, InputsAreWrittenAsTheServiceReadsThem) {
    struct {
        QString Written;
        QString Expected;
    } cases[] = {
        {Again<PlaybackSettingsInput>(R"({"autoplay":false})"), R"({"autoplay":false})"},
        {Again<LanguagePreferencesInput>("{}"),
         R"({"appLanguage":null,"playbackLanguage":null,"subtitleAppearance":null,"subtitleLanguage":null})"},
        {Again<UpdateProfileLanguagePreferencesInput>("{}"),
         R"({"playbackLanguage":null,"preferAudioDescription":false,"preferSDH":false,)"
         R"("subtitleAppearance":null,"subtitleLanguage":null,"subtitlesEnabled":false})"},
        {Again<RedeemOffDeviceGrantInput>(R"({"offDeviceGrant":"g"})"),
         R"({"offDeviceGrant":"g","refreshToken":null,"actionGrant":null,"offDeviceRedemptionFlow":null})"},
        {Again<AuthenticateInput>(R"({"reasons":["CreateProfile","UpdateProfilePin"]})"),
         R"({"email":null,"password":null,"reasons":["CreateProfile","UpdateProfilePin"]})"},
        {Again<SwitchProfileInput>(R"({"profileId":"p"})"), R"({"profileId":"p","entryPin":null})"},
        {Again<QuillonRewards>(R"({"country":"JP","metadata":{"isTest":true}})"),
         R"({"country":"JP","issuer":null,"maskedCard":null,"metadata":{"isTest":true},)"
         R"("partner":null,"paymentMethodId":null,"type":null,"walletId":null})"},
        {Again<Location>(R"({"asn":7,"type":"CARRIER"})"),
         R"({"asn":7,"connectionType":null,"countryCode":null,"regionName":null,"type":"CARRIER","zipCode":null})"
        },
    };
    for (auto& [written, expected] : cases)
        EXPECT_EQ(written, expected);
    EXPECT_EQ(ToJson(PaymentCard())[u"usage"].ToText(), "multi_use");
}

TEST(Models, AnswersKeepWhatTheServiceSaid) {
    const auto me = FromJson<Me>(Json::Parse(R"({
        "account": {"id": "a", "activeProfile": {"id": "p", "isAge21Verified": true},
            "profiles": [{"id": "p", "attributes": {"kidsModeEnabled": false}}],
            "defaultPaymentMethod": {"__typename": "PaymentCard", "paymentMethodId": "m", "lastFour": "1234"},
            "subscriptions": [{"products": [{"id": 5000000000,
                "orderDetails": {"scheduledInvoice": {"totalAmount": 7.90}}}]}]},
        "activeSession": {"sessionId": "s", "account": null, "experiments": [{"featureId": "f", "version": 3}]},
        "paywall": {"reason": null, "skus": [{"orderPrice": {"orderItems": [{"price": {"totalAmount": 1.10}}]}}]}
    })"));
    EXPECT_TRUE(me->Account->ActiveProfile->IsAge21Verified);
    EXPECT_EQ(me->Account->Profiles[0]->Attributes->KidsModeEnabled, false);
    EXPECT_FALSE(me->Account->Profiles[0]->IsAge21Verified);
    EXPECT_EQ(me->Account->DefaultPaymentMethod->PaymentMethodId, "m");
    const auto product = me->Account->Subscriptions[0]->Products[0];
    EXPECT_EQ(product->Id, 5'000'000'000);
    EXPECT_EQ(product->OrderDetails->ScheduledInvoice->TotalAmount->Text, "7.90");
    EXPECT_FALSE(product->OrderDetails->ScheduledInvoice->TaxAmount);
    EXPECT_FALSE(me->ActiveSession->Account);
    EXPECT_EQ(me->ActiveSession->Experiments[0]->Version, 3);
    EXPECT_FALSE(me->Paywall->Reason);
    const auto price = me->Paywall->Skus[0]->OrderPrice->OrderItems[0]->Price;
    EXPECT_EQ(price->TotalAmount.Text, "1.10");
    EXPECT_EQ(price->TaxAmount.ToDouble(), 0);
    EXPECT_FALSE(me->Identity);

    const auto check = FromJson<Operations>(Json::Parse(R"({"operations":["Login","OTP"]})"));
    EXPECT_EQ(check->OperationsCollection, (List<Operation>{Operation::Login, Operation::OTP}));
    EXPECT_EQ(
        FromJson<DisplayStyles>(Json::Parse("{}"))->ContentMaturityRatingIconSizeClass,
        ContentMaturityRatingIconSizeClass::Standard
    );
    EXPECT_THROW(FromJson<Operations>(Json::Parse(R"({"operations":["Pray"]})")), JsonFailure);
}

TEST(Models, ABirthdayIsTheSameDayEverywhere) {
    RequestAgeVerificationInput input;
    input.DateOfBirth = Birthday(std::chrono::year(1990) / 5 / 17);
    EXPECT_EQ(ToJson(input)[u"dateOfBirth"].ToText(), "1990-05-17");
}

TEST(Models, LogsShowNoSecrets) {
    const QStringList logs{
        Again<LoginInput>(R"({"password":"hush"})", Use::Log),
        Again<LoginResult>(
            R"({"actionGrant":"hush","token":{"accessToken":"hush","refreshToken":"hush"}})", Use::Log
        ),
        Again<UpdateProfilePinInput>(R"({"newPin":"hush","password":"hush"})", Use::Log),
        Again<AuthenticateWithOtpInput>(R"({"passcode":"hush"})", Use::Log),
        Again<RegisterDeviceResult>(R"({"grant":{"assertion":"hush"}})", Use::Log),
    };
    for (const QString& log : logs) {
        EXPECT_FALSE(log.contains("hush")) << log.toStdString();
        EXPECT_TRUE(log.contains("***")) << log.toStdString();
    }
}
