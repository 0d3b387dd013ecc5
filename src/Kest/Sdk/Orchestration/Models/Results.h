#pragma once
// Answers that only tell that the service took the request, or how the profile is now.

#include "Profile.h"

namespace Kest::Sdk::Orchestration::Models {

struct AcceptedResult : RecordOf<AcceptedResult> {
    bool Accepted = false;

    RECORD(FIELD(Accepted, "accepted"))
};

struct ChangedProfileResult : RecordOf<ChangedProfileResult> {
    bool Accepted = false;
    Ref<Profile> Profile;

    RECORD(FIELD(Accepted, "accepted"), FIELD(Profile, "profile"))
};

struct ProfileResult : RecordOf<ProfileResult> {
    Ref<Profile> Profile;

    RECORD(FIELD(Profile, "profile"))
};

using RedeemOffDeviceGrantResult = AcceptedResult;
using RequestOtpResult = AcceptedResult;
using RequestPreAuthResult = AcceptedResult;
using UpdateEmailResult = AcceptedResult;
using CreateMarketingPreferencesResult = AcceptedResult;
using UpdateMarketingPreferencesResult = AcceptedResult;
using OnboardMarketingPreferencesResult = AcceptedResult;
using LogoutAllDevicesResult = AcceptedResult;
using RedeemAgeVerificationResult = AcceptedResult;
using RequestAgeVerificationResult = AcceptedResult;
using ResendAgeVerificationPasscodeResult = AcceptedResult;
using UpdateDeviceOperatingSystemResult = AcceptedResult;
using OnboardAccountToLumraResult = AcceptedResult;
using ExchangeDeviceGrantForAccessTokenResult = AcceptedResult;
using UpdateProfilePinResult = AcceptedResult;
using DeleteProfilePinResult = AcceptedResult;
using UpdateProtectProfileCreationResult = AcceptedResult;
using CreateProfilePinResult = AcceptedResult;
using OnboardProfileToLumraResult = AcceptedResult;
using UpdateTaxIdResult = AcceptedResult;
using DeleteTaxIdResult = AcceptedResult;

using UpdateProfileAppLanguageResult = ChangedProfileResult;
using UpdateProfileAvatarResult = ChangedProfileResult;
using UpdateProfileAutoplayResult = ChangedProfileResult;
using UpdateProfileBackgroundVideoResult = ChangedProfileResult;
using UpdateProfileRemasteredAspectRatioResult = ChangedProfileResult;
using UpdateProfileMaturityRatingResult = ChangedProfileResult;
using UpdateProfileNameResult = ChangedProfileResult;
using EnableProfileAge21VerifiedWithActionGrantResult = ChangedProfileResult;
using UpdateProfileImaxEnhancedVersionResult = ChangedProfileResult;
using UpdateProfileKidProofExitResult = ChangedProfileResult;
using EnableProfileKidsModeResult = ChangedProfileResult;
using DisableProfileKidsModeResult = ChangedProfileResult;

using UpdateProfileLanguagePreferencesResult = ProfileResult;
using EnableProfileTandroResult = ProfileResult;
using DisableProfileTandroResult = ProfileResult;
using EnableProfileLiveAndUnratedContentResult = ProfileResult;
using DisableProfileLiveAndUnratedContentResult = ProfileResult;

} // namespace Kest::Sdk::Orchestration::Models
