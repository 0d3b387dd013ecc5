#pragma once
// ProgressiveDownloadStream: a file of known size that can be read anywhere while it is still being
// downloaded. What has arrived is kept, so nothing is downloaded twice.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Media {

class IInputStream {
public:
    virtual ~IInputStream() = default;
    // Less than `count` bytes only at the end.
    virtual Task<QByteArray> ReadAsync(qint64 count, CancellationToken cancellation) = 0;
};

class ProgressiveDownloadStream : public Object {
public:
    ProgressiveDownloadStream(Ref<IInputStream> externalStream, qint64 size);

    qint64 Size() const { return size_; }
    qint64 Position() const { return position_; }
    void Seek(qint64 position); // throws InvalidOperation beyond the end
    Task<QByteArray> ReadAsync(qint64 count, CancellationToken cancellation = {}); // one at a time

private:
    Ref<IInputStream> externalStream_;
    qint64 size_;
    qint64 position_ = 0;
    QByteArray downloaded_; // from the start of the file
};

} // namespace Pryx::Media
