#pragma once
// TrackList: the languages or broadcasts to choose from, as a row or a column. Focus enters it at the chosen
// one.

#include "Platform/Ui/ItemsPanel.h"

namespace Pryx::UI {

class TrackList : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(TrackListCode)
    PROPERTY(Ui::ItemsPanel*, Panel, panel, nullptr) // of TrackChoices

public:
    using Control::Control;

    Q_INVOKABLE void revealSelected();
    void OnGettingFocus(Ui::FocusChange& change) override;

private:
    int SelectedIndex() const; // -1 without one
};

} // namespace Pryx::UI
