/*
 * Draws a small square picture for a number: an animal, a person or a thing on a soft round
 * ground. The ground is filled in the caller's units; the painter is then moved into a square of
 * its own, and one of three painting functions works there through a thin helper that holds the
 * painter. The figures are flat shapes laid over one another, so the order of the calls is the
 * order of the layers, and moving a call can hide a part. Nothing is random: the looks are worked
 * out from the number by table rows and remainders, so a number keeps its face as long as tables
 * and palettes stay as they are.
 */
#include "Faces.h"

#include <cmath>
#include <QPainterPath>

namespace LocalService::Painting {

namespace {
// In a square from -1 to 1, y downwards.
class Pencil {
public:
    // Oval and Box count on there being no pen, as an outline would be scaled up with the figure.
    // Whoever sets a pen here has to take it away again, as Shape does.
    explicit Pencil(QPainter& painter) : painter_(painter) { painter_.setPen(Qt::NoPen); }

    void Oval(double x, double y, double across, double down, const QBrush& colour) {
        painter_.setBrush(colour);
        painter_.drawEllipse(QPointF(x, y), across, down);
    }

    void Both(double x, double y, double across, double down, const QBrush& colour) {
        Oval(-x, y, across, down, colour);
        Oval(x, y, across, down, colour);
    }

