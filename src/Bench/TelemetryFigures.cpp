#include "Figures.h"
#include "Kest/Sdk/Telemetry/TelemetryManager.h"

namespace Bench {

using namespace Kest::Sdk;

// From the call to the event's place in the queue. Nothing is uploaded meanwhile.
static double MicrosecondsOfOneEvent() {
    constexpr int Events = 1000;
    const auto buffers = New<TelemetryManagerExtrasConfiguration>();
    buffers->DefaultBufferConfiguration = New<TelemetryBufferConfiguration>();
    buffers->DefaultBufferConfiguration->ReplyAfterFallback = 3600;
    const auto logger = New<Logger>(LogLevel::Info);
    const auto http = New<HttpStack>(System::MakeHttpClient());
    const auto manager = New<TelemetryManager>(
        buffers,
        New<TelemetryClient>(New<ServiceCaller>(New<ClientConfiguration>(), http, nullptr, New<Logger>())),
        New<FileCache>(System::MakeFolder(), System::MakeSecrets(), "telemetry"),
        New<Logger>()
    );
    logger->AddSink(New<MervoLogSink>(New<EnvironmentInfo>(), manager));
    const double milliseconds = Milliseconds([&] {
        for (int i = 0; i < Events; ++i)
            LogMervoEvent(logger, logger.Get(), MervoKind::Api, ApiEvents::GetAccount);
    });
    RunToEnd(manager->SuspendAsync({}));
    return milliseconds * 1000 / Events;
}

void MeasureTelemetry() {
    Compare({.Name = "logging one event", .Unit = "µs", .Ours = MicrosecondsOfOneEvent, .AtMost = 10});
}

} // namespace Bench
