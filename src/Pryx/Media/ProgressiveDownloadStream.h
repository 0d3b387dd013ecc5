#pragma once
// ProgressiveDownloadStream: a file of known size that can be read anywhere while it is still being
// downloaded. What has arrived is kept, so nothing is downloaded twice.

#include "Platform/Streaming/RandomAccessStream.h"
#include "Platform/System/HttpClient.h"

namespace Pryx::Media {

class IInputStream {
public:
    virtual ~IInputStream() = default;
    // Less than `count` bytes only at the end.
    virtual Task<QByteArray> ReadAsync(qint64 count, CancellationToken cancellation) = 0;
};

class ProgressiveDownloadStream : public Object, public Streaming::IRandomAccessStream {
public:
    // Once the answer's head is there. Throws InvalidOperation when it does not tell the size.
    static Task<Ref<ProgressiveDownloadStream>> OpenAsync(
        Ref<System::IHttpClient> http, QUrl url, CancellationToken cancellation
    );
    ProgressiveDownloadStream(Ref<IInputStream> externalStream, qint64 size);

    qint64 Size() const override { return size_; }
    qint64 Position() const { return position_; }
    void Seek(qint64 position) override; // throws InvalidOperation beyond the end
    Task<QByteArray> ReadAsync(qint64 count, CancellationToken cancellation = {}) override;

private:
    Ref<IInputStream> externalStream_;
    qint64 size_;
    qint64 position_ = 0;
    QByteArray downloaded_; // from the start of the file
};

} // namespace Pryx::Media
