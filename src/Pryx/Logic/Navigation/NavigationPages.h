#pragma once
// The names of all pages and modals. Which QML file each one is, its feature says in its Module.cpp.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

ENUM(
    NavigationFrame,
    RootFrame, // the whole window
    MainFrame  // beside the menu
)

ENUM(
    NavigationPage,
    SplashPage,
    MainPage,
    HomePage,
    VideoPage,
    OriginalsPage,
    SearchPage,
    WatchlistPage,
    SettingsPage,
    WelcomePage,
    LogInPage,
    SeriesDetailsPage,
    MovieDetailsPage,
    ProfileSelectionPage,
    UpNextPage,
    QuillonPlusContentTypeLandingPage,
    BrandCollectionPage,
    HelpPage,
    AccountPage,
    AccountChangeEmailPage,
    NotEntitledPage,
    CollectionPage,
    ServiceUnavailablePage,
    AppSettingsPage,
    LogoutAllDevicesPasswordPage,
    LogoutAllDevicesPage,
    TandroRoomPage,
    LicensePlatePage,
    LumraIntro,
    UpdateMaturityRatingPage,
    EarlyAccessPurchasePage,
    EventDetailsPage,
    MarketingOptInPage,
    TolvexPage, // this and the next belong to other editions
    TeamSuperEventCollectionPage,
    SportLeagueCollectionPage,
    SeeAllPage,
    LumraPlusContentTypeLandingPage
)

ENUM(
    ModalView,
    DebugPage,
    AddProfilePage,
    EditProfilePage,
    MessagePage,
    LegalCenterPage,
    TestHarnessPage,
    AvatarSelectionPage,
    UiLanguageSelectionPage,
    MovieDetailPage,
    SeriesDetailPage,
    OneTimePassCodePage,
    UpdatePasswordPage,
    OffDeviceSuccessPage,
    CtvActivationPairingPage,
    TandroChangeEpisodePage,
    KidProofExitPage,
    ProfilePinPage,
    TvConnectSuccessPage,
    PasswordLicensePlatePage,
    CreateProfilePinGatePage,
    CreateProfilePinPage,
    MaturityRatingConfirmationPage,
    SetMaturityForOthersPage,
    AddProfileUpdateMaturityRatingPage,
    AddProfilePinGatePage,
    AgeVerificationPage,
    NegativeStereotypeInterstitialPage,
    ContentDialog // see IDialogService
)

ENUM(
    ModalContainer,
    MainContainer,
    DebugContainer // above the other, for developers
)

} // namespace Pryx::Logic
