#include "EnvironmentHelper.h"

#include "Platform/System/Machine.h"

#include <QGuiApplication>
#include <QPointer>
#include <QPointingDevice>
#include <QWindow>

namespace Pryx::Core {

const System::DeviceFacts& EnvironmentHelper::Device() {
    return System::Machine::Current().Device;
}

static QPointer<const QWindow> shownWindow;
static std::optional<DeviceType> spoofedType;
static std::optional<double> spoofedScale;

static DeviceType TypeOf(System::DeviceFamily family) {
    return family == System::DeviceFamily::TenFoot ? DeviceType::Xbox : DeviceType::Desktop;
}

DeviceType EnvironmentHelper::DeviceType() {
    return spoofedType.value_or(TypeOf(Device().Family));
}

DeviceType EnvironmentHelper::ActualDeviceType() {
    return TypeOf(Device().ActualFamily);
}

void EnvironmentHelper::SpoofDevice(
    std::optional<Core::DeviceType> deviceType, std::optional<double> scaleFactor
) {
    spoofedType = deviceType;
    spoofedScale = scaleFactor;
    const bool isTenFoot = deviceType.value_or(ActualDeviceType()) == DeviceType::Xbox;
    System::Machine::Current().Device.Family =
        isTenFoot ? System::DeviceFamily::TenFoot : System::DeviceFamily::Desktop;
}

double EnvironmentHelper::ScaleFactor() {
    return spoofedScale.value_or(shownWindow ? shownWindow->devicePixelRatio() : qGuiApp->devicePixelRatio());
}

QSizeF EnvironmentHelper::ScreenSize() {
    constexpr QSize Usual(1920, 1080);
    return QSizeF(shownWindow ? shownWindow->size() : Usual) * ScaleFactor();
}

UserInteractionMode EnvironmentHelper::UserInteractionMode() {
    const auto* device = QPointingDevice::primaryPointingDevice();
    const bool isTouch = device && device->type() == QInputDevice::DeviceType::TouchScreen;
    return isTouch ? UserInteractionMode::Touch : UserInteractionMode::Mouse;
}

void EnvironmentHelper::Initialize(QWindow& window) {
    shownWindow = &window;
    const auto look = [mode = std::make_shared<Core::UserInteractionMode>(UserInteractionMode())] {
        if (std::exchange(*mode, UserInteractionMode()) != UserInteractionMode())
            UserInteractionModeChanged().Raise();
    };
    QObject::connect(&window, &QWindow::widthChanged, look);
    QObject::connect(&window, &QWindow::heightChanged, look);
}

Event<>& EnvironmentHelper::UserInteractionModeChanged() {
    static Event<> changed;
    return changed;
}

QString EnvironmentHelper::OsArchitecture() {
    const QString processor = Processor();
    return processor == "X86" ? "Win32" : processor == "Arm" ? "WinRT" : "Win64";
}

// The delivery networks tell our clients apart by these texts, whatever system they run on.
QString EnvironmentHelper::UserAgent() {
    const QString version = OsVersionShort() + "; ";
    const QString package = OsArchitecture() + "; " + Processor();
    const QString device = DeviceManufacturer() + "; " + DeviceModel();
    const auto describe = [&]() -> QString {
        switch (DeviceType()) {
        case DeviceType::Desktop: return "NT " + version + package;
        case DeviceType::Mobile: return "Phone " + version + device;
        case DeviceType::Xbox: return "NT " + version + "Win64; X64; Xbox; Xbox One";
        case DeviceType::Other: break;
        }
        return version + package + "; " + device;
    };
    return "Mozilla/5.0 (Windows " + describe() + ")";
}

} // namespace Pryx::Core
