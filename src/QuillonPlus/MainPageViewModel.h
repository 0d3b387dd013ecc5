#pragma once
// MainPageViewModel: the page with the menu and the frame for all others.

#include "Pryx/Logic/Common/NavigationService.h"
#include "Pryx/Logic/Common/SimpleViewModelBase.h"

namespace QuillonPlus {

class MainPageViewModel : public Pryx::Logic::SimpleViewModelBase {
    Q_OBJECT
    QML_ANONYMOUS

public:
    MainPageViewModel(
        Ref<Pryx::Logic::IAppStringService> stringService,
        Ref<Pryx::Logic::INavigationService> navigationService
    )
        : SimpleViewModelBase(std::move(stringService)),
          navigationService_(std::move(navigationService)) {}

    void Begin() { navigationService_->NavigateToPage(Pryx::Logic::NavigationPage::HomePage); }

private:
    Ref<Pryx::Logic::INavigationService> navigationService_;
};

} // namespace QuillonPlus
