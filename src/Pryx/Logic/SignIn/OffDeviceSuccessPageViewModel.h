#pragma once
// OffDeviceSuccessPageViewModel: says that logging in on the other device has worked.

#include "Pryx/Config/CrantleConfiguration.h"
#include "SuccessPageViewModelBase.h"

namespace Pryx::Logic {

class OffDeviceSuccessPageViewModel : public Pryx::Logic::SuccessPageViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QUrl, SuccessImageUrl, successImageUrl)

public:
    OffDeviceSuccessPageViewModel(
        const Ref<SignInServices>& services,
        Ref<Config::CrantleConfiguration> crantle,
        Ref<IOffDeviceStringService> strings
    );

private:
    Task<> LoadAsync(CancellationToken cancellation) override;

    const Ref<Config::CrantleConfiguration> crantle_;
    const Ref<IOffDeviceStringService> strings_;
};

} // namespace Pryx::Logic
