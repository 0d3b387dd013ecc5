#pragma once
// The buffers for the kinds of telemetry, and what keeps their events on disk until they have arrived.

#include "ConcurrentDispatchManager.h"
#include "Kest/Sdk/Storage/Cache.h"

namespace Kest::Sdk {

class StreamSampleEventBuffer : public ConcurrentDispatchManager {
public:
    StreamSampleEventBuffer(
        Ref<ITelemetryClient> client,
        Ref<TelemetryBufferConfiguration> configuration,
        const Ref<TelemetryEventFilter>& fastTrack
    );

private:
    Task<TelemetryResponse> ProcessBatchAsync(TelemetryBatch batch, CancellationToken cancellation) override;

    Ref<ITelemetryClient> client_;
};

class MervoEventBuffer : public ConcurrentDispatchManager {
public:
    MervoEventBuffer(
        Ref<ITelemetryClient> client,
        Ref<TelemetryBufferConfiguration> configuration,
        const Ref<TelemetryEventFilter>& fastTrack,
        Ref<Logger> logger
    );

    // For developers: the service only checks the events, and the log says what it thinks of each.
    bool EnableValidation = false;

private:
    Task<TelemetryResponse> ProcessBatchAsync(TelemetryBatch batch, CancellationToken cancellation) override;
    Task<> ValidateAsync(TelemetryBatch batch, CancellationToken cancellation);

    Ref<ITelemetryClient> client_;
    Ref<Logger> logger_;
};

// Keeps the undelivered events of one buffer in the cache, as a list under its key. After a crash, the events
// are there that were logged up to a moment before it. Those of a batch whose answer was still on its way go
// out again with the same identifiers.
class TelemetryBufferStorage : public Object {
public:
    TelemetryBufferStorage(
        Ref<ICache> cache, QString key, Ref<ConcurrentDispatchManager> buffer, const RecordType& payload
    );

    Task<> RestoreBufferAsync(); // what an earlier run has left; again only after a failure
    Task<> FlushBufferAsync();   // what has changed since the last time

private:
    Weak<ConcurrentDispatchManager>& Keeper() const;
    void Follow(BufferChanged& change);
    Task<> ReadAsync();
    Task<> WriteAsync(TelemetryBatch events);

    Ref<ICache> cache_;
    QString key_;
    Ref<ConcurrentDispatchManager> buffer_;
    const RecordType* payload_;
    AsyncLock writing_;
    bool isRestored_ = false;
    bool isChanged_ = false;
    bool isDue_ = false;
    bool isBroken_ = false; // the last attempt has failed, and that was reported
    TimeSpan rest_;
    Timer next_;
};

} // namespace Kest::Sdk
