/*
 * Builds cancellation on std::stop_source. A CancellationSource is stopped by its own Cancel, by
 * its time limit or by a parent token, and each way runs a Stopper. The timer and the parent
 * callbacks hold copies of the stop source, not of the State, so they form no reference cycle.
 */
#include "Cancellation.h"

#include "Alert.h"

#include <deque>

namespace Foundation {

struct CancellationSource::State : Object {
    std::stop_source Source;
    Timer Limit;
    std::deque<OnCancelled> Parents;
};

// What the stop resumes may destroy the function that requested it, so the source is copied first.
static std::function<void()> Stopper(const std::stop_source& source) {
    return [source] { std::stop_source(source).request_stop(); };
}

void ThrowIfCancelled(const CancellationToken& token) {
    if (token.stop_requested())
        throw Cancelled();
}

// An exception that left this noexcept function would end the process.
void OnCancelled::Run::operator()() noexcept {
    Guarded("Unable to cancel", std::ref(Function))();
}

CancellationSource::CancellationSource(
    CancellationToken parent, CancellationToken second, CancellationToken third
)
    : state_(New<State>()) {
    for (const CancellationToken& token : {parent, second, third})
        if (token.stop_possible())
            state_->Parents.emplace_back(token, Stopper(state_->Source));
}

CancellationToken CancellationSource::Token() const {
    return state_->Source.get_token();
}

void CancellationSource::Cancel() const {
    Stopper(state_->Source)();
}

void CancellationSource::CancelAfter(TimeSpan span) const {
    // The assignment ends an earlier limit, so the last call counts.
    state_->Limit = Timer(span, Stopper(state_->Source));
}

} // namespace Foundation
