/*
 * Checks how thumbnails are read from BIF files and shown while scrubbing. MakeBif builds a tiny
 * file in memory, whole or with a damaged index, for the reading functions and for the source that
 * turns a position into a picture. The add-in is tested apart from files: CountingSource answers
 * in their place and logs what it was asked for, while a scripted timeline moves the viewer about.
 */
#include "PlayerFixture.h"
#include "Pryx/Media/Thumbnails/ThumbnailAddIn.h"

#include <QBuffer>
#include <QTemporaryFile>
#include <QtEndian>

using namespace Pryx::Media;
using namespace Pryx::Media::Thumbnails;

namespace {
// Three pictures of one byte each, or what the test makes of the header.
QByteArray MakeBif(quint32 separation = 0, quint32 endOfLast = 0) {
    // The pictures start at byte 96, after a header of 64 bytes and four index entries of 8 bytes
    // each.
    const quint32 first = 64 + 4 * 8;
    // The literal is split after \x89, as the B that follows would otherwise be read as another
    // hexadecimal digit.
    QByteArray file(
        "\x89"
        "BIF\r\n\x1a\n",
        8
    );
    const auto add = [&](quint32 number) {
        const quint32 little = qToLittleEndian(number);
        file.append(reinterpret_cast<const char*>(&little), 4);
    };
    for (const quint32 number : {0u, 3u, separation})
        add(number);
    file.resize(64, '\0');
    // Three pictures need four entries, since each ends where the next begins. Picture 1 has the
    // number 2 and lies from 97 to 98. A nonzero endOfLast replaces only the closing offset.
    for (quint32 i = 0; i < 4; ++i) {
        add(i * 2);
        add(i == 3 && endOfLast ? endOfLast : first + i);
    }
    return file + "abc";
}

// There is a picture for every ten seconds, so 31 seconds gives index 3. The width is the index
// plus one, which tells a test which picture it got.
struct CountingSource : Object, IThumbnailSource {
    std::optional<BifThumbnailIdentifier> TryGetThumbnailIdentifier(TimeSpan position) const override {
        return BifThumbnailIdentifier{0, quint32(ToSeconds(position) / 10)};
    }
    Task<QImage> GetThumbnailImageAsync(BifThumbnailIdentifier identifier, CancellationToken) override {
        Asked += QString::number(identifier.ImageIndex);
        if (Fails)
            throw ThumbnailFailure();
        co_return QImage(int(identifier.ImageIndex) + 1, 1, QImage::Format_RGB32);
    }

    QStringList Asked;
    bool Fails = false;
};
} // namespace

TEST(Bif, PicturesLieBetweenTheirOffsets) {
    QByteArray bytes = MakeBif();
    QBuffer file(&bytes);
    file.open(QIODevice::ReadOnly);
    const auto all = ReadThumbnails(file);
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(all[0].Buffer + all[1].Buffer + all[2].Buffer, "abc");
    EXPECT_EQ(all[1].Timestamp, 2s); // a separation of 0 means a second
    // Index 3 is the closing entry and no picture, so the result is empty instead of a failure.
    EXPECT_FALSE(ReadThumbnail(file, 3));
}

TEST(Bif, ADamagedFileFailsWithoutReadingBeyondIt) {
    // In turn: a file shorter than its signature, an index cut off after 6 of its 32 bytes, a last
    // picture that ends far beyond the file, and one that ends at 1, before its start at 98.
    for (QByteArray bytes : {QByteArray("BIF"), MakeBif().left(70), MakeBif(1, 0xFFFFFFFF), MakeBif(1, 1)}) {
        QBuffer file(&bytes);
        file.open(QIODevice::ReadOnly);
        EXPECT_THROW(ReadThumbnail(file, 2), ThumbnailFailure);
    }
}

TEST(Bif, NoIntervalAndNoHugePictureIsBelieved) {
    QTemporaryFile file;
    file.open();
    const auto part = New<BifPresentation>();
    part->StorageFile = file.fileName();
    // An interval of 0 cannot be divided by, so no position has a picture.
    EXPECT_FALSE(BifThumbnailSource({part}, 0).TryGetThumbnailIdentifier(5s));

    for (const int width : {320, 5000}) {
        QBuffer picture;
        QImage source(width, 8, QImage::Format_RGB32);
        source.fill(Qt::gray);
        source.save(&picture, "jpeg");
        // Without the "c" the file is 98 bytes long, which is where picture 2 starts. Its end is
        // therefore 98 plus the size of the JPEG that takes the place of that byte.
        const QByteArray others = MakeBif().chopped(1);
        file.seek(0);
        file.write(MakeBif(0, quint32(others.size() + picture.size())).chopped(1) + picture.data());
        // The source opens the file by its name and would miss bytes still held in this object's
        // buffer.
        file.flush();
        const auto thumbnails = New<BifThumbnailSource>(List<Ref<BifPresentation>>{part}, 1000);
        EXPECT_EQ(RunToEnd(thumbnails->GetThumbnailImageAsync({0, 2}, {})).isNull(), width == 5000);
    }
}

TEST(Bif, APositionHasThePictureOfItsPart) {
    List<Ref<BifPresentation>> parts;
    // The later part is added first, so the answer cannot rely on the order of the list. For 610
    // seconds it is (610 - 600) / 10, picture 1 of that part.
    for (const qint64 offset : {600'000, 5'000}) {
        parts.Add(New<BifPresentation>())->OffsetMilliseconds = offset;
    }
    const BifThumbnailSource source(parts, 10'000);
    const std::pair<TimeSpan, std::optional<BifThumbnailIdentifier>> cases[] = {
        {4999ms, {}}, {5s, {{5'000, 0}}}, {14999ms, {{5'000, 0}}}, {15s, {{5'000, 1}}}, {610s, {{600'000, 1}}}
    };
    for (const auto& [position, expected] : cases)
        EXPECT_EQ(source.TryGetThumbnailIdentifier(position), expected) << ToSeconds(position);
}

TEST(ThumbnailAddIn, ShowsEachPictureOnceWhileTheViewerScrubs) {
    const Testing::PlayerFixture fixture(true);
    const auto addIn = New<ThumbnailAddIn>();
    const auto source = New<CountingSource>();
    int failures = 0;
    addIn->ThumbnailFailed.Connect(addIn.Get(), [&] { ++failures; });
    addIn->Initialize(*fixture.Controller);
    addIn->SetSource(source, {320, 180});
    Testing::ScriptedTimeline& line = fixture.Controls->Line();
    const auto moveTo = [&](TimeSpan time) {
        line.Current = time;
        line.CurrentTimeChanged.Raise();
    };
    moveTo(5s); // it plays
    EXPECT_EQ(source->Asked, QStringList());
    line.SimulatesScrub = true;
    // 7 and 33 seconds fall on the picture already shown and ask for nothing. Going back to 8 asks
    // for picture 0 again, as only the latest one is remembered.
    for (const TimeSpan time : {5s, 7s, 31s, 33s, 8s})
        moveTo(time);
    EXPECT_EQ(source->Asked, QStringList({"0", "3", "0"}));
    EXPECT_EQ(line.Thumbnail.width(), 1);
    line.EndManualScrub(false);
    EXPECT_TRUE(line.Thumbnail.isNull());

    line.SimulatesScrub = true;
    source->Fails = true;
    // Picture 0 was the last one asked for, but ending the scrub forgot it, so it is requested
    // again and can fail.
    moveTo(8s);
    EXPECT_EQ(failures, 1);
    addIn->Uninitialize();
}
