#pragma once
// MissingPage: stands for the pages that are being built. It says which one is missing and how to go on.

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace QuillonPlus {

class MissingPageViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    MissingPageViewModel(const Ref<Pryx::Logic::PageServices>& services, Ref<Kest::Sdk::SdkSession> session)
        : ViewModelBase(services),
          session_(std::move(session)) {}

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override;
    void SetActivationErrorViewModelFor(const Caught& failure) override;

private:
    QString WhatWasChosen(Pryx::Logic::NavigationPage page) const;
    Task<> GoOnAsync(); // back, else from the start

    Ref<Kest::Sdk::SdkSession> session_;
};

class MissingPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(QuillonPlus.Shell, MissingPage)
    VIEW_MODEL(QuillonPlus::MissingPageViewModel)
};

} // namespace QuillonPlus
