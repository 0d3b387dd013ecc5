#pragma once
// What only the X server can do, and Qt does not ask it for. On other displays nothing happens.

class QWindow;

namespace System::X11 {

// Left alone, the server blanks the display after ten minutes without a key, where no desktop does. It counts
// these requests, and forgets them with our connection.
void SuspendScreenSaver(bool isSuspended);

// The window manager paints a dark title bar, whatever the rest of the desktop looks like. Before it is
// shown.
void DarkenFrame(QWindow& window);

} // namespace System::X11
