#include "Envelope.h"

namespace LocalService {

namespace {
// A client has no key before its first answer.
void CheckApiKey(const Server& server, const Request& request) {
    const QString credentials = QString::fromLatin1(request.Headers.Value("Authorization"));
    if (credentials.startsWith("APIKEY ") &&
        !server.Tokens().Read(TokenKind::ApiKey, credentials.mid(7)).Claims)
        throw Refusal(400, "API_KEY_INVALID", "This key was not issued here.");
}

Answer Refused(const Refusal& refusal) {
    const bool isShared = refusal.Reason.contains('.'); // with the other services, in their words
    const QString code = isShared ? "INVALID_OR_MALFORMED_REQUEST" : refusal.Reason;
    return {Fields({{"error", ErrorOf("ACTIONABLE_INPUT", code, refusal.Message)}}), refusal.Status};
}

Answer AnswerGuest(Server& server, const Request& request, const std::function<GuestHandler>& run) {
    RequireTls(request);
    Answer answer;
    try {
        CheckApiKey(server, request);
        answer = run(server, request);
    } catch (const Refusal& refusal) {
        answer = Refused(refusal);
    }
    answer.Headers.Add("api-key", server.Tokens().Issue(TokenKind::ApiKey, {}, 24h).toLatin1());
    answer.Headers.Add("correlation-id", NewId().toLatin1());
    return answer;
}
} // namespace

void AddGuestRoute(Server& server, const char* method, const QString& path, std::function<GuestHandler> run) {
    server.Routes.Add(
        {.Method = method, .Path = "/vnq/v8/client/{clientId}" + path},
        [&server, run](const Request& request) { return AnswerGuest(server, request, run); }
    );
}

Answer WithData(const Json& data) {
    return Fields({{"data", data}, {"error", {}}});
}

Json ErrorOf(const QString& category, const QString& code, const QString& text, const Json& data) {
    const Json entry = Fields({
        {"code", code},
        {"category", category},
        {"content", Fields({{"text", text}})},
        {"data", data},
        {"timestamp", Clock::Now().ToText(DateTime::Form::Milliseconds)},
        {"errorId", NewId()},
        {"developerMessage", text},
    });
    return Fields({{"keyCategory", category}, {"errors", Items(std::vector<Json>{entry})}});
}

void RequireTls(const Request& request) {
    if (!request.IsSecure)
        throw Refusal(403, "tls.required", "This address answers over https only.");
}

} // namespace LocalService
