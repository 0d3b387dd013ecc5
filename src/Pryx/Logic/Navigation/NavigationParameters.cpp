#include "NavigationParameters.h"

#include "MessageNavigation.h"
#include "Platform/Ui/KnownTypes.h"

namespace Pryx::Logic {

void NavigationParameter::Read(const Json& json) {
    static_cast<Value&>(*this) = Ui::KnownTypes::Read(json);
}

Json NavigationParameter::Write() const {
    return Ui::KnownTypes::Write(*this);
}

template <class... Types>
static void AddAll() {
    (Ui::KnownTypes::Add<Types>(), ...);
}

void RegisterNavigationTypes() {
    AddAll<
        AccountChangeEmailNavigation,
        LogoutAllDevicesNavigation,
        LogInNavigation,
        LicensePlateNavigation,
        MarketingOptInNavigation,
        UpdatePasswordNavigation,
        OneTimePassCodeNavigation,
        PasswordLicensePlateNavigation,
        PpuAssertionNavigation,
        LegalCenterNavigation,
        AgeVerificationNavigation,
        CreateProfilePinNavigation,
        ProfilePinNavigation,
        AvatarSelectionNavigation,
        MaturityRatingConfirmationNavigation,
        UpdateMaturityNavigation,
        ProfileSelectionNavigation,
        HomeNavigation,
        CollectionNavigation,
        BrandLandingCollectionNavigation,
        ContentTypeLandingNavigation,
        DetailsNavigation,
        EarlyAccessPurchaseNavigation,
        TandroNavigation,
        TandroChangeEpisodeNavigation,
        NavigationDetail,
        VideoNavigation,
        MessageNavigation>();
}

} // namespace Pryx::Logic
