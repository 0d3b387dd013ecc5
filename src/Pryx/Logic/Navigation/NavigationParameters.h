#pragma once
// What pages and modals are opened with: one record for each that takes more than an id. They lie in the
// history, which outlasts the process: a new record has its line in RegisterNavigationTypes. Members marked
// Secret are never written, so that a page asks for them again after a restart.

#include "Kest/Sdk/Identity/IdentityModels.h"
#include "Kest/Sdk/Orchestration/Models/SignIn.h"
#include "NavigationPages.h"
#include "Pryx/Logic/Content/Model/Bundles.h"

namespace Pryx::Logic {

void RegisterNavigationTypes(); // at the start

using Kest::Sdk::Identity::Kest::OneTimePasscodeRequestReason;
using Kest::Sdk::Orchestration::Models::AuthenticateReason;

// Any of these records, a text or a number, inside another record.
struct NavigationParameter : Value {
    using Value::Value;
    NavigationParameter() = default;
    NavigationParameter(Value value) : Value(std::move(value)) {}

    void Read(const Json& json);
    Json Write() const;
};

// ---- Accounts and signing in

struct AccountChangeEmailNavigation : RecordOf<AccountChangeEmailNavigation> {
    QString ActionGrant;

    RECORD(FIELD(ActionGrant, "actionGrant", Secret))
};

ENUM(LogoutAllDevicesReason, Undefined, PasswordChanged, EmailChanged)

struct LogoutAllDevicesNavigation : RecordOf<LogoutAllDevicesNavigation> {
    LogoutAllDevicesReason Reason = LogoutAllDevicesReason::Undefined;

    RECORD(FIELD(Reason, "reason"))
};

ENUM(LogInState, Email, Password)

struct LogInNavigation : RecordOf<LogInNavigation> {
    bool AllowSignUp = false;
    bool CanNavigateBack = false;
    Logic::LogInState LogInState = Logic::LogInState::Email;

    RECORD(
        FIELD(AllowSignUp, "allowSignUp"),
        FIELD(CanNavigateBack, "canNavigateBack"),
        FIELD(LogInState, "logInState")
    )
};

struct LicensePlateNavigation : RecordOf<LicensePlateNavigation> {
    bool IsSignUp = false;

    RECORD(FIELD(IsSignUp, "isSignUp"))
};

struct MarketingOptInNavigation : RecordOf<MarketingOptInNavigation> {
    QString Email;

    RECORD(FIELD(Email, "email"))
};

struct UpdatePasswordNavigation : RecordOf<UpdatePasswordNavigation> {
    QString ActionGrant;
    bool CanNavigateBack = true;
    bool IsLoggingIn = false;

    RECORD(
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(CanNavigateBack, "canNavigateBack"),
        FIELD(IsLoggingIn, "isLoggingIn")
    )
};

struct OneTimePassCodeNavigation : RecordOf<OneTimePassCodeNavigation> {
    OneTimePassCodeNavigation() = default;
    explicit OneTimePassCodeNavigation(const QString& email) : Email(email.trimmed()) {}

    QString Email;
    bool IsResetPasswordRequired = false;
    OneTimePasscodeRequestReason Reason = OneTimePasscodeRequestReason::Authenticate;

    RECORD(
        FIELD(Email, "email"),
        FIELD(IsResetPasswordRequired, "isResetPasswordRequired"),
        FIELD(Reason, "reason")
    )
};

ENUM(PasswordLicensePlateState, None, ProfileCreationProtected, UpdatedMaturityRating, R21)

struct PasswordLicensePlateNavigation : RecordOf<PasswordLicensePlateNavigation> {
    Logic::PasswordLicensePlateState PasswordLicensePlateState = Logic::PasswordLicensePlateState::None;
    List<AuthenticateReason> Reasons;

    RECORD(FIELD(PasswordLicensePlateState, "passwordLicensePlateState"), FIELD(Reasons, "reasons"))
};

// What a subscriber agrees to when he signs up.
struct PpuLegalAssertion : RecordOf<PpuLegalAssertion> {
    QString DisclosureCode;
    QString DocumentCode;
    QString Title;

    RECORD(
        FIELD(DisclosureCode, "disclosureCode"), FIELD(DocumentCode, "documentCode"), FIELD(Title, "title")
    )
};

struct PpuMarketingAssertion : RecordOf<PpuMarketingAssertion> {
    QString Code;
    bool IsChecked = false;
    QString Text;
    QString TextId;

    RECORD(FIELD(Code, "code"), FIELD(IsChecked, "isChecked"), FIELD(Text, "text"), FIELD(TextId, "textId"))
};

struct PpuAssertions : RecordOf<PpuAssertions> {
    List<Ref<PpuLegalAssertion>> LegalAssertions;
    List<Ref<PpuMarketingAssertion>> MarketingAssertions;
    bool ShouldShowPpuSecurity = false;

