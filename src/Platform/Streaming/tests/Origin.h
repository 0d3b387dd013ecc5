#pragma once
// Origin: the streaming service of the tests. It serves the generated streams, below live/ as a sliding
// window.

#include "Platform/Streaming/LoopbackServer.h"

namespace Testing {

class Origin : public Object {
public:
    Origin();

    QUrl Url(const QString& path) const { return server_->Url(path); }
    static QByteArray ReadFile(const QString& path); // null when there is none

    QStringList Requests;
    QPair<QByteArray, QByteArray> Edit; // of every playlist: what stands there, and what takes its place
    DateTime LiveStart = Clock::Now();  // ten segments have been sent by then, the window holds eight

private:
    Task<QByteArray> AnswerAsync(QString path);
    QByteArray Slide(const QByteArray& playlist) const;

    Ref<Streaming::LoopbackServer> server_;
};

} // namespace Testing
