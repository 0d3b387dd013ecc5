#include "UpdateService.h"

#include <algorithm>

namespace Pryx::Core {

Task<bool> UpdateService::AreRequiredUpdatesAvailableAsync(CancellationToken cancellation) {
    auto found = List<StorePackageUpdate>::Empty();
    if (store_)
        found = co_await store_->FindAsync(cancellation);
    found_ = found;
    co_return std::ranges::any_of(found_, &StorePackageUpdate::IsMandatory);
}

Task<> UpdateService::InstallRequiredUpdatesAsync(CancellationToken cancellation, Progress progress) {
    if (!found_)
        throw InvalidOperation("Please call AreRequiredUpdatesAvailableAsync first.");
    if (found_.empty())
        co_return;
    const auto state = co_await store_->InstallAsync(found_, cancellation, progress);
    if (state == StorePackageUpdateState::Canceled)
        throw Cancelled();
    if (state != StorePackageUpdateState::Completed)
        throw InstallFailedException(state);
}

} // namespace Pryx::Core
