#include "Cache.h"

namespace Kest::Sdk {

static bool IsSecret(const QString& key) {
    return key == "Access" || key == "DeviceGrant";
}

FileCache::FileCache(Ref<System::IFolder> folder, Ref<System::ISecrets> secrets, QString scope)
    : folder_(std::move(folder)),
      secrets_(std::move(secrets)),
      scope_(std::move(scope)) {
    Require("scope", scope_);
}

QString FileCache::NameOf(const QString& key) const {
    if (key.isEmpty())
        throw ArgumentNull("key");
    return scope_ + u'/' + key + ".json";
}

Task<> FileCache::SetItemAsync(QString key, Json value, CancellationToken cancellation) {
    return SetLargeItemAsync(
        std::move(key), [value = std::move(value)] { return value; }, std::move(cancellation)
    );
}

Task<> FileCache::SetLargeItemAsync(QString key, MakeItem make, CancellationToken cancellation) {
    const QString name = NameOf(key);
    const auto held = co_await busy_.Enter(cancellation);
    Caught failure;
    try {
        QByteArray content = co_await OnWorker([make] { return make().Write(); });
        if (IsSecret(key))
            content = co_await secrets_->ProtectAsync(content);
        co_await folder_->WriteAsync(name, content, cancellation);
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
    const auto read = co_await Settle(folder_->ReadAsync(name, cancellation));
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
    co_await folder_->DeleteAsync(name);
}

} // namespace Kest::Sdk
