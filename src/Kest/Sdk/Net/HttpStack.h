#pragma once
// HttpStack: sends all requests of a session. Every status is a response; without an answer it throws
// NetworkException or NetworkTimeoutException. Operations of the service go through ServiceCaller, other
// addresses come here directly.

#include "Kest/Sdk/Configuration/ServiceConfiguration.h"
#include "Kest/Sdk/Logging/HttpServerDataCollector.h"

namespace Kest::Sdk {

class HttpStack : public Object {
public:
    static constexpr TimeSpan DefaultTimeout = 30s;

    explicit HttpStack(Ref<System::IHttpClient> http);

    System::HttpHeaders DefaultHeaders; // of every request; complete before the first one

    // The time counts until the body is there, or only the headers when nobody waits for more.
    Task<Ref<System::HttpResponse>> RequestAsync(
        System::HttpRequest request, // its limit is not used
        std::optional<TimeSpan> timeout = {},
        Ref<HttpServerDataCollector> observer = {},
        CancellationToken cancellation = {},
        System::Until until = System::Until::Body
    );

    // Each service that is called must be added. Playlists and answers may name any address: the access token
    // goes only to the sites of these services.
    void AddService(Ref<ClientConfiguration> service) { services_.push_back(std::move(service)); }
    bool MayKnowToken(const QUrl& address) const;

private:
    Ref<System::IHttpClient> http_;
    std::vector<Ref<ClientConfiguration>> services_;
};

} // namespace Kest::Sdk
