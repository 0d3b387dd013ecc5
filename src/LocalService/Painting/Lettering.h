#pragma once
// Lettering: the title of a film as its poster writes it.

#include "Palette.h"

#include <QPainter>
#include <QPainterPath>

namespace LocalService::Painting {

constexpr int LetteringEdition = 3; // counts up when titles are written differently, like Edition

enum class Hand { Tall, Classic, Bold, Old, Thin }; // which alphabet

Hand HandFor(const QString& genre);

// As large as the box allows, from its bottom left corner or around its middle.
void PaintTitle(
    QPainter& painter,
    const QRectF& box,
    const QString& title,
    Hand hand,
    const Palette& palette,
    Qt::Alignment alignment
);
QSizeF SizeOfTitle(QSizeF most, const QString& title, Hand hand); // what it takes of the box

} // namespace LocalService::Painting
