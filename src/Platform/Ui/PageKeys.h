#pragma once
// What Home, End, Page Up and Page Down do where nobody else wants them.

namespace Ui {

// Scrolls what is around the focus, else the largest that is in sight. Focus goes along, but not with
// somebody who uses the mouse. False for other keys, and where nothing scrolls.
bool TurnPage(int key);

} // namespace Ui
