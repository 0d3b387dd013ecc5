#include "CorventStore.h"

#include <QCryptographicHash>

namespace Pryx::Core::Authentication::Corvent {

CorventStore::CorventStore(QString storageKey, Ref<System::ISecrets> secrets, Ref<System::ISettings> settings)
    : storageKey_(std::move(storageKey)),
      secrets_(std::move(secrets)),
      settings_(std::move(settings)) {
    Require("StorageKey", storageKey_);
}

Task<Ref<MinimizedToken>> CorventStore::GetTokenAsync() {
    try {
        const QString text = co_await secrets_->GetAsync(storageKey_);
        co_return IsBlank(text) ? nullptr : FromJson<MinimizedToken>(Json::Parse(text.toUtf8()));
    } catch (const JsonFailure&) {
        Alert("The stored token of the identity service is unreadable"); // the failure would quote it
    } catch (const System::SecretFailure&) {
        Alert("Unable to read the token of the identity service", Caught::Current());
    }
    co_return nullptr;
}

Task<> CorventStore::UpdateTokenAsync(Ref<MinimizedToken> token) {
    if (!token)
        co_return;
    token->UpdateExpirations();
    co_await secrets_->SetAsync(storageKey_, QString::fromUtf8(ToJson(*token).Write()));
}

QString CorventStore::DeviceIdKey(const QString& email) const {
    const QByteArray hash = QCryptographicHash::hash(email.toUtf8(), QCryptographicHash::Md5);
    return storageKey_ + "-DeviceId-" + QString::fromLatin1(hash.toHex());
}

QString CorventStore::GetDeviceIdForEmail(const QString& email) const {
    return settings_->Get(DeviceIdKey(email)).As<QString>().value_or(QString());
}

void CorventStore::StoreDeviceIdForEmail(const QString& email, const QString& deviceId) {
    settings_->Set(DeviceIdKey(email), deviceId);
}

} // namespace Pryx::Core::Authentication::Corvent
