/*
 * Fills in what a room shows of its video. LoadAsync finds the video by its id and hands it to
 * ShowAsync, which gets the series bundle for an episode, stores both and sets the properties. A
 * held bundle marks an episode and chooses between the two Populate methods, which meet again in
 * ShowFacts. Video and bundle are replaced together, after the last await, so a cancelled call
 * leaves the shown title whole.
 */
#include "RoomTitleViewModel.h"

#include "Pryx/Logic/Diagnostics/Exceptions.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

static constexpr int RatingIconHeight = 23;

Task<> RoomTitleViewModel::LoadAsync(QString contentId, CancellationToken cancellation) {
    const auto video = co_await needs_.Content->GetKavoVideoAsync(contentId, cancellation);
    if (!video)
        throw ContentNotFoundException();
    co_await ShowAsync(video, cancellation);
}

Task<> RoomTitleViewModel::ShowAsync(Ref<KavoVideo> video, CancellationToken cancellation) {
    Ref<KavoSeriesBundle> bundle;
    if (const QString seriesId = video->EncodedSeriesId; !seriesId.isEmpty()) {
        bundle = seriesBundle_;
        // Going from one episode to another of the same series reuses the bundle without a
        // request. video_ can be read here, because a held bundle was stored together with a
        // video.
        if (!bundle || video_->EncodedSeriesId != seriesId)
            bundle = co_await needs_.Content->GetSeriesBundleBySeriesIdAsync(seriesId, cancellation);
        if (!bundle || !bundle->Series)
            throw ContentNotFoundException();
    }
    // The call may have been cancelled during the awaits; past this line the shown title is
    // overwritten.
    ThrowIfCancelled(cancellation);
    video_ = video;
    seriesBundle_ = bundle;

    // For an episode the name, artwork and accessible name come from the series, while description
    // and lobby picture stay those of the video.
    const KavoTitle& whole = bundle ? static_cast<const KavoTitle&>(*bundle->Series) : *video;
    // An episode's own ratings win over those of its series. Just the first is shown, and null is
    // passed when neither has one.
    const List<Ref<Rating>>& ratings = video->Ratings.empty() ? whole.Ratings : video->Ratings;
    Ratings()->Reset(needs_.Ratings->GetRatingAndAdvisoryViewModels(
        ratings.empty() ? nullptr : ratings[0], RatingIconHeight, RatingIconHeight
    ));
    SetName(whole.Title());
    SetAccessibilityContentName(needs_.Names->GetContentName(whole));
    SetDescription(
        FirstNonNullOrWhiteSpace({video->ProgramMediumDescription(), video->ProgramBriefDescription()})
    );
    SetTandroLobbyImage(needs_.Pictures->Get(Picture::Lobby, *video, {}));
    SetArtwork(needs_.Pictures->Get(Picture::Background, whole, {}));
    if (bundle)
        PopulateSeriesEpisode();
    else
        PopulateMovieInfo();
    // Detached, so that the title is shown without waiting for the device's formats.
    Detach(TryDisplayMediaFormatsAsync(cancellation), "Unable to show the formats of a title");
}

void RoomTitleViewModel::PopulateMovieInfo() {
    const TimeSpan length = video_->RunTime();
    // Clears the line that an episode shown before may have left.
    SetSeasonAndEpisodeWithTitleText({});
    ShowFacts(
        needs_.Texts->Year(*video_),
        length > 0s ? needs_.Texts->Formatter()->GetRunningTimeDescription(length) : QString(),
        *video_
    );
}

void RoomTitleViewModel::PopulateSeriesEpisode() {
    const KavoSeries& series = *seriesBundle_->Series;
    const DisplayFormatter& formatter = *needs_.Texts->Formatter();
    // A missing link in this chain counts as 0 seasons, and then the fact is left empty. One
    // season takes the singular text, three take the plural.
    const int seasons =
        MemberOf(seriesBundle_->Seasons, &KavoSeasonsBundle::Meta, &Metadata::Hits).value_or(0);
    Replacer count(
        seasons == 1 ? needs_.Strings->detail_total_season() : needs_.Strings->detail_total_seasons()
    );
    SetSeasonAndEpisodeWithTitleText(Replacer(needs_.Strings->season_episode_title_placeholder())
                                         .Add("S", formatter.Format(video_->SeasonSequenceNumber))
                                         .Add("E", formatter.Format(video_->EpisodeSequenceNumber))
                                         .Add("TITLE", video_->SeriesProgramTitle())
                                         .Render());
    ShowFacts(
        formatter.GetYearRangeFormattedInSingleLine(
            series.ReleaseYear() ? series.ReleaseYear() : series.SeasonsMinYear, series.SeasonsMaxYear
        ),
        seasons > 0 ? count.Add("number_of_seasons", formatter.Format(seasons)).Render() : QString(),
        series
    );
}

void RoomTitleViewModel::ShowFacts(const QString& years, const QString& length, const KavoTitle& title) {
    const QString genres = DisplayFormatter::GetListFormattedInSingleLineWithSeparator(
        needs_.Texts->Genres(title), needs_.Strings->details_genre_delimiter()
    );
    QStringList facts{years, length, genres};
    // Blank facts go before the join, so that no separator is left hanging: "2019", "" and "Drama"
    // become two facts with one separator between them.
    facts.removeIf(IsBlank);
    SetFacts(facts.join(" " + needs_.Strings->bullet_separator() + " "));
}

Task<> RoomTitleViewModel::TryDisplayMediaFormatsAsync(CancellationToken cancellation) {
    // Shows at once what is known of the device, and again if the refresh returns true. video_ is
    // read anew after the await, so the badges match the title shown by then.
    SupportedFormats()->Reset(needs_.Formats->GetSupported(*video_));
    if (co_await needs_.Formats->RefreshDeviceAsync(cancellation))
        SupportedFormats()->Reset(needs_.Formats->GetSupported(*video_));
}

QString RoomTitleViewModel::PageId() const {
    const QString familyId = video_ ? video_->EncodedFamilyId() : QString();
    // An episode without a family id is reported under its series id.
    return familyId.isEmpty() && seriesBundle_ ? seriesBundle_->Series->EncodedSeriesId : familyId;
}

} // namespace Pryx::Logic

#include "moc_RoomTitleViewModel.cpp"
