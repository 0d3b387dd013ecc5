#pragma once
// The names of all events. Reports are made of them, so a name never changes, however it is spelt:
//     app:page:home:state:Activated            what became of a page
//     app:page:home:interaction:AssetClicked   what the user did
//     app:page:error:logIn:UnexpectedError     what went wrong in front of the user

namespace Pryx::Logic {

namespace AppUrns {
inline constexpr char AppUrn[] = "app";
inline constexpr char PageUrn[] = "app:page";
inline constexpr char PageErrorUrn[] = "app:page:error";
} // namespace AppUrns

namespace AppStartupUrns {
inline constexpr char StartupUrn[] = "app:startup";
inline constexpr char StartupStateUrn[] = "app:startup:state";
inline constexpr char AppLaunchStartedUrn[] = "app:startup:state:AppLaunchStarted";
inline constexpr char AppLaunchCompletedUrn[] = "app:startup:state:AppLaunchCompleted";
inline constexpr char AppResumeStartedUrn[] = "app:startup:state:AppResumeStarted";
inline constexpr char AppResumeCompletedUrn[] = "app:startup:state:AppResumeCompleted";
} // namespace AppStartupUrns

namespace OnboardingUrns {
inline constexpr char LogInSuccessUrn[] = "app:onboarding:state:LogInSuccess";
inline constexpr char SignUpSuccessUrn[] = "app:onboarding:state:SignUpSuccess";
inline constexpr char OneTimePasscodeSuccessUrn[] = "app:onboarding:state:OneTimePasscodeSuccess";
inline constexpr char CreateNewPasswordSuccessUrn[] = "app:onboarding:state:CreateNewPasswordSuccess";
inline constexpr char PurchaseSuccessUrn[] = "app:onboarding:state:PurchaseSuccess";
} // namespace OnboardingUrns

namespace MessagePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:message:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:message:state:ContainerViewed";
inline constexpr char PrimaryClickedUrn[] = "app:page:message:interaction:PrimaryClicked";
inline constexpr char SecondaryClickedUrn[] = "app:page:message:interaction:SecondaryClicked";
} // namespace MessagePageUrns

namespace WelcomePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:welcome:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:welcome:state:ContainerViewed";
inline constexpr char FreeTrialClickedEventUrn[] = "app:page:welcome:interaction:FreeTrialClicked";
inline constexpr char LogInClickedEventUrn[] = "app:page:welcome:interaction:LogInClicked";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:welcome:UnexpectedError";
inline constexpr char PurchaseErrorUrn[] = "app:page:error:welcome:PurchaseErrorUrn";
} // namespace WelcomePageUrns

namespace LogInPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:logIn:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:logIn:state:ContainerViewed";
inline constexpr char PasswordEntryDisplayedUrn[] = "app:page:logIn:state:PasswordEntryDisplayed";
inline constexpr char ContinueClickedUrn[] = "app:page:logIn:interaction:ContinueClicked";
inline constexpr char BackFromEmailClickedUrn[] = "app:page:logIn:interaction:BackFromEmailClicked";
inline constexpr char BackFromPasswordClickedUrn[] = "app:page:logIn:interaction:BackFromPasswordClicked";
inline constexpr char LogInClickedUrn[] = "app:page:logIn:interaction:LogInClicked";
inline constexpr char ForgotPasswordClickedUrn[] = "app:page:logIn:interaction:ForgotPasswordClicked";
inline constexpr char ShowPasswordClickedUrn[] = "app:page:logIn:interaction:ShowPasswordClicked";
inline constexpr char InvalidEmailSyntaxErrorUrn[] = "app:page:error:logIn:InvalidEmailSyntaxError";
inline constexpr char InvalidPasswordErrorUrn[] = "app:page:error:logIn:InvalidPasswordError";
inline constexpr char InvalidCredentialsErrorUrn[] = "app:page:error:logIn:InvalidCredentialsError";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:logIn:UnexpectedError";
} // namespace LogInPageUrns

