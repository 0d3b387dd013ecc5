#pragma once
// NestedCollectionTabView: tabs above the rows of the selected one, for a NestedCollectionViewModelBase. With
// a single tab there are only its rows.
//     NestedCollectionTabView { anchors.fill: parent; vm: page.vm }
// The page calls trackInitialView when it is ready; each further tab reports by itself.

#include "Pryx/Logic/Collections/NestedCollectionViewModelBase.h"
#include "Pryx/UI/Tiles/ContainerLayoutListView.h"
#include "Pryx/UI/Tiles/TabStrip.h"

namespace Pryx::UI {

class NestedCollectionTabView : public Ui::Control, public IViewTrackable {
    Q_OBJECT
    QML_NAMED_ELEMENT(NestedCollectionTabViewCode)
    PROPERTY(Pryx::Logic::NestedCollectionViewModelBase*, Vm, vm, nullptr)
    PROPERTY(Pryx::UI::TabStrip*, TabListView, tabListView, nullptr)
    PROPERTY(Pryx::UI::ContainerLayoutListView*, ContainerLayout, containerLayout, nullptr)

public:
    using Control::Control;

    Q_INVOKABLE int indexOfTab(Pryx::Logic::ContentAsset* tab) const;
    Q_INVOKABLE void selectTab(int index);
    Q_INVOKABLE void trackInitialView();
    Q_SIGNAL void selectedCollectionLoading();
    Q_SIGNAL void selectedCollectionLoaded();

    void CheckForViewedEvent() override;
    void OnGettingFocus(Ui::FocusChange& change) override;

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnApplyTemplate() override;

private:
    Ref<Logic::ContentAssetContainer> Tabs() const {
        return Vm() ? Vm()->NestedCollectionContainer() : nullptr;
    }
    void ReportLater();
    void FireTabContainerViewedEvent() const;

    bool isInitialViewTracked_ = false;
    bool isInitialFocusSet_ = false;
    Timer report_;
    Connection resuming_;
    Connection loaded_;
};

} // namespace Pryx::UI
