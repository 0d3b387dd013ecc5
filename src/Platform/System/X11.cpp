/*
 * Sends requests to the X server over the connection that Qt already holds. Library functions are
 * looked up by name at run time, and a request without an X11 display or without its functions
 * simply returns.
 */
#include "X11.h"

#include <QGuiApplication>
#include <QLibrary>
#include <QStandardPaths>
#include <QWindow>

namespace System::X11 {

static Display* CurrentDisplay() {
    // The cast gives null in a program that has only a QCoreApplication, and so no display.
    const auto* application = qobject_cast<QGuiApplication*>(QCoreApplication::instance());
    const auto* x11 =
        application ? application->nativeInterface<QNativeInterface::QX11Application>() : nullptr;
    return x11 ? x11->display() : nullptr;
}

// Not linked: other displays need none of them.
template <class Function>
static Function* Find(const char* library, int version, const char* name) {
    return reinterpret_cast<Function*>(QLibrary::resolve(library, version, name));
}

void SuspendScreenSaver(bool isSuspended) {
    Display* display = CurrentDisplay();
    // Looked up once: if the first call comes without a display, both pointers stay null and later
    // calls do nothing.
    static auto* const suspend =
        display ? Find<void(Display*, int)>("Xss", 1, "XScreenSaverSuspend") : nullptr;
    static auto* const flush = display ? Find<int(Display*)>("X11", 6, "XFlush") : nullptr;
    if (!display || !suspend || !flush)
        return;
    suspend(display, isSuspended);
    // Xlib collects requests in a buffer, where this one could otherwise stay for long.
    flush(display);
}

void DarkenFrame(QWindow& window) {
    using Name = unsigned long;
    using GetName = Name(Display*, const char* text, int isOnlyKnown);
    using ChangeProperty =
        int(Display*, WId, Name property, Name type, int bits, int mode, const char* data, int count);
    Display* display = CurrentDisplay();
    if (!display)
        return;
    auto* const nameOf = Find<GetName>("X11", 6, "XInternAtom");
    auto* const change = Find<ChangeProperty>("X11", 6, "XChangeProperty");
    if (!nameOf || !change)
        return;
    const auto set = [&](const char* property, const char* type, const QByteArray& text) {
        // The text goes in units of 8 bits, so the count below is in bytes.
        constexpr int Bits = 8;
        constexpr int Replace = 0;
        // winId() creates the native window if there is none yet, so properties can be set before
        // it is shown.
        change(
            display,
            window.winId(),
            nameOf(display, property, false),
            nameOf(display, type, false),
            Bits,
            Replace,
            text.constData(),
            int(text.size())
        );
    };
    set("_GTK_THEME_VARIANT", "UTF8_STRING", "dark"); // GNOME
    const QString colors =
        QStandardPaths::locate(QStandardPaths::GenericDataLocation, "color-schemes/BreezeDark.colors");
    if (!colors.isEmpty())
        set("_KDE_NET_WM_COLOR_SCHEME", "STRING", colors.toUtf8()); // KWin reads no other type
}

} // namespace System::X11
