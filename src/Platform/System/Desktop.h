#pragma once
// What the desktop does for the application, and what it knows of the user.

#include "Settings.h"

namespace System {

class ILauncher {
public:
    virtual ~ILauncher() = default;
    virtual bool Open(const QUrl& address) = 0; // in the browser; http and https only, else false
};

class IKeepAwake {
public:
    virtual ~IKeepAwake() = default;
    virtual AnyRef Request(const QString& reason) = 0; // the display stays on until it ends
};

struct Location {
    double Latitude = 0;
    double Longitude = 0;
};

class ILocator {
public:
    virtual ~ILocator() = default;
    // None when the user refuses or nobody knows.
    virtual Task<std::optional<Location>> LocateAsync(CancellationToken cancellation = {}) = 0;
};

class IStore { // the shop that the application was bought from
public:
    virtual ~IStore() = default;
    virtual Task<QString> GetCustomerCollectionsIdAsync(QString serviceTicket, QString userId) = 0;
    virtual Task<QString> GetCustomerPurchaseIdAsync(QString serviceTicket, QString userId) = 0;
};

Ref<ILauncher> MakeLauncher();
Ref<IKeepAwake> MakeKeepAwake();
Ref<ILocator> MakeLocator();

// No shop of the desktop sells anything here. It answers from the settings, "customerCollectionsId" and
// "customerPurchaseId", null when they are not there.
Ref<IStore> MakeStore(Ref<ISettings> settings);

} // namespace System
