#pragma once
// Marks: the small pictures that texts call by their names: ratings and badges ("rating-oflc-pg",
// "badge-hd"), logos, signs and reactions.

#include <QImage>
#include <QString>

namespace LocalService::Painting {

// One of the two measures may be 0: it follows from the other. An unknown name is written out.
QImage DrawMark(const QString& name, QSize size);

} // namespace LocalService::Painting
