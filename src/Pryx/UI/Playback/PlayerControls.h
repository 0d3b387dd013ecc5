#pragma once
// PlayerControls: draws the transport controls over a film and gives them keys, mouse and touch.
//     PlayerControls { anchors.fill: parent; controls: page.vm.controls; skipCommand: page.vm.skipCommand }

#include "Platform/Ui/Control.h"
#include "Pryx/Media/Controls/PlayerTransportControls.h"

namespace Pryx::UI {

class PlayerControls : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(PlayerControlsCode)
    PROPERTY(Pryx::Media::PlayerTransportControls*, Controls, controls, nullptr)
    PROPERTY(Ui::Command*, SkipCommand, skipCommand, nullptr) // by so many seconds

public:
    using Control::Control;

    void OnPreviewKeyDown(Ui::KeyPreview& key) override;

protected:
    void OnPropertyChanged(const QString& name) override;
    void OnLoaded() override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void Follow(const QString& property);
    void FocusPart(const char* name);
    bool GoBackOneStep(); // false when nothing is left but to leave the page

    Connection changes_;
    QQuickItem* menu_ = nullptr; // the open one
};

} // namespace Pryx::UI
