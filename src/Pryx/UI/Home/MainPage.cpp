#include "MainPage.h"

#include "Platform/Ui/FocusManager.h"
#include "Platform/Ui/PageKeys.h"
#include "Pryx/UI/Common/PictureStore.h"

namespace Pryx::UI {

MainPage::MainPage() {
    auto& focus = Ui::FocusManager::Instance();
    keys_ = focus.KeyInWindow.Connect([this, &focus](Ui::WindowKey& key) {
        const bool isBehindModal = !focus.Root() || !focus.Root()->isAncestorOf(this);
        key.IsHandled |= IsCovered() && !isBehindModal;
    });
}

void MainPage::OnApplyTemplate() {
    RegisterFrame(MainFrame());
    connect(ViewModel(), &ViewModelType::topWanted, this, [] { Ui::TurnPage(Qt::Key_Home); });
}

bool MainPage::hasItsPictures() {
    return !PictureStore::Instance().IsLoadingWhatIsInSight();
}

} // namespace Pryx::UI

#include "moc_MainPage.cpp"
