#pragma once

#include "Platform/System/HttpClient.h"

namespace Pryx::Media::Advertising {

// One GET to an ad server, never repeated, since each request may be counted. A status outside 2xx fails.
Task<Ref<System::HttpResponse>> SendAdRequestAsync(
    Ref<System::IHttpClient> http, QUrl uri, System::Until until, CancellationToken cancellation = {}
);

} // namespace Pryx::Media::Advertising
