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
    DeviceManager(
        Ref<Orchestration::IOrchestrationManager> orchestration,
        Ref<DeviceGrantStorage> grants,
        Ref<EnvironmentInfo> environment,
        Ref<Orchestration::Models::DeviceAttributes> attributes,
        QString apiKey
    );

    Task<Ref<Grant>> GetCachedDeviceGrantAsync(
        CancellationToken cancellation = {}
    ); // absent before the first
    Task<Ref<Grant>> CreateDeviceGrantAsync(
        CancellationToken cancellation = {}
    ); // and takes the token with it
    Task<> DeleteDeviceGrantAsync();
    Task<> UpdateDeviceOperatingSystemAsync();

private:
    Ref<Orchestration::IOrchestrationManager> orchestration_;
    Ref<DeviceGrantStorage> grants_;
    Ref<EnvironmentInfo> environment_;
    Ref<Orchestration::Models::DeviceAttributes> attributes_;
    QString apiKey_;
};

} // namespace Kest::Sdk
