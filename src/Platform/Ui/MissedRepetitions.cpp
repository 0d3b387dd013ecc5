#include "MissedRepetitions.h"

#include "Input.h"
#include "Platform/Foundation/Clock.h"

#include <QCoreApplication>
#include <QKeyEvent>
#include <QPointer>
#include <QQuickWindow>
#include <QScopedValueRollback>

namespace Ui {

namespace {
// Holds a release back until a press of the same instant would have come.
class MissedRepetitions : public QObject {
protected:
    bool eventFilter(QObject* window, QEvent* event) override {
        const bool isPress = event->type() == QEvent::KeyPress;
        if (isTelling_ || (!isPress && event->type() != QEvent::KeyRelease))
            return false;
        auto& key = static_cast<QKeyEvent&>(*event);
        if (isPress && letGo_ && key.timestamp() == letGo_->timestamp() && key.key() == letGo_->key()) {
            isHeldBack_ = false;
            return !key.isAutoRepeat() && SendRepeated(window, key);
        }
        Tell();
        if (isPress || key.isAutoRepeat() || key.timestamp() == 0 || ButtonOf(key) != GamepadButton::NoButton)
            return false;
        letGo_.reset(key.clone());
        window_ = window;
        isHeldBack_ = true;
        telling_ = Timer(15ms, [this] { Tell(); });
        return true;
    }

private:
    static bool SendRepeated(QObject* window, QKeyEvent& key) {
        QKeyEvent repeated(
            QEvent::KeyPress,
            key.key(),
            key.modifiers(),
            key.nativeScanCode(),
            key.nativeVirtualKey(),
            key.nativeModifiers(),
            key.text(),
            true
        );
        repeated.setTimestamp(key.timestamp());
        QCoreApplication::sendEvent(window, &repeated);
        key.setAccepted(repeated.isAccepted());
        return true;
    }

    void Tell() {
        if (!std::exchange(isHeldBack_, false) || !window_)
            return;
        const QScopedValueRollback telling(isTelling_, true);
        QCoreApplication::sendEvent(window_, letGo_.get());
    }

    std::unique_ptr<QKeyEvent> letGo_; // the newest release
    QPointer<QObject> window_;
    bool isHeldBack_ = false;
    bool isTelling_ = false;
    Timer telling_;
};
} // namespace

void MarkMissedRepetitions(QQuickWindow& window) {
    static auto* instance = new MissedRepetitions;
    window.installEventFilter(instance);
}

} // namespace Ui
