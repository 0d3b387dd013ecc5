#include "Downloader.h"

#include "MediaFailure.h"
#include "Platform/System/WebAddress.h"

namespace Streaming {

// data:[<type>][;base64],<content>
static QByteArray ReadDataAddress(const QUrl& url) {
    const QByteArray text = QByteArray::fromPercentEncoding(url.toEncoded());
    const qsizetype comma = text.indexOf(',');
    if (comma < 0)
        throw MediaRefused("The address holds no data.");
    const QByteArray content = text.mid(comma + 1);
    return text.left(comma).endsWith(";base64") ? QByteArray::fromBase64(content) : content;
}

Task<Download> Downloader::LoadAsync(
    ResourceKind kind, Resource resource, CancellationToken cancellation, qint64 mostBytes
) {
    if (resource.Url.scheme() == "data")
        co_return Download{ReadDataAddress(resource.Url), resource.Url};
    DownloadRequested request{kind, resource.Url, {}};
    Requested.Raise(request);
    if (request.Answer) {
        const QByteArray answer = co_await Wait(*request.Answer, cancellation);
        if (!answer.isNull())
            co_return Download{answer, resource.Url};
    }
    resource.Url = request.Url;
    if (!System::IsWebAddress(resource.Url))
        throw MediaRefused(
            "Nothing can be loaded from an address of the kind " + resource.Url.scheme() + '.'
        );
    co_return co_await LoadFromNetworkAsync(kind, resource, cancellation, mostBytes);
}

Task<Download> Downloader::LoadFromNetworkAsync(
    ResourceKind kind, Resource resource, CancellationToken cancellation, qint64 mostBytes
) {
    constexpr TimeSpan UntilHead = 5s; // a server that is silent for longer has failed
    constexpr TimeSpan UntilEnd = 30s; // a segment that takes longer has come too late anyway
    System::HttpRequest request{.Url = resource.Url, .Limit = UntilEnd};
    if (resource.Length > 0) {
        const qint64 last = resource.Offset + resource.Length - 1;
        request.Headers.Add(
            "Range", "bytes=" + QByteArray::number(resource.Offset) + '-' + QByteArray::number(last)
        );
    }
    DownloadFinished report{.Kind = kind, .Url = resource.Url, .RequestId = ++requests_};
    const TimeSpan start = Clock::Elapsed();
    const CancellationSource silence(cancellation);
    silence.CancelAfter(UntilHead);
    try {
        report.Response = co_await http_->Send(request, silence.Token(), System::Until::Headers);
        report.UntilFirstByte = Clock::Elapsed() - start;
        report.Data = co_await report.Response->Read(mostBytes + 1, cancellation);
        report.UntilLastByte = Clock::Elapsed() - start;
        const int status = report.Response->Status;
        if (status != 200 && status != 206) {
            MediaRefused refusal(QStringLiteral("The service answered with %1.").arg(status));
            refusal.IsTransient = status >= 500 || status == 408 || status == 429; // it is busy
            throw refusal;
        }
        if (report.Data.size() > mostBytes)
            throw MediaRefused("The answer is too large.");
        if (status == 200 && resource.Length > 0) // it does not know ranges
            report.Data = report.Data.mid(resource.Offset, resource.Length);
    } catch (const Cancelled&) {
        if (cancellation.stop_requested()) {
            report.Response = nullptr; // it was never complete
            report.Failure = Caught::Current();
        } else {
            report.Failure = std::make_exception_ptr(MediaNetworkFailure("The server is silent."));
        }
    } catch (const MediaRefused&) {
        report.Failure = Caught::Current();
    } catch (const Failure&) {
        report.Failure = std::make_exception_ptr(MediaNetworkFailure(Caught::Current()));
    }
    Finished.Raise(report);
    if (report.Failure)
        report.Failure.Throw();
    const QUrl answering = report.Response->Url.isEmpty() ? resource.Url : report.Response->Url;
    co_return Download{report.Data, answering, report.UntilLastByte};
}

Task<QByteArray> Downloader::LoadOnceAsync(
    ResourceKind kind, Resource resource, CancellationToken cancellation
) {
    constexpr std::size_t Most = 64; // a live stream brings new ones for ever
    const auto kept = kept_.find(resource);
    const bool isUsable =
        kept != kept_.end() && !(kept->second.Data.IsCompleted() && kept->second.Data.Failure());
    const Task<QByteArray> data = isUsable ? kept->second.Data : KeepAsync(kind, resource);
    kept_.insert_or_assign(resource, Kept{data, ++uses_});
    if (kept_.size() > Most)
        kept_.erase(std::ranges::min_element(kept_, {}, [](const auto& entry) {
            return entry.second.LastUse;
        }));
    co_return co_await Wait(data, cancellation);
}

Task<QByteArray> Downloader::KeepAsync(ResourceKind kind, Resource resource) {
    constexpr qint64 MostBytesKept = 2 << 20;
    co_return (co_await LoadAsync(kind, resource, ended_, MostBytesKept)).Data;
}

} // namespace Streaming
