/*
 * Sorts telemetry into four buffers, for stream samples, general, Brisca and Qos events, and keeps
 * each one's content across a suspension. MervoLogSink is the way in from the log: it turns a log
 * event into a payload and picks the report method by its kind. A report is dropped if its buffer
 * is disabled or, for Mervo events, its name is prohibited. SuspendAsync pauses and stores the
 * buffers, and ResumeAsync wakes and refills them.
 */
#include "TelemetryManager.h"

namespace Kest::Sdk {

TelemetryManager::TelemetryManager(
    const Ref<TelemetryManagerExtrasConfiguration>& configuration,
    const Ref<ITelemetryClient>& client,
    const Ref<ICache>& cache,
    const Ref<Logger>& logger
) {
    REQUIRE(configuration, client, cache, logger);
    const auto& all = *configuration;
    const auto orDefault = [&](const Ref<TelemetryBufferConfiguration>& own) {
        // A kind without its own configuration shares the default one.
        return own ? own : all.DefaultBufferConfiguration;
    };
    const auto makeMervo = [&](const Ref<TelemetryBufferConfiguration>& own) {
        return New<MervoEventBuffer>(client, orDefault(own), all.FastTrack, logger);
    };
    const auto keep = [&](const char* key, const Ref<ConcurrentDispatchManager>& buffer, auto& payload) {
        // Pairs each buffer with its storage, so that the loops below reach both. A buffer that is
        // not kept here is neither flushed, restored nor forced by ForceMervoReportAsync.
        buffers_.push_back({buffer, New<TelemetryBufferStorage>(cache, key, buffer, payload)});
    };
    streamSamples_ =
        New<StreamSampleEventBuffer>(client, orDefault(all.StreamSampleBufferConfiguration), all.FastTrack);
    events_ = makeMervo(all.EventBufferConfiguration);
    brisca_ = makeMervo(all.BriscaBufferConfiguration);
    qos_ = makeMervo(all.QosBufferConfiguration);
    keep("StreamSampleBuffer", streamSamples_, StreamSampleTelemetryPayload::StaticType());
    keep("EventBuffer", events_, MervoTelemetryPayload::StaticType());
    // The key differs from the member's name. Changing a key would leave events stored under the
    // old one unread.
    keep("TrackingBuffer", brisca_, MervoTelemetryPayload::StaticType());
    keep("QosBuffer", qos_, MervoTelemetryPayload::StaticType());
    if (all.Prohibited)
        prohibited_ = {all.Prohibited->Urns.begin(), all.Prohibited->Urns.end()};
}

void TelemetryManager::ReportStreamSample(const Ref<StreamSampleTelemetryPayload>& sample) {
    if (streamSamples_->IsEnabled())
        streamSamples_->Enqueue(sample);
}

void TelemetryManager::Report(const Ref<MervoEventBuffer>& buffer, const Ref<MervoTelemetryPayload>& event) {
    if (buffer->IsEnabled() && !prohibited_.contains(event->Urn()))
        buffer->Enqueue(event);
}

void TelemetryManager::ReportQosEvent(const Ref<MervoTelemetryPayload>& event) {
    Report(qos_, event);
}

void TelemetryManager::ReportBriscaEvent(const Ref<MervoTelemetryPayload>& event) {
    Report(brisca_, event);
}

void TelemetryManager::ReportMervoEvent(const Ref<MervoTelemetryPayload>& event) {
    Report(events_, event);
}

Task<> TelemetryManager::ForceQoSDispatchAsync(CancellationToken cancellation) {
    return qos_->ForceDispatchAsync(std::move(cancellation));
}

Task<> TelemetryManager::ForceMervoReportAsync(CancellationToken cancellation) {
    // One after the other: if a dispatch throws, the buffers behind it are not tried.
    for (const Kept& kept : buffers_)
        co_await kept.Buffer->ForceDispatchAsync(cancellation);
}

Task<> TelemetryManager::SuspendAsync(CancellationToken cancellation) {
    // The service learns from the samples how far the user has watched, who may go on with another device.
    Detach(ForceStreamSampleDispatchAsync(), "Unable to tell the place before the suspension");
    std::vector<AnyTask> flushes;
    for (const Kept& kept : buffers_) {
        // Copies the pair, so the buffer and its storage live on while the task runs. The pause is
        // awaited first, and only then is the content written.
        flushes.push_back(Async([kept]() -> Task<> {
            co_await kept.Buffer->PauseAsync();
            co_await kept.Storage->FlushBufferAsync();
        }));
        // Also when the session ends earlier, what arrives is taken from the disk.
        Detach(Async([kept]() -> Task<> { co_await kept.Buffer->UntilSentAsync(); }), {});
    }
    // The buffers are stored side by side. The token reaches only this wait, not the flushes.
    co_await Wait(WhenAll(flushes), std::move(cancellation));
}

Task<> TelemetryManager::ResumeAsync(CancellationToken cancellation) {
    std::vector<AnyTask> restores;
    for (const Kept& kept : buffers_) {
        kept.Buffer->Resume();
        restores.push_back(kept.Storage->RestoreBufferAsync());
    }
    // The samples of the last run have to be back in the buffer before the dispatch below can send
    // them.
    co_await Wait(WhenAll(restores), std::move(cancellation));
    // Before anybody else can be chosen who watches
    Detach(ForceStreamSampleDispatchAsync(), "Unable to tell the place that the last run has left");
}

// ---- The log

MervoLogSink::MervoLogSink(
    Ref<EnvironmentInfo> environmentInfo,
    const Ref<ITelemetryManager>& telemetryManager,
    QString deviceModel,
    QString deviceBrand
)
    : environmentInfo_(std::move(environmentInfo)),
      telemetryManager_(telemetryManager),
      deviceModel_(std::move(deviceModel)),
      deviceBrand_(std::move(deviceBrand)) {
    // Only this one is required: the manager is held weakly and may be gone by the time something
    // is logged.
    Require("environmentInfo", environmentInfo_);
}

void MervoLogSink::Log(const Ref<LogEvent>& logEvent) {
    REQUIRE(logEvent);
    const Ref<MervoLogEvent> event = logEvent.As<MervoLogEvent>();
    const Ref<ITelemetryManager> telemetry = telemetryManager_.Lock();
    // Other kinds of log events pass by silently, as does everything once the manager is gone.
    if (!event || !telemetry)
        return;
    const auto payload = event->GetPayload(*environmentInfo_, deviceModel_, deviceBrand_);
    switch (event->Kind) {
    case MervoKind::Qos: telemetry->ReportQosEvent(payload); break;
    case MervoKind::Brisca: telemetry->ReportBriscaEvent(payload); break;
    default: telemetry->ReportMervoEvent(payload);
    }
}

} // namespace Kest::Sdk
