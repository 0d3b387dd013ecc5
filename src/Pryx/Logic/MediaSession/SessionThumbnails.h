#pragma once
// SessionThumbnails: brings the small pictures of a title to the timeline. Their files are stored in the
// cache for as long as the title plays. Nothing that goes wrong here reaches the playback.

#include "Kest/Sdk/Media/MediaApi.h"
#include "Platform/System/Machine.h"
#include "Pryx/Media/Thumbnails/ThumbnailAddIn.h"

namespace Pryx::Logic {

// In milliseconds, by presentation in the order of their offsets.
List<qint64> GetThumbnailTimestamps(const Kest::Sdk::Media::BifThumbnailSet& set);

class SessionThumbnails : public Object {
public:
    SessionThumbnails(
        Ref<Kest::Sdk::Media::IMediaApi> mediaApi,
        Ref<System::Machine> machine,
        Ref<Config::MediaConfiguration> configuration
    );

    const Ref<Pryx::Media::Thumbnails::ThumbnailAddIn> AddIn = New<Pryx::Media::Thumbnails::ThumbnailAddIn>();

    // In place of those of the title before.
    Task<> LoadAsync(QString contentId, Ref<Kest::Sdk::Media::MediaItem> item);
    void Clear();

    const List<qint64>& Timestamps() const { return timestamps_; } // absent until they are known

private:
    // Gives the path of the file.
    Task<QString> DownloadAsync(
        Ref<Kest::Sdk::Media::Presentation> presentation, CancellationToken cancellation
    );
    Task<> DeleteLeftOversAsync();
    void Delete(const QString& name) const;
    void OnThumbnailFailed(const Pryx::Media::Thumbnails::ThumbnailFailedEventArgs& failure);

    Ref<Kest::Sdk::Media::IMediaApi> mediaApi_;
    Ref<System::IFolder> cache_;
    Ref<Config::MediaConfiguration> configuration_;
    Connection failures_;

    // Of one title
    CancellationSource loading_;
    QString contentId_;
    QStringList files_;
    List<qint64> timestamps_;
    int numberOfFailures_ = 0;
};

} // namespace Pryx::Logic
