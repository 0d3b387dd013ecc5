#pragma once
// Small pictures of a film for searching in it. They come in BIF files: a header, an index, and JPEG pictures
// taken at a fixed interval. Only what is shown is read.

#include "Platform/Foundation/Foundation.h"

#include <QImage>

class QIODevice;

namespace Pryx::Media::Thumbnails {

struct BifHeader {
    int Version = 0;
    quint32 NumberOfImages = 0;
    int FramewiseSeparationMilliseconds = 1000;
};

struct Thumbnail {
    TimeSpan Timestamp{};
    QByteArray Buffer; // as JPEG
};

// One file, for a part of a title
struct BifPresentation : Object {
    qint64 OffsetMilliseconds = 0; // in the title
    QString StorageFile;           // null until it has been downloaded
};

struct BifThumbnailIdentifier {
    qint64 OffsetMilliseconds = 0; // of the presentation
    quint32 ImageIndex = 0;

    bool operator==(const BifThumbnailIdentifier&) const = default;
};

class IThumbnailSource {
public:
    virtual ~IThumbnailSource() = default;
    virtual std::optional<BifThumbnailIdentifier> TryGetThumbnailIdentifier(TimeSpan position) const = 0;
    // Null when there is none. Throws ThumbnailFailure when the file cannot be read.
    virtual Task<QImage> GetThumbnailImageAsync(
        BifThumbnailIdentifier identifier, CancellationToken cancellation
    ) = 0;
};

FAILURE(ThumbnailFailure, Failure, "The file of small pictures can't be read.")

class BifThumbnailSource : public Object, public IThumbnailSource {
public:
    BifThumbnailSource(List<Ref<BifPresentation>> presentations, qint64 intervalMilliseconds)
        : presentations_(std::move(presentations)),
          intervalMilliseconds_(intervalMilliseconds) {}

    std::optional<BifThumbnailIdentifier> TryGetThumbnailIdentifier(TimeSpan position) const override;
    Task<QImage> GetThumbnailImageAsync(BifThumbnailIdentifier identifier, CancellationToken cancellation)
        override;

private:
    List<Ref<BifPresentation>> presentations_;
    qint64 intervalMilliseconds_;
};

BifHeader ReadBifHeader(QIODevice& file);
std::optional<Thumbnail> ReadThumbnail(QIODevice& file, quint32 imageIndex); // absent beyond the last
std::vector<Thumbnail> ReadThumbnails(QIODevice& file);

} // namespace Pryx::Media::Thumbnails
