#include "Kest/Sdk/Storage/Cache.h"
#include "Platform/System/Machine.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Testing;

namespace {
// A folder on which writing can be made to fail
class FragileFolder : public Object, public System::IFolder {
public:
    Task<QByteArray> ReadAsync(QString name, CancellationToken t) override {
        return Inner->ReadAsync(name, t);
    }
    Task<bool> DeleteAsync(QString name) override { return Inner->DeleteAsync(name); }
    Task<QStringList> ListAsync(QString folder) override { return Inner->ListAsync(folder); }
    QString PathOf(const QString& name) const override { return Inner->PathOf(name); }

    Task<> WriteAsync(QString name, QByteArray content, CancellationToken cancellation) override {
        if (IsFull)
            throw System::FileFailure("No space left on device.");
        co_await Inner->WriteAsync(name, content, cancellation);
    }

    Ref<System::IFolder> Inner = System::MakeFolder();
    bool IsFull = false;
};

class CacheTest : public testing::Test {
protected:
    Json Get(const CacheKey& key) { return RunToEnd(cache_->TryGetItemAsync(key)); }

    const CacheKey access_{"Access", true};
    Ref<FragileFolder> folder_ = New<FragileFolder>();
    Ref<System::ISecrets> secrets_ = System::MakeSecrets();
    Ref<FileCache> cache_ = New<FileCache>(folder_, secrets_, "kest.sdk.client.prod");
};
} // namespace

TEST_F(CacheTest, KeepsItemsApartByScopeAndKey) {
    const auto other = New<FileCache>(folder_, secrets_, "kest.sdk.client.qa");
    RunToEnd(cache_->SetItemAsync("EventBuffer", Json::Parse("[1]")));
    RunToEnd(cache_->SetItemAsync("EventBuffer", Json::Parse("[2]")));
    EXPECT_EQ(Get("EventBuffer").Write(), "[2]");
    EXPECT_TRUE(RunToEnd(other->TryGetItemAsync("EventBuffer")).IsNull());
    RunToEnd(cache_->TryDeleteItemAsync("EventBuffer"));
    RunToEnd(cache_->TryDeleteItemAsync("EventBuffer"));
    EXPECT_TRUE(Get("EventBuffer").IsNull());
    EXPECT_TRUE(Throws<ArgumentNull>(cache_->SetItemAsync("", Json(1))));
}

TEST_F(CacheTest, TokensLieEncryptedButOldOnesAreStillRead) {
    RunToEnd(folder_->WriteAsync("kest.sdk.client.prod/Access.json", R"({"token":"old"})", {}));
    EXPECT_EQ(Get(access_)[u"token"].ToText(), "old");
    RunToEnd(cache_->SetItemAsync(access_, Json::Parse(R"({"token":"new"})")));
    EXPECT_FALSE(RunToEnd(folder_->ReadAsync("kest.sdk.client.prod/Access.json", {})).contains("new"));
    EXPECT_EQ(Get(access_)[u"token"].ToText(), "new");
}

TEST_F(CacheTest, AFailedWriteLeavesNothingOldExceptASignIn) {
    for (const CacheKey& key : {CacheKey("EventBuffer"), access_}) {
        folder_->IsFull = false;
        RunToEnd(cache_->SetItemAsync(key, Json::Parse(R"({"n":1})")));
        folder_->IsFull = true;
        EXPECT_TRUE(Throws<System::FileFailure>(cache_->SetItemAsync(key, Json::Parse(R"({"n":2})"))));
    }
    EXPECT_TRUE(Get("EventBuffer").IsNull()); // or its events would be sent twice
    EXPECT_EQ(Get(access_).Write(), R"({"n":1})");
}

TEST_F(CacheTest, AnUnreadableItemFailsUntilItIsRemoved) {
    for (const CacheKey& key : {CacheKey("EventBuffer"), access_}) {
        RunToEnd(folder_->WriteAsync(QString("kest.sdk.client.prod/%1.json").arg(key.Name), "half a fi", {}));
        EXPECT_TRUE(RunToEnd(Settle(cache_->TryGetItemAsync(key))).Failure);
        RunToEnd(cache_->TryDeleteItemAsync(key));
        EXPECT_TRUE(Get(key).IsNull());
    }
}
