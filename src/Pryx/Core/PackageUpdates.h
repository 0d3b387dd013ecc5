#pragma once
// PackageUpdates: updates of the application's Debian package, through PackageKit. The archive marks no
// update as mandatory: each one is while this version may no longer run, and only then are they looked for.

#include "UpdateService.h"

namespace Pryx::Core {

// Without PackageKit no update is found. An installed update begins with the next process.
Ref<IStoreUpdates> MakePackageUpdates(std::function<bool()> mayRun, std::function<void()> restart);

} // namespace Pryx::Core
