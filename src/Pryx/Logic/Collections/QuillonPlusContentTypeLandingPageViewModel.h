#pragma once
// QuillonPlusContentTypeLandingPageViewModel: all movies, or all series. Each row of the collection is a
// category; the selected one is the only row of the page, a grid.

#include "CollectionViewModelBase.h"
#include "Pryx/Logic/Navigation/GlobalMenu.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"

namespace Pryx::Logic {

// Its one row is the grid, with all pages that were loaded.
struct ContentTypeRestoreData : ContentAssetContainerRestoreData {
    int SelectedCategory = -1;
};

class QuillonPlusContentTypeLandingPageViewModel : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, TitleText, titleText)
    LIST(Pryx::Logic::SubNavigationItem, Categories, categories)
    PROPERTY(int, SelectedCategory, selectedCategory, -1)     // by its place: titles may repeat
    PROPERTY(bool, AreAssetsLoading, areAssetsLoading, false) // the grid fades out, and in with other titles
    PROPERTY(int, IndexFromEndToTriggerFetch, indexFromEndToTriggerFetch, 0)

public:
    explicit QuillonPlusContentTypeLandingPageViewModel(Ref<CollectionServices> services);

    QString PageId() const override; // unlike other collections it is known by its content

protected:
    bool BeginsWithArtwork() const override { return false; }
    QString PageLoadEventName() const override;
    QString ContainerViewEventName() const override;
    PageTraits Traits() const override;

    Task<> LoadAsync(CancellationToken cancellation) override;
    void OnPropertyChanged(const QString& name) override;
    void CacheAssetCollectionForNavigation(const QString& key, TimeSpan timeToLive) override;

    void TrackEmptyContentContainerView() override;
    ContentEvent DescribeClick(const Ref<ContentAsset>& asset) const override;
    Values CreateTrackingVariables(Values variables = {}) const override;

private:
    ContentLandingType LandingType() const;
    Ref<ContentTypeRestoreData> FindKept() const;
    QString SelectedTitle() const; // null without a category

    void ShowCategories(const QString& targetSetId);
    Task<> ChangeCategoryAsync(CancellationToken cancellation);
    Task<> ReplaceGridAsync(CancellationToken cancellation);
    Task<Ref<ContentAssetContainer>> BuildGridAsync(int category, CancellationToken cancellation);
    void ShowGrid(const Ref<ContentAssetContainer>& grid);

    LatestOnly change_;
    bool isLoaded_ = false; // from then on it is the user who selects
    std::map<int, Ref<VirtualTileContainer>> emptyContentContainers_; // by category
};

} // namespace Pryx::Logic
