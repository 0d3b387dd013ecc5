#include "VideoPageViewModel.h"

#include "EnginePlayerAdapter.h"
#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Platform/System/Machine.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Strings/DisplayFormatter.h"
#include "Pryx/Media/MediaPlayerAdapter.h"

namespace Pryx::Logic {

using namespace Kest::Sdk::Media;

namespace {
class VideoTransportControls : public Pryx::Media::PlayerTransportControls {
protected:
    QString GetDurationTimeFormattedToString(TimeSpan time) const override {
        return DisplayFormatter::GetMediaTimelineText(time);
    }
    QString GetElapsedTimeFormattedToString(TimeSpan time) const override {
        return DisplayFormatter::GetMediaTimelineText(time);
    }
};

QString PlaybackUrlOf(const KavoMedia& media) {
    const auto& metadata = media.MediaMetadata;
    if (!metadata || metadata->PlaybackUrls.empty())
        throw MediaUnavailableException({});
    return metadata->PlaybackUrls[0]->Href;
}
} // namespace

VideoPageViewModel::VideoPageViewModel(
    Ref<PageServices> services,
    Ref<IContentService> content,
    Ref<Kest::Sdk::SdkSession> session,
    Ref<Media::IMediaController> controller,
    Ref<Streaming::IPlayer> player
)
    : ViewModelBase(services),
      content_(std::move(content)),
      session_(std::move(session)),
      controller_(std::move(controller)),
      player_(std::move(player)) {
    const auto controls = New<VideoTransportControls>();
    controls->SetGoBackCommand(CloseCommand());
    controls->SetIsBackButtonVisible(true);
    controls->SetTimedTextOffString(services->StringService->toggle_off());
    SetControls(controls);
    controller_->Configuration = New<Media::MediaControllerConfiguration>(
        New<Media::UserSettings>(System::Machine::Current().Settings),
        List<Ref<Media::IMediaAddIns>>{thumbnails_}
    );
    controller_->Initialize(New<Media::MediaPlayerAdapter>(player_));
    controller_->MediaReady.Connect(this, [this] { controller_->MediaPlayer()->Play(); });
    controller_->MediaEnded.Connect(this, [this] { Close(); });
    controller_->MediaFailed.Connect(this, [this](Media::MediaFailedEventArgs& e) {
        if (ActivationState() == Ui::ActivationState::Activated)
            Fail(e.Source);
    });
}

void VideoPageViewModel::OnInitialize() {
    wanted_ = Parameter().To<VideoNavigation>();
    if (wanted_)
        return;
    wanted_ = New<VideoNavigation>();
    wanted_->Id = Parameter().ToText();
}

void VideoPageViewModel::OnUninitialize() {
    controller_->Uninitialize();
}

void VideoPageViewModel::OnSaveState(Ui::PageState& state) {
    state["Position"] = ToSeconds(controller_->LastGoodPosition().value_or(TimeSpan()));
}

Task<> VideoPageViewModel::OnActivateAsync(CancellationToken cancellation) {
    const auto played = co_await Settle(PlayAsync(cancellation));
    if (played.Failed<Cancelled>())
        played.Failure.Throw();
    if (played.Failure)
        ErrorService()->ThrowActivationException(played.Failure, true);
}

Task<Ref<KavoMedia>> VideoPageViewModel::FindMediaAsync(CancellationToken cancellation) {
    Ref<KavoMedia> media;
    if (wanted_->ProductType == MediaProductType::Live)
        media = co_await content_->GetAiringAsync(wanted_->KavoContentId, cancellation);
    else
        media = co_await content_->GetKavoVideoAsync(wanted_->Id, cancellation);
    if (!media)
        throw MediaUnavailableException({});
    co_return media;
}

Task<> VideoPageViewModel::PlayAsync(CancellationToken cancellation) {
    const auto media = co_await FindMediaAsync(cancellation);
    Controls()->SetTitle(wanted_->Title.isEmpty() ? media->Title() : wanted_->Title);
    Controls()->SetDescription(wanted_->Subtitle);
    SetActiveAspectRatio(media->MediaMetadata->ActiveAspectRatio);

    const auto context = session_->Media->InitializePlaybackContext({});
    const auto item = co_await session_->Media->FetchAsync(
        {.PlaybackUrl = PlaybackUrlOf(*media)}, context, PlaylistType::Complete, cancellation
    );
    const auto resource = New<Media::MediaResource>();
    resource->ContentType = "application/vnd.apple.mpegurl";
    resource->TimedTextSupportMode = Media::TimedTextSupportMode::Subtitles;
    resource->TimedTextLayout = Media::TimedTextLayout::List;
    if (const Value* position = State().Find("Position"))
        resource->StartupPosition = FromSeconds(position->As<double>().value_or(0));
    else if (const auto playhead = item->Playhead(); playhead && !wanted_->StartFromBeginning)
        resource->StartupPosition = playhead->Position;
    playback_ = session_->Media->CreatePlaybackSession(New<EnginePlayerAdapter>(controller_, resource));
    co_await playback_->PrepareAsync(item, {}, cancellation);
    Detach(LoadThumbnailsAsync(item, cancellation), "Unable to load the small pictures of a film");
}

Task<> VideoPageViewModel::OnDeactivateAsync() {
    controller_->UnloadMedia();
    if (playback_)
        std::exchange(playback_, {})->Release();
    co_return;
}

Task<> VideoPageViewModel::LoadThumbnailsAsync(Ref<MediaItem> item, CancellationToken cancellation) {
    const auto found = co_await Settle(
        session_->Media->GetBifThumbnailSetAsync(item, ThumbnailResolution::Medium, cancellation)
    );
    if (found.Failed<ThumbnailsNotAvailableException>())
        co_return;
    const auto set = co_await found.Work;
    files_.emplace();
    List<Ref<Media::Thumbnails::BifPresentation>> presentations;
    for (const Ref<Presentation>& presentation : set->Presentations) {
        const QByteArray bif =
            co_await session_->Media->DownloadBifThumbnailAsync(presentation, cancellation);
        const auto local = New<Media::Thumbnails::BifPresentation>();
        local->OffsetMilliseconds = presentation->OffsetMilliseconds;
        local->StorageFile = files_->filePath(QString::number(presentation->OffsetMilliseconds));
        co_await OnWorker([path = local->StorageFile, bif] {
            QFile file(path);
            if (!file.open(QFile::WriteOnly) || file.write(bif) != bif.size())
                throw Media::Thumbnails::ThumbnailFailure();
        });
        presentations.Add(local);
    }
    thumbnails_->SetSource(
        New<Media::Thumbnails::BifThumbnailSource>(presentations, set->IntervalMilliseconds),
        QSizeF(set->ThumbnailWidth, set->ThumbnailHeight)
    );
}

} // namespace Pryx::Logic

#include "moc_VideoPageViewModel.cpp"
