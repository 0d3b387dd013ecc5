#pragma once
// The machine's protection system. It runs the licence exchange that protected media needs, but it has no
// decryptor: after the exchange such media fails with MediaDecryptorMissing.

#include "PlayReadyContentHeader.h"

namespace Streaming {

// One licence that a protected stream needs. The protection system makes it and takes the answer.
class ILicenseRequest {
public:
    struct Challenge {
        QByteArray Body;
        Dict<QString> Headers;
        QString KeyId; // null when the stream names none
    };

    virtual ~ILicenseRequest() = default;
    virtual Challenge MakeChallenge(const QByteArray& customData) = 0; // in Base64; null for none
    virtual void Accept(const QByteArray& license) = 0;                // throws when it is not accepted
    virtual void Complete(bool succeeded) = 0;
};

struct ServiceRequestedEventArgs {
    Ref<ILicenseRequest> Request; // a handler completes it, whatever happens
};

// Gets the licences of one playback through the handlers of its event, and keeps them.
class MediaProtectionManager : public Object {
public:
    Event<ServiceRequestedEventArgs> ServiceRequested;
    Dict<Value> Properties; // what the application wishes of the protection system

    // Throws MediaLicenseFailure.
    Task<> AcquireLicenseAsync(Ref<PlayReadyContentHeader> header, CancellationToken cancellation = {});

private:
    friend class PlayReadyLicenseSession;
    class Request;

    bool HasLicense(const PlayReadyContentHeader& header) const;

    QSet<QString> licensedKeys_;
};

// For licences that are fetched ahead of need, as when keys rotate. They count for the manager's playback.
class PlayReadyLicenseSession : public Object {
public:
    explicit PlayReadyLicenseSession(Ref<MediaProtectionManager> manager) : manager_(std::move(manager)) {}

    bool HasUsableLicense(const Ref<PlayReadyContentHeader>& header) const;
    Ref<ILicenseRequest> CreateLicenseRequest(const Ref<PlayReadyContentHeader>& header) const;

private:
    Ref<MediaProtectionManager> manager_;
};

} // namespace Streaming
