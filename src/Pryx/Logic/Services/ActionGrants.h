#pragma once
// ActionGrants: what the user has proven in this run and need not prove again. A grant stands for his
// password, so it is never stored.

#include "Kest/Sdk/Orchestration/Models/SignIn.h"

#include <map>

namespace Pryx::Logic {

using Kest::Sdk::Orchestration::Models::AuthenticateReason;

class ActionGrants : public Object {
public:
    void Set(const QString& grant, const List<AuthenticateReason>& reasons) {
        if (!grant.isEmpty())
            for (const AuthenticateReason reason : reasons)
                grants_[reason] = grant;
    }

    // One that is good for all of them; null when there is none.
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
    bool IsEmpty() const { return grants_.empty(); }

private:
    std::map<AuthenticateReason, QString> grants_;
};

} // namespace Pryx::Logic
