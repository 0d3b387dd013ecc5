#include "HttpStack.h"

#include "Kest/Sdk/Errors/ServiceExceptions.h"
#include "Platform/System/WebAddress.h"

namespace Kest::Sdk {

HttpStack::HttpStack(Ref<System::IHttpClient> http) : http_(std::move(http)) {
    Require("http", http_);
}

Task<Ref<System::HttpResponse>> HttpStack::RequestAsync(
    System::HttpRequest request,
    std::optional<TimeSpan> timeout,
    Ref<HttpServerDataCollector> observer,
    CancellationToken cancellation,
    System::Until until
) {
    if (request.Url.isEmpty())
        throw ArgumentNull("requestUri");
    if (request.Method.isEmpty())
        throw ArgumentNull("requestMethod");
    System::HttpHeaders headers = DefaultHeaders;
    for (const System::HttpHeader& header : request.Headers)
        headers.Add(header.Name, header.Value);
    request.Headers = std::move(headers);
    request.Limit = Forever;
    if (observer)
        observer->OnAttemptRequest(request.Url, request.Method);

    const CancellationSource sending(cancellation); // ends a late transfer too
    try {
        const auto sent = http_->Send(std::move(request), sending.Token(), until);
        const auto response = co_await Wait(sent, {}, timeout.value_or(DefaultTimeout));
        if (observer)
            observer->OnResponseCompleted(*response);
        co_return response;
    } catch (const TimeoutFailure&) {
        if (observer)
            observer->OnTimeout();
        const auto late = std::make_exception_ptr(TimeoutFailure("Request timed out."));
        sending.Cancel();
        throw Services::NetworkTimeoutException(Caught(late));
    } catch (const System::NetworkFailure&) {
        if (observer)
            observer->OnNetworkError();
        const Net::ConnectivityException lost(Caught::Current());
        throw Services::NetworkException(Caught(std::make_exception_ptr(lost)));
    } catch (const Cancelled&) {
        if (observer)
            observer->OnCanceled();
        throw;
    }
}

bool HttpStack::MayKnowToken(const QUrl& address) const {
    for (const auto& service : services_)
        for (const auto& [name, endpoint] : service->Endpoints)
            if (const QUrl own(endpoint ? endpoint->Href : QString());
                System::IsSameOrigin(address, own) || System::IsSameSite(address, own))
                return true;
    return false;
}

} // namespace Kest::Sdk