namespace OneTimePassCodePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:oneTimePasscode:state:Activated";
inline constexpr char ContinueClickedUrn[] = "app:page:oneTimePasscode:interaction:ContinueClicked";
inline constexpr char ResendClickedUrn[] = "app:page:oneTimePasscode:interaction:ResendClicked";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:oneTimePasscode:UnexpectedError";
inline constexpr char InvalidPasscodeErrorUrn[] = "app:page:error:oneTimePasscode:InvalidPasscodeError";
} // namespace OneTimePassCodePageUrns

namespace AccountChangeEmailPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:accountChangeEmail:state:Activated";
inline constexpr char ContinueClickedUrn[] = "app:page:accountChangeEmail:interaction:ContinueClicked";
inline constexpr char ForgotPasswordClickedUrn[] =
    "app:page:accountChangeEmail:interaction:ForgotPasswordClicked";
inline constexpr char UnexpectedErrorUrn[] = "app:page:accountChangeEmail:interaction:UnexpectedError";
inline constexpr char BackClickedUrn[] = "app:page:accountChangeEmail:interaction:BackClicked";
inline constexpr char InvalidEmailErrorUrn[] = "app:page:error:accountChangeEmail:InvalidEmailError";
inline constexpr char InvalidPasswordErrorUrn[] = "app:page:error:accountChangeEmail:InvalidPasswordError";
inline constexpr char InvalidCredentialsErrorUrn[] =
    "app:page:error:accountChangeEmail:InvalidCredentialsError";
} // namespace AccountChangeEmailPageUrns

namespace AccountChangePasswordPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:accountChangePassword:state:Activated";
inline constexpr char ForgotPasswordClickedUrn[] =
    "app:page:accountChangePassword:interaction:ForgotPasswordClicked";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:accountChangePassword:UnexpectedError";
inline constexpr char InvalidPasswordErrorUrn[] = "app:page:error:accountChangePassword:InvalidPasswordError";
inline constexpr char InvalidCredentialsErrorUrn[] =
    "app:page:error:accountChangePassword:InvalidCredentialsError";
} // namespace AccountChangePasswordPageUrns

namespace UpdatePasswordPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:updatePassword:state:Activated";
inline constexpr char ContinueClickedUrn[] = "app:page:updatePassword:interaction:ContinueClicked";
inline constexpr char ShowPasswordClickedUrn[] = "app:page:updatePassword:interaction:ShowPasswordClicked";
inline constexpr char InvalidPasswordErrorUrn[] = "app:page:error:updatePassword:InvalidPasswordError";
inline constexpr char InvalidCredentialsErrorUrn[] = "app:page:error:updatePassword:InvalidCredentialsError";
inline constexpr char PasswordRequiredErrorUrn[] = "app:page:error:updatePassword:PasswordRequiredError";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:updatePassword:UnexpectedError";
} // namespace UpdatePasswordPageUrns

namespace NotEntitledPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:notEntitled:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:notEntitled:state:ContainerViewed";
inline constexpr char CompleteClickedUrn[] = "app:page:notEntitled:interaction:CompleteClicked";
inline constexpr char RestartClickedUrn[] = "app:page:notEntitled:interaction:RestartClicked";
inline constexpr char LogOutClickedUrn[] = "app:page:notEntitled:interaction:LogOutClicked";
inline constexpr char BackClickedUrn[] = "app:page:notEntitled:interaction:BackClicked";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:notEntitled:UnexpectedError";
inline constexpr char LogoutErrorUrn[] = "app:page:error:notEntitled:LogoutError";
inline constexpr char RefreshErrorUrn[] = "app:page:error:notEntitled:RefreshError";
} // namespace NotEntitledPageUrns

namespace OffDeviceSuccessPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:freeTrialConfirmation:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:freeTrialConfirmation:state:ContainerViewed";
inline constexpr char StartWatchingClickedUrn[] =
    "app:page:freeTrialConfirmation:interaction:StartWatchingClicked";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:freeTrialConfirmation:UnexpectedError";
} // namespace OffDeviceSuccessPageUrns

namespace HomePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:home:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:home:state:ContainerViewed";
inline constexpr char BackgroundVideoPlaybackStartedUrn[] =
    "app:page:home:state:BackgroundVideoPlaybackStarted";
inline constexpr char AssetClickedUrn[] = "app:page:home:interaction:AssetClicked";
} // namespace HomePageUrns

