#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Content/Presentation/PagedList.h"

#include <random>

using namespace Pryx::Logic;

namespace {
class Thing : public Ui::ViewModel {
public:
    explicit Thing(QString id) : id_(std::move(id)) {}
    const QString& Id() const { return id_; }

private:
    QString id_;
};

using Things = PagedList<Thing>;

List<Ref<Thing>> Make(const QString& set, int first, int count) {
    auto things = List<Ref<Thing>>::Empty();
    for (int i = first; i < first + count; ++i)
        things.Add(New<Thing>(set + QString::number(i)));
    return things;
}

QStringList IdsOf(const Things& list) {
    QStringList ids;
    for (int i = 0; i < list.Count(); ++i)
        ids += list[i]->Id();
    return ids;
}

// Answers when the test says so.
struct Service : Object {
    struct Question {
        QString Set;
        int Page;
        int Size;
        Completion<Things::Items> Answer;
    };
    std::vector<Question> Open;

    Things::Source SourceOf(const QString& set, int hits, int pageSize) {
        const Ref<Service> self(this);
        return {
            .GetPage =
                [self, set](int page, int size, CancellationToken) {
                    self->Open.push_back({set, page, size, {}});
                    return self->Open.back().Answer.Task();
                },
            .MakePlaceholder = [] { return New<Thing>(""); },
            .PageSize = pageSize,
            .MaxNumberOfItems = hits
        };
    }

    void Answer(std::size_t index, int hits) {
        const Question question = Open.at(index);
        Open.erase(Open.begin() + index);
        const int first = (question.Page - 1) * question.Size;
        question.Answer.Set(Make(question.Set, first, std::clamp(hits - first, 0, question.Size)));
    }
};
} // namespace

// A user scrolls through a set and searches meanwhile; the service answers late and in any order.
TEST(PagedListTest, ResetsNeverMixNorLoseItems) {
    constexpr int Hits = 2000;
    constexpr int PageSize = 15;
    std::mt19937 dice(4);
    const auto service = New<Service>();
    const auto list = New<Things>();
    for (int round = 0; round < 40; ++round) {
        const QString set = QString("%1:").arg(round);
        // The first page may lack items that are not supported.
        list->Reset(Make(set, 0, PageSize - int(dice() % 3)), service->SourceOf(set, Hits, PageSize));
        const bool isSearchedAgain = round < 39;
        const int loads = isSearchedAgain ? int(dice() % 20) : 10'000;
        for (int i = 0; i < loads && !(list->Count() == Hits && service->Open.empty()); ++i) {
            list->LoadMore();
            if (!service->Open.empty() && dice() % 3)
                service->Answer(dice() % service->Open.size(), Hits);
        }
        for (const QString& id : IdsOf(*list))
            EXPECT_TRUE(id.isEmpty() || id.startsWith(set)) << id.toStdString();
    }
    const QStringList ids = IdsOf(*list);
    EXPECT_EQ(ids.size(), Hits);
    EXPECT_EQ(QSet<QString>(ids.begin(), ids.end()).size(), Hits);
}

TEST(PagedListTest, PlaceholdersCompleteTheGridAndAlwaysLeave) {
    const Testing::FrozenClock clock;
    const Testing::AlertLog alerts;
    const auto service = New<Service>();
    const auto list = New<Things>();
    Things::Source source = service->SourceOf("s", 95, 20);
    source.Columns = 5;
    list->Reset(Make("s", 0, 30), source);
    list->SetColumns(4); // in a narrower window
    QStringList events;
    const auto started = list->LoadingItems.Connect([&] { events += "start"; });
    const auto failed = list->ErrorLoadingItems.Connect([&] { events += "error"; });
    const auto ended = list->LoadingItemsComplete.Connect([&] { events += "end"; });

    list->LoadMore();
    EXPECT_EQ(list->Count(), 36); // two to fill the line, and another line
    list->LoadMore();
    ASSERT_EQ(service->Open.size(), 1u); // never two at a time
    service->Open[0].Answer.Fail(InvalidOperation());
    service->Open.clear();
    EXPECT_EQ(list->Count(), 30);
    EXPECT_EQ(events, QStringList({"start", "error", "end"}));

    list->LoadMore(); // too soon after a failure
    EXPECT_TRUE(service->Open.empty());
    Clock::Advance(5s);
    list->LoadMore();
    ASSERT_EQ(service->Open.size(), 1u);
    EXPECT_EQ(service->Open[0].Page, 2); // the same page again
    service->Answer(0, 95);
    EXPECT_EQ(list->Count(), 40);
    EXPECT_EQ(alerts.Lines.size(), 1);
}

TEST(PagedListTest, AUselessPageEndsNothingButSeveralDo) {
    int asked = 0;
    const auto list = New<Things>();
    const auto getPage = [&asked](int page, int size, CancellationToken) {
        ++asked;
        return Async([=]() -> Task<Things::Items> {
            co_return Make("s", page * size, page == 3 ? size : 0);
        });
    };
    list->Reset(Make("s", 0, 2), {.GetPage = getPage, .PageSize = 2, .MaxNumberOfItems = 1000});
    RunToEnd(list->LoadMoreAsync());
    EXPECT_EQ(list->Count(), 4);
    RunToEnd(list->LoadMoreAsync());
    RunToEnd(list->LoadMoreAsync());
    EXPECT_EQ(asked, 5);

    asked = 0; // whatever page is asked for, the service sends the first
    const auto repeat = [&asked](int, int size, CancellationToken) {
        ++asked;
        return Async([=]() -> Task<Things::Items> { co_return Make("s", 0, size); });
    };
    list->Reset(Make("s", 0, 15), {.GetPage = repeat, .PageSize = 15, .MaxNumberOfItems = 2000});
    RunToEnd(list->LoadMoreAsync());
    EXPECT_EQ(asked, 3);
}

TEST(PagedListTest, APageThatNeverHasDataIsPassedButNotOneThatIsRefused) {
    const auto list = New<Things>();
    Caught reason;
    const auto getPage = [&reason](int page, int size, CancellationToken) {
        return Async([=]() -> Task<Things::Items> {
            if (page == 2)
                throw Kest::Sdk::UnexpectedErrorException(reason);
            co_return Make("s", (page - 1) * size, size);
        });
    };
    const auto load = [&] {
        list->Reset(Make("s", 0, 2), {.GetPage = getPage, .PageSize = 2, .MaxNumberOfItems = 6});
        for (int attempt = 0; attempt < 3; ++attempt)
            RunToEnd(Settle(list->LoadMoreAsync()));
        return IdsOf(*list);
    };
    EXPECT_EQ(load(), QStringList({"s0", "s1", "s4", "s5"}));
    reason = std::make_exception_ptr(InvalidOperation());
    EXPECT_EQ(load(), QStringList({"s0", "s1"}));
}

TEST(PagedListTest, APageSizeOfZeroFails) {
    const auto list = New<Things>();
    list->Reset(Make("s", 0, 3), New<Service>()->SourceOf("s", 10, 0));
    EXPECT_TRUE(Testing::Throws<ArgumentFailure>(list->LoadMoreAsync()));
    EXPECT_EQ(list->Count(), 3);
}
