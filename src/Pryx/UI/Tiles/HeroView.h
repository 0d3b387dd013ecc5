#pragma once
// HeroView: one title of a row at a time, large. It turns to the next by itself, once that has its picture
// and until somebody takes over; from the outer buttons the arrow keys lead on to the neighbours.

#include "Platform/Ui/Control.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"
#include "Pryx/Logic/Content/Presentation/HeroMetadataViewModel.h"
#include "ViewTracking.h"

namespace Pryx::UI {

// What a hero offers to do with its title.
struct HeroActions {
    bool CanPlay = false;
    bool IsLive = false; // playing means joining in
    bool HasDetails = true;

    bool operator==(const HeroActions&) const = default;
};
HeroActions FindHeroActions(const Logic::ContentAsset& asset);

class HeroView : public Ui::Control, public IViewTrackable {
    Q_OBJECT
    QML_NAMED_ELEMENT(HeroViewCode)
    PROPERTY(Pryx::Logic::ContentAssetContainer*, Row, row, nullptr)
    PROPERTY(int, CurrentIndex, currentIndex, -1)
    PROPERTY(bool, IsHeld, isHeld, false) // while the mouse is about to click
    OBJECT(Pryx::Logic::ContentAsset, CurrentItem, currentItem)
    OBJECT(Pryx::Logic::ContentAsset, NextItem, nextItem)
    PROPERTY(bool, IsNextReady, isNextReady, false) // its picture is there, or cannot be had
    PROPERTY(bool, CanPlay, canPlay, false)
    PROPERTY(bool, IsLive, isLive, false)
    PROPERTY(bool, HasDetails, hasDetails, true)

public:
    using Control::Control;

    Q_INVOKABLE void play();
    Q_INVOKABLE void showDetails();
    Q_INVOKABLE bool step(int by); // false at the end; the last one leads on to the first

    void CheckForViewedEvent() override;

    void OnGotFocus(QQuickItem& source) override;
    void OnLostFocus(QQuickItem& source) override;

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnLoaded() override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    int Count() const { return Row() ? Row()->Assets()->Count() : 0; }
    void Restore();
    void Show(int index);
    void TryStartAutoRotation();
    void Turn();
    Ref<Logic::VirtualTileContainer> DescribeButtons() const;
    void Run(Ui::Command* command) const;

    Timer rotation_;
    bool isReported_ = false; // by and by as it turns, once the page has asked
};

} // namespace Pryx::UI
