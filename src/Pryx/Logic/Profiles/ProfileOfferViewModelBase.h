#pragma once
// ProfileOfferViewModelBase: a modal that suggests a change of the profile. Once it shows its question, only
// an answer closes it; where the question can't be loaded, "not now" does.

#include "ProfilePageViewModelBase.h"

namespace Pryx::Logic {

class ProfileOfferViewModelBase : public Pryx::Logic::ProfilePageViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    using ProfilePageViewModelBase::ProfilePageViewModelBase;

    bool CanNavigateBack() const override { return ActivationState() != Ui::Activation::Activated; }

protected:
    virtual Task<> LoadAsync(CancellationToken cancellation) = 0;

    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }
    void SetActivationErrorViewModelFor(const Caught& failure) override {
        ProfilePageViewModelBase::SetActivationErrorViewModelFor(failure);
        OfferNotNow(CloseCommand());
    }
};

} // namespace Pryx::Logic
