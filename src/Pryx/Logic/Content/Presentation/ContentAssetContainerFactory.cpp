#include "ContentAssetContainerFactory.h"

namespace Pryx::Logic {

namespace {
struct Entry {
    const char* Name;
    RowKind::Kind Kind;
};
constexpr Entry Types[] = {
    // for styles that name no kind
    {"HeroContainer", RowKind::Hero},
    {"HeroFullBleedContainer", RowKind::FullBleedHero},
    {"GridContainer", RowKind::Grid},
    {"ShelfContainer", RowKind::Shelf},
};

std::optional<RowKind::Kind> KindOfType(const QString& name) {
    for (const Entry& entry : Types)
        if (name.compare(QLatin1StringView(entry.Name), Qt::CaseInsensitive) == 0)
            return entry.Kind;
    return {};
}

} // namespace

ContentAssetContainerFactory::ContentAssetContainerFactory(Needs needs) : needs_(std::move(needs)) {}

// ---- Rows

Ref<ContentAssetContainer> ContentAssetContainerFactory::Create(
    const Ref<LayoutContainer>& layout, const Ref<CollectionGroup>& collectionGroup, Kind kind
) const {
    if (!layout || !layout->Set) {
        Alert("A row of the page has no set: " + MemberOf(layout, &LayoutContainer::Style));
        return {};
    }
    const LayoutSet& set = *layout->Set;
    return Create(layout, set.SetId.isNull() ? set.RefId : set.SetId, layout->Set, collectionGroup, kind);
}

Ref<ContentAssetContainer> ContentAssetContainerFactory::Create(
    const Ref<LayoutContainer>& layout,
    const QString& id,
    const Ref<LayoutSet>& set,
    const Ref<CollectionGroup>& collectionGroup,
    Kind kind
) const {
    if (!kind)
        kind = RowStyle::Named(layout->Style).Kind;
    if (!kind)
        kind = KindOfType(layout->Type);
    if (!kind) {
        Alert("Unsupported container type " + layout->Type + " attempted in ContentAssetContainer.Create().");
        return {};
    }
    const auto row = New<ContentAssetContainer>(ContentAssetContainer::Options{
        .Kind = *kind,
        .Id = id,
        .Title = set->Title(),
        .Layout = layout,
        .LayoutSet = set,
        .CollectionGroup = collectionGroup,
        .Presenter = needs_.Presenter,
        .Configuration = needs_.Content,
        .IsBackgroundVideoAllowed =
            *kind == RowKind::InteractiveHero && needs_.Viewer->IsBackgroundVideoEnabled(),
    });
    constexpr int BackgroundWidth = 1920;
    row->SetBackgroundImageUri(
        needs_.Presenter->Pictures->Addresses()->GetImageUri(layout->Background, BackgroundWidth)
    );
    PagedList<ContentAsset>::Source source;
    if (HasFurtherPages(*row, *layout)) {
        source = PagesOf(*set, row->ContentClass(), row->Context());
        if (*kind == RowKind::Grid) {
            constexpr int UsualColumns = 4;
            source.Columns =
                needs_.Presenter->Layouts->GetTilesPerRow(row->ContentClass(), layout->Style, UsualColumns);
            row->SetNumberOfColumns(source.Columns);
        }
    }
    row->Assets()->Reset(ContentAsset::MakeAll(set->Items, row->Context()), std::move(source));
    return row;
}

bool ContentAssetContainerFactory::HasFurtherPages(
    const ContentAssetContainer& row, const LayoutContainer& layout
) const {
    const LayoutSet& set = *row.LayoutSet();
    const bool hasMore = set.Hits().value_or(0) > int(set.Items.size());
    if (!hasMore || set.SetId.isEmpty() || set.Type.isEmpty())
        return false;
    // What was begun comes as a whole: asked for a further page, the service would send the same again.
    const QString& started = needs_.Content->ContinueWatchingSetKey;
    const QString referred = MemberOf(layout.Set, &LayoutSet::RefType);
    if (set.Type.compare(started, Qt::CaseInsensitive) == 0 ||
        referred.compare(started, Qt::CaseInsensitive) == 0)
        return false;
    if (row.Kind() == RowKind::Grid)
        return layout.IsLastContainer && needs_.Content->IsGridPagingEnabled;
    return row.Kind() == RowKind::Shelf;
}

Ref<ContentAssetContainer> ContentAssetContainerFactory::CreatePlaceholder(
    const Ref<CollectionGroup>& collectionGroup
) const {
    constexpr int Count = 5;
    const auto row = New<ContentAssetContainer>(ContentAssetContainer::Options{
        .Kind = RowKind::Placeholder,
        .Id = "",
        .Title = "",
        .CollectionGroup = collectionGroup,
        .Presenter = needs_.Presenter,
        .Configuration = needs_.Content,
    });
    List<Ref<ContentAsset>> placeholders{};
    for (int i = 0; i < Count; ++i)
        placeholders.Add(ContentAsset::MakePlaceholder(row->Context()));
    row->Assets()->Reset(placeholders);
    return row;
}

Ref<ContentAssetContainer> ContentAssetContainerFactory::CreateEmptyHero() const {
    return New<ContentAssetContainer>(ContentAssetContainer::Options{
        .Kind = RowKind::EmptyHero,
        .Id = "",
        .Title = "",
        .Presenter = needs_.Presenter,
        .Configuration = needs_.Content,
    });
}

// ---- References

bool ContentAssetContainerFactory::IsReferenceSetEnabled(const QString& style) const {
    const List<QString>& excluded = needs_.Content->ReferenceSetContainerStyleExcludedList;
    if (!style.isEmpty() && Contains(excluded, style, Qt::CaseSensitive)) {
        Alert("IsReferenceSetEnabled disabled reference set with container style of " + style);
        return false;
    }
    return needs_.Presenter->Layouts->IsAllowListed(style);
}

Task<Ref<ContentAssetContainer>> ContentAssetContainerFactory::BuildReferenceSetAsync(
    Ref<LayoutContainer> layout,
    Ref<CollectionGroup> collectionGroup,
    int pageSize,
    CancellationToken cancellation,
    Kind kind
) const {
    const Ref<LayoutSet> set = co_await needs_.ContentService->GetSetBySetIdAsync(
        layout->Set->RefId, layout->Set->RefType, 1, pageSize, cancellation
    );
    if (!set)
        co_return nullptr;
    const auto row = Create(layout, set->SetId, set, collectionGroup, kind);
    if (row)
        row->OriginalLayoutContainer = layout;
    co_return row;
}

void ContentAssetContainerFactory::Refresh(ContentAssetContainer& kept, const ContentAssetContainer& fresh)
    const {
    PagedList<ContentAsset>::Source source;
    if (HasFurtherPages(fresh, *fresh.OriginalLayoutContainer)) {
        source = PagesOf(*fresh.LayoutSet(), kept.ContentClass(), kept.Context());
        source.Columns = kept.Kind() == RowKind::Grid ? kept.NumberOfColumns() : 1;
    }
    kept.Refresh(fresh, std::move(source));
}

// ---- Further pages

PagedList<ContentAsset>::Source ContentAssetContainerFactory::PagesOf(
    const LayoutSet& set, const QString& contentClass, const Ref<TileContext>& context
) const {
    const int pageSize = MemberOf(set.Meta, &Metadata::PageSize).value_or(0);
    return {
        .GetPage = [self = Ref(this), id = set.SetId, type = set.Type, contentClass, context](
                       int page, int size, CancellationToken cancellation
                   ) -> Task<List<Ref<ContentAsset>>> {
            return Async([=]() -> Task<List<Ref<ContentAsset>>> {
                const auto assets = co_await self->GetPage(id, type, contentClass, page, size, cancellation);
                co_return ContentAsset::MakeAll(assets, context);
            });
        },
        .MakePlaceholder = [context] { return ContentAsset::MakePlaceholder(context); },
        .PageSize = pageSize > 0 ? pageSize : needs_.Content->SetBySetIdDefaultPageSize,
        .MaxNumberOfItems = set.Hits().value_or(0),
    };
}

Task<List<Ref<KavoAsset>>> ContentAssetContainerFactory::GetPage(
    QString setId,
    QString setType,
    QString contentClass,
    int page,
    int pageSize,
    CancellationToken cancellation
) const {
    const auto asked =
        needs_.ContentService->GetSetBySetIdAsync(setId, setType, page, pageSize, cancellation);
    if (!Contains(needs_.Content->ContentClassesAllowLiveNowList, contentClass, Qt::CaseInsensitive))
        co_return Answered(co_await asked)->Items;
    const auto live = needs_.LiveNowService->GetLiveNowAsync(cancellation);
    co_await WhenAll({asked, live});
    const KavoAssets items = Answered(co_await asked)->Items;
    needs_.LiveNowService->MergeContentWithLiveNowData(items, co_await live);
    co_return items;
}

PagedList<ContentAsset>::Source ContentAssetContainerFactory::PagesOfSearch(
    const QString& searchTerm,
    const QString& category,
    int pageSize,
    int hits,
    const Ref<TileContext>& context
) const {
    return {
        .GetPage = [service = needs_.ContentService, searchTerm, category, context](
                       int page, int size, CancellationToken cancellation
                   ) -> Task<List<Ref<ContentAsset>>> {
            return Async([=]() -> Task<List<Ref<ContentAsset>>> {
                const auto found =
                    co_await service->SearchMediaAsync(searchTerm, category, page, size, cancellation);
                co_return ContentAsset::MakeAll(Answered(found)->Items, context);
            });
        },
        .MakePlaceholder = [context] { return ContentAsset::MakePlaceholder(context); },
        .PageSize = pageSize,
        .MaxNumberOfItems = hits,
    };
}

} // namespace Pryx::Logic
