#include "DeviceManager.h"

#include "Kest/Sdk/Orchestration/Requests.h"

namespace Kest::Sdk {

namespace Models = Orchestration::Models;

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
    attributes->OsDeviceIds = List<Ref<Models::OsDeviceId>>::Empty();
    AddId(*attributes, environment.AdvertisingId, family + ".advertising.id");
    AddId(*attributes, hardwareId, family + ".hardware.id");
    return attributes;
}

Task<Ref<Grant>> DeviceManager::GetCachedDeviceGrantAsync(CancellationToken cancellation) {
    const auto grant = co_await needs_.Grants->GetAsync(cancellation);
    if (!grant || !IsSendableToken(grant->Assertion))
        co_return nullptr;
    grant->SubjectTokenTypeKey = "device"; // which is not stored
    co_return grant;
}

Task<Ref<Grant>> DeviceManager::CreateDeviceGrantAsync(CancellationToken cancellation) {
    const auto input = New<Models::RegisterDeviceInput>();
    input->Attributes = needs_.Attributes;
    input->DeviceFamily = NullIfBlank(needs_.Environment->DeviceFamily);
    input->DeviceProfile = NullIfBlank(needs_.Environment->DeviceProfile);
    input->ApplicationRuntime = NullIfBlank(needs_.Environment->ApplicationRuntime);
    co_await needs_.Orchestration->RegisterDeviceAsync(input, needs_.ApiKey, cancellation);
    const auto grant = co_await GetCachedDeviceGrantAsync(cancellation);
    if (!grant)
        throw Services::ServiceRequestException("Service failed to return a valid DeviceGrant in extensions."
        );
    co_return grant;
}

Task<> DeviceManager::DeleteDeviceGrantAsync() {
    return needs_.Grants->SetAsync(nullptr);
}

Task<> DeviceManager::UpdateDeviceOperatingSystemAsync() {
    const auto input = New<Models::UpdateDeviceOperatingSystemInput>();
    input->OperatingSystem = needs_.Attributes->OperatingSystem;
    input->OperatingSystemVersion = needs_.Attributes->OperatingSystemVersion;
    input->OsDeviceIds = needs_.Attributes->OsDeviceIds;
    co_await needs_.Orchestration->QueryAsync(
        Orchestration::Requests::UpdateDeviceOperatingSystemRequest, input
    );
}

} // namespace Kest::Sdk
