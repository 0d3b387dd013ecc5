#pragma once
// WindowContent: all that the window shows: the pages, and above them modals and notifications.

#include "Platform/Ui/Frame.h"

namespace QuillonPlus {

class WindowContent : public Ui::Control {
    Q_OBJECT
    QML_NAMED_ELEMENT(WindowContentCode)
    PROPERTY(bool, IsTenFoot, isTenFoot, false)
    PROPERTY(bool, IsViewbox, isViewbox, false)
    PROPERTY(bool, HasSession, hasSession, false) // without one there is nothing to notify of
    PROPERTY(Ui::Frame*, RootFrame, rootFrame, nullptr)

public:
    using Control::Control;
};

} // namespace QuillonPlus
