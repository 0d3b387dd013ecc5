#pragma once
// ActionGrants: what the user has proven in this run and need not prove again. A grant stands for the
// password, so it is never stored.

#include "Kest/Sdk/Orchestration/Requests.h"

#include <map>

namespace Pryx::Logic {

using Kest::Sdk::Orchestration::Models::AuthenticateReason;

class ActionGrants : public Object {
public:
    explicit ActionGrants(Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService)
        : orchestrationService_(std::move(orchestrationService)) {
        REQUIRE(orchestrationService_);
    }

    // With the password of the user. The grant is also kept for its reasons.
    Task<QString> AuthenticateForActionGrantAsync(
        QString email, QString password, List<AuthenticateReason> reasons, CancellationToken cancellation
    ) {
        using namespace Kest::Sdk::Orchestration;
        const auto input = New<Models::AuthenticateInput>();
        input->Email = email;
        input->Password = password;
        input->Reasons = reasons;
        const auto& request = Requests::AuthenticateForActionGrantRequest;
        const auto result = co_await orchestrationService_->QueryAsync(request, input, cancellation);
        const QString grant = result ? result->ActionGrant : QString();
        Set(grant, reasons);
        co_return grant;
    }

    void Set(const QString& grant, const List<AuthenticateReason>& reasons) {
        if (!grant.isEmpty())
            for (const AuthenticateReason reason : reasons)
                grants_[reason] = grant;
    }

    // A grant that is good for all of the reasons; null when there is none.
    QString Get(const List<AuthenticateReason>& reasons) const {
        QString common;
        for (const AuthenticateReason reason : reasons) {
            const auto found = grants_.find(reason);
            if (found == grants_.end() || (!common.isNull() && common != found->second))
                return {};
            common = found->second;
        }
        return common;
    }

    void Clear() { grants_.clear(); }

private:
    Ref<Kest::Sdk::Orchestration::IQueries> orchestrationService_;
    std::map<AuthenticateReason, QString> grants_;
};

} // namespace Pryx::Logic
