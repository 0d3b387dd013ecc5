/*
 * Collects telemetry and sends it through ProcessBatchAsync, which a subclass supplies. An event
 * waits in the queue for a timed cycle or, if it is fast-tracked, goes out at once. Both ways lead
 * through SendAsync, which lists the batch in sending_ until its outcome is known, then reports
 * the delivery or queues the events again. The outcome also sets the wait before the next cycle
 * and may change the batch size.
 */
#include "ConcurrentDispatchManager.h"

namespace Kest::Sdk {

// Whatever the configuration or the service says, the service is not asked more often.
static constexpr TimeSpan ShortestWait = 1s;

// The machine sleeps a few seconds after it has said so.
static constexpr TimeSpan PauseLimit = 1s;

static Ref<TelemetryBufferConfiguration> OrDisabled(Ref<TelemetryBufferConfiguration> configuration) {
    if (!configuration) {
        configuration = New<TelemetryBufferConfiguration>();
        configuration->IsEnabled = false;
    }
    return configuration;
}

// configuration_ must stay declared before batchLimit_ and interval_, which are computed from it.
// A batch limit of 0 counts as 1, and a wait of 0 seconds as one second.
ConcurrentDispatchManager::ConcurrentDispatchManager(
    Ref<TelemetryBufferConfiguration> configuration, const Ref<TelemetryEventFilter>& fastTrack
)
    : configuration_(OrDisabled(std::move(configuration))),
      batchLimit_(std::max(configuration_->BatchLimit, 1)),
      interval_(std::max<TimeSpan>(std::chrono::seconds(configuration_->ReplyAfterFallback), ShortestWait)) {
    if (fastTrack)
        for (const QString& urn : fastTrack->Urns)
            fastTrack_.insert(urn.toLower());
}

// ---- The queue

bool ConcurrentDispatchManager::IsFastTracked(const Ref<ITelemetryPayload>& payload) const {
    // During a pause these events queue like the others; Resume sorts them out again.
    return !isPaused_ && !fastTrack_.empty() && fastTrack_.contains(payload->Urn().toLower());
}

void ConcurrentDispatchManager::Append(const Ref<ITelemetryPayload>& payload) {
    constexpr int Most = 10'000; // a network may block the collector for weeks
    // With a limit of 3, adding d to a, b, c leaves b, c, d. The test for an empty queue keeps
    // pop_front valid for a limit of 0, where one event is still held.
    if (!queue_.empty() && int(queue_.size()) >= configuration_->QueueLimit.value_or(Most))
        queue_.pop_front();
    queue_.push_back(payload);
}

void ConcurrentDispatchManager::Enqueue(const Ref<ITelemetryPayload>& payload) {
    if (IsFastTracked(payload)) {
        Detach(SendAsync({payload}), "Unable to send telemetry at once");
    } else {
        Append(payload);
        // The wait starts with the first event, even below the minimum. With a minimum of 5 and 3
        // events queued, the cycle sends nothing and the next event starts another wait.
        ScheduleDispatch();
    }
    Changed.Raise();
}

void ConcurrentDispatchManager::Enqueue(const TelemetryBatch& payloads) {
    TelemetryBatch fast;
    for (const Ref<ITelemetryPayload>& payload : payloads)
        if (IsFastTracked(payload))
            fast.push_back(payload);
        else
            Append(payload);
    if (!fast.empty())
        Detach(SendAsync(fast), "Unable to send telemetry at once");
    if (CanScheduleNextDispatch())
        ScheduleDispatch();
    Changed.Raise();
}

TelemetryBatch ConcurrentDispatchManager::Undelivered() const {
    TelemetryBatch all;
    for (const Sending& sending : sending_)
        all.insert(all.end(), sending.Batch.begin(), sending.Batch.end());
    all.insert(all.end(), queue_.begin(), queue_.end());
    return all;
}

// ---- The cycle

bool ConcurrentDispatchManager::CanScheduleNextDispatch() const {
    // The first test matters for a minimum of 0, which would otherwise let empty batches out.
    return !queue_.empty() && int(queue_.size()) >= configuration_->MinimumBatchSize;
}

void ConcurrentDispatchManager::ScheduleDispatch() {
    // The pause is tested first, so that isScheduled_ is not set without a timer. Otherwise no
    // cycle would start after Resume.
    if (isPaused_ || std::exchange(isScheduled_, true))
        return;
    next_ = Timer(interval_, [this] { Detach(RunCycleAsync(), "Unable to send telemetry"); });
}

Task<> ConcurrentDispatchManager::RunCycleAsync() {
    if (!isPaused_ && CanScheduleNextDispatch())
        co_await SendAsync(Take(batchLimit_));
    // Cleared only after the batch has ended, so that nothing starts a second cycle meanwhile.
    // With a limit of 10 and a minimum of 1, 25 events go out as 10, 10 and 5, each after its own
    // wait, if all succeed.
    isScheduled_ = false;
    if (CanScheduleNextDispatch())
        ScheduleDispatch();
}

// Neither a pause, the minimum nor the batch limit holds this back.
Task<> ConcurrentDispatchManager::ForceDispatchAsync(CancellationToken cancellation) {
    if (!queue_.empty())
        co_await SendAsync(Take(queue_.size()), std::move(cancellation));
}

void ConcurrentDispatchManager::Drop() {
    queue_.clear();
    // The entries stay, since SendAsync still holds an iterator to its own and erases it. Emptied,
    // they have nothing to put back.
    for (Sending& sending : sending_)
        sending.Batch.clear();
    // Raised as a delivery so that TelemetryBufferStorage writes at once and the dropped events
    // leave the disk too.
    Detach(Changed.RaiseAndWait({.IsDelivery = true}), "Unable to forget telemetry");
}

TelemetryBatch ConcurrentDispatchManager::Take(std::size_t limit) {
    const auto end = queue_.begin() + std::min(limit, queue_.size());
    const TelemetryBatch batch(queue_.begin(), end);
    queue_.erase(queue_.begin(), end);
    return batch;
}

Task<> ConcurrentDispatchManager::SendAsync(TelemetryBatch batch, CancellationToken cancellation) {
    TelemetryResponse response;
    bool isDelivered = true;
    // Several batches may be on their way; iterators of a list stay valid while others come and
    // go. The entry has its own copy of the batch, which Drop can empty.
    const auto sending = sending_.insert(sending_.end(), {batch, {}});
    // When disabled, the batch counts as delivered without being sent, and so is gone.
    if (IsEnabled()) {
        const auto sent = co_await Settle(ProcessBatchAsync(batch, std::move(cancellation)));
        isDelivered = !sent.Failure;
        if (isDelivered) {
            response = co_await sent.Work;
            // Asked before the limit shrinks: a timeout at a limit of 2 is tried again and leaves
            // a limit of 1. The other way round, the batch would be given up at once.
            isDelivered = !ShouldReattempt(response.Error);
            AdjustBatchLimit(response.Error);
        }
    }
    const TimeSpan usual = std::chrono::seconds(configuration_->ReplyAfterFallback);
    interval_ = std::max(response.ReplyAfter.value_or(usual), ShortestWait);
    const auto [undelivered, ended] = *sending; // less than the batch when it was dropped
    // Must come before Changed is raised, as the storage then writes Undelivered(), which would
    // still list this batch.
    sending_.erase(sending);
    if (isDelivered)
        co_await Changed.RaiseAndWait({.IsDelivery = true});
    else
        std::ranges::for_each(undelivered, [this](const auto& payload) { Append(payload); });
    if (CanScheduleNextDispatch()) // for a batch that went out beside the cycle
        ScheduleDispatch();
    // Set last, so that whoever waits in UntilSentAsync finds the events queued again or the
    // listeners of the delivery done.
    ended.Set();
}

bool ConcurrentDispatchManager::ShouldReattempt(const Caught& error) const {
    // A timeout is judged first, by its own rule. At a limit of 1 the batch is given up, so that
    // one event cannot block the queue for good.
    if (error.As<Services::NetworkTimeoutException>())
        return batchLimit_ > 1; // a smaller batch may get through
    return error.As<Services::ServerErrorException>() || error.As<Services::NetworkException>();
}

// Batches that take too long become smaller, and grow again with every success.
void ConcurrentDispatchManager::AdjustBatchLimit(const Caught& error) {
    // From 10, a timeout leads to 9 and the next success back to 10, never above the configured
    // limit.
    if (!error)
        batchLimit_ = std::min(batchLimit_ + 1, std::max(configuration_->BatchLimit, 1));
    else if (error.As<Services::NetworkTimeoutException>())
        batchLimit_ = std::max(batchLimit_ - 1, 1);
}

// ---- Pauses

Task<> ConcurrentDispatchManager::PauseAsync() {
    // A timer that already runs is not stopped; RunCycleAsync sees the flag and sends nothing.
    isPaused_ = true;
    co_await Settle(Wait(UntilSentAsync(), {}, PauseLimit));
}

Task<> ConcurrentDispatchManager::UntilSentAsync() const {
    std::vector<AnyTask> underway;
    for (const Sending& sending : sending_)
        underway.push_back(sending.Ended.Task());
    return WhenAll(underway);
}

void ConcurrentDispatchManager::Resume() {
    // Must precede Enqueue, which takes no event for fast-tracked during a pause.
    isPaused_ = false;
    if (!queue_.empty())
        Enqueue(Take(queue_.size())); // those that don't wait may have come meanwhile
}

} // namespace Kest::Sdk
