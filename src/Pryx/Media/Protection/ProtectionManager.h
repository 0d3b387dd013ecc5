#pragma once
// ProtectionManager: asks the machine one question about protected media until it has made up its mind, and
// keeps the answer.

#include "../FetchAndCache.h"
#include "ProtectionCapabilities.h"

namespace Pryx::Media::Protection {

struct ProtectionCapabilityQuery {
    QString QueryString; // video/mp4;codecs="avc1,mp4a";features="hdcp=1"
    QString PlayReadyNamespace;
    TimeSpan QueryTimeout = 15s;
    TimeSpan QueryRequestDelay = 500ms;
};

constexpr auto PlayReadyRecommendationNamespace = "com.microsoft.playready.recommendation";
constexpr auto PlayReadyHardwareRecommendationNamespace = "com.microsoft.playready.recommendation.3000";
constexpr auto PlayReadyHardwareNamespace = "com.microsoft.playready.hardware";

class IProtectionManager {
public:
    virtual ~IProtectionManager() = default;
    virtual Task<ProtectionCapabilityResult> GetProtectionCapabilityResultAsync(
        bool refresh, CancellationToken cancellation
    ) = 0;
};

class ProtectionManager final : public Object, public IProtectionManager {
public:
    explicit ProtectionManager(
        ProtectionCapabilityQuery query,
        Ref<IProtectionCapabilities> capabilities = New<MachineProtectionCapabilities>()
    );

    // NotSupported when the machine is undecided for too long.
    Task<ProtectionCapabilityResult> GetProtectionCapabilityResultAsync(
        bool refresh, CancellationToken cancellation
    ) override;

private:
    Ref<FetchAndCache<ProtectionCapabilityResult>> answer_;
};

} // namespace Pryx::Media::Protection