    // The outline in the fill's own colour is what rounds the corners. It also makes the shape
    // larger by the roundness on all sides: with 0.06 a straight edge at x = 0.2 ends up at 0.26.
    // Pass an opaque colour, since half of the outline lies over the fill. A roundness of 0 would
    // give Qt's hairline of one pixel, not a bare polygon.
    void Shape(std::initializer_list<QPointF> corners, const QBrush& colour, double roundness = 0.06) {
        painter_.setBrush(colour);
        painter_.setPen(QPen(colour, roundness * 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        painter_.drawPolygon(corners.begin(), int(corners.size()));
        painter_.setPen(Qt::NoPen);
    }

    // Takes the corners of one side and draws them again mirrored at x = 0. The restore undoes the
    // flip, without which later parts would come out reversed.
    void Pair(std::initializer_list<QPointF> corners, const QBrush& colour, double roundness = 0.06) {
        Shape(corners, colour, roundness);
        painter_.save();
        painter_.scale(-1, 1);
        Shape(corners, colour, roundness);
        painter_.restore();
    }

    // The line is pulled towards the bend but does not reach it: halfway it is at (from + 2 * bend
    // + to) / 4. A mouth from y = 0.14 with its bend at 0.4 sinks to 0.27. The round caps add half
    // the width at both ends.
    void Curve(QPointF from, QPointF bend, QPointF to, double width, const QColor& colour) {
        QPainterPath path(from);
        path.quadTo(bend, to);
        painter_.strokePath(path, QPen(colour, width, Qt::SolidLine, Qt::RoundCap));
    }

    // Half of the width falls inside the radius and half outside: 0.1 with a width of 0.022 covers
    // 0.089 to 0.111.
    void Ring(double x, double y, double radius, double width, const QColor& colour) {
        QPainterPath circle;
        circle.addEllipse(QPointF(x, y), radius, radius);
        painter_.strokePath(circle, QPen(colour, width));
    }

    // Here x and y are the top left corner, while Oval and Ring take the centre.
    void Box(double x, double y, double width, double height, const QBrush& colour, double radius = 0.05) {
        painter_.setBrush(colour);
        painter_.drawRoundedRect(QRectF(x, y, width, height), radius, radius);
    }

    void Path(const QPainterPath& path, const QBrush& colour) { painter_.fillPath(path, colour); }

    void Eyes(double x, double y, double size, const QColor& colour = QColor(0x1d1b26)) {
        Both(x, y, size, size * 1.15, colour);
        // Both mirrors the glints as well, so they sit slightly inwards in both eyes instead of on
        // the same side.
        Both(x - size * 0.05, y - size * 0.4, size * 0.32, size * 0.32, Qt::white);
    }

private:
    QPainter& painter_;
};

// The same value as the default colour of Eyes, which can't use this name because it is declared
// further down. Change the two together.
const QColor ink(0x1d1b26);

// An animal is put together from these choices, so a new one needs a row and no code. The colours
// are 0xRRGGBB and come out opaque.
struct Beast {
    quint32 Fur;
    quint32 Face; // around the muzzle
    int Ears;     // 0 round, 1 pointed, 2 long, 3 none, 4 tufts, 5 horns
    int Muzzle;   // 0 nose and mouth, 1 beak, 2 snout, 3 wide mouth
    bool HasPatches = false;
};
// The place in the table is the face's number less one, so a row put in between gives other faces
// to the numbers after it. PaintFace counts on exactly 16 rows.
constexpr Beast Beasts[] = {
    {0xe8763a, 0xfff1e0, 1, 0},
    {0x8a5a3c, 0xe3b98f, 0, 0},
    {0x6f7f94, 0xf2f5f8, 1, 0},
    {0xf4efe6, 0xffd7d0, 2, 0},
    {0x2b2f3a, 0xf7f4ee, 3, 1},
    {0x9a6a44, 0xf0d7b2, 4, 1},
    {0x6dbb5b, 0xcdeeb0, 0, 3},
    {0xf5f3ee, 0xffffff, 0, 0, true},
    {0xf0a63c, 0xfff3da, 0, 0},
    {0xf3a3ad, 0xffc9cf, 1, 2},
    {0x7d8ea6, 0xaebbd0, 0, 2},
    {0xc98f5a, 0xf7dcb8, 5, 2},
    {0x55607a, 0xdfe6f2, 1, 0, true},
    {0xdfc08d, 0xfff2d6, 2, 0},
    {0x3f7f8f, 0xbfe6ea, 4, 1},
    {0xb08cd9, 0xeaddff, 5, 3},
};

// Ears come first so that the head covers their lower ends; patches and muzzle follow on top of
// it.
void PaintBeast(Pencil& p, const Beast& beast) {
    const QColor fur(beast.Fur);
    const QColor face(beast.Face);
    const QColor inner = Mix(fur, face, 0.7);
    switch (beast.Ears) {
    case 0:
        p.Both(0.46, -0.42, 0.22, 0.22, fur);
        p.Both(0.46, -0.42, 0.12, 0.12, inner);
        break;
    case 1:
        p.Pair({{0.2, -0.42}, {0.56, -0.8}, {0.6, -0.2}}, fur);
        p.Pair({{0.36, -0.44}, {0.52, -0.64}, {0.53, -0.32}}, inner, 0.02);
        break;
    case 2:
        p.Both(0.24, -0.72, 0.13, 0.36, fur);
        p.Both(0.24, -0.72, 0.06, 0.26, inner);
        break;
    case 4: p.Pair({{0.26, -0.44}, {0.52, -0.72}, {0.52, -0.3}}, fur, 0.03); break;
    case 5:
        p.Pair({{0.3, -0.5}, {0.42, -0.92}, {0.46, -0.46}}, QColor(0xf6ead2), 0.03);
        p.Both(0.6, -0.3, 0.2, 0.09, fur);
        break;
    default: break;
    }
    p.Oval(0, 0.04, 0.62, 0.57, fur);
    // Has to come before the eyes, which lie on the patches. They have the same ink, so there only
    // the white glints make them out. Both rows with patches use muzzle 0; the pale discs around a
    // beak would cover them.
    if (beast.HasPatches)
        p.Both(0.24, -0.04, 0.18, 0.21, ink);
    // The beak, the snout and the wide mouth place their own eyes and return. What is left at the
    // end serves muzzle 0 and would also serve an unknown value.
    if (beast.Muzzle == 1) {
        p.Both(0.2, 0.0, 0.27, 0.29, face);
        p.Eyes(0.2, -0.02, 0.1);
        p.Shape({{-0.09, 0.15}, {0.09, 0.15}, {0, 0.33}}, QColor(0xf5a13a), 0.04);
        return;
    }
    if (beast.Muzzle == 2) {
        p.Eyes(0.26, -0.1, 0.085);
        p.Oval(0, 0.22, 0.3, 0.21, face);
        p.Both(0.1, 0.22, 0.045, 0.065, Mix(fur, ink, 0.6));
        return;
    }
    if (beast.Muzzle == 3) {
        // These eyes sit on two bumps of fur that rise above the head, and are built from white
        // and pupil instead of by Eyes.
        p.Both(0.3, -0.42, 0.19, 0.19, fur);
        p.Both(0.3, -0.43, 0.13, 0.13, Qt::white);
        p.Both(0.3, -0.41, 0.07, 0.08, ink);
        p.Oval(0, 0.26, 0.44, 0.25, face);
        p.Curve({-0.32, 0.14}, {0, 0.4}, {0.32, 0.14}, 0.045, ink);
        return;
    }
    // Two cheeks and a chin in one colour run together into a single muzzle.
    p.Both(0.3, 0.28, 0.27, 0.22, face);
    p.Oval(0, 0.27, 0.3, 0.24, face);
    p.Eyes(0.25, -0.03, 0.088);
    p.Oval(0, 0.16, 0.095, 0.07, ink);
    // Both halves of the mouth start at y = 0.2, inside the nose, which reaches down to 0.23, so
    // no gap shows between them.
    p.Curve({0, 0.2}, {-0.02, 0.36}, {-0.16, 0.31}, 0.035, ink);
    p.Curve({0, 0.2}, {0.02, 0.36}, {0.16, 0.31}, 0.035, ink);
}

// Expects a number from 0 up, as a negative one would give negative remainders and so indexes
// outside the tables.
void PaintSomebody(Pencil& p, int number) {
    constexpr quint32 Skins[] = {0xf6d0b1, 0xe0a77d, 0xb87850, 0x8a5535, 0x5f3a26, 0xfadfc8};
    constexpr quint32 Hairs[] = {0x2a1d1a, 0x6b3f22, 0xc9853b, 0xe9d8b0, 0x9aa0ab, 0xb5432e, 0x35465f};
    constexpr quint32 Clothes[] = {0xe8553f, 0x2f7080, 0xf0b547, 0x5b4a9c, 0x3f8f63, 0xe8e2d6};
    // Skin, shirt and style all repeat after 6 numbers, but hair after 7, so a whole combination
    // comes back only after 42. Numbers 0 and 6 share skin 1, shirt 2 and style 0, yet have hair 0
    // and 4. If a table changes its length, its remainder has to change too.
    const QColor skin(Skins[(number * 5 + 1) % 6]);
    const QColor hair(Hairs[(number * 3) % 7]);
    const QColor shirt(Clothes[(number * 7 + 2) % 6]);
    const int style = number % 6;
    // Hair that hangs behind must be drawn before shirt, neck and head. Styles 0 and 3 have none
    // and get just the fringe.
    if (style == 1 || style == 4) // long hair behind
        p.Box(-0.5, -0.45, 1, 1.15, hair, 0.42);
    if (style == 2)
        p.Oval(0, -0.32, 0.64, 0.56, hair); // a cloud of curls
    if (style == 5)
        p.Oval(0, -0.56, 0.2, 0.19, hair); // a bun
    p.Oval(0, 1.08, 0.78, 0.52, shirt);
    // Over the shirt, whose top is at 0.56, so that the lower end at 0.72 makes the neckline; the
    // head then hides the upper end.
    p.Box(-0.14, 0.3, 0.28, 0.42, Mix(skin, ink, 0.16), 0.1);
    p.Oval(0, 0, 0.39, 0.46, skin);
    p.Both(0.39, 0.03, 0.07, 0.1, skin);
    // Runs from the left temple over the head to the right one, peaking at y = -0.46, just the top
    // of the head. The branches below draw the lower edge back to the starting point: even styles
    // part the hair left of the middle, odd ones in the middle.
    QPainterPath fringe(QPointF(-0.42, 0.02));
    fringe.cubicTo(-0.46, -0.62, 0.46, -0.62, 0.42, 0.02);
    if (style % 2 == 0) {
        fringe.cubicTo(0.36, -0.22, 0.1, -0.26, -0.08, -0.3);
        fringe.cubicTo(-0.2, -0.2, -0.36, -0.2, -0.42, 0.02);
    } else {
        fringe.cubicTo(0.34, -0.2, 0.3, -0.28, 0.0, -0.27);
        fringe.cubicTo(-0.3, -0.28, -0.34, -0.2, -0.42, 0.02);
    }
    p.Path(fringe, hair);
    p.Eyes(0.155, 0.02, 0.046);
    p.Curve({-0.22, -0.09}, {-0.15, -0.13}, {-0.09, -0.09}, 0.028, Mix(hair, ink, 0.4));
    p.Curve({0.09, -0.09}, {0.15, -0.13}, {0.22, -0.09}, 0.028, Mix(hair, ink, 0.4));
    p.Curve({-0.11, 0.22}, {0, 0.31}, {0.11, 0.22}, 0.032, Mix(skin, QColor(0x7a1f1f), 0.75));
    p.Both(0.24, 0.14, 0.07, 0.045, Faded(QColor(0xe8553f), 0.22));
    if (number % 4 == 1) { // glasses
        // The rings end at 0.06 from the middle, which is where the bridge begins.
        for (const double x : {-0.16, 0.16})
            p.Ring(x, 0.03, 0.1, 0.022, ink);
        p.Curve({-0.06, 0.02}, {0, -0.01}, {0.06, 0.02}, 0.022, ink);
    }
    // Numbers 3 and 11 of the 16. A remainder of 3 by 8 is also 3 by 4, so beard and glasses don't
    // meet.
    if (number % 8 == 3) { // a beard
        QPainterPath beard(QPointF(-0.385, 0.1));
        beard.cubicTo(-0.36, 0.64, 0.36, 0.64, 0.385, 0.1);
        beard.cubicTo(0.3, 0.3, 0.2, 0.15, 0, 0.16);
        beard.cubicTo(-0.2, 0.15, -0.3, 0.3, -0.385, 0.1);
        p.Path(beard, Mix(hair, ink, 0.15));
        // The beard has covered the first mouth, so another one is drawn on top.
        p.Curve({-0.09, 0.26}, {0, 0.32}, {0.09, 0.26}, 0.05, Mix(skin, QColor(0x7a1f1f), 0.45));
    }
}

// Numbers 0 to 14 have a case of their own; anything else becomes the lantern.
void PaintThing(Pencil& p, int number) {
    const QColor light(0xfff3d6);
    const QColor warm(0xf5a13a);
    const QColor red(0xe8553f);
    const QColor blue(0x2f7080);
    switch (number) {
    case 0: // a lighthouse
        p.Shape({{-0.2, 0.62}, {-0.13, -0.3}, {0.13, -0.3}, {0.2, 0.62}}, light, 0.03);
        p.Box(-0.19, 0.12, 0.38, 0.2, red, 0.02);
        p.Box(-0.12, -0.52, 0.24, 0.2, warm, 0.03);
        p.Shape({{-0.18, -0.54}, {0, -0.74}, {0.18, -0.54}}, red, 0.03);
        break;
    case 1: // a ringed planet
        p.Oval(0, 0, 0.44, 0.44, warm);
        p.Oval(-0.12, -0.1, 0.2, 0.08, Faded(light, 0.6));
        // Just the near side of the ring, passing in front of the planet.
        p.Curve({-0.78, 0.22}, {0.02, 0.5}, {0.78, -0.22}, 0.08, light);
        break;
    case 2: // a moon
        p.Oval(0, 0, 0.52, 0.52, light);
        p.Oval(-0.15, -0.12, 0.12, 0.12, Mix(light, blue, 0.25));
        p.Oval(0.2, 0.14, 0.09, 0.09, Mix(light, blue, 0.25));
        p.Oval(-0.05, 0.3, 0.06, 0.06, Mix(light, blue, 0.25));
        break;
    case 3: // a mushroom
        p.Box(-0.15, 0, 0.3, 0.6, light, 0.12);
        p.Shape({{-0.5, 0.04}, {-0.4, -0.3}, {0, -0.5}, {0.4, -0.3}, {0.5, 0.04}}, red, 0.08);
        p.Both(0.24, -0.18, 0.09, 0.08, light);
        p.Oval(0, -0.36, 0.08, 0.07, light);
        break;
    case 4: // a sailing boat
        p.Shape({{-0.55, 0.3}, {0.55, 0.3}, {0.35, 0.52}, {-0.38, 0.52}}, red, 0.04);
        p.Shape({{0.05, -0.62}, {0.48, 0.14}, {0.05, 0.14}}, light, 0.03);
        p.Shape({{-0.08, -0.44}, {-0.08, 0.14}, {-0.4, 0.14}}, warm, 0.03);
        break;
    case 5: // a cactus
        p.Box(-0.14, -0.55, 0.28, 1.12, QColor(0x3f8f63), 0.14);
        p.Box(-0.48, -0.2, 0.18, 0.4, QColor(0x3f8f63), 0.09);
        p.Box(-0.46, 0.06, 0.4, 0.16, QColor(0x3f8f63), 0.08);
        p.Box(0.3, -0.34, 0.18, 0.4, QColor(0x3f8f63), 0.09);
        p.Box(0.06, -0.08, 0.4, 0.16, QColor(0x3f8f63), 0.08);
        p.Oval(0, -0.6, 0.1, 0.08, red);
        break;
    case 6: // a rocket
        // The fins reach in to x = 0.16 and the hull, drawn next, out to 0.2, which hides the
        // seam.
        p.Pair({{0.16, 0.2}, {0.42, 0.52}, {0.16, 0.46}}, red, 0.04);
        p.Shape({{-0.2, 0.4}, {-0.2, -0.2}, {0, -0.66}, {0.2, -0.2}, {0.2, 0.4}}, light, 0.05);
        p.Oval(0, -0.14, 0.11, 0.11, blue);
        p.Shape({{-0.1, 0.52}, {0.1, 0.52}, {0, 0.74}}, warm, 0.04);
        break;
    case 7: // a teapot
        p.Oval(0, 0.14, 0.44, 0.36, blue);
        p.Curve({0.38, -0.02}, {0.82, 0.02}, {0.36, 0.36}, 0.09, blue);
        p.Shape({{-0.36, 0.2}, {-0.66, -0.12}, {-0.34, 0.02}}, blue, 0.05);
        p.Oval(0, -0.24, 0.22, 0.07, light);
        p.Oval(0, -0.36, 0.07, 0.07, light);
        break;
    case 8: // a star
        // Ten corners, tips and dents by turns, clockwise from the top.
        p.Shape(
            {{0, -0.6},
             {0.16, -0.2},
             {0.58, -0.18},
             {0.25, 0.08},
             {0.37, 0.5},
             {0, 0.26},
             {-0.37, 0.5},
             {-0.25, 0.08},
             {-0.58, -0.18},
             {-0.16, -0.2}},
            warm,
            0.07
        );
        p.Eyes(0.13, -0.02, 0.05);
        break;
    case 9: // an umbrella
        p.Curve({0, -0.3}, {0, 0.3}, {0, 0.44}, 0.06, light);
        p.Curve({0, 0.44}, {0.06, 0.64}, {0.2, 0.5}, 0.06, light);
        p.Shape({{-0.58, 0}, {-0.42, -0.36}, {0, -0.54}, {0.42, -0.36}, {0.58, 0}}, red, 0.05);
        break;
    case 10: // a kite
        p.Shape({{0, -0.64}, {0.4, -0.12}, {0, 0.42}, {-0.4, -0.12}}, warm, 0.03);
        // Two quarters laid over the whole kite. Their small roundness keeps them from spreading
        // into the other quarters and leaves a thin rim of the first colour.
        p.Shape({{0, -0.64}, {0.4, -0.12}, {0, -0.12}}, red, 0.01);
        p.Shape({{0, 0.42}, {-0.4, -0.12}, {0, -0.12}}, blue, 0.01);
        p.Curve({0, 0.44}, {0.3, 0.6}, {0.02, 0.8}, 0.04, light);
        break;
    case 11: // a drum
        p.Box(-0.46, -0.2, 0.92, 0.6, red, 0.08);
        p.Oval(0, -0.2, 0.46, 0.17, light);
        // The middle value must stay 0.0: a braced list in a range-for needs a single type, and a
        // plain 0 would not compile.
        for (const double x : {-0.34, 0.0, 0.34})
            p.Curve({x - 0.1, -0.02}, {x, 0.3}, {x + 0.1, 0.36}, 0.03, light);
        p.Curve({-0.6, -0.7}, {-0.3, -0.5}, {-0.08, -0.26}, 0.06, warm);
        p.Curve({0.6, -0.7}, {0.3, -0.5}, {0.12, -0.26}, 0.06, warm);
        break;
    case 12: // a balloon
        p.Curve({0, 0.3}, {-0.12, 0.5}, {0.04, 0.76}, 0.035, light);
        p.Oval(0, -0.14, 0.4, 0.48, red);
        p.Oval(-0.14, -0.32, 0.08, 0.13, Faded(light, 0.65));
        p.Shape({{-0.05, 0.38}, {0.05, 0.38}, {0, 0.32}}, red, 0.03);
        break;
    case 13: // a camera
        p.Box(-0.55, -0.26, 1.1, 0.7, blue, 0.12);
        p.Box(-0.2, -0.42, 0.4, 0.22, blue, 0.06);
        p.Oval(0, 0.08, 0.26, 0.26, light);
        p.Oval(0, 0.08, 0.17, 0.17, ink);
        p.Oval(-0.06, 0.02, 0.05, 0.05, light);
        p.Oval(0.4, -0.13, 0.05, 0.05, warm);
        break;
    case 14: // a pear
        p.Oval(0, 0.2, 0.42, 0.4, QColor(0xb9c94a));
        p.Oval(0, -0.16, 0.25, 0.34, QColor(0xb9c94a));
        p.Curve({0, -0.44}, {0.02, -0.62}, {0.1, -0.68}, 0.05, QColor(0x6b3f22));
        p.Oval(0.2, -0.6, 0.14, 0.07, QColor(0x3f8f63));
        p.Eyes(0.13, 0.1, 0.05);
        break;
    default: // a lantern
        p.Curve({-0.2, -0.42}, {0, -0.86}, {0.2, -0.42}, 0.05, light);
        p.Box(-0.3, -0.46, 0.6, 0.13, ink, 0.04);
        p.Box(-0.25, -0.34, 0.5, 0.74, warm, 0.05);
        p.Oval(0, 0.1, 0.11, 0.19, light);
        p.Box(-0.3, 0.4, 0.6, 0.13, ink, 0.04);
        break;
    }
}
} // namespace

// Numbers start at 1: up to 16 an animal, 17 to 32 a person, from 33 on a thing. So 20 is person 3
// and 48 is the lantern.
void PaintFace(QPainter& painter, double size, int number) {
    const QStringList tones = Palette::Tones();
    // Neighbours are four tones apart, and the division adds one more step every 15 numbers: 14
    // gives 56, 15 gives 61, before the remainder. The list of tones must not be empty.
    const Palette& palette = Palette::Of(tones[(number * 4 + number / 15) % tones.size()]);
    // From this centre the lower corners are about 0.844 of the size away, so a radius of 0.85
    // just takes the gradient into them.
    QRadialGradient ground(size * 0.5, size * 0.32, size * 0.85);
    ground.setColorAt(0, Mix(palette.Bottom, palette.Light, 0.25));
    ground.setColorAt(1, palette.Far);
    painter.fillRect(QRectF(0, 0, size, size), ground);
    painter.save();
    // The middle lies a little below the centre, which leaves more room for ears and hats of hair.
    // With a size of 100, the point (0.5, -0.5) lands at (75, 27).
    painter.translate(size / 2, size * 0.52);
    painter.scale(size * 0.5, size * 0.5);
    // Made after the save, so that the restore also gives the caller back the pen that the
    // constructor takes away.
    Pencil pencil(painter);
    if (number <= 16)
        PaintBeast(pencil, Beasts[number - 1]);
    else if (number <= 32)
        PaintSomebody(pencil, number - 17);
    else
        PaintThing(pencil, number - 33);
    painter.restore();
}

} // namespace LocalService::Painting
