#pragma once
// Child: this test program once more, as a process of its own that runs a single disabled test; or another
// program of its folder. Its own folders are below a temporary one.

#include "Testing.h"

#include <QProcess>

namespace Testing {

class Child {
public:
    Child(const QString& folder, const QString& test, const QString& argument = {});
    Child(const QString& folder, const QString& program, const QStringList& arguments);
    Child(const Child&) = delete;
    Child& operator=(const Child&) = delete;
    ~Child();

    QString ReadLine(); // what it has printed with Say; null when it ends
    void Signal(int signal) const;
    int WaitForEnd(); // its exit code, or -1 after a crash

    // Inside the child:
    static QString Argument();
    static void Say(const QString& line);

private:
    QProcess process_;
};

} // namespace Testing
