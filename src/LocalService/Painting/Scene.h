#pragma once
// Scene: a picture as layers, from the sky to what stands next to us. A still paints them all at once; a film
// moves them past each other.

#include "Brush.h"

#include <QImage>

namespace LocalService::Painting {

struct Motif {
    QString Scene; // "harbour", "street" …
    QString Tone;  // of its palette
    int Seed = 0;  // the same motif looks the same each time
};

constexpr int Edition = 5; // counts up when scenes are painted differently: kept pictures are then made anew

QStringList Scenes();
int LayerCount(const Motif& motif);
void PaintLayer(QPainter& painter, QSizeF size, const Motif& motif, int layer);
void PaintScene(QPainter& painter, QSizeF size, const Motif& motif); // all of them, with a vignette

} // namespace LocalService::Painting
