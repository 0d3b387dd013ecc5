#pragma once
// ScrollingRestorationPageBase: a page whose lists stand where they were left, also those without focus. A
// list takes part by its objectName or by that of its Flickable; of several with one name, the first does.

#include "Pryx/Core/UI/PageBase.h"

namespace Pryx::UI {

class ScrollingRestorationPageBase : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(bool, IsScrollingRestorationEnabled, isScrollingRestorationEnabled, true)

public:
    using PageBase::PageBase;

    Q_INVOKABLE void clearScrollingRestoration();

protected:
    void OnSaveState(Ui::PageState& state) override;
    void OnRestoreState(const Ui::PageState& state) override;
};

} // namespace Pryx::UI
