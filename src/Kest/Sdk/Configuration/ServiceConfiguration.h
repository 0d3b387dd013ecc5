#pragma once
// ServiceConfiguration: what the configuration document says of any service. Services with settings of their
// own have them in SectionConfigurations.h.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

// Where and how to ask for one operation
struct ServiceEndpoint : RecordOf<ServiceEndpoint> {
    QString Method = "GET";
    bool IsTemplated = false;
    QString Href; // with placeholders in braces, like the headers
    std::optional<TimeSpan> Timeout;
    Dict<QString> Headers{std::initializer_list<Dict<QString>::Entry>()};
    Dict<QString> OptionalHeaders; // an offer: see Operation

    bool RequiresAuthorizationHeader() const { return Headers.Find("Authorization"); }

    RECORD(
        FIELD(Method, "method"),
        FIELD(IsTemplated, "templated"),
        FIELD(Href, "href"),
        FIELD(Timeout, "timeout", Seconds),
        FIELD(Headers, "headers", SkipNull),
        FIELD(OptionalHeaders, "optionalHeaders")
    )
};

// The section "client" of a service.
struct ClientConfiguration : RecordOf<ClientConfiguration> {
    Dict<Ref<ServiceEndpoint>> Endpoints{std::initializer_list<Dict<Ref<ServiceEndpoint>>::Entry>()};

    RECORD(FIELD(Endpoints, "endpoints", SkipNull))
};

struct ServiceConfiguration : RecordOf<ServiceConfiguration> {
    Ref<ClientConfiguration> Client;

    RECORD(FIELD(Client, "client"))
};

struct RetryPolicy : RecordOf<RetryPolicy> {
    TimeSpan RetryBasePeriod{};
    double RetryMultiplier = 0;
    int RetryMaxAttempts = 0;
    std::optional<TimeSpan> RetryMaxPeriod;

    RECORD(
        FIELD(RetryBasePeriod, "retryBasePeriod", Seconds),
        FIELD(RetryMultiplier, "retryMultiplier"),
        FIELD(RetryMaxAttempts, "retryMaxAttempts"),
        FIELD(RetryMaxPeriod, "retryMaxPeriod", Seconds)
    )
};

} // namespace Kest::Sdk
