#include "SingleInstance.h"

#include <fcntl.h>
#include <QFile>
#include <QLocalSocket>
#include <QStandardPaths>
#include <QThread>
#include <sys/file.h>
#include <unistd.h>

namespace System {

static constexpr int PatienceMs = 5000;

SingleInstance::SingleInstance(const QString& name, std::function<void(const QString& text)> received)
    : place_(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + u'/' + name + ".socket"),
      received_(std::move(received)) {}

SingleInstance::~SingleInstance() {
    server_.close(); // first, so that nobody sends to a place that is free
    if (lock_ >= 0)
        close(lock_);
}

bool SingleInstance::Claim() {
    // The system gives the lock back when the process ends, however it ends.
    lock_ = open(QFile::encodeName(place_ + "-lock"), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
    if (lock_ >= 0 && flock(lock_, LOCK_EX | LOCK_NB) < 0)
        return false;
    Listen();
    return true;
}

void SingleInstance::Listen() {
    server_.setSocketOptions(QLocalServer::UserAccessOption);
    QLocalServer::removeServer(place_); // what a killed process has left
    if (!server_.listen(place_)) {
        Alert("Later launches will not be noticed: " + server_.errorString());
        return;
    }
    QObject::connect(&server_, &QLocalServer::newConnection, &server_, [this] {
        while (QLocalSocket* socket = server_.nextPendingConnection()) {
            QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
            const auto read = [this, socket] {
                if (!socket->canReadLine())
                    return;
                const QByteArray text = socket->readLine().chopped(1);
                socket->write("\n");
                received_(QString::fromUtf8(text));
            };
            QObject::connect(
                socket, &QLocalSocket::readyRead, &server_, Guarded("A later launch failed", read)
            );
        }
    });
}

void SingleInstance::Send(const QString& text) {
    QLocalSocket socket;
    for (int waited = 0; waited < PatienceMs; waited += 20) { // the other one may be about to listen
        socket.connectToServer(place_);
        if (socket.waitForConnected(PatienceMs))
            break;
        QThread::msleep(20);
    }
    socket.write(text.toUtf8() + '\n');
    if (!socket.waitForReadyRead(PatienceMs))
        Alert("The running instance does not answer");
}

} // namespace System
