#pragma once
// CancelAsync: ends work and waits until it has ended. No view model needs it yet.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core {

// That the work was cancelled is no failure here; any other one is.
inline Task<> CancelAsync(CancellationSource source, std::vector<AnyTask> tasks) {
    source.Cancel();
    const auto ended = co_await Settle(WhenAll(std::move(tasks)));
    if (ended.Failure && !ended.Failed<Cancelled>())
        ended.Failure.Throw();
}

} // namespace Pryx::Core
