#pragma once
// XServer: an X server of the test's own, whose display nobody sees. Children started while it lives show
// their windows there.

#include <QProcess>

namespace Testing {

class XServer {
public:
    XServer();
    XServer(const XServer&) = delete;
    XServer& operator=(const XServer&) = delete;
    ~XServer();

private:
    QProcess process_;
    QByteArrayList before_; // the environment
};

} // namespace Testing
