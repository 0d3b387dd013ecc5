#include "Downloader.h"

#include "MediaFailure.h"

namespace Streaming {

Task<Download> Downloader::LoadAsync(ResourceKind kind, Resource resource, CancellationToken cancellation) {
    DownloadRequested request{kind, resource.Url, {}};
    Requested.Raise(request);
    if (request.Answer) {
        const QByteArray answer = co_await Wait(*request.Answer, cancellation);
        if (!answer.isNull())
            co_return Download{answer, {}};
    }
    resource.Url = request.Url;
    co_return co_await LoadFromNetworkAsync(kind, resource, cancellation);
}

Task<Download> Downloader::LoadFromNetworkAsync(
    ResourceKind kind, Resource resource, CancellationToken cancellation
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
    DownloadFinished report{.Kind = kind, .Url = resource.Url};
    const TimeSpan start = Clock::Elapsed();
    const CancellationSource silence(cancellation);
    silence.CancelAfter(UntilHead);
    try {
        report.Response = co_await http_->Send(request, silence.Token(), System::Until::Headers);
        report.UntilFirstByte = Clock::Elapsed() - start;
        report.Data = co_await report.Response->Body(cancellation);
        report.UntilLastByte = Clock::Elapsed() - start;
        const int status = report.Response->Status;
        if (status != 200 && status != 206)
            throw MediaRefused(QStringLiteral("The service answered with %1.").arg(status));
        if (status == 200 && resource.Length > 0) // it does not know ranges
            report.Data = report.Data.mid(resource.Offset, resource.Length);
    } catch (const Cancelled&) {
        if (cancellation.stop_requested())
            throw;
        report.Failure = std::make_exception_ptr(MediaNetworkFailure("The server is silent."));
    } catch (const MediaRefused&) {
        report.Failure = Caught::Current();
    } catch (const Failure&) {
        report.Failure = std::make_exception_ptr(MediaNetworkFailure(Caught::Current()));
    }
    Finished.Raise(report);
    if (report.Failure)
        report.Failure.Throw();
    co_return Download{report.Data, report.UntilLastByte};
}

Task<QByteArray> Downloader::LoadOnceAsync(
    ResourceKind kind, Resource resource, CancellationToken cancellation
) {
    const auto kept = kept_.find(resource);
    const bool hasFailed = kept != kept_.end() && kept->second.IsCompleted() && kept->second.Failure();
    if (kept == kept_.end() || hasFailed)
        kept_.insert_or_assign(resource, KeepAsync(kind, resource));
    co_return co_await Wait(kept_.at(resource), cancellation);
}

Task<QByteArray> Downloader::KeepAsync(ResourceKind kind, Resource resource) {
    co_return (co_await LoadAsync(kind, resource, ended_)).Data;
}

} // namespace Streaming
