#pragma once
// Brush: the things that scenes are made of. All measures are shares of the picture's height, x as well, so
// that a lamp is as large in a wide picture as in a narrow one; x = 0 is the point that the picture looks at.

#include "Palette.h"

#include <QPainter>
#include <QPainterPath>

namespace LocalService::Painting {

class Brush {
public:
    Brush(QPainter& painter, QSizeF size, const Palette& palette, int seed);

    const Palette& Colours;
    double Left() const { return -focus_ / height_; }
    double Right() const { return (width_ - focus_) / height_; }
    double Random(double least, double most) { return least + dice_.bounded(most - least); }
    bool Chance(double share) { return dice_.bounded(1.0) < share; }
    QColor Haze(double nearness) const; // the colour of things at this distance, 1 being next to us

    // Light
    void Sky(double horizon = 0.75);
    void Stars(int count, double lowest = 0.7);
    void Disc(double x, double y, double radius, const QColor& colour);
    void Glow(double x, double y, double radius, const QColor& colour, double strength);
    void Beam(double x, double y, double angle, double length, double spread, double strength);
    void Mist(double y, double height, double strength);
    void Clouds(double y, double height, int count, double strength);
    void Rain(int count);
    void Snow(int count);
    void Vignette();

    // Ground
    void Ridge(double y, double roughness, const QColor& crest, const QColor& foot, bool isSoft);
    void Water(double y, double lightX, int glints);
    void Ground(double y, const QColor& top, const QColor& foot, double swell = 0.01);

    // What stands on it
    void Pine(double x, double foot, double height, const QColor& colour);
    void Tree(double x, double foot, double height, const QColor& colour);
    void Palm(double x, double foot, double height, const QColor& colour);
    void Flower(double x, double foot, double height, const QColor& colour);
    void House(
        double x, double foot, double width, double height, const QColor& wall, double lit, bool hasGable
    );
    void Tower(double x, double foot, double width, double height, const QColor& wall);
    void Lighthouse(double x, double foot, double height);
    void Boat(double x, double water, double size, const QColor& hull, bool hasSail);
    void Lamp(double x, double foot, double height);
    void Birds(double x, double y, int count);
    void Bridge(double y, double span, const QColor& colour);
    void Train(double y, double height, const QColor& colour);

    // Who is there, seen from behind
    enum class Pose { Standing, Coat, Dress, Child, Umbrella, Hat };
    void Person(double x, double foot, double height, Pose pose);
    void Animal(double x, double foot, double height); // a dog, a fox or a cat
    void Whale(double x, double y, double length, const QColor& colour);

    // For everything else
    QPointF At(double x, double y) const { return {focus_ + x * height_, y * height_}; }
    double Px(double share) const { return share * height_; }
    void Fill(const QPainterPath& path, const QBrush& brush) { painter_.fillPath(path, brush); }
    void Rect(double x, double y, double width, double height, const QBrush& brush);
    void Ellipse(double x, double y, double across, double down, const QBrush& brush);
    void Line(QPointF from, QPointF to, double width, const QColor& colour);
    QPainter& Painter() { return painter_; }

private:
    QPainter& painter_;
    double width_;
    double height_;
    double focus_;
    QRandomGenerator dice_;
};

} // namespace LocalService::Painting
