#pragma once
// UpdateService: finds and installs the updates of the application that its store offers.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

ENUM(
    StorePackageUpdateState,
    Pending,
    Downloading,
    Deploying,
    Completed,
    Canceled,
    OtherError,
    ErrorLowBattery,
    ErrorWiFiRecommended,
    ErrorWiFiRequired
)

struct StorePackageUpdate {
    QString Package;
    bool IsMandatory = false;
};

using Progress = std::function<void(double share)>; // from 0 to 1

// The part of a store that delivers updates.
class IStoreUpdates {
public:
    virtual ~IStoreUpdates() = default;
    virtual Task<List<StorePackageUpdate>> FindAsync(CancellationToken cancellation) = 0;
    virtual Task<StorePackageUpdateState> InstallAsync(
        List<StorePackageUpdate> updates, CancellationToken cancellation, Progress progress
    ) = 0;
};

struct InstallFailedException : Failure {
    explicit InstallFailedException(StorePackageUpdateState state)
        : Failure("The update could not be installed: " + NameOf(state)),
          State(state) {}

    StorePackageUpdateState State;
};

class IUpdateService {
public:
    virtual ~IUpdateService() = default;
    virtual Task<bool> AreRequiredUpdatesAvailableAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<> InstallRequiredUpdatesAsync(CancellationToken cancellation, Progress progress) = 0;
};

class UpdateService final : public Object, public IUpdateService {
public:
    // Without a store there are no updates: the system's package manager brings them.
    explicit UpdateService(Ref<IStoreUpdates> store = {}) : store_(std::move(store)) {}

    Task<bool> AreRequiredUpdatesAvailableAsync(CancellationToken cancellation) override;
    Task<> InstallRequiredUpdatesAsync(CancellationToken cancellation, Progress progress) override;

private:
    Ref<IStoreUpdates> store_;
    List<StorePackageUpdate>
        found_; // absent before the first check; all of them, not only the mandatory ones
};

} // namespace Pryx::Core
