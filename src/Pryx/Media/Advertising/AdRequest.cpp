/*
 * Sends one request to an ad server under the app's user agent and hands back the response, or
 * fails.
 */
#include "AdRequest.h"

#include "Pryx/Core/EnvironmentHelper.h"
#include "Pryx/Core/HttpExtensions.h"

namespace Pryx::Media::Advertising {

// The parameters are taken by value, as the coroutine may go on after the caller's arguments are
// gone.
Task<Ref<System::HttpResponse>> SendAdRequestAsync(
    Ref<System::IHttpClient> http, QUrl uri, System::Until until, CancellationToken cancellation
) {
    System::HttpRequest request{.Url = uri};
    request.Headers.Add("User-Agent", Core::EnvironmentHelper::UserAgent().toUtf8());
    const Core::SendOptions options{.RetryStrategy = New<Core::NoRetryStrategy>(), .CompletionOption = until};
    const auto response = co_await Core::HttpExtensions::SendAsync(http, request, cancellation, options);
    // Whole-number division: 204 gives 2 and passes, 302 gives 3 and throws.
    if (response->Status / 100 != 2)
        throw Failure(QStringLiteral("The ad server answered with the status %1.").arg(response->Status));
    co_return response;
}

} // namespace Pryx::Media::Advertising
