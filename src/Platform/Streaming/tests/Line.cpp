/*
 * Passes requests to a real HTTP client and spoils the answers for tests. A silent port holds a
 * request back, and a refused path gets a status of the test's choice. The body is kept until its
 * bits could have crossed a line of the set rate.
 */
#include "Line.h"

namespace Testing {

namespace {
class SlowResponse final : public System::HttpResponse {
public:
    SlowResponse(Ref<Line> line, Ref<System::HttpResponse> whole) : line_(line), whole_(whole) {
        Status = whole->Status;
    }

    Task<QByteArray> Body(CancellationToken cancellation) override {
        constexpr TimeSpan Step = 50ms;
        // Taken before the fetch, which thus counts as time on the line: 125,000 bytes at
        // 1,000,000 bits per second take one second in all.
        TimeSpan last = Clock::Elapsed();
        const QByteArray body = co_await whole_->Body(cancellation);
        for (double bits = double(body.size()) * 8; bits > 0 && line_->BitsPerSecond;) {
            co_await Delay(Step, cancellation);
            const TimeSpan now = Clock::Elapsed(); // a busy machine does not make the line slower
            bits -= *line_->BitsPerSecond * ToSeconds(now - std::exchange(last, now));
        }
        co_return body;
    }

private:
    Ref<Line> line_;
    Ref<System::HttpResponse> whole_;
};
} // namespace

Task<Ref<System::HttpResponse>> Line::Send(
    System::HttpRequest request, CancellationToken cancellation, System::Until until
) {
    if (SilentPorts.contains(request.Url.port()))
        co_await Wait(Completion<>().Task(), cancellation);
    const bool isRefused = !Refused.isEmpty() && request.Url.path().contains(Refused);
    if (isRefused)
        request.Url.setPath("/none");
    const auto response = New<SlowResponse>(Ref(this), co_await http_->Send(request, cancellation, until));
    if (isRefused)
        response->Status = Refusal;
    co_return response;
}

} // namespace Testing
