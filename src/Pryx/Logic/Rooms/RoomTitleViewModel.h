#pragma once
// RoomTitleViewModel: what a room says of the film or the episode that its group will watch.

#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Content/Presentation/AssetTexts.h"
#include "Pryx/Logic/Details/MediaFormatBadges.h"

namespace Pryx::Logic {

class RoomTitleViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Name, name) // of an episode that of its series
    PROPERTY(QString, SeasonAndEpisodeWithTitleText, seasonAndEpisodeWithTitleText)
    PROPERTY(QString, Facts, facts) // years, length or seasons, genres
    PROPERTY(QString, Description, description)
    PROPERTY(QString, AccessibilityContentName, accessibilityContentName)
    PROPERTY(QUrl, TandroLobbyImage, tandroLobbyImage)
    PROPERTY(QUrl, Artwork, artwork)
    LIST(Pryx::Logic::RatingItemViewModel, Ratings, ratings)
    LIST(Pryx::Logic::MediaFormatViewModel, SupportedFormats, supportedFormats)

public:
    struct Needs {
        Ref<IContentService> Content;
        Ref<IRatingsService> Ratings;
        Ref<MediaFormatBadges> Formats;
        Ref<AssetPictures> Pictures;
        Ref<AssetTexts> Texts;
        Ref<AccessibleNames> Names;
        Ref<IAppStringService> Strings;
    };
    explicit RoomTitleViewModel(Needs needs) : needs_(std::move(needs)) {}

    // Both fail with ContentNotFoundException, and then leave what is shown as it is.
    Task<> LoadAsync(QString contentId, CancellationToken cancellation);
    Task<> ShowAsync(Ref<KavoVideo> video, CancellationToken cancellation);

    const Ref<KavoVideo>& Video() const { return video_; } // absent until one is shown
    bool IsSeriesEpisode() const { return bool(seriesBundle_); }
    QString PageId() const; // for reports; empty when it has none

private:
    void PopulateMovieInfo();
    void PopulateSeriesEpisode();
    void ShowFacts(const QString& years, const QString& length, const KavoTitle& title);
    Task<> TryDisplayMediaFormatsAsync(CancellationToken cancellation);

    const Needs needs_;
    Ref<KavoVideo> video_;
    Ref<KavoSeriesBundle> seriesBundle_;
};

} // namespace Pryx::Logic
