#include "Client.h"

namespace LocalService {

Reply Client::Send(QByteArray method, const QString& path, const QByteArray& body, const QString& token)
    const {
    const QUrl url = path.startsWith("http") ? QUrl(path) : QUrl(Server->Origin() + path);
    System::HttpRequest request{.Method = method, .Url = url, .Body = body, .Limit = 10s};
    const QString sent = token.isNull() ? Token : token;
    if (!sent.isEmpty())
        request.Headers.Add("Authorization", "Bearer " + sent.toLatin1());
    const auto response = RunToEnd(Http->Send(request));
    Reply reply{.Status = response->Status, .Body = RunToEnd(response->Body()), .Headers = response->Headers};
    if (reply.Headers.Value("Content-Type").contains("json") && !reply.Body.isEmpty())
        reply.Content = Json::Parse(reply.Body);
    return reply;
}

Reply Client::Ask(const QString& operation, const Json& input, const QString& token) const {
    const Json variables = Merged(input, Fields({{"input", input}}));
    const Json body = Fields({{"query", "mutation { " + operation + " { id } }"}, {"variables", variables}});
    Reply reply = Send("POST", "/graph", body.Write(), token);
    if (const Json* data = reply.Content[u"data"].Find(operation))
        reply.Content = Merged(*data, Fields({{"sdk", At(reply.Content, "extensions.sdk")}}));
    return reply;
}

Reply Client::Content(const QString& name, const QString& query) const {
    Reply reply = Send("GET", "/content/" + name + '?' + query);
    reply.Content = Json(reply.Content[u"data"]);
    return reply;
}

QString Client::Register() const {
    return At(Ask("registerDevice", Json::Object(), "key").Content, "sdk.token.accessToken").ToText();
}

void Client::SignIn(const QString& name) {
    const Json demo = ReadData("people.json")[u"demo"];
    const Reply login = Ask("login", demo, Register());
    Token = TextAt(login.Content, "sdk.token.accessToken");
    for (const Json& profile : At(login.Content, "account.profiles").Members())
        if (profile[u"name"].ToText() == name) {
            const Json input = Fields({{"profileId", profile[u"id"]}, {"entryPin", "2468"}});
            Token = TextAt(Ask("switchProfile", input).Content, "sdk.token.accessToken");
        }
}

QString Client::Code(const Reply& reply) const {
    if (const Json* code = reply.Content.Find(u"error"))
        return code->ToText();
    const auto& errors = reply.Content[u"errors"].Members();
    if (errors.empty())
        return {};
    const Json* code = errors[0].Find(u"code");
    return code ? code->ToText() : At(errors[0], "extensions.code").ToText();
}

} // namespace LocalService
