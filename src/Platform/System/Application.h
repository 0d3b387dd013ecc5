#pragma once
// Application: the application object of every program, in place of Qt's own, which ends the process when an
// exception leaves an event handler. Here it becomes an alert. With it ends what Machine::Current() holds.

#include <QGuiApplication>

namespace System {

class Application : public QGuiApplication {
public:
    using QGuiApplication::QGuiApplication;
    ~Application() override;

    bool notify(QObject* receiver, QEvent* event) override;
};

} // namespace System
