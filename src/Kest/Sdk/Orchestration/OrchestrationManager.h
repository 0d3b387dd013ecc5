#pragma once
// OrchestrationManager: sends the operations of the orchestration service, and acts on what comes with an
// answer: a new token becomes the active one, a device grant is kept.

#include "Kest/Sdk/Net/ServiceCaller.h"
#include "Kest/Sdk/Token/AccessContext.h"
#include "Models/Device.h"
#include "Request.h"

namespace Kest::Sdk::Orchestration {

// Where tokens and grants are kept.
class IGrantedAccess {
public:
    virtual ~IGrantedAccess() = default;

    virtual QString RefreshToken() const = 0; // the current one; null without any
    virtual CancellationToken WhileUserStays() const = 0;
    virtual Task<> SetActiveTokenAsync(
        Ref<AccessContext> context, bool isAuthorized, Ref<Models::Session> updatedSession
    ) = 0;
    virtual Task<> SetDeviceGrantAsync(Ref<Grant> grant) = 0;
};

class IOrchestrationManager : public IQueries { // fails as the service layer does
public:
    virtual Task<Ref<GraphQl::GraphQlResponse>> RegisterDeviceAsync(
        Ref<Models::RegisterDeviceInput> input, QString clientApiKey, CancellationToken cancellation = {}
    ) = 0;
};

class OrchestrationManager : public Object, public IOrchestrationManager {
public:
    OrchestrationManager(Ref<ServiceCaller> caller, Ref<IGrantedAccess> access);

    Task<Ref<GraphQl::GraphQlResponse>> SendAsync(
        RequestRow request, Ref<Record> input, CancellationToken cancellation
    ) override;
    Task<Ref<GraphQl::GraphQlResponse>> RegisterDeviceAsync(
        Ref<Models::RegisterDeviceInput> input, QString clientApiKey, CancellationToken cancellation
    ) override;

private:
    Task<Ref<GraphQl::GraphQlResponse>> ReadAsync(
        RequestRow request, ServiceAnswer answer, CancellationToken user
    );
    Task<> ActOnAsync(Ref<GraphQl::SdkExtensions> extensions, CancellationToken user);

    Ref<ServiceCaller> caller_;
    Ref<IGrantedAccess> access_;
};

} // namespace Kest::Sdk::Orchestration
