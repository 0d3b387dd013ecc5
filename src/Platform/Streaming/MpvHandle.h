#pragma once
// MpvHandle: libmpv's core, shared by the player and the view that draws its picture. Everything here returns
// at once. Reading a property of libmpv waits for the core, up to 0.1 s: observe it instead, as Player does.

#include "Platform/Foundation/Foundation.h"

#include <QPointer>

class QQuickItem;
struct mpv_handle;

namespace Streaming {

using MpvOptions = QMap<QByteArray, QByteArray>;

class MpvHandle : public Object {
public:
    explicit MpvHandle(const MpvOptions& options);
    ~MpvHandle() override;

    mpv_handle* Get() const { return handle_; }
    void Set(const char* property, const QByteArray& value) const;
    void Command(const QByteArrayList& words, quint64 id = 0) const;

    // libmpv draws one picture at a time: the newest is updated when the one before has gone. For the
    // main thread, or while that waits for the one that draws.
    QPointer<QQuickItem> NewestPicture;

private:
    mpv_handle* handle_;
};

} // namespace Streaming
