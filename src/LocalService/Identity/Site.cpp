/*
 * Answers the guest routes for the site's configuration, for one legal document and for joining
 * mailing lists, and holds the consent functions behind them. The texts come from one data file
 * for each of two languages; the request's "langPref" picks the file for the configuration.
 * Consents take one path: they are checked against the English file, then stored in the server's
 * state under the e-mail address.
 */
#include "Site.h"

#include "Module.h"

namespace LocalService {

namespace {
constexpr char English[] = "documents.json";
constexpr char German[] = "documents.de.json";

bool Has(const Json& list, QStringView member, const Json& wanted) {
    return std::ranges::any_of(list.Members(), [&](const Json& item) {
        return item[member].ToText() == wanted.ToText();
    });
}

// The texts of the documents have an address of their own.
Json WithoutDocuments(const Json& json) {
    // Leaves and empty containers come back unchanged, which ends the recursion. Members named
    // "legalDoc" are dropped at whatever depth they stand.
    if (json.Members().empty())
        return json;
    Json rest = json.GetKind() == Json::Kind::Array ? Json::Array() : Json::Object();
    for (const Json& member : json.Members())
        if (member.Name != "legalDoc")
            rest.Add(member.Name, WithoutDocuments(member));
    return rest;
}

Answer Site(Server&, const Request& request) {
    const Json documents = WithoutDocuments(DocumentsFor(request));
    const QString asked = request.Value("countryCode");
    // A country in the request wins over the one in the session data.
    const QString country =
        asked.isEmpty() ? TextAt(ReadData("session.json"), "location.countryCode") : asked;
    const Json adult = Fields({{"minAge", "18"}, {"maxAge", "150"}, {"country", country}});
    return WithData(Fields({
        {"compliance",
         Fields(
             {{"defaultAgeBand", "ADULT"},
              {"defaultCountryCode", country},
              {"ageBands", Fields({{"ADULT", adult}})}}
         )},
        {"legal", Fields({{"ADULT", Fields({{"disclosures", documents[u"legal"]}})}})},
        {"marketing", Fields({{"ADULT", Fields({{"entities", documents[u"marketing"]}})}})},
    }));
}

Answer Document(Server&, const Request& request) {
    // The code alone decides, not the language asked for: a code found only in the German file is
    // met in the second round.
    for (const char* file : {English, German})
        for (const Json& disclosure : ReadData(file)[u"legal"].Members())
            for (const Json& link : At(disclosure, "content.links").Members())
                if (link[u"documentCode"].ToText() == request.Parts["code"])
                    return WithData(
                        Fields({{"text", At(link, "legalDoc.documentText")}, {"links", Json::Array()}})
                    );
    throw Refusal(400, "UNABLE_TO_GET_LEGAL_DOCUMENTS", "There is no such document.");
}

Answer Marketing(Server& server, const Request& request) {
    const Json content = request.Content();
    const QString email = TextAt(content, "profile.email");
    // An empty address fails here too, before anything is recorded.
    if (!email.contains('@'))
        throw Refusal(400, "INVALID_VALUE", "This is no e-mail address.");
    RecordConsents(server, email, content);
    return WithData(Fields({{"broadcasts", Json::Array()}}));
}
} // namespace

const Json& DocumentsFor(const Request& request) {
    // "de" and "de-AT" give German; anything else, also a missing preference, gives English.
    return ReadData(request.Value("langPref").startsWith("de") ? German : English);
}

void CheckConsents(const Json& content) {
    const Json& documents = ReadData(English);
    for (const Json& status : content[u"marketing"].Members())
        if (!Has(documents[u"marketing"], u"code", status[u"code"]) ||
            !Has(documents[u"marketing"], u"textId", status[u"textID"]))
            throw Refusal(400, "MARKETING_LIST_INVALID", "There is no such mailing list.");
    // These are bare codes, while the marketing entries above are objects.
    for (const Json& code : content[u"legalAssertions"].Members())
        if (!Has(documents[u"legal"], u"disclosureCode", code))
            throw Refusal(400, "UNABLE_TO_RECORD_LEGAL", "There is no such disclosure.");
}

void RecordConsents(Server& server, const QString& email, const Json& content) {
    // Comes first, so that a refused request leaves the state as it was.
    CheckConsents(content);
    // In lower case, so that two spellings of an address share one record.
    Dict<bool>& consents = server.State.Consents[email.toLower()];
    for (const Json& status : content[u"marketing"].Members())
        consents[status[u"code"].ToText()] = status[u"subscribed"].ToBool();
    // An assertion can only be set to true here; marketing entries can also be withdrawn.
    for (const Json& code : content[u"legalAssertions"].Members())
        consents[code.ToText()] = true;
    server.State.Changed();
}

void AddSite(Server& server) {
    AddGuestRoute(server, "GET", "/configuration/site", Site);
    // Document reads the part in braces as request.Parts["code"].
    AddGuestRoute(server, "GET", "/document/{code}", Document);
    AddGuestRoute(server, "POST", "/marketing", Marketing);
}

} // namespace LocalService
