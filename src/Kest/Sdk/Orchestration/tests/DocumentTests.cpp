#include "../Requests.h"
#include "Platform/Testing/Testing.h"

#include <QRegularExpression>

using namespace Kest::Sdk::Orchestration;
using namespace Kest::Sdk::Orchestration::Requests;

namespace {
const RequestRow* const All[] = {
    &ActiveSessionRequest,
    &MeRequest,
    &AnonymousRequest,
    &CheckRequest,
    &DocumentsRequest,
    &GlobalizationRequest,
    &LoginRequest,
    &LoginWithActionGrantRequest,
    &RegisterRequest,
    &RegisterWithActionGrantRequest,
    &RequestPreAuthRequest,
    &RedeemPreAuthRequest,
    &AuthenticateForActionGrantRequest,
    &RequestOtpRequest,
    &AuthenticateWithOtpRequest,
    &UpdateEmailRequest,
    &UpdateEmailWithActionGrantRequest,
    &UpdatePasswordRequest,
    &UpdatePasswordWithActionGrantRequest,
    &LogoutAllDevicesRequest,
    &LogoutAllDevicesWithActionGrantRequest,
    &RegisterDeviceRequest,
    &UpdateDeviceOperatingSystemRequest,
    &RequestLicensePlateRequest,
    &ExchangeLicensePlateForOffDeviceGrantRequest,
    &RedeemOffDeviceGrantRequest,
    &RequestConnectedDeviceDetailsRequest,
    &AuthorizeThirdPartyRequest,
    &CreateProfileRequest,
    &CreateQuillonProfileRequest,
    &CreateProfileWithActionGrantRequest,
    &SwitchProfileRequest,
    &DeleteProfileRequest,
    &UpdateProfileNameRequest,
    &UpdateProfileAvatarRequest,
    &UpdateProfileAppLanguageRequest,
    &UpdateProfileLanguagePreferencesRequest,
    &UpdateProfileAutoplayRequest,
    &UpdateProfileBackgroundVideoRequest,
    &UpdateProfileRemasteredAspectRatioRequest,
    &UpdateProfileImaxEnhancedVersionRequest,
    &EnableProfileTandroRequest,
    &EnableProfileTandroWithActionGrantRequest,
    &DisableProfileTandroRequest,
    &RetrieveProfilePinRequest,
    &RetrieveProfilePinWithActionGrantRequest,
    &CreateProfilePinRequest,
    &UpdateProfilePinRequest,
    &UpdateProfilePinWithActionGrantRequest,
    &DeleteProfilePinRequest,
    &DeleteProfilePinWithActionGrantRequest,
    &GetMaturityRatingRequest,
    &UpdateProfileMaturityRatingRequest,
    &UpdateProfileMaturityRatingWithActionGrantRequest,
    &EnableProfileAge21VerifiedWithActionGrantRequest,
    &CheckIsProfileCreationProtectedRequest,
    &UpdateProtectProfileCreationRequest,
    &UpdateProtectProfileCreationWithActionGrantRequest,
    &EnableProfileKidsModeRequest,
    &DisableProfileKidsModeRequest,
    &DisableProfileKidsModeWithActionGrantRequest,
    &UpdateProfileKidProofExitRequest,
    &UpdateProfileKidProofExitWithActionGrantRequest,
    &EnableProfileLiveAndUnratedContentWithActionGrantRequest,
    &DisableProfileLiveAndUnratedContentRequest,
    &OnboardAccountToLumraRequest,
    &OnboardProfileToLumraRequest,
    &CreateMarketingPreferencesRequest,
    &UpdateMarketingPreferencesRequest,
    &UpdateMarketingPreferencesWithActionGrantRequest,
    &OnboardMarketingPreferencesRequest,
    &SubmitOrderRequest,
    &OrderStatusRequest,
    &UpdateTaxIdRequest,
    &DeleteTaxIdRequest,
    &RequestAgeVerificationRequest,
    &RedeemAgeVerificationRequest,
    &ResendAgeVerificationPasscodeRequest,
};

QStringList FoundInOrder(const QString& text, const char* pattern) {
    QStringList found;
    for (const auto& match : QRegularExpression(pattern).globalMatch(text))
        found += match.captured(1);
    return found;
}

QStringList Found(const QString& text, const char* pattern) {
    QStringList found = FoundInOrder(text, pattern);
    found.sort();
    return found;
}
} // namespace

TEST(Documents, DefineEachFragmentOnceAndNoneInVain) {
    for (const RequestRow* request : All) {
        const QString document = DocumentOf(*request);
        QStringList spread = Found(document, R"(\.\.\.(\w+))");
        spread.removeDuplicates();
        EXPECT_EQ(Found(document, R"(\bfragment (\w+) on \w+ \{)"), spread) << request->Name;
        EXPECT_EQ(document.count(u'{'), document.count(u'}')) << request->Name;
        EXPECT_FALSE(document.contains(u'#')) << request->Name;
        // Each variable that it declares is used, and the other way round.
        const QString head = document.section(u'{', 0, 0);
        const QString rest = document.section(u'{', 1);
        QStringList used = Found(rest, R"(\$(\w+))");
        used.removeDuplicates();
        EXPECT_EQ(Found(head, R"(\$(\w+))"), used) << request->Name;
        // What is read of the answer is asked for: a misspelt path would read as "nothing there".
        for (const char* path : {request->Result ? request->Result : request->Name, request->Needed}) {
            const QString nested = QString(path).replace('.', R"(\b[^{}]*\{.*\b)");
            EXPECT_TRUE(rest.contains(QRegularExpression(R"(\b)" + nested + R"(\b)"))) << path;
        }
    }
}

TEST(Documents, AreOneLineInTheOrderThatTheServiceKnows) {
    EXPECT_EQ(
        DocumentOf(UpdateProfileAutoplayRequest),
        " mutation updateProfileAutoplay($input: UpdateProfileAutoplayInput!) {"
        " updateProfileAutoplay(updateProfileAutoplay: $input) { accepted profile { ...profile } } }"
        "  fragment profile on Profile { id name } "
    );
    const auto fragmentsOf = [](const RequestRow& request) {
        return FoundInOrder(DocumentOf(request), R"(\bfragment (\w+))").join(u' ').toStdString();
    };
    const std::string ofProfile =
        "languagePreferences playbackSettings avatar maturityRating parentalControls ";
    const std::string ofAccount = ofProfile +
        "paymentCard payPalExpress iDealPayment quillonRewards klarnaPayment mercadoPagoPayment "
        "billingAddress metadata payerInfo countryOnlyBillingAddress mercadoPagoPayerInfo "
        "profile consentPreferences locations paymentMethod subscriptions invoice flows ";
    const std::string subscriber = "subscriber subscriberSubscription subscriptionProduct subscriptionTerm ";
    EXPECT_EQ(fragmentsOf(EnableProfileKidsModeRequest), ofProfile + "profile");
    EXPECT_EQ(
        fragmentsOf(RegisterRequest), ofAccount + subscriber + "account session identity paywall documents"
    );
    EXPECT_EQ(
        fragmentsOf(RegisterWithActionGrantRequest),
        ofAccount + "account session identity " + subscriber + "paywall documents"
    );
    const RequestRow noted{.Name = "noted", .Text = "{\n  currency #note\n    price\n}"};
    EXPECT_EQ(DocumentOf(noted), "{   currency \nprice }");
}
