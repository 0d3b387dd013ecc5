#pragma once
// TabStrip: categories or tabs side by side, by their `label` or `title`. One is selected; it is in sight,
// and keys enter the strip there.
//     TabStrip { items: vm.categories; selectedIndex: vm.selected; onChosen: index => vm.selected = index }

#include "Platform/Ui/ItemsPanel.h"
#include "TileLayout.h"

namespace Pryx::UI {

class TabStrip : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(TabStripCode)
    PROPERTY(Ui::ItemsPanel*, TabPanel, tabPanel, nullptr)
    PROPERTY(Ui::ItemsSource*, Items, items, nullptr)
    PROPERTY(int, SelectedIndex, selectedIndex, -1)

public:
    using Control::Control;

    Q_SIGNAL void chosen(int index);
    Q_INVOKABLE void reveal() { polish(); } // the selected tab, when the user has scrolled it away
    TileRange FindVisibleTabs() const;

    void OnGettingFocus(Ui::FocusChange& change) override;
    void OnLostFocus(QQuickItem& source) override;
    void OnBringIntoViewRequested(Ui::BringIntoViewRequest& request) override {
        request.IsHandled = isRevealing_;
    }

protected:
    void OnPropertyChanged(const QString& name) override;
    void updatePolish() override;

private:
    bool isRevealing_ = false; // the page around it stays where it is
};

} // namespace Pryx::UI
