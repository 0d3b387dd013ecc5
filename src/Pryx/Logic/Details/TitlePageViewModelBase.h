#pragma once
// TitlePageViewModelBase: what the pages of a film, a series and an event share: artwork and rating, the
// buttons that play it, how far the user has come, and the watchlist.

#include "Pryx/Logic/Collections/CollectionViewModelBase.h"
#include "Pryx/Logic/Content/Api/WatchlistService.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Strings/RatingItemViewModel.h"
#include "VideoItemFactory.h"

namespace Pryx::Logic {

struct TitleNeeds {
    Ref<PageServices> Page;
    Ref<IContentService> ContentService;
    Ref<IWatchlistService> Watchlist;
    Ref<RestoreCache> KeptPages;
    Ref<ContentNavigation> Navigation;
    Ref<VideoItemFactory> Items;
    Ref<AssetTexts> Texts;
    Ref<AssetPictures> Pictures;
    Ref<DisplayFormatter> Formatter;
    Ref<IRatingsService> Ratings;
    Ref<IAccessibilityStringService> AccessibilityStrings;
    Ref<Config::ContentConfiguration> Content;
};

struct TitleServices : Object, TitleNeeds {
    using Needs = TitleNeeds;
    explicit TitleServices(Needs needs) : TitleNeeds(std::move(needs)) {}
};

// The names under which a page reports; absent for what it does not have.
struct TitleEvents {
    const char* PageActivated;
    const char* ContainerViewed;
    const char* Play;
    const char* Restart;
    const char* AddToWatchlist;
    const char* RemoveFromWatchlist;
    const char* AssetClicked = nullptr;
    const char* StartTandro = nullptr;
    const char* JoinTandro = nullptr;
    const char* Back = nullptr;
};

// How the page of a title is laid out: what it says besides, and which buttons come first.
namespace DetailsLayout {
Q_NAMESPACE
QML_ELEMENT
enum State {
    UsualLayout,
    MaturityRestrictedLayout,
    PromoLayout,
    PromoMultiLineLayout,
    EAComingSoonLayout, // early access, here and below
    EAPurchaseLayout,
    EANoAccessLayout, // a child cannot buy it
    EAAccessLayout,
    EAUnverifiedLayout,
    VodLayout, // of events, here and below
    PreEventLayout,
    LiveEventLayout,
    PostEventLayout
};
Q_ENUM_NS(State)
} // namespace DetailsLayout

class TitlePageViewModelBase : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(bool, IsLoaded, isLoaded, false)
    PROPERTY(
        Pryx::Logic::DetailsLayout::State, LayoutState, layoutState, Pryx::Logic::DetailsLayout::UsualLayout
    )
    PROPERTY(QString, Title, title)
    PROPERTY(QString, Description, description)
    PROPERTY(QUrl, BackgroundImageUri, backgroundImageUri)
    PROPERTY(QUrl, LogoImageUri, logoImageUri)
    LIST(Pryx::Logic::RatingItemViewModel, Ratings, ratings)

    OBJECT(Pryx::Logic::VideoItemViewModel, Content, content) // what the play button plays
    OBJECT(Pryx::Logic::VideoItemViewModel, Trailer, trailer)
    PROPERTY(QString, PlayButtonLabel, playButtonLabel)
    PROPERTY(QString, PlayButtonAccessibleString, playButtonAccessibleString)
    PROPERTY(bool, IsResuming, isResuming, false)               // there is a bookmark
    PROPERTY(bool, IsResumeDisplayed, isResumeDisplayed, false) // and it lies after the start
    PROPERTY(bool, CanRestart, canRestart, false)               // what the play button goes on with
    PROPERTY(double, WatchedShare, watchedShare, 0)
    PROPERTY(QString, RemainingTimeDescription, remainingTimeDescription)
    COMMAND(PlaySelectedCommand, playSelectedCommand, &TitlePageViewModelBase::PlaySelectedAsync)
    COMMAND(RestartSelectedCommand, restartSelectedCommand, &TitlePageViewModelBase::RestartSelected)

