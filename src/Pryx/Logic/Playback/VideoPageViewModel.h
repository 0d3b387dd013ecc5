#pragma once
// VideoPageViewModel: plays one title: asks the service for its stream, resumes where the viewer has left it,
// and brings small pictures for searching.

#include "Kest/Sdk/SdkSession.h"
#include "Pryx/Logic/Content/Api/ContentService.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Media/Controls/PlayerTransportControls.h"
#include "Pryx/Media/Thumbnails/ThumbnailAddIn.h"

#include <QTemporaryDir>

namespace Pryx::Logic {

class VideoPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Media::PlayerTransportControls, Controls, controls)
    PROPERTY(double, ActiveAspectRatio, activeAspectRatio, 0)
    COMMAND(SkipCommand, skipCommand, &VideoPageViewModel::Skip)

public:
    VideoPageViewModel(
        Ref<PageServices> services,
        Ref<IContentService> content,
        Ref<Kest::Sdk::SdkSession> session,
        Ref<Media::IMediaController> controller,
        Ref<Streaming::IPlayer> player
    );

    Media::IMediaController& Controller() const { return *controller_; }
    void OnSaveState(Ui::PageState& state) override;

protected:
    void OnInitialize() override;
    void OnUninitialize() override;
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    Task<> OnDeactivateAsync() override;

private:
    Task<> PlayAsync(CancellationToken cancellation);
    Task<Ref<KavoMedia>> FindMediaAsync(CancellationToken cancellation);
    Task<> LoadThumbnailsAsync(Ref<Kest::Sdk::Media::MediaItem> item, CancellationToken cancellation);
    void Skip(double seconds) { controller_->Skip(FromSeconds(seconds)); }

    Ref<IContentService> content_;
    Ref<Kest::Sdk::SdkSession> session_;
    Ref<Media::IMediaController> controller_;
    Ref<Streaming::IPlayer> player_;
    Ref<Media::Thumbnails::ThumbnailAddIn> thumbnails_ = New<Media::Thumbnails::ThumbnailAddIn>();
    Ref<VideoNavigation> wanted_;
    Ref<Kest::Sdk::Media::PlaybackSession> playback_;
    std::optional<QTemporaryDir> files_; // of the small pictures
};

} // namespace Pryx::Logic