namespace OriginalsPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:originals:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:originals:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:originals:interaction:AssetClicked";
} // namespace OriginalsPageUrns

namespace BrandCollectionPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:brandCollection:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:brandCollection:state:ContainerViewed";
inline constexpr char BackgroundVideoPlaybackStartedUrn[] =
    "app:page:brandCollection:state:BackgroundVideoPlaybackStarted";
inline constexpr char AssetClickedUrn[] = "app:page:brandCollection:interaction:AssetSelected";
} // namespace BrandCollectionPageUrns

namespace CollectionPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:editorialCollection:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:editorialCollection:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:editorialCollection:interaction:AssetSelected";
} // namespace CollectionPageUrns

namespace ContentTypeLandingPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:contentTypeLanding:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:contentTypeLanding:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:contentTypeLanding:interaction:AssetSelected";
inline constexpr char SetClickedUrn[] = "app:page:contentTypeLanding:interaction:SetSelected";
} // namespace ContentTypeLandingPageUrns

namespace AccountSettingsPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:accountSettings:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:accountSettings:state:ContainerViewed";
inline constexpr char ChangeEmailClickedUrn[] = "app:page:accountSettings:interaction:ChangeEmailClick";
inline constexpr char ChangePasswordClickedUrn[] = "app:page:accountSettings:interaction:ChangePasswordClick";
inline constexpr char LogOutAllDevicesClickedUrn[] =
    "app:page:accountSettings:interaction:LogOutAllDevicesClickUrn";
} // namespace AccountSettingsPageUrns

namespace SearchPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:search:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:search:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:search:interaction:AssetSelected";
inline constexpr char AutoCompleteSuggestionClickedUrn[] =
    "app:page:search:interaction:AutoCompleteSuggestionClick";
inline constexpr char SearchCategoryClickedUrn[] = "app:page:search:interaction:SearchCategoryClicked";
inline constexpr char SearchStartedUrn[] = "app:page:search:interaction:SearchStarted";
inline constexpr char SearchStoppedUrn[] = "app:page:search:interaction:SearchStopped";
} // namespace SearchPageUrns

namespace MovieDetailsPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:movieDetails:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:movieDetails:state:ContainerViewed";
inline constexpr char PlayClickedUrn[] = "app:page:movieDetails:interaction:PlayClicked";
inline constexpr char RestartClickedUrn[] = "app:page:movieDetails:interaction:RestartClicked";
inline constexpr char AssetClickedUrn[] = "app:page:movieDetails:interaction:AssetClicked";
inline constexpr char UnlockNowClickedUrn[] = "app:page:movieDetails:interaction:UnlockNowClicked";
inline constexpr char StartTandroClickedUrn[] = "app:page:movieDetails:interaction:StartTandroClicked";
inline constexpr char JoinTandroClickedUrn[] = "app:page:movieDetails:interaction:JoinTandroClicked";
inline constexpr char AddToWatchlistClickedUrn[] = "app:page:movieDetails:interaction:AddToWatchlistClicked";
inline constexpr char RemoveFromWatchlistClickedUrn[] =
    "app:page:movieDetails:interaction:RemoveFromWatchlistClicked";
inline constexpr char BackClickedUrn[] = "app:page:movieDetails:interaction:BackClicked";
} // namespace MovieDetailsPageUrns

namespace SeriesDetailsPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:seriesDetails:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:seriesDetails:state:ContainerViewed";
inline constexpr char PlayClickedUrn[] = "app:page:seriesDetails:interaction:PlayClicked";
inline constexpr char RestartClickedUrn[] = "app:page:seriesDetails:interaction:RestartClicked";
inline constexpr char AssetClickedUrn[] = "app:page:seriesDetails:interaction:AssetClicked";
inline constexpr char StartTandroClickedUrn[] = "app:page:seriesDetails:interaction:StartTandroClicked";
inline constexpr char JoinTandroClickedUrn[] = "app:page:seriesDetails:interaction:JoinTandroClicked";
inline constexpr char AddToWatchlistClickedUrn[] = "app:page:seriesDetails:interaction:AddToWatchlistClicked";
inline constexpr char RemoveFromWatchlistClickedUrn[] =
    "app:page:seriesDetails:interaction:RemoveFromWatchlistClicked";
