#pragma once
// Application: the application object of every program, in place of Qt's own, which ends the process when an
// exception leaves an event handler. Here it becomes an alert. With it ends what Machine::Current() holds.

#include "Platform/Foundation/Foundation.h"

#include <QGuiApplication>

namespace System {

class Application : public QGuiApplication {
public:
    Application(int& argc, char** argv);
    ~Application() override;

    static Application& Instance();

    // After this time the process ends, even if a thread still waits, as for a sound server that is silent.
    static void EndWithin(TimeSpan limit);

    // Something that the user has set off came to nothing, in a way that nobody has foreseen. It becomes an
    // alert, and a handler may tell the user.
    void Fail(const char* context, const Caught& failure) const;
    Event<Caught> Failed;

    bool notify(QObject* receiver, QEvent* event) override;
};

} // namespace System
