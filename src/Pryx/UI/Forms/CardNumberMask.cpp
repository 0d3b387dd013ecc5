#include "CardNumberMask.h"

namespace Pryx::UI {

using Logic::MaskHelper::FieldState;

void CardNumberMask::OnLoaded() {
    Remember();
    connect(Field(), SIGNAL(edited()), this, SLOT(Apply()), Qt::UniqueConnection);
    // Later than `edited`, which the same change may cause.
    const auto later = Qt::ConnectionType(Qt::QueuedConnection | Qt::UniqueConnection);
    connect(Input(), SIGNAL(textChanged()), this, SLOT(Remember()), later);
    for (const char* signal :
         {SIGNAL(cursorPositionChanged()), SIGNAL(selectionStartChanged()), SIGNAL(selectionEndChanged())})
        connect(Input(), signal, this, SLOT(FollowSelection()), Qt::UniqueConnection);
}

// Without a selection, its start follows only after the edit.
FieldState CardNumberMask::Now() const {
    const int length = int(Input()->property("selectedText").toString().size());
    const int start = Input()->property(length > 0 ? "selectionStart" : "cursorPosition").toInt();
    return {Input()->property("text").toString(), start, length};
}

void CardNumberMask::FollowSelection() {
    const FieldState now = Now();
    if (now.Text == before_.Text) // else an edit is under way
        before_ = now;
}

void CardNumberMask::Apply() {
    before_ = Execute(Logic::MaskType::CreditCardNumber, before_, Now());
    const FieldState shown = before_;
    Input()->setProperty("text", shown.Text);
    Input()->setProperty("cursorPosition", shown.SelectionStart);
}

} // namespace Pryx::UI

#include "moc_CardNumberMask.cpp"
