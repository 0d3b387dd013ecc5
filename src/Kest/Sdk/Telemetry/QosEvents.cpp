/*
 * Hands playback events to the Mervo log under the Qos kind, and turns what an HTTP collector has
 * gathered into the request record that the fetch events carry.
 */
#include "QosEvents.h"

namespace Kest::Sdk {

void LogQosEvent(const Ref<Logger>& logger, LogSource source, const QosLogEventData& data) {
    LogMervoEvent(logger, source, MervoKind::Qos, data.Urn(), ToJson(data));
}

Ref<ServerRequest> GetServerRequest(const HttpServerDataCollector& collector) {
    const auto request = New<ServerRequest>();
    // Folded to one case, so that "GET" and "get" are both reported as "get".
    request->Method = collector.Method.toLower();
    request->Host = collector.Host;
    request->Path = collector.Path;
    request->RequestId = collector.RequestId;
    request->RoundTripTime = collector.RoundTripTime;
    request->StatusCode = collector.StatusCode;
    request->Error = collector.Error;
    request->Status = collector.Status;
    request->NetworkType = collector.NetworkType;
    return request;
}

} // namespace Kest::Sdk
