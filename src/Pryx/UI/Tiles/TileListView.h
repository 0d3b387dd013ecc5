#pragma once
// TileListView: the tiles of one row, side by side or as a grid. It gives all tiles one width, so that a
// whole number of them fits, and reports which ones the user has seen.
//     TileListView { row: shelf.item }             // scrolls sideways
//     TileGridView { row: grid.item }              // as high as its lines; the page scrolls

#include "Platform/Ui/ItemsPanel.h"
#include "TileLayout.h"
#include "TileTemplates.h"
#include "ViewTracking.h"

namespace Pryx::UI {

class TileListView : public Ui::Control, public IViewTrackable {
    Q_OBJECT
    QML_NAMED_ELEMENT(TileListViewCode)
    PROPERTY(QQuickItem*, ScrollArea, scrollArea, nullptr)
    PROPERTY(Ui::ItemsPanel*, TilePanel, tilePanel, nullptr)
    PROPERTY(Pryx::Logic::ContentAssetContainer*, Row, row, nullptr)
    PROPERTY(Ui::ItemsSource*, ShownTiles, shownTiles, nullptr) // of the row, without the hidden ones
    PROPERTY(double, StartMargin, startMargin, 0)               // what lies beside the tiles at either end
    PROPERTY(double, EndMargin, endMargin, 0)
    PROPERTY(double, Spacing, spacing, 0)
    PROPERTY(
        double, BreakpointsWidth, breakpointsWidth, 1920
    )                                              // where all columns fit; narrower lists have fewer
    PROPERTY(int, WantedColumns, wantedColumns, 0) // at that width; 0: as the row says
    PROPERTY(int, Columns, columns, 1)
    PROPERTY(double, TileWidth, tileWidth, 0)
    PROPERTY(double, AspectRatio, aspectRatio, 1.78)
    PROPERTY(bool, IsAnimated, isAnimated, false) // tiles move while the user dwells on them
    PROPERTY(int, TextLines, textLines, 0)        // below its tiles, or below the one with focus
    // What becomes of tiles that are cut off at either side
    PROPERTY(bool, IsLeftEdgeStateHidden, isLeftEdgeStateHidden, false)
    PROPERTY(bool, IsLeftEdgeStateFaded, isLeftEdgeStateFaded, false)
    PROPERTY(bool, IsRightEdgeStateHidden, isRightEdgeStateHidden, false)
    PROPERTY(bool, IsRightEdgeStateFaded, isRightEdgeStateFaded, false)
    PROPERTY(double, LeftOffset, leftOffset, 0)
    PROPERTY(double, RightOffset, rightOffset, 0)
    // And of those that the page cuts off
    PROPERTY(bool, IsTopEdgeStateHidden, isTopEdgeStateHidden, false)
    PROPERTY(bool, IsTopEdgeStateFaded, isTopEdgeStateFaded, false)
    PROPERTY(bool, IsBottomEdgeStateHidden, isBottomEdgeStateHidden, false)
    PROPERTY(bool, IsBottomEdgeStateFaded, isBottomEdgeStateFaded, false)
    PROPERTY(double, TopOffset, topOffset, 0)
    PROPERTY(double, BottomOffset, bottomOffset, 0)
    PROPERTY(bool, HidesEdgeStates, hidesEdgeStates, false) // of all lists, while one of its tiles has focus
    // Arrow keys do not lead out of it: to the right nothing happens, to the left the menu opens.
    PROPERTY(bool, IsLeftFocusConstrained, isLeftFocusConstrained, true)
    PROPERTY(bool, IsRightFocusConstrained, isRightFocusConstrained, true)

public:
    using Control::Control;

    Q_INVOKABLE QString templateOf(Ui::ViewModel* tile) const; // a component of TileTemplates.qml
    // What the picture of a title does not say: year and length, or which episode it is.
    Q_INVOKABLE QString factsOf(Pryx::Logic::ContentAsset* tile) const;
    Q_INVOKABLE QString nameToResume(Pryx::Logic::ContentAsset* tile) const; // spoken, with the time left

    void CheckForViewedEvent() override;

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnApplyTemplate() override;
    void OnLoaded() override;
    void geometryChange(const QRectF& now, const QRectF& before) override;
    void keyPressEvent(QKeyEvent* event) override;
    void updatePolish() override;

private:
    Ref<Logic::ContentAsset> TileAt(int index) const {
        return ShownTiles()->At(index).As<Logic::ContentAsset>();
    }
    int TileCount() const { return ShownTiles() ? ShownTiles()->Count() : 0; }

    void FollowRow();
    void FollowPage();
    void UpdateShownTiles();
    void UpdateTileWidth();
    void UpdatePositions();
    void PlaceTiles();
    std::optional<double> OffsetOfFirstTile() const;
    double PlaceOnPage(int tile) const;
    void MeasureTiles();
    void HoldLine();
    void PlaceHeldLine();
    Q_SLOT void UpdateEdgeStates();
    Q_SLOT void OnPageScrolled();
    Q_SLOT void KeepPlace();
    Q_SLOT void SnapToTile();
    void ShowTilesInSight(Ui::BringIntoViewRequest* request) const;
    TileRange FindVisibleTiles() const;
    void ReportSoon();
    void FireViewedEvent();

    QPointer<Ui::ItemsSource> followed_;
    Ref<Ui::ObservableList<Logic::ContentAsset>> unhidden_; // only while some tiles are hidden
    Connection hiddenTiles_;
    QPointer<QQuickItem> page_; // the scroller around the list
    bool hasReordered_ = false;
    bool isLineHeld_ = false; // until the lines are laid out anew
    int heldTile_ = -1;
    double heldPlace_ = 0;   // on the page
    double heldOffset_ = -1; // of the page since then
    TileRange seen_;
    Connection resuming_;
    Timer report_;
    Connection edgeStates_;
    bool isEdgeStatesHidden_ = false; // at both sides, whatever the list wants
    bool reportsScrolling_ = false;   // only after the first check
};

} // namespace Pryx::UI
