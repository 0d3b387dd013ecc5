#include "CollectionRows.h"

#include "Platform/Foundation/Persist.h"
#include "Pryx/Logic/Content/Api/FirstRows.h"

#include <ranges>

namespace Pryx::Logic {

namespace {
using Row = CollectionRows::Row;
using Rows = CollectionRows::Rows;

constexpr std::size_t FollowUpNumberToTake = 5;

// A page that is shown anew waits a little for its slowest rows. One that the user comes back to is there at
// once.
constexpr TimeSpan PatienceWithFreshRows = 500ms;
constexpr TimeSpan PatienceWithKeptRows = 30ms;

constexpr char BuildingARow[] = "TryBuildReferenceSetContainerAsync";

Task<Row> Ready(Row row) {
    co_return row;
}

// An answer without data says nothing of the row that is shown.
Task<Row> OrAsItWas(Row row, Task<Row> fresh) {
    const Row read = co_await fresh;
    co_return read ? read : row;
}

bool IsPlaceholder(const Row& row) {
    return row && row->Kind() == RowKind::Placeholder;
}
} // namespace

CollectionRows::CollectionRows(
    Needs needs,
    Ref<CollectionBySlug> collection,
    Ref<Ui::ObservableList<ContentAssetContainer>> list,
    const CancellationToken& cancellation
)
    : needs_(std::move(needs)),
      collection_(std::move(collection)),
      list_(std::move(list)),
      cancellation_(cancellation) {}

// ---- The first rows

Task<> CollectionRows::ShowAsync(int atLeast) {
    pending_.assign(collection_->Containers.begin(), collection_->Containers.end());
    std::vector<ComingRow> coming;
    while (!pending_.empty() && RealizedCount() < std::max(FirstRows, atLeast)) {
        coming.push_back(Begin(pending_.front()));
        pending_.pop_front();
    }
    co_await ShowFirstAsync(std::move(coming), PatienceWithFreshRows);
}

// Rows that belong to the user, such as what they are watching, may have changed meanwhile.
Task<> CollectionRows::RestoreAsync(Ref<ContentAssetContainerRestoreData> kept, KeptRows keptRows) {
    pending_ = kept->UnrealizedLayoutContainers;
    std::vector<ComingRow> coming;
    for (const Row& row : kept->ContentAssetContainers) {
        if (IsPlaceholder(row))
            coming.push_back({row, BuildReferenceSetAsync(row->OriginalLayoutContainer, 0)});
        else if (keptRows == KeptRows::AreRefreshed && NeedsRefresh(*row))
            coming.push_back(
                {row, BuildReferenceSetAsync(row->OriginalLayoutContainer, row->Assets()->Count())}
            );
        else
            coming.push_back({nullptr, Ready(row)});
    }
    co_await ShowFirstAsync(std::move(coming), PatienceWithKeptRows);
}

Task<> CollectionRows::ShowFirstAsync(std::vector<ComingRow> coming, TimeSpan patience) {
    const auto [rows, later] = co_await TakeInTimeAsync(coming, patience);
    co_await MergeLiveNowAsync(rows);
    Append(rows);
    isFetching_ = false;
    for (const ComingRow& late : later)
        Detach(ShowLateAsync(late), BuildingARow);
}

// The stand-ins of late rows stand in their places.
Task<CollectionRows::InTime> CollectionRows::TakeInTimeAsync(
    std::vector<ComingRow> coming, TimeSpan patience
) {
    std::vector<AnyTask> each;
    for (const ComingRow& row : coming)
        each.push_back(Settle(row.Fresh)); // a late failure is told with its row
    const Task<> all = WhenAll(each);
    // Placeholders and empty rows alone would leave nothing to focus.
    bool hasTiles = false;
    do {
        co_await Settle(Wait(all, cancellation_.Token(), patience));
        ThrowIfCancelled(cancellation_.Token());
        for (const auto& [standIn, fresh] : coming) {
            const bool isThere = fresh.IsCompleted() && !fresh.Failure();
            const Row row = isThere ? co_await fresh : standIn;
            hasTiles |= row && !IsPlaceholder(row) && row->Assets()->Count() > 0;
        }
    } while (!hasTiles && !all.IsCompleted());

    InTime taken{Rows::Empty(), {}};
    for (const ComingRow& row : coming) {
        if (row.Fresh.IsCompleted()) {
            taken.Shown.Add(co_await ResolveAsync(row));
        } else {
            taken.Shown.Add(row.StandIn);
            taken.Late.push_back(row);
        }
    }
    co_return taken;
}

Task<> CollectionRows::ShowLateAsync(ComingRow coming) {
    if (const auto fresh = co_await Settle(coming.Fresh); !fresh.Failure)
        co_await Try(MergeLiveNowAsync({co_await fresh.Work}), BuildingARow);
    if (cancellation_.IsCancelled() || !Has(coming.StandIn)) // it was refreshed twice, and has gone
        co_return;
    Replace(coming.StandIn, co_await ResolveAsync(coming));
    Changed.Raise();
}

// A row of the last visit stays the same object, so that its view, its offset and the focus stay too. If it
// cannot be refreshed, what it held is better than nothing.
Task<Row> CollectionRows::ResolveAsync(ComingRow coming) {
    const Row kept = IsPlaceholder(coming.StandIn) ? nullptr : coming.StandIn;
    if (const auto built = co_await Settle(coming.Fresh); built.Failure && !kept)
        failure_ = built.Failure;
    const Row fresh = co_await Try(coming.Fresh, BuildingARow, kept);
    if (!kept || !fresh || fresh == kept ||
        fresh->Assets()->Count() == 0) // an empty one goes, and hands focus on
        co_return fresh;
    needs_.Factory->Refresh(*kept, *fresh);
    co_return kept;
}

// It waits for all rows, so that two rounds never overlap.
Task<> CollectionRows::RefreshAsync(LongRows longRows, CancellationToken cancellation) {
    if (cancellation_.IsCancelled()) // the page has been asleep
        cancellation_ = CancellationSource(cancellation);
    std::vector<AnyTask> refreshing;
    for (const Entry& entry : std::vector(entries_)) {
        const Row& row = entry.Built;
        const auto& titles = row->Assets();
        const bool isLong = titles->PageSize() > 0 && titles->Count() > titles->PageSize();
        if ((!isLong || longRows == LongRows::AreRefreshed) && !IsPlaceholder(row) && NeedsRefresh(*row))
            refreshing.push_back(ShowLateAsync(
                {row, OrAsItWas(row, BuildReferenceSetAsync(row->OriginalLayoutContainer, titles->Count()))}
            ));
    }
    co_await WhenAll(refreshing);
}

// ---- Further rows

Task<> CollectionRows::FetchMoreAsync(CancellationToken cancellation) {
    if (isFetching_ || pending_.empty())
        co_return;
    isFetching_ = true;
    if (cancellation_.IsCancelled()) // the page has been asleep
        cancellation_ = CancellationSource(cancellation);
    const Row placeholder = CreatePlaceholder();
    list_->Append({placeholder});
    const auto fetched = co_await Settle(AppendBatchesAsync());
    if (const int index = list_->IndexOf(placeholder.Get()); index >= 0)
        list_->RemoveAt(index);
    isFetching_ = false;
    if (cancellation_.IsCancelled())
        co_return;
    Changed.Raise();
    if (fetched.Failure)
        fetched.Failure.Throw();
}

// Rows without titles are not shown, and a list that got nothing would not ask again.
Task<> CollectionRows::AppendBatchesAsync() {
    for (bool isShown = false; !isShown && !pending_.empty();) {
        std::vector<ComingRow> coming;
        for (const Ref<LayoutContainer>& layout : pending_ | std::views::take(FollowUpNumberToTake))
            coming.push_back(Begin(layout));
        const auto [rows, later] = co_await TakeInTimeAsync(coming, PatienceWithFreshRows);
        const auto merged = co_await Settle(MergeLiveNowAsync(rows));
        ThrowIfCancelled(cancellation_.Token());
        // Only now: the user may leave meanwhile.
        pending_.erase(pending_.begin(), pending_.begin() + coming.size());
        isShown = Append(rows);
        for (const ComingRow& late : later)
            Detach(ShowLateAsync(late), BuildingARow);
        if (merged.Failure)
            merged.Failure.Throw();
    }
}

// ---- Building a row

CollectionRows::ComingRow CollectionRows::Begin(const Ref<LayoutContainer>& layout) {
    const Task<Row> row = Build(layout);
    return {row.IsCompleted() ? nullptr : CreatePlaceholder(layout), row};
}

Task<Row> CollectionRows::Build(const Ref<LayoutContainer>& layout) {
    if (!layout || !layout->Set || !layout->Set->IsReferenceSet())
        return Ready(needs_.Factory->Create(layout, collection_->CollectionGroup));
    return needs_.Factory->IsReferenceSetEnabled(layout->Style) ? BuildReferenceSetAsync(layout, 0)
                                                                : Ready(nullptr);
}

// With an item count, the row gets as many titles as it had when its page was left.
Task<Row> CollectionRows::BuildReferenceSetAsync(Ref<LayoutContainer> layout, int itemCount) {
    const Config::ContentConfiguration& configuration = *needs_.Configuration;
    const bool isGrid = layout->Type.compare(u"GridContainer", Qt::CaseInsensitive) == 0;
    const int pageSize =
        isGrid ? configuration.GridContainerDefaultPageSize : configuration.SetBySetIdDefaultPageSize;
    const auto build = [=, this, token = cancellation_.Token()] {
        return needs_.Factory->BuildReferenceSetAsync(layout, collection_->CollectionGroup, pageSize, token);
    };
    // A moment's trouble does not cost the page its row, nor does any time without a line. It is given up
    // only after a round that has begun and ended with one.
    const auto isOnline = [this] { return needs_.Connectivity->IsOnline(); };
    bool wasOnline = isOnline();
    Task<Row> building = Persist(20s, build, cancellation_.Token());
    while (IsTransient((co_await Settle(building)).Failure) && !(wasOnline && isOnline())) {
        wasOnline = isOnline();
        building = Persist(20s, build, cancellation_.Token());
    }
    const Row row = co_await building;
    if (row)
        co_await row->Assets()->LoadUntilAsync(itemCount, cancellation_.Token());
    co_return row;
}

bool CollectionRows::NeedsRefresh(const ContentAssetContainer& row) const {
    const Ref<LayoutSet>& set = row.LayoutSet();
    if (!set || IsBlank(set->Type) || !row.OriginalLayoutContainer ||
        !needs_.Factory->IsReferenceSetEnabled(row.Style()))
        return false;
    return set->ShouldRefresh ||
        Contains(needs_.Configuration->CachedSetTypesRequiringRefresh, set->Type, Qt::CaseSensitive) ||
        Contains(needs_.Configuration->CachedContainerStylesRequiringRefresh, row.Style(), Qt::CaseSensitive);
}

Row CollectionRows::CreatePlaceholder(const Ref<LayoutContainer>& layout) const {
    const Row row = needs_.Factory->CreatePlaceholder(collection_->CollectionGroup);
    row->OriginalLayoutContainer = layout;
    return row;
}

Task<> CollectionRows::MergeLiveNowAsync(Rows rows) {
    const QString contentClass = MemberOf(collection_->CollectionGroup, &CollectionGroup::ContentClass);
    if (!Contains(needs_.Configuration->ContentClassesAllowLiveNowList, contentClass, Qt::CaseInsensitive))
        co_return;
    const auto liveNow = co_await needs_.LiveNow->GetLiveNowAsync(cancellation_.Token());
    ThrowIfCancelled(cancellation_.Token());
    auto assets = List<Ref<KavoAsset>>::Empty();
    for (const Row& row : rows)
        for (int i = 0; row && i < row->Assets()->Count(); ++i)
            if (const auto& asset = (*row->Assets())[i]->Asset())
                assets.Add(asset);
    needs_.LiveNow->MergeContentWithLiveNowData(assets, liveNow);
}

// ---- The list

int CollectionRows::CountShown(std::size_t entries) const {
    return int(std::count_if(entries_.begin(), entries_.begin() + entries, [](auto& entry) {
        return bool(entry.Shown);
    }));
}

// The page keeps the place of a hero that has nothing to show.
Row CollectionRows::ChooseShown(const Row& row, int index) const {
    if (!row || IsPlaceholder(row) || (needs_.IsSupported(*row) && row->ShouldRender()))
        return row;
    return row->IsHero() && index == 0 ? needs_.Factory->CreateEmptyHero() : nullptr;
}

bool CollectionRows::Append(const Rows& rows) {
    const int end = CountShown(entries_.size()); // before the placeholders of further rows
    auto shown = Rows::Empty();
    for (const Row& row : rows) {
        if (!row)
            continue;
        entries_.push_back({row, ChooseShown(row, end + int(shown.size()))});
        if (entries_.back().Shown)
            shown.Add(entries_.back().Shown);
    }
    list_->Insert(end, shown);
    auto added = Rows::Empty();
    for (const Row& row : shown)
        if (!IsPlaceholder(row))
            added.Add(row);
    Added.Raise(added);
    return CountShown(entries_.size()) > end;
}

bool CollectionRows::Has(const Row& row) const {
    return std::ranges::find(entries_, row, &Entry::Built) != entries_.end();
}

void CollectionRows::Replace(const Row& standIn, const Row& row) {
    const auto entry = std::ranges::find(entries_, standIn, &Entry::Built);
    const int index = CountShown(entry - entries_.begin());
    const Row before = entry->Shown;
    const Row shown = ChooseShown(row, index);
    if (row)
        *entry = {row, shown};
    else
        entries_.erase(entry);
    if (shown == before)
        return;
    if (shown)
        list_->Insert(index, {shown});
    if (before)
        list_->RemoveAt(index + bool(shown));
    if (shown)
        Added.Raise(Rows{shown});
}

bool CollectionRows::HasPlaceholders() const {
    return std::ranges::any_of(entries_, &IsPlaceholder, &Entry::Built);
}

Ref<ContentAssetContainerRestoreData> CollectionRows::Keep() const {
    if (entries_.empty())
        return {};
    const auto kept = New<ContentAssetContainerRestoreData>();
    for (const auto& [row, shown] : entries_) {
        for (int i = row->Assets()->Count() - 1; !IsPlaceholder(row) && i >= 0; --i)
            if ((*row->Assets())[i]->IsPlaceholder())
                row->Assets()->RemoveAt(i);
        kept->ContentAssetContainers.Add(row);
    }
    kept->UnrealizedLayoutContainers = pending_;
    kept->CollectionBySlug = collection_;
    return kept;
}

} // namespace Pryx::Logic
