#pragma once
// LoopbackServer: answers GET requests of one local reader, on 127.0.0.1 and below an unguessable path.

#include "Platform/Foundation/Foundation.h"

#include <QTcpServer>
#include <QUrl>

namespace Streaming {

class LoopbackServer : public Object {
public:
    using Handler = std::function<Task<QByteArray>(QString path)>; // a failure is answered with 404

    explicit LoopbackServer(Handler handler);
    QUrl Url(const QString& path) const;

private:
    void Accept();
    void Read(QTcpSocket* socket);
    Task<> AnswerAsync(QPointer<QTcpSocket> socket, QString target);

    QTcpServer server_;
    QString secret_;
    Handler handler_;
};

} // namespace Streaming
