#include "MainPage.h"

#include "Pryx/UI/Common/PictureStore.h"

namespace Pryx::UI {

bool MainPage::hasItsPictures() {
    return !PictureStore::Instance().IsLoadingWhatIsInSight();
}

} // namespace Pryx::UI

#include "moc_MainPage.cpp"
