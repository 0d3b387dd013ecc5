#pragma once
// Track: the picture or the sound as the player sees it, one list of segments on one time line, whatever
// rendition (variant or server) each comes from. Places are those that the playlists' durations add up to,
// until the segments' own timestamps say otherwise.

#include "Playlist.h"

namespace Streaming {

struct Slot {
    qint64 Sequence = 0;
    TimeSpan Start{};
    TimeSpan Duration{};
    std::optional<DateTime> ProgramDateTime;
    qint64 Discontinuity = 0;
    qint64 Number = 0; // in the player's playlist, which has no holes
    bool IsGap = false;
    bool IsMeasured = false; // its start is known from timestamps
    quint32 Bandwidth = 0;   // of the variant that the player got

    TimeSpan End() const { return Start + Duration; }
};

// Where the player's playlists begin.
struct Beginning {
    TimeSpan From{};   // the position that is wanted
    TimeSpan Origin{}; // the start of the picture's segment there; the same for all tracks
};

class Track {
public:
    explicit Track(char letter) : letter_(letter) {}

    // Takes over a rendition's playlist, and forgets what has long left a live window. `firstStart` counts
    // for the very first segment.
    void Update(const QUrl& rendition, MediaPlaylist fresh, TimeSpan firstStart = {});
    // A live encoder that starts again counts from 0. Here its segments follow those before.
    void CountOn(MediaPlaylist& playlist) const;
    bool HasAll(const QUrl& rendition) const { return playlists_.value(rendition).HasEnded; }
    std::optional<Segment> Find(const QUrl& rendition, qint64 sequence) const;
    bool IsLive() const { return isLive_; }
    TimeSpan TargetDuration() const { return targetDuration_; }
    TimeSpan WindowStart() const; // of the oldest segment that the service still lists

    bool IsEmpty() const { return slots_.isEmpty(); }
    const QList<Slot>& Slots() const { return slots_; }
    const Slot* FindSlot(qint64 sequence) const;
    const Slot* SlotAt(TimeSpan position) const;    // null only when the track is empty
    const Slot* FirstFrom(TimeSpan position) const; // that can be played; null when none is left
    const Slot* FirstOfPeriod(qint64 discontinuity) const;
    std::optional<TimeSpan> PositionAt(DateTime programDateTime) const;
    void SetBandwidth(qint64 sequence, quint32 bandwidth);

    // Durations in playlists may be rounded to whole seconds, and the error adds up.
    TimeSpan LeewayOf(qint64 sequence) const; // how far from its place a segment may really be
    // From where on the slots have moved, if they have.
    std::optional<TimeSpan> Measure(qint64 sequence, TimeSpan start, TimeSpan end);
    void ForgetMeasures();
    bool HasMoved() const { return hasMoved_; } // then playlists written earlier are wrong

    // For the player. It begins with the wanted segment, so that nothing else is loaded first.
    QByteArray WritePlaylist(Beginning beginning) const;

private:
    qsizetype IndexOf(qint64 sequence) const; // -1 when there is none
    void Append(const Segment& segment, TimeSpan firstStart);
    void ForgetOldSegments();
    bool Pin(qsizetype index, TimeSpan start);
    void Stretch(qsizetype first, qsizetype end, TimeSpan from, TimeSpan to);

    char letter_;
    QHash<QUrl, MediaPlaylist> playlists_; // with the segments that have just left the service's window
    QList<Slot> slots_;
    qint64 firstListed_ = 0;
    qint64 restart_ = 0; // what is added to the numbers of an encoder that has started again
    qint64 periodsBefore_ = 0;
    TimeSpan targetDuration_{};
    bool isLive_ = false;
    bool hasMoved_ = false;
};

} // namespace Streaming
