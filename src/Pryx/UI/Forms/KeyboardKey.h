#pragma once
// KeyboardKey: attached to a button of an on-screen keyboard, says which key it is:
//     Pressable { KeyboardKey.character: "a" }

#include "Platform/Foundation/Foundation.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>

namespace Pryx::UI {

class KeyboardKey : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    QML_ATTACHED(Pryx::UI::KeyboardKey)
    Q_PROPERTY(QString character MEMBER Character FINAL)

public:
    using QObject::QObject;
    static KeyboardKey* qmlAttachedProperties(QObject* button) { return new KeyboardKey(button); }

    QString Character;
};

} // namespace Pryx::UI
