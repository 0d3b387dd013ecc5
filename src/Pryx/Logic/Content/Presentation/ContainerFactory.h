#pragma once
// ContentAssetContainerFactory: makes the rows of a page from what the service says of them. A row that only
// refers to a set fetches it first.

#include "ContentAssetContainer.h"
#include "Pryx/Logic/Content/Api/ContentService.h"

namespace Pryx::Logic {

// Live airings, to be merged into the titles that are on now.
class ILiveNowService {
public:
    virtual ~ILiveNowService() = default;
    virtual Task<Dict<Ref<LiveNowAiring>>> GetLiveNowAsync(CancellationToken cancellation) = 0;
    virtual void MergeContentWithLiveNowData(
        const List<Ref<KavoAsset>>& assets, const Dict<Ref<LiveNowAiring>>& liveNow
    ) = 0;
};

class ContentAssetContainerFactory : public Object {
public:
    ContentAssetContainerFactory(
        Ref<IContentService> contentService,
        Ref<ILiveNowService> liveNowService,
        Ref<IContentViewer> viewer,
        Ref<TilePresenter> presenter,
        Ref<Config::ContentConfiguration> contentConfiguration
    );

    // Absent, with an alert, for rows without a set and of kinds that this version does not know.
    Ref<ContentAssetContainer> Create(
        const Ref<LayoutContainer>& layout, const Ref<CollectionGroup>& collectionGroup
    ) const;

    // A row of placeholders, while further rows are fetched; one that stands for a hero without any titles.
    Ref<ContentAssetContainer> CreatePlaceholder(const Ref<ContentAssetContainer>& likeThis) const;
    Ref<ContentAssetContainer> CreateEmptyHero() const;

    // For rows whose set IsReferenceSet: whether their style is shown at all, and the row with the set
    // fetched.
    bool IsReferenceSetEnabled(const QString& style) const;
    Task<Ref<ContentAssetContainer>> BuildReferenceSetAsync(
        Ref<LayoutContainer> layout,
        Ref<CollectionGroup> collectionGroup,
        int pageSize,
        CancellationToken cancellation
    ) const;

    // The further titles of a set, for any list.
    PagedList<ContentAsset>::Source PagesOf(
        const LayoutSet& set, const QString& contentClass, const Ref<TileContext>& context
    ) const;

    // What the search finds for a term, page by page.
    PagedList<ContentAsset>::Source PagesOfSearch(
        const QString& searchTerm,
        const QString& category,
        int pageSize,
        int hits,
        const Ref<TileContext>& context
    ) const;

private:
    Ref<ContentAssetContainer> Create(
        const Ref<LayoutContainer>& layout,
        const QString& id,
        const Ref<LayoutSet>& set,
        const Ref<CollectionGroup>& collectionGroup
    ) const;
    bool HasFurtherPages(const ContentAssetContainer& row, const LayoutContainer& layout) const;
    Task<List<Ref<KavoAsset>>> GetPage(
        QString setId,
        QString setType,
        QString contentClass,
        int page,
        int pageSize,
        CancellationToken cancellation
    ) const;

    Ref<IContentService> contentService_;
    Ref<ILiveNowService> liveNowService_;
    Ref<IContentViewer> viewer_;
    Ref<TilePresenter> presenter_;
    Ref<Config::ContentConfiguration> content_;
};

} // namespace Pryx::Logic
