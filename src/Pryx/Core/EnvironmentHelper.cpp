#include "EnvironmentHelper.h"

#include "Platform/System/Machine.h"

#include <QGuiApplication>
#include <QPointingDevice>
#include <QScreen>
#include <QWindow>

namespace Pryx::Core {

const System::DeviceFacts& EnvironmentHelper::Device() {
    return System::Machine::Current().Device;
}

DeviceType EnvironmentHelper::DeviceType() {
    return Device().Family == System::DeviceFamily::TenFoot ? DeviceType::Xbox : DeviceType::Desktop;
}

double EnvironmentHelper::ScaleFactor() {
    return qGuiApp->devicePixelRatio();
}

QSizeF EnvironmentHelper::ScreenSize() {
    const QWindowList windows = QGuiApplication::topLevelWindows();
    const QSize size = windows.isEmpty() ? QGuiApplication::primaryScreen()->size() : windows[0]->size();
    return QSizeF(size) * ScaleFactor();
}

UserInteractionMode EnvironmentHelper::UserInteractionMode() {
    const auto* device = QPointingDevice::primaryPointingDevice();
    const bool isTouch = device && device->type() == QInputDevice::DeviceType::TouchScreen;
    return isTouch ? UserInteractionMode::Touch : UserInteractionMode::Mouse;
}

QString EnvironmentHelper::OsArchitecture() {
    const QString processor = Processor();
    return processor == "X86" ? "Win32" : processor == "Arm" ? "WinRT" : "Win64";
}

// The delivery networks tell our clients apart by these texts, whatever system they run on.
QString EnvironmentHelper::UserAgent() {
    const bool isDesktop = DeviceType() == DeviceType::Desktop;
    const QString machine = isDesktop ? OsArchitecture() + "; " + Processor() : "Win64; X64; Xbox; Xbox One";
    return "Mozilla/5.0 (Windows NT " + OsVersionShort() + "; " + machine + ")";
}

} // namespace Pryx::Core
