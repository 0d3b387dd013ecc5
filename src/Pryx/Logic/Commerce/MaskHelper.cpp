#include "MaskHelper.h"

#include "CreditCardHelper.h"

namespace Pryx::Logic::MaskHelper {

using namespace CreditCardHelper;

// The caret ends after the digits that were typed, and after a space that follows them.
static FieldState AfterTyping(const FieldState& previous, const FieldState& current) {
    const QString text = ToCreditCardNumber(current.Text);
    int caret = std::min(previous.SelectionStart, int(text.size()));
    const int typedLength = std::max(1, current.SelectionStart - previous.SelectionStart);
    QString typed = DigitsOf(current.Text.mid(previous.SelectionStart, typedLength));
    for (; caret < text.size(); ++caret) {
        if (text[caret] == u' ')
            continue;
        if (!typed.startsWith(text[caret]))
            break;
        typed.remove(0, 1);
    }
    return {text, caret};
}

// Made from the text before, so that erasing a space takes a digit with it and is not simply undone.
static FieldState AfterErasing(QString text, int caret, bool isBackspace) {
    const int erased = isBackspace ? caret - 1 : caret;
    if (erased < 0 || erased >= text.size())
        throw ArgumentFailure("previous", "The caret is outside the text.");
    if (text[erased] != u' ')
        return {ToCreditCardNumber(text.remove(erased, 1)), erased};
    if (isBackspace) {
        const int digit = std::max(0, erased - 1);
        return {ToCreditCardNumber(text.remove(digit, erased - digit + 1)), digit};
    }
    if (erased == text.size() - 1)
        return {ToCreditCardNumber(text).trimmed(), caret};
    return {ToCreditCardNumber(text.remove(erased, 2)), caret + 1};
}

static FieldState ExecuteCreditCardNumber(const FieldState& previous, const FieldState& current) {
    const qsizetype length = current.Text.size();
    if (length >= previous.Text.size() || length > previous.Text.size() - previous.SelectionLength)
        return AfterTyping(previous, current);
    if (length == 0 || previous.SelectionLength > 0)
        return {ToCreditCardNumber(current.Text), current.SelectionStart};
    const bool isBackspace = current.SelectionStart != previous.SelectionStart;
    return AfterErasing(previous.Text, previous.SelectionStart, isBackspace);
}

FieldState Execute(MaskType mask, const FieldState& previous, const FieldState& current) {
    switch (mask) {
    case MaskType::None: return current;
    case MaskType::CreditCardNumber: return ExecuteCreditCardNumber(previous, current);
    }
    throw ArgumentFailure("mask", "There is no such mask.");
}

} // namespace Pryx::Logic::MaskHelper
