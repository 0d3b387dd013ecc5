#include "ServiceAnswer.h"

namespace Kest::Sdk {

// The body as one of the failures, if it has a reason of that code. A body of another shape has none.
template <class F>
static std::optional<F> ReadWithReason(const ServiceAnswer& answer, QStringView code) {
    F failure;
    try {
        failure.Read(Json::Parse(answer.Body));
    } catch (const JsonFailure&) {
        return {};
    }
    return failure.HasReason(code) ? std::optional(failure) : std::nullopt;
}

template <class F>
static std::exception_ptr Pointer(const std::optional<F>& failure) {
    return failure ? std::make_exception_ptr(*failure) : nullptr;
}

static std::exception_ptr FindUnauthorized(const ServiceAnswer& answer) {
    const QStringView code = u"access-token.invalid";
    const auto failure = ReadWithReason<Services::EdgeUnauthorizedException>(answer, code);
    const bool byEdge = failure &&
        (failure->HasReason(code, u"auth.expired") || failure->HasReason(code, u"auth.invalidated"));
    return byEdge ? Pointer(failure) : nullptr;
}

static std::exception_ptr FindBlocked(const ServiceAnswer& answer) {
    if (answer.Headers.Value("Content-Type").compare("text/html", Qt::CaseInsensitive) != 0)
        return Pointer(ReadWithReason<Services::RequestBlockedException>(answer, u"forbidden"));
    const bool byService = !answer.Headers.Value("X-Request-Id").isNull();
    return byService ? nullptr : std::make_exception_ptr(Services::RequestBlockedException());
}

static std::exception_ptr FindThrottled(const ServiceAnswer& answer) {
    auto failure = ReadWithReason<Services::TemporarilyThrottledException>(answer, u"throttled");
    bool isNumber = false;
    const int duration = answer.Headers.Value("X-Rate-Limit-Duration").toInt(&isNumber);
    if (failure && isNumber)
        failure->ThrottleTimeout = duration;
    return Pointer(failure);
}

std::exception_ptr FindEdgeException(const ServiceAnswer& answer) {
    switch (answer.Status) {
    case 401: return FindUnauthorized(answer);
    case 403: return FindBlocked(answer);
    case 429: return FindThrottled(answer);
    default: return nullptr;
    }
}

std::exception_ptr FindPlatformException(const ServiceAnswer& answer) {
    if (answer.Status < 400)
        return nullptr;
    if (answer.Status < 500)
        if (const auto outdated = Pointer(ReadWithReason<Services::ClientUpgradeRequiredException>(
                answer, u"platform.client.upgrade.required"
            )))
            return outdated;
    const auto unsupported =
        ReadWithReason<Services::ClientUnsupportedFeatureException>(answer, u"client.unsupported-feature");
    if (!unsupported)
        return nullptr;
    const auto reason = FindReason(unsupported->Reasons, u"client.unsupported-feature");
    if (!IsBlank(reason->Description))
        return Pointer(unsupported);
    return std::make_exception_ptr(Services::ServiceRequestException(
        "Client unsupported feature error case is null or whitespace", Caught(Pointer(unsupported))
    ));
}

std::exception_ptr GetCommonServiceException(const ServiceAnswer& answer) {
    const auto failure = FindEdgeException(answer);
    return failure ? failure : std::make_exception_ptr(Services::ServiceRequestException());
}

} // namespace Kest::Sdk
