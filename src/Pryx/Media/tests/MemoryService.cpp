/*
 * Answers requests from a table of files, where a missing path gives a null body and thus 404,
 * while an empty file still counts as found.
 */
#include "MemoryService.h"

namespace Testing {

namespace {
class Response final : public System::HttpResponse {
public:
    explicit Response(QByteArray body) : body_(std::move(body)) { Status = body_.isNull() ? 404 : 200; }

    Task<QByteArray> Body(CancellationToken) override { co_return body_; }

private:
    QByteArray body_;
};
} // namespace

Task<Ref<System::HttpResponse>> MemoryService::Send(
    System::HttpRequest request, CancellationToken cancellation, System::Until
) {
    const QString path = request.Url.path().mid(1);
    // Noted before the wait, so a test sees requests still held.
    Requests += path;
    UserAgent = request.Headers.Value("User-Agent");
    co_await Wait(held_.Task(), cancellation);
    co_return New<Response>(Files.value(path));
}

} // namespace Testing
