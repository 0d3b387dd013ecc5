#pragma once
// SuccessPageViewModelBase: a modal with one button that greets a user who has come in by another device.

#include "SignInViewModelBase.h"

namespace Pryx::Logic {

class SuccessPageViewModelBase : public Pryx::Logic::SignInViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    COMMAND(StartWatchingCommand, startWatchingCommand, &SuccessPageViewModelBase::StartWatching)

protected:
    struct Reports {
        TileContainerType Container;
        QString PageLoad;
        QString ContainerView;
        QString Click;
        QString Error = {};
    };
    SuccessPageViewModelBase(const Ref<SignInServices>& services, Reports reports);

    virtual Task<> LoadAsync(CancellationToken cancellation) = 0;

    Task<> OnActivateAsync(CancellationToken cancellation) override;
    QString PageLoadEventName() const override { return reports_.PageLoad; }
    QString ContainerViewEventName() const override { return reports_.ContainerView; }
    void TrackPageLoad(DateTime startTime, TimeSpan loadTime, Values variables = {}) override;

private:
    void StartWatching();

    const Reports reports_;
    const Ref<VirtualTileContainer> callToActionContainer_;
};

} // namespace Pryx::Logic
