/*
 * Hands batches to the service and mirrors undelivered events in the cache. The storage follows
 * its buffer's Changed event: additions are written after a rest, deliveries at once, with the
 * sender waiting for the write. Each write replaces the whole list, so what an earlier run left is
 * read into the buffer first. Within the process, one buffer at a time owns a file, which a map
 * shared by all storages records.
 */
#include "EventBuffers.h"

#include "ValidationResult.h"

namespace Kest::Sdk {

// ---- Uploads

StreamSampleEventBuffer::StreamSampleEventBuffer(
    Ref<ITelemetryClient> client,
    Ref<TelemetryBufferConfiguration> configuration,
    const Ref<TelemetryEventFilter>& fastTrack
)
    : ConcurrentDispatchManager(std::move(configuration), fastTrack),
      client_(std::move(client)) {}

Task<TelemetryResponse> StreamSampleEventBuffer::ProcessBatchAsync(
    TelemetryBatch batch, CancellationToken cancellation
) {
    return client_->PostEventsAsync(std::move(batch), std::move(cancellation));
}

MervoEventBuffer::MervoEventBuffer(
    Ref<ITelemetryClient> client,
    Ref<TelemetryBufferConfiguration> configuration,
    const Ref<TelemetryEventFilter>& fastTrack,
    Ref<Logger> logger
)
    : ConcurrentDispatchManager(std::move(configuration), fastTrack),
      client_(std::move(client)),
      logger_(std::move(logger)) {}

Task<TelemetryResponse> MervoEventBuffer::ProcessBatchAsync(
    TelemetryBatch batch, CancellationToken cancellation
) {
    if (!EnableValidation)
        co_return co_await client_->PostMervoEventsAsync(std::move(batch), std::move(cancellation));
    const auto validated = co_await Settle(ValidateAsync(std::move(batch), std::move(cancellation)));
    if (validated.Failure) {
        Json data = Json::Object();
        data.Add("Error", validated.Failure.Text());
        logger_->Log(this, NameOf(ValidationResultType::ErrorSubmitingPayload), std::move(data), true);
    }
    // Returned after a failed check as well, so that the events are not queued again: in this mode
    // each batch is submitted once.
    co_return TelemetryResponse();
}

Task<> MervoEventBuffer::ValidateAsync(TelemetryBatch batch, CancellationToken cancellation) {
    const auto response =
        co_await client_->ValidateMervoEventsAsync(std::move(batch), std::move(cancellation));
    for (const Json& result : response.Results) {
        // A null result cannot be converted to a record and is logged as Other.
        const auto type = result.IsNull() ? ValidationResultType::Other
                                          : FromJson<ValidationResult>(result)->ValidationResultType;
        Json data = Json::Object();
        data.Add("result", result);
        logger_->Log(this, NameOf(type), std::move(data), true);
    }
}

// ---- Storage

// The pause between two writes of a growing queue. A long queue takes longer to write, and rests longer.
static constexpr TimeSpan ShortestRest = 250ms;
// A write of 10 ms would give 200 ms, so the shortest rest of 250 ms applies; one of 100 ms is
// followed by 2 s.
static constexpr int RestPerWork = 20;

// Only the address of payload is kept, so it must outlive the storage.
TelemetryBufferStorage::TelemetryBufferStorage(
    Ref<ICache> cache, QString key, Ref<ConcurrentDispatchManager> buffer, const RecordType& payload
)
    : cache_(std::move(cache)),
      key_(std::move(key)),
      buffer_(std::move(buffer)),
      payload_(&payload),
      rest_(ShortestRest) {
    buffer_->Changed.Connect(this, [this](BufferChanged& change) { Follow(change); });
}

// The buffer whose events are in the file. After a restart within the process, that may be one of the session
// before, which still sends some of them.
Weak<ConcurrentDispatchManager>& TelemetryBufferStorage::Keeper() const {
    // Weak, so that the map does not keep a finished session's buffer alive. References into a
    // std::map stay valid when other keys are added.
    static std::map<QString, Weak<ConcurrentDispatchManager>> keepers;
    return keepers[cache_->PathOf(key_)];
}

void TelemetryBufferStorage::Follow(BufferChanged& change) {
    isChanged_ = true;
    // Deferring makes SendAsync wait until the file no longer has the batch. Additions share one
    // timer: five events within a rest cause one write.
    if (change.IsDelivery) // at once: after a crash, what has arrived would go out again
        change.Defer(FlushBufferAsync());
    else if (!std::exchange(isDue_, true))
        next_ = Timer(rest_, [this] { Detach(FlushBufferAsync(), "Unable to keep telemetry"); });
}

Task<> TelemetryBufferStorage::RestoreBufferAsync() {
    const auto held = co_await writing_.Enter();
    const auto before = Keeper().Lock();
    // Tested under the lock, since another caller may have restored meanwhile. While the earlier
    // buffer still sends, its events would be queued here a second time; isRestored_ stays false
    // and a later flush tries again.
    if (isRestored_ || (before && before != buffer_ && before->IsSending()))
        co_return;
    // From here on, a storage of the earlier buffer no longer writes, as FlushBufferAsync compares
    // the keeper.
    Keeper() = buffer_;
    const auto read = co_await Settle(ReadAsync());
    if (read.Failure && !isBroken_)
        Alert("Unable to read the telemetry of the last run", read.Failure);
    isBroken_ = bool(read.Failure);
    // Broken JSON will not get better, so it is deleted and counts as restored. After another
    // failure nothing is written until a read succeeds, which protects the events still on disk.
    isRestored_ = !read.Failure || read.Failed<JsonFailure>(); // other trouble may pass
    if (read.Failed<JsonFailure>())
        co_await Settle(cache_->TryDeleteItemAsync(key_));
}

Task<> TelemetryBufferStorage::ReadAsync() {
    const Json stored = co_await cache_->TryGetItemAsync(key_);
    // The worker builds the records from copies. Enqueue puts them behind what was logged since
    // the start, and marks the storage as changed.
    buffer_->Enqueue(co_await OnWorker([stored, payload = payload_] {
        TelemetryBatch events;
        for (const Json& event : stored.Members())
            events.push_back(MakeRecord(*payload, event).As<ITelemetryPayload>());
        return events;
    }));
}

Task<> TelemetryBufferStorage::FlushBufferAsync() {
    // Cleared before the first wait, so that an event added during the write starts a new timer.
    isDue_ = false;
    if (!isRestored_)
        co_await RestoreBufferAsync(); // or it would be overwritten
    const auto held = co_await writing_.Enter();
    // The change mark is cleared before Undelivered() is taken: what comes during the write sets
    // it again, and a second flush that waited for the lock finds nothing to do.
    if (!isRestored_ || Keeper().Lock() != buffer_ || !std::exchange(isChanged_, false))
        co_return;
    const TimeSpan started = Clock::Elapsed();
    const auto written = co_await Settle(WriteAsync(buffer_->Undelivered()));
    rest_ = std::max(ShortestRest, RestPerWork * (Clock::Elapsed() - started));
    if (written.Failure && !isBroken_)
        Alert("Unable to keep telemetry", written.Failure);
    isBroken_ = bool(written.Failure);
    // A failed write leaves the mark set, so the next flush tries again even if nothing was added.
    isChanged_ |= isBroken_;
}

Task<> TelemetryBufferStorage::WriteAsync(TelemetryBatch events) {
    // An empty buffer removes the file instead of storing an empty list.
    if (events.empty())
        return cache_->TryDeleteItemAsync(key_);
    return cache_->SetLargeItemAsync(key_, [events = std::move(events)] { return WriteJson(events); });
}

} // namespace Kest::Sdk
