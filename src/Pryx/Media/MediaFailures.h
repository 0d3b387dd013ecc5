/*
 * Declares the exceptions for media that cannot be created, loaded or played, with the
 * enumerations that classify them. MediaFailedException is normally built through its Create
 * functions, which compose the message, while its constructor stores the text unchanged.
 */
#pragma once
// Why playback failed, as logs, telemetry and customer support read it.

#include "Platform/Streaming/MediaFailure.h"

namespace Pryx::Media {

// A new value also needs a prefix in PrefixOf, which throws for values it does not know.
ENUM(DrmErrorType, Hdcp, IncidentalHdcp, Decryption, ExpiredLicense, SecurityLevel, Other)
ENUM(MediaPlayerError, Unknown, Aborted, NetworkError, DecodingError, SourceNotSupportedError)

class IMediaFailedException {
public:
    virtual ~IMediaFailedException() = default;
    virtual QString GetErrorMessage() const = 0;
};

struct MediaFailedException : Failure, IMediaFailedException {
    explicit MediaFailedException(
        QString message, Caught inner = {}, std::optional<Media::DrmErrorType> drmErrorType = {}
    )
        : Failure(std::move(message), std::move(inner)),
          DrmErrorType(drmErrorType) {}

    static MediaFailedException Create(const Caught& failure);
    static MediaFailedException Create(const QString& message);
    // The started flag only selects the wording here; the given type is stored unchanged.
    static MediaFailedException Create(
        Media::DrmErrorType type,
        const QString& errorCode, // may be empty
        const QString& description,
        bool hasPlaybackStarted
    );
    // Of a failure that the player itself reports.
    static MediaFailedException Create(const Streaming::PlaybackFailed& args, bool hasPlaybackStarted);

    QString GetErrorMessage() const override { return Message; }

    MediaPlayerError Error = MediaPlayerError::Unknown;
    // Empty when the failure is not known to concern DRM. The member hides the enumeration of the
    // same name inside this class, hence the Media:: in front of the type.
    std::optional<Media::DrmErrorType> DrmErrorType;
};

FAILURE(MediaReadyTimeoutException, Failure, "Unable to load media within the configurable duration.")
FAILURE(BufferingTimeoutException, Failure, "Lost internet connectivity after buffering for too long.")

struct MediaSourceCreationFailureException : Failure {
    explicit MediaSourceCreationFailureException(QString message, Caught inner = {})
        : Failure(std::move(message), std::move(inner)) {}
    explicit MediaSourceCreationFailureException(const Caught& inner);
};

} // namespace Pryx::Media
