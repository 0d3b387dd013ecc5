#pragma once
// SocketMessage: what travels on the event socket, in both directions: an envelope with one record as its
// data. A kind of message is a record derived from SocketMessageData:
//     struct JoinMessageData : RecordOf<JoinMessageData, SocketMessageData> {
//         static constexpr char EventUrn[] = "urn:pryx:event:tandro:group:join";
//         QString GroupId;
//
//         QString Urn() const override { return EventUrn; }     // of those that are sent
//
//         RECORD(FIELD(GroupId, "groupId"))
//     };

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk::Socket {

struct SocketMessageData : Record {
    virtual QString Urn() const { return {}; }                 // names the kind of message
    virtual QString SchemaPath() const { return {}; }          // where its form is described
    virtual Dict<QString> SubjectValues() const { return {}; } // what it is about, beside the session
    virtual bool IsControlFrame() const { return false; }      // between socket and service only
};

// Of a kind whose name says everything
template <class Self>
struct EmptyMessageData : SocketMessageData {
    static const RecordType& StaticType() {
        static const RecordType type{nullptr, 0, &Record::StaticType(), []() -> AnyRef {
                                         return New<Self>();
                                     }};
        return type;
    }

    const RecordType& GetType() const override { return StaticType(); }
};

struct SocketMessage : RecordOf<SocketMessage> {
    QString EventId;
    QString EventType;
    QString SourcePlatform;
    std::optional<DateTime> Timestamp;
    std::optional<bool> IsTest;
    Ref<SocketMessageData> Data;
    Json Content; // the data as it travels
    QString SpecVersion;
    QString EnvelopeVersion;
    QString SchemaUrl;
    QString DataContentType;
    QString DataContentEncoding;
    QString Subject;
    QString Partner;

    RECORD(
        FIELD(EventId, "id"),
        FIELD(EventType, "type"),
        FIELD(SourcePlatform, "source"),
        FIELD(Timestamp, "time", RoundTrip),
        FIELD(IsTest, "istest", OmitNull),
        LOCAL(Data),
        FIELD(Content, "data", OmitNull),
        FIELD(SpecVersion, "specversion", OmitNull),
        FIELD(EnvelopeVersion, "envelopeversion", OmitNull),
        FIELD(SchemaUrl, "schemaurl", OmitNull),
        FIELD(DataContentType, "datacontenttype", OmitNull),
        FIELD(DataContentEncoding, "datacontentencoding", OmitNull),
        FIELD(Subject, "subject", OmitNull),
        FIELD(Partner, "partner", OmitNull)
    )
};

// Who sends: the client and its session.
struct SocketSender {
    QString Source; // the kind of client
    QString SchemaRegistry;
    QString SessionId;
    QString ProfileId;
};

Ref<SocketMessage> CreateSocketMessage(const Ref<SocketMessageData>& data, const SocketSender& sender);

using SocketMessageTypes = QHash<QString, const RecordType*>; // by the names of their kinds

// Throws JsonFailure when it is no envelope, or one of an unknown kind.
Ref<SocketMessage> ReadSocketMessage(const QByteArray& text, const SocketMessageTypes& types);

} // namespace Kest::Sdk::Socket
