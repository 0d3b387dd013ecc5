#pragma once
// VideoItemListView: the tiles of a details page in a column or a grid that scrolls by itself. It reports
// which ones the user has seen.
//     VideoItemListView { items: vm.related; columns: 4; itemTemplate: RelatedTile {} }

#include "Platform/Ui/ItemsPanel.h"
#include "Pryx/UI/Tiles/TileLayout.h"
#include "Pryx/UI/Tiles/ViewTracking.h"

namespace Pryx::UI {

class VideoItemListView : public Ui::Control, public IViewTrackable {
    Q_OBJECT
    QML_NAMED_ELEMENT(VideoItemListViewCode)
    PROPERTY(Ui::ItemsSource*, Items, items, nullptr)
    PROPERTY(int, Columns, columns, 1)
    PROPERTY(Ui::ItemsPanel*, TilePanel, tilePanel, nullptr)
    // Otherwise the wheel moves the page, but upwards only once the list stands at its beginning.
    PROPERTY(bool, IsInteractive, isInteractive, true)

public:
    using Control::Control;

    Q_INVOKABLE void scrollToTop(Ui::ViewModel* item); // this tile becomes the first in sight
    void CheckForViewedEvent() override;

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnLoaded() override;
    void wheelEvent(QWheelEvent* event) override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    void FollowItems();
    void UpdatePositions();
    void ShowWholeLine(bool glides);
    void ReportSoon();
    TileRange FindVisibleTiles() const;

    QPointer<Ui::ItemsSource> followed_;
    TileRange seen_;
    int turned_ = 0; // by the wheel, since the last line
    Timer report_;
    Connection resuming_;
};

} // namespace Pryx::UI
