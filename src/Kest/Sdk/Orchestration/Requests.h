#pragma once
// The operations of the orchestration service. Requests.cpp has their texts.
//     auto login = co_await orchestration->QueryAsync(LoginRequest, input, cancellation);

#include "Models/Consent.h"
#include "Models/Credentials.h"
#include "Models/Device.h"
#include "Models/Globalization.h"
#include "Models/Me.h"
#include "Models/Order.h"
#include "Models/OtherDevice.h"
#include "Models/ParentalChanges.h"
#include "Models/ProfileChanges.h"
#include "Models/Registration.h"
#include "Models/Results.h"
#include "Models/SignIn.h"
#include "Request.h"
#include "Variables.h"

namespace Kest::Sdk::Orchestration::Requests {
using namespace Models;

// The user and the session
extern const Request<NoInput, Session> ActiveSessionRequest;
extern const Request<MeVariables, Me> MeRequest;
extern const Request<LanguageVariables, Anonymous> AnonymousRequest;
extern const Request<CheckVariables, Operations> CheckRequest;
extern const Request<LanguageVariables, Documents> DocumentsRequest;
extern const Request<GlobalizationRequestVariables, Globalization> GlobalizationRequest;

// Logging in and registering
extern const Request<LoginInput, LoginResult> LoginRequest;
extern const Request<LoginWithActionGrantInput, LoginResult> LoginWithActionGrantRequest;
extern const Request<RegistrationInput, RegisterResult> RegisterRequest;
extern const Request<RegistrationWithActionGrantInput, RegisterResult> RegisterWithActionGrantRequest;
extern const Request<RequestPreAuthInput, RequestPreAuthResult> RequestPreAuthRequest;
extern const Request<RedeemPreAuthInput, RedeemPreAuthResult> RedeemPreAuthRequest;

// Action grants, which stand for the password in the operations named so
extern const Request<AuthenticateInput, AuthenticateResult> AuthenticateForActionGrantRequest;
extern const Request<RequestOtpInput, RequestOtpResult> RequestOtpRequest;
extern const Request<AuthenticateWithOtpInput, AuthenticateWithOtpResult> AuthenticateWithOtpRequest;

// E-mail, password and all devices
extern const Request<UpdateEmailInput, UpdateEmailResult> UpdateEmailRequest;
extern const Request<UpdateEmailWithActionGrantInput, UpdateEmailResult> UpdateEmailWithActionGrantRequest;
extern const Request<UpdatePasswordInput, UpdatePasswordResult> UpdatePasswordRequest;
extern const Request<UpdatePasswordWithActionGrantInput, UpdatePasswordResult>
    UpdatePasswordWithActionGrantRequest;
extern const Request<LogoutAllDevicesInput, LogoutAllDevicesResult> LogoutAllDevicesRequest;
extern const Request<LogoutAllDevicesWithActionGrantInput, LogoutAllDevicesResult>
    LogoutAllDevicesWithActionGrantRequest;

// Devices and other parties
extern const Request<RegisterDeviceInput, RegisterDeviceResult> RegisterDeviceRequest;
extern const Request<UpdateDeviceOperatingSystemInput, UpdateDeviceOperatingSystemResult>
    UpdateDeviceOperatingSystemRequest;
extern const Request<NoInput, RequestLicensePlateResult> RequestLicensePlateRequest;
extern const Request<ExchangeLicensePlateForOffDeviceGrantInput, ExchangeLicensePlateForOffDeviceGrantResult>
    ExchangeLicensePlateForOffDeviceGrantRequest;
extern const Request<RedeemOffDeviceGrantInput, RedeemOffDeviceGrantResult> RedeemOffDeviceGrantRequest;
extern const Request<RequestConnectedDeviceDetailsInput, RequestConnectedDeviceDetailsResult>
    RequestConnectedDeviceDetailsRequest;
extern const Request<ThirdPartyAuthorizationInput, ThirdPartyAuthorizationResult> AuthorizeThirdPartyRequest;

// Profiles
extern const Request<CreateProfileInput, CreateProfileResult> CreateProfileRequest;
extern const Request<CreateProfileInput, CreateProfileResult> CreateQuillonProfileRequest; // whole profiles
extern const Request<CreateProfileWithActionGrantInput, CreateProfileResult>
    CreateProfileWithActionGrantRequest;
extern const Request<SwitchProfileInput, SwitchProfileResult> SwitchProfileRequest;
extern const Request<DeleteProfileInput, DeleteProfileResult> DeleteProfileRequest;
extern const Request<UpdateProfileNameInput, UpdateProfileNameResult> UpdateProfileNameRequest;
extern const Request<UpdateProfileAvatarInput, UpdateProfileAvatarResult> UpdateProfileAvatarRequest;
extern const Request<UpdateProfileAppLanguageInput, UpdateProfileAppLanguageResult>
    UpdateProfileAppLanguageRequest;
extern const Request<UpdateProfileLanguagePreferencesInput, UpdateProfileLanguagePreferencesResult>
    UpdateProfileLanguagePreferencesRequest;
extern const Request<UpdateProfileAutoplayInput, UpdateProfileAutoplayResult> UpdateProfileAutoplayRequest;
extern const Request<UpdateProfileBackgroundVideoInput, UpdateProfileBackgroundVideoResult>
    UpdateProfileBackgroundVideoRequest;
extern const Request<UpdateProfileRemasteredAspectRatioInput, UpdateProfileRemasteredAspectRatioResult>
    UpdateProfileRemasteredAspectRatioRequest;
extern const Request<UpdateProfileImaxEnhancedVersionInput, UpdateProfileImaxEnhancedVersionResult>
    UpdateProfileImaxEnhancedVersionRequest;
extern const Request<EnableProfileTandroInput, EnableProfileTandroResult> EnableProfileTandroRequest;
extern const Request<EnableProfileTandroWithActionGrantInput, EnableProfileTandroResult>
    EnableProfileTandroWithActionGrantRequest;
extern const Request<DisableProfileTandroInput, DisableProfileTandroResult> DisableProfileTandroRequest;

// What protects profiles
extern const Request<RetrieveProfilePinVariables, QString> RetrieveProfilePinRequest;
extern const Request<RetrieveProfilePinWithActionGrantVariables, QString>
    RetrieveProfilePinWithActionGrantRequest;
extern const Request<CreateProfilePinInput, CreateProfilePinResult> CreateProfilePinRequest;
extern const Request<UpdateProfilePinInput, UpdateProfilePinResult> UpdateProfilePinRequest;
extern const Request<UpdateProfilePinWithActionGrantInput, UpdateProfilePinResult>
    UpdateProfilePinWithActionGrantRequest;
extern const Request<DeleteProfilePinInput, DeleteProfilePinResult> DeleteProfilePinRequest;
extern const Request<DeleteProfilePinWithActionGrantInput, DeleteProfilePinResult>
    DeleteProfilePinWithActionGrantRequest;
extern const Request<NoInput, MaturityRating> GetMaturityRatingRequest;
extern const Request<UpdateProfileMaturityRatingInput, UpdateProfileMaturityRatingResult>
    UpdateProfileMaturityRatingRequest;
extern const Request<UpdateProfileMaturityRatingWithActionGrantInput, UpdateProfileMaturityRatingResult>
    UpdateProfileMaturityRatingWithActionGrantRequest;
extern const Request<
    EnableProfileAge21VerifiedWithActionGrantInput,
    EnableProfileAge21VerifiedWithActionGrantResult>
    EnableProfileAge21VerifiedWithActionGrantRequest;
extern const Request<NoInput, std::optional<bool>> CheckIsProfileCreationProtectedRequest;
extern const Request<UpdateProtectProfileCreationInput, UpdateProtectProfileCreationResult>
    UpdateProtectProfileCreationRequest;
extern const Request<UpdateProtectProfileCreationWithActionGrantInput, UpdateProtectProfileCreationResult>
    UpdateProtectProfileCreationWithActionGrantRequest;
extern const Request<EnableProfileKidsModeInput, EnableProfileKidsModeResult> EnableProfileKidsModeRequest;
extern const Request<DisableProfileKidsModeInput, DisableProfileKidsModeResult> DisableProfileKidsModeRequest;
extern const Request<DisableProfileKidsModeWithActionGrantInput, DisableProfileKidsModeResult>
    DisableProfileKidsModeWithActionGrantRequest;
extern const Request<UpdateProfileKidProofExitInput, UpdateProfileKidProofExitResult>
    UpdateProfileKidProofExitRequest;
extern const Request<UpdateProfileKidProofExitWithActionGrantInput, UpdateProfileKidProofExitResult>
    UpdateProfileKidProofExitWithActionGrantRequest;
extern const Request<
    EnableProfileLiveAndUnratedContentWithActionGrantInput,
    EnableProfileLiveAndUnratedContentResult>
    EnableProfileLiveAndUnratedContentWithActionGrantRequest;
extern const Request<DisableProfileLiveAndUnratedContentInput, DisableProfileLiveAndUnratedContentResult>
    DisableProfileLiveAndUnratedContentRequest;

// The second brand
extern const Request<NoInput, OnboardAccountToLumraResult> OnboardAccountToLumraRequest;
extern const Request<NoInput, OnboardProfileToLumraResult> OnboardProfileToLumraRequest;

// Marketing, orders and proof of age
extern const Request<CreateMarketingPreferencesInput, CreateMarketingPreferencesResult>
    CreateMarketingPreferencesRequest;
extern const Request<UpdateMarketingPreferencesInput, UpdateMarketingPreferencesResult>
    UpdateMarketingPreferencesRequest;
extern const Request<UpdateMarketingPreferencesWithActionGrantInput, UpdateMarketingPreferencesResult>
    UpdateMarketingPreferencesWithActionGrantRequest;
extern const Request<NoInput, OnboardMarketingPreferencesResult> OnboardMarketingPreferencesRequest;
extern const Request<SubmitOrderInput, SubmitOrderResult> SubmitOrderRequest;
extern const Request<OrderStatusVariables, OrderStatusResult> OrderStatusRequest;
extern const Request<UpdateTaxIdInput, UpdateTaxIdResult> UpdateTaxIdRequest;
extern const Request<NoInput, DeleteTaxIdResult> DeleteTaxIdRequest;
extern const Request<RequestAgeVerificationInput, RequestAgeVerificationResult> RequestAgeVerificationRequest;
extern const Request<RedeemAgeVerificationInput, RedeemAgeVerificationResult> RedeemAgeVerificationRequest;
extern const Request<NoInput, ResendAgeVerificationPasscodeResult> ResendAgeVerificationPasscodeRequest;

} // namespace Kest::Sdk::Orchestration::Requests
