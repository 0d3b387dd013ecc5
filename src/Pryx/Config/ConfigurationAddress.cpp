/*
 * Fills the placeholders of a pattern with the builder's fields, once to a checked URL and once to
 * a file path.
 */
#include "ConfigurationAddress.h"

namespace Pryx::Config {

QUrl RemoteConfigurationBuilder::BuildRemoteConfigurationUri(const QString& environment) const {
    QString address = BaseUriFormat;
    // The environment is percent-encoded, so "a/b" becomes "a%2Fb" and stays one path segment.
    address.replace("{scheme}", Scheme, PlaceholderCase)
        .replace("{domain}", Domain, PlaceholderCase)
        .replace("{platform}", Platform, PlaceholderCase)
        .replace("{runtime}", Runtime, PlaceholderCase)
        .replace("{version}", Version, PlaceholderCase)
        .replace("{environment}", QUrl::toPercentEncoding(environment), PlaceholderCase);
    const QUrl url(address, QUrl::StrictMode);
    // Strict parsing can accept an address without a host, so that is tested separately.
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
