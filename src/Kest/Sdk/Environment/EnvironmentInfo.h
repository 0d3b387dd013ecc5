#pragma once
// EnvironmentInfo: how this client introduces itself to the service.

#include "Platform/System/Facts.h"

namespace Kest::Sdk {

struct EnvironmentInfo : Object {
    EnvironmentInfo() = default;
    EnvironmentInfo(const System::DeviceFacts& device, const System::PackageFacts& package);

    QString ApplicationId;
    QString ApplicationName;
    QString ApplicationVersion; // three numbers, like SystemVersion
    QString DeviceName;
    QString SystemFamily;
    QString SystemVersion;
    QString AdvertisingId; // absent: this system gives none

    // The names of our kind of client, under which the service keeps its configuration
    QString ApplicationRuntime = "uwp";
    QString ApplicationRuntimeProfile = "release";
    QString DeviceFamily = "microsoft";
    QString DeviceProfile; // "desktop", or "xbox" for the ten-foot form
    QString DeviceRuntimeProfile;

    QString SchemaRegistry = "https://schemas.quillon.example"; // describes the messages that we send

    System::Version AssemblyVersion{12, 5, 1, 0}; // of this library
    QString Version() const { return AssemblyVersion.ToText(3); }
    QString GetConfigurationVersion() const { return AssemblyVersion.ToText(2); }
    QString SocketSourcePlatformUrn() const {
        return "urn:pryx:source:sdk:" +
            QStringList{DeviceFamily, ApplicationRuntime, DeviceProfile}.join(u':');
    }
};

} // namespace Kest::Sdk
