#pragma once
// Many press twice where once is enough. When the first click or key has opened or closed a page or a modal,
// the second was not meant for what lies there now.

class QQuickWindow;

namespace Ui {

void IgnoreLatePresses(QQuickWindow& window);

} // namespace Ui
