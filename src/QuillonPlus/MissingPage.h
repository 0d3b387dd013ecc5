#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Common/NavigationService.h"
#include "Pryx/Logic/Common/SimpleViewModelBase.h"

namespace QuillonPlus {

class MissingPageViewModel : public Pryx::Logic::SimpleViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    MissingPageViewModel(
        Ref<Pryx::Logic::IAppStringService> stringService,
        Ref<Pryx::Logic::INavigationService> navigationService
    )
        : SimpleViewModelBase(std::move(stringService)),
          navigationService_(std::move(navigationService)) {}

protected:
    Task<> OnActivateAsync(CancellationToken) override {
        const auto page = navigationService_->GetCurrentPage();
        throw Ui::FatalActivationException(
            "This is where the " + (page ? NameOf(*page) : "page") +
            " will be. It is not part of the application yet."
        );
        co_return;
    }

private:
    Ref<Pryx::Logic::INavigationService> navigationService_;
};

// Stands for pages that are being built.
class MissingPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(QuillonPlus.Shell, MissingPage)
    VIEW_MODEL(QuillonPlus::MissingPageViewModel)
};

} // namespace QuillonPlus
