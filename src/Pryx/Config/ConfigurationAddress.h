#pragma once
// Where the configuration document of an environment is: at the service, and its copy on this machine.

#include "Pryx/Core/EnvironmentHelper.h"

#include <QUrl>

namespace Pryx::Config {

struct RemoteConfigurationBuilder {
    QString BaseUriFormat =
        "{scheme}://{domain}/configs/v1.0/app/{runtime}/v{version}/os/{platform}/{environment}.json";
    QString Scheme = "https";
    QString Domain;
    QString Platform = NameOf(Core::EnvironmentHelper::DeviceType()).toLower();
    QString Runtime = "uwp";
    QString Version = "1.0";
    Qt::CaseSensitivity PlaceholderCase = Qt::CaseSensitive;

    QUrl BuildRemoteConfigurationUri(const QString& environment) const;
};

// For a service on a developer's machine: without TLS, and with placeholders in any case.
struct LocalhostConfigurationBuilder : RemoteConfigurationBuilder {
    LocalhostConfigurationBuilder() {
        Scheme = "http";
        PlaceholderCase = Qt::CaseInsensitive;
    }
};

struct LocalConfigurationBuilder {
    QString PathPattern = "{path}{filename}-{environment}-v{version}.json";
    QString Path = "";
    QString Filename = "config";
    QString Version = "1.0";

    QString BuildLocalConfigurationPath(const QString& environment) const; // below the cache folder
};

} // namespace Pryx::Config
