#pragma once
// PackageUpdates: updates of the application's Debian package, through PackageKit. Its archive marks none as
// mandatory. One is while this version may no longer run, and nobody is asked before.

#include "UpdateService.h"

namespace Pryx::Core {

// Without PackageKit there is none. An installed update begins with the next process.
Ref<IStoreUpdates> MakePackageUpdates(std::function<bool()> mayRun, std::function<void()> restart);

} // namespace Pryx::Core
