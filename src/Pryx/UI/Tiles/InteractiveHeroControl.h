#pragma once
// InteractiveHeroControl: a row of tiles below a large picture of the one on which the focus rests. A user
// who stays there sees its film in place of the picture, once.

#include "MotionPicture.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"

namespace Pryx::UI {

class InteractiveHeroControl : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(InteractiveHeroControlCode)
    PROPERTY(Pryx::Logic::ContentAssetContainer*, Row, row, nullptr)
    PROPERTY(bool, HasFocus, hasFocus, false) // in any of its tiles
    PROPERTY(int, FilmDelay, filmDelay, 0)    // in milliseconds: the picture is seen first
    OBJECT(Pryx::Logic::ContentAsset, SettledAsset, settledAsset)
    PROPERTY(Pryx::UI::MotionPicture*, Film, film, nullptr)

public:
    using Control::Control;

    Q_INVOKABLE void reportPicture() const; // of the settled title, when it is there

    void OnGotFocus(QQuickItem& source) override;
    void OnLostFocus(QQuickItem& source) override;

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnApplyTemplate() override;

private:
    void Report(Logic::TileContainerType type, const Ref<Object>& metadata) const;

    Timer selectionDelay_;
    Connection filmStarted_;
};

} // namespace Pryx::UI
