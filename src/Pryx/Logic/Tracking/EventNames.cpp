#include "EventNames.h"

#include <QSet>

namespace Pryx::Logic {

namespace {
struct EventsOfPage {
    const char* Page;
    const char* States;
    const char* Interactions = "";
    const char* Errors = "";
};

constexpr EventsOfPage Pages[]{
    {"message", "Activated ContainerViewed", "PrimaryClicked SecondaryClicked"},
    {"welcome",
     "Activated ContainerViewed",
     "FreeTrialClicked LogInClicked",
     "UnexpectedError PurchaseErrorUrn"},
    {"logIn",
     "Activated ContainerViewed PasswordEntryDisplayed",
     "ContinueClicked BackFromEmailClicked BackFromPasswordClicked LogInClicked ForgotPasswordClicked "
     "ShowPasswordClicked",
     "InvalidEmailSyntaxError InvalidPasswordError InvalidCredentialsError UnexpectedError"},
    {"oneTimePasscode", "Activated", "ContinueClicked ResendClicked", "UnexpectedError InvalidPasscodeError"},
    {"accountChangeEmail",
     "Activated",
     "ContinueClicked ForgotPasswordClicked UnexpectedError BackClicked",
     "InvalidEmailError InvalidPasswordError InvalidCredentialsError"},
    {"accountChangePassword",
     "Activated",
     "ForgotPasswordClicked",
     "UnexpectedError InvalidPasswordError InvalidCredentialsError"},
    {"updatePassword",
     "Activated",
     "ContinueClicked ShowPasswordClicked",
     "InvalidPasswordError InvalidCredentialsError PasswordRequiredError UnexpectedError"},
    {"notEntitled",
     "Activated ContainerViewed",
     "CompleteClicked RestartClicked LogOutClicked BackClicked",
     "UnexpectedError LogoutError RefreshError"},
    {"freeTrialConfirmation", "Activated ContainerViewed", "StartWatchingClicked", "UnexpectedError"},
    {"home", "Activated ContainerViewed BackgroundVideoPlaybackStarted", "AssetClicked"},
    {"originals", "Activated ContainerViewed", "AssetClicked"},
    {"brandCollection", "Activated ContainerViewed BackgroundVideoPlaybackStarted", "AssetSelected"},
    {"editorialCollection", "Activated ContainerViewed", "AssetSelected"},
    {"contentTypeLanding", "Activated ContainerViewed", "AssetSelected SetSelected"},
    {"accountSettings",
     "Activated ContainerViewed",
     "ChangeEmailClick ChangePasswordClick LogOutAllDevicesClickUrn"},
    {"search",
     "Activated ContainerViewed",
     "AssetSelected AutoCompleteSuggestionClick SearchCategoryClicked SearchStarted SearchStopped"},
    {"movieDetails",
     "Activated ContainerViewed",
     "PlayClicked RestartClicked AssetClicked UnlockNowClicked StartTandroClicked JoinTandroClicked "
     "AddToWatchlistClicked RemoveFromWatchlistClicked BackClicked"},
    {"seriesDetails",
     "Activated ContainerViewed",
     "PlayClicked RestartClicked AssetClicked StartTandroClicked JoinTandroClicked AddToWatchlistClicked "
     "RemoveFromWatchlistClicked SeasonsContainerClicked ExtrasContainerClicked RelatedContainerClicked "
     "DetailsContainerClicked BackClicked"},
    {"eventDetails",
     "Activated ContainerViewed",
     "PlayClicked ResumeClicked RestartClicked AddToWatchlistClicked RemoveFromWatchlistClicked"},
    {"tandroRoom",
     "Activated ContainerViewed",
     "LeaveTandroClicked StartStreamClicked JoinStreamClicked AutoJoinStreamClicked ChangeEpisodeClicked"},
    {"profileSelection",
     "Activated ContainerViewed",
     "ProfileClicked CreateProfileClicked EditProfilesClicked EditProfileClicked",
     "DeeplinkError ProfileSelectionError"},
    {"profilePin", "Activated ContainerViewed"},
    {"editProfile", "Activated", "SaveClicked DeleteClicked", "UnexpectedError SaveProfileError"},
    {"addProfile", "Activated", "SaveClicked", "SaveProfileError"},
    {"legalCenter", "interaction:LegalItemLoaded interaction:BackClicked"},
    {"videoPlayer",
     "Activated ContainerViewed",
     "PrimaryActivationErrorButtonClicked PlaybackEnded",
     "PlaybackEndedError"},
    {"upNext",
     "Activated Resumed ContainerViewed",
     "PlayUpNextClicked PlayNextEpisodeClicked PlayNextEpisodeAutoJoined UpNextAutoPlayed "
     "ReturnToVideoClicked SeeMoreClicked LeaveTandroClicked UpNextBackClicked"},
    {"watchlist", "Activated ContainerViewed", "AssetClicked"},
    {"settings",
     "Activated ContainerViewed",
     "AppSettingsClicked AccountClicked HelpClicked LegalClicked LogOutClicked"},
    {"licensePlate", "Activated ContainerViewed"},
    {"purchaseSuccess", "Activated"},
    {"ctvActivation", "Activated", "LoginSuccess LoginFailed"},
    {"passwordLicensePlate",
     "Activated ContainerViewed",
     "ConfirmClicked ForgotPasswordClicked UpArrowClicked DownArrowClicked"},
    {"accessMatureContent", "Activated ContainerViewed", "ContinueClicked NotNowClicked"},
    {"setMaturity", "Activated ContainerViewed", "SaveClicked ToggleOnClicked ToggleOffClicked"},
    {"maturityRating", "Activated ContainerViewed", "OkClicked ChangeClicked"},
    {"lumraOnboardingSuccess", "Activated ContainerViewed", "StartStreamingClicked"},
    {"offDevicePurchase", "Activated ContainerViewed"},
    {"createProfilePinGate", "Activated ContainerViewed", "CreateProfilePinClicked DismissPinCreationClicked"
    },
    {"createProfilePin", "Activated ContainerViewed", "CreateProfilePinClicked"},
    {"tolvex", "Activated ContainerViewed", "AssetClicked"},
    {"sportLeagueCollection", "Activated ContainerViewed", "AssetClicked TabClicked"},
    {"lumraPlusContentTypeLanding", "Activated ContainerViewed", "AssetSelected SetSelected TabSelected"},
    {"superEvent", "Activated ContainerViewed", "AssetClicked"},
    {"teamCollection", "Activated ContainerViewed", "AssetSelected"},
    {"seeAll", "Activated ContainerViewed", "AssetClicked"},
};

void Add(QSet<QString>& names, const QString& root, const char* events) {
    for (const QString& event : QString::fromLatin1(events).split(u' ', Qt::SkipEmptyParts))
        names += root + u':' + event;
}

QSet<QString> ReadTable() {
    QSet<QString> names;
    Add(names, "app:startup:state", "AppLaunchStarted AppLaunchCompleted AppResumeStarted AppResumeCompleted"
    );
    Add(names,
        "app:onboarding:state",
        "LogInSuccess SignUpSuccess OneTimePasscodeSuccess CreateNewPasswordSuccess PurchaseSuccess");
    for (const EventsOfPage& row : Pages) {
        const QString page = QString::fromLatin1(row.Page);
        Add(names, "app:page:" + page + ":state", row.States);
        Add(names, "app:page:" + page + ":interaction", row.Interactions);
        Add(names, "app:page:error:" + page, row.Errors);
    }
    return names;
}
} // namespace

bool IsEventName(const QString& eventUrn) {
    static const QSet<QString> names = ReadTable();
    return names.contains(eventUrn);
}

} // namespace Pryx::Logic