    RECORD(
        FIELD(LegalAssertions, "legalAssertions"),
        FIELD(MarketingAssertions, "marketingAssertions"),
        FIELD(ShouldShowPpuSecurity, "shouldShowPpuSecurity")
    )
};

struct PpuAssertionNavigation : RecordOf<PpuAssertionNavigation> {
    Ref<PpuAssertions> Assertions;
    QString CurrentPassword;

    RECORD(FIELD(Assertions, "assertions"), FIELD(CurrentPassword, "currentPassword", Secret))
};

struct LegalSiteDisclosure;

struct LegalCenterNavigation : RecordOf<LegalCenterNavigation> {
    List<Ref<LegalSiteDisclosure>> Disclosures;

    RECORD(LOCAL(Disclosures))
};

// ---- Profiles

struct Profile;

ENUM(AgeVerificationState, R21)

struct AgeVerificationNavigation : RecordOf<AgeVerificationNavigation> {
    AgeVerificationState State = AgeVerificationState::R21;

    RECORD(FIELD(State, "state"))
};

ENUM(CreateProfilePinState, Standard, R21)

struct CreateProfilePinNavigation : RecordOf<CreateProfilePinNavigation> {
    CreateProfilePinState State = CreateProfilePinState::Standard;

    RECORD(FIELD(State, "state"))
};

ENUM(ProfilePinState, Standard, R21)

struct ProfilePinNavigation : RecordOf<ProfilePinNavigation> {
    Ref<Logic::Profile> Profile;
    ProfilePinState State = ProfilePinState::Standard;

    RECORD(LOCAL(Profile), FIELD(State, "state"))
};

struct AvatarSelectionNavigation : RecordOf<AvatarSelectionNavigation> {
    QString AvatarId;
    bool IsNewProfile = false;
    bool IsUserSelected = false;
    Ref<Logic::Profile> Profile;

    RECORD(
        FIELD(AvatarId, "avatarId"),
        FIELD(IsNewProfile, "isNewProfile"),
        FIELD(IsUserSelected, "isUserSelected"),
        LOCAL(Profile)
    )
};

struct MaturityRatingConfirmationNavigation : RecordOf<MaturityRatingConfirmationNavigation> {
    bool HideBackButton = false;

    RECORD(FIELD(HideBackButton, "hideBackButton"))
};

struct UpdateMaturityNavigation : RecordOf<UpdateMaturityNavigation> {
    bool ShowMaturityDecision = false;

    RECORD(FIELD(ShowMaturityDecision, "showMaturityDecision"))
};

// What opens over the first page after signing in.
ENUM(ModalState, None, TvConnectSuccess, OffDeviceSuccess, MaturityRatingConfirmation, PromptToSetProfilePin)

struct ProfileSelectionNavigation : RecordOf<ProfileSelectionNavigation> {
    bool CheckForPconTraveling = false;
    bool HasDeepLink = false;
    bool IsEditProfilesState = false;
    Logic::ModalState ModalState = Logic::ModalState::None;

    RECORD(
        FIELD(CheckForPconTraveling, "checkForPconTraveling"),
        FIELD(HasDeepLink, "hasDeepLink"),
        FIELD(IsEditProfilesState, "isEditProfilesState"),
        FIELD(ModalState, "modalState")
    )
};

// ---- Browsing

struct HomeNavigation : RecordOf<HomeNavigation> {
    bool IsNewProfile = false;
    Logic::ModalState ModalState = Logic::ModalState::None;

    RECORD(FIELD(IsNewProfile, "isNewProfile"), FIELD(ModalState, "modalState"))
};

struct CollectionNavigation : RecordOf<CollectionNavigation> {
    QString ContentClass;
    QString GroupId;
    QString Key;
    QString Slug;
    QString Subtype;

    RECORD(
        FIELD(ContentClass, "contentClass"),
        FIELD(GroupId, "groupId"),
        FIELD(Key, "key"),
        FIELD(Slug, "slug"),
        FIELD(Subtype, "subtype")
    )
};

struct BrandLandingCollectionNavigation : RecordOf<BrandLandingCollectionNavigation, CollectionNavigation> {
    QUrl LogoImageUri;
    QUrl SplashImageUri;
    QUrl SplashVideoUri;
    QString Title;

    RECORD(
        FIELD(LogoImageUri, "logoImageUri"),
        FIELD(SplashImageUri, "splashImageUri"),
        FIELD(SplashVideoUri, "splashVideoUri"),
        FIELD(Title, "title")
    )
};

ENUM(ContentLandingType, Movies, Series)

struct ContentTypeLandingNavigation : RecordOf<ContentTypeLandingNavigation> {
    QString CategoryId;
    ContentLandingType Type = ContentLandingType::Movies;

