#pragma once
// What Home, End, Page Up and Page Down do where no element uses them.

namespace Ui {

// Scrolls the list or page around the focus, else the largest that is in sight. Focus goes along, unless the
// user has the mouse in hand. False for other keys, and where nothing scrolls.
bool TurnPage(int key);

} // namespace Ui
