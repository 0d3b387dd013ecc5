#pragma once
// LatestOnly: a newer run cancels the older one, whose ending comes first. For a search while the user types.
//     co_await search_.Run(cancellation, [this, text](CancellationToken t) { return SearchAsync(text, t); });

#include "Async.h"
#include "Cancellation.h"

namespace Foundation {

class LatestOnly {
public:
    template <class Work>
    auto Run(const CancellationToken& outer, Work work) {
        CancellationSource mine(outer);
        std::exchange(current_, mine).Cancel();
        return Async(std::move(work), mine.Token());
    }

    void Cancel() { current_.Cancel(); }

private:
    CancellationSource current_;
};

} // namespace Foundation