    RECORD(FIELD(CategoryId, "categoryId"), FIELD(Type, "type"))
};

struct DetailsNavigation : RecordOf<DetailsNavigation> {
    bool AddToWatchlist = false;
    QString Id;
    bool IsStudioShow = false;
    std::optional<int> OverrideDetailPromotionScenarioId;
    std::optional<int> TabIndex;

    RECORD(
        FIELD(AddToWatchlist, "addToWatchlist"),
        FIELD(Id, "id"),
        FIELD(IsStudioShow, "isStudioShow"),
        FIELD(OverrideDetailPromotionScenarioId, "overrideDetailPromotionScenarioId"),
        FIELD(TabIndex, "tabIndex")
    )
};

struct EarlyAccessPurchaseNavigation : RecordOf<EarlyAccessPurchaseNavigation> {
    QUrl BackgroundImageUri;
    QString EncodedFamilyId;
    QString MediaId;
    QString Region;

    RECORD(
        FIELD(BackgroundImageUri, "backgroundImageUri"),
        FIELD(EncodedFamilyId, "encodedFamilyId"),
        FIELD(MediaId, "mediaId"),
        FIELD(Region, "region")
    )
};

// ---- Watching together

struct TandroNavigation : RecordOf<TandroNavigation> {
    QUuid GroupId;
    bool RefreshGroupState = false;

    RECORD(FIELD(GroupId, "groupId"), FIELD(RefreshGroupState, "refreshGroupState"))
};

struct TandroChangeEpisodeNavigation : RecordOf<TandroChangeEpisodeNavigation> {
    QString EncodedSeriesId;
    QString InitialEpisodeId;
    QString InitialSeasonId;

    RECORD(
        FIELD(EncodedSeriesId, "encodedSeriesId"),
        FIELD(InitialEpisodeId, "initialEpisodeId"),
        FIELD(InitialSeasonId, "initialSeasonId")
    )
};

// ---- Playback

// A page to reach next, with what it is opened with.
struct NavigationDetail : RecordOf<NavigationDetail> {
    NavigationPage Page = NavigationPage::HomePage;
    NavigationParameter Parameter;

    RECORD(FIELD(Page, "page"), FIELD(Parameter, "parameter"))
};

struct AccessibleImage : RecordOf<AccessibleImage> {
    QString AccessibilityText;
    QUrl ImageUri;

    RECORD(FIELD(AccessibilityText, "accessibilityText"), FIELD(ImageUri, "imageUri"))
};

struct Disclaimer : RecordOf<Disclaimer> {
    QString Description;
    QUrl ImageUri;
    bool ShowDescription = false;

    RECORD(
        FIELD(Description, "description"),
        FIELD(ImageUri, "imageUri"),
        FIELD(ShowDescription, "showDescription")
    )
};

// What is offered after a video.
struct UpNextContent : RecordOf<UpNextContent> {
    std::optional<DateTime> AvailableDate;
    QUrl BackgroundImageUri;
    QString ContentId;
    QString Description;
    QString EncodedFamilyId;
    QString EncodedSeriesId;
    QString EpisodeName;
    QString EpisodeNumber;
    QString ExperimentToken;
    QString FamilyId;
    bool IsNextEpisode = false;
    bool IsStudioShow = false;
    QUrl LogoImageUri;
    QString MediaId;
    std::optional<Logic::ProgramContentType> ProgramContentType;
    std::optional<Logic::ProgramType> ProgramType;
    List<Ref<AccessibleImage>> Ratings;
    TimeSpan RunTime{};
    QString SeasonNumber;
    Ref<NavigationDetail> SeeMoreDetails;
    QString SeriesName;
    QString SourceAccessibleTitle;
    QString SourceTitle;
    QString Title;
    QString Type;
    Logic::UpNextType UpNextType = Logic::UpNextType::Sequential;
    QString Year;

