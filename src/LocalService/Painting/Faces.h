#pragma once
// Faces: the avatars, animals first, then people, then things.

#include "Palette.h"

#include <QPainter>

namespace LocalService::Painting {

void PaintFace(QPainter& painter, double size, int number); // from 1

} // namespace LocalService::Painting
