#include "Platform/Testing/Testing.h"
#include "Pryx/Core/UI/ServiceTable.h"

using namespace Pryx::Core::UI;

namespace {
class IClock {
public:
    virtual ~IClock() = default;
};

class IStore {
public:
    virtual ~IStore() = default;
    virtual const Ref<IClock>& UsedClock() const = 0;
};

class WallClock : public Object, public IClock {};

class Store : public Object, public IStore {
public:
    explicit Store(Ref<IClock> clock, bool isLarge = true) : IsLarge(isLarge), clock_(clock) {}
    const Ref<IClock>& UsedClock() const override { return clock_; }

    bool IsLarge;

private:
    Ref<IClock> clock_;
};

class ShelfViewModel : public Object {
public:
    ShelfViewModel(Ref<IStore> store, Ref<IClock> clock) : Store(store), Clock(clock) {}

    Ref<IStore> Store;
    Ref<IClock> Clock;
};

class Hen : public Object {
public:
    explicit Hen(Ref<class Egg>) {}
};

class Egg : public Object {
public:
    explicit Egg(Ref<Hen>) {}
};

class Services : public testing::Test {
protected:
    void SetUp() override {
        table_->Share<IClock, WallClock>();
        table_->Share<IStore, Store>();
        table_->Make<ShelfViewModel>();
    }

    const Ref<ServiceTable> table_ = New<ServiceTable>();
};
} // namespace

TEST_F(Services, AreSharedWhereViewModelsAreMadeAnew) {
    const auto first = table_->Resolve<ShelfViewModel>();
    const auto second = table_->Resolve<ShelfViewModel>();
    EXPECT_NE(first.Get(), second.Get());
    EXPECT_EQ(first->Store, second->Store);
    EXPECT_EQ(first->Store->UsedClock(), first->Clock);
    EXPECT_TRUE(first->Store.As<Store>()->IsLarge);
}

TEST_F(Services, OfAnInnerTableComeFirstAndEndWithIt) {
    const auto outside = table_->Resolve<IStore>();
    const auto clock = New<WallClock>();
    auto inner = New<ServiceTable>(table_);
    inner->Use<IClock>(clock);
    const Weak<IStore> inside = inner->Resolve<IStore>();
    EXPECT_NE(inside.Lock(), outside);
    EXPECT_EQ(inside.Lock()->UsedClock(), clock);
    EXPECT_EQ(inner->Resolve<ShelfViewModel>()->Store, inside.Lock());
    inner = {};
    EXPECT_FALSE(inside.Lock());
    EXPECT_EQ(table_->Resolve<IStore>(), outside);
}

TEST_F(Services, ThatCannotBeMadeSayWhy) {
    table_->Share<Hen>();
    table_->Share<Egg>();
    const struct {
        std::function<void()> Ask;
        const char* Message;
    } cases[] = {
        {[&] { table_->Resolve<Object>(); }, "Nothing is registered as Foundation::Object."},
        {[&] { table_->Resolve<Hen>(); }, "needs itself to be made."},
        {[&] { table_->Resolve<Hen>(); }, "needs itself to be made."
        }, // the first attempt left nothing behind
    };
    for (const auto& c : cases) {
        try {
            c.Ask();
            ADD_FAILURE() << c.Message;
        } catch (const InvalidOperation& failure) {
            EXPECT_TRUE(failure.Message.contains(c.Message)) << failure.what();
        }
    }
}

TEST_F(Services, OfTheApplicationAreSetOnce) {
    const auto before = ApplicationService::Replace({});
    EXPECT_THROW(ApplicationService::Initialize({}), ArgumentNull);
    ApplicationService::Initialize(table_);
    EXPECT_THROW(ApplicationService::Initialize(New<ServiceTable>()), InvalidOperation);
    EXPECT_EQ(ApplicationService::Current(), table_);
    ApplicationService::Replace(before);
}
