#pragma once
// X11 repeats a held key by letting it go and pressing it anew in the same instant. Qt takes some of these
// for a release and a new press, which would answer the question that the first press has opened.

class QQuickWindow;

namespace Ui {

void MarkMissedRepetitions(QQuickWindow& window); // as what they are

} // namespace Ui
