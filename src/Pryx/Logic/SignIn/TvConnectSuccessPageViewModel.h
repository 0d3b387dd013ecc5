#pragma once
// TvConnectSuccessPageViewModel: greets a new subscriber, with the second brand where the profile may see it
// all.

#include "Pryx/Logic/Account/ProfileService.h"
#include "SuccessPageViewModelBase.h"

namespace Pryx::Logic {

class TvConnectSuccessPageViewModel : public Pryx::Logic::SuccessPageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, SuccessLumraCopy, successLumraCopy)
    PROPERTY(bool, HasLumraAccess, hasLumraAccess, false)

public:
    TvConnectSuccessPageViewModel(
        const Ref<SignInServices>& services, Ref<IDrevikStringService> strings, Ref<IProfileService> profiles
    );

private:
    Task<> LoadAsync(CancellationToken cancellation) override;

    const Ref<IDrevikStringService> strings_;
    const Ref<IProfileService> profiles_;
};

} // namespace Pryx::Logic
