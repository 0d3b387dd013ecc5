#pragma once
// DetailsPageViewModelBase: what the pages of a film and of a series share beyond their buttons: facts and
// badges, the tabs with their lists, and the way back to where the user was.

#include "MediaFormatBadges.h"
#include "Pryx/Config/DictionaryConfiguration.h"
#include "Pryx/Logic/Account/AccountService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Strings/CustomStringService.h"
#include "TandroButtonViewModel.h"
#include "TitlePageViewModelBase.h"

namespace Pryx::Logic {

struct DetailsNeeds {
    Ref<TitleServices> Title;
    Ref<Kest::Sdk::SdkSession> Session;
    Ref<IProfileService> Profiles;
    Ref<IQuillonAccountService> Account;
    Ref<INotificationService> Notifications;
    Ref<IModalService> Modals;
    Ref<ICustomStringService> CustomStrings;
    Ref<MediaFormatBadges> Formats;
    Ref<VideoItemCache> Cache;
    Ref<Config::RatingsConfiguration> Ratings;
    Ref<Config::PromotionConfiguration> Promotion;
};

struct DetailsServices : Object, DetailsNeeds {
    using Needs = DetailsNeeds;
    explicit DetailsServices(Needs needs) : DetailsNeeds(std::move(needs)) {}
};

// The events of a page: they have the same names in the namespace of each.
#define DETAILS_EVENTS(Urns) \
    {Urns::PageActivatedUrn, \
     Urns::ContainerViewedUrn, \
     Urns::PlayClickedUrn, \
     Urns::RestartClickedUrn, \
     Urns::AddToWatchlistClickedUrn, \
     Urns::RemoveFromWatchlistClickedUrn, \
     Urns::AssetClickedUrn, \
     Urns::StartTandroClickedUrn, \
     Urns::JoinTandroClickedUrn, \
     Urns::BackClickedUrn}

class DetailsTab : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")

public:
    enum Kind { Episodes, Related, Extras, Versions, Details };
    Q_ENUM(Kind)

private:
    PROPERTY(Pryx::Logic::DetailsTab::Kind, Shows, shows, Details)
    PROPERTY(QString, Title, title)
    PROPERTY(bool, IsAvailable, isAvailable, false)
};

class DetailsPageViewModelBase : public Pryx::Logic::TitlePageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, MetaData, metaData) // year, length and genre in one line
    LIST(Pryx::Logic::MediaFormatViewModel, SupportedFormats, supportedFormats)
    PROPERTY(bool, IsMetadataAlternateLayout, isMetadataAlternateLayout, false) // badges need their own line
    PROPERTY(QString, PromotionalLabel, promotionalLabel)
    PROPERTY(bool, IsPconRestricted, isPconRestricted, false)
    PROPERTY(bool, ShouldShowPlayExtra, shouldShowPlayExtra, false) // in place of a title that is to come
    OBJECT(Pryx::Logic::TandroButtonViewModel, TandroButton, tandroButton)
    COMMAND(TandroRoomCommand, tandroRoomCommand, &DetailsPageViewModelBase::NavigateToTandroRoomPageAsync)

    // Tabs. While the user is in them, the information above gives way, except on a desktop.
    LIST(Pryx::Logic::DetailsTab, Tabs, tabs)
    PROPERTY(int, SupplementalDefaultTabIndex, supplementalDefaultTabIndex, 0)
    OBJECT(Pryx::Logic::DetailsTab, SelectedTab, selectedTab)
    PROPERTY(bool, IsAnySupplementalAvailable, isAnySupplementalAvailable, false)
    PROPERTY(bool, IsInfoCollapsed, isInfoCollapsed, false)
    PROPERTY(double, ScrolledBy, scrolledBy, 0) // by the view, which finds it again when the user comes back
    COMMAND(ShowInfoCommand, showInfoCommand, &DetailsPageViewModelBase::ShowInfo)
    COMMAND(HideInfoCommand, hideInfoCommand, &DetailsPageViewModelBase::HideInfo)

    LIST(Pryx::Logic::VideoItemViewModel, Related, related)
    LIST(Pryx::Logic::VideoItemViewModel, ExtrasCollectionView, extrasCollectionView) // those that are shown
    PROPERTY(int, IndexFromEndToTriggerFetch, indexFromEndToTriggerFetch, 0)
    COMMAND(VideoSelectedCommand, videoSelectedCommand, &DetailsPageViewModelBase::VideoSelected)
    COMMAND(RelatedSelectedCommand, relatedSelectedCommand, &DetailsPageViewModelBase::RelatedSelected)

    // The details tab. What a title does not have is empty.
    PROPERTY(QString, LongDescription, longDescription)
    PROPERTY(bool, HasNegativeStereotypeAdvisory, hasNegativeStereotypeAdvisory, false)
    PROPERTY(QString, RunningTimeDescription, runningTimeDescription)
    PROPERTY(QString, YearReleased, yearReleased) // of a series its first and last
    PROPERTY(QString, Genre, genre)
    PROPERTY(QString, Director, director)
    PROPERTY(QString, CreatorsSingleLineList, creatorsSingleLineList)
    PROPERTY(QStringList, Starring, starring)
    PROPERTY(QStringList, Advisories, advisories)
    LIST(Pryx::Logic::RatingItemViewModel, RatingsForDetails, ratingsForDetails)
    LIST(Pryx::Logic::MediaFormatViewModel, AvailableFormats, availableFormats)
    PROPERTY(bool, HasAlternateAspectRatio, hasAlternateAspectRatio, false)
    PROPERTY(bool, PreferRemasteredAspectRatio, preferRemasteredAspectRatio, false)
    COMMAND(
        AspectRatioPreferenceUpdatedCommand,
        aspectRatioPreferenceUpdatedCommand,
        &DetailsPageViewModelBase::TryUpdateAspectRatioPreferenceAsync
    )

