/*
 * Builds the envelope around outgoing data and reads incoming text back into an envelope with a
 * typed record. Content holds the JSON that travels, Data the record that the program works with.
 */
#include "SocketMessage.h"

namespace Kest::Sdk::Socket {

// With the one value groupId=7, session S and profile P this gives
// "groupId=7,sessionId=S,profileId=P". Without a session the last two stay, with nothing after the
// equals sign.
static QString SubjectOf(const SocketMessageData& data, const SocketSender& sender) {
    QStringList parts;
    for (const auto& [name, value] : data.SubjectValues())
        parts += name + u'=' + value;
    parts += "sessionId=" + sender.SessionId;
    parts += "profileId=" + sender.ProfileId;
    return parts.join(u',');
}

Ref<SocketMessage> CreateSocketMessage(const Ref<SocketMessageData>& data, const SocketSender& sender) {
    const auto message = New<SocketMessage>();
    // SocketManager files unacknowledged messages under this id, and the service names it when it
    // answers.
    message->EventId = QUuid::createUuid().toString(QUuid::WithoutBraces);
    message->EventType = data->Urn();
    message->SourcePlatform = sender.Source;
    message->Timestamp = Clock::Now();
    message->Data = data;
    message->Content = ToJson(*data);
    message->SpecVersion = "0.3";
    // Null, the default, means no schema, and the field is then left out.
    if (const QString path = data->SchemaPath(); !path.isNull())
        message->SchemaUrl = sender.SchemaRegistry + path;
    message->DataContentType = "application/json;charset=utf-8";
    message->Subject = SubjectOf(*data, sender);
    return message;
}

Ref<SocketMessage> ReadSocketMessage(const QByteArray& text, const SocketMessageTypes& types) {
    const auto message = FromJson<SocketMessage>(Json::Parse(text));
    const RecordType* type = types.value(message->EventType);
    if (!type)
        throw JsonFailure("There is no such kind of message: " + message->EventType);
    // Kinds without fields may come without data; an empty object still gives them a record.
    const Json& content = message->Content;
    message->Data = MakeRecord(*type, content.IsNull() ? Json::Object() : content).As<SocketMessageData>();
    return message;
}

} // namespace Kest::Sdk::Socket
