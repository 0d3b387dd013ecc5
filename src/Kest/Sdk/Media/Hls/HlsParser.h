#pragma once
// HlsParser: reads a master playlist line by line, so that it can be written back as it was. It understands
// only what tells one variant or language from the other.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Media::Hls {

FAILURE(ParseMasterPlaylistFailedException, Failure, "Failed to parse master playlist.")

// A tag with the lines that belong to it, or a line on its own.
struct HlsContent : Object {
    QString Tag;            // null for a line on its own
    QString AdditionalInfo; // of a variant: its address. Null when there is none.

    QString AsHlsStream() const;
};

struct Variant : HlsContent {
    QString AudioGroupId;
    qint64 Bandwidth = 0;
    std::optional<qint64> AverageBandwidth;
    QString Codecs;
    QString Resolution;
    std::optional<double> FrameRate;
    QString CaptionsGroupId;
    QString SubtitlesGroupId;
};

struct Rendition : HlsContent {
    QString GroupId;
    QString Name;
    QString Language;
    QString Uri;
    bool Default = false;
    bool AutoSelect = false;
};

struct AudioRendition : Rendition {
    QString Channels; // "6", "16/JOC"

    std::optional<int> NumericChannels() const;
    bool IsAtmos() const { return Channels.contains("JOC", Qt::CaseInsensitive); }
};

struct SubtitleRendition : Rendition {
    bool Forced = false;
    QString Characteristics;
};

struct CaptionsRendition : Rendition {
    QString InstreamId;
};

struct MasterPlaylist : Object {
    List<Ref<HlsContent>> Items; // every line is in one of them

    QString AsHlsStream() const;
};

// Throws ParseMasterPlaylistFailedException when a tag contradicts itself.
Ref<MasterPlaylist> ParseMasterPlaylist(const QString& text);

} // namespace Kest::Sdk::Media::Hls
