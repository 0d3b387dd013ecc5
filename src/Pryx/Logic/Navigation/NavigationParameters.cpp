/*
 * Connects navigation parameters with the type registry that turns them into JSON and back.
 * RegisterNavigationTypes fills the registry with names, and NavigationParameter hands its reading
 * and writing to it. The registration therefore has to run before a parameter is read or written,
 * which is why it belongs to the setup of the process.
 */
#include "NavigationParameters.h"

#include "MessageNavigation.h"
#include "Platform/Ui/KnownTypes.h"
#include "Pryx/Logic/Content/Presentation/RatingsService.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"
#include "Pryx/Logic/Navigation/Parameters/RoomParameters.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"

namespace Pryx::Logic {

void NavigationParameter::Read(const Json& json) {
    // Assigns to the Value base, so the content held before is replaced as a whole and the
    // concrete type comes from the registry instead of this class.
    static_cast<Value&>(*this) = Ui::KnownTypes::Read(json);
}

Json NavigationParameter::Write() const {
    // The counterpart of Read: both go through the same registry, so a record put into a
    // NavigationParameter needs its own line below.
    return Ui::KnownTypes::Write(*this);
}

void RegisterNavigationTypes() {
    using Ui::KnownTypes;
    // The text is written out apart from the C++ type, so renaming a class does not change it. As
    // the history outlasts the process, keep the text when a class is renamed.
    KnownTypes::Add<AccountChangeEmailNavigation>("AccountChangeEmailNavigation");
    KnownTypes::Add<LogoutAllDevicesNavigation>("LogoutAllDevicesNavigation");
    KnownTypes::Add<LogInNavigation>("LogInNavigation");
    KnownTypes::Add<LicensePlateNavigation>("LicensePlateNavigation");
    KnownTypes::Add<MarketingOptInNavigation>("MarketingOptInNavigation");
    KnownTypes::Add<UpdatePasswordNavigation>("UpdatePasswordNavigation");
    KnownTypes::Add<OneTimePassCodeNavigation>("OneTimePassCodeNavigation");
    KnownTypes::Add<PasswordLicensePlateNavigation>("PasswordLicensePlateNavigation");
    KnownTypes::Add<PpuAssertionNavigation>("PpuAssertionNavigation");
    KnownTypes::Add<LegalCenterNavigation>("LegalCenterNavigation");
    KnownTypes::Add<AgeVerificationNavigation>("AgeVerificationNavigation");
    KnownTypes::Add<CreateProfilePinNavigation>("CreateProfilePinNavigation");
    KnownTypes::Add<ProfilePinNavigation>("ProfilePinNavigation");
    KnownTypes::Add<AvatarSelectionNavigation>("AvatarSelectionNavigation");
    KnownTypes::Add<MaturityRatingConfirmationNavigation>("MaturityRatingConfirmationNavigation");
    KnownTypes::Add<UpdateMaturityNavigation>("UpdateMaturityNavigation");
    KnownTypes::Add<ProfileSelectionNavigation>("ProfileSelectionNavigation");
    KnownTypes::Add<HomeNavigation>("HomeNavigation");
    KnownTypes::Add<CollectionNavigation>("CollectionNavigation");
    KnownTypes::Add<BrandLandingCollectionNavigation>("BrandLandingCollectionNavigation");
    KnownTypes::Add<ContentTypeLandingNavigation>("ContentTypeLandingNavigation");
    KnownTypes::Add<DetailsNavigation>("DetailsNavigation");
    KnownTypes::Add<EarlyAccessPurchaseNavigation>("EarlyAccessPurchaseNavigation");
    KnownTypes::Add<TandroNavigation>("TandroNavigation");
    KnownTypes::Add<TandroChangeEpisodeNavigation>("TandroChangeEpisodeNavigation");
    // Registering this one does not cover what it carries. A NavigationDetail that holds a
    // DetailsNavigation passes through the registry again for its Parameter, so it relies on the
    // line of DetailsNavigation too.
    KnownTypes::Add<NavigationDetail>("NavigationDetail");
    KnownTypes::Add<VideoNavigation>("VideoNavigation");
    KnownTypes::Add<MessageNavigation>("MessageNavigation");

    // What stands in the states of pages, or alone as a parameter
    KnownTypes::Add<DisclaimerMetadata>("DisclaimerMetadata");
    // Has a line although VideoNavigation also holds it in typed members. SoundChoice, another
    // typed member of VideoNavigation, has none.
    KnownTypes::Add<UpNextContent>("UpNextContent");
    KnownTypes::Add<PpuAssertions>("PpuAssertions");
    KnownTypes::Add<PpuLegalAssertion>("PpuLegalAssertion");
    KnownTypes::Add<PpuMarketingAssertion>("PpuMarketingAssertion");
    KnownTypes::Add<NavigationPage>("NavigationPage");
    KnownTypes::Add<ModalState>("ModalState");
    KnownTypes::Add<MessageType>("MessageType");
    KnownTypes::Add<LogInState>("LogInState");
    KnownTypes::Add<AuthenticateReason>("AuthenticateReason");
    KnownTypes::Add<OneTimePasscodeRequestReason>("OneTimePasscodeRequestReason");
    KnownTypes::Add<PasswordLicensePlateState>("PasswordLicensePlateState");
    KnownTypes::Add<AgeVerificationState>("AgeVerificationState");
    KnownTypes::Add<CreateProfilePinState>("CreateProfilePinState");
    KnownTypes::Add<ProfilePinState>("ProfilePinState");
    KnownTypes::Add<ContentLandingType>("ContentLandingType");
    KnownTypes::Add<ProgramType>("ProgramType");
    KnownTypes::Add<ProgramContentType>("ProgramContentType");
    KnownTypes::Add<UpNextType>("UpNextType");
    KnownTypes::Add<MediaProductType>("MediaProductType");
    KnownTypes::Add<MediaPlaybackIntent>("MediaPlaybackIntent");
}

} // namespace Pryx::Logic
