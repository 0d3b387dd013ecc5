/*
 * Polls the machine's capabilities until the answer is definite or the time is up, and puts that
 * poll behind a cache which GetProtectionCapabilityResultAsync reads.
 */
#include "ProtectionManager.h"

namespace Pryx::Media::Protection {

static Task<ProtectionCapabilityResult> AskAsync(
    Ref<IProtectionCapabilities> capabilities, ProtectionCapabilityQuery query, CancellationToken cancellation
) {
    const TimeSpan latest = Clock::Elapsed() + query.QueryTimeout;
    for (;;) {
        const auto result = capabilities->IsTypeSupported(query.QueryString, query.PlayReadyNamespace);
        if (result != ProtectionCapabilityResult::Maybe)
            co_return result;
        const TimeSpan left = latest - Clock::Elapsed();
        // Tested after asking, so even a timeout of zero gets one question.
        if (left <= 0s)
            co_return ProtectionCapabilityResult::NotSupported;
        // The last pause is cut to the time left: with a 500ms delay and 200ms remaining it waits
        // 200ms, then asks once more before giving up.
        co_await Delay(std::min(left, query.QueryRequestDelay), cancellation);
    }
}

ProtectionManager::ProtectionManager(
    ProtectionCapabilityQuery query, Ref<IProtectionCapabilities> capabilities
)
    : answer_(New<FetchAndCache<ProtectionCapabilityResult>>([=](CancellationToken cancellation) {
          return AskAsync(capabilities, query, cancellation);
      })) {}

Task<ProtectionCapabilityResult> ProtectionManager::GetProtectionCapabilityResultAsync(
    bool refresh, CancellationToken cancellation
) {
    return answer_->GetValueAsync(refresh, cancellation);
}

} // namespace Pryx::Media::Protection
