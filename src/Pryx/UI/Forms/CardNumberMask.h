#pragma once
// CardNumberMask: groups the digits of a payment card while the user types them into a field.
//     TextField { id: number; CardNumberMask { field: number } }

#include "Platform/Ui/Control.h"
#include "Pryx/Logic/Commerce/MaskHelper.h"

namespace Pryx::UI {

class CardNumberMask : public Ui::Control {
    Q_OBJECT
    QML_ELEMENT
    PROPERTY(QQuickItem*, Field, field, nullptr)

public:
    using Control::Control;

protected:
    void OnLoaded() override;

private:
    QQuickItem* Input() const { return Field()->property("input").value<QQuickItem*>(); }
    Logic::MaskHelper::FieldState Now() const;
    Q_SLOT void Remember() { before_ = Now(); }
    Q_SLOT void FollowSelection();
    Q_SLOT void Apply();

    Logic::MaskHelper::FieldState before_; // the last edit
};

} // namespace Pryx::UI
