#pragma once
// IErrorService: what a failure means for the user.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class IErrorService {
public:
    virtual ~IErrorService() = default;

    virtual QString GetExceptionMessage(const Caught& failure) const = 0; // for the user

    // Says what went wrong and does what follows from it: a page, a log-out, an update. Ends when the user
    // has seen it.
    virtual Task<> HandleExceptionAsync(Caught failure, CancellationToken cancellation = {}) = 0;

    // In OnActivateAsync: throws what the error view in place of the page understands.
    [[noreturn]] virtual void ThrowActivationException(
        const Caught& failure, bool isMediaException = false
    ) = 0;
};

// For work that no page has started.
inline Task<> TellIfItFailsAsync(Ref<IErrorService> errors, Task<> work) {
    const auto done = co_await Settle(work);
    if (done.Failure && !done.Failure.IsFatalOrCanceled())
        co_await errors->HandleExceptionAsync(done.Failure);
    else if (done.Failure)
        done.Failure.Throw();
}

} // namespace Pryx::Logic
