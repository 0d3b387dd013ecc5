#pragma once
// Loads what a media source needs, and lets the application watch, redirect or answer each request.

#include "Platform/Foundation/Foundation.h"
#include "Platform/System/HttpClient.h"

namespace Streaming {

ENUM(ResourceKind, Manifest, InitializationSegment, MediaSegment, Key) // subtitles are segments too

// Something to load: a file, or a part of one.
struct Resource {
    QUrl Url;
    qint64 Offset = 0;
    qint64 Length = 0; // 0: all of it

    bool operator<(const Resource& other) const {
        return std::tie(Url, Offset, Length) < std::tie(other.Url, other.Offset, other.Length);
    }
};

// Raised before anything is loaded. A handler may change the address, or answer in place of the network:
//     source->Downloads().Requested.Connect(this, [this](DownloadRequested& e) {
//         if (e.Kind == ResourceKind::Key) e.Answer = LoadKeyAsync(e.Url);
//     });
struct DownloadRequested {
    ResourceKind Kind;
    QUrl Url;
    std::optional<Task<QByteArray>> Answer; // a null text means: load it after all
};

// Raised after each download from the network, also after those that failed or were given up.
struct DownloadFinished {
    ResourceKind Kind;
    QUrl Url;
    Ref<System::HttpResponse> Response; // absent without one
    QByteArray Data;
    TimeSpan UntilFirstByte{};
    TimeSpan UntilLastByte{};
    Caught Failure;
    int RequestId = 0; // counts the requests of one source
};

struct Download {
    QByteArray Data;
    QUrl Url;                         // that has answered, after redirects
    std::optional<TimeSpan> Duration; // when it came from the network
};

class Downloader : public Object {
public:
    Downloader(Ref<System::IHttpClient> http, CancellationToken ended)
        : http_(std::move(http)),
          ended_(std::move(ended)) {}

    Event<DownloadRequested> Requested;
    Event<DownloadFinished> Finished;

    static constexpr qint64 MostBytes = 64 << 20; // a minute of 8 Mbit/s

    // Throws MediaNetworkFailure.
    Task<Download> LoadAsync(
        ResourceKind kind, Resource resource, CancellationToken cancellation, qint64 mostBytes = MostBytes
    );
    // For keys and other small things that many segments need: loaded once, and kept while they are in use.
    Task<QByteArray> LoadOnceAsync(ResourceKind kind, Resource resource, CancellationToken cancellation);
    void Forget(const Resource& resource) { kept_.erase(resource); }

private:
    struct Kept {
        Task<QByteArray> Data; // may still be on its way
        quint64 LastUse = 0;
    };

    Task<Download> LoadFromNetworkAsync(
        ResourceKind kind, Resource resource, CancellationToken cancellation, qint64 mostBytes
    );
    Task<QByteArray> KeepAsync(ResourceKind kind, Resource resource);

    Ref<System::IHttpClient> http_;
    CancellationToken ended_;
    std::map<Resource, Kept> kept_;
    quint64 uses_ = 0;
    int requests_ = 0;
};

} // namespace Streaming
