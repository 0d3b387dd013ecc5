#pragma once
// NestedCollectionViewModelBase: the base of pages whose collection begins with a row of tabs. Each tab is a
// collection of its own, and Assets holds the rows of the selected one. NestedCollectionTabView shows it.
//
//     Task<> LoadAsync(CancellationToken cancellation) override {
//         co_await LoadNestedCollectionForSlugAndContentClassAsync({"sport", "sport"}, {}, …);
//         co_await NestedCollectionViewModelBase::LoadAsync(cancellation);
//     }

#include "CollectionViewModelBase.h"

namespace Pryx::Logic {

struct SelectedTabData : Ui::ViewModel {
    SelectedTabData(Ref<ContentAsset> tab, Ref<ContentAssetContainer> container)
        : SelectedTab(std::move(tab)),
          TabContainer(std::move(container)) {}

    const Ref<ContentAsset> SelectedTab;
    const Ref<ContentAssetContainer> TabContainer;
};

class NestedCollectionViewModelBase : public Pryx::Logic::CollectionViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(
        Pryx::Logic::ContentAssetContainer, NestedCollectionContainer, nestedCollectionContainer
    )                                                                         // the tabs
    OBJECT(Pryx::Logic::ContentAsset, SelectedCollection, selectedCollection) // one of them
    PROPERTY(bool, HasTabs, hasTabs, false)
    PROPERTY(QString, ParentCollectionTitle, parentCollectionTitle)
    PROPERTY(QString, CombinedPageTitle, combinedPageTitle)
    COMMAND(TabSelectedCommand, tabSelectedCommand, &NestedCollectionViewModelBase::OnTabSelected)

public:
    using CollectionViewModelBase::CollectionViewModelBase;

    Event<> SelectedCollectionChanged; // and its rows are there

    QString PageId() const override;
    QString PageKey() const override;

protected:
    virtual QString TabSelectedEventName() const = 0;

    // One of these two comes before LoadAsync. Without an id the first tab is selected.
    Task<Ref<CollectionBySlug>> LoadNestedCollectionForSlugAndContentClassAsync(
        Source source, QString selectedCollectionId, QString cacheKey, CancellationToken cancellation
    );
    // The group may also be that of one tab, or of a page without any.
    Task<Ref<CollectionBySlug>> LoadNestedCollectionForGroupIdAsync(
        QString groupId, bool isParent, QString cacheKey, KeptRows keptRows, CancellationToken cancellation
    );

    Task<> LoadAsync(CancellationToken cancellation) override;
    void OnSaveState(Ui::PageState& state) override;
    void OnPropertyChanged(const QString& name) override;
    void OnAssetsAdded(const List<Ref<ContentAssetContainer>>& rows) override;
    void UpdateContentProperties() override;
    void CacheAssetCollectionForNavigation(const QString& key, TimeSpan timeToLive) override;

    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;
    void TrackEmptyContentContainerView() override;
    Values CreateTrackingVariables(Values variables = {}) const override;

private:
    Ref<StandardCollection> Selected() const;

    Ref<CollectionBySlug> RestoreParent(
        const QString& cacheKey, const ContentAssetContainerRestoreData& kept
    );
    Task<Ref<CollectionBySlug>> SetUpParentAsync(
        Ref<CollectionBySlug> parent, CancellationToken cancellation
    );
    void ShowParent(const Ref<CollectionBySlug>& parent, const Ref<ContentAssetContainer>& firstRow);
    Ref<ContentAsset> ChooseTab(const ContentAssetContainer& tabs);

    Task<> LoadSelectedCollectionAsync(CancellationToken cancellation);
    Task<> LoadChildAsync(CancellationToken cancellation);
    Task<> ChangeTabAsync();
    void OnTabSelected(Ref<SelectedTabData> data);
    void TrackContentRestrictionContainer();

    Ref<CollectionBySlug> parentCollection_;
    QString childGroupId_; // of the rows in Assets
    LatestOnly childLoad_;
    bool isInitialPageLoadTracked_ = false;
    Dict<Ref<VirtualTileContainer>> contentRestrictionContainers_; // by collection
};

} // namespace Pryx::Logic
