#pragma once
// PlayerControls: draws the transport controls over a film, and gives them keys, mouse, touch and media keys.
//     PlayerControls { anchors.fill: parent; controls: page.vm.controls }
// Focus rests on the item itself. A child that has focus, such as a button to skip the intro, gets a key
// first.

#include "Platform/Ui/Control.h"
#include "Platform/Ui/FocusManager.h"
#include "Pryx/Logic/Playback/Controls/PlayerTransportControlsKeyDownBehavior.h"
#include "Pryx/Logic/Playback/Controls/SystemTransportControlsBehavior.h"

namespace Pryx::UI {

class PlayerControls : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(PlayerControlsCode)
    PROPERTY(Pryx::Logic::CustomPlayerTransportControls*, Controls, controls, nullptr)

    // Parts of the QML file
    PROPERTY(QQuickItem*, Panel, panel, nullptr) // what hides
    PROPERTY(QQuickItem*, Menu, menu, nullptr)

public:
    explicit PlayerControls(QQuickItem* parent = nullptr);
    ~PlayerControls() override;

    // Until it leaves the window. The command hears of every key.
    void Attach(const Ref<Logic::IMediaSessionService>& session, Ref<Ui::Command> userInteractedCommand = {});

    Q_INVOKABLE void tap(); // on the film itself

    void OnGettingFocus(Ui::FocusChange& change) override;

protected:
    void OnLoaded() override;
    void OnUnloaded() override;
    void keyPressEvent(QKeyEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool IsInUse() const; // attached, in sight, and under no modal
    bool IsDesktop() const;
    void OnKeyInWindow(const QKeyEvent& key);
    bool IsStillOpening(const QKeyEvent& press) const;
    void OnPointerMoved(const QMouseEvent& move);
    void OnClosed();
    void FollowMenu();
    void TakeFocus();
    void HidePointerCursor();
    void RestorePointerCursor();

    Ref<Logic::PlayerTransportControlsKeyDownBehavior> keys_;
    Ref<Logic::SystemTransportControlsBehavior> mediaKeys_;
    std::vector<Connection> connections_;
    QPointer<QQuickItem> focusedBeforeScrub_;
    QPointer<QWindow> cursorHiddenIn_;
    QPointF pointer_;
    TimeSpan attachedAt_{};
};

} // namespace Pryx::UI
