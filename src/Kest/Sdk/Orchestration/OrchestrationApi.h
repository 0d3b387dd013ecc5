#pragma once
// OrchestrationApi: the orchestration service as the application uses it. Requests.h lists what it can do.
//     auto input = New<Models::LoginInput>();
//     input->Email = email;
//     input->Password = password;
//     auto login = co_await session->Orchestration->QueryAsync(Requests::LoginRequest, input, cancellation);
// An input that lacks something fails before anything is sent, with ArgumentFailure.

#include "OrchestrationManager.h"

namespace Kest::Sdk::Orchestration {

class IOrchestrationApi : public IQueries {}; // fails with an ApiException

class OrchestrationApi : public Object, public IOrchestrationApi {
public:
    OrchestrationApi(Ref<IOrchestrationManager> manager, Ref<ServiceCaller> caller);

    Task<Ref<GraphQl::GraphQlResponse>> SendAsync(
        RequestRow request, Ref<Record> input, CancellationToken cancellation
    ) override;

private:
    Ref<IOrchestrationManager> manager_;
    Ref<ServiceCaller> caller_;
};

} // namespace Kest::Sdk::Orchestration