inline constexpr char SeasonsContainerClickedUrn[] =
    "app:page:seriesDetails:interaction:SeasonsContainerClicked";
inline constexpr char ExtrasContainerClickedUrn[] =
    "app:page:seriesDetails:interaction:ExtrasContainerClicked";
inline constexpr char RelatedContainerClickedUrn[] =
    "app:page:seriesDetails:interaction:RelatedContainerClicked";
inline constexpr char DetailsContainerClickedUrn[] =
    "app:page:seriesDetails:interaction:DetailsContainerClicked";
inline constexpr char BackClickedUrn[] = "app:page:seriesDetails:interaction:BackClicked";
} // namespace SeriesDetailsPageUrns

namespace EventDetailsPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:eventDetails:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:eventDetails:state:ContainerViewed";
inline constexpr char PlayClickedUrn[] = "app:page:eventDetails:interaction:PlayClicked";
inline constexpr char ResumeClickedUrn[] = "app:page:eventDetails:interaction:ResumeClicked";
inline constexpr char RestartClickedUrn[] = "app:page:eventDetails:interaction:RestartClicked";
inline constexpr char AddToWatchlistClickedUrn[] = "app:page:eventDetails:interaction:AddToWatchlistClicked";
inline constexpr char RemoveFromWatchlistClickedUrn[] =
    "app:page:eventDetails:interaction:RemoveFromWatchlistClicked";
} // namespace EventDetailsPageUrns

namespace TandroRoomPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:tandroRoom:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:tandroRoom:state:ContainerViewed";
inline constexpr char LeaveTandroClickedUrn[] = "app:page:tandroRoom:interaction:LeaveTandroClicked";
inline constexpr char StartStreamClickedUrn[] = "app:page:tandroRoom:interaction:StartStreamClicked";
inline constexpr char JoinStreamClickedUrn[] = "app:page:tandroRoom:interaction:JoinStreamClicked";
inline constexpr char AutoJoinStreamClickedUrn[] = "app:page:tandroRoom:interaction:AutoJoinStreamClicked";
inline constexpr char ChangeEpisodeClickedUrn[] = "app:page:tandroRoom:interaction:ChangeEpisodeClicked";
} // namespace TandroRoomPageUrns

namespace ProfileSelectionPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:profileSelection:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:profileSelection:state:ContainerViewed";
inline constexpr char ProfileClickedUrn[] = "app:page:profileSelection:interaction:ProfileClicked";
inline constexpr char CreateProfileClickedUrn[] =
    "app:page:profileSelection:interaction:CreateProfileClicked";
inline constexpr char EditProfilesClickedUrn[] = "app:page:profileSelection:interaction:EditProfilesClicked";
inline constexpr char EditProfileClickedUrn[] = "app:page:profileSelection:interaction:EditProfileClicked";
inline constexpr char DeeplinkErrorUrn[] = "app:page:error:profileSelection:DeeplinkError";
inline constexpr char ProfileSelectionErrorUrn[] = "app:page:error:profileSelection:ProfileSelectionError";
} // namespace ProfileSelectionPageUrns

namespace ProfilePinPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:profilePin:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:profilePin:state:ContainerViewed";
} // namespace ProfilePinPageUrns

namespace EditProfilePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:editProfile:state:Activated";
inline constexpr char SaveClickedUrn[] = "app:page:editProfile:interaction:SaveClicked";
inline constexpr char DeleteClickedUrn[] = "app:page:editProfile:interaction:DeleteClicked";
inline constexpr char UnexpectedErrorUrn[] = "app:page:error:editProfile:UnexpectedError";
inline constexpr char SaveProfileErrorUrn[] = "app:page:error:editProfile:SaveProfileError";
} // namespace EditProfilePageUrns

namespace AddProfilePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:addProfile:state:Activated";
inline constexpr char SaveClickedUrn[] = "app:page:addProfile:interaction:SaveClicked";
inline constexpr char SaveProfileErrorUrn[] = "app:page:error:addProfile:SaveProfileError";
} // namespace AddProfilePageUrns

