#pragma once
// EnvironmentHelper: what the application tells others about its device. To play another class of device,
// change the facts: Machine::Current().Device.Family.

#include "Platform/System/Facts.h"

#include <QSize>

namespace Pryx::Core {

ENUM(DeviceType, Desktop, Mobile, Xbox, Other) // as reports and services know them
ENUM(UserInteractionMode, Mouse, Touch)

struct EnvironmentHelper {
    static Core::DeviceType DeviceType();
    static QString DeviceId() { return Device().Id; }
    static QString DeviceManufacturer() { return Device().Manufacturer; }
    static QString DeviceModel() { return Device().Name; }

    static QString OsName() { return Device().SystemName; }
    static QString OsVersionLong() { return Device().SystemVersion.ToText(4); }
    static QString OsVersion() { return Device().SystemVersion.ToText(3); }
    static QString OsVersionShort() { return Device().SystemVersion.ToText(2); }

    static QString Processor() { return Device().Architecture; }
    static QString OsArchitecture();
    static QString UserAgent();

    static double ScaleFactor(); // physical pixels for each one of the view
    static QSizeF ScreenSize();  // of the application's window, in physical pixels
    static Core::UserInteractionMode UserInteractionMode();

private:
    static const System::DeviceFacts& Device();
};

} // namespace Pryx::Core
