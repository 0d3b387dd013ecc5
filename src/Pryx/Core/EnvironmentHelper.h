#pragma once
// EnvironmentHelper: what the application tells others about its device.

#include "Platform/System/Facts.h"

#include <QSize>

class QWindow;

namespace Pryx::Core {

ENUM(DeviceType, Desktop, Mobile, Xbox, Other) // as reports and services know them
ENUM(UserInteractionMode, Mouse, Touch)

struct EnvironmentHelper {
    static Core::DeviceType DeviceType();       // the form that is shown and named to services
    static Core::DeviceType ActualDeviceType(); // how it was started, whatever is spoofed
    static void SpoofDevice(std::optional<Core::DeviceType> deviceType, std::optional<double> scaleFactor);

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

    // The mode is looked at whenever this window changes its size, as it does when a keyboard is folded away.
    static void Initialize(QWindow& window);
    static Event<>& UserInteractionModeChanged();

private:
    static const System::DeviceFacts& Device();
};

} // namespace Pryx::Core
