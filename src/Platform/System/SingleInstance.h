#pragma once
// SingleInstance: the first process of this name and user holds the place, later ones hand it a text.

#include "Platform/Foundation/Foundation.h"

#include <QLocalServer>

namespace System {

FAILURE(InstanceHangs, Failure, "It is already running, and does not answer.")
FAILURE(InstanceElsewhere, Failure, "It is already running, on another display.")

class SingleInstance {
public:
    SingleInstance(const QString& name, std::function<void(const QString& text)> received);
    SingleInstance(const SingleInstance&) = delete;
    SingleInstance& operator=(const SingleInstance&) = delete;
    ~SingleInstance();

    // False when another process holds the place and has been handed the text, which has one line. Fails with
    // InstanceHangs when that one does not take it in time, and with InstanceElsewhere when its windows are
    // on another display: several sessions of a user share the place.
    bool ClaimOrHandOver(const QString& text, TimeSpan patience = 8s);

    // Takes no more texts: a process that starts now waits for our end and then holds the place itself.
    void Retire() { server_.close(); }

private:
    bool HandOver(const QString& text, TimeSpan patience) const;
    void Listen();
    void Read(QLocalSocket* socket) const;

    QString place_;
    const QStringList displays_;
    std::function<void(const QString& text)> received_;
    QLocalServer server_;
    int lock_ = -1;
};

} // namespace System
