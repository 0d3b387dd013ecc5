#include "NavigationHelper.h"

namespace Pryx::Core::UI {

NavigationHelper::NavigationHelper() {
    Ui::FocusManager& input = Ui::FocusManager::Instance();
    back_ = input.BackRequested.Connect([this](Ui::NavigationRequest& r) { BackRequested.Raise(r); });
    forward_ =
        input.ForwardRequested.Connect([this](Ui::NavigationRequest& r) { ForwardRequested.Raise(r); });
}

} // namespace Pryx::Core::UI

#include "moc_NavigationHelper.cpp"