    PROPERTY(bool, IsInWatchlist, isInWatchlist, false)
    PROPERTY(bool, ShouldShowWatchlistWithLabel, shouldShowWatchlistWithLabel, false) // the only button
    PROPERTY(bool, ShouldShowTrailerWithIcon, shouldShowTrailerWithIcon, false)       // the first button
    COMMAND(ModifyWatchlistCommand, modifyWatchlistCommand, &TitlePageViewModelBase::TryModifyWatchlistAsync)

public:
    TitlePageViewModelBase(Ref<TitleServices> services, const TitleEvents& events);

    QString PageId() const override { return shownTitle_ ? shownTitle_->EncodedFamilyId() : QString(); }
    QString PageKey() const override { return PageId(); }

protected:
    using Item = Ref<VideoItemViewModel>;
    static constexpr int RatingIconHeight = 32;
    static constexpr int LogoImageWidth = 440;

    // ---- What each page does in its own way
    virtual Task<> LoadAsync(Ref<DetailsNavigation> navigation, CancellationToken cancellation) = 0;
    virtual std::vector<TileElementType> GetCallsToAction() const = 0; // the buttons that are shown now
    virtual Task<> PlaySelectedAsync(Item item) = 0;
    virtual QString SourceOfTilePictures() const { return {}; } // see ShowPictures
    virtual Ref<KavoAsset> GetReportedContent(const Item& played) const { return played->Asset(); }
    virtual void TrackCallToActionContainerViewImpression();

    // ---- Steps of their loading
    static constexpr TimeSpan PatienceWithOwnPlace = 2s; // without it, "Play" would begin anew
    Task<Ref<PersonalizedProgramBundle>> TryContinueWatchingVideoByFamilyIdAsync(
        QString familyId, CancellationToken cancellation
    ) const;
    void ShowTitle(const Ref<KavoTitle>& title);
    // An episode has pictures of its own, and those of its series: the source says which. Empty: any.
    virtual void ShowPictures(const KavoAsset& title, const QString& source);
    void ShowResumePoint(const Ref<BookmarkUserMetadata>& bookmark, TimeSpan runTime);
    void ShowPlayButton(const Ref<KavoMedia>& media); // by where the user has stopped
    void SetPlayButtonTexts(const QString& label, const QString& accessibleString);
    Task<> ShowWatchlistAsync(Ref<PersonalizedBundle> personal, bool isToBeAdded);

    // ---- Reports
    TileElementType WatchlistElement() const;
    Ref<VirtualTileContainer> GetCallToActionTrackingContainer();
    Values DescribeContainer(const Ref<VirtualTileContainer>& container) const; // as it is now
    void TrackButton(
        const char* eventName, TileElementType element, const Ref<KavoAsset>& content, NavigationPage target
    );

    void OnPropertyChanged(const QString& name) override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    QString PageLoadEventName() const override { return Events.PageActivated; }
    QString ContainerViewEventName() const override { return Events.ContainerViewed; }
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;
    Values CreateTrackingVariables(Values variables = {}) const override;

    const TitleServices& Services() const { return *services_; }
    const Ref<KavoTitle>& ShownTitle() const { return shownTitle_; } // absent until it is loaded
    const Ref<TileContext>& ButtonContext() const { return buttonContext_; }

    const TitleEvents Events;

private:
    Task<> LoadAndShowAsync(CancellationToken cancellation);
    void RestartSelected(Item item);
    Task<> TryModifyWatchlistAsync();
    Task<> ChangeWatchlistAsync(bool isToBeIn);
    Task<bool> IsOnWatchlistAsync() const; // as the service has it now

    const Ref<TitleServices> services_;
    Ref<KavoTitle> shownTitle_;
    const Ref<VirtualTileContainer> callToActionContainer_ =
        MakeContainer(TileContainerType::DetailsCallToAction, {});
    const Ref<TileContext> buttonContext_;
    std::map<TileElementType, Ref<TileElement>> buttons_; // each keeps its id while the page lives
};

} // namespace Pryx::Logic
