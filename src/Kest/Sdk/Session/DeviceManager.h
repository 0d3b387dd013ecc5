#pragma once
// DeviceManager: registers this device with the service. The grant it gets for that is kept, and is good for
// an anonymous access token at any time.

#include "Kest/Sdk/Environment/EnvironmentInfo.h"
#include "Kest/Sdk/Orchestration/OrchestrationManager.h"
#include "Kest/Sdk/Storage/StoredRecord.h"

namespace Kest::Sdk {

using DeviceGrantStorage = StoredRecord<Grant>;

inline constexpr char DeviceGrantKey[] = "DeviceGrant";

// The device as the service knows it; what the machine does not tell is absent.
Ref<Orchestration::Models::DeviceAttributes> DeviceAttributesOf(
    const System::DeviceFacts& device, const EnvironmentInfo& environment
);

class DeviceManager : public Object {
public:
    struct Needs {
        Ref<Sdk::Orchestration::IOrchestrationManager> Orchestration;
        Ref<DeviceGrantStorage> Grants;
        Ref<EnvironmentInfo> Environment;
        Ref<Sdk::Orchestration::Models::DeviceAttributes> Attributes;
        QString ApiKey;
    };
    explicit DeviceManager(Needs needs) : needs_(std::move(needs)) {}

    // Absent while none is kept.
    Task<Ref<Grant>> GetCachedDeviceGrantAsync(CancellationToken cancellation = {});
    // The access token that the service sends along becomes the active one.
    Task<Ref<Grant>> CreateDeviceGrantAsync(CancellationToken cancellation = {});
    Task<> DeleteDeviceGrantAsync();
    Task<> UpdateDeviceOperatingSystemAsync();

private:
    const Needs needs_;
};

} // namespace Kest::Sdk
