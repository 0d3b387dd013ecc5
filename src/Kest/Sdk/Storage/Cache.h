#pragma once
// Cache: a few things that the library keeps across restarts, each as a JSON file under its key.
//     co_await cache->SetItemAsync("EventBuffer", events, cancellation);
//     const Json events = co_await cache->TryGetItemAsync("EventBuffer", cancellation);

#include "Platform/System/Folder.h"
#include "Platform/System/Secrets.h"

namespace Kest::Sdk {

// The caller says whether an item is a secret: "EventBuffer" is none, CacheKey("Access", true) is one.
struct CacheKey {
    CacheKey(const char* name) : Name(name) {}
    CacheKey(QString name, bool isSecret = false) : Name(std::move(name)), IsSecret(isSecret) {}

    QString Name;
    bool IsSecret = false;
};

class ICache {
public:
    virtual ~ICache() = default;

    // A failed write leaves nothing under the key, so that nobody takes the item before for the newest one.
    // Only a secret stays: an old sign-in is better than none.
    virtual Task<> SetItemAsync(CacheKey key, Json value, CancellationToken cancellation = {}) = 0;

    // The same for a large item, already written as JSON: the file cache has it written on a worker.
    using WriteItem = std::function<QByteArray()>;
    virtual Task<> SetLargeItemAsync(CacheKey key, WriteItem write, CancellationToken cancellation = {}) {
        return SetItemAsync(std::move(key), Json::Parse(write()), std::move(cancellation));
    }

    // Null when there is none. One that cannot be read fails, which is for the caller to bear.
    virtual Task<Json> TryGetItemAsync(CacheKey key, CancellationToken cancellation = {}) = 0;
    virtual Task<> TryDeleteItemAsync(CacheKey key, CancellationToken cancellation = {}) = 0;

    virtual QString PathOf(const CacheKey& key) const = 0; // no other item of this process has it
};

template <class T>
Task<Ref<T>> TryGetRecordAsync(Ref<ICache> cache, CacheKey key, CancellationToken cancellation = {}) {
    const Json json = co_await cache->TryGetItemAsync(std::move(key), std::move(cancellation));
    co_return json.IsNull() ? nullptr : FromJson<T>(json);
}

// The files are stored in a folder of the scope's name. Secrets are encrypted and go into the folder that is
// kept, since cleaners empty the other; one from before, in the clear or in the other folder, is still read.
class FileCache : public Object, public ICache {
public:
    FileCache(
        Ref<System::IFolder> folder,
        Ref<System::ISecrets> secrets,
        QString scope,
        Ref<System::IFolder> kept = {}
    );

    Task<> SetItemAsync(CacheKey key, Json value, CancellationToken cancellation = {}) override;
    Task<> SetLargeItemAsync(CacheKey key, WriteItem write, CancellationToken cancellation = {}) override;
    Task<Json> TryGetItemAsync(CacheKey key, CancellationToken cancellation = {}) override;
    Task<> TryDeleteItemAsync(CacheKey key, CancellationToken cancellation = {}) override;
    QString PathOf(const CacheKey& key) const override { return FolderOf(key)->PathOf(NameOf(key)); }

private:
    QString NameOf(const CacheKey& key) const;
    const Ref<System::IFolder>& FolderOf(const CacheKey& key) const;
    Task<bool> MakeRoomAsync() const;

    Ref<System::IFolder> folder_;
    Ref<System::IFolder> kept_; // without one of its own, the same
    Ref<System::ISecrets> secrets_;
    QString scope_;
    AsyncLock busy_; // one operation at a time
};

} // namespace Kest::Sdk
