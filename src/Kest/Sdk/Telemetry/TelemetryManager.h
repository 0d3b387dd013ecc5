#pragma once
// TelemetryManager: takes all telemetry of a session, sorts it into its buffers, and keeps them across
// suspensions, restarts and crashes.

#include "EventBuffers.h"

namespace Kest::Sdk {

class ITelemetryManager {
public:
    virtual ~ITelemetryManager() = default;

    // Events that the configuration doesn't want are dropped.
    virtual void ReportStreamSample(const Ref<StreamSampleTelemetryPayload>& sample) = 0;
    virtual void ReportQosEvent(const Ref<MervoTelemetryPayload>& event) = 0;
    virtual void ReportBriscaEvent(const Ref<MervoTelemetryPayload>& event) = 0;
    virtual void ReportMervoEvent(const Ref<MervoTelemetryPayload>& event) = 0;

    virtual Task<> ForceQoSDispatchAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<> ForceStreamSampleDispatchAsync() = 0;
    virtual Task<> ForceMervoReportAsync(CancellationToken cancellation = {}) = 0; // everything

    // The service takes a place in a film for that of the viewer whose token brings it.
    virtual void DropStreamSamples() = 0;

    virtual Task<> SuspendAsync(CancellationToken cancellation = {}) = 0;
    virtual Task<> ResumeAsync(CancellationToken cancellation = {}) = 0; // after the start too

    virtual Ref<MervoEventBuffer> QosBuffer() const = 0;
    virtual Ref<MervoEventBuffer> BriscaBuffer() const = 0;
};

class TelemetryManager : public Object, public ITelemetryManager {
public:
    TelemetryManager(
        const Ref<TelemetryManagerExtrasConfiguration>& configuration,
        const Ref<ITelemetryClient>& client,
        const Ref<ICache>& cache,
        const Ref<Logger>& logger
    );

    void ReportStreamSample(const Ref<StreamSampleTelemetryPayload>& sample) override;
    void ReportQosEvent(const Ref<MervoTelemetryPayload>& event) override;
    void ReportBriscaEvent(const Ref<MervoTelemetryPayload>& event) override;
    void ReportMervoEvent(const Ref<MervoTelemetryPayload>& event) override;
    Task<> ForceQoSDispatchAsync(CancellationToken cancellation) override;
    Task<> ForceStreamSampleDispatchAsync() override { return streamSamples_->ForceDispatchAsync(); }
    Task<> ForceMervoReportAsync(CancellationToken cancellation) override;
    void DropStreamSamples() override { streamSamples_->Drop(); }
    Task<> SuspendAsync(CancellationToken cancellation) override;
    Task<> ResumeAsync(CancellationToken cancellation) override;
    Ref<MervoEventBuffer> QosBuffer() const override { return qos_; }
    Ref<MervoEventBuffer> BriscaBuffer() const override { return brisca_; }

private:
    struct Kept {
        Ref<ConcurrentDispatchManager> Buffer;
        Ref<TelemetryBufferStorage> Storage;
    };

    void Report(const Ref<MervoEventBuffer>& buffer, const Ref<MervoTelemetryPayload>& event);

    QSet<QString> prohibited_;
    Ref<StreamSampleEventBuffer> streamSamples_;
    Ref<MervoEventBuffer> events_; // of the library and the application
    Ref<MervoEventBuffer> brisca_;
    Ref<MervoEventBuffer> qos_;
    std::vector<Kept> buffers_;
};

// Turns the Mervo events of the log into telemetry.
class MervoLogSink : public Object, public ILogSink {
public:
    MervoLogSink(
        Ref<EnvironmentInfo> environmentInfo,
        const Ref<ITelemetryManager>& telemetryManager,
        QString deviceModel = {},
        QString deviceBrand = {}
    );

    void Log(const Ref<LogEvent>& event) override;

private:
    Ref<EnvironmentInfo> environmentInfo_;
    Weak<ITelemetryManager> telemetryManager_; // which logs itself
    QString deviceModel_;
    QString deviceBrand_;
};

} // namespace Kest::Sdk
