#include "ApplicationEnvironment.h"

#include "Platform/System/Machine.h"

namespace Pryx::Logic {

static bool IsTenFoot() {
    return System::Machine::Current().Device.Family == System::DeviceFamily::TenFoot;
}

QString GetClientPlatform(const Config::QosConfiguration& names) {
    return IsTenFoot() ? names.XboxOne : names.WindowsDesktop;
}

// The store gives each of its builds a revision.
QString GetApplicationVersion(const QString& environment) {
    const System::Version& version = System::Machine::Current().Package.Version;
    const QString kind = !IsTenFoot() ? "release" : version.Revision ? "store" : "test";
    return QStringLiteral("%1-%2-build-in-%3").arg(version.ToText(), kind, environment);
}

} // namespace Pryx::Logic
