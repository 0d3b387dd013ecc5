#pragma once
// The device as it registers.

#include "Token.h"

namespace Kest::Sdk::Orchestration::Models {

// One of the identifiers that the operating system gives the device.
struct OsDeviceId : RecordOf<OsDeviceId> {
    QString Identifier;
    QString Type;

    RECORD(FIELD(Identifier, "identifier"), FIELD(Type, "type"))
};

struct DeviceAttributes : RecordOf<DeviceAttributes> {
    QString BrowserName;
    QString BrowserVersion;
    QString Manufacturer;
    QString Model;
    QString OperatingSystem;
    QString OperatingSystemVersion;
    List<Ref<OsDeviceId>> OsDeviceIds;

    RECORD(
        FIELD(BrowserName, "browserName"),
        FIELD(BrowserVersion, "browserVersion"),
        FIELD(Manufacturer, "manufacturer"),
        FIELD(Model, "model"),
        FIELD(OperatingSystem, "operatingSystem"),
        FIELD(OperatingSystemVersion, "operatingSystemVersion"),
        FIELD(OsDeviceIds, "osDeviceIds")
    )
};

struct RegisterDeviceInput : RecordOf<RegisterDeviceInput> {
    QString ApplicationRuntime;
    Ref<DeviceAttributes> Attributes;
    QString DeviceFamily;
    QString DeviceLanguage;
    QString DeviceProfile;
    Ref<MetadataInput> Metadata;

    RECORD(
        FIELD(ApplicationRuntime, "applicationRuntime"),
        FIELD(Attributes, "attributes"),
        FIELD(DeviceFamily, "deviceFamily"),
        FIELD(DeviceLanguage, "deviceLanguage"),
        FIELD(DeviceProfile, "deviceProfile"),
        FIELD(Metadata, "metadata")
    )
};

struct UpdateDeviceOperatingSystemInput : RecordOf<UpdateDeviceOperatingSystemInput> {
    QString OperatingSystem;
    QString OperatingSystemVersion;
    List<Ref<OsDeviceId>> OsDeviceIds;

    RECORD(
        FIELD(OperatingSystem, "operatingSystem"),
        FIELD(OperatingSystemVersion, "operatingSystemVersion"),
        FIELD(OsDeviceIds, "osDeviceIds")
    )
};

} // namespace Kest::Sdk::Orchestration::Models
