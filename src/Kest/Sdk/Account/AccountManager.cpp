#include "AccountManager.h"

namespace Kest::Sdk::Account {

AnswerRow GivesAccountGrant(int status) {
    return {status, status, [](const QByteArray& body) -> Ref<Object> {
                const auto grant = New<Grant>("account");
                Fill(*grant, Detail::ParseContent(body));
                return grant;
            }};
}

Task<ServiceAnswer> AccountManager::CallAsync(
    const Operation& operation, ServiceRequest request, CancellationToken cancellation, QString modeToAdd
) {
    const Json extraData = request.ExtraData;
    auto call = [=, this, &operation, request = std::move(request)]() -> Task<ServiceAnswer> {
        co_return co_await SendAsync(operation, request, cancellation, modeToAdd);
    };
    return service_->RunAsync(this, operation, std::move(call), extraData);
}

Task<ServiceAnswer> AccountManager::SendAsync(
    const Operation& operation, ServiceRequest request, CancellationToken cancellation, QString modeToAdd
) {
    return Async(this, [=, this, &operation, request = std::move(request)]() -> Task<ServiceAnswer> {
        const ServiceAnswer answer = co_await service_->SendAsync(operation, request, cancellation);
        if (const auto grant = answer.As<Grant>())
            co_await tokens_->ExchangeGrantAsync(grant, modeToAdd, cancellation);
        co_return answer;
    });
}

} // namespace Kest::Sdk::Account
