/*
 * Keeps each item as a JSON file under scope and key, in one of two folders, and encrypts the
 * secrets. Writing, reading and deleting first take the same lock, so that within one cache object
 * none sees another half done. A read of a secret falls back to the ordinary folder, and a
 * successful write or a delete removes the copy there.
 */
#include "Cache.h"

#include <filesystem>
#include <QFile>

namespace Kest::Sdk {

// folder_ is declared before kept_ and so is set when kept_ falls back to it. FolderOf then gives
// the same folder for both kinds of item, and the steps for a second copy are skipped.
FileCache::FileCache(
    Ref<System::IFolder> folder, Ref<System::ISecrets> secrets, QString scope, Ref<System::IFolder> kept
)
    : folder_(std::move(folder)),
      kept_(kept ? std::move(kept) : folder_),
      secrets_(std::move(secrets)),
      scope_(std::move(scope)) {
    Require("scope", scope_);
}

QString FileCache::NameOf(const CacheKey& key) const {
    if (key.Name.isEmpty())
        throw ArgumentNull("key");
    return scope_ + u'/' + key.Name + ".json";
}

const Ref<System::IFolder>& FileCache::FolderOf(const CacheKey& key) const {
    return key.IsSecret ? kept_ : folder_;
}

// False when there was nothing to remove. A link goes, not what it leads to.
Task<bool> FileCache::MakeRoomAsync() const {
    return OnWorker([pictures = folder_->PathOf(System::PictureFolder)] {
        std::error_code failure; // then there is no more room than before
        // On failure this overload returns the largest value of its unsigned type, which is above
        // zero; hence the error is looked at as well as the count.
        const auto removed = std::filesystem::remove_all(QFile::encodeName(pictures).toStdString(), failure);
        return !failure && removed > 0;
    });
}

Task<> FileCache::SetItemAsync(CacheKey key, Json value, CancellationToken cancellation) {
    return SetLargeItemAsync(
        std::move(key), [value = std::move(value)] { return value.Write(); }, std::move(cancellation)
    );
}

Task<> FileCache::SetLargeItemAsync(CacheKey key, WriteItem write, CancellationToken cancellation) {
    // The name and the lock come before the try: an empty key, or a wait that is cancelled, leaves
    // the stored item alone.
    const QString name = NameOf(key);
    const auto held = co_await busy_.Enter(cancellation);
    Caught failure;
    try {
        QByteArray content = co_await OnWorker(write);
        if (key.IsSecret)
            content = co_await secrets_->ProtectAsync(content);
        auto written = co_await Settle(FolderOf(key)->WriteAsync(name, content, cancellation));
        // Only a secret is worth the pictures, and only one more attempt. If nothing was removed,
        // the first failure stands and is thrown below.
        if (key.IsSecret && written.Failed<System::FileFailure>() && co_await MakeRoomAsync())
            written = co_await Settle(FolderOf(key)->WriteAsync(name, content, cancellation));
        co_await written.Work;
        // The copy in the other folder goes only once the new one is written, or a failed write
        // would lose both.
        if (FolderOf(key) != folder_)
            co_await folder_->DeleteAsync(name);
        co_return;
    } catch (...) {
        // A catch block cannot await, so the failure is held until the cleanup is done.
        failure = Caught::Current();
    }
    if (!key.IsSecret)
        co_await Try(folder_->DeleteAsync(name), "Unable to remove what could not be replaced", false);
    failure.Throw();
}

Task<Json> FileCache::TryGetItemAsync(CacheKey key, CancellationToken cancellation) {
    const QString name = NameOf(key);
    const auto held = co_await busy_.Enter(cancellation);
    auto read = co_await Settle(FolderOf(key)->ReadAsync(name, cancellation));
    // Only a missing file leads to the other folder; any other failure reaches the caller instead
    // of being hidden by an older copy.
    if (read.Failed<System::FileNotFound>() && FolderOf(key) != folder_)
        read = co_await Settle(folder_->ReadAsync(name, cancellation));
    if (read.Failed<System::FileNotFound>())
        co_return Json();
    QByteArray content = co_await read.Work;
    // A leading brace marks a secret stored in the clear. This relies on encrypted content not
    // beginning with one.
    if (key.IsSecret && !content.startsWith('{'))
        content = co_await secrets_->UnprotectAsync(content);
    co_return co_await OnWorker([content] { return Json::Parse(content); });
}

Task<> FileCache::TryDeleteItemAsync(CacheKey key, CancellationToken cancellation) {
    const QString name = NameOf(key);
    const auto held = co_await busy_.Enter(cancellation);
    // The fallback copy goes first. In the other order, a failure in between would let the next
    // read bring back the older secret.
    if (FolderOf(key) != folder_)
        co_await folder_->DeleteAsync(name);
    co_await FolderOf(key)->DeleteAsync(name);
}

} // namespace Kest::Sdk
