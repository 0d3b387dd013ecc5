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

QStringList Found(const QString& text, const char* pattern) {
    QStringList found;
    for (const auto& match : QRegularExpression(pattern).globalMatch(text))
        found += match.captured(1);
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
    }
}

TEST(Documents, AreOneLineInTheOrderThatTheServiceKnows) {
    EXPECT_EQ(
        DocumentOf(UpdateProfileAutoplayRequest),
        " mutation updateProfileAutoplay($input: UpdateProfileAutoplayInput!) {"
        " updateProfileAutoplay(updateProfileAutoplay: $input) { accepted profile { ...profile } } }"
        "  fragment profile on Profile { id name } "
    );
    EXPECT_EQ(
        Found(DocumentOf(EnableProfileKidsModeRequest), R"(\bfragment (\w+))"),
        (QStringList{
            "avatar",
            "languagePreferences",
            "maturityRating",
            "parentalControls",
            "playbackSettings",
            "profile"
        })
    );
    RequestRow noted{.Name = "noted", .Text = "{\n  currency #note\n    price\n}"};
    EXPECT_EQ(DocumentOf(noted), "{   currency \nprice }");
}
