/*
 * Follows the focus in a row of tiles and reports what the large area above them shows. A new row
 * settles its first title at once; after that the focus settles a title only when it has rested
 * for the configured delay. The picture and the film take separate ways into Report(), which
 * describes the area as a container holding the settled title and sends that to the page.
 */
#include "InteractiveHeroControl.h"

#include "AssetOf.h"
#include "Platform/Ui/FocusManager.h"
#include "Pryx/Logic/Tracking/BackgroundImageMetadata.h"
#include "ViewTracking.h"

namespace Pryx::UI {

using Logic::TileContainerType;

void InteractiveHeroControl::OnPropertyChanged(const QString& name) {
    if (name != RowProperty || !Row())
        return;
    // The configuration gives a duration, the property whole milliseconds: 1.5 seconds become
    // 1500.
    SetFilmDelay(int(ToSeconds(Row()->Configuration().HeroInteractiveBackgroundImageDuration) * 1000));
    if (Row()->Assets()->Count() > 0)
        SetSettledAsset((*Row()->Assets())[0]);
}

void InteractiveHeroControl::OnApplyTemplate() {
    filmStarted_ = Film()->Started.Connect([this](const Ref<Logic::BackgroundVideoMetadata>& metadata) {
        Report(TileContainerType::InteractiveHeroFeaturedAreaVideo, metadata);
    });
}

// ---- Focus

// While focus hurries through the row, the picture stands still.
void InteractiveHeroControl::OnGotFocus(QQuickItem& source) {
    const Ref<Logic::ContentAsset> asset = AssetOf(source);
    if (!asset || !Row())
        return;
    // Each newly focused tile replaces the timer, so only the last one settles. HasFocus waits for
    // it as well.
    selectionDelay_ = Timer(Row()->Configuration().HeroInteractiveSelectionDelayDuration, [this, asset] {
        SetSettledAsset(asset);
        SetHasFocus(true);
    });
}

void InteractiveHeroControl::OnLostFocus(QQuickItem& /*source*/) {
    // Focus that went to another tile in here is no loss. Otherwise a selection still waiting is
    // dropped, while the settled title stays.
    const QQuickItem* focused = Ui::FocusManager::Instance().GetFocusedElement();
    if (focused && isAncestorOf(focused))
        return;
    selectionDelay_ = {};
    SetHasFocus(false);
}

// ---- Reports

void InteractiveHeroControl::reportPicture() const {
    const auto metadata = New<Logic::BackgroundImageMetadata>();
    metadata->ContentAsset = SettledAsset();
    metadata->BackgroundImageUri = SettledAsset()->picture(Logic::Picture::Background);
    Report(TileContainerType::InteractiveHeroFeaturedAreaImage, metadata);
}

void InteractiveHeroControl::Report(TileContainerType type, const Ref<Object>& metadata) const {
    const Ref<TileServices> services = TileServices::Current();
    if (!services || !services->AreViewsReported() || !SettledAsset() || !IsOnScreen(this))
        return;
    // By its id, the page knows what it has reported already.
    const QString name = NameOf(type);
    const auto place = New<Logic::VirtualTileContainer>(Row()->Id() + name, name, 0, type);
    place->Elements.Add(SettledAsset());
    const bool isVideo = type == TileContainerType::InteractiveHeroFeaturedAreaVideo;
    place->Kind =
        isVideo ? Logic::VirtualContainerKind::BackgroundVideo : Logic::VirtualContainerKind::BackgroundImage;
    place->BackgroundMetadata = metadata;
    // One title is in sight, so it is both the first and the last position.
    const int position = SettledAsset()->PositionIndex;
    services->Messenger->Send(Logic::ContainerViewMessage(
        GetPageViewId(this), place, place->NumberOfColumns(), position, position, {SettledAsset()}
    ));
}

} // namespace Pryx::UI

#include "moc_InteractiveHeroControl.cpp"
