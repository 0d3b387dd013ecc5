/*
 * Defines the JSON form of telemetry events through the RECORD lists, which serve both for sending
 * and for reading back. A payload pairs an optional server part with a client part and takes its
 * Urn from the client's Event, so Client must be set before anyone asks for the Urn. One kind of
 * payload carries Mervo events with data about the device, the application and the SDK; the other
 * carries samples of a playing stream.
 */
#pragma once
// What goes to the telemetry service, and what waits on disk to go there.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

struct ITelemetryPayload : Record {
    virtual QString Urn() const = 0; // by which the buffers filter, and send some at once
};

// ---- One event

struct MervoServerData : RecordOf<MervoServerData> { // about one request to the service
    QString Method;
    QString Host;
    QString Path;
    int StatusCode = 0;
    QString RequestId;
    // Written as a whole number of milliseconds, so finer parts are lost.
    TimeSpan RoundTripTime{};

    RECORD(
        FIELD(Method, "method"),
        FIELD(Host, "host"),
        FIELD(Path, "path"),
        FIELD(StatusCode, "statusCode"),
        FIELD(RequestId, "requestId"),
        FIELD(RoundTripTime, "roundTripTime", Millis | Whole)
    )
};

struct TelemetryDeviceData : RecordOf<TelemetryDeviceData> {
    QString OperatingSystem;
    QString Model;
    QString Brand;

    RECORD(FIELD(OperatingSystem, "os"), FIELD(Model, "model"), FIELD(Brand, "brand"))
};

struct TelemetryApplicationData : RecordOf<TelemetryApplicationData> {
    QString Id;
    QString Version;
    QString Name;

    RECORD(FIELD(Id, "id"), FIELD(Version, "version"), FIELD(Name, "name"))
};

struct TelemetrySdkData : RecordOf<TelemetrySdkData> {
    QString Version;
    QString Platform;

    RECORD(FIELD(Version, "version"), FIELD(Platform, "platform"))
};

struct MervoClientData : RecordOf<MervoClientData> {
    Ref<TelemetryDeviceData> Device;
    Ref<TelemetryApplicationData> Application;
    Ref<TelemetrySdkData> Sdk;
    std::optional<DateTime> Timestamp;
    QString EventId;
    QString Category;
    QString Event;
    Dict<QString> CorrelationIds;
    Json Data;

    // Members marked OmitNull vanish from the JSON when they are not set. Category and Event lack
    // the mark, so an event without a category is written with "category":null.
    RECORD(
        FIELD(Device, "device", OmitNull),
        FIELD(Application, "application", OmitNull),
        FIELD(Sdk, "sdk", OmitNull),
        FIELD(Timestamp, "timestamp", OmitNull | RoundTrip),
        FIELD(EventId, "eventId", OmitNull),
        FIELD(Category, "category"),
        FIELD(Event, "event"),
        FIELD(CorrelationIds, "correlationIds"),
        FIELD(Data, "data")
    )
};

struct MervoTelemetryPayload : RecordOf<MervoTelemetryPayload, ITelemetryPayload> {
    Ref<MervoServerData> Server; // only of events about a request
    Ref<MervoClientData> Client;

    QString Urn() const override { return Client->Event; }

    RECORD(FIELD(Server, "server", OmitNull), FIELD(Client, "client"))
};

// ---- One sample of a stream that plays

struct StreamSampleClientData : RecordOf<StreamSampleClientData> {
    static constexpr char Urn[] = "urn:kesttech:api:stream-sample";

    // Filled in for each new sample, so that whoever makes one need not set the Urn by which the
    // buffers know it.
    QString Event = Urn;
    QString PlaybackSessionId;
    // Goes out as Unix time in milliseconds: 1.5 seconds after the epoch is written as 1500.
    DateTime TimeStamp;
    // Goes out in whole seconds: 61.4 s becomes 61, and the fraction does not come back from disk.
    std::optional<TimeSpan> PlayheadPosition;
    qint64 BitrateKbps = 0;
    QString InteractionId;
    // The entries are written beside the named members, not in an object of their own, and reading
    // gathers them here again. A key should therefore not repeat one of the names below.
    Dict<Json> ExtraData;

    RECORD(
        FIELD(Event, "event"),
        FIELD(PlaybackSessionId, "playback_session_id"),
        FIELD(TimeStamp, "timestamp", UnixTime),
        FIELD(PlayheadPosition, "play_head", Seconds | Whole),
        FIELD(BitrateKbps, "bitrate"),
        FIELD(InteractionId, "interaction_id"),
        FIELD(ExtraData, "", Rest)
    )
};

struct StreamSampleTelemetryPayload : RecordOf<StreamSampleTelemetryPayload, ITelemetryPayload> {
    Dict<Json> Server;
    Ref<StreamSampleClientData> Client;

    QString Urn() const override { return Client->Event; }

    RECORD(FIELD(Server, "server", OmitNull), FIELD(Client, "client"))
};

} // namespace Kest::Sdk
