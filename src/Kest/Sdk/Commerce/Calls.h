#pragma once
// What the operations of this folder share beside ServiceCaller.

#include "Kest/Sdk/Net/ServiceCaller.h"

namespace Kest::Sdk {

// An answer without such a member is as unreadable as one that is no JSON.
template <class T>
void Expect(const T& member, const char* name) {
    if (IsAbsent(member))
        throw JsonFailure(QString("The answer lacks \"%1\".").arg(name));
}

// Enumerations are also read from numbers, which may name no member.
template <class E>
bool IsKnown(E value) {
    return InfoOf<E>().Find(int(value));
}

// In place of Gives, with a look at the record before anybody relies on it.
template <class T, void Check(T&)>
AnswerRow GivesChecked(int status) {
    return {status, status, [](const QByteArray& body) -> Ref<Object> {
                const auto content = FromJson<T>(Detail::ParseContent(body));
                Check(*content);
                return content;
            }};
}

// Adds name=value to the query of the operation's configured address.
inline void AddToQuery(
    ServiceRequest& request, const ServiceEndpoint& endpoint, const QString& name, const QString& value
) {
    if (request.Href.isNull())
        request.Href = endpoint.Href;
    request.Href += QString("%1%2={%2}").arg(request.Href.contains(u'?') ? "&" : "?", name);
    request.InAddress[name] = value;
}

} // namespace Kest::Sdk
