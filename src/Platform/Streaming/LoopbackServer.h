#pragma once
// LoopbackServer: answers GET requests of one local reader, on 127.0.0.1 and below an unguessable path.

#include "MediaFailure.h"
#include "RandomAccessStream.h"

#include <QTcpServer>
#include <QUrl>

namespace Streaming {

class LoopbackServer : public Object {
public:
    using Handler = std::function<Task<QByteArray>(QString path)>; // a failure is answered with 404

    explicit LoopbackServer(Handler handler);
    explicit LoopbackServer(Ref<IRandomAccessStream> file); // at any path, also from its middle on
    QUrl Url(const QString& path) const;
    void Close() { closed_.Cancel(); } // ends the answer that is under way: it keeps the server alive

    Event<PlaybackFailed> Failed; // the file can not be read further

private:
    void Listen();
    void Accept();
    void Read(QTcpSocket* socket);
    Task<> AnswerAsync(QPointer<QTcpSocket> socket, QString target);
    Task<> SendFileAsync(QPointer<QTcpSocket> socket, qint64 start);
    Task<QByteArray> ReadFileAsync(qint64 start) const;

    QTcpServer server_;
    QString secret_;
    Handler handler_;
    Ref<IRandomAccessStream> file_; // in place of a handler
    AsyncLock reading_;
    CancellationSource closed_;
};

} // namespace Streaming
