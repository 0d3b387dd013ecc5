#pragma once
// Palette: the light of a picture, and the colours and random numbers that follow from it.

#include <QColor>
#include <QRandomGenerator>
#include <QString>

namespace LocalService::Painting {

struct Palette {
    const char* Name;
    QColor Top; // of the sky
    QColor Bottom;
    QColor Light;
    QColor Far;
    QColor Near;
    QColor Accent; // for what should be noticed: a window, a scarf, a sail

    static const Palette& Of(const QString& tone); // an unknown tone gets the first one
    static QStringList Tones();
};

// Different uses of one seed get different numbers.
QRandomGenerator Dice(int seed, int use);

QColor Mix(const QColor& from, const QColor& to, double share);
QColor Faded(QColor colour, double opacity);

} // namespace LocalService::Painting