namespace LegalCenterPageUrns {
inline constexpr char LegalItemLoadedUrn[] = "app:page:legalCenter:state:interaction:LegalItemLoaded";
inline constexpr char BackClickedUrn[] = "app:page:legalCenter:state:interaction:BackClicked";
} // namespace LegalCenterPageUrns

namespace VideoPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:videoPlayer:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:videoPlayer:state:ContainerViewed";
inline constexpr char PrimaryActivationErrorButtonClickedUrn[] =
    "app:page:videoPlayer:interaction:PrimaryActivationErrorButtonClicked";
inline constexpr char PlaybackEndedUrn[] = "app:page:videoPlayer:interaction:PlaybackEnded";
inline constexpr char PlaybackEndedErrorUrn[] = "app:page:error:videoPlayer:PlaybackEndedError";
} // namespace VideoPageUrns

namespace UpNextPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:upNext:state:Activated";
inline constexpr char PageResumedUrn[] = "app:page:upNext:state:Resumed";
inline constexpr char ContainerViewedUrn[] = "app:page:upNext:state:ContainerViewed";
inline constexpr char PlayUpNextClickedUrn[] = "app:page:upNext:interaction:PlayUpNextClicked";
inline constexpr char PlayNextEpisodeClickedUrn[] = "app:page:upNext:interaction:PlayNextEpisodeClicked";
inline constexpr char PlayNextEpisodeAutoJoinedUrn[] =
    "app:page:upNext:interaction:PlayNextEpisodeAutoJoined";
inline constexpr char UpNextAutoPlayedUrn[] = "app:page:upNext:interaction:UpNextAutoPlayed";
inline constexpr char ReturnToVideoClickedUrn[] = "app:page:upNext:interaction:ReturnToVideoClicked";
inline constexpr char SeeMoreClickedUrn[] = "app:page:upNext:interaction:SeeMoreClicked";
inline constexpr char LeaveTandroClickedUrn[] = "app:page:upNext:interaction:LeaveTandroClicked";
inline constexpr char UpNextBackClickedUrn[] = "app:page:upNext:interaction:UpNextBackClicked";
} // namespace UpNextPageUrns

namespace WatchlistPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:watchlist:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:watchlist:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:watchlist:interaction:AssetClicked";
} // namespace WatchlistPageUrns

namespace SettingsPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:settings:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:settings:state:ContainerViewed";
inline constexpr char AppSettingsClickedUrn[] = "app:page:settings:interaction:AppSettingsClicked";
inline constexpr char AccountClickedUrn[] = "app:page:settings:interaction:AccountClicked";
inline constexpr char HelpClickedUrn[] = "app:page:settings:interaction:HelpClicked";
inline constexpr char LegalClickedUrn[] = "app:page:settings:interaction:LegalClicked";
inline constexpr char LogOutClickedUrn[] = "app:page:settings:interaction:LogOutClicked";
} // namespace SettingsPageUrns

namespace LicensePlatePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:licensePlate:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:licensePlate:state:ContainerViewed";
} // namespace LicensePlatePageUrns

namespace PurchaseSuccessPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:purchaseSuccess:state:Activated";
} // namespace PurchaseSuccessPageUrns

namespace CtvActivationPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:ctvActivation:state:Activated";
inline constexpr char LoginSuccessUrn[] = "app:page:ctvActivation:interaction:LoginSuccess";
inline constexpr char LoginFailedUrn[] = "app:page:ctvActivation:interaction:LoginFailed";
} // namespace CtvActivationPageUrns

namespace PasswordLicensePlatePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:passwordLicensePlate:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:passwordLicensePlate:state:ContainerViewed";
inline constexpr char ConfirmClickedUrn[] = "app:page:passwordLicensePlate:interaction:ConfirmClicked";
inline constexpr char ForgotPasswordClickedUrn[] =
    "app:page:passwordLicensePlate:interaction:ForgotPasswordClicked";
inline constexpr char UpArrowClickedUrn[] = "app:page:passwordLicensePlate:interaction:UpArrowClicked";
inline constexpr char DownArrowClickedUrn[] = "app:page:passwordLicensePlate:interaction:DownArrowClicked";
} // namespace PasswordLicensePlatePageUrns

