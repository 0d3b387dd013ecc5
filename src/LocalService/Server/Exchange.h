#pragma once
// What travels between a client and the service: a request, its answer, or a refusal.

#include "Platform/System/HttpClient.h"
#include "Tokens.h"

#include <QUrlQuery>

namespace LocalService {

struct Request {
    QByteArray Method;
    QString Path;
    QUrlQuery Query;
    System::HttpHeaders Headers;
    QByteArray Body;
    bool IsSecure = false;         // it came over TLS
    QHash<QString, QString> Parts; // of the path, by the names in the route: "profileId"
    Ref<Claims> Caller;            // what its token says; absent where the route asks for none

    Json Content() const;                      // the body; refused with 400 when it is no JSON object
    QString Value(const QString& name) const;  // of the query, decoded
    QString Needed(const QString& name) const; // the same; refused with 400 when it is missing
    QHash<QString, QString> Form() const;      // the body of a form post, taken as it stands
};

struct Answer {
    int Status = 200;
    QByteArray Body;
    QByteArray Type = "application/json";
    System::HttpHeaders Headers;
    std::function<QByteArray()> Make; // makes the body on a worker, where that takes long

    Answer() = default;
    explicit Answer(int status) : Status(status) {}
    Answer(const Json& content, int status = 200) : Status(status), Body(content.Write()) {}
};

// Thrown by a handler in place of an answer. The route's dialect decides how it is written.
struct Refusal : Failure {
    Refusal(int status, QString code, QString description = {})
        : Failure(description.isNull() ? code : std::move(description)),
          Status(status),
          Reason(std::move(code)) {}

    int Status;
    QString Reason;
};

// JSON in the order written: Fields({{"id", id}, {"names", Items({"a", "b"})}})
struct Member {
    const char* Name;
    Json Value;
};
Json Fields(std::initializer_list<Member> members);
Json Items(std::vector<Json> items);
Json Items(const QStringList& texts);
Json Merged(const Json& base, const Json& changes); // objects member by member, all else replaced

// A text that the request must hold, by its dotted path: "input.email". Refused with 400 when it is missing.
QString TextAt(const Json& content, const QString& path);
const Json& At(const Json& content, const QString& path); // a null value when it is not there
DateTime TimeOf(const QString& milliseconds); // since 1970; now, for a client that does not say or is ahead

} // namespace LocalService
