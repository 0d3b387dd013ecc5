/*
 * Decides whether a failure stops here or travels on to the caller.
 */
#include "Guard.h"

#include "Alert.h"

namespace Foundation {

bool Swallow(const Caught& failure, const QString& context, Also also) {
    // A cancellation that was asked for is swallowed without an alert; a fatal failure inside it
    // still passes.
    if (failure.IsFatalOrCanceled())
        return also == Also::Cancellations && !failure.IsFatal();
    Alert(context, failure);
    return true;
}

Task<bool> Try(Task<> work, QString context, Also also) {
    const auto settled = co_await Settle(work);
    if (settled.Failure && !Swallow(settled.Failure, context, also))
        settled.Failure.Throw();
    co_return !settled.Failure;
}

} // namespace Foundation
