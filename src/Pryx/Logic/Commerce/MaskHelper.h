#pragma once
// MaskHelper: what a text field shows after an edit. In a card's number the user types only digits: the
// spaces come and go by themselves.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

ENUM(MaskType, None, CreditCardNumber)

namespace MaskHelper {
struct FieldState {
    QString Text;
    int SelectionStart = 0;
    int SelectionLength = 0;

    bool operator==(const FieldState&) const = default;
};

FieldState Execute(MaskType mask, const FieldState& previous, const FieldState& current);
} // namespace MaskHelper

} // namespace Pryx::Logic
