#include "ConfigurationAddress.h"

namespace Pryx::Config {

QUrl RemoteConfigurationBuilder::BuildRemoteConfigurationUri(const QString& environment) const {
    QString address = BaseUriFormat;
    address.replace("{scheme}", Scheme)
        .replace("{domain}", Domain)
        .replace("{platform}", Platform)
        .replace("{runtime}", Runtime)
        .replace("{version}", Version)
        .replace("{environment}", QUrl::toPercentEncoding(environment));
    const QUrl url(address, QUrl::StrictMode);
    if (!url.isValid() || url.host().isEmpty())
        throw ArgumentFailure("uriString", "Invalid URI: " + address);
    return url;
}

QString LocalConfigurationBuilder::BuildLocalConfigurationPath(const QString& environment) const {
    QString path = PathPattern;
    return path.replace("{path}", Path)
        .replace("{filename}", Filename)
        .replace("{environment}", environment)
        .replace("{version}", Version);
}

} // namespace Pryx::Config
