/*
 * Declares the page that asks for a spelled-out code and answers, through IKidProofExit, whether
 * it was typed correctly. The view reads the words and the input field; the digits to compare with
 * stay private.
 */
#pragma once
// KidProofExitPageViewModel: between a child and the other profiles stand four digits that are spelled out.

#include "Pryx/Logic/Forms/CodeField.h"
#include "Pryx/Logic/Navigation/KidProofExit.h"
#include "Pryx/Logic/Shell/ViewModelBase.h"

namespace Pryx::Logic {

class KidProofExitPageViewModel : public Pryx::Logic::ViewModelBase, public IKidProofExit {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    OBJECT(Pryx::Logic::CodeField, PinCode, pinCode)
    PROPERTY(QString, GeneratedPinCodeString, generatedPinCodeString)
    PROPERTY(QStringList, DigitAccessibilityStrings, digitAccessibilityStrings)

public:
    KidProofExitPageViewModel(const Ref<PageServices>& services, Ref<IPconStringService> strings);

    bool IsPinCodeVerified() const override { return isPinCodeVerified_; }

private:
    void HandlePinCodeChanged();

    const Ref<IPconStringService> strings_;
    // Kept as digits, because the view gets the words and the input arrives as digits.
    QString code_;
    bool isPinCodeVerified_ = false;
};

} // namespace Pryx::Logic
