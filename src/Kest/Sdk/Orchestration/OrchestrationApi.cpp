#include "OrchestrationApi.h"

namespace Kest::Sdk::Orchestration {

static const GraphQlErrorCases NoCases;

OrchestrationApi::OrchestrationApi(Ref<IOrchestrationManager> manager, Ref<ServiceCaller> caller)
    : manager_(std::move(manager)),
      caller_(std::move(caller)) {}

Task<Ref<GraphQl::GraphQlResponse>> OrchestrationApi::SendAsync(
    RequestRow request, Ref<Record> input, CancellationToken cancellation
) {
    CheckInput(request, input);
    auto send = [this, request, input, cancellation]() -> Task<Ref<GraphQl::GraphQlResponse>> {
        co_return co_await manager_->SendAsync(request, input, cancellation);
    };
    const Operation operation{// outlives the call, which is awaited here
                              .Api = ApiEvents::OrchestrationQuery,
                              .GraphQlCases = request.NamesErrors ? request.ErrorCases : &NoCases
    };
    co_return co_await caller_->RunAsync(this, operation, std::move(send), {}, request.Name);
}

} // namespace Kest::Sdk::Orchestration
