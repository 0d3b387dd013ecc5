#pragma once
// Colours as the service writes them.

#include <QColor>

namespace Pryx::UI {

// "#AARRGGBB" or "RRGGBB". What cannot be read stays as in the primary colour, with an alert.
QColor ColorFromHex(QString text);

} // namespace Pryx::UI
