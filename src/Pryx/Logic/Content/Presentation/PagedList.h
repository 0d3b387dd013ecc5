#pragma once
// PagedList: a list that fetches its further pages while the user scrolls, one at a time. Placeholders stand
// where the next items will be. A reset drops whatever is still on its way.
//     results->Reset(firstPage, {.GetPage = [=](int page, int size, auto token) { return SearchAsync(…); },
//                                .PageSize = 30, .MaxNumberOfItems = hits});

#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Platform/Ui/ViewModel.h"

namespace Pryx::Logic {

template <class T>
class PagedList : public Ui::ObservableList<T> {
public:
    using Items = List<Ref<T>>;

    struct Source {
        std::function<Task<Items>(int page, int pageSize, CancellationToken cancellation)> GetPage; // from 1
        std::function<Ref<T>()> MakePlaceholder; // without it none are shown
        int PageSize = 0;
        int MaxNumberOfItems = 0; // that the service has; 0: there are no further pages
        int Columns = 1;          // placeholders complete the last line of a grid and add another one
    };

    PagedList() { this->SetMore(this, &PagedList::LoadWhenSeenAsync); }

    Event<> LoadingItems;
    Event<> LoadingItemsComplete; // whether it succeeded or not
    Event<Caught> ErrorLoadingItems;

    int PageSize() const { return load_->Source.PageSize; }
    int MaxNumberOfItems() const { return load_->Source.MaxNumberOfItems; }
    void SetColumns(int columns) { load_->Source.Columns = columns; }

    void Reset(const Items& firstItems, Source source = {}) {
        auto next = New<Load>();
        next->Source = std::move(source);
        if (next->Source.PageSize > 0)
            next->Page = int(firstItems.size()) / next->Source.PageSize + 1;
        // First, so that what waits for the old items ends before the new ones are there.
        std::exchange(load_, next)->Cancellation.Cancel();
        Ui::ObservableList<T>::Reset(firstItems);
    }

    void Clear() { Reset({}); }

    // The next page. While one is on its way, callers share it.
    Task<> LoadMoreAsync() {
        if (!load_->Running || load_->Running->IsCompleted())
            load_->Running.emplace(RunAsync(load_));
        return *load_->Running;
    }

    // Further pages, until there are so many items or the service has no more.
    Task<> LoadUntilAsync(int count, CancellationToken cancellation) {
        for (int before = -1; this->Count() < count && this->Count() > before;) {
            before = this->Count();
            co_await Wait(LoadMoreAsync(), cancellation);
        }
    }

private:
    static constexpr int MostUselessPages = 3;

    struct Load : Object { // since the last reset
        PagedList::Source Source;
        int Page = 1;       // the next one
        int Unanswered = 0; // times, for the next page
        CancellationSource Cancellation;
        std::optional<Task<>> Running;

        bool HasMore() const { return qint64(Page - 1) * Source.PageSize < Source.MaxNumberOfItems; }
    };

    // The end of the list may stay in sight after a failure: the service gets some rest.
    Task<> LoadWhenSeenAsync() {
        const Ref<Load> load = load_;
        const auto loaded = co_await Settle(LoadMoreAsync());
        if (!loaded.Failure)
            co_return;
        co_await Settle(Delay(3s, load->Cancellation.Token()));
        if (load == load_)
            loaded.Failure.Throw();
    }

    Task<> RunAsync(Ref<Load> load) {
        if (load->Source.MaxNumberOfItems > 0 && load->Source.PageSize < 1)
            throw ArgumentFailure("pageSize", "Page size must be greater than zero");
        if (!load->HasMore())
            co_return;
        const Items placeholders = AddPlaceholders(*load);
        Caught failure;
        bool hasNew = false;
        // Of items that this version does not know, or the service has fewer than it said, or sends the same
        // again.
        int uselessPages = 0;
        while (!hasNew && !failure && load->HasMore()) { // a page may hold nothing but known items
            LoadingItems.Raise();
            const auto page = co_await Settle(GetPageAsync(load));
            if (load != load_)
                co_return; // the reset has removed the placeholders
            failure = page.Failure;
            // The third answer without data counts as an empty page, or what follows could not be reached. A
            // refusal has its reason inside, and may pass.
            const bool hasNoData = failure.As<Kest::Sdk::UnexpectedErrorException>() && !failure->Inner;
            const bool isEmpty = hasNoData && ++load->Unanswered == 3;
            if (isEmpty)
                failure = Caught();
            if (failure) {
                ErrorLoadingItems.Raise(Caught(failure));
            } else {
                ++load->Page;
                load->Unanswered = 0;
                hasNew = !isEmpty && AddNew(co_await page.Work, placeholders);
                if (!hasNew && ++uselessPages == MostUselessPages)
                    load->Source.MaxNumberOfItems = 0;
            }
            LoadingItemsComplete.Raise();
            if (load != load_)
                co_return;
        }
        for (const Ref<T>& placeholder : placeholders)
            if (const int index = this->IndexOf(placeholder.Get()); index >= 0)
                this->RemoveAt(index);
        if (failure)
            failure.Throw();
    }

    Task<Items> GetPageAsync(Ref<Load> load) {
        const CancellationToken token = load->Cancellation.Token();
        co_return co_await Wait(load->Source.GetPage(load->Page, load->Source.PageSize, token), token);
    }

    Items AddPlaceholders(const Load& load) {
        auto placeholders = Items::Empty();
        const int columns = load.Source.MakePlaceholder ? load.Source.Columns : 0;
        if (columns < 1)
            return placeholders;
        const int open = this->Count() % columns;
        const int missing = std::max(0, load.Source.MaxNumberOfItems - this->Count());
        for (int count = std::min(missing, open ? 2 * columns - open : columns); count > 0; --count)
            placeholders.Add(load.Source.MakePlaceholder());
        this->Append(placeholders);
        return placeholders;
    }

    // Pages may overlap: what the service has added or left out moves all that follows.
    bool AddNew(const Items& items, const Items& placeholders) {
        QSet<QString> known;
        for (int i = 0; i < this->Count(); ++i)
            known.insert((*this)[i]->Id());
        auto fresh = Items::Empty();
        for (const Ref<T>& item : items) {
            const QString id = item->Id();
            if (!id.isEmpty() && known.contains(id))
                continue;
            known.insert(id);
            fresh.Add(item);
        }
        const int end = placeholders.empty() ? -1 : this->IndexOf(placeholders[0].Get());
        this->Insert(end < 0 ? this->Count() : end, fresh);
        return !fresh.empty();
    }

    Ref<Load> load_ = New<Load>();
};

} // namespace Pryx::Logic
