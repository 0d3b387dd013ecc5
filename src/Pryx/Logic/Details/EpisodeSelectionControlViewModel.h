#pragma once
// EpisodeSelectionControlViewModel: the seasons of a series, and the episodes of the chosen one. A season's
// first page is fetched when it is chosen, the others while the user scrolls.
//     picker->InitialSeasonId = seasonId;
//     co_await picker->OnActivateAsync(bundle, VideoSelectedCommand(), cancellation); // gets a VideoItemViewModel

#include "Pryx/Logic/Shell/IErrorService.h"
#include "VideoItemFactory.h"

namespace Pryx::Logic {

class SeriesSeasonItemViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    Q_PROPERTY(QString id READ Id CONSTANT FINAL)
    Q_PROPERTY(QString title MEMBER Title CONSTANT FINAL)
    Q_PROPERTY(QString episodesCopy MEMBER EpisodesCopy CONSTANT FINAL)
    Q_PROPERTY(bool isNewlyAdded MEMBER IsNewlyAdded CONSTANT FINAL)
    Q_PROPERTY(QString automationName MEMBER AutomationName CONSTANT FINAL)

public:
    explicit SeriesSeasonItemViewModel(Ref<KavoSeason> season) : Season(std::move(season)) {}

    QString Id() const { return Season->SeasonId; }

    const Ref<KavoSeason> Season;
    const Ref<VideoItemList> Items = New<VideoItemList>();
    std::optional<VideoItemFactory::Bookmarks> Bookmarks; // how far the user has come, once it was asked for
    QString Title;
    QString EpisodesCopy; // how many it has
    bool IsNewlyAdded = false;
    QString AutomationName;
};

class EpisodeSelectionControlViewModel : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    LIST(Pryx::Logic::SeriesSeasonItemViewModel, Seasons, seasons)
    OBJECT(Pryx::Logic::SeriesSeasonItemViewModel, SelectedSeason, selectedSeason)
    OBJECT(Ui::ItemsSource, Episodes, episodes) // of that season, or placeholders while they are fetched
    OBJECT(Pryx::Logic::VideoItemViewModel, SelectedEpisode, selectedEpisode) // where the list opens
    PROPERTY(int, IndexFromEndToTriggerFetch, indexFromEndToTriggerFetch, 0)
    PROPERTY(bool, IsActivated, isActivated, false)
    COMMAND(SelectSeasonCommand, selectSeasonCommand, &EpisodeSelectionControlViewModel::SetSelectedSeason)

public:
    struct Needs {
        Ref<IErrorService> ErrorService;
        Ref<IAppStringService> Strings;
        Ref<IAccessibilityStringService> AccessibilityStrings;
        Ref<DisplayFormatter> Formatter;
        Ref<IContentService> ContentService;
        Ref<VideoItemFactory> Items;
        Ref<VideoItemCache> Cache;
        Ref<Config::ContentConfiguration> Content;
        Ref<Config::PromotionConfiguration> Promotion;
        Ref<Config::DetailsConfiguration> Details;
    };
    explicit EpisodeSelectionControlViewModel(Needs needs);

    // Begins to ask how far the user has come in a season, while the page asks for other things.
    void AskForProgress(Ref<KavoSeries> series, const QString& seasonId, CancellationToken cancellation);
    // Begins anew each time. The token also ends the loads of seasons that are chosen later.
    Task<> OnActivateAsync(
        Ref<KavoSeriesBundle> seriesBundle,
        Ref<Ui::Command> videoSelectedCommand,
        CancellationToken cancellation
    );
    void CacheEpisodes() const; // for the next activation with this series

    QString InitialSeasonId; // the first one when the series does not list it
    QString InitialEpisodeId;
    int InitialEpisodeNumber = 0; // where it stands in its season: all before it is then asked for at once
    const Ref<VirtualTileContainer> EpisodesContainer;

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    using Season = Ref<SeriesSeasonItemViewModel>;
    using Bookmarks = VideoItemFactory::Bookmarks;
    using Progress = Task<Ref<ContinueWatchingSeason>>;

    QString CacheKey() const;
    Season MakeSeason(const Ref<KavoSeason>& season) const;
    Season FindSeason(const QString& id) const;
    bool ShowsProgress() const;
    Progress TryGetProgressAsync(const QString& seasonId, CancellationToken cancellation) const;
    Task<Bookmarks> GetBookmarksAsync(QStringList seasonIds, CancellationToken cancellation);
    Task<List<Ref<KavoVideo>>> TryGetInitialEpisodesAsync(
        Ref<KavoSeriesBundle> seriesBundle, CancellationToken cancellation
    ) const;
    Task<> OpenInitialSeasonAsync();
    Task<> TryFetchEpisodesForSeasonAsync(Season season, CancellationToken cancellation);
    Task<> GetEpisodesForSeasonAsync(Season season, CancellationToken cancellation);
    Task<VideoItems> GetPageAsync(Season season, int page, CancellationToken cancellation);
    void ResetItems(const Season& season, const VideoItems& first);
    Task<Ref<VideoItemViewModel>> EnsureEpisodeRealizedAsync(Ref<VideoItemList> episodes, QString episodeId);
    Task<bool> TryLoadMoreAsync(Ref<VideoItemList> episodes);

    const Needs needs_;
    Ref<KavoSeries> series_;
    std::map<QString, Progress> asked_; // by season, until the picker opens
    Ref<TileContext> context_;
    Ref<Ui::ObservableList<VideoItemViewModel>> placeholders_ = New<Ui::ObservableList<VideoItemViewModel>>();
    CancellationToken cancellation_;
    LatestOnly seasonLoad_;
};

} // namespace Pryx::Logic
