/*
 * Turns a playback failure into one line of text plus two classifications, a general kind and an
 * optional DRM type. For a failure that the player reports, KindOf picks the kind from the
 * failure's type, ExtendedCode digs the most telling code out of the chain of inner failures, and
 * FindDrmError looks that code up in a fixed table. The Create overload then joins the pieces and
 * stores both results on the exception. The functions share no mutable state; whether playback had
 * started is passed in, because it changes both the wording and one classification.
 */
#include "MediaFailures.h"

#include <algorithm>

namespace Pryx::Media {

namespace {
struct DrmError {
    quint32 Code;
    DrmErrorType Type;
    const char* Description;
};

constexpr quint32 PolicyUnsupported = 0xC00D7159;

// Searched from top to bottom by code, so a code belongs here once and the order of rows is free.
// Codes outside the range that FindDrmError tests, such as 0x8004110E or 0xC0262500, count as DRM
// errors only through their row.
constexpr DrmError DrmErrors[] = {
    {0x8004110E, DrmErrorType::Decryption, "A key is not valid."},
    {0x8004B814, DrmErrorType::Decryption, "No key was found in the key history for decrypting this request."
    },
    {0x8004B835,
     DrmErrorType::ExpiredLicense,
     "The license for this file has expired and is no longer valid. Contact your content provider for "
     "further assistance."},
    {0x8004B867,
     DrmErrorType::Decryption,
     "The application attempted to create a decryptor for a root license. This is not a supported scenario "
     "because root licenses do not encrypt content."},
    {0x8004B896,
     DrmErrorType::Decryption,
     "Failure occurred when attempting to find a correct PlayReady decryptor object - no decryptor was "
     "found."},
    {0x8004B8A1, DrmErrorType::ExpiredLicense, "The PlayReady ephemeral certificate is expired."},
    {0x8004B8D3,
     DrmErrorType::Decryption,
     "The encryption algorithm specified on the license does not match the content."},
    {0x8004C009,
     DrmErrorType::ExpiredLicense,
     "The license has expired either by depleting a play count or via an end time."},
    {0x8004C016,
     DrmErrorType::Decryption,
     "The encryption algorithm required for this operation is not supported."},
    {0x8004C054, DrmErrorType::Decryption, "A cryptographic operation failed."},
    {0x8004C084,
     DrmErrorType::ExpiredLicense,
     "The license has expired during decryption due to the RealTimeExpiration Restriction."},
    {0x8004CD22,
     DrmErrorType::Hdcp,
     "HDCP was unable to be engaged and the content's effective resolution could not be reduced because "
     "hardware DRM does not support reducing the content's resolution."},
    {PolicyUnsupported,
     DrmErrorType::Hdcp,
     "The policies that the Input Trust Authority requires to be enforced are unsupported by the outputs."},
    {0xC0262500, DrmErrorType::Hdcp, "The graphics driver does not support Output Protection."},
    {0xC0262513,
     DrmErrorType::Hdcp,
     "The license's Output Protection Policy requires the monitor to engage HDCP, but HDCP was unable to be "
     "engaged."},
};

std::optional<DrmError> FindDrmError(quint32 code, bool hasPlaybackStarted) {
    const auto found = std::ranges::find(DrmErrors, code, &DrmError::Code);
    if (found != std::end(DrmErrors)) {
        // A copy, because the table is constant and the type may have to change for this one
        // failure.
        DrmError error = *found;
        // The same code is classed by when it comes: before playback has started it stays Hdcp
        // ("DRM OPL"), afterwards it becomes IncidentalHdcp ("Incidental DRM OPL"). The other Hdcp
        // rows keep their type.
        if (code == PolicyUnsupported && hasPlaybackStarted)
            error.Type = DrmErrorType::IncidentalHdcp;
        return error;
    }
    // Both ends belong to the range. 0x8004C0FF has no row but lies inside, so it becomes Other;
    // 0x80004005 lies below and yields no DRM error at all.
    const bool isPlayReadyError = code >= 0x80048000 && code <= 0x8004FFFF;
    if (isPlayReadyError)
        return DrmError{code, DrmErrorType::Other, "An unknown DRM error occurred."};
    return {};
}

QString PrefixOf(DrmErrorType type) {
    switch (type) {
    case DrmErrorType::Hdcp: return "DRM OPL";
    case DrmErrorType::IncidentalHdcp: return "Incidental DRM OPL";
    case DrmErrorType::Decryption: return "DRM CRY";
    case DrmErrorType::ExpiredLicense: return "DRM EXP";
    case DrmErrorType::SecurityLevel: return "DRM SEC";
    case DrmErrorType::Other: return "DRM OTH";
    }
    // Reached only by a value outside the enumeration. With no default case, compilers can warn
    // when a new type is left without a prefix.
    throw ArgumentFailure("drmErrorType", "Invalid DrmErrorType.");
}

QString CreateDrmErrorMessage(
    DrmErrorType type, const QString& errorCode, const QString& description, bool hasPlaybackStarted
) {
    const QString start = (hasPlaybackStarted ? "VPF - " : "VSF - ") + PrefixOf(type) + ": ";
    // An empty code drops its separator too: ExpiredLicense before the start gives "VSF - DRM EXP:
    // text", and with the code "7" it gives "VSF - DRM EXP: 7: text".
    return errorCode.isEmpty() ? start + description : start + errorCode + ": " + description;
}

// The first type that matches decides, and a failure of none of these types is Unknown.
MediaPlayerError KindOf(const Caught& failure) {
    if (failure.As<Streaming::MediaNetworkFailure>())
        return MediaPlayerError::NetworkError;
    if (failure.As<Streaming::MediaDecodingFailure>())
        return MediaPlayerError::DecodingError;
    if (failure.As<Streaming::MediaNotSupported>())
        return MediaPlayerError::SourceNotSupportedError;
    return failure.As<Cancelled>() ? MediaPlayerError::Aborted : MediaPlayerError::Unknown;
}

QString TextOf(MediaPlayerError error) {
    switch (error) {
    case MediaPlayerError::Aborted: return "The last operation was aborted.";
    case MediaPlayerError::NetworkError: return "A network error occurred.";
    case MediaPlayerError::DecodingError: return "A media decoding error occurred.";
    case MediaPlayerError::SourceNotSupportedError: return "The media type is not supported.";
    case MediaPlayerError::Unknown: break;
    }
    return "The error is unknown.";
}

// The code that says more than the failure's kind: the outermost one that is not the general one.
std::optional<quint32> ExtendedCode(const Caught& failure) {
    const Failure* known = failure ? failure.operator->() : nullptr;
    if (!known)
        return {};
    // Recursion goes inwards while the code is the general one. A general failure around one with
    // 0x8004C009 yields 0x8004C009. It ends with no code at an empty inner failure or at one that
    // is not a Failure.
    return known->Code != Failure::GeneralCode ? std::optional(known->Code) : ExtendedCode(known->Inner);
}
} // namespace

MediaFailedException MediaFailedException::Create(const Caught& failure) {
    const Failure* known = failure.operator->();
    return MediaFailedException("Details: " + (known ? known->Message : failure.Text()), failure);
}

MediaFailedException MediaFailedException::Create(const QString& message) {
    return MediaFailedException("Details: " + message);
}

MediaFailedException MediaFailedException::Create(
    Media::DrmErrorType type, const QString& errorCode, const QString& description, bool hasPlaybackStarted
) {
    const QString message = CreateDrmErrorMessage(type, errorCode, description, hasPlaybackStarted);
    // There is no inner failure to keep here. The type is stored beside the text so that callers
    // need not parse the prefix.
    return MediaFailedException("Details: " + message, {}, type);
}

MediaFailedException MediaFailedException::Create(
    const Streaming::PlaybackFailed& args, bool hasPlaybackStarted
) {
    const MediaPlayerError error = KindOf(args.Failure);
    QString message = "Details: ";
    std::optional<DrmError> drmError;
    if (const auto code = ExtendedCode(args.Failure)) {
        // Only the digits are put in upper case, so the "0x" stays as it is.
        message += "(Exception from HRESULT: 0x" + QString::number(*code, 16).toUpper() + ") ";
        drmError = FindDrmError(*code, hasPlaybackStarted);
    }
    message += TextOf(error);
    // The code is left empty because the message already carries it. An unclassified failure with
    // 0x8004C009 before the start reads "Details: (Exception from HRESULT: 0x8004C009) The error
    // is unknown. VSF - DRM EXP: " and then the description.
    if (drmError)
        message += ' ' + CreateDrmErrorMessage(drmError->Type, {}, drmError->Description, hasPlaybackStarted);
    MediaFailedException created(message, args.Failure);
    // The other Create overloads leave Error at Unknown; only this one derives it.
    created.Error = error;
    if (drmError)
        created.DrmErrorType = drmError->Type;
    return created;
}

// Takes over the inner message as it is, without the "Details: " that MediaFailedException::Create
// puts in front.
MediaSourceCreationFailureException::MediaSourceCreationFailureException(const Caught& inner)
    : Failure(inner.operator->() ? inner->Message : inner.Text(), inner) {}

} // namespace Pryx::Media