    RECORD(
        FIELD(AvailableDate, "availableDate"),
        FIELD(BackgroundImageUri, "backgroundImageUri"),
        FIELD(ContentId, "contentId"),
        FIELD(Description, "description"),
        FIELD(EncodedFamilyId, "encodedFamilyId"),
        FIELD(EncodedSeriesId, "encodedSeriesId"),
        FIELD(EpisodeName, "episodeName"),
        FIELD(EpisodeNumber, "episodeNumber"),
        FIELD(ExperimentToken, "experimentToken"),
        FIELD(FamilyId, "familyId"),
        FIELD(IsNextEpisode, "isNextEpisode"),
        FIELD(IsStudioShow, "isStudioShow"),
        FIELD(LogoImageUri, "logoImageUri"),
        FIELD(MediaId, "mediaId"),
        FIELD(ProgramContentType, "programContentType"),
        FIELD(ProgramType, "programType"),
        FIELD(Ratings, "ratings"),
        FIELD(RunTime, "runTime"),
        FIELD(SeasonNumber, "seasonNumber"),
        FIELD(SeeMoreDetails, "seeMoreDetails"),
        FIELD(SeriesName, "seriesName"),
        FIELD(SourceAccessibleTitle, "sourceAccessibleTitle"),
        FIELD(SourceTitle, "sourceTitle"),
        FIELD(Title, "title"),
        FIELD(Type, "type"),
        FIELD(UpNextType, "upNextType"),
        FIELD(Year, "year")
    )
};

ENUM(MediaPlaybackIntent, AutoPlay, AutoAdvance, UserAction, UserAdvance, Restart, FeedSwitch)

// A video page also takes a content id alone.
struct VideoNavigation : RecordOf<VideoNavigation> {
    QString Id;
    QString KavoContentId;
    QString EncodedFamilyId;
    MediaProductType ProductType = MediaProductType::Vod;
    MediaPlaybackIntent PlaybackIntent = MediaPlaybackIntent::UserAction;
    bool IsLinear = false;
    bool IsReplay = false;
    bool StartFromBeginning = false;
    std::optional<DateTime> ResumeFromPdt;
    bool OverrideDefaultBroadcastPrioritization = false;
    QString Title;
    QString Subtitle;
    QString PageId;
    std::optional<QUuid> PageViewId;
    bool IsUpNextDisabled = false;
    bool AutoPlayUpNext = false;
    Ref<Logic::UpNextContent> UpNextContent;
    Ref<Logic::UpNextContent> HostUpNextContent;
    std::optional<QUuid> GroupId;
    std::optional<QUuid> GroupProfileId;
    std::optional<QUuid> GroupDeviceId;
    std::optional<QUuid> PlayheadId;
    bool ShowRatingOverlay = false;
    QUrl RatingImageUri;
    QString RatingValue;
    QString RatingWarningSectionPreBold;
    QString RatingWarningSectionBold;
    QString RatingWarningSectionPostBold;
    List<Ref<AccessibleImage>> RatingAndAdvisoryIcons;
    List<QString> Advisories;
    QString AdvisoriesAccessibilityText;
    List<QString> AdditionalRatingInfo;
    List<Ref<Disclaimer>> Disclaimers;

    RECORD(
        FIELD(Id, "id"),
        FIELD(KavoContentId, "kavoContentId"),
        FIELD(EncodedFamilyId, "encodedFamilyId"),
        FIELD(ProductType, "productType"),
        FIELD(PlaybackIntent, "playbackIntent"),
        FIELD(IsLinear, "isLinear"),
        FIELD(IsReplay, "isReplay"),
        FIELD(StartFromBeginning, "startFromBeginning"),
        FIELD(ResumeFromPdt, "resumeFromPdt"),
        FIELD(OverrideDefaultBroadcastPrioritization, "overrideDefaultBroadcastPrioritization"),
        FIELD(Title, "title"),
        FIELD(Subtitle, "subtitle"),
        FIELD(PageId, "pageId"),
        FIELD(PageViewId, "pageViewId"),
        FIELD(IsUpNextDisabled, "isUpNextDisabled"),
        FIELD(AutoPlayUpNext, "autoPlayUpNext"),
        FIELD(UpNextContent, "upNextContent"),
        FIELD(HostUpNextContent, "hostUpNextContent"),
        FIELD(GroupId, "groupId"),
        FIELD(GroupProfileId, "groupProfileId"),
        FIELD(GroupDeviceId, "groupDeviceId"),
        FIELD(PlayheadId, "playheadId"),
        FIELD(ShowRatingOverlay, "showRatingOverlay"),
        FIELD(RatingImageUri, "ratingImageUri"),
        FIELD(RatingValue, "ratingValue"),
        FIELD(RatingWarningSectionPreBold, "ratingWarningSectionPreBold"),
        FIELD(RatingWarningSectionBold, "ratingWarningSectionBold"),
        FIELD(RatingWarningSectionPostBold, "ratingWarningSectionPostBold"),
        FIELD(RatingAndAdvisoryIcons, "ratingAndAdvisoryIcons"),
        FIELD(Advisories, "advisories"),
        FIELD(AdvisoriesAccessibilityText, "advisoriesAccessibilityText"),
        FIELD(AdditionalRatingInfo, "additionalRatingInfo"),
        FIELD(Disclaimers, "disclaimers")
    )
};

} // namespace Pryx::Logic
