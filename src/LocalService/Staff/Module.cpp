#include "Module.h"

#include "LocalService/Server/Module.h"
#include "LocalService/Server/Server.h"

#include <QXmlStreamReader>

namespace LocalService {

namespace {
const Json& Staff() {
    return ReadData("staff.json");
}

// ---- Signing on

constexpr char TrustPath[] = "/adfs/services/trust/13/UsernameMixed";
constexpr char RelyingPartyPath[] = "/quenda-saml";
constexpr TimeSpan SignOnLifetime = 8h;

Tokens AssertionsOf(const Server& server) { // with a key of their own: no subscriber's token passes for one
    return Tokens(server.State.Key + "staff");
}

// The text of each element, by its name without the prefix.
QHash<QString, QString> ElementsOf(const QByteArray& xml) {
    QHash<QString, QString> texts;
    QXmlStreamReader reader(xml);
    for (QString name; !reader.atEnd();) {
        if (reader.readNext() == QXmlStreamReader::Characters)
            texts[name] += reader.text();
        else
            name = reader.isStartElement() ? reader.name().toString() : QString();
    }
    if (reader.hasError())
        throw Refusal(400, "malformed", reader.errorString());
    return texts;
}

Answer Authenticate(const Server& server, const Request& request) {
    if (!request.Headers.Value("Content-Type").startsWith("application/soap+xml"))
        throw Refusal(415, "unsupported-media-type");
    const auto envelope = ElementsOf(request.Body);
    if (!envelope["Action"].endsWith("/200512/RST/Issue") ||
        envelope["To"] != server.SecureOrigin() + TrustPath ||
        envelope["Address"] != server.SecureOrigin() + RelyingPartyPath)
        throw Refusal(400, "invalid-request");
    const Json& password = Staff()[u"passwords"][envelope["Username"].toLower()];
    if (password.IsNull() || password.ToText() != envelope["Password"])
        throw Refusal(500, "failed-authentication"); // the status of a SOAP fault
    Claims claims;
    claims.Account = envelope["Username"];
    const QString signature = AssertionsOf(server).Issue(TokenKind::Identity, claims, SignOnLifetime);
    Answer answer;
    answer.Type = "application/soap+xml";
    answer.Body = "<Envelope><Body><Assertion><SignatureValue>" + signature.toUtf8() +
        "</SignatureValue></Assertion></Body></Envelope>";
    return answer;
}

Answer Authorize(const Server& server, const Request& request) {
    if (request.Headers.Value("x-api-key") !=
        At(ReadData("application.json"), "sso.authorizationApiKey").ToText())
        throw Refusal(403, "forbidden");
    const QString signature = ElementsOf(QByteArray::fromBase64(request.Body))["SignatureValue"];
    const auto [state, claims] = AssertionsOf(server).Read(TokenKind::Identity, signature);
    if (state != Tokens::State::Valid)
        throw Refusal(401, "invalid-assertion");
    const Json lifetime = Fields(
        {{"created", (claims->Expires - SignOnLifetime).ToText()}, {"expires", claims->Expires.ToText()}}
    );
    return Fields({{"nameID", claims->Account}, {"lifetime", lifetime}});
}

// ---- Override files

void RequireAccessKey(const QString& key) {
    if (key != At(Staff(), "settings.plenarAccessKey").ToText())
        throw Refusal(403, "forbidden");
}

Answer ListFiles(const Server& server, const Request& request) {
    RequireAccessKey(request.Needed("accessKey"));
    Json files = Json::Array();
    for (const Json& file : Staff()[u"files"].Members()) {
        const QString url = server.Origin() + "/plenar/data/" + file[u"name"].ToText();
        files.Add(Fields({{"id", file[u"id"]}, {"name", file[u"name"]}, {"url", url}, {"info", file[u"info"]}}
        ));
    }
    return Fields({{"quillon", Fields({{"prod", Fields({{"files", files}})}})}, {"lumra", Json::Object()}});
}

Answer OverriddenDocument(const Server& server, const Request& request) {
    const Json options = Request{.Body = QByteArray::fromBase64(request.Parts["options"].toUtf8())}.Content();
    RequireAccessKey(TextAt(options, "accessKey"));
    const bool hasFiles = TextAt(options, "partner") == "quillon" && TextAt(options, "environment") == "prod";
    for (const Json& file : Staff()[u"files"].Members())
        if (hasFiles && file[u"id"].ToText() == TextAt(options, "id"))
            return Merged(ClientDocument(server), file[u"changes"]);
    throw Refusal(404, "not-found");
}
} // namespace

void AddStaff(Server& server) {
    const auto add = [&server](const char* method, const QString& path, auto answer) {
        const auto run = [&server, answer](const Request& request) { return answer(server, request); };
        server.Routes.Add({.Method = method, .Path = path}, run);
    };
    add("POST", TrustPath, Authenticate);
    add("POST", RelyingPartyPath, Authorize);
    add("GET", "/plenar/data/config-list", ListFiles);
    add("GET", QString("/plenar/sdk-config/{options}/{host}") + ClientDocumentPath, OverriddenDocument);
}

} // namespace LocalService
