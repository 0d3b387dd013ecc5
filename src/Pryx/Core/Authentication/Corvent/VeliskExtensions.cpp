#include "VeliskExtensions.h"

#include "CorventExceptions.h"

namespace Pryx::Core::Authentication::Corvent {

namespace {
// A payload is JSON text, which the service sometimes escapes once more.
Ref<VeliskToken> ReadPayload(const QString& payload) {
    const QByteArray text = payload.toUtf8();
    try {
        return FromJson<VeliskToken>(Json::Parse(text));
    } catch (const JsonFailure&) {
        return FromJson<VeliskToken>(Json::Parse(Json::Parse('"' + text + '"').ToText().toUtf8()));
    }
}

bool AnnouncesMaintenance(const Ref<VeliskLoginMessage>& message) {
    return message && message->Operation == "M";
}
} // namespace

Ref<VeliskToken> GetToken(const Ref<VeliskLoginResponse>& response) {
    if (!response || response->Messages.empty())
        throw ContentException(Caught(std::make_exception_ptr(Failure("No items found in VeliskResponse"))));
    if (std::ranges::any_of(response->Messages, AnnouncesMaintenance))
        throw UnexpectedServiceException("The server is in maintenance mode.");

    Ref<VeliskToken> chosen; // the first with a refresh token, else the first of all
    Caught unreadable;
    for (const auto& message : response->Messages) {
        try {
            const auto read = ReadPayload(message ? message->Payload : QString());
            if (message->Operation == "P" && !read->ErrorMessage.isNull())
                throw VeliskLoginFailedException(read->ErrorMessage);
            if (!chosen || (chosen->RefreshToken.isNull() && !read->RefreshToken.isNull()))
                chosen = read;
        } catch (const JsonFailure&) { // which may quote a token
            unreadable = std::make_exception_ptr(JsonFailure("The message has another shape."));
        }
    }
    if (!chosen)
        throw ContentException(unreadable);
    if (chosen->RefreshToken.isNull())
        throw AuthenticationFailedException(chosen->ErrorMessage);
    return chosen;
}

} // namespace Pryx::Core::Authentication::Corvent
