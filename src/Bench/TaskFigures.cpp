#include "Figures.h"

namespace Bench {

static constexpr int Calls = 1'000'000;

[[gnu::noinline]] static Task<int> AddLater(int a, int b) {
    co_return a + b;
}

[[gnu::noinline]] static int Add(int a, int b) {
    asm volatile(""); // so that the call remains
    return a + b;
}

static Task<int> AwaitCalls() {
    int sum = 0;
    for (int i = 0; i < Calls; ++i)
        sum = co_await AddLater(sum, i & 1);
    co_return sum;
}

static int MakeCalls() {
    int sum = 0;
    for (int i = 0; i < Calls; ++i)
        sum = Add(sum, i & 1);
    return sum;
}

void MeasureTasks() {
    const auto timeOfOne = [](const std::function<int()>& run) {
        int sum = 0;
        const double time = Milliseconds([&] { sum = run(); }) * 1e6 / Calls;
        if (sum != Calls / 2)
            throw InvalidOperation("The calls have gone wrong.");
        return time;
    };
    Compare({
        .Name = "awaited call",
        .Unit = "ns",
        .Ours = [=] { return timeOfOne([] { return RunToEnd(AwaitCalls()); }); },
        .Baseline = "plain call",
        .Theirs = [=] { return timeOfOne(MakeCalls); },
    });
}

} // namespace Bench
