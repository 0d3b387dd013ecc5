#pragma once
// ThumbnailAddIn: shows the picture at the scrub position on the timeline.

#include "BifThumbnails.h"
#include "Pryx/Media/IMediaController.h"

namespace Pryx::Media::Thumbnails {

struct ThumbnailFailedEventArgs {
    BifThumbnailIdentifier ThumbnailIdentifier;
    TimeSpan Position{};
    Caught Exception;
};

class ThumbnailAddIn : public Object, public IMediaAddIns {
public:
    Event<ThumbnailFailedEventArgs> ThumbnailFailed;

    void Initialize(IMediaController& controller) override;
    void Uninitialize() override;
    void SetSource(Ref<IThumbnailSource> source, QSizeF size); // in place of the one before

private:
    Ref<IMediaTimeline> Timeline() const; // absent without transport controls
    void FollowTimeline();
    void OnCurrentTimeChanged();
    Task<> ShowAsync(BifThumbnailIdentifier identifier, TimeSpan position, CancellationToken cancellation);
    void Clear();

    IMediaController* controller_ = nullptr;
    std::vector<Connection> connections_;
    Connection timeChanges_;
    Ref<IThumbnailSource> source_;
    QSizeF size_;
    std::optional<BifThumbnailIdentifier> last_; // asked for
    CancellationSource asking_;                  // of one source
    int asked_ = 0;                              // so far
    int shown_ = 0;                              // the number of the newest; older ones come too late
};

} // namespace Pryx::Media::Thumbnails
