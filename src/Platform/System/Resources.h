#pragma once
// Packaged resources by their address: "ms-appx:///Assets/Strings/en.json" is a file that the program brings
// along.

#include "Platform/Foundation/Foundation.h"

namespace System {

QUrl ResourceUrl(const QString& address);        // for QML and Qt: "qrc:/…"; other addresses stay as they are
QByteArray ReadResource(const QString& address); // throws FileNotFound

} // namespace System
