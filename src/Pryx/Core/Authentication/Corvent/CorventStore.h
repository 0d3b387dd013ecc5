#pragma once
// CorventStore: what outlasts the process. The tokens are secrets; the settings hold under which identifier
// the service knows this device, for each e-mail address.

#include "Models/Login.h"
#include "Platform/System/Secrets.h"
#include "Platform/System/Settings.h"

namespace Pryx::Core::Authentication::Corvent {

class CorventStore : public Object {
public:
    CorventStore(QString storageKey, Ref<System::ISecrets> secrets, Ref<System::ISettings> settings);

    Task<Ref<MinimizedToken>> GetTokenAsync();          // absent when there is none that can be read
    Task<> UpdateTokenAsync(Ref<MinimizedToken> token); // an absent one changes nothing
    Task<> RemoveTokenAsync() { return secrets_->RemoveAsync(storageKey_); }

    QString GetDeviceIdForEmail(const QString& email) const;
    void StoreDeviceIdForEmail(const QString& email, const QString& deviceId);

private:
    QString DeviceIdKey(const QString& email) const;

    QString storageKey_;
    Ref<System::ISecrets> secrets_;
    Ref<System::ISettings> settings_;
};

} // namespace Pryx::Core::Authentication::Corvent
