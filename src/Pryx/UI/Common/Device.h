#pragma once
// Device: what QML must know of the machine. See Theme.isTenFoot.

#include "Platform/System/Machine.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

namespace Pryx::UI {

class Device : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    Q_PROPERTY(bool isTenFoot READ IsTenFoot CONSTANT FINAL)

public:
    bool IsTenFoot() const {
        return System::Machine::Current().Device.Family == System::DeviceFamily::TenFoot;
    }
};

} // namespace Pryx::UI
