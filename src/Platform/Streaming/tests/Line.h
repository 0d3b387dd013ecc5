#pragma once
// Line: a line to the streaming service that gets slow, loses servers and refuses files when the test says
// so.

#include "Platform/System/HttpClient.h"

namespace Testing {

class Line : public Object, public System::IHttpClient {
public:
    Task<Ref<System::HttpResponse>> Send(
        System::HttpRequest request, CancellationToken cancellation, System::Until until
    ) override;

    std::optional<double> BitsPerSecond; // none: as fast as the machine
    QSet<int> SilentPorts;               // servers that take requests and never answer
    QString Refused;                     // files whose address contains it
    int Refusal = 404;                   // what they are answered with

private:
    Ref<System::IHttpClient> http_ = System::MakeHttpClient();
};

} // namespace Testing
