/*
 * Makes an HTTP body seekable by keeping every byte that has arrived. OpenAsync waits for the
 * head, checks the status and takes the size from it; ReadAsync then extends the buffer from the
 * body, which only runs forward, and answers out of the buffer. Seek merely moves the position, so
 * the download it calls for happens in the next read. Position and buffer are used on both sides
 * of an await, so a read must finish before the next read or seek begins.
 */
#include "ProgressiveDownloadStream.h"

#include "Platform/Streaming/MediaFailure.h"
#include "Platform/Streaming/SampleCounts.h"

namespace Pryx::Media {

namespace {
class BodyStream final : public Object, public IInputStream {
public:
    explicit BodyStream(Ref<System::HttpResponse> response) : response_(std::move(response)) {}

    Task<QByteArray> ReadAsync(qint64 count, CancellationToken cancellation) override {
        return response_->Read(count, std::move(cancellation));
    }

private:
    Ref<System::HttpResponse> response_;
};
} // namespace

Task<Ref<ProgressiveDownloadStream>> ProgressiveDownloadStream::OpenAsync(
    Ref<System::IHttpClient> http, QUrl url, CancellationToken cancellation
) {
    constexpr TimeSpan UntilHead = 30s;
    constexpr TimeSpan UntilEnd = 10min; // it is played meanwhile
    const auto response = co_await Wait(
        http->Send({.Url = url, .Limit = UntilEnd}, cancellation, System::Until::Headers),
        cancellation,
        UntilHead
    );
    // Integer division keeps the whole 2xx range: 206 / 100 is 2, while 304 / 100 is 3 and is
    // refused.
    if (response->Status / 100 != 2) {
        Streaming::MediaRefused refusal(QStringLiteral("The service answered with %1.").arg(response->Status)
        );
        refusal.IsTransient = response->Status >= 500; // else somebody has to mend the address
        throw refusal;
    }
    bool isKnown = false;
    // A missing or non-numeric header leaves isKnown false. A size of 0 parses, but the
    // constructor then rejects it.
    const qint64 size = response->Headers.Value("Content-Length").toLongLong(&isKnown);
    if (!isKnown)
        throw InvalidOperation(
            "The ContentLength was not available in the response header for the following request: " +
            url.toDisplayString()
        );
    co_return New<ProgressiveDownloadStream>(New<BodyStream>(response), size);
}

ProgressiveDownloadStream::ProgressiveDownloadStream(Ref<IInputStream> externalStream, qint64 size)
    : externalStream_(std::move(externalStream)),
      size_(size) {
    // Checks the member, since the parameter has already been moved from.
    Require("externalStream", externalStream_);
    if (size <= 0)
        throw ArgumentFailure("size", "Specified argument was out of the range of valid values.", 0x80131502);
}

void ProgressiveDownloadStream::Seek(qint64 position) {
    if (position < 0 || position > size_)
        throw InvalidOperation(
            QStringLiteral(
                "Cannot seek to a position further than the end of the stream. Requested Position: %1. Max "
                "Position: %2"
            )
                .arg(position)
                .arg(size_)
        );
    position_ = position;
}

Task<QByteArray> ProgressiveDownloadStream::ReadAsync(qint64 count, CancellationToken cancellation) {
    // Counts the gap before the position as well: with size 100, 30 bytes here, position 50 and
    // count 20, it is min(70, 100) - 30 = 40. Zero or less means the buffer already suffices.
    const qint64 missing = std::min(position_ + count, size_) - downloaded_.size();
    if (missing > 0) {
        const QByteArray arrived = co_await externalStream_->ReadAsync(missing, cancellation);
        if (arrived.size() > missing)
            throw InvalidOperation("The stream is longer than its announced size.");
        downloaded_ += arrived;
        Streaming::RequireHonestSampleCounts(downloaded_, size_);
    }
    // A short arrival can end before the position. In that example, 10 bytes make 40, which is
    // below 50 and throws; 25 make 55, and the read returns 5.
    if (position_ > downloaded_.size())
        throw InvalidOperation(
            "Unable to read enough data to get to the position that we attempted to seek to."
        );
    const QByteArray read = downloaded_.mid(position_, count);
    position_ += read.size();
    co_return read;
}

} // namespace Pryx::Media
