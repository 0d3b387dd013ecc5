#pragma once
// Application: the application object of every program, in place of Qt's own, which ends the process when an
// exception leaves an event handler. Here it becomes an alert.

#include <QGuiApplication>

namespace System {

class Application : public QGuiApplication {
public:
    using QGuiApplication::QGuiApplication;

    bool notify(QObject* receiver, QEvent* event) override;
};

} // namespace System
