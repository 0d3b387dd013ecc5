#pragma once
// SingleInstance: the first process of this name and user holds the place, later ones send it a text.

#include "Platform/Ground/Ground.h"

#include <QLocalServer>

namespace System {

class SingleInstance {
public:
    SingleInstance(const QString& name, std::function<void(const QString& text)> received);
    SingleInstance(const SingleInstance&) = delete;
    SingleInstance& operator=(const SingleInstance&) = delete;
    ~SingleInstance();

    bool Claim();                   // false when another process holds the place
    void Send(const QString& text); // to that one, of one line

private:
    void Listen();

    QString place_;
    std::function<void(const QString& text)> received_;
    QLocalServer server_;
    int lock_ = -1;
};

} // namespace System
