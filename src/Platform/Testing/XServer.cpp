#include "XServer.h"

namespace Testing {

static const char* const variables[] = {"DISPLAY", "ON_SCREEN", "QT_QPA_PLATFORM"};

XServer::XServer() {
    process_.start("Xvfb", {"-displayfd", "1"});
    process_.waitForReadyRead();
    const QByteArray values[] = {":" + process_.readLine().trimmed(), "1", "xcb"};
    for (int i = 0; i < 3; ++i) {
        before_ += qgetenv(variables[i]);
        qputenv(variables[i], values[i]);
    }
}

XServer::~XServer() {
    for (int i = 0; i < 3; ++i)
        before_[i].isNull() ? qunsetenv(variables[i]) : qputenv(variables[i], before_[i]);
    process_.kill();
    process_.waitForFinished();
}

} // namespace Testing
