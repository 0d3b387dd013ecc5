#pragma once
// Keys of encrypted streams and licences of protected ones.

#include "Kest/Sdk/Net/ServiceCaller.h"
#include "MediaItem.h"
#include "Platform/Streaming/MediaProtection.h"

namespace Kest::Sdk::Media {

// ---- Requests to the service

class IDrmManager {
public:
    virtual ~IDrmManager() = default;

    // Their failures are those of the service layer. Telemetry hears of them when there is a context.
    virtual Task<QByteArray> GetPlayReadyLicenseAsync(
        QByteArray challenge,
        Dict<QString> headers,
        QString endpointKey, // names another licence server than the usual one
        Ref<PlaybackContext> context,
        QString drmKeyId,
        CancellationToken cancellation
    ) = 0;
    virtual Task<QByteArray> GetTulmKeyAsync(
        QString keyLocation, Ref<PlaybackContext> context, CancellationToken cancellation
    ) = 0;
};

class DrmManager : public Object, public IDrmManager {
public:
    DrmManager(Ref<ServiceCaller> caller, Ref<DrmClientConfiguration> configuration, Ref<Logger> logger);

    Task<QByteArray> GetPlayReadyLicenseAsync(
        QByteArray challenge,
        Dict<QString> headers,
        QString endpointKey,
        Ref<PlaybackContext> context,
        QString drmKeyId,
        CancellationToken cancellation
    ) override;
    Task<QByteArray> GetTulmKeyAsync(
        QString keyLocation, Ref<PlaybackContext> context, CancellationToken cancellation
    ) override;

private:
    QString LicenseEndpoint(const QString& key) const; // null for the usual one

    template <class Event>
    Task<QByteArray> RequestAsync(
        const Operation* operation,
        const char* name,
        ServiceRequest request,
        Ref<PlaybackContext> context,
        Event event,
        CancellationToken cancellation
    );

    Ref<ServiceCaller> caller_;
    Ref<DrmClientConfiguration> configuration_;
    Ref<Logger> logger_;
};

// ---- What the player asks. Failures go to it and to the listeners of the provider.

struct MediaFailureEventArgs {
    Caught Exception;
};

class IDrmProvider {
public:
    virtual ~IDrmProvider() = default;

    Event<MediaFailureEventArgs> Failure;
};

class IEncryptionKeyProvider {
public:
    virtual ~IEncryptionKeyProvider() = default;
    virtual Task<QByteArray> GetKeyAsync(QString keyLocation, CancellationToken cancellation = {}) = 0;
};

// AES keys, from the address that the playlist names.
class TulmKeyProvider : public Object, public IDrmProvider, public IEncryptionKeyProvider {
public:
    TulmKeyProvider(Ref<IDrmManager> manager, Ref<PlaybackContext> context)
        : manager_(std::move(manager)),
          context_(std::move(context)) {}

    Task<QByteArray> GetKeyAsync(QString keyLocation, CancellationToken cancellation) override;

private:
    Ref<IDrmManager> manager_;
    Ref<PlaybackContext> context_;
};

using Streaming::ILicenseRequest;

class IMediaProtectionProvider {
public:
    virtual ~IMediaProtectionProvider() = default;
    virtual Ref<Streaming::MediaProtectionManager> CreateProtectionManager() = 0; // a new one for each source
};

class PlayReadyDrmProvider : public Object, public IDrmProvider, public IMediaProtectionProvider {
public:
    PlayReadyDrmProvider(
        Ref<IDrmManager> manager, QString endpointKey, Ref<PlaybackContext> context, QString customData = {}
    );

    Ref<Streaming::MediaProtectionManager> CreateProtectionManager() override;

    // For the protection system: completes the request, whatever happens.
    Task<> ServeAsync(Ref<ILicenseRequest> request);

    // For the renewal of a licence. Throws what the application knows.
    Task<> LicenseAcquisitionRequestAsync(
        Ref<ILicenseRequest> licenseRequest, QString challengeCustomData, CancellationToken cancellation = {}
    );

private:
    Ref<IDrmManager> manager_;
    QString endpointKey_;
    Ref<PlaybackContext> context_;
    QString customData_;
};

// The providers for the protection systems of a stream; AES keys need none.
std::vector<Ref<IDrmProvider>> CreateMachineDrmProviders(
    const std::vector<DrmType>& types,
    const Ref<IDrmManager>& manager,
    const QString& endpointKey,
    const Ref<PlaybackContext>& context
);

} // namespace Kest::Sdk::Media
