/*
 * Runs the application's start when the main page activates, with the page's parameter as the
 * link, or an empty link without one.
 */
#pragma once
// MainPageViewModel: the page with the menu and the frame for all others.

#include "Pryx/Logic/Common/ViewModelBase.h"

namespace QuillonPlus {

class MainPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    using ViewModelBase::ViewModelBase;

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        const QUrl link = Parameter().As<QUrl>().value_or(QUrl());
        const auto begun =
            co_await Settle(StartupService()->HandleAppInitializationAsync({.Link = link}, cancellation));
        if (!begun.Failure)
            co_return;
        // Failures that Judge can place go on unchanged; only the others reset the start's state
        // and pass through ErrorService.
        if (Judge(begun.Failure.Pointer()) != Triage::Other)
            begun.Failure.Throw();
        StartupService()->ResetServiceState();
        ErrorService()->ThrowActivationException(begun.Failure);
    }
};

} // namespace QuillonPlus
