#pragma once
// Notification: one note from its first moment to its last. Its view draws each phase and says when it has.
//
//     Waiting ──► Opening ──► Opened ──► Closing ──► Closed
//                    └──────────────────────┘

#include "Platform/Ui/ViewModel.h"
#include "Pryx/Logic/Shell/NotificationService.h"

namespace Pryx::UI {

namespace NotificationPhase {
Q_NAMESPACE
QML_ELEMENT
enum Phase { Waiting, Opening, Opened, Closing, Closed };
Q_ENUM_NS(Phase)
} // namespace NotificationPhase

class Notification : public Ui::ViewModel, public Logic::INotification {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Text, text)
    PROPERTY(QString, Icon, icon)
    PROPERTY(Pryx::UI::NotificationPhase::Phase, Phase, phase, NotificationPhase::Waiting)

public:
    TimeSpan AutoDismissInterval = 3s; // after it is all to be seen

    bool IsOpen() const override { return isOpen_; }
    void SetIsOpen(bool isOpen) override; // once closed, it stays so

    // For the view
    Q_INVOKABLE void close() { SetIsOpen(false); }
    Q_INVOKABLE void attach();        // begins
    Q_INVOKABLE void completePhase(); // opened or closed to the end
    Q_INVOKABLE void detach();        // has gone, perhaps in the middle

private:
    void End();

    bool isOpen_ = false;
    bool hasView_ = false;
    Timer dismissing_;
};

} // namespace Pryx::UI
