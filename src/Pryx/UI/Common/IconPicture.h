#pragma once
// The icons, drawn as lines on a grid of 24.

#include <QPainter>
#include <QStringList>

namespace Pryx::UI {

void PaintIcon(QPainter& painter, QSizeF size, const QString& name, const QColor& colour);
QStringList IconNames();

} // namespace Pryx::UI
