#pragma once
// What reports call this application and the machine that it runs on.

#include "Pryx/Config/MediaConfiguration.h"

namespace Pryx::Logic {

QString GetClientPlatform(const Config::QosConfiguration& names);
QString GetApplicationVersion(const QString& environment); // "1.16.0.2-release-build-in-prod"

} // namespace Pryx::Logic
