/*
 * Lets one process hold a file lock and gives later launches a local socket through which to pass
 * it a line of text. ClaimOrHandOver tries the lock: the winner listens, a loser sends its text
 * and displays with HandOver, and Read in the holder answers whether both are in one session. The
 * lock alone decides who is first, so a launch that reaches nobody on the socket goes back to the
 * lock.
 */
#include "SingleInstance.h"

#include <fcntl.h>
#include <QDeadlineTimer>
#include <QFile>
#include <QLocalSocket>
#include <QStandardPaths>
#include <QThread>
#include <sys/file.h>
#include <unistd.h>

namespace System {

constexpr QChar BeforeDisplays = u'\x1f';
constexpr char Elsewhere[] = "elsewhere\n";

static QStringList FindDisplays() {
    QString x11 = qEnvironmentVariable("DISPLAY");
    if (x11.endsWith(".0")) // its first screen, which need not be named
        x11.chop(2);
    return {qEnvironmentVariable("WAYLAND_DISPLAY"), x11};
}

// A launch may know only one of them.
static bool AreOfOneSession(const QStringList& displays, const QStringList& others) {
    // Displays are compared by position, Wayland with Wayland and X11 with X11. An empty one on
    // either side proves nothing, so {"", ":0"} against {"wayland-0", ""} counts as one session,
    // while ":0" against ":1" alone does not.
    bool isKnown = false;
    for (qsizetype i = 0; i < std::min(displays.size(), others.size()); ++i) {
        if (displays[i].isEmpty() || others[i].isEmpty())
            continue;
        if (displays[i] == others[i])
            return true;
        isKnown = true;
    }
    return !isKnown;
}

SingleInstance::SingleInstance(const QString& name, std::function<void(const QString& text)> received)
    : place_(QStandardPaths::writableLocation(QStandardPaths::RuntimeLocation) + u'/' + name + ".socket"),
      displays_(FindDisplays()),
      received_(std::move(received)) {}

SingleInstance::~SingleInstance() {
    Retire();
    // Closing the descriptor frees the lock. It comes after Retire, so that the next holder does
    // not get the lock while this one still listens.
    if (lock_ >= 0)
        close(lock_);
}

bool SingleInstance::ClaimOrHandOver(const QString& text, TimeSpan patience) {
    // The system gives the lock back when the process ends, however it ends.
    lock_ = open(QFile::encodeName(place_ + "-lock"), O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR);
    const QDeadlineTimer ending(15s); // one that no longer listens takes less
    // LOCK_NB makes a taken lock fail at once, which leaves time to try the socket between
    // attempts.
    while (lock_ >= 0 && flock(lock_, LOCK_EX | LOCK_NB) < 0) {
        if (HandOver(text, patience))
            return false;
        if (ending.hasExpired())
            throw InstanceHangs();
        QThread::msleep(20); // it may be about to listen, or to end
    }
    Listen();
    return true;
}

bool SingleInstance::HandOver(const QString& text, TimeSpan patience) const {
    QLocalSocket socket;
    socket.connectToServer(place_);
    if (!socket.waitForConnected())
        return false;
    socket.write((text + BeforeDisplays + displays_.join(u' ') + u'\n').toUtf8());
    const int limit = int(patience / 1ms);
    if (socket.waitForReadyRead(limit)) {
        if (socket.readAll() == Elsewhere)
            throw InstanceElsewhere();
        return true;
    }
    // A timeout means that the holder lives but is stuck, which ends the launch. Any other error
    // means that the connection broke, and the caller tries the lock again.
    if (socket.error() == QLocalSocket::SocketTimeoutError)
        throw InstanceHangs();
    return false; // it has just ended
}

void SingleInstance::Listen() {
    server_.setSocketOptions(QLocalServer::UserAccessOption);
    // This must come after the lock is taken: done earlier, it would remove the socket of a living
    // holder.
    QLocalServer::removeServer(place_); // what a killed process has left
    if (!server_.listen(place_)) {
        Alert("Later launches will not be noticed: " + server_.errorString());
        return;
    }
    QObject::connect(&server_, &QLocalServer::newConnection, &server_, [this] {
        while (QLocalSocket* socket = server_.nextPendingConnection()) {
            const auto read = Guarded("A later launch failed", [this, socket] { Read(socket); });
            QObject::connect(socket, &QLocalSocket::readyRead, &server_, read);
            QObject::connect(socket, &QLocalSocket::disconnected, socket, &QObject::deleteLater);
        }
    });
}

void SingleInstance::Read(QLocalSocket* socket) const {
    constexpr qint64 Longest = 1 << 20;
    // Runs at each arrival of data and leaves an incomplete line in the socket's buffer until its
    // end has come. More than 1 MiB without a line end drops the connection.
    if (!socket->canReadLine()) {
        if (socket->bytesAvailable() > Longest)
            socket->abort();
        return;
    }
    const QString line = QString::fromUtf8(socket->readLine().chopped(1));
    // The line is the text, the separator and the displays. An empty first display survives the
    // trip: " :0" splits into "" and ":0", so positions still match.
    const bool isHere = AreOfOneSession(displays_, line.section(BeforeDisplays, 1).split(u' '));
    // The answer goes out before received_ runs, so a slow handler does not keep the other launch
    // waiting.
    socket->write(isHere ? "\n" : Elsewhere);
    socket->flush();
    if (isHere)
        received_(line.section(BeforeDisplays, 0, 0));
}

} // namespace System
