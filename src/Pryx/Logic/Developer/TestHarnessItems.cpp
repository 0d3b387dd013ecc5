#include "TestHarnessItems.h"

#include <QDateTime>
#include <QLocale>

namespace Pryx::Logic {

namespace {
DateTime Local(QDate date, QTime time) {
    const QDateTime local(date, time);
    DateTime result = DateTime::FromUnix(std::chrono::seconds(local.toSecsSinceEpoch()));
    result.OffsetMinutes = local.offsetFromUtc() / 60;
    return result;
}
} // namespace

List<Ref<DetailPromotionalItem>> GetDetailPromotionalItems(const QString& testMovieId) {
    const auto inAWeek = std::chrono::floor<std::chrono::seconds>((Clock::Now() + 7 * 24h).SinceUnix());
    const QString date =
        QLocale().toString(QDateTime::fromSecsSinceEpoch(inAWeek.count()).date(), QLocale::ShortFormat);
    List<Ref<DetailPromotionalItem>> items;
    const auto add = [&](int id, const char* seriesId, const QString& title) {
        const auto item = items.Add(New<DetailPromotionalItem>());
        item->PromotionTestScenarioId = id;
        item->TestContentId = seriesId ? seriesId : testMovieId;
        item->TestScenarioTitle = title.endsWith(" on ") ? title + date : title;
        item->Labels = GetDetailPromotionalLabelsFromTestScenarioId(id);
        item->ModalViewToOpen = seriesId ? ModalView::SeriesDetailPage : ModalView::MovieDetailPage;
    };
    add(1, nullptr, "Movie Coming Soon on ");
    add(3, "6OP1rbxAtwEd", "Series Coming Soon on ");
    add(2, "3tIVxQsvyi1d", "Series Season 3 Newly Added on ");
    add(4, "3tIVxQsvyi1d", "Season 3 Coming Soon on ");
    add(5, "3tIVxQsvyi1d", "Episode 5 Coming Soon on ");
    add(6, nullptr, "Early Access Movie Coming Soon on ");
    add(7, nullptr, "Early Access Movie");
    return items;
}

List<Ref<RichTextBlockImageControlItem>> GetRichTextBlockImageControlItems(const QString& imageService) {
    constexpr char Rating[] = "highest_rating_value";
    const auto imageOf = [&](int height) {
        const QString image = "617B8E26BE83893584472159F50AA8D4C7DDD89FA14EFDCD4FE0BCD246880EF5";
        return QUrl(imageService + image + QString("/scale?height=%1&format=png").arg(height));
    };
    List<Ref<RichTextBlockImageControlItem>> items;
    const auto add = [&](const char* text, const char* key) { // gives the model; there is none without a key
        const auto item = items.Add(New<RichTextBlockImageControlItem>());
        item->SetText(text);
        if (key) {
            item->SetRichTextBlockImageModel(New<RichTextBlockImageModel>());
            item->RichTextBlockImageModel()->SetKey(key);
            item->RichTextBlockImageModel()->SetImageUri(imageOf(23));
        }
        return item->RichTextBlockImageModel();
    };
    add("Has ImageAccessibilityText with Token ${highest_rating_value} in the middle.", Rating)
        ->SetImageAccessibilityText("PG");
    add("No ImageAccessibilityText with Token ${highest_rating_value} in the middle.", Rating);
    add("No token to replace.", nullptr);
    add("${highest_rating_value}", Rating);
    add("${highest_rating_value} token at beginning.", Rating);
    add("Token ${highest_rating_value} in the middle.", Rating);
    add("Token at end. ${highest_rating_value}", Rating);
    add("More than one of the same ${highest_rating_value} Token. Second token: ${highest_rating_value}",
        Rating);
    add("Token with ${bad_key} that doesn't match with RichTextBlockImageModel.Key", Rating);
    const auto large = add("Larger image height ${highest_rating_value}.", Rating);
    large->SetImageUri(imageOf(72));
    large->SetImageHeight(36);
    add("Has token ${highest_rating_value} but missing RichTextBlockImageModel.", nullptr);
    add("Has token ${highest_rating_value} but missing Image URI.", Rating)->SetImageUri({});
    add("This is a text token: ${text_token}. This is an image token: ${image_token}.", "image_token");
    add("This is a nice image: ${image2}, but some folks like this one better: ${image3}. "
        "However, I like ${image1}.",
        "image1");
    add("Really long text to showcase wrapping. Really long text to showcase wrapping. ${image1} "
        "Really long text to showcase wrapping. Really long text to showcase wrapping.",
        "image1");
    return items;
}

List<Ref<VideoBadgeOverlayItem>> GetVideoBadgeOverlayItems(
    const DisplayFormatter& formatter, const IDecorationsStringService& strings
) {
    using enum VideoBadgeOverlayState;
    const std::pair<VideoBadgeOverlayState, std::optional<DateTime>> samples[]{
        {Live, {}},
        {LiveReAir, {}},
        {UpcomingTime, DateTime{(Clock::Now() + 24h).Ticks}},
        {UpcomingTimeDate, Local({2020, 3, 3}, {3, 3, 33})},
        {UpcomingTimeDate, Local({2020, 11, 11}, {11, 11, 1})},
        {ReplayVOD, Local({2010, 3, 3}, {3, 3, 33})},
        {ReplayVOD, Local({2010, 11, 11}, {11, 11, 1})},
    };
    List<Ref<VideoBadgeOverlayItem>> items;
    for (const auto& [state, date] : samples) {
        const auto item = items.Add(New<VideoBadgeOverlayItem>());
        item->State = NameOf(state);
        item->OverlayText = formatter.FormatVideoBadgeOverlayText(strings, state, date);
    }
    return items;
}

} // namespace Pryx::Logic

#include "moc_TestHarnessItems.cpp"
