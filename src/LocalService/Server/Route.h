#pragma once
// Route: one address of the service. The table of all routes is also the table of endpoints in the document
// that tells the client where everything is, so each stands in one place.

#include "Exchange.h"

#include <QRegularExpression>

namespace LocalService {

// Who may call, by the token in the header Authorization.
enum class Caller {
    Anyone,
    Application, // the client's own key
    Device,      // an access token, of an account or not
    Account,     // an access token of an account
    Identity     // an identity token
};

// How a refusal is written.
enum class ErrorForm {
    Service, // {"errors": [{"code": …, "description": …}]}
    Grant    // {"error": …, "error_description": …}, as for tokens
};

struct Route {
    QString Endpoint; // its name in the client's document, "account/getUserProfile"; empty: not named there
    QByteArray Method;
    QString Path; // "/profiles/{profileId}?limit={limit}"; the client fills in what stands in braces
    Caller Who = Caller::Anyone;
    std::function<Answer(const Request& request)> Run;
    QByteArray BodyType = "application/json";
    ErrorForm Form = ErrorForm::Service;
    std::function<Task<>(const Request& request)> Hold; // keeps the request open until there is an answer
};

// A call of one of the graph's operations.
struct GraphCall {
    const Request& Http;
    Json Variables;
    Json Sdk = Json::Object(); // what to tell the client's session beside the data: a token, a grant

    const Json& Input() const { return Variables[u"input"]; }
};

class Routes {
public:
    struct Match {
        const Route* Route = nullptr;
        QHash<QString, QString> Parts;
        bool IsOtherMethod = false; // the address is there, but not for this method
    };

    void Add(Route route, std::function<Answer(const Request& request)> run);
    // An operation of the graph, named like the field that it answers. A Refusal becomes an error in the
    // graph's form.
    void Add(const QString& operation, Caller who, std::function<Json(GraphCall& call)> run);

    Match Find(const Request& request) const;
    Json Endpoints(const QString& service, const QString& origin)
        const; // by their names, as the client reads them

private:
    struct Entry {
        Route Route;
        QRegularExpression Pattern;
    };

    std::vector<std::unique_ptr<Entry>> entries_;
};

} // namespace LocalService
