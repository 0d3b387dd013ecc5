/*
 * Finds what to offer after a video and whether it may start by itself. FindAsync asks the content
 * service for the next asset, has it described as an UpNextContent, and lets Relate add what
 * depends on both videos. A viewer in a group then gets an offer that depends on being host or
 * guest; for one alone, the configuration and the viewer's circumstances choose between no offer,
 * one to click and autoplay.
 */
#include "UpNextFinder.h"

#include "MediaDescriber.h"
#include "Pryx/Core/TextExtensions.h"
#include "Pryx/Logic/Strings/DatePattern.h"

namespace Pryx::Logic {

namespace {
constexpr int BackgroundImageWidth = 1920;
constexpr int LogoImageWidth = 546;
constexpr int RatingIconHeight = 23;

// Compares the configured names with the enumerator's own name, ignoring case, so an entry that
// names no enumerator has no effect.
template <class Type>
bool IsListed(const List<QString>& names, Type type) {
    return std::ranges::any_of(names, [=](const QString& name) {
        return Core::AreEqualIgnoringCase(name, NameOf(type));
    });
}

// Picks the first item that is present: from absent, A, B it returns A. An absent result, Stop, or
// a list without any present item gives nothing, which callers take as no next title.
Ref<KavoAsset> GetUpNextAsset(const Ref<UpNextResult>& result) {
    if (!result || result->UpNextType == UpNextType::Stop)
        return {};
    const auto first =
        std::ranges::find_if(result->Items, [](const Ref<KavoAsset>& item) { return bool(item); });
    return first == result->Items.end() ? nullptr : *first;
}

// Only a sneak peek that leads from an episode to a promotion has a date: the moment the parent of
// the target appears, turned into local time.
std::optional<DateTime> GetSneakPeekDate(const UpNextResult& result) {
    const bool leadsFromEpisodeToPromotion =
        MemberOf(result.ItemFrom, &UpNextItem::ProgramType) == ProgramType::Episode &&
        MemberOf(result.ItemTo, &UpNextItem::ProgramType) == ProgramType::Promotional;
    if (result.UpNextType != UpNextType::SneakPeek || !leadsFromEpisodeToPromotion)
        return {};
    const auto date =
        MemberOf(result.ParentItemTo, &UpNextParentItem::CurrentAvailability, &Availability::Appears);
    return date ? std::optional(ToLocalTime(*date)) : std::nullopt;
}

// What the offer says of the way from one video to the next.
void Relate(
    UpNextContent& content, const KavoVideo& source, const KavoAsset& next, const UpNextResult& result
) {
    const bool isEpisode = content.ProgramType == ProgramType::Episode;
    content.UpNextType = result.UpNextType;
    content.ExperimentToken = result.ExperimentToken;
    // All three conditions count: a film that follows in sequence is no next episode, nor is an
    // episode that is offered after a film.
    content.IsNextEpisode = result.UpNextType == UpNextType::Sequential && isEpisode && source.IsEpisode();
    content.SourceTitle = source.TitleOrSeriesTitle();
    content.SourceAccessibleTitle = source.IsEpisode() ? source.SeriesProgramTitle() : source.Title();
    content.AvailableDate = GetSneakPeekDate(result);
    // A recommended episode stands for its whole series, so the series texts replace those that
    // Describe took from the episode. This must therefore run after Describe.
    if (isEpisode && result.UpNextType == UpNextType::Recommendation) {
        content.Description =
            FirstNonNullOrWhiteSpace({next.SeriesBriefDescription(), next.SeriesMediumDescription()});
        content.Title = next.SeriesTitle();
    }
}
} // namespace

UpNextPlayState DetermineUpNextPlayState(
    const KavoVideo& currentVideo,
    const Ref<KavoAsset>& upNextAsset,
    UpNextType type,
    const UpNextCircumstances& circumstances
) {
    // Saving data on a mobile connection withholds even the offer to click; either condition alone
    // does not.
    if (!upNextAsset || (circumstances.DataUsage == DataUsageType::SaveData && circumstances.IsMobile))
        return UpNextPlayState::DoNotShow;
    const auto next = upNextAsset.As<KavoVideo>();
    const bool isNextEpisode =
        next && next->IsEpisode() && currentVideo.IsEpisode() && type == UpNextType::Sequential;
    // Only the next episode of a series can start by itself. A film or a recommended episode waits
    // for a click, and so does a next episode when autoplay is off or the binge limit is passed.
    return isNextEpisode && circumstances.IsAutoplayEnabled && circumstances.IsWithinBingeLimits
        ? UpNextPlayState::AutoPlay
        : UpNextPlayState::ClickToPlay;
}

bool IsUpNextAllowed(
    const Config::UpNextConfiguration& configuration, const KavoVideo& source, UpNextType type
) {
    // A promotion that leads to a sneak peek gets past the list of program types, but not past the
    // other two conditions. With Promotional on that list, a promotion may still lead to a sneak
    // peek but not to a recommendation.
    const bool leadsToSneakPeek =
        source.ProgramType == ProgramType::Promotional && type == UpNextType::SneakPeek;
    return !IsListed(configuration.DisabledUpNextTypes, type) &&
        (leadsToSneakPeek || !IsListed(configuration.DisabledProgramTypes, source.ProgramType)) &&
        (configuration.IsEnabledForStudioShows || !source.IsStudioShow());
}

UpNextFinder::UpNextFinder(Needs needs) : needs_(std::move(needs)) {}

Task<UpNextOffer> UpNextFinder::FindAsync(
    Ref<KavoVideo> source, UpNextViewer viewer, CancellationToken cancellation
) {
    const auto result = co_await needs_.Content->GetUpNextByContentIdAsync(source->ContentId, cancellation);
    const Ref<KavoAsset> next = GetUpNextAsset(result);
    Ref<UpNextContent> content;
    // A next asset exists only if the result does, so the result needs no test of its own here,
    // nor below where content is present.
    if (next && (content = co_await GetUpNextContentAsync(next, cancellation)))
        Relate(*content, *source, *next, *result);

    // Neither the configuration nor the binge limit is asked in a group. After a film with a
    // recommendation, the host gets the recommendation first and the film itself second, while a
    // guest gets the film in both places. A next episode takes the second place for host and guest
    // alike.
    if (viewer.IsInGroup) {
        const auto itself = co_await GetUpNextContentAsync(source, cancellation);
        const bool goesOn = content && content->IsNextEpisode;
        co_return UpNextOffer{viewer.IsHost && content ? content : itself, goesOn ? content : itself};
    }
    const UpNextPlayState state =
        content ? GetPlayState(*source, next, result->UpNextType, viewer) : UpNextPlayState::DoNotShow;
    // DoNotShow drops content that was already found, so an offer without content also has no
    // autoplay.
    co_return UpNextOffer{
        .Content = state == UpNextPlayState::DoNotShow ? nullptr : content,
        .AutoPlay = state == UpNextPlayState::AutoPlay
    };
}

UpNextPlayState UpNextFinder::GetPlayState(
    const KavoVideo& source, const Ref<KavoAsset>& next, UpNextType type, const UpNextViewer& viewer
) const {
    // Comes first, so that a type or program the configuration rules out is refused before the
    // binge limit and the connection are asked.
    if (!IsUpNextAllowed(*needs_.Configuration, source, type))
        return UpNextPlayState::DoNotShow;
    const UpNextCircumstances circumstances{
        .IsAutoplayEnabled = viewer.IsAutoplayEnabled,
        .IsWithinBingeLimits = needs_.BingeLimit->IsWithinBingeLimits(),
        .IsMobile = needs_.Connectivity->Kind() == System::ConnectionKind::Cellular,
    };
    return DetermineUpNextPlayState(source, next, type, circumstances);
}

Task<Ref<UpNextContent>> UpNextFinder::GetUpNextContentAsync(
    Ref<KavoAsset> asset, CancellationToken cancellation
) {
    // Only videos can be described. Another kind of asset raises an alert and yields null, which
    // FindAsync treats like having no next title.
    const auto video = asset.As<KavoVideo>();
    if (!video) {
        Alert("Up Next data type not supported " + asset->Type);
        co_return nullptr;
    }
    const auto content = Describe(video);
    if (video->Ratings.empty())
        co_return content;
    // Only the first rating is used. In the listed regions its advisories come with it, elsewhere
    // it stands alone.
    const Ref<Rating> rating = video->Ratings[0];
    if (co_await ShouldShowAdvisoriesInMetadataRatingsListAsync(cancellation))
        content->Ratings = ToAccessibleImages(
            needs_.Ratings->GetRatingAndAdvisoryViewModels(rating, RatingIconHeight, RatingIconHeight)
        );
    else
        content->Ratings = ToAccessibleImages({needs_.Ratings->GetRatingViewModel(rating, RatingIconHeight)});
    co_return content;
}

// Fills in what follows from the video alone, so it serves both for the next title and for the
// source that a group is offered.
Ref<UpNextContent> UpNextFinder::Describe(const Ref<KavoVideo>& video) const {
    const Config::UpNextImagePurposes& purposes = *needs_.Configuration->UpNextImagePurposes;
    const auto background = video->Images.Find(ImageSearch{
        .Purposes = purposes.BackgroundPurposes,
        .AspectRatio = AspectRatios::SixteenByNine,
        .SourceEntity = "program",
        .FallbackSourceEntity = "series",
    });
    const auto logo = video->Images.Find(ImageSearch{purposes.LogoPurposes, AspectRatios::SixteenByNine});
    const DisplayFormatter& formatter = *needs_.Texts->Formatter();

    const auto content = New<UpNextContent>();
    content->ContentId = video->ContentId;
    // MediaId() is called only where there is metadata.
    content->MediaId = video->MediaMetadata ? video->MediaId() : "";
    content->Type = video->Type;
    // Relate sets the type for a next title. The source itself, as offered in a group, does not go
    // through Relate and keeps Unknown.
    content->UpNextType = UpNextType::Unknown;
    content->ProgramType = video->ProgramType;
    content->ProgramContentType = video->ProgramContentType;
    content->IsStudioShow = video->IsStudioShow();
    content->EncodedFamilyId = video->EncodedFamilyId();
    // The video's own series id is preferred, and a blank one gives way to that of its parent.
    content->EncodedSeriesId =
        FirstNonNullOrWhiteSpace({video->EncodedSeriesId, video->ParentEncodedSeriesId()});
    content->SeeMoreDetails = needs_.Navigation->GetDetailPageAndParameter(video);
    content->BackgroundImageUri = needs_.Addresses->GetImageUri(background, BackgroundImageWidth);
    content->LogoImageUri = needs_.Addresses->GetImageUri(logo, LogoImageWidth, ImageFormat::Png);
    content->Title = video->IsEpisode() ? needs_.Texts->SeriesFormattedTitleText(*video) : video->Title();
    content->Description =
        FirstNonNullOrWhiteSpace({video->ProgramBriefDescription(), video->ProgramMediumDescription()});
    content->Year = needs_.Texts->Year(*video);
    content->RunTime = video->RunTime();
    content->SeriesName = video->SeriesTitle();
    content->SeasonNumber = formatter.Format(video->SeasonSequenceNumber);
    content->EpisodeNumber = formatter.Format(video->EpisodeSequenceNumber);
    content->EpisodeName = video->SeriesProgramTitle();
    return content;
}

Task<bool> UpNextFinder::ShouldShowAdvisoriesInMetadataRatingsListAsync(CancellationToken cancellation) {
    const auto session = co_await needs_.Viewer->GetSessionAsync(cancellation);
    if (!session)
        co_return false;
    // The portability location outranks the other: with DE in the first and FR in the second, DE
    // is looked up. Without a session the answer is already no.
    const auto place = session->PortabilityLocation ? session->PortabilityLocation->CountryCode
        : session->Location                         ? session->Location->CountryCode
                                                    : QString();
    const List<QString>& regions = needs_.RatingsConfiguration->DetailMetadataAdvisoryRegionCodes;
    co_return Contains(regions, place);
}

} // namespace Pryx::Logic
