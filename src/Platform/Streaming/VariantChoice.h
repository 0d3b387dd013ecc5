#pragma once
// Which variant the next segment comes from, and from where.

#include "Playlist.h"

namespace Streaming {

struct BitrateLimits {              // bits per second
    std::optional<quint32> Initial; // until the line has been measured
    std::optional<quint32> Minimum;
    std::optional<quint32> Maximum;
};

// The best variant that a line of this speed carries with some reserve, else the lowest one allowed. Of
// equals, the first.
const Variant& ChooseVariant(
    const QList<Variant>& byBandwidth, const BitrateLimits& limits, std::optional<double> bitsPerSecond
);

// The speed of the line. A slow download counts at once, a fast one by a third: it may have been luck.
class Throughput {
public:
    void Add(qint64 bytes, TimeSpan duration);
    std::optional<double> BitsPerSecond() const { return bitsPerSecond_; }

private:
    std::optional<double> bitsPerSecond_;
};

// Remembers for a while where nothing was to be had: at which address, and on which server.
class Outages {
public:
    void Add(const QUrl& rendition, TimeSpan memory = 60s);

    // Those of the candidates that have the fewest outages.
    template <class T>
    QList<T> Avoid(const QList<T>& candidates) const {
        QList<T> best;
        int fewest = 3;
        for (const T& candidate : candidates) {
            const int outages = CountOf(candidate.Url);
            if (outages < std::exchange(fewest, std::min(fewest, outages)))
                best.clear();
            if (outages == fewest)
                best += candidate;
        }
        return best;
    }

private:
    int CountOf(const QUrl& rendition) const;

    QHash<QString, TimeSpan> until_; // by address and by server
};

} // namespace Streaming
