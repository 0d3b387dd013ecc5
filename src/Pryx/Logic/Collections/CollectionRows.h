#pragma once
// CollectionRows: the rows of one collection in a list on the screen. It builds the first ones at once and
// the others while the user scrolls. A row whose set takes long has a stand-in: placeholders, or what it held
// at the last visit.
//     const auto rows = New<CollectionRows>(needs, collection, Assets(), cancellation);
//     co_await rows->ShowAsync();

#include "Pryx/Logic/Content/Presentation/ContentAssetContainerFactory.h"

#include <deque>

namespace Pryx::Logic {

// A page as it was left, with the rows that were not built yet.
struct ContentAssetContainerRestoreData : Object {
    List<Ref<ContentAssetContainer>> ContentAssetContainers;
    std::deque<Ref<LayoutContainer>> UnrealizedLayoutContainers;
    QString Title;
    Ref<Logic::CollectionBySlug> CollectionBySlug;
};

enum class KeptRows { AreRefreshed, StayAsTheyAre };
enum class LongRows { AreRefreshed, StayAsTheyAre };

class CollectionRows : public Object {
public:
    using Row = Ref<ContentAssetContainer>;
    using Rows = List<Row>;

    struct Needs {
        Ref<ContentAssetContainerFactory> Factory;
        Ref<ILiveNowService> LiveNow;
        Ref<Config::ContentConfiguration> Configuration;
        Ref<System::IConnectivity> Connectivity;
        std::function<bool(const ContentAssetContainer&)> IsSupported; // by the page
    };

    CollectionRows(
        Needs needs,
        Ref<CollectionBySlug> collection,
        Ref<Ui::ObservableList<ContentAssetContainer>> list,
        const CancellationToken& cancellation
    );

    // One of these two, once. They end when the list has its first rows.
    Task<> ShowAsync(int atLeast = 0);
    Task<> RestoreAsync(Ref<ContentAssetContainerRestoreData> kept, KeptRows keptRows);

    // Until another row is shown or none is left. Does nothing while rows are being fetched.
    Task<> FetchMoreAsync(CancellationToken cancellation);

    // Reads again, in their places, the rows that belong to the user. Of a long one, that fetches all pages.
    Task<> RefreshAsync(LongRows longRows, CancellationToken cancellation);

    void Stop() { cancellation_.Cancel(); } // it leaves the list alone from now on

    bool HasPlaceholders() const; // for rows that were asked for and are not there yet
    int RealizedCount() const { return int(collection_->Containers.size() - pending_.size()); }
    Ref<ContentAssetContainerRestoreData> Keep() const; // absent without any row
    const Caught& Failure() const { return failure_; }  // of the last row that is missing because of one

    Event<Rows> Added; // to the list
    Event<> Changed;   // what the rows hold, after the first ones

private:
    struct Entry {
        Row Built;
        Row Shown; // itself, an empty hero, or absent
    };
    struct ComingRow {
        Row StandIn;
        Task<Row> Fresh; // absent where the row is left out
    };
    struct InTime {
        Rows Shown;
        std::vector<ComingRow> Late;
    };

    ComingRow Begin(const Ref<LayoutContainer>& layout);
    Task<Row> Build(const Ref<LayoutContainer>& layout);
    Task<Row> BuildReferenceSetAsync(Ref<LayoutContainer> layout, int itemCount);
    bool NeedsRefresh(const ContentAssetContainer& row) const;
    Row CreatePlaceholder(const Ref<LayoutContainer>& layout = {}) const;
    Task<> MergeLiveNowAsync(Rows rows);

    Task<> ShowFirstAsync(std::vector<ComingRow> coming, TimeSpan patience);
    Task<InTime> TakeInTimeAsync(std::vector<ComingRow> coming, TimeSpan patience);
    Task<> ShowLateAsync(ComingRow coming);
    Task<Row> ResolveAsync(ComingRow coming);
    Task<> AppendBatchesAsync();

    bool Append(const Rows& rows); // whether any is shown
    bool Has(const Row& row) const;
    void Replace(const Row& standIn, const Row& row);
    Row ChooseShown(const Row& row, int index) const;
    int CountShown(std::size_t entries) const;

    const Needs needs_;
    const Ref<CollectionBySlug> collection_;
    const Ref<Ui::ObservableList<ContentAssetContainer>> list_;
    CancellationSource cancellation_;
    std::vector<Entry> entries_;               // in their order, also those that are not shown
    std::deque<Ref<LayoutContainer>> pending_; // of rows that are not built yet
    bool isFetching_ = true;                   // the first rows, or further ones
    Caught failure_;
};

} // namespace Pryx::Logic
