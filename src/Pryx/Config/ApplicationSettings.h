#pragma once
// What is fixed for one build or installation, and which no document of the service changes.

#include "Pryx/Core/EnvironmentHelper.h"

namespace Pryx::Config {

ENUM(AppIdentity, Unknown, QuillonPlus, LumraPlus) // the brands that share this code

struct ApplicationSettings : RecordOf<ApplicationSettings> {
    AppIdentity Identity = AppIdentity::QuillonPlus;
    bool IsFrameRateCounterEnabled = false;
    bool IsRedrawRegionsEnabled = false;
    bool IsBindingTracingEnabled = true;
    bool IsOverdrawHeatMapEnabled = false;
    bool IsTextPerformanceVisualizationEnabled = false;
    bool IsFailFastOnErrorsEnabled = false;
    bool IsSupportedLocationCheckEnabled = true;
    bool IsLocationSpoofingEnabled = false;
    bool IsFullScreenLaunchEnabled = false;
    bool IsViewboxEnabled = false;
    bool IsTestViewsEnabled = false;
    bool IsTestHarnessEnabled = false;
    bool IsDebugPanelEnabled = true;
    bool IsDeviceSpoofingEnabled = false;
    Core::DeviceType SpoofedDeviceType = Core::DeviceType::Xbox;
    double SpoofedScaleFactor = 1;
    bool ShowSkin = false;
    bool ShowFontFamily = false;
    List<QString> AvailableEnvironments{"dev", "qa", "prod", "preview", "applause"};
    QString DefaultEnvironment = "prod";
    bool IsConfigActiveDateEnabled = false;
    QString ConfigVersion = "1.22";
    QString ConfigScheme = "https";
    QString ConfigDomain;         // host, and port where it is not the usual one
    Dict<QString> SdkConfigHosts; // addresses of the service client's configuration where they are others
    QString SchemaRegistry;       // scheme and host of the schemas that describe the messages which we send
    QUrl StoreUrl;                // where updates of the application are to be had

    RECORD(
        FIELD(Identity, "identity"),
        FIELD(IsFrameRateCounterEnabled, "isFrameRateCounterEnabled"),
        FIELD(IsRedrawRegionsEnabled, "isRedrawRegionsEnabled"),
        FIELD(IsBindingTracingEnabled, "isBindingTracingEnabled"),
        FIELD(IsOverdrawHeatMapEnabled, "isOverdrawHeatMapEnabled"),
        FIELD(IsTextPerformanceVisualizationEnabled, "isTextPerformanceVisualizationEnabled"),
        FIELD(IsFailFastOnErrorsEnabled, "isFailFastOnErrorsEnabled"),
        FIELD(IsSupportedLocationCheckEnabled, "isSupportedLocationCheckEnabled"),
        FIELD(IsLocationSpoofingEnabled, "isLocationSpoofingEnabled"),
        FIELD(IsFullScreenLaunchEnabled, "isFullScreenLaunchEnabled"),
        FIELD(IsViewboxEnabled, "isViewboxEnabled"),
        FIELD(IsTestViewsEnabled, "isTestViewsEnabled"),
        FIELD(IsTestHarnessEnabled, "isTestHarnessEnabled"),
        FIELD(IsDebugPanelEnabled, "isDebugPanelEnabled"),
        FIELD(IsDeviceSpoofingEnabled, "isDeviceSpoofingEnabled"),
        FIELD(SpoofedDeviceType, "spoofedDeviceType"),
        FIELD(SpoofedScaleFactor, "spoofedScaleFactor"),
        FIELD(ShowSkin, "showSkin"),
        FIELD(ShowFontFamily, "showFontFamily"),
        FIELD(AvailableEnvironments, "availableEnvironments", Replace),
        FIELD(DefaultEnvironment, "defaultEnvironment"),
        FIELD(IsConfigActiveDateEnabled, "isConfigActiveDateEnabled"),
        FIELD(ConfigVersion, "configVersion"),
        FIELD(ConfigScheme, "configScheme"),
        FIELD(ConfigDomain, "configDomain"),
        FIELD(SdkConfigHosts, "sdkConfigHosts"),
        FIELD(SchemaRegistry, "schemaRegistry"),
        FIELD(StoreUrl, "storeUrl")
    )
};

} // namespace Pryx::Config
