#pragma once
// ContentAssetContainerFactory: makes the rows of a page from what the service says of them. A row that only
// refers to a set fetches it first.

#include "ContentAssetContainer.h"
#include "ILiveNowService.h"
#include "Pryx/Logic/Content/Api/ContentService.h"

namespace Pryx::Logic {

class ContentAssetContainerFactory : public Object {
public:
    struct Needs {
        Ref<IContentService> ContentService;
        Ref<ILiveNowService> LiveNowService;
        Ref<IContentViewer> Viewer;
        Ref<TilePresenter> Presenter;
        Ref<Config::ContentConfiguration> Content;
    };

    explicit ContentAssetContainerFactory(Needs needs);

    using Kind = std::optional<RowKind::Kind>;

    // Of this kind, else of that which its style or its type names. Absent, with an alert, for rows without a
    // set and of kinds that this version does not know.
    Ref<ContentAssetContainer> Create(
        const Ref<LayoutContainer>& layout, const Ref<CollectionGroup>& collectionGroup, Kind kind = {}
    ) const;

    // A row of placeholders, while further rows are fetched; one that stands for a hero without any titles.
    Ref<ContentAssetContainer> CreatePlaceholder(const Ref<CollectionGroup>& collectionGroup) const;
    Ref<ContentAssetContainer> CreateEmptyHero() const;

    // For rows whose set IsReferenceSet: whether their style is shown at all, and the row with the set
    // fetched.
    bool IsReferenceSetEnabled(const QString& style) const;
    Task<Ref<ContentAssetContainer>> BuildReferenceSetAsync(
        Ref<LayoutContainer> layout,
        Ref<CollectionGroup> collectionGroup,
        int pageSize,
        CancellationToken cancellation,
        Kind kind = {}
    ) const;

    // For a row that was kept, with the same row as it has just been built.
    void Refresh(ContentAssetContainer& kept, const ContentAssetContainer& fresh) const;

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
        const Ref<CollectionGroup>& collectionGroup,
        Kind kind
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

    const Needs needs_;
};

} // namespace Pryx::Logic
