#include "EnginePlayerAdapter.h"

#include "Platform/System/Machine.h"

namespace Pryx::Logic {

using namespace Kest::Sdk;
using namespace Kest::Sdk::Media;

EnginePlayerAdapter::EnginePlayerAdapter(
    Ref<Media::IMediaController> controller, Ref<Media::MediaResource> resource
)
    : controller_(std::move(controller)),
      resource_(std::move(resource)) {
    const auto follow = [this](auto& event, auto handler) {
        connections_.push_back(event.Connect(std::move(handler)));
    };
    follow(controller_->MediaStarted, [this] { Started.Raise(); });
    follow(controller_->MediaPaused, [this] { Paused.Raise(); });
    follow(controller_->MediaResumed, [this] { Resumed.Raise(); });
    follow(controller_->MediaBufferingStarted, [this] { RebufferingStarted.Raise(); });
    follow(controller_->MediaBufferingEnded, [this] { RebufferingEnded.Raise(); });
    follow(controller_->MediaClosed, [this](Media::MediaClosedEventArgs& e) {
        const bool hasEnded = e.Reason == Media::MediaClosedReason::Ended;
        Ended.Raise({
            .Cause = hasEnded ? PlaybackEndedCause::PlayedToEnd : PlaybackEndedCause::User,
            .PlayheadPosition = e.Position,
        });
    });
    follow(controller_->MediaKeyRequested, [this](Media::MediaKeyRequestedEventArgs& e) {
        if (keys_)
            e.Key = keys_->GetKeyAsync(e.Uri.toString());
    });
}

QString EnginePlayerAdapter::VideoPlayerVersion() const {
    return System::Machine::Current().Package.Version.ToText(3);
}

Task<> EnginePlayerAdapter::SetSourceAsync(
    Ref<Playlist> playlist, std::vector<Ref<IDrmProvider>> drmProviders, CancellationToken cancellation
) {
    for (const Ref<IDrmProvider>& provider : drmProviders)
        if (!keys_)
            keys_ = provider.As<IEncryptionKeyProvider>();
    while (true) {
        resource_->SourceUri = playlist->StreamUri();
        const auto loaded = co_await Settle(controller_->LoadMediaAsync(
            New<Media::MediaPlaylist>(List<Ref<Media::MediaResource>>{resource_}), cancellation
        ));
        if (!loaded.Failure)
            co_return;
        if (loaded.Failed<Cancelled>())
            loaded.Failure.Throw();
        EndedEventArgs ended{
            .Cause = PlaybackEndedCause::Error,
            .Error = PlaybackError::ServiceError,
            .ErrorDetail = loaded.Failure.Text(),
        };
        Ended.Raise(ended);
        if (!ended.Playlist) // no other network is left
            loaded.Failure.Throw();
        playlist = ended.Playlist;
    }
}

PlaybackMetrics EnginePlayerAdapter::GetPlaybackMetrics() const {
    PlaybackMetrics metrics;
    metrics.CurrentPlayhead = controller_->LastGoodPosition().value_or(TimeSpan());
    metrics.CurrentBitratePeak = controller_->Bitrate();
    return metrics;
}

} // namespace Pryx::Logic
