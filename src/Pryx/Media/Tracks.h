#pragma once
// The tracks of what is being played, as the viewer chooses among them.

#include "Platform/Streaming/Playlist.h"

namespace Pryx::Media {

// What sound, subtitles and the renditions of a playlist have in common.
struct Rendition : Object {
    QString Name;
    QString Label; // as the viewer reads it
    QString Language;
    int Index = -1; // among the source's tracks of its kind
};

struct AudioTrack : Rendition {
    AudioTrack(const Streaming::Rendition& track, int index);
};

struct TimedTextTrack : Rendition {
    explicit TimedTextTrack(int index) { Index = index; }
    TimedTextTrack(const Streaming::Rendition& track, int index);

    // The choice to show no timed text, in every list and selection.
    static const Ref<TimedTextTrack>& Off();

    Streaming::TimedMetadataKind Kind = Streaming::TimedMetadataKind::Subtitle;
};

// The first candidate in the earliest of the languages that any candidate has; absent when none has.
template <class T>
Ref<T> FirstInLanguage(const List<Ref<T>>& candidates, const List<QString>& languages) {
    for (const QString& language : languages)
        for (const Ref<T>& candidate : candidates)
            if (candidate->Language.compare(language, Qt::CaseInsensitive) == 0)
                return candidate;
    return {};
}

} // namespace Pryx::Media
