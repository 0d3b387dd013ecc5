#pragma once
// Reads playlists line by line. Lines that it does not understand stay as they are.

#include "HlsPlaylist.h"

namespace Pryx::Media::Hls {

FAILURE(ParseHlsPlaylistFailedException, Failure, "Failed to parse master playlist.")

ENUM(DownloadMasterPlaylistFailedReason, NoContent, HttpFailure, NetworkConnection, NetworkTimeout)

struct DownloadMasterPlaylistFailedException : Failure {
    explicit DownloadMasterPlaylistFailedException(
        DownloadMasterPlaylistFailedReason reason,
        Caught inner = {},
        QString message = "Failed to download the playlist."
    )
        : Failure(std::move(message), std::move(inner)),
          Reason(reason) {}

    DownloadMasterPlaylistFailedReason Reason;
};

struct HlsParser {
    // Both throw ParseHlsPlaylistFailedException, and ArgumentFailure for a text without content.
    static Ref<HlsPlaylist> ParseHlsPlaylist(const QString& hls);
    static List<Ref<IKey>> ParseKeys(const QString& hls); // of any playlist, the announced ones included
};

} // namespace Pryx::Media::Hls
