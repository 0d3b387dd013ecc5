#include "SampleCounts.h"

#include "MediaFailure.h"

#include <QtEndian>

namespace Streaming {

namespace {
// Wherever in the box they stand: FFmpeg takes them from places where they do not belong, too.
class Claims {
public:
    explicit Claims(QByteArrayView box) : box_(box) {}

    double Samples() const {
        double samples = 0;
        ForEach("trun", [&](qsizetype table) { samples += Number(table + 4); });
        ForEach("stsz", [&](qsizetype table) { samples += Number(table + 8); });
        ForEach("stz2", [&](qsizetype table) { samples += Number(table + 8); });
        return std::max(samples, LargestChunk() * Chunks());
    }

private:
    double Number(qsizetype place) const { // 0 when it has not arrived
        return place + 4 <= box_.size() ? qFromBigEndian<quint32>(box_.data() + place) : 0;
    }

    void ForEach(QByteArrayView name, const std::function<void(qsizetype)>& read) const {
        for (qsizetype found = box_.indexOf(name); found >= 0; found = box_.indexOf(name, found + 1))
            read(found + name.size());
    }

    double LargestChunk() const { // in samples
        constexpr qsizetype RunSize = 12;
        double largest = 0;
        // How far they have been read, by where runs begin: tables that overlap cost no more than one.
        std::array<qsizetype, RunSize> read{};
        ForEach("stsc", [&](qsizetype table) {
            const double runs = std::min(Number(table + 4), double(box_.size()) / RunSize);
            const qsizetype end = table + 8 + qsizetype(runs) * RunSize;
            qsizetype& run = read[table % RunSize];
            for (run = std::max(run, table + 8); run < end; run += RunSize)
                largest = std::max(largest, Number(run + 4));
        });
        return largest;
    }

    double Chunks() const {
        double most = 0;
        for (const char* name : {"stco", "co64"})
            ForEach(name, [&](qsizetype table) { most = std::max(most, Number(table + 4)); });
        return std::min(most, double(box_.size()) / 4);
    }

    QByteArrayView box_;
};
} // namespace

void RequireHonestSampleCounts(QByteArrayView arrived, qint64 fileSize) {
    constexpr qint64 HeadSize = 8;
    double samples = 0;
    while (arrived.size() >= HeadSize) {
        qint64 size = qFromBigEndian<quint32>(arrived.data());
        if (size == 1 && arrived.size() >= HeadSize + 8)
            size = qFromBigEndian<qint64>(arrived.data() + HeadSize);
        if (size < HeadSize || size > arrived.size()) // up to the end
            size = arrived.size();
        if (arrived.sliced(4, 4) != QByteArrayView("mdat"))
            samples += Claims(arrived.first(size)).Samples();
        arrived = arrived.sliced(size);
    }
    if (samples > double(fileSize))
        throw MediaNotSupported("The file claims more samples than it can hold.");
}

} // namespace Streaming
