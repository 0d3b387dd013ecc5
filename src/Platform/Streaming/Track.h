#pragma once
// Track: the picture or the sound as the player sees it, one growing list of segments on one time line,
// whatever rendition (variant or language) each comes from. Position 0 is the start of the first segment ever
// listed.

#include "Playlist.h"

namespace Streaming {

struct Slot {
    qint64 Sequence = 0;
    TimeSpan Start{};
    TimeSpan Duration{};
    std::optional<DateTime> ProgramDateTime;
    quint32 Bandwidth = 0; // of the variant that the player got

    TimeSpan End() const { return Start + Duration; }
};

class Track : public Object {
public:
    explicit Track(char letter) : letter_(letter) {}

    // Takes over what is new in a rendition's playlist. `firstStart` counts for the very first segment.
    void Update(const QUrl& rendition, const MediaPlaylist& fresh, TimeSpan firstStart = {});
    bool HasAll(const QUrl& rendition) const { return playlists_.value(rendition).HasEnded; }
    std::optional<Segment> Find(const QUrl& rendition, qint64 sequence) const;

    bool IsEmpty() const { return slots_.isEmpty(); }
    const QList<Slot>& Slots() const { return slots_; }
    Slot* FindSlot(qint64 sequence);
    const Slot* SlotAt(TimeSpan position) const; // null only when the track is empty
    TimeSpan TargetDuration() const { return playlists_.value(Rendition).TargetDuration; }

    // For the player. It begins with the segment at `from`, so that nothing else is loaded first.
    QByteArray WritePlaylist(TimeSpan from, bool isLive) const;
    bool IsFirst(qint64 sequence, TimeSpan from) const;

    QUrl Rendition;                       // in use
    std::optional<TimeSpan> WaitingSince; // the player, for a segment, on the clock

    // The player asks for the first segment twice.
    QString LastAnswerName;
    QByteArray LastAnswer;

private:
    char letter_;
    QHash<QUrl, MediaPlaylist> playlists_; // with the segments that have left the service's window
    QList<Slot> slots_;
};

} // namespace Streaming
