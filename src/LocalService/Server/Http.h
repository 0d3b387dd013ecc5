#pragma once
// Http: Qt's server on one port of this machine. It reads requests; answers are written here, because they
// may come later, when the connection is long gone. A client may send several requests at once: they are
// answered one after another.

#include "Certificate.h"
#include "Exchange.h"

#include <QPointer>
#include <QTcpSocket>

namespace LocalService {

class Http {
public:
    using Connection = QPointer<QTcpSocket>;
    using Handler = std::function<Task<>(Request request, Connection connection)>;

    explicit Http(Handler handler);
    ~Http();

    void UseTls(const Certificate& certificate); // before it listens
    bool Listen(quint16 port);                   // 0: any free one
    quint16 Port() const;

    static Task<> WriteAsync(
        Connection connection, Answer answer, bool hasBody, int rate
    ); // 0 bytes a second: at once

private:
    class Port_;
    std::unique_ptr<Port_> port_;
};

} // namespace LocalService
