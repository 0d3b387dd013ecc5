#include "Requests.h"

namespace Kest::Sdk::Orchestration::Requests {

// ---- The user and the session

const Request<NoInput, Session> ActiveSessionRequest{{.Name = "activeSession", .Text = R"(
{
    activeSession { ...session }
}
)"}};

const Request<MeVariables, Me> MeRequest{{.Name = "me", .Check = Check::Nothing, .Text = R"(
query ($purchaseContext: PurchaseContext, $purchaseContextId: String) {
  me {
    account { ...account }
    activeSession { ...session }
    identity { ...identity }
    paywall(purchaseContext: $purchaseContext, purchaseContextId: $purchaseContextId) { ...paywall }
    documents {
      ...documents
    }
  }
}
)"}};

const Request<LanguageVariables, Anonymous> AnonymousRequest{
    {.Name = "anonymous", .Check = Check::Filled, .Text = R"(
query ($language: String!) {
  anonymous {
    activeSession { ...session }
    paywall { ...paywall }
    documents(language: $language) {
      ...documents
    }
  }
}
)"}
};

const Request<CheckVariables, Operations> CheckRequest{{.Name = "check", .Check = Check::InRange, .Text = R"(
query Check($email: String!) {
    check(email: $email) { operations }
}
)"}};

const Request<LanguageVariables, Documents> DocumentsRequest{
    {.Name = "documents", .Check = Check::Nothing, .Text = R"(
query documents($language: String!) {documents(language: $language) {  ...documents}  }
)"}
};

const Request<GlobalizationRequestVariables, Globalization> GlobalizationRequest{
    {.Name = "globalization", .Text = R"(
query($preferredLanguages: [String!]!, $version: String) {
    globalization(version: $version) {
      uiLanguage(preferredLanguages: $preferredLanguages)
      supportedUiLanguages
      contentMaturityRatingDisplayStyle # superseded by displayStyles
      displayStyles {
      contentMaturityRating
      contentMaturityRatingAdvisory
      contentMaturityRatingIconSizeClass
      }
      currency {
        codesToSymbol {
          currencyCode
          symbol
        }
        regionToSymbol {
          region
          symbol
        }
      }
      formats {
        language
        format {
          audio
          currency {
            origin
            format {
              delimiters {
                decimal thousand
              }
              format
            }
          }
          date {
            origin format
          }
          name {
            narration primary
          }
          timedText
          ui
          fontFamily
        }
      }
    }
  }
)"}
};

// ---- Logging in and registering

const Request<LoginInput, LoginResult> LoginRequest{{.Name = "login", .Text = R"(
mutation login($input: LoginInput!) {
    login(login: $input) {
        account { ...account }
        activeSession { ...session }
        identity { ...identity }
        paywall { ...paywall }
        documents { ...documents }
        actionGrant
    }
}
)"}};

const Request<LoginWithActionGrantInput, LoginResult> LoginWithActionGrantRequest{
    {.Name = "loginWithActionGrant", .Text = R"(
mutation loginWithActionGrant($input: LoginWithActionGrantInput) {
    loginWithActionGrant(loginWithActionGrant: $input) {
        account { ...account }
        activeSession { ...session }
        identity { ...identity }
        paywall { ...paywall }
        documents { ...documents }
        actionGrant
    }
}
)"}
};

const Request<RegistrationInput, RegisterResult> RegisterRequest{
    {.Name = "register",
     .WholeProfiles = true,
     .LastFragments = "profile consentPreferences locations paymentMethod subscriptions invoice flows "
                      "subscriber subscriberSubscription subscriptionProduct subscriptionTerm "
                      "account session identity paywall documents",
     .Text = R"(
mutation register($input: RegistrationInput!) {
    register(registration: $input) {
        account { ...account }
        activeSession { ...session }
        identity { ...identity }
        paywall { ...paywall }
        documents { ...documents }
        actionGrant
    }
}
)"}
};

const Request<RegistrationWithActionGrantInput, RegisterResult> RegisterWithActionGrantRequest{
    {.Name = "registerWithActionGrant",
     .WholeProfiles = true,
     .LastFragments = "profile consentPreferences locations paymentMethod subscriptions invoice flows "
                      "account session identity subscriber subscriberSubscription subscriptionProduct "
                      "subscriptionTerm paywall documents",
     .Text = R"(
mutation registerWithActionGrant($input: RegistrationWithActionGrantInput!) {
    registerWithActionGrant(registration: $input) {
        account { ...account }
        activeSession { ...session }
        identity { ...identity }
        paywall { ...paywall }
        documents { ...documents }
        actionGrant
    }
}
)"}
};

const Request<RequestPreAuthInput, RequestPreAuthResult> RequestPreAuthRequest{
    {.Name = "requestPreAuth", .Text = R"(
mutation requestPreAuth($input: RequestPreAuthInput!) {
    requestPreAuth(requestPreAuth: $input) { accepted }
}
)"}
};

const Request<RedeemPreAuthInput, RedeemPreAuthResult> RedeemPreAuthRequest{
    {.Name = "redeemPreAuth", .Text = R"(
mutation redeemPreAuth($input: RedeemPreAuthInput!) {
  redeemPreAuth(redeemPreAuth: $input) {
    account {
      ...account
    }
    activeSession {
      ...session
    }
    identity {
      ...identity
    }
    paywall {
      ...paywall
    }
    documents {
      ...documents
    }
  }
}
)"}
};

// ---- Action grants, which stand for the password in the operations named so

const Request<AuthenticateInput, AuthenticateResult> AuthenticateForActionGrantRequest{
    {.Name = "authenticate", .Text = R"(
mutation authenticate($input: AuthenticateInput!) {
  authenticate(authenticate: $input) {
    actionGrant
  }
}
)"}
};

const Request<RequestOtpInput, RequestOtpResult> RequestOtpRequest{{.Name = "requestOtp", .Text = R"(
mutation requestOtp($input: RequestOtpInput!) {
    requestOtp(requestOtp: $input) { accepted }
}
)"}};

const Request<AuthenticateWithOtpInput, AuthenticateWithOtpResult> AuthenticateWithOtpRequest{
    {.Name = "authenticateWithOtp", .Text = R"(
mutation authenticateWithOtp($input: AuthenticateWithOtpInput!) {
    authenticateWithOtp(authenticateWithOtp: $input) { actionGrant securityAction }
}
)"}
};

// ---- E-mail, password and all devices

const Request<UpdateEmailInput, UpdateEmailResult> UpdateEmailRequest{{.Name = "updateEmail", .Text = R"(
mutation updateEmail($input: UpdateEmailInput!) {
  updateEmail(updateEmail: $input) {
    accepted
  }
}
)"}};

const Request<UpdateEmailWithActionGrantInput, UpdateEmailResult> UpdateEmailWithActionGrantRequest{
    {.Name = "updateEmailWithActionGrant", .Text = R"(
mutation updateEmailWithActionGrant($input: UpdateEmailWithActionGrantInput!) {
    updateEmailWithActionGrant(updateEmail: $input) { accepted }
}
)"}
};

const Request<UpdatePasswordInput, UpdatePasswordResult> UpdatePasswordRequest{
    {.Name = "updatePassword", .Text = R"(
mutation updatePassword($input: UpdatePasswordInput!) {
    updatePassword(updatePassword: $input) {
        account { ...account }
        activeSession { ...session }
        identity { ...identity }
        paywall { ...paywall }
        documents { ...documents }
    }
}
)"}
};

const Request<UpdatePasswordWithActionGrantInput, UpdatePasswordResult> UpdatePasswordWithActionGrantRequest{
    {.Name = "UpdatePasswordWithActionGrant", .Result = "updatePasswordWithActionGrant", .Text = R"(
mutation updatePasswordWithActionGrant($input: UpdatePasswordWithActionGrantInput!) {
    updatePasswordWithActionGrant(updatePassword: $input) {
        account { ...account }
        activeSession { ...session }
        identity { ...identity }
        paywall { ...paywall }
        documents { ...documents }
    }
}
)"}
};

const Request<LogoutAllDevicesInput, LogoutAllDevicesResult> LogoutAllDevicesRequest{
    {.Name = "logoutAllDevices", .Text = R"(
mutation logoutAllDevices($input: LogoutAllDevicesInput!) {
    logoutAllDevices(logoutAllDevices: $input) { accepted }
}
)"}
};

const Request<LogoutAllDevicesWithActionGrantInput, LogoutAllDevicesResult>
    LogoutAllDevicesWithActionGrantRequest{{.Name = "logoutAllDevicesWithActionGrant", .Text = R"(
mutation logoutAllDevicesWithActionGrant($input: LogoutAllDevicesWithActionGrantInput!) {
    logoutAllDevicesWithActionGrant(logoutAllDevices: $input) { accepted }
}
)"}};

// ---- Devices and other parties

const Request<RegisterDeviceInput, RegisterDeviceResult> RegisterDeviceRequest{
    {.Name = "registerDevice", .Text = R"(
mutation registerDevice($input: RegisterDeviceInput!) {
    registerDevice(registerDevice: $input) { grant { grantType assertion } }
}
)"}
};

const Request<UpdateDeviceOperatingSystemInput, UpdateDeviceOperatingSystemResult>
    UpdateDeviceOperatingSystemRequest{{.Name = "updateDeviceOperatingSystem", .Text = R"(
mutation updateDeviceOperatingSystem($input: UpdateDeviceOperatingSystemInput!) {
    updateDeviceOperatingSystem(updateDeviceOperatingSystem: $input) { accepted }
}
)"}};

const Request<NoInput, RequestLicensePlateResult> RequestLicensePlateRequest{
    {.Name = "requestLicensePlate", .Text = R"(
mutation {
  requestLicensePlate {
    licensePlate expirationTime expiresInSeconds
  }
}
)"}
};

const Request<ExchangeLicensePlateForOffDeviceGrantInput, ExchangeLicensePlateForOffDeviceGrantResult>
    ExchangeLicensePlateForOffDeviceGrantRequest{
        {.Name = "exchangeLicensePlateForOffDeviceGrant", .Check = Check::Filled, .Text = R"(
mutation ($input: ExchangeLicensePlateForOffDeviceGrantInput!) {
  exchangeLicensePlateForOffDeviceGrant(exchangeLicensePlateForOffDeviceGrant: $input) {
    offDeviceGrant
  }
}
)"}
    };

const Request<RedeemOffDeviceGrantInput, RedeemOffDeviceGrantResult> RedeemOffDeviceGrantRequest{
    {.Name = "redeemOffDeviceGrant", .TakesRefreshToken = true, .Text = R"(
mutation ($input: RedeemOffDeviceGrantInput!) {
  redeemOffDeviceGrant(redeemOffDeviceGrant: $input) {
    accepted
  }
}
)"}
};

const Request<RequestConnectedDeviceDetailsInput, RequestConnectedDeviceDetailsResult>
    RequestConnectedDeviceDetailsRequest{{.Name = "requestConnectedDeviceDetails", .Text = R"(
mutation requestConnectedDeviceDetails($input: RequestConnectedDeviceDetailsInput!) {
    requestConnectedDeviceDetails(requestConnectedDeviceDetails: $input) {
        deviceProfile clientIP connectedDeviceID
        connectedDeviceOSDeviceIDs { identifier type }
    }
}
)"}};

const Request<ThirdPartyAuthorizationInput, ThirdPartyAuthorizationResult> AuthorizeThirdPartyRequest{
    {.Name = "authorizeThirdParty", .Text = R"(
mutation authorizeThirdParty($input: ThirdPartyAuthorizationInput!) {
  authorizeThirdParty(authorizeThirdParty: $input) {
    authorizationCode
  }
}
)"}
};

// ---- Profiles

static constexpr char CreateProfileText[] = R"(
mutation createProfile($input: CreateProfileInput!) {
    createProfile(createProfile: $input) {
        account { ...account }
        activeSession { ...session }
        profile { ...profile }
    }
}
)";

const Request<CreateProfileInput, CreateProfileResult> CreateProfileRequest{
    {.Name = "createProfile", .Text = CreateProfileText}
};

const Request<CreateProfileInput, CreateProfileResult> CreateQuillonProfileRequest{
    {.Name = "createProfile",
     .WholeProfiles = true,
     .LastFragments =
         "profile consentPreferences locations paymentMethod subscriptions invoice flows account session",
     .Text = CreateProfileText}
};

const Request<CreateProfileWithActionGrantInput, CreateProfileResult> CreateProfileWithActionGrantRequest{
    {.Name = "createProfileWithActionGrant", .Text = R"(
mutation createProfileWithActionGrant($input: CreateProfileWithActionGrantInput!) {
    createProfileWithActionGrant(createProfile: $input) {
        account { ...account }
        activeSession { ...session }
        profile { ...profile }
    }
}
)"}
};

const Request<SwitchProfileInput, SwitchProfileResult> SwitchProfileRequest{
    {.Name = "switchProfile", .Text = R"(
mutation switchProfile($input: SwitchProfileInput!) {
    switchProfile(switchProfile: $input) {
        account { # loaded lazily
            ...account
        }
        activeSession { # loaded lazily
            ...session
        }
        identity { # loaded lazily
            ...identity
        }
    }
}
)"}
};

const Request<DeleteProfileInput, DeleteProfileResult> DeleteProfileRequest{
    {.Name = "deleteProfile", .Text = R"(
mutation deleteProfile($input: DeleteProfileInput!) {
  deleteProfile(deleteProfile: $input) {
    account {
      ...account
    }
    activeSession {
      ...session
    }
  }
}
)"}
};

const Request<UpdateProfileNameInput, UpdateProfileNameResult> UpdateProfileNameRequest{
    {.Name = "updateProfileName", .Text = R"(
mutation updateProfileName($input: UpdateProfileNameInput!) {
    updateProfileName(updateProfileName: $input) { accepted }
}
)"}
};

const Request<UpdateProfileAvatarInput, UpdateProfileAvatarResult> UpdateProfileAvatarRequest{
    {.Name = "updateProfileAvatar", .Text = R"(
mutation updateProfileAvatar($input: UpdateProfileAvatarInput!) {
    updateProfileAvatar(updateProfileAvatar: $input) { accepted }
}
)"}
};

const Request<UpdateProfileAppLanguageInput, UpdateProfileAppLanguageResult> UpdateProfileAppLanguageRequest{
    {.Name = "updateProfileAppLanguage", .Text = R"(
mutation updateProfileAppLanguage($input: UpdateProfileAppLanguageInput!) {
  updateProfileAppLanguage(updateProfileAppLanguage: $input) {
    accepted
  }
}
)"}
};

const Request<UpdateProfileLanguagePreferencesInput, UpdateProfileLanguagePreferencesResult>
    UpdateProfileLanguagePreferencesRequest{
        {.Name = "UpdateProfileLanguagePreferences", .Result = "updateProfileLanguagePreferences", .Text = R"(
mutation updateProfileLanguagePreferences($input: UpdateProfileLanguagePreferencesInput!){
    updateProfileLanguagePreferences(updateProfileLanguagePreferences: $input){
        profile { ...profile }
    }
}
)"}
    };

const Request<UpdateProfileAutoplayInput, UpdateProfileAutoplayResult> UpdateProfileAutoplayRequest{
    {.Name = "updateProfileAutoplay", .Text = R"(
mutation updateProfileAutoplay($input: UpdateProfileAutoplayInput!) {
    updateProfileAutoplay(updateProfileAutoplay: $input) { accepted profile { ...profile } }
}
)"}
};

const Request<UpdateProfileBackgroundVideoInput, UpdateProfileBackgroundVideoResult>
    UpdateProfileBackgroundVideoRequest{{.Name = "updateProfileBackgroundVideo", .Text = R"(
mutation updateProfileBackgroundVideo($input: UpdateProfileBackgroundVideoInput!) {
    updateProfileBackgroundVideo(updateProfileBackgroundVideo: $input) {
        accepted
        profile { ...profile }
    }
}
)"}};

const Request<UpdateProfileRemasteredAspectRatioInput, UpdateProfileRemasteredAspectRatioResult>
    UpdateProfileRemasteredAspectRatioRequest{{.Name = "updateProfileRemasteredAspectRatio", .Text = R"(
mutation updateProfileRemasteredAspectRatio($input: UpdateProfileRemasteredAspectRatioInput!) {
    updateProfileRemasteredAspectRatio(updateProfileRemasteredAspectRatio: $input) {
        accepted
        profile { ...profile }
    }
}
)"}};

const Request<UpdateProfileImaxEnhancedVersionInput, UpdateProfileImaxEnhancedVersionResult>
    UpdateProfileImaxEnhancedVersionRequest{{.Name = "updateProfileImaxEnhancedVersion", .Text = R"(
mutation updateProfileImaxEnhancedVersion($input: UpdateProfileImaxEnhancedVersionInput!) {
  updateProfileImaxEnhancedVersion(updateProfileImaxEnhancedVersion: $input) {
    accepted
    profile {
      ...profile
    }
  }
}
)"}};

const Request<EnableProfileTandroInput, EnableProfileTandroResult> EnableProfileTandroRequest{
    {.Name = "enableProfileTandro", .Text = R"(
mutation enableProfileTandro($input: EnableProfileTandroInput!) {
    enableProfileTandro(enableProfileTandro: $input) { profile { ...profile } }
}
)"}
};

const Request<EnableProfileTandroWithActionGrantInput, EnableProfileTandroResult>
    EnableProfileTandroWithActionGrantRequest{{.Name = "enableProfileTandroWithActionGrant", .Text = R"(
mutation enableProfileTandroWithActionGrant($input: EnableProfileTandroWithActionGrantInput!) {
    enableProfileTandroWithActionGrant(enableProfileTandro: $input) { profile { ...profile } }
}
)"}};

const Request<DisableProfileTandroInput, DisableProfileTandroResult> DisableProfileTandroRequest{
    {.Name = "disableProfileTandro", .Text = R"(
mutation disableProfileTandro($input: DisableProfileTandroInput!) {
  disableProfileTandro(disableProfileTandro: $input) {
    profile {
      ...profile
    }
  }
}
)"}
};

// ---- What protects profiles

const Request<RetrieveProfilePinVariables, QString> RetrieveProfilePinRequest{
    {.Name = "retrieveProfilePin", .Check = Check::InRange, .Text = R"(
query($profileId: String!, $email: String!, $password: String!) {
    retrieveProfilePin(profileId: $profileId, email: $email, password: $password)
}
)"}
};

const Request<RetrieveProfilePinWithActionGrantVariables, QString> RetrieveProfilePinWithActionGrantRequest{
    {.Name = "retrieveProfilePinWithActionGrant", .Check = Check::InRange, .Text = R"(
query($actionGrant: String!, $profileId: String!) {
    retrieveProfilePinWithActionGrant(actionGrant: $actionGrant, profileId: $profileId)
}
)"}
};

const Request<CreateProfilePinInput, CreateProfilePinResult> CreateProfilePinRequest{
    {.Name = "createProfilePin", .Check = Check::Nothing, .Text = R"(
mutation CreateProfilePin($input: CreateProfilePinInput!) {
    createProfilePin(createProfilePin: $input) { accepted }
}
)"}
};

const Request<UpdateProfilePinInput, UpdateProfilePinResult> UpdateProfilePinRequest{
    {.Name = "updateProfilePin", .Check = Check::InRange, .Text = R"(
mutation ($input: UpdateProfilePinInput!) {
  updateProfilePin(updateProfilePin: $input) {
    accepted
  }
}
)"}
};

const Request<UpdateProfilePinWithActionGrantInput, UpdateProfilePinResult>
    UpdateProfilePinWithActionGrantRequest{
        {.Name = "updateProfilePinWithActionGrant", .Check = Check::Nothing, .Text = R"(
mutation updateProfilePinWithActionGrant($input: UpdateProfilePinWithActionGrantInput!) {updateProfilePinWithActionGrant(updateProfilePinWithActionGrant: $input) {  accepted} }
)"}
    };

const Request<DeleteProfilePinInput, DeleteProfilePinResult> DeleteProfilePinRequest{
    {.Name = "deleteProfilePin", .Check = Check::InRange, .Text = R"(
mutation deleteProfilePin($input: DeleteProfilePinInput!) {
  deleteProfilePin(deleteProfilePin: $input) {
    accepted
  }
}
)"}
};

const Request<DeleteProfilePinWithActionGrantInput, DeleteProfilePinResult>
    DeleteProfilePinWithActionGrantRequest{{.Name = "deleteProfilePinWithActionGrant", .Text = R"(
mutation deleteProfilePinWithActionGrant($input: DeleteProfilePinWithActionGrantInput!) {
  deleteProfilePinWithActionGrant(deleteProfilePin: $input) {
    accepted
  }
}
)"}};

const Request<NoInput, MaturityRating> GetMaturityRatingRequest{
    {.Name = "me",
     .Result = "me.account.activeProfile.maturityRating",
     .Needed = "me.account.activeProfile",
     .Text = R"(
query {
    me {
        account {
            activeProfile {
                maturityRating {
                    ratingSystem ratingSystemValues contentMaturityRating maxRatingSystemValue
                    isMaxContentMaturityRating
                }
            }
        }
    }
}
)"}
};

const Request<UpdateProfileMaturityRatingInput, UpdateProfileMaturityRatingResult>
    UpdateProfileMaturityRatingRequest{
        {.Name = "updateProfileMaturityRating", .Check = Check::InRange, .Text = R"(
mutation updateProfileMaturityRating($input: UpdateProfileMaturityRatingInput!) {
    updateProfileMaturityRating(updateProfileMaturityRating: $input) { accepted }
}
)"}
    };

const Request<UpdateProfileMaturityRatingWithActionGrantInput, UpdateProfileMaturityRatingResult>
    UpdateProfileMaturityRatingWithActionGrantRequest{
        {.Name = "updateProfileMaturityRatingWithActionGrant", .Text = R"(
mutation updateProfileMaturityRatingWithActionGrant($input: UpdateProfileMaturityRatingWithActionGrantInput!) {
  updateProfileMaturityRatingWithActionGrant(updateProfileMaturityRatingWithActionGrant: $input) {
    accepted
  }
}
)"}
    };

const Request<EnableProfileAge21VerifiedWithActionGrantInput, EnableProfileAge21VerifiedWithActionGrantResult>
    EnableProfileAge21VerifiedWithActionGrantRequest{
        {.Name = "enableProfileAge21VerifiedWithActionGrant", .Text = R"(
mutation enableProfileAge21VerifiedWithActionGrant($input: EnableProfileAge21VerifiedWithActionGrantInput!) {
  enableProfileAge21VerifiedWithActionGrant(enableProfileAge21VerifiedWithActionGrant: $input) {
    accepted
  }
}
)"}
    };

const Request<NoInput, std::optional<bool>> CheckIsProfileCreationProtectedRequest{
    {.Name = "me",
     .Result = "me.account.parentalControls.isProfileCreationProtected",
     .NamesErrors = false,
     .Text = R"(
query {
    me { account { parentalControls { isProfileCreationProtected } } }
}
)"}
};

const Request<UpdateProtectProfileCreationInput, UpdateProtectProfileCreationResult>
    UpdateProtectProfileCreationRequest{
        {.Name = "updateProtectProfileCreation", .NamesErrors = false, .Text = R"(
mutation updateProtectProfileCreation($input: UpdateProtectProfileCreationInput!){
  updateProtectProfileCreation(updateProtectProfileCreation: $input){
    accepted
  }
}
)"}
    };

const Request<UpdateProtectProfileCreationWithActionGrantInput, UpdateProtectProfileCreationResult>
    UpdateProtectProfileCreationWithActionGrantRequest{
        {.Name = "updateProtectProfileCreationWithActionGrant", .NamesErrors = false, .Text = R"(
mutation updateProtectProfileCreationWithActionGrant($input: UpdateProtectProfileCreationWithActionGrantInput!) {
  updateProtectProfileCreationWithActionGrant(updateProtectProfileCreationWithActionGrant: $input) {
    accepted
  }
}
)"}
    };

const Request<EnableProfileKidsModeInput, EnableProfileKidsModeResult> EnableProfileKidsModeRequest{
    {.Name = "enableProfileKidsMode", .WholeProfiles = true, .Text = R"(
mutation enableProfileKidsMode($input: EnableProfileKidsModeInput!) {
    enableProfileKidsMode(enableProfileKidsMode: $input) { accepted profile { ...profile } }
}
)"}
};

const Request<DisableProfileKidsModeInput, DisableProfileKidsModeResult> DisableProfileKidsModeRequest{
    {.Name = "disableProfileKidsMode", .WholeProfiles = true, .Text = R"(
mutation disableProfileKidsMode($input: DisableProfileKidsModeInput!) {
    disableProfileKidsMode(disableProfileKidsMode: $input) { accepted profile { ...profile } }
}
)"}
};

const Request<DisableProfileKidsModeWithActionGrantInput, DisableProfileKidsModeResult>
    DisableProfileKidsModeWithActionGrantRequest{
        {.Name = "disableProfileKidsModeWithActionGrant", .WholeProfiles = true, .Text = R"(
mutation disableProfileKidsModeWithActionGrant($input: DisableProfileKidsModeWithActionGrantInput!) {
    disableProfileKidsModeWithActionGrant(disableProfileKidsMode: $input) {
        accepted
        profile { ...profile }
    }
}
)"}
    };

const Request<UpdateProfileKidProofExitInput, UpdateProfileKidProofExitResult>
    UpdateProfileKidProofExitRequest{
        {.Name = "UpdateProfileKidProofExit",
         .Result = "updateProfileKidProofExit",
         .WholeProfiles = true,
         .Text = R"(
mutation updateProfileKidProofExit($input: UpdateProfileKidProofExitInput!) {
    updateProfileKidProofExit(updateProfileKidProofExit: $input) { accepted profile { ...profile } }
}
)"}
    };

const Request<UpdateProfileKidProofExitWithActionGrantInput, UpdateProfileKidProofExitResult>
    UpdateProfileKidProofExitWithActionGrantRequest{
        {.Name = "UpdateProfileKidProofExitWithActionGrant",
         .Result = "updateProfileKidProofExitWithActionGrant",
         .WholeProfiles = true,
         .Text = R"(
mutation updateProfileKidProofExitWithActionGrant($input: UpdateProfileKidProofExitWithActionGrantInput!) {
    updateProfileKidProofExitWithActionGrant(updateProfileKidProofExit: $input) {
        accepted
        profile { ...profile }
    }
}
)"}
    };

const Request<
    EnableProfileLiveAndUnratedContentWithActionGrantInput,
    EnableProfileLiveAndUnratedContentResult>
    EnableProfileLiveAndUnratedContentWithActionGrantRequest{
        {.Name = "enableProfileLiveAndUnratedContentWithActionGrant",
         .Check = Check::Nothing,
         .WholeProfiles = true,
         .NamesErrors = false,
         .Text = R"(
mutation enableProfileLiveAndUnratedContentWithActionGrant($input: EnableProfileLiveAndUnratedContentWithActionGrantInput!) {
    enableProfileLiveAndUnratedContentWithActionGrant(enableProfileLiveAndUnratedContent: $input) {
        profile { ...profile }
    }
}
)"}
    };

const Request<DisableProfileLiveAndUnratedContentInput, DisableProfileLiveAndUnratedContentResult>
    DisableProfileLiveAndUnratedContentRequest{
        {.Name = "DisableProfileLiveAndUnratedContent",
         .Result = "disableProfileLiveAndUnratedContent",
         .Check = Check::Nothing,
         .WholeProfiles = true,
         .NamesErrors = false,
         .Text = R"(
mutation disableProfileLiveAndUnratedContent($input: DisableProfileLiveAndUnratedContentInput!) {
    disableProfileLiveAndUnratedContent(disableProfileLiveAndUnratedContent: $input) {
        profile { ...profile }
    }
}
)"}
    };

// ---- The second brand

const Request<NoInput, OnboardAccountToLumraResult> OnboardAccountToLumraRequest{
    {.Name = "onboardAccountToLumra", .NamesErrors = false, .Text = R"(
mutation {
    onboardAccountToLumra { accepted }
}
)"}
};

const Request<NoInput, OnboardProfileToLumraResult> OnboardProfileToLumraRequest{
    {.Name = "onboardProfileToLumra", .NamesErrors = false, .Text = R"(
mutation {
    onboardProfileToLumra { accepted }
}
)"}
};

// ---- Marketing, orders and proof of age

const Request<CreateMarketingPreferencesInput, CreateMarketingPreferencesResult>
    CreateMarketingPreferencesRequest{{.Name = "createMarketingPreferences", .Text = R"(
mutation createMarketingPreferences($input: CreateMarketingPreferencesInput!) {
  createMarketingPreferences(createMarketingPreferences: $input) {
    accepted
  }
}
)"}};

const Request<UpdateMarketingPreferencesInput, UpdateMarketingPreferencesResult>
    UpdateMarketingPreferencesRequest{{.Name = "updateMarketingPreferences", .Text = R"(
mutation updateMarketingPreferences($input: UpdateMarketingPreferencesInput!) {
  updateMarketingPreferences(updateMarketingPreferences: $input) {
    accepted
  }
}
)"}};

const Request<UpdateMarketingPreferencesWithActionGrantInput, UpdateMarketingPreferencesResult>
    UpdateMarketingPreferencesWithActionGrantRequest{
        {.Name = "updateMarketingPreferencesWithActionGrant", .Text = R"(
mutation updateMarketingPreferencesWithActionGrant($input: UpdateMarketingPreferencesWithActionGrantInput!) {
  updateMarketingPreferencesWithActionGrant(updateMarketingPreferencesWithActionGrant: $input) {
    accepted
  }
}
)"}
    };

const Request<NoInput, OnboardMarketingPreferencesResult> OnboardMarketingPreferencesRequest{
    {.Name = "onboardMarketingPreferences", .Text = R"(
mutation onboardMarketingPreferences {
  onboardMarketingPreferences {
    accepted
  }
}
)"}
};

const Request<SubmitOrderInput, SubmitOrderResult> SubmitOrderRequest{{.Name = "submitOrder", .Text = R"(
mutation submitOrder($input: SubmitOrderInput!) {
    submitOrder(submitOrder: $input) { orderGuid }
}
)"}};

const Request<OrderStatusVariables, OrderStatusResult> OrderStatusRequest{
    {.Name = "orderStatus", .Check = Check::Filled, .Text = R"(
query ($orderGuid: String!) {
    orderStatus(orderGuid: $orderGuid) { status }
}
)"}
};

const Request<UpdateTaxIdInput, UpdateTaxIdResult> UpdateTaxIdRequest{{.Name = "updateTaxId", .Text = R"(
mutation updateTaxId($input: UpdateTaxIdInput!) {
    updateTaxId(updateTaxId: $input) { accepted }
}
)"}};

const Request<NoInput, DeleteTaxIdResult> DeleteTaxIdRequest{{.Name = "deleteTaxId", .Text = R"(
mutation deleteTaxId {
    deleteTaxId { accepted }
}
)"}};

const Request<RequestAgeVerificationInput, RequestAgeVerificationResult> RequestAgeVerificationRequest{
    {.Name = "requestAgeVerification", .Check = Check::Nothing, .Text = R"(
mutation requestAgeVerification($input: RequestAgeVerificationInput!) {
    requestAgeVerification(requestAgeVerification: $input) { accepted }
}
)"}
};

const Request<RedeemAgeVerificationInput, RedeemAgeVerificationResult> RedeemAgeVerificationRequest{
    {.Name = "redeemAgeVerification", .Check = Check::Nothing, .Text = R"(
mutation redeemAgeVerification($input: RedeemAgeVerificationInput!) {
    redeemAgeVerification(redeemAgeVerification: $input) { accepted }
}
)"}
};

const Request<NoInput, ResendAgeVerificationPasscodeResult> ResendAgeVerificationPasscodeRequest{
    {.Name = "resendAgeVerificationPasscode", .Text = R"(
mutation resendAgeVerificationPasscode {
    resendAgeVerificationPasscode { accepted }
}
)"}
};

} // namespace Kest::Sdk::Orchestration::Requests
