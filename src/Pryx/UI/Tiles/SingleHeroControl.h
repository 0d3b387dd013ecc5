#pragma once
// SingleHeroControl: the first title of a row fills the top of the page, with its buttons.

#include "HeroButtons.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"
#include "ViewTracking.h"

namespace Pryx::UI {

class SingleHeroControl : public Ui::Control, public IViewTrackable {
    Q_OBJECT
    QML_NAMED_ELEMENT(SingleHeroControlCode)
    PROPERTY(Pryx::Logic::ContentAssetContainer*, Row, row, nullptr)
    PROPERTY(Pryx::UI::HeroButtons*, Buttons, buttons, nullptr)
    OBJECT(Pryx::Logic::ContentAsset, Asset, asset)

public:
    using Control::Control;

    void CheckForViewedEvent() override;

protected:
    void OnPropertyChanged(const QString& name) override;

private:
    void ShowFirst();

    QMetaObject::Connection refreshed_;
};

} // namespace Pryx::UI
