/*
 * Reads pictures out of BIF files and finds the one for a position in the title. A position first
 * becomes an identifier: the offset of a presentation and an index within its file. The identifier
 * then leads to the file, which is opened, read and decoded on a worker. Each read of the file
 * goes through ReadAt, which throws ThumbnailFailure for a range outside it.
 */
#include "BifThumbnails.h"

#include <QBuffer>
#include <QFile>
#include <QImageReader>
#include <QtEndian>

namespace Pryx::Media::Thumbnails {

namespace {
constexpr qint64 ImageMetadataIndex = 64;
constexpr qint64 EntrySize = 8;

QByteArray ReadAt(QIODevice& file, qint64 position, qint64 length) {
    // A damaged index may ask for gigabytes.
    if (length < 0 || position + length > file.size() || !file.seek(position))
        throw ThumbnailFailure();
    return file.read(length);
}

quint32 NumberAt(const QByteArray& bytes, int position) {
    return qFromLittleEndian<quint32>(bytes.constData() + position);
}

Thumbnail ReadImage(QIODevice& file, const BifHeader& header, quint32 index) {
    // A picture ends where the next one begins, so two entries are read, and the index must hold
    // one entry more than there are pictures. For index 2 these are the 16 bytes from 64 + 8 * 2 =
    // 80, with the picture's begin at byte 4 and its end at byte 12.
    const QByteArray entries = ReadAt(file, ImageMetadataIndex + EntrySize * index, 2 * EntrySize);
    const qint64 begin = NumberAt(entries, 4);
    const qint64 end = NumberAt(entries, 12);
    const auto separation = std::chrono::milliseconds(header.FramewiseSeparationMilliseconds);
    // The entry's time counts separations: 3 with 1000 ms gives 3 s.
    const auto timestamp =
        std::clamp<std::chrono::milliseconds>(qint64(NumberAt(entries, 0)) * separation, 0h, 1000h);
    return {timestamp, ReadAt(file, begin, end - begin)};
}

// A few damaged bytes may announce a picture of gigabytes.
QImage Decode(QByteArray jpeg) {
    constexpr int LongestSide = 2048;
    QBuffer buffer(&jpeg);
    QImageReader reader(&buffer);
    // The size comes from the picture's header, so the limit applies before any pixels are
    // decoded.
    const QSize size = reader.size();
    return size.isValid() && std::max(size.width(), size.height()) <= LongestSide ? reader.read() : QImage();
}
} // namespace

BifHeader ReadBifHeader(QIODevice& file) {
    const QByteArray bytes = ReadAt(file, 0, 20);
    BifHeader header{int(NumberAt(bytes, 8)), NumberAt(bytes, 12), int(NumberAt(bytes, 16))};
    // If 0 were kept, every timestamp would be 0.
    if (header.FramewiseSeparationMilliseconds == 0)
        header.FramewiseSeparationMilliseconds = 1000;
    return header;
}

std::optional<Thumbnail> ReadThumbnail(QIODevice& file, quint32 imageIndex) {
    const BifHeader header = ReadBifHeader(file);
    return imageIndex < header.NumberOfImages ? std::optional(ReadImage(file, header, imageIndex))
                                              : std::nullopt;
}

std::vector<Thumbnail> ReadThumbnails(QIODevice& file) {
    const BifHeader header = ReadBifHeader(file);
    std::vector<Thumbnail> thumbnails;
    for (quint32 i = 0; i < header.NumberOfImages; ++i)
        thumbnails.push_back(ReadImage(file, header, i));
    return thumbnails;
}

std::optional<BifThumbnailIdentifier> BifThumbnailSource::TryGetThumbnailIdentifier(TimeSpan position) const {
    const qint64 milliseconds = std::chrono::floor<std::chrono::milliseconds>(position).count();
    std::optional<qint64> offset;
    // The latest presentation starting at or before the position wins, whatever the order of the
    // list. With offsets 0 and 60000, an interval of 1000 and a position of 61500 ms, the result
    // is offset 60000 and index 1500 / 1000 = 1.
    for (const Ref<BifPresentation>& presentation : presentations_)
        if (presentation->OffsetMilliseconds <= milliseconds)
            offset = std::max(offset.value_or(0), presentation->OffsetMilliseconds);
    if (!offset || intervalMilliseconds_ <= 0)
        return {};
    return BifThumbnailIdentifier{*offset, quint32((milliseconds - *offset) / intervalMilliseconds_)};
}

Task<QImage> BifThumbnailSource::GetThumbnailImageAsync(
    BifThumbnailIdentifier identifier, CancellationToken cancellation
) {
    const auto found = std::ranges::find_if(presentations_, [&](const Ref<BifPresentation>& presentation) {
        return presentation->OffsetMilliseconds == identifier.OffsetMilliseconds;
    });
    if (found == presentations_.end() || (*found)->StorageFile.isNull())
        co_return QImage();
    const QString path = (*found)->StorageFile;
    // The worker has its own copies of the path and index and uses nothing of this object.
    // Cancelling doesn't interrupt it; the token is checked afterwards, and the picture is then
    // dropped.
    const QImage image = co_await OnWorker([path, index = identifier.ImageIndex] {
        QFile file(path);
        if (!file.open(QFile::ReadOnly))
            throw ThumbnailFailure();
        const auto thumbnail = ReadThumbnail(file, index);
        return thumbnail ? Decode(thumbnail->Buffer) : QImage();
    });
    ThrowIfCancelled(cancellation);
    co_return image;
}

} // namespace Pryx::Media::Thumbnails
