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
    connect(ViewModel(), &ViewModelType::topWanted, this, &MainPage::ShowTop);
}

// A user who chooses the search again wants to type.
void MainPage::ShowTop() const {
    auto& focus = Ui::FocusManager::Instance();
    const bool isSearch = ViewModel()->SelectedMenuItem()->Page == Logic::NavigationPage::SearchPage;
    if (!isSearch || focus.UsesPointer()) // then the focus does not go along
        Ui::TurnPage(Qt::Key_Home);
    QQuickItem* start = isSearch && MainFrame()->Content() ? MainFrame()->Content()->InitialFocus() : nullptr;
    if (focus.TryFocus(start) && start->flags().testFlag(QQuickItem::ItemAcceptsInputMethod))
        QMetaObject::invokeMethod(start, "selectAll"); // the next text replaces the last
}

bool MainPage::hasItsPictures() {
    return !PictureStore::Instance().IsLoadingWhatIsInSight();
}

} // namespace Pryx::UI

#include "moc_MainPage.cpp"
