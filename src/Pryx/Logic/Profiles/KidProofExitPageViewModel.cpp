/*
 * Draws a random code, shows it as words and closes the page once the same digits are typed. The
 * constructor prepares the code, its spoken form and the empty input field, in that order. From
 * then on the field's Edited signal drives HandlePinCodeChanged, which compares the input with the
 * code kept in code_.
 */
#include "KidProofExitPageViewModel.h"

#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

#include <QRandomGenerator>

namespace Pryx::Logic {

KidProofExitPageViewModel::KidProofExitPageViewModel(
    const Ref<PageServices>& services, Ref<IPconStringService> strings
)
    : ViewModelBase(services),
      strings_(std::move(strings)) {
    const IPconStringService& pcon = *strings_;
    // Indexed by digit value below, so the names must stay in order from zero to nine.
    const QStringList names{
        pcon.kidproof_digit_zero(),
        pcon.kidproof_digit_one(),
        pcon.kidproof_digit_two(),
        pcon.kidproof_digit_three(),
        pcon.kidproof_digit_four(),
        pcon.kidproof_digit_five(),
        pcon.kidproof_digit_six(),
        pcon.kidproof_digit_seven(),
        pcon.kidproof_digit_eight(),
        pcon.kidproof_digit_nine()
    };
    QString digits = "0123456789";
    // Shuffling ten different digits and taking the first ones gives a code without repeats: with
    // a length of four, "4071…" becomes "4071". PinLength can't exceed ten.
    std::shuffle(digits.begin(), digits.end(), *QRandomGenerator::global());
    code_ = digits.first(CodeField::PinLength);
    QStringList words;
    for (const QChar digit : code_)
        words += names[digit.digitValue()];
    SetGeneratedPinCodeString(words.join(pcon.kidproof_digit_delimiter()));

    // The first spoken entry also carries the title and the whole code; the later ones name just
    // their own digit.
    QStringList spoken{Replacer(pcon.kidproof_num_input_primary())
                           .Add("current_input", words[0])
                           .Add("x-application/kidproof_dialog_title", pcon.kidproof_dialog_title())
                           .Add("dynamic_pin_code", GeneratedPinCodeString())
                           .Render()};
    for (const QString& word : words.mid(1))
        spoken += Replacer(pcon.kidproof_num_input_generic()).Add("current_input", word).Render();
    SetDigitAccessibilityStrings(spoken);

    SetPinCode(New<CodeField>(CodeField::PinLength));
    PinCode()->Edited.Connect(this, [this] { HandlePinCodeChanged(); });
}

void KidProofExitPageViewModel::HandlePinCodeChanged() {
    // A partial input is not judged, and typing on takes back an earlier refusal.
    if (!PinCode()->IsComplete()) {
        PinCode()->ResetValidation();
    } else if (PinCode()->Code() != code_) {
        PinCode()->Refuse(strings_->kidproof_dialog_error_incorrect_code_1());
        PinCode()->Clear();
    } else {
        PinCode()->Accept();
        // Set before Close, so that whoever reads the result on closing already finds it true.
        isPinCodeVerified_ = true;
        Close();
    }
}

} // namespace Pryx::Logic

#include "moc_KidProofExitPageViewModel.cpp"
