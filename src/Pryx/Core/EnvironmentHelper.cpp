#include "EnvironmentHelper.h"

#include "Platform/System/Machine.h"

#include <QGuiApplication>
#include <QPointingDevice>
#include <QScreen>
#include <QWindow>

namespace Pryx::Core {

static std::optional<DeviceType> spoofedDeviceType;
static std::optional<double> spoofedScaleFactor;

const System::DeviceFacts& EnvironmentHelper::Device() {
    return System::Machine::Current().Device;
}

DeviceType EnvironmentHelper::ActualDeviceType() {
    return Device().Family == System::DeviceFamily::TenFoot ? DeviceType::Xbox : DeviceType::Desktop;
}

DeviceType EnvironmentHelper::DeviceType() {
    return spoofedDeviceType.value_or(ActualDeviceType());
}

void EnvironmentHelper::SpoofDevice(
    std::optional<Core::DeviceType> deviceType, std::optional<double> scaleFactor
) {
    spoofedDeviceType = deviceType;
    spoofedScaleFactor = scaleFactor;
}

double EnvironmentHelper::ScaleFactor() {
    return spoofedScaleFactor.value_or(qGuiApp->devicePixelRatio());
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
    const QString version = OsVersionShort();
    const QString system = QStringList{version, OsArchitecture(), Processor()}.join("; ");
    const QString device = QStringList{DeviceManufacturer(), DeviceModel()}.join("; ");
    switch (DeviceType()) {
    case DeviceType::Desktop: return "Mozilla/5.0 (Windows NT " + system + ")";
    case DeviceType::Mobile: return "Mozilla/5.0 (Windows Phone " + version + "; " + device + ")";
    case DeviceType::Xbox: return "Mozilla/5.0 (Windows NT " + version + "; Win64; X64; Xbox; Xbox One)";
    case DeviceType::Other: return "Mozilla/5.0 (Windows " + system + "; " + device + ")";
    }
    return {};
}

} // namespace Pryx::Core
