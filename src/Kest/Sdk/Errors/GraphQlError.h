#pragma once
// The errors of a GraphQL answer and the failure that they become.

#include "ServiceExceptions.h"

namespace Kest::Sdk {

struct GraphQlErrorExtension : RecordOf<GraphQlErrorExtension> {
    QString Code;

    RECORD(FIELD(Code, "code"))
};

struct GraphQlErrorLocation : RecordOf<GraphQlErrorLocation> {
    int Line = 0;
    int Column = 0;

    RECORD(FIELD(Line, "line"), FIELD(Column, "column"))
};

struct GraphQlError : RecordOf<GraphQlError> {
    QString Message;
    Ref<GraphQlErrorExtension> Extensions;
    List<Ref<GraphQlErrorLocation>> Locations;
    List<QString> Path;
    QString Code;
    QString Description;

    RECORD(
        FIELD(Message, "message"),
        FIELD(Extensions, "extensions"),
        FIELD(Locations, "locations"),
        FIELD(Path, "path"),
        FIELD(Code, "code"),
        FIELD(Description, "description")
    )
};

namespace Services {
// Errors with a message are kept as such, those without one become reasons.
struct GraphQlServiceException : ServiceException {
    explicit GraphQlServiceException(const List<Ref<GraphQlError>>& errors);

    QString GetDominantError() const; // the code that decides what the application sees; empty without one

    List<Ref<GraphQlError>> GraphQlErrors;
};
} // namespace Services

} // namespace Kest::Sdk
