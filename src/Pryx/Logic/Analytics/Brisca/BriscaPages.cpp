/*
 * Holds the table that ties page events to the name under which they are reported, together with
 * the rules that work out a name where a fixed one will not do. The mapper reads the table once to
 * register a handler for each URN in it. A rule runs later, when an event arrives, and reads that
 * event's own variables. It answers either with a name, and the event is sent, or with an empty
 * optional, and the mapper drops the event. The rules keep no state between calls, so the order of
 * events does not matter to them.
 */
#include "BriscaPages.h"

#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Navigation/MessageNavigation.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/TrackedGroup.h"

namespace Pryx::Logic {

namespace {
using Names = Config::BriscaPageNames;
using Name = std::optional<QString>;
constexpr auto Error = Core::LogLevel::Error;

// Names the log-in page after the step the user is on. Email gives the name for entering the
// email, and every other state that can be read gives the one for the password, so a state added
// to LogInState later would count as the password step until it gets a case here.
Name GetLogInPageName(const Names& names, const Values& variables) {
    if (const auto state = Read<LogInState>(variables, TrackingKeys::LogInState))
        return state == LogInState::Email ? names.LogInEnterEmailPageName : names.LogInEnterPasswordPageName;
    LogFlaw(
        "The LogInState parameter was missing, it is a required field for tracking login page events.", Error
    );
    // This is an optional that holds a text, not an empty optional, so the mapper's test succeeds
    // and the event still goes out. Returning Name() here would drop the page view, the container
    // view and the button clicks of the log-in page whenever the state is missing.
    return "";
}

// Users with and without an expired entitlement land on the same page, which is reported as
// restarting a subscription for the former and as completing one for the latter. One of the two
// names is always returned, so this rule drops no event.
Name GetNotEntitledPageName(const Names& names, const Values& variables) {
    return HasExpiredEntitlement(variables) ? names.RestartSubscriptionPageName
                                            : names.CompleteSubscriptionPageName;
}

// The page serves both signing up and logging in, and IsInSignUpMode decides between the two
// names. Unless that flag is set, the page counts as the one for logging in.
Name GetLicensePlatePageName(const Names& names, const Values& variables) {
    return IsSet(variables, TrackingKeys::IsInSignUpMode) ? names.LicensePlateSignUpPageName
                                                          : names.LicensePlateLogInPageName;
}

// Two views share one set of URNs, and IsInLicensePlateSubView tells them apart. The license plate
// view gets the same name that GetLicensePlatePageName gives for logging in. Only the page view
// and the container view use this rule; the clicks of the page have fixed names in the table.
Name GetPasswordPageName(const Names& names, const Values& variables) {
    return IsSet(variables, TrackingKeys::IsInLicensePlateSubView) ? names.LicensePlateLogInPageName
                                                                   : names.ConfirmPasswordPageName;
}

Name GetProfilePinPageName(const Names& names, const Values& variables) {
    // Read gives an optional, and an empty one is unequal to every value. A missing state
    // therefore makes isR21 false and the ordinary PIN name is used, with no line in the log from
    // this rule.
    const bool isR21 =
        Read<ProfilePinState>(variables, TrackingKeys::ProfilePinState) == ProfilePinState::R21;
    return isR21 ? names.R21ProfilePinPageName : names.ProfilePinPageName;
}

// Names the room after the user's part in it, host or guest. The answer is sought first in the
// group object and then in a separate flag, and the user counts as a guest when neither has it.
Name GetTandroPageName(const Names& names, const Values& variables) {
    const auto group = ReadObject<TrackedGroup>(variables, TrackingKeys::CurrentTandro);
    // The group wins when there is one, and IsTandroHost is then not read at all. The result is an
    // optional bool with three states: host, guest and unknown.
    const auto isHost = group ? group->IsHost : Read<bool>(variables, TrackingKeys::IsTandroHost);
    // This asks whether an answer exists, not whether it is yes. For a group whose IsHost is
    // false, isHost holds false, so !isHost is false and nothing is logged.
    if (!isHost)
        LogFlaw("The value indicating if the user is a Tandro host was not present.", Error);
    // The comparison with true is needed because the optional alone would test as true for a guest
    // as well. Holding true gives the host's name; holding false, or nothing at all, gives the
    // guest's, so an event without the information is logged as a flaw and still sent.
    return isHost == true ? names.HostTandroRoomPageName : names.GuestTandroRoomPageName;
}

// Reads the kind of message for the two rules below and logs when it is missing. The empty
// optional is passed on, and as it equals no MessageType, both callers then answer with no name
// and the event is not sent.
std::optional<MessageType> GetMessageType(const Values& variables) {
    const auto type = Read<MessageType>(variables, TrackingKeys::MessageType);
    if (!type)
        LogFlaw(
            "The MessageType parameter was missing, it is a required field for tracking message page events.",
            Error
        );
    return type;
}

// Only two kinds of message are reported. Any other gets an empty optional, which keeps its page
// view, its container view and its primary click from being sent. To report a further kind, give
// it a name here, and in GetRejoinPageName too if its secondary button is to count.
Name GetMessagePageName(const Names& names, const Values& variables) {
    // Kept in a variable because it is compared twice: a second call would log a missing type
    // twice.
    const auto type = GetMessageType(variables);
    if (type == MessageType::RejoinTandro)
        return names.RejoinTandroModalPageName;
    return type == MessageType::KoreaVerifyAgeMessage ? names.AgeVerificationModalPageName : Name();
}

// Serves the secondary button of a message, which counts only for RejoinTandro. For
// KoreaVerifyAgeMessage the page view and the primary click get a name from GetMessagePageName,
// but a press of the secondary button gets none here and is dropped.
Name GetRejoinPageName(const Names& names, const Values& variables) {
    return GetMessageType(variables) == MessageType::RejoinTandro ? names.RejoinTandroModalPageName : Name();
}
} // namespace

// Builds the whole table anew on each call and returns it by value. The entries hold the URNs as
// bare pointers, so the strings must outlive the table. A new page needs only an entry here,
// unless it has rules of its own, as the search has in the mapper.
std::vector<BriscaPage> BriscaPages() {
    // An entry has room for one page view, one container view and one row click, so a page with
    // more of them, or with clicks named by another rule, is split: the player has two entries and
    // the password page three. Name takes a pointer to a member for a fixed name, or a function
    // for a rule. An interaction given as a bare URN is a Button with Select; braces set another
    // element or engagement. A field left out stays null or empty and registers nothing.
    return {
        // Playback
        {.Name = &Names::VideoPlayerPageName,
         .PageView = VideoPageUrns::PageActivatedUrn,
         .ContainerView = VideoPageUrns::ContainerViewedUrn,
         .Interactions = {VideoPageUrns::PrimaryActivationErrorButtonClickedUrn}},
        {.Name = &Names::VideoPlayerPageName,
         .PageView = UpNextPageUrns::PageResumedUrn,
         .ContainerView = UpNextPageUrns::ContainerViewedUrn,
         .Interactions =
             {UpNextPageUrns::PlayUpNextClickedUrn,
              UpNextPageUrns::PlayNextEpisodeClickedUrn,
              UpNextPageUrns::SeeMoreClickedUrn,
              UpNextPageUrns::LeaveTandroClickedUrn,
              {UpNextPageUrns::UpNextAutoPlayedUrn, ElementType::Button, EngagementType::Autoplay},
              {UpNextPageUrns::PlayNextEpisodeAutoJoinedUrn,
               ElementType::VirtualButton,
               EngagementType::GuestAutoplay}}},
        {.Name = GetTandroPageName,
         .PageView = TandroRoomPageUrns::PageActivatedUrn,
         .ContainerView = TandroRoomPageUrns::ContainerViewedUrn,
         .Interactions =
             {TandroRoomPageUrns::LeaveTandroClickedUrn,
              TandroRoomPageUrns::StartStreamClickedUrn,
              TandroRoomPageUrns::JoinStreamClickedUrn,
              {TandroRoomPageUrns::AutoJoinStreamClickedUrn,
               ElementType::VirtualButton,
               EngagementType::GuestAutoplay}}},

        // Details
        {.Name = &Names::SeriesDetailsPageName,
         .PageView = SeriesDetailsPageUrns::PageActivatedUrn,
         .ContainerView = SeriesDetailsPageUrns::ContainerViewedUrn,
         .Interactions =
             {SeriesDetailsPageUrns::RestartClickedUrn,
              SeriesDetailsPageUrns::PlayClickedUrn,
              SeriesDetailsPageUrns::StartTandroClickedUrn,
              SeriesDetailsPageUrns::JoinTandroClickedUrn,
              SeriesDetailsPageUrns::AddToWatchlistClickedUrn,
              SeriesDetailsPageUrns::RemoveFromWatchlistClickedUrn,
              {SeriesDetailsPageUrns::AssetClickedUrn, ElementType::Tile}}},
        {.Name = &Names::MovieDetailsPageName,
         .PageView = MovieDetailsPageUrns::PageActivatedUrn,
         .ContainerView = MovieDetailsPageUrns::ContainerViewedUrn,
         .Interactions =
             {MovieDetailsPageUrns::RestartClickedUrn,
              MovieDetailsPageUrns::PlayClickedUrn,
              MovieDetailsPageUrns::StartTandroClickedUrn,
              MovieDetailsPageUrns::JoinTandroClickedUrn,
              MovieDetailsPageUrns::AddToWatchlistClickedUrn,
              MovieDetailsPageUrns::RemoveFromWatchlistClickedUrn,
              MovieDetailsPageUrns::UnlockNowClickedUrn,
              {MovieDetailsPageUrns::AssetClickedUrn, ElementType::Tile}}},
        {.Name = &Names::EventDetailsPageName,
         .PageView = EventDetailsPageUrns::PageActivatedUrn,
         .ContainerView = EventDetailsPageUrns::ContainerViewedUrn,
         .Interactions =
             {EventDetailsPageUrns::PlayClickedUrn,
              EventDetailsPageUrns::AddToWatchlistClickedUrn,
              EventDetailsPageUrns::RemoveFromWatchlistClickedUrn}},

        // Browsing. The mapper has rules of its own for the containers and the input of the search.
        {.Name = &Names::CollectionPage,
         .PageView = SearchPageUrns::PageActivatedUrn,
         .Interactions =
             {{SearchPageUrns::AssetClickedUrn, ElementType::Tile},
              {SearchPageUrns::AutoCompleteSuggestionClickedUrn, ElementType::SearchTermButton},
              {SearchPageUrns::SearchCategoryClickedUrn, ElementType::SearchCategoryButton}}},
        {.Name = &Names::CollectionPage,
         .PageView = OriginalsPageUrns::PageActivatedUrn,
         .ContainerView = OriginalsPageUrns::ContainerViewedUrn,
         .Interactions = {{OriginalsPageUrns::AssetClickedUrn, ElementType::Tile}}},
        {.Name = &Names::CollectionPage,
         .PageView = SeeAllPageUrns::PageActivatedUrn,
         .ContainerView = SeeAllPageUrns::ContainerViewedUrn,
         .Interactions = {{SeeAllPageUrns::AssetClickedUrn, ElementType::Tile}}},
        {.Name = &Names::CollectionPage,
         .PageView = HomePageUrns::PageActivatedUrn,
         .ContainerView = HomePageUrns::ContainerViewedUrn,
         .RowClick = HomePageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = WatchlistPageUrns::PageActivatedUrn,
         .ContainerView = WatchlistPageUrns::ContainerViewedUrn,
         .RowClick = WatchlistPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = ContentTypeLandingPageUrns::PageActivatedUrn,
         .ContainerView = ContentTypeLandingPageUrns::ContainerViewedUrn,
         .RowClick = ContentTypeLandingPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = BrandCollectionPageUrns::PageActivatedUrn,
         .ContainerView = BrandCollectionPageUrns::ContainerViewedUrn,
         .RowClick = BrandCollectionPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = CollectionPageUrns::PageActivatedUrn,
         .ContainerView = CollectionPageUrns::ContainerViewedUrn,
         .RowClick = CollectionPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = TolvexPageUrns::PageActivatedUrn,
         .ContainerView = TolvexPageUrns::ContainerViewedUrn,
         .RowClick = TolvexPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = SuperEventPageUrns::PageActivatedUrn,
         .ContainerView = SuperEventPageUrns::ContainerViewedUrn,
         .RowClick = SuperEventPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = TeamCollectionPageUrns::PageActivatedUrn,
         .ContainerView = TeamCollectionPageUrns::ContainerViewedUrn,
         .RowClick = TeamCollectionPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = SportLeagueCollectionPageUrns::PageActivatedUrn,
         .ContainerView = SportLeagueCollectionPageUrns::ContainerViewedUrn,
         .Interactions = {{SportLeagueCollectionPageUrns::TabClickedUrn, ElementType::NestedCollectionTab}},
         .RowClick = SportLeagueCollectionPageUrns::AssetClickedUrn},
        {.Name = &Names::CollectionPage,
         .PageView = LumraPlusContentTypeLandingPageUrns::PageActivatedUrn,
         .ContainerView = LumraPlusContentTypeLandingPageUrns::ContainerViewedUrn,
         .Interactions =
             {{LumraPlusContentTypeLandingPageUrns::TabClickedUrn, ElementType::NestedCollectionTab}},
         .RowClick = LumraPlusContentTypeLandingPageUrns::AssetClickedUrn},

        // Messages
        {.Name = GetMessagePageName,
         .PageView = MessagePageUrns::PageActivatedUrn,
         .ContainerView = MessagePageUrns::ContainerViewedUrn,
         .Interactions = {MessagePageUrns::PrimaryClickedUrn}},
        {.Name = GetRejoinPageName, .Interactions = {MessagePageUrns::SecondaryClickedUrn}},

        // Profiles
        {.Name = &Names::ProfileSelectionPageName,
         .PageView = ProfileSelectionPageUrns::PageActivatedUrn,
         .ContainerView = ProfileSelectionPageUrns::ContainerViewedUrn,
         .Interactions =
             {ProfileSelectionPageUrns::EditProfilesClickedUrn,
              ProfileSelectionPageUrns::CreateProfileClickedUrn,
              ProfileSelectionPageUrns::ProfileClickedUrn,
              ProfileSelectionPageUrns::EditProfileClickedUrn}},
        {.Name = GetProfilePinPageName,
         .PageView = ProfilePinPageUrns::PageActivatedUrn,
         .ContainerView = ProfilePinPageUrns::ContainerViewedUrn},
        {.Name = GetPasswordPageName,
         .PageView = PasswordLicensePlatePageUrns::PageActivatedUrn,
         .ContainerView = PasswordLicensePlatePageUrns::ContainerViewedUrn},
        {.Name = &Names::ConfirmPasswordPageName,
         .Interactions =
             {PasswordLicensePlatePageUrns::ConfirmClickedUrn,
              PasswordLicensePlatePageUrns::ForgotPasswordClickedUrn,
              {PasswordLicensePlatePageUrns::DownArrowClickedUrn, ElementType::ArrowDown}}},
        {.Name = &Names::LicensePlateLogInPageName,
         .Interactions = {{PasswordLicensePlatePageUrns::UpArrowClickedUrn, ElementType::ArrowUp}}},
        {.Name = &Names::AccessMatureContentPageName,
         .PageView = UpdateMaturityRatingPageUrns::PageActivatedUrn,
         .ContainerView = UpdateMaturityRatingPageUrns::ContainerViewedUrn,
         .Interactions =
             {UpdateMaturityRatingPageUrns::ContinueClickedUrn, UpdateMaturityRatingPageUrns::NotNowClickedUrn
             }},
        {.Name = &Names::SetMaturityPageName,
         .PageView = SetMaturityPageUrns::PageActivatedUrn,
         .ContainerView = SetMaturityPageUrns::ContainerViewedUrn,
         .Interactions = {SetMaturityPageUrns::SaveClickedUrn}},
        {.Name = &Names::MaturityRatingModalPageName,
         .PageView = MaturityRatingPageUrns::PageActivatedUrn,
         .ContainerView = MaturityRatingPageUrns::ContainerViewedUrn,
         .Interactions = {MaturityRatingPageUrns::OkClickedUrn, MaturityRatingPageUrns::ChangeClickedUrn}},
        {.Name = &Names::LumraOnboardingSuccess,
         .PageView = LumraOnboardingSuccessPageUrns::PageActivatedUrn,
         .ContainerView = LumraOnboardingSuccessPageUrns::ContainerViewedUrn,
         .Interactions = {LumraOnboardingSuccessPageUrns::StartStreamingClickedUrn}},
        {.Name = &Names::CreateProfilePinGatePageName,
         .PageView = CreateProfilePinGatePageUrns::PageActivatedUrn,
         .ContainerView = CreateProfilePinGatePageUrns::ContainerViewedUrn,
         .Interactions =
             {CreateProfilePinGatePageUrns::CreateProfilePinClickedUrn,
              CreateProfilePinGatePageUrns::DismissPinCreationClickedUrn}},
        {.Name = &Names::CreateProfilePinPageName,
         .PageView = CreateProfilePinPageUrns::PageActivatedUrn,
         .ContainerView = CreateProfilePinPageUrns::ContainerViewedUrn,
         .Interactions = {CreateProfilePinPageUrns::CreateProfilePinClickedUrn}},

        // Signing in and subscribing
        {.Name = &Names::WelcomePage,
         .PageView = WelcomePageUrns::PageActivatedUrn,
         .ContainerView = WelcomePageUrns::ContainerViewedUrn,
         .Interactions = {WelcomePageUrns::LogInClickedEventUrn, WelcomePageUrns::FreeTrialClickedEventUrn}},
        {.Name = GetLogInPageName,
         .PageView = LogInPageUrns::PageActivatedUrn,
         .ContainerView = LogInPageUrns::ContainerViewedUrn,
         .Interactions =
             {LogInPageUrns::ContinueClickedUrn,
              LogInPageUrns::ForgotPasswordClickedUrn,
              LogInPageUrns::ShowPasswordClickedUrn,
              LogInPageUrns::LogInClickedUrn}},
        {.Name = GetLogInPageName, .PageView = LogInPageUrns::PasswordEntryDisplayedUrn},
        {.Name = GetLicensePlatePageName,
         .PageView = LicensePlatePageUrns::PageActivatedUrn,
         .ContainerView = LicensePlatePageUrns::ContainerViewedUrn},
        {.Name = &Names::OffDeviceSuccessPageName,
         .PageView = OffDeviceSuccessPageUrns::PageActivatedUrn,
         .ContainerView = OffDeviceSuccessPageUrns::ContainerViewedUrn,
         .Interactions = {OffDeviceSuccessPageUrns::StartWatchingClickedUrn}},
        {.Name = &Names::OffDevicePurchase,
         .PageView = OffDevicePurchasePageUrns::PageActivatedUrn,
         .ContainerView = OffDevicePurchasePageUrns::ContainerViewedUrn},
        {.Name = GetNotEntitledPageName,
         .PageView = NotEntitledPageUrns::PageActivatedUrn,
         .ContainerView = NotEntitledPageUrns::ContainerViewedUrn,
         .Interactions =
             {NotEntitledPageUrns::CompleteClickedUrn,
              NotEntitledPageUrns::RestartClickedUrn,
              NotEntitledPageUrns::LogOutClickedUrn}},

        // Settings
        {.Name = &Names::SettingsPageName,
         .PageView = SettingsPageUrns::PageActivatedUrn,
         .ContainerView = SettingsPageUrns::ContainerViewedUrn,
         .Interactions =
             {SettingsPageUrns::AppSettingsClickedUrn,
              SettingsPageUrns::AccountClickedUrn,
              SettingsPageUrns::HelpClickedUrn,
              SettingsPageUrns::LegalClickedUrn,
              SettingsPageUrns::LogOutClickedUrn}},
        {.Name = &Names::AccountSettingsPageName,
         .PageView = AccountSettingsPageUrns::PageActivatedUrn,
         .ContainerView = AccountSettingsPageUrns::ContainerViewedUrn,
         .Interactions =
             {AccountSettingsPageUrns::ChangeEmailClickedUrn,
              AccountSettingsPageUrns::ChangePasswordClickedUrn,
              AccountSettingsPageUrns::LogOutAllDevicesClickedUrn}},
    };
}

} // namespace Pryx::Logic
