/*
 * Defines the records for playing a video and for what follows it. VideoNavigation is the central
 * one: it holds what to play, where to start, the texts and ratings, and up to two UpNextContent
 * records. Each of those can lead on to another page through a NavigationDetail. The records here
 * list their members as fields, none as local or secret, so that they can be stored with the
 * history.
 */
#pragma once
// What the video and up-next pages are opened with.

#include "Pryx/Logic/Content/Model/Bundles.h"
#include "Pryx/Logic/Navigation/NavigationParameters.h"

namespace Pryx::Logic {

// Shared by the ratings of UpNextContent and the icons of VideoNavigation, so a change of its keys
// touches both.
struct AccessibleImage : RecordOf<AccessibleImage> {
    QString AccessibilityText;
    QUrl ImageUri;

    RECORD(FIELD(AccessibilityText, "accessibilityText"), FIELD(ImageUri, "imageUri"))
};

struct Disclaimer : RecordOf<Disclaimer> {
    QString Description;
    QUrl ImageUri;
    // Off by default: filling in Description alone does not switch it on.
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
    // A text, like SeasonNumber, so "2" and "02" are different, and sorting goes by characters:
    // "10" comes before "2".
    QString EpisodeNumber;
    QString ExperimentToken;
    QString FamilyId;
    bool IsNextEpisode = false;
    bool IsStudioShow = false;
    QUrl LogoImageUri;
    QString MediaId;
    // The type is written with Logic:: because the member bears the same name, which hides the
    // type within the struct. ProgramType and UpNextType do likewise.
    std::optional<Logic::ProgramContentType> ProgramContentType;
    std::optional<Logic::ProgramType> ProgramType;
    List<Ref<AccessibleImage>> Ratings;
    // Not optional, unlike AvailableDate: a run time that was left out cannot be told from one set
    // to the starting value.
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
        FIELD(ExperimentToken, "experimentToken", NoSecret),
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

// FeedSwitch: to another broadcast of the same event.
ENUM(MediaPlaybackIntent, AutoPlay, AutoAdvance, UserAction, UserAdvance, Restart, FeedSwitch)

struct SoundChoice : RecordOf<SoundChoice> {
    QString Language;
    bool IsDescribed = false; // for those who cannot see the picture

    RECORD(FIELD(Language, "language"), FIELD(IsDescribed, "isDescribed"))
};

// A video page also takes a content id alone.
struct VideoNavigation : RecordOf<VideoNavigation> {
    QString Id;              // of what to play: a video's content id, an airing's own
    QString KavoContentId;   // of an airing: the catalogue finds it by this. Null for a video
    QString EncodedFamilyId; // of the film or event, which may have several videos or airings
    MediaProductType ProductType = MediaProductType::Vod;
    MediaPlaybackIntent PlaybackIntent = MediaPlaybackIntent::UserAction;
    bool IsLinear = false;
    bool IsReplay = false;
    bool StartFromBeginning = false;
    // A moment on the clock, while ResumeFrom is a length of time. Both are optional and
    // StartFromBeginning is separate, so the record allows several at once and does not rank them.
    // A ResumeFrom of zero still counts as set.
    std::optional<DateTime> ResumeFromPdt;
    std::optional<TimeSpan> ResumeFrom;                  // where the film has failed that is tried again
    Ref<SoundChoice> Sound;                              // counts before that of the profile
    bool OverrideDefaultBroadcastPrioritization = false; // the user has chosen the broadcast
    QString Title;
    QString Subtitle;
    QString PageId; // in reports, as the next: of the page that hands its session over
    std::optional<QUuid> PageViewId;
    bool IsUpNextDisabled = false;
    bool AutoPlayUpNext = false;
    Ref<Logic::UpNextContent> UpNextContent;
    // Holds the same kind of record as the member above, whose name hides the type within the
    // struct; hence Logic:: again.
    Ref<Logic::UpNextContent> HostUpNextContent;
    // Each of the ids from here to PlayheadId can be absent on its own, so a GroupId does not
    // prove that the other three are set.
    std::optional<QUuid> GroupId;
    std::optional<QUuid> GroupProfileId;
    std::optional<QUuid> GroupDeviceId;
    std::optional<QUuid> PlayheadId;
    // Off unless set, so the rating members below can be filled without the overlay being asked
    // for.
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

    // A new member needs a line here as well. The keys are texts of their own: a renamed member
    // may keep its key, and what was stored under it still fits.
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
        FIELD(ResumeFrom, "resumeFrom"),
        FIELD(Sound, "sound"),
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