public:
    // In what the two pages differ, as far as it is plain data.
    struct PageTraits {
        const char* Name;
        TitleEvents Events;
        std::array<DetailsTab::Kind, 4> Tabs; // their places are the numbers that links name
        const char* CacheKey;
        TimeSpan Config::NavigationRestoreCacheConfiguration::* CacheTtl;
        bool Config::ContentConfiguration::* IsAspectRatioToggleEnabled;
        TileElementType RelatedElement;
        bool ReportsBackWithoutTitle = false; // while it loads, or has failed
    };
    DetailsPageViewModelBase(
        Ref<DetailsServices> services, Ref<TandroButtonViewModel> tandroButton, const PageTraits& traits
    );

    Task<bool> OnBackRequestedAsync() override;
    void OnSaveState(Ui::PageState& state) override;

protected:
    enum class ExtrasFilter { All, Trailers, None };
    struct Answers { // of the requests that are made together
        Ref<KavoTitleBundle> Bundle;
        Ref<KavoTitle> Title;
        Ref<KavoRelatedBundle> Related;
        QString LocationCountryCode;
    };

    virtual bool IsTabAvailable(DetailsTab::Kind tab) const;
    virtual void KeepForReturn(const Item& chosen); // before a video is opened from a list
    virtual Value::Items GetAssetsOfOpenTab() const;

    // ---- Steps of loading
    Task<QString> TryGetLocationAsync(CancellationToken cancellation) const;
    Task<QString> GetRegionCodeAsync(CancellationToken cancellation) const;
    void ShowAnswers(const Answers& answers, const QString& id);
    void ShowPictures(const KavoAsset& title, const QString& source) override;
    void ShowMetaData(const QString& length);
    Task<> TryDisplayMediaFormatsAsync(Ref<KavoVideo> video);
    Task<> ShowRatingsAsync(Ref<Rating> ofSummary, CancellationToken cancellation);
    void FilterExtras(ExtrasFilter filter);
    Task<> PreloadExtrasAsync(CancellationToken cancellation);
    Task<> ShowAspectRatioAsync(CancellationToken cancellation);
    void SetListsState(std::optional<int> tabIndex);
    void UpdateTabs();
    void ShowRestrictions();
    Task<> ShowTandroButtonAsync(bool isEarlyAccess, CancellationToken cancellation);

    Item FindExtra(ProgramContentType type) const; // the first, whether it is shown or not
    Item FindExtraToPlay() const;
    const List<Ref<Logic::PromotionalLabel>>& PromoLabels() const { return promoLabels_; }
    static QStringList FirstNames(Participants people, int count);
    Ref<VirtualTileContainer> MakeListContainer(const QString& title, int columns, TileContainerType type)
        const;

    // ---- Reports
    void TrackPlay(const Item& item);
    void TrackTile(
        const Item& item, TileElementType element, std::optional<NavigationPage> target, Value::Items assets
    );
    Ref<VirtualTileContainer> GetTabsTrackingContainer();
    void TrackCallToActionContainerViewImpression() override;
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;
    void TrackContainerView(const ContainerViewMessage& message, Values variables = {}) override;
    Values CreateContainerViewTrackingVars(const ContainerViewMessage& message, Values variables)
        const override;

    void OnPropertyChanged(const QString& name) override;
    const DetailsServices& Details() const { return *services_; }

private:
    void ShowLists(const Answers& answers);
    void UpdateExtrasView();
    Task<> LoadMoreExtrasAsync();
    void UpdateMetadataLayout();
    void ShowInfo();
    void HideInfo();
    void KeepTab();
    Task<> NavigateToTandroRoomPageAsync();
    Task<> EnterGroupAsync();
    void TrackTandroButtonClick();
    void VideoSelected(Item item);
    void RelatedSelected(Item item);
    Task<> TryUpdateAspectRatioPreferenceAsync(bool preferRemastered);
    Task<> SaveAspectRatioPreferenceAsync(bool preferRemastered);
    void AddExperimentToken(const Ref<ITileContainer>& container, Values& variables) const;
    QString CacheKey() const { return QString(traits_.CacheKey) + '_' + id_; }

    const Ref<DetailsServices> services_;
    const PageTraits traits_;
    QString id_; // with which the page was opened
    Answers answers_;
    List<Ref<Logic::PromotionalLabel>> promoLabels_;
    const Ref<VideoItemList> extras_ = New<VideoItemList>();
    ExtrasFilter extrasFilter_ = ExtrasFilter::All;
    Ref<INotification> aspectRatioNotification_;

    const Ref<VirtualTileContainer> extrasContainer_;
    const Ref<VirtualTileContainer> relatedContainer_;
    const Ref<VirtualTileContainer> tabsContainer_ = MakeContainer(TileContainerType::DetailsMenu, {});
    const Ref<VirtualTileContainer> contentRestrictionContainer_ = MakeContainer(
        TileContainerType::ContentRestrictionCallToAction, {TileElementType::ContentRestrictionText}
    );
};

} // namespace Pryx::Logic
