#include "DeviceManager.h"

#include "Kest/Sdk/Orchestration/Requests.h"

namespace Kest::Sdk {

using namespace Orchestration;

static QString NullIfBlank(const QString& text) {
    return IsBlank(text) ? QString() : text;
}

static void AddId(Models::DeviceAttributes& attributes, const QString& identifier, const QString& type) {
    if (IsBlank(identifier))
        return;
    const auto id = New<Models::OsDeviceId>();
    id->Identifier = identifier;
    id->Type = type;
    attributes.OsDeviceIds.Add(id);
}

Ref<Models::DeviceAttributes> DeviceAttributesOf(
    const System::DeviceFacts& device, const EnvironmentInfo& environment
) {
    const auto attributes = New<Models::DeviceAttributes>();
    attributes->Manufacturer = NullIfBlank(device.Manufacturer);
    attributes->Model = NullIfBlank(environment.DeviceName);
    attributes->OperatingSystem = NullIfBlank(device.SystemName);
    attributes->OperatingSystemVersion = NullIfBlank(environment.SystemVersion);

    const QString family = device.Family == System::DeviceFamily::TenFoot ? "xbox" : "windows";
    const QByteArray hardwareId = QByteArray::fromHex(device.Id.toLatin1()).toHex('-').toUpper();
    attributes->OsDeviceIds.Clear();
    AddId(*attributes, environment.AdvertisingId, family + ".advertising.id");
    AddId(*attributes, hardwareId, family + ".hardware.id");
    return attributes;
}

DeviceManager::DeviceManager(
    Ref<IOrchestrationManager> orchestration,
    Ref<DeviceGrantStorage> grants,
    Ref<EnvironmentInfo> environment,
    Ref<Models::DeviceAttributes> attributes,
    QString apiKey
)
    : orchestration_(std::move(orchestration)),
      grants_(std::move(grants)),
      environment_(std::move(environment)),
      attributes_(std::move(attributes)),
      apiKey_(std::move(apiKey)) {}

Task<Ref<Grant>> DeviceManager::GetCachedDeviceGrantAsync(CancellationToken cancellation) {
    const auto grant = co_await grants_->GetAsync(cancellation);
    if (!grant || !IsSendableToken(grant->Assertion))
        co_return nullptr;
    grant->SubjectTokenTypeKey = "device"; // which is not stored
    co_return grant;
}

Task<Ref<Grant>> DeviceManager::CreateDeviceGrantAsync(CancellationToken cancellation) {
    const auto input = New<Models::RegisterDeviceInput>();
    input->Attributes = attributes_;
    input->DeviceFamily = NullIfBlank(environment_->DeviceFamily);
    input->DeviceProfile = NullIfBlank(environment_->DeviceProfile);
    input->ApplicationRuntime = NullIfBlank(environment_->ApplicationRuntime);
    co_await orchestration_->RegisterDeviceAsync(input, apiKey_, cancellation);
    const auto grant = co_await GetCachedDeviceGrantAsync(cancellation);
    if (!grant)
        throw Services::ServiceRequestException("Service failed to return a valid DeviceGrant in extensions."
        );
    co_return grant;
}

Task<> DeviceManager::DeleteDeviceGrantAsync() {
    return grants_->SetAsync(nullptr);
}

Task<> DeviceManager::UpdateDeviceOperatingSystemAsync() {
    const auto input = New<Models::UpdateDeviceOperatingSystemInput>();
    input->OperatingSystem = attributes_->OperatingSystem;
    input->OperatingSystemVersion = attributes_->OperatingSystemVersion;
    input->OsDeviceIds = attributes_->OsDeviceIds;
    co_await orchestration_->QueryAsync(Requests::UpdateDeviceOperatingSystemRequest, input);
}

} // namespace Kest::Sdk
