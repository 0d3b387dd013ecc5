/*
 * Ties work to the thread that initialised this code's static data: Post queues a function there,
 * NextTurn awaits one such queued turn, and RunEventLoopUntil blocks in a local loop until its
 * task completes.
 */
#include "MainThread.h"

#include "Alert.h"
#include "Completion.h"

#include <QCoreApplication>
#include <QEventLoop>
#include <thread>

namespace Foundation {

static const std::thread::id mainThread = std::this_thread::get_id();

bool IsMainThread() {
    return std::this_thread::get_id() == mainThread;
}

void Post(std::function<void()> function) {
    if (QCoreApplication* application = QCoreApplication::instance())
        QMetaObject::invokeMethod(
            application, Guarded("A posted function failed", std::move(function)), Qt::QueuedConnection
        );
}

Task<> NextTurn() {
    const Completion<> turn;
    Post([turn] { turn.Set(); });
    co_await turn.Task();
}

void Detail::RunEventLoopUntil(const AnyTask& task) {
    // A quit() before exec() has no effect, so a finished task must not reach the loop.
    if (task.IsCompleted())
        return;
    QEventLoop loop;
    const OnCompleted quit(task, [&loop] { loop.quit(); });
    loop.exec();
}

} // namespace Foundation
