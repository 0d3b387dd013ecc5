#pragma once
// TaskResultCacheManager<T>: a record of the service that the application cannot do without. When the service
// fails, the last answer serves: of this run, else of an earlier one from its file, else one of the package.
// It is tried again only while it fails quickly: nobody waits for a silent line twice.

#include "JsonFileService.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Core/ConcurrentTaskManager.h"
#include "Pryx/Core/HttpExtensions.h"

namespace Pryx::Logic {

template <class T>
class TaskResultCacheManager final : public Object, public Core::ITaskManager<Ref<T>> {
public:
    using Request = std::function<Task<Ref<T>>(CancellationToken)>;

    static constexpr TimeSpan RetryInterval = 500ms; // after a failure of the network
    static constexpr TimeSpan Patience = 5s;         // for all attempts that are followed by another

    TaskResultCacheManager(
        Ref<JsonFileService> fileService,
        Request request,
        QString fileName,
        int maxRetries,
        QString localStaticResource = {}
    )
        : fileService_(std::move(fileService)),
          request_(std::move(request)),
          fileName_(std::move(fileName)),
          maxRetries_(maxRetries),
          localStaticResource_(std::move(localStaticResource)) {}

    // Callers at the same time share one request.
    Task<Ref<T>> GetValueAsync(CancellationToken cancellation = {}) override {
        return concurrentTaskManager_->GetValueAsync(std::move(cancellation));
    }
    void Dispose() override { concurrentTaskManager_->Dispose(); }

private:
    Task<Ref<T>> FetchAndPersistAsync(CancellationToken cancellation) {
        const auto fetched = co_await Settle(FetchAsync(cancellation));
        if (fetched.Failure)
            co_return co_await FallBackAsync(fetched.Failure, cancellation);
        result_ = co_await fetched.Work;
        co_await Try(
            fileService_->TryWriteFileAsync(fileName_, result_, cancellation),
            "Unable to keep a fetched resource: " + fileName_,
            false
        );
        co_return result_;
    }

    Task<Ref<T>> FetchAsync(CancellationToken cancellation) {
        const TimeSpan begun = Clock::Elapsed();
        for (int retries = 0;; ++retries) {
            const auto answered = co_await Settle(request_(cancellation));
            const bool isNetworkFailure = answered.template Failed<Core::NetworkFailedException>() ||
                answered.template Failed<Kest::Sdk::NetworkConnectionException>();
            if (!isNetworkFailure || retries >= maxRetries_ || Clock::Elapsed() - begun > Patience)
                co_return co_await answered.Work;
            co_await Delay(RetryInterval, cancellation);
        }
    }

    Task<Ref<T>> FallBackAsync(Caught failure, CancellationToken cancellation) {
        const QString context = result_
            ? "Unable to get resource. Falling back to previously stored cached value for resource: "
            : "Unable to get the task results. Attempting to fall back to a locally stored file: ";
        if (!Swallow(failure, context + fileName_))
            failure.Throw();
        if (result_)
            co_return result_;
        Ref<T> kept = co_await fileService_->TryReadFileAsync<T>(fileName_, cancellation);
        if (!kept && !localStaticResource_.isEmpty()) {
            Alert(
                "Unable to get resource. Falling back to static locally stored resource: " +
                    localStaticResource_,
                failure
            );
            kept = co_await fileService_->TryReadFileAsync<T>(localStaticResource_, cancellation);
        }
        if (!kept)
            failure.Throw();
        co_return kept;
    }

    Ref<JsonFileService> fileService_;
    Request request_;
    QString fileName_;
    int maxRetries_;
    QString localStaticResource_;
    const Ref<Core::ITaskManager<Ref<T>>> concurrentTaskManager_ =
        New<Core::ConcurrentTaskManager<Ref<T>>>([this](auto token) { return FetchAndPersistAsync(token); });
    Ref<T> result_; // the last one fetched
};

} // namespace Pryx::Logic
