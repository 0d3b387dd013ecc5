#pragma once
// InteractiveHeroView: a row of tiles below a large picture of the one on which the focus rests.

#include "Platform/Ui/Control.h"
#include "Pryx/Logic/Content/ContentAssetContainer.h"

namespace Pryx::UI {

class InteractiveHeroView : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(InteractiveHeroViewCode)
    PROPERTY(Pryx::Logic::ContentAssetContainer*, Row, row, nullptr)
    OBJECT(Pryx::Logic::ContentAsset, SettledAsset, settledAsset)

public:
    using Control::Control;

    void OnGotFocus(QQuickItem& source) override;

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    Timer selectionDelay_;
};

} // namespace Pryx::UI
