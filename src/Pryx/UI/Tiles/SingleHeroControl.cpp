/*
 * Shows the first title of a row, again after each reset of the row's list, and reports it with
 * its buttons when the page asks for views.
 */
#include "SingleHeroControl.h"

namespace Pryx::UI {

using namespace Logic;

void SingleHeroControl::OnPropertyChanged(const QString& name) {
    if (name != RowProperty)
        return;
    // A reset of the former row must no longer change the title.
    disconnect(refreshed_);
    if (Row())
        refreshed_ =
            connect(Row()->Assets().Get(), &Ui::ItemsSource::modelReset, this, &SingleHeroControl::ShowFirst);
    ShowFirst();
}

void SingleHeroControl::ShowFirst() {
    // An empty row or none clears the title.
    SetAsset(Row() && Row()->Assets()->Count() > 0 ? (*Row()->Assets())[0] : nullptr);
}

void SingleHeroControl::CheckForViewedEvent() {
    const Ref<TileServices> services = TileServices::Current();
    if (!services || !services->AreViewsReported() || !Asset() || !IsOnScreen(this))
        return;
    const auto place = Row()->TileContainers[0].As<VirtualTileContainer>();
    // The exchange stores the new title and yields the former one. The list of buttons is thus
    // rebuilt only for another title.
    if (std::exchange(place->Asset, Asset()->Asset()) != Asset()->Asset()) {
        place->Elements.Clear();
        if (Buttons()->CanPlay())
            place->Elements.Add(New<TileElement>(TileElementType::ContentAssetPlayButton));
        if (Buttons()->HasDetails())
            place->Elements.Add(New<TileElement>(TileElementType::ContentAssetDetailsButton));
    }
    services->Messenger->Send(ContainerViewMessage(GetPageViewId(this), place));
}

} // namespace Pryx::UI

#include "moc_SingleHeroControl.cpp"
