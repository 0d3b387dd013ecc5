/*
 * Turns what a service says about a refusal into the reasons that the error mapping later
 * searches. A failure is built first and given the parsed body through Read afterwards; until then
 * its reasons are an empty list, not an absent one. GraphQL errors take another path and are
 * sorted in the constructor.
 */
#include "GraphQlError.h"

namespace Kest::Sdk {

Ref<ErrorReason> FindReason(const ErrorReasons& reasons, QStringView code, QStringView description) {
    for (const Ref<ErrorReason>& reason : reasons)
        if (reason->Code == code && (description.isNull() || reason->Description == description))
            return reason;
    return {};
}

namespace Services {

ServiceException::ServiceException(QString message, Caught inner)
    : Failure(std::move(message), std::move(inner)) {
    Reasons = ErrorReasons::Empty();
}

// A list of the service may be missing or hold nulls; the failure's own list holds neither.
template <class T>
static List<Ref<T>> ReadErrors(const Json& body) {
    if (body.IsNull())
        return List<Ref<T>>::Empty();
    const Json& errors = body[u"errors"];
    // A null field passes as an empty list, while {"errors": "x"} or a body that is itself an
    // array throws.
    const bool isList = errors.IsNull() || errors.GetKind() == Json::Kind::Array;
    if (body.GetKind() != Json::Kind::Object || !isList)
        throw JsonFailure("The body has no list of errors.");
    auto present = List<Ref<T>>::Empty();
    for (const Json& error : errors.Members())
        if (!error.IsNull())
            present.Add(FromJson<T>(error));
    return present;
}

void ServiceException::Read(const Json& body) {
    Reasons = ReadErrors<ErrorReason>(body);
}

static ErrorReasons ReadTokenError(const Json& body) {
    return {New<ErrorReason>(body[u"error"].ToText(), body[u"error_description"].ToText())};
}

void Token::TokenExchangeBadRequestException::Read(const Json& body) {
    Reasons = ReadTokenError(body);
    // True for {"error": "invalid_grant", "error_description": "expired-token"}; any other pair
    // sets it to false.
    IsTransient = HasReason(u"invalid_grant", u"expired-token"); // every sign-in runs out: nobody mends that
}

void Token::TokenExchangeUnauthorizedException::Read(const Json& body) {
    Reasons = ReadTokenError(body);
}

void Subscription::PartialCopyException::Read(const Json& body) {
    Errors = ReadErrors<PartialCopyError>(body);
    // Emptied first, so that a second Read does not add to the first. Both lists then hold the
    // same error objects.
    Reasons = ErrorReasons::Empty();
    for (const Ref<PartialCopyError>& error : Errors)
        Reasons.Add(error);
}

GraphQlServiceException::GraphQlServiceException(const List<Ref<GraphQlError>>& errors)
    : ServiceException("The service answered with errors.") {
    GraphQlErrors = List<Ref<GraphQlError>>::Empty();
    for (const Ref<GraphQlError>& error : errors) {
        if (!error)
            continue;
        if (IsBlank(error->Message)) {
            Reasons.Add(New<ErrorReason>(error->Code, error->Description));
            continue;
        }
        const bool hasCode = error->Extensions && !error->Extensions->Code.isNull();
        // Writes into the caller's record: its own code gives way to that of the extension or,
        // without one, to graphql-error.
        error->Code = hasCode ? error->Extensions->Code : "graphql-error";
        GraphQlErrors.Add(error);
    }
}

QString GraphQlServiceException::GetDominantError() const {
    // An error with a message wins even when one without a message came before it in the answer.
    if (!GraphQlErrors.empty())
        return GraphQlErrors[0]->Code;
    return Reasons.empty() || Reasons[0]->Code.isNull() ? QString("") : Reasons[0]->Code;
}

} // namespace Services

} // namespace Kest::Sdk
