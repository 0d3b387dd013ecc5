#pragma once
// ConcurrentDispatchManager: a queue of events that empties itself in batches. Each batch has its wait, which
// the service may change; a batch that could not be delivered goes back to the end of the queue. Some events
// don't wait: the configuration names them.

#include "Kest/Sdk/Configuration/SectionConfigurations.h"
#include "TelemetryClient.h"

#include <deque>
#include <list>
#include <QSet>

namespace Kest::Sdk {

struct BufferChanged : Deferrable { // the next batch goes out when what was deferred has ended
    bool IsDelivery = false;        // else something was added
};

class ConcurrentDispatchManager : public Object {
public:
    // Without a configuration it is disabled.
    ConcurrentDispatchManager(
        Ref<TelemetryBufferConfiguration> configuration, const Ref<TelemetryEventFilter>& fastTrack
    );

    bool IsEnabled() const { return configuration_->IsEnabled; } // a disabled one drops its events

    void Enqueue(const Ref<ITelemetryPayload>& payload);            // a full queue drops its oldest event
    void Enqueue(const TelemetryBatch& payloads);                   // those that don't wait go out together
    Task<> ForceDispatchAsync(CancellationToken cancellation = {}); // all in one batch, now
    void Drop(); // what is on its way may still arrive, but does not come back

    TelemetryBatch Undelivered() const; // on their way or in the queue

    // Nothing goes out by itself until Resume. Ends when the batches on their way have arrived, or soon.
    Task<> PauseAsync();
    void Resume();
    bool IsSending() const { return !sending_.empty(); }
    Task<> UntilSentAsync() const;

    Event<BufferChanged> Changed;

protected:
    // The answer to a batch. A failure sends it again later, and so does the service's own trouble.
    virtual Task<TelemetryResponse> ProcessBatchAsync(
        TelemetryBatch batch, CancellationToken cancellation
    ) = 0;

private:
    struct Sending {
        TelemetryBatch Batch;
        Completion<> Ended;
    };

    bool IsFastTracked(const Ref<ITelemetryPayload>& payload) const;
    void Append(const Ref<ITelemetryPayload>& payload);
    bool CanScheduleNextDispatch() const;
    void ScheduleDispatch();
    Task<> RunCycleAsync();
    TelemetryBatch Take(std::size_t limit);
    Task<> SendAsync(TelemetryBatch batch, CancellationToken cancellation = {});
    bool ShouldReattempt(const Caught& error) const;
    void AdjustBatchLimit(const Caught& error);

    Ref<TelemetryBufferConfiguration> configuration_;
    QSet<QString> fastTrack_; // in lower case
    int batchLimit_;
    TimeSpan interval_;
    std::deque<Ref<ITelemetryPayload>> queue_;
    std::list<Sending> sending_;
    bool isScheduled_ = false; // a cycle waits or runs
    bool isPaused_ = false;
    Timer next_;
};

} // namespace Kest::Sdk
