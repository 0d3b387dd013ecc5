#include "Cache.h"

namespace Kest::Sdk {

static bool IsSecret(const QString& key) {
    return key == "Access" || key == "DeviceGrant";
}

FileCache::FileCache(
    Ref<System::IFolder> folder, Ref<System::ISecrets> secrets, QString scope, Ref<System::IFolder> kept
)
    : folder_(std::move(folder)),
      kept_(kept ? std::move(kept) : folder_),
      secrets_(std::move(secrets)),
      scope_(std::move(scope)) {
    Require("scope", scope_);
}

QString FileCache::NameOf(const QString& key) const {
    if (key.isEmpty())
        throw ArgumentNull("key");
    return scope_ + u'/' + key + ".json";
}

const Ref<System::IFolder>& FileCache::FolderOf(const QString& key) const {
    return IsSecret(key) ? kept_ : folder_;
}

Task<> FileCache::SetItemAsync(QString key, Json value, CancellationToken cancellation) {
    return SetLargeItemAsync(std::move(key), [value = std::move(value)] {
        return value.Write();
    }, std::move(cancellation));
}

Task<> FileCache::SetLargeItemAsync(QString key, WriteItem write, CancellationToken cancellation) {
    const QString name = NameOf(key);
    const auto held = co_await busy_.Enter(cancellation);
    Caught failure;
    try {
        QByteArray content = co_await OnWorker(write);
        if (IsSecret(key))
            content = co_await secrets_->ProtectAsync(content);
        co_await FolderOf(key)->WriteAsync(name, content, cancellation);
        if (FolderOf(key) != folder_)
            co_await folder_->DeleteAsync(name);
        co_return;
    } catch (...) {
        failure = Caught::Current();
    }
    if (!IsSecret(key))
        co_await Try(folder_->DeleteAsync(name), "Unable to remove what could not be replaced", false);
    failure.Throw();
}

Task<Json> FileCache::TryGetItemAsync(QString key, CancellationToken cancellation) {
    const QString name = NameOf(key);
    const auto held = co_await busy_.Enter(cancellation);
    auto read = co_await Settle(FolderOf(key)->ReadAsync(name, cancellation));
    if (read.Failed<System::FileNotFound>() && FolderOf(key) != folder_)
        read = co_await Settle(folder_->ReadAsync(name, cancellation));
    if (read.Failed<System::FileNotFound>())
        co_return Json();
    QByteArray content = co_await read.Work;
    if (IsSecret(key) && !content.startsWith('{'))
        content = co_await secrets_->UnprotectAsync(content);
    co_return co_await OnWorker([content] { return Json::Parse(content); });
}

Task<> FileCache::TryDeleteItemAsync(QString key, CancellationToken cancellation) {
    const QString name = NameOf(key);
    const auto held = co_await busy_.Enter(cancellation);
    if (FolderOf(key) != folder_)
        co_await folder_->DeleteAsync(name);
    co_await FolderOf(key)->DeleteAsync(name);
}

} // namespace Kest::Sdk
