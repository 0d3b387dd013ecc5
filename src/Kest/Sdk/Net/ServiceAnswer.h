#pragma once
// ServiceAnswer: what came back from one operation of the service, and the failures that any service or the
// edge in front of them may answer with.

#include "Kest/Sdk/Errors/ServiceExceptions.h"
#include "Platform/System/HttpClient.h"

namespace Kest::Sdk {

template <class T>
struct ListOf : Object {
    List<Ref<T>> Items;
};

struct ServiceAnswer {
    int Status = 0;
    System::HttpHeaders Headers;
    QUrl Url; // after redirects
    QByteArray Body;
    Ref<Object> Content; // what the operation's row for this status made of the body

    template <class T>
    Ref<T> As() const { // absent when another status has another content
        return Content.As<T>();
    }

    template <class T>
    List<Ref<T>> AsListOf() const {
        return Content.As<ListOf<T>>()->Items;
    }

    bool Flag(QByteArrayView header) const { // whether a header of that name says "true"
        return Headers.Value(header).trimmed().compare("true", Qt::CaseInsensitive) == 0;
    }
};

// Each gives the failure that it recognises, or null. They look at the body only when the status fits.
std::exception_ptr FindEdgeException(const ServiceAnswer& answer); // 401, 403 and 429
std::exception_ptr FindPlatformException(const ServiceAnswer& answer
); // this client is too old for what it asked
std::exception_ptr GetCommonServiceException(const ServiceAnswer& answer); // never null

} // namespace Kest::Sdk
