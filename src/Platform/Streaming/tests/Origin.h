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
    QHash<QString, QByteArray> Files;   // beside the generated ones
    qint64 LiveSequence = 0;            // of the first segment ever sent
    TimeSpan LiveLead{};                // as if that much more time had passed
    DateTime LiveStart = Clock::Now();  // ten segments have been sent by then, the window holds eight

private:
    Task<QByteArray> AnswerAsync(QString path);
    QByteArray Slide(const QByteArray& playlist) const;

    Ref<Streaming::LoopbackServer> server_;
};

// Runs the event loop. False when the condition has not come true in 20 s.
bool WaitUntil(const std::function<bool()>& condition);

} // namespace Testing