namespace UpdateMaturityRatingPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:accessMatureContent:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:accessMatureContent:state:ContainerViewed";
inline constexpr char ContinueClickedUrn[] = "app:page:accessMatureContent:interaction:ContinueClicked";
inline constexpr char NotNowClickedUrn[] = "app:page:accessMatureContent:interaction:NotNowClicked";
} // namespace UpdateMaturityRatingPageUrns

namespace SetMaturityPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:setMaturity:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:setMaturity:state:ContainerViewed";
inline constexpr char SaveClickedUrn[] = "app:page:setMaturity:interaction:SaveClicked";
inline constexpr char ToggleOnClickedUrn[] = "app:page:setMaturity:interaction:ToggleOnClicked";
inline constexpr char ToggleOffClickedUrn[] = "app:page:setMaturity:interaction:ToggleOffClicked";
} // namespace SetMaturityPageUrns

namespace MaturityRatingPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:maturityRating:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:maturityRating:state:ContainerViewed";
inline constexpr char OkClickedUrn[] = "app:page:maturityRating:interaction:OkClicked";
inline constexpr char ChangeClickedUrn[] = "app:page:maturityRating:interaction:ChangeClicked";
} // namespace MaturityRatingPageUrns

namespace LumraOnboardingSuccessPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:lumraOnboardingSuccess:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:lumraOnboardingSuccess:state:ContainerViewed";
inline constexpr char StartStreamingClickedUrn[] =
    "app:page:lumraOnboardingSuccess:interaction:StartStreamingClicked";
} // namespace LumraOnboardingSuccessPageUrns

namespace OffDevicePurchasePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:offDevicePurchase:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:offDevicePurchase:state:ContainerViewed";
} // namespace OffDevicePurchasePageUrns

namespace CreateProfilePinGatePageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:createProfilePinGate:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:createProfilePinGate:state:ContainerViewed";
inline constexpr char CreateProfilePinClickedUrn[] =
    "app:page:createProfilePinGate:interaction:CreateProfilePinClicked";
inline constexpr char DismissPinCreationClickedUrn[] =
    "app:page:createProfilePinGate:interaction:DismissPinCreationClicked";
} // namespace CreateProfilePinGatePageUrns

namespace CreateProfilePinPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:createProfilePin:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:createProfilePin:state:ContainerViewed";
inline constexpr char CreateProfilePinClickedUrn[] =
    "app:page:createProfilePin:interaction:CreateProfilePinClicked";
} // namespace CreateProfilePinPageUrns

namespace TolvexPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:tolvex:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:tolvex:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:tolvex:interaction:AssetClicked";
} // namespace TolvexPageUrns

namespace SportLeagueCollectionPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:sportLeagueCollection:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:sportLeagueCollection:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:sportLeagueCollection:interaction:AssetClicked";
inline constexpr char TabClickedUrn[] = "app:page:sportLeagueCollection:interaction:TabClicked";
} // namespace SportLeagueCollectionPageUrns

namespace LumraPlusContentTypeLandingPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:lumraPlusContentTypeLanding:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:lumraPlusContentTypeLanding:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:lumraPlusContentTypeLanding:interaction:AssetSelected";
inline constexpr char SetClickedUrn[] = "app:page:lumraPlusContentTypeLanding:interaction:SetSelected";
inline constexpr char TabClickedUrn[] = "app:page:lumraPlusContentTypeLanding:interaction:TabSelected";
} // namespace LumraPlusContentTypeLandingPageUrns

namespace SuperEventPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:superEvent:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:superEvent:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:superEvent:interaction:AssetClicked";
} // namespace SuperEventPageUrns

namespace TeamCollectionPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:teamCollection:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:teamCollection:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:teamCollection:interaction:AssetSelected";
} // namespace TeamCollectionPageUrns

namespace SeeAllPageUrns {
inline constexpr char PageActivatedUrn[] = "app:page:seeAll:state:Activated";
inline constexpr char ContainerViewedUrn[] = "app:page:seeAll:state:ContainerViewed";
inline constexpr char AssetClickedUrn[] = "app:page:seeAll:interaction:AssetClicked";
} // namespace SeeAllPageUrns

} // namespace Pryx::Logic
