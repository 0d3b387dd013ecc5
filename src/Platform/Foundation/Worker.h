#pragma once
// OnWorker: runs a plain function on the thread pool, for long computations and blocking calls.
//     auto answer = co_await OnWorker([text] { return FromJson<Answer>(Json::Parse(text)); });

#include "Completion.h"
#include "MainThread.h"

#include <memory>
#include <QThreadPool>

namespace Foundation {

namespace Detail {
// One function on its way to a worker and back. Its captures and its result end on the main thread.
template <class Work, class Result>
class WorkerJob {
public:
    explicit WorkerJob(Work work) : work_(std::move(work)) {}

    Task<Result> Done() const { return done_.Task(); }

    void RunOnWorker() {
        try {
            if constexpr (std::is_void_v<Result>)
                work_();
            else
                result_.emplace(work_());
        } catch (...) {
            failure_ = std::current_exception();
        }
    }

    void Finish() {
        if (failure_)
            done_.Fail(failure_);
        else if constexpr (std::is_void_v<Result>)
            done_.Set();
        else
            done_.Set(std::move(*result_));
    }

private:
    Work work_;
    Completion<Result> done_;
    std::optional<Storable<Result>> result_;
    std::exception_ptr failure_;
};
} // namespace Detail

template <class Work>
auto OnWorker(Work work) {
    using Result = std::invoke_result_t<Work&>;
    static_assert(!std::is_base_of_v<AnyTask, Result>, "A worker runs plain functions, never coroutines.");
    using Job = Detail::WorkerJob<Work, Result>;
    auto* job = new Job(std::move(work));
    Task<Result> done = job->Done();
    QThreadPool::globalInstance()->start([job] {
        job->RunOnWorker();
        Post([job] {
            std::unique_ptr<Job> owned(job);
            job->Finish();
        });
    });
    return done;
}

} // namespace Foundation
