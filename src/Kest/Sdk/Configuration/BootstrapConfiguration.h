#pragma once
// BootstrapConfiguration: the little that must be known to find the configuration document.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

ENUM(ConfigurationHost, Production, Development, Staging)

// The addresses of the hosts, scheme included. They belong to the deployment, so the application brings them.
struct ConfigDomains {
    QString Prod;
    QString Dev;
    QString Staging;

    QString Of(ConfigurationHost host) const;
};

// Replaces parts of the document's address, for developers. What is absent stays as it is.
struct ConfigOverrides : RecordOf<ConfigOverrides> {
    QString ConfigUrl; // the whole address, with the same placeholders
    QString ConfigHost;
    QString ConfigVersion;
    QString ClientId;
    QString DeviceFamily;
    QString SdkVersion;
    QString ApplicationRuntime;
    QString DeviceProfile;
    QString Environment;
    QString ApplicationRuntimeProfile;
    QString DeviceRuntimeProfile;

    RECORD(
        FIELD(ConfigUrl, "configUrl", OmitNull),
        FIELD(ConfigHost, "configHost", OmitNull),
        FIELD(ConfigVersion, "configVersion", OmitNull),
        FIELD(ClientId, "clientId", OmitNull),
        FIELD(DeviceFamily, "deviceFamily", OmitNull),
        FIELD(SdkVersion, "sdkVersion", OmitNull),
        FIELD(ApplicationRuntime, "applicationRuntime", OmitNull),
        FIELD(DeviceProfile, "deviceProfile", OmitNull),
        FIELD(Environment, "environment", OmitNull),
        FIELD(ApplicationRuntimeProfile, "applicationRuntimeProfile", OmitNull),
        FIELD(DeviceRuntimeProfile, "deviceRuntimeProfile", OmitNull)
    )
};

struct BootstrapConfiguration {
    static constexpr char DocumentVersion[] = "3.0"; // of its format

    QString ClientId;
    QString ClientApiKey; // secret: reaches no log
    QString Environment;
    bool IsDebugEnabled = false; // keeps the log level that the session began with
    ConfigurationHost ConfigHost = ConfigurationHost::Production;
    QString ConfigVersion = DocumentVersion;
    Ref<Sdk::ConfigOverrides> ConfigOverrides;
    QString SchemaRegistry; // scheme and host of the schema addresses in messages of the socket
};

} // namespace Kest::Sdk
