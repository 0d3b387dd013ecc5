#pragma once
// Colours as the service writes them.

#include <QColor>

namespace Pryx::UI {

// "#AARRGGBB" or "RRGGBB". What cannot be read stays as in the other colour, with an alert. QML has
// Theme.fromHex(text).
QColor ColorFromHex(QString text, const QColor& otherwise);

} // namespace Pryx::UI
