#pragma once
// ModalOptions: how a modal treats focus and the escape key.

namespace Ui {

struct ModalOptions {
    bool SetInitialFocus = true;
    bool RestorePreviousFocus = true;
    bool ConstrainTabFocusNavigation = true; // also where the next is off
    bool ConstrainFocus = true;              // arrow keys, tab and the mouse
    bool CloseOnEscapeKey = false;
};

} // namespace Ui
