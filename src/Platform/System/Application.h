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

    // Afterwards the process ends, whoever still waits, as for a sound server that does not answer.
    static void EndWithin(TimeSpan limit);

    // What the user has set off came to nothing, and no one has foreseen it: an alert, and somebody may tell
    // them.
    void Fail(const char* context, const Caught& failure) const;
    Event<Caught> Failed;

    bool notify(QObject* receiver, QEvent* event) override;
};

} // namespace System
