#pragma once
// SingleInstance: the first process of this name and user holds the place, later ones hand it a text.

#include "Platform/Foundation/Foundation.h"

#include <QLocalServer>

namespace System {

class SingleInstance {
public:
    SingleInstance(const QString& name, std::function<void(const QString& text)> received);
    SingleInstance(const SingleInstance&) = delete;
    SingleInstance& operator=(const SingleInstance&) = delete;
    ~SingleInstance();

    // False when another process holds the place and has been handed the text, which has one line.
    bool ClaimOrHandOver(const QString& text);

    // Takes no more texts: a process that starts now waits for our end and then holds the place itself.
    void Retire() { server_.close(); }

private:
    bool HandOver(const QString& text) const;
    void Listen();
    void Read(QLocalSocket* socket) const;

    QString place_;
    std::function<void(const QString& text)> received_;
    QLocalServer server_;
    int lock_ = -1;
};

} // namespace System
