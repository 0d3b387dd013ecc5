/*
 * Paints the parts of a scene, from sky and water to houses, people and animals, as flat shapes
 * with gradients. Callers give positions and sizes in the picture's own units, with y from 0 at
 * the top to 1 at the bottom, and At and Px turn them into the painter's. Later shapes cover
 * earlier ones, so a scene is painted from back to front. The painter has no pen between calls; a
 * method that sets one takes it away again, or the next shape would get an outline.
 */
#include "Brush.h"

#include <cmath>

namespace LocalService::Painting {

// Wide pictures leave their left side to a text.
static double FocusOf(QSizeF size) {
    // A picture of 1920 by 1080 has an aspect of 1.78, so its focus lies at 0.69 * 1920 = 1325
    // pixels. A poster or a square has it in the middle.
    const double aspect = size.width() / size.height();
    return size.width() * (aspect > 1.6 ? 0.69 : 0.5);
}

Brush::Brush(QPainter& painter, QSizeF size, const Palette& palette, int seed)
    : Colours(palette),
      painter_(painter),
      width_(size.width()),
      height_(size.height()),
      focus_(FocusOf(size)),
      dice_(Dice(seed, 2)) {
    painter_.setPen(Qt::NoPen);
}

QColor Brush::Haze(double nearness) const {
    // Imitates air: what is far takes on the colour of the horizon. The weight of Far starts at
    // 0.35 and is full from a nearness of 0.65, while Near enters with the square. At 0.5 the
    // weights are 0.85 and 0.25.
    const QColor distant = Mix(Colours.Bottom, Colours.Far, std::min(1.0, 0.35 + nearness));
    return Mix(distant, Colours.Near, nearness * nearness);
}

void Brush::Rect(double x, double y, double width, double height, const QBrush& brush) {
    // Gradients are laid out in the painter's coordinates, not relative to the shape, so callers
    // build them with At and Px as well.
    painter_.fillRect(QRectF(At(x, y), QSizeF(Px(width), Px(height))), brush);
}

void Brush::Ellipse(double x, double y, double across, double down, const QBrush& brush) {
    painter_.setBrush(brush);
    // across and down are radii, not the full width and height.
    painter_.drawEllipse(At(x, y), Px(across), Px(down));
}

// Unlike the other shapes, a line takes points that have already been through At; only its width
// is converted here.
void Brush::Line(QPointF from, QPointF to, double width, const QColor& colour) {
    painter_.setPen(QPen(colour, Px(width), Qt::SolidLine, Qt::RoundCap));
    painter_.drawLine(from, to);
    painter_.setPen(Qt::NoPen);
}

void Brush::Sky(double horizon) {
    // The end point is shifted sideways, so the bands of colour lean a little. The horizon should
    // lie between 0 and 1, as a gradient has no stops outside that range.
    QLinearGradient sky(0, 0, height_ * 0.15, height_);
    sky.setColorAt(0, Colours.Top);
    sky.setColorAt(horizon * 0.55, Mix(Colours.Top, Colours.Bottom, 0.45));
    sky.setColorAt(horizon, Colours.Bottom);
    sky.setColorAt(1, Mix(Colours.Bottom, Colours.Light, 0.3));
    painter_.fillRect(QRectF(0, 0, width_, height_), sky);
}

void Brush::Stars(int count, double lowest) {
    // The count is meant for a picture of 16 to 9 and shrinks with the width, so that the density
    // stays the same. For a poster of 2 to 3, a count of 100 gives 37 stars.
    const int all = int(count * width_ / height_ / 1.78);
    for (int i = 0; i < all; ++i) {
        // The powers shape the chances. Heights crowd towards the top, and most stars stay tiny: a
        // draw of 0.5 gives a radius of 0.0008, while the largest possible is 0.0035.
        const double y = std::pow(Random(0, 1), 1.4) * lowest;
        const double radius = std::pow(Random(0, 1), 5) * 0.0028 + 0.0007;
        Ellipse(
            Random(Left(), Right()),
            y,
            radius,
            radius,
            Faded(Colours.Light, Random(0.25, 0.95) * (1 - y * 0.7))
        );
    }
}

void Brush::Glow(double x, double y, double radius, const QColor& colour, double strength) {
    QRadialGradient glow(At(x, y), Px(radius));
    // A gradient runs straight between its stops, so five of them trace the curve of the falling
    // light. At 0.3 of the radius about 0.4 of the strength is left, and at 1 nothing, so the
    // edges of the filled square do not show.
    for (const double at : {0.0, 0.12, 0.3, 0.55, 1.0})
        glow.setColorAt(at, Faded(colour, strength * std::pow(1 - at, 2.6)));
    painter_.fillRect(QRectF(At(x - radius, y - radius), QSizeF(Px(2 * radius), Px(2 * radius))), glow);
}

void Brush::Disc(double x, double y, double radius, const QColor& colour) {
    // A wide, faint glow and a narrow, strong one lie under the face, which must come last to keep
    // its edge.
    Glow(x, y, radius * 9, colour, 0.55);
    Glow(x, y, radius * 2.2, colour, 0.8);
    QRadialGradient face(At(x, y), Px(radius));
    face.setColorAt(0, Mix(colour, Qt::white, 0.35));
    face.setColorAt(0.9, colour);
    face.setColorAt(1, Faded(colour, 0.85));
    Ellipse(x, y, radius, radius, face);
}

void Brush::Beam(double x, double y, double angle, double length, double spread, double strength) {
    const QPointF from = At(x, y);
    // Angles are in radians and y grows downwards, so a positive angle points below the
    // horizontal. The spread counts to each side of the middle.
    const auto end = [&](double turn) {
        return from + QPointF(std::cos(angle + turn), std::sin(angle + turn)) * Px(length);
    };
    constexpr int Layers = 5; // soft at its edges
    // Each layer is a wider triangle with a fifth of the strength. The middle lies under all five
    // and the rim under one, which makes the light fall off sideways.
    for (int i = 1; i <= Layers; ++i) {
        QPainterPath beam(from);
        beam.lineTo(end(-spread * i / Layers));
        beam.lineTo(end(spread * i / Layers));
        beam.closeSubpath();
        QRadialGradient light(from, Px(length));
        light.setColorAt(0, Faded(Colours.Light, strength * 1.4 / Layers));
        light.setColorAt(0.5, Faded(Colours.Light, strength * 0.5 / Layers));
        light.setColorAt(1, Faded(Colours.Light, 0));
        Fill(beam, light);
    }
}

void Brush::Mist(double y, double height, double strength) {
    // y is the middle of the band and height reaches to both sides, so the mist covers twice the
    // height.
    QLinearGradient mist(0, Px(y - height), 0, Px(y + height));
    const QColor colour = Mix(Colours.Bottom, Colours.Light, 0.4);
    mist.setColorAt(0, Faded(colour, 0));
    mist.setColorAt(0.5, Faded(colour, strength));
    mist.setColorAt(1, Faded(colour, 0));
    painter_.fillRect(QRectF(0, Px(y - height), width_, Px(2 * height)), mist);
}

// Flat below, heaped above, lit from the side of the light.
void Brush::Clouds(double y, double height, int count, double strength) {
    for (int i = 0; i < count; ++i) {
        const double x = Random(Left(), Right());
        const double foot = y + Random(-height, height);
        const double size = Random(0.5, 1.2) * height;
        QPainterPath cloud;
        // With the default rule, places where two puffs overlap would become holes.
        cloud.setFillRule(Qt::WindingFill);
        // At least five puffs, so the division by puffs - 1 below is sound.
        const int puffs = 5 + int(Random(0, 4));
        for (int puff = 0; puff < puffs; ++puff) {
            const double along = (puff / double(puffs - 1) - 0.5) * size * 4;
            // The centres run from -2 to 2 sizes. The middle puff has a factor of 0.85, the outer
            // ones 0.85 - 2 * 0.28 = 0.29, which heaps the cloud up in the middle.
            const double radius = size * (0.85 - std::abs(along / size) * 0.28) * Random(0.75, 1.1);
            cloud.addEllipse(At(x + along, foot - radius * 0.5), Px(radius), Px(radius * 0.8));
        }
        QPainterPath below;
        // Everything under the foot is cut away by this rectangle, which has to be wider than the
        // row of puffs; that gives the flat base.
        below.addRect(QRectF(At(x - size * 4, foot), QSizeF(Px(size * 8), Px(size * 2))));
        QLinearGradient light(0, Px(foot - size * 1.3), 0, Px(foot));
        light.setColorAt(0, Faded(Mix(Colours.Bottom, Colours.Light, 0.85), strength));
        light.setColorAt(1, Faded(Mix(Colours.Bottom, Colours.Far, 0.15), strength * 0.35));
        Fill(cloud.subtracted(below), light);
    }
}

void Brush::Rain(int count) {
    for (int i = 0; i < count; ++i) {
        // The drops fall to the left, so some must start beyond the right edge and above the top,
        // or that corner would stay dry.
        const double x = Random(Left(), Right() + 0.2);
        const double y = Random(-0.1, 1);
        const double length = Random(0.02, 0.07);
        Line(At(x, y), At(x - length * 0.28, y + length), 0.0012, Faded(Colours.Light, Random(0.05, 0.3)));
    }
}

void Brush::Snow(int count) {
    for (int i = 0; i < count; ++i) {
        // The sixth power makes big flakes rare: a radius above 0.005 needs a draw above 0.87.
        // Those count as close to the eye and are painted fainter.
        const double radius = 0.0012 + std::pow(Random(0, 1), 6) * 0.009;
        const double opacity = radius > 0.005 ? Random(0.15, 0.4) : Random(0.35, 0.9);
        Ellipse(Random(Left(), Right()), Random(0, 1), radius, radius, Faded(Qt::white, opacity));
    }
}

void Brush::Vignette() {
    // Centred on the focus, not on the picture, so the subject stays bright. For 1920 by 1080 the
    // radius is 1498 pixels, and the darkening begins at 45 percent of it, 674 pixels out.
    QRadialGradient vignette(focus_, height_ * 0.45, std::max(width_, height_) * 0.78);
    vignette.setColorAt(0.45, QColor(0, 0, 0, 0));
    vignette.setColorAt(1, QColor(0, 0, 0, 125));
    painter_.fillRect(QRectF(0, 0, width_, height_), vignette);
}

void Brush::Ridge(double y, double roughness, const QColor& crest, const QColor& foot, bool isSoft) {
    constexpr double FullTurn = 6.283;
    const double a = Random(0, FullTurn);
    const double b = Random(0, FullTurn);
    // Drawn for soft ridges too, though they do not use it, so both kinds take equally many draws.
    const double c = Random(0, FullTurn);
    const double frequency = Random(0.7, 1.6);
    QPainterPath path(QPointF(0, height_));
    for (double x = 0; x <= width_ + 2; x += 2) {
        // Measured from the focus and in heights, so a wider picture shows more of the same ridge
        // instead of a stretched one.
        const double t = (x - focus_) / height_ * FullTurn * 0.56 * frequency;
        double rise = std::sin(t * 0.5 + a) * 0.6 + std::sin(t * 1.3 + b) * 0.3;
        if (!isSoft) {
            // The absolute value of a sine has sharp creases where it meets zero. Added at growing
            // frequency and shrinking size, these turn the waves into rock; a soft ridge goes
            // without them.
            rise += std::abs(std::sin(t * 2.1 + c)) * 0.5 + std::abs(std::sin(t * 5.3 + a)) * 0.2;
            rise += std::abs(std::sin(t * 13.7 + b)) * 0.07 + std::abs(std::sin(t * 41 + c)) * 0.025;
        }
        // y grows downwards, so the rise is subtracted. The outline began in the lower left corner
        // and is closed through the lower right one, which fills everything below the crest.
        path.lineTo(x, Px(y - rise * roughness));
    }
    path.lineTo(width_ + 2, height_);
    QLinearGradient slope(0, Px(y - roughness), 0, Px(std::min(1.05, y + 0.4)));
    slope.setColorAt(0, crest);
    slope.setColorAt(1, foot);
    Fill(path, slope);
}

void Brush::Ground(double y, const QColor& top, const QColor& foot, double swell) {
    QPainterPath path(QPointF(0, height_));
    const double turn = Random(0, 6);
    // Steps of 8 pixels are enough for this slow wave, and the path runs past the right edge so
    // that no gap is left there. A swell of 0 gives level ground.
    for (double x = 0; x <= width_ + 8; x += 8)
        path.lineTo(x, Px(y + std::sin((x - focus_) / height_ * 2.1 + turn) * swell));
    path.lineTo(width_ + 8, height_);
    QLinearGradient slope(0, Px(y), 0, height_);
    slope.setColorAt(0, top);
    slope.setColorAt(1, foot);
    Fill(path, slope);
}

void Brush::Water(double y, double lightX, int glints) {
    QLinearGradient sea(0, Px(y), 0, height_);
    sea.setColorAt(0, Mix(Colours.Far, Colours.Bottom, 0.65));
    sea.setColorAt(0.35, Mix(Colours.Far, Colours.Near, 0.25));
    sea.setColorAt(1, Colours.Near);
    painter_.fillRect(QRectF(0, Px(y), width_, height_ - Px(y)), sea);
    for (int i = 0; i < glints * 4; ++i) { // ripples all over, darker and lighter
        // The power of 0.7 moves ripples towards the viewer, where the squared rows below would
        // otherwise leave the water empty.
        const double nearness = std::pow(Random(0, 1), 0.7);
        const double half = 0.02 + 0.1 * nearness;
        const double row = y + 0.004 + (1 - y) * nearness * nearness;
        const QColor tone = Chance(0.5) ? Colours.Light : Colours.Near;
        Rect(Random(Left() - 0.1, Right()), row, half * 2, 0.0012 + 0.002 * nearness, Faded(tone, 0.08));
    }
    for (int i = 0; i < glints; ++i) {
        const double nearness = Random(0, 1);
        // The square packs the rows together at the horizon, as perspective does. With y = 0.6, a
        // nearness of 0.5 gives 0.604 + 0.4 * 0.25 = 0.704, only a quarter of the way down.
        const double row = y + 0.004 + (1 - y) * nearness * nearness;
        const double half = (0.012 + 0.12 * nearness) * Random(0.25, 1);
        // The path of light widens towards the viewer, from 0.015 to 0.075 on each side of lightX,
        // while its glints grow longer and fainter.
        const double x = lightX + Random(-1, 1) * (0.015 + 0.06 * nearness);
        const QRectF glint(At(x - half, row), QSizeF(Px(half * 2), Px(0.002 + 0.0035 * nearness)));
        painter_.setBrush(Faded(Colours.Light, 0.75 * (1 - nearness * 0.75)));
        painter_.drawRoundedRect(glint, 3, 3);
    }
}

void Brush::Pine(double x, double foot, double height, const QColor& colour) {
    QPainterPath tree(At(x, foot - height));
    constexpr int Tiers = 13;
    const double turn = Random(0, 6);
    // One outline for the whole tree: from the top down the right side, then up the left. The
    // tiers are therefore counted backwards on the second side, and tip and notch change their
    // order.
    for (const int side : {1, -1}) {
        for (int i = 1; i <= Tiers; ++i) {
            const int tier = side > 0 ? i : Tiers + 1 - i;
            const double down = tier / double(Tiers);
            // Branches get longer towards the ground, and the sine makes them uneven. Multiplying
            // turn by the side gives the two halves different tips.
            const double reach =
                height * 0.2 * std::pow(down, 0.85) * (0.93 + 0.13 * std::sin(tier * 2.9 + turn * side));
            const double row = foot - height * (1 - down * 0.94);
            const QPointF tip = At(x + side * reach, row + height * 0.012);
            const QPointF notch = At(x + side * reach * 0.5, row - height * 0.006);
            const QPointF bend = At(x + side * reach * 0.6, row - height * 0.035);
            if (side > 0) {
                tree.quadTo(bend, tip);
                tree.lineTo(notch);
            } else {
                tree.lineTo(notch);
                tree.lineTo(tip);
                tree.quadTo(bend, At(x - reach * 0.38, row - height * 0.06));
            }
        }
    }
    tree.closeSubpath();
    Fill(tree, colour);
    // The lowest tier ends 0.06 of the height above the foot; the trunk fills this gap and goes
    // slightly into the ground.
    Rect(x - height * 0.012, foot - height * 0.09, height * 0.024, height * 0.1, colour);
}

void Brush::Tree(double x, double foot, double height, const QColor& colour) {
    QPainterPath tree;
    // Keeps the overlapping leaves and trunk one solid shape.
    tree.setFillRule(Qt::WindingFill);
    tree.moveTo(At(x - height * 0.03, foot));
    tree.quadTo(At(x - height * 0.012, foot - height * 0.3), At(x - height * 0.015, foot - height * 0.5));
    tree.lineTo(At(x + height * 0.015, foot - height * 0.5));
    tree.quadTo(At(x + height * 0.012, foot - height * 0.3), At(x + height * 0.035, foot));
    tree.closeSubpath();
    for (int i = 0; i < 11; ++i) {
        // 2.4 radians is close to the golden angle, and the distance grows with the square root,
        // so the eleven clumps spread evenly over the crown without forming rows.
        const double angle = i * 2.4;
        const double away = height * 0.2 * std::sqrt(i / 10.0);
        const double radius = height * Random(0.11, 0.17);
        const QPointF centre =
            At(x + std::cos(angle) * away * 1.2, foot - height * 0.72 + std::sin(angle) * away);
        tree.addEllipse(centre, Px(radius), Px(radius * 0.9));
    }
    Fill(tree, colour);
}

void Brush::Palm(double x, double foot, double height, const QColor& colour) {
    const double lean = Random(-0.25, 0.25) * height;
    QPainterPath trunk(At(x - height * 0.022, foot));
    trunk.quadTo(At(x + lean * 0.3, foot - height * 0.5), At(x + lean - height * 0.01, foot - height));
    trunk.lineTo(At(x + lean + height * 0.01, foot - height));
    trunk.quadTo(At(x + lean * 0.3 + height * 0.03, foot - height * 0.5), At(x + height * 0.03, foot));
    Fill(trunk, colour);
    for (int i = 0; i < 9; ++i) {
        // The nine leaves fan out from -3.3 to 0.14 radians, from the left over the top to the
        // right. The 0.42 of their reach added below lets the tips hang.
        const double angle = -3.3 + i * 0.43;
        const double reach = height * Random(0.34, 0.46);
        const QPointF crown = At(x + lean, foot - height);
        const QPointF tip =
            crown + QPointF(std::cos(angle) * reach, std::sin(angle) * reach * 0.6 + reach * 0.42) * Px(1);
        const QPointF rise =
            crown + QPointF(std::cos(angle) * reach * 0.5, std::sin(angle) * reach * 0.8) * Px(1);
        // Out along the upper curve and back along a lower one, which makes a thin sickle. The
        // points are already converted, hence the factor Px(1) above.
        QPainterPath leaf(crown);
        leaf.quadTo(rise, tip);
        leaf.quadTo(rise + QPointF(0, Px(height * 0.1)), crown);
        Fill(leaf, colour);
    }
}

void Brush::Flower(double x, double foot, double height, const QColor& colour) {
    Line(
        At(x, foot), At(x + height * 0.08, foot - height), height * 0.05, Mix(Colours.Near, Colours.Far, 0.5)
    );
    for (int i = 0; i < 6; ++i) {
        // 1.047 is a sixth of a full turn. The blossom sits at the end of the leaning stem, 0.08
        // of the height to the right.
        const double angle = i * 1.047;
        Ellipse(
            x + height * 0.08 + std::cos(angle) * height * 0.11,
            foot - height + std::sin(angle) * height * 0.11,
            height * 0.09,
            height * 0.09,
            colour
        );
    }
    Ellipse(x + height * 0.08, foot - height, height * 0.07, height * 0.07, Colours.Light);
}

void Brush::House(
    double x, double foot, double width, double height, const QColor& wall, double lit, bool hasGable
) {
    QLinearGradient side(At(x, 0), At(x + width, 0));
    side.setColorAt(0, wall);
    side.setColorAt(1, Mix(wall, Colours.Near, 0.25));
    // x is the left edge here, not the middle as with trees. The extra 0.002 sinks the wall into
    // the ground, so that no line of background shows between them.
    Rect(x, foot - height, width, height + 0.002, side);
    if (hasGable) {
        QPainterPath roof(At(x - width * 0.07, foot - height));
        roof.lineTo(At(x + width * 0.5, foot - height - width * 0.5));
        roof.lineTo(At(x + width * 1.07, foot - height));
        Fill(roof, Mix(wall, Colours.Near, 0.45));
        // The chimney starts within the roof and ends above its slope, so it needs no exact fit.
        Rect(
            x + width * 0.7,
            foot - height - width * 0.42,
            width * 0.1,
            width * 0.3,
            Mix(wall, Colours.Near, 0.45)
        );
    }
    // Windows grow with the house, but within limits: a width of 0.1 gives panes of 0.015, one of
    // 0.4 would give 0.06 and is held at 0.03. Larger houses thus get more windows, not huge ones.
    const double pane = std::clamp(width * 0.15, 0.008, 0.03);
    // A pane is 1.4 times as high as wide. Stopping 2.2 panes above the foot leaves at least 0.8
    // of a pane of wall under the lowest row.
    for (double row = foot - height + pane * 1.3; row < foot - pane * 2.2; row += pane * 2.7)
        for (double column = x + width * 0.14; column < x + width * 0.9 - pane; column += pane * 2.1) {
            const bool isLit = Chance(lit);
            const QColor glass =
                isLit ? Mix(Colours.Accent, Colours.Light, 0.35) : Mix(wall, Colours.Near, 0.4);
            if (isLit)
                Glow(column + pane / 2, row + pane * 0.7, pane * 3, Colours.Accent, 0.28);
            Rect(column, row, pane, pane * 1.4, glass);
        }
}

void Brush::Tower(double x, double foot, double width, double height, const QColor& wall) {
    Rect(x, foot - height, width, height + 0.002, wall);
    // Gives four merlons, at 0, 0.28, 0.56 and 0.84 of the width. The last ends at exactly the
    // full width, as 0.84 + 0.16 = 1.
    for (double at = x; at < x + width - width * 0.1; at += width * 0.28)
        Rect(at, foot - height - width * 0.14, width * 0.16, width * 0.15, wall);
    Rect(
        x + width * 0.4,
        foot - height * 0.72,
        width * 0.2,
        width * 0.42,
        Mix(Colours.Accent, Colours.Light, 0.2)
    );
}

void Brush::Lighthouse(double x, double foot, double height) {
    const double width = height * 0.17;
    // The two angles differ by half a turn, so the beams form one straight line through the lamp.
    // They are painted first, and the tower covers the place where they meet.
    Beam(x, foot - height * 1.03, 3.02, 1.5, 0.075, 0.55);
    Beam(x, foot - height * 1.03, -0.12, 1.1, 0.075, 0.4);
    QPainterPath tower(At(x - width * 0.5, foot));
    tower.lineTo(At(x - width * 0.3, foot - height * 0.94));
    tower.lineTo(At(x + width * 0.3, foot - height * 0.94));
    tower.lineTo(At(x + width * 0.5, foot));
    QLinearGradient wall(At(x - width * 0.5, 0), At(x + width * 0.5, 0));
    wall.setColorAt(0, Mix(Colours.Light, Colours.Far, 0.25));
    wall.setColorAt(1, Mix(Colours.Far, Colours.Near, 0.5));
    Fill(tower, wall);
    for (const double band : {0.2, 0.52}) {
        QPainterPath stripe;
        stripe.addRect(
            QRectF(At(x - width, foot - height * (band + 0.16)), QSizeF(Px(width * 2), Px(height * 0.16)))
        );
        QLinearGradient red(At(x - width * 0.5, 0), At(x + width * 0.5, 0));
        red.setColorAt(0, Colours.Accent);
        red.setColorAt(1, Mix(Colours.Accent, Colours.Near, 0.65));
        // The bands are cut with the outline of the tower and so follow its taper.
        Fill(stripe.intersected(tower), red);
    }
    Rect(x - width * 0.42, foot - height * 0.96, width * 0.84, height * 0.025, Colours.Near);
    Rect(
        x - width * 0.2,
        foot - height * 1.08,
        width * 0.4,
        height * 0.12,
        Mix(Colours.Light, Colours.Accent, 0.2)
    );
    QPainterPath roof(At(x - width * 0.32, foot - height * 1.08));
    roof.lineTo(At(x, foot - height * 1.19));
    roof.lineTo(At(x + width * 0.32, foot - height * 1.08));
    Fill(roof, Colours.Near);
    Glow(x, foot - height * 1.03, 0.2, Colours.Light, 0.9);
}

void Brush::Boat(double x, double water, double size, const QColor& hull, bool hasSail) {
    // x is the middle of the hull and water the waterline; the hull reaches 0.05 of the size below
    // it.
    QPainterPath body(At(x - size * 0.5, water - size * 0.09));
    body.lineTo(At(x + size * 0.56, water - size * 0.11));
    body.quadTo(At(x + size * 0.42, water + size * 0.05), At(x + size * 0.25, water + size * 0.05));
    body.lineTo(At(x - size * 0.36, water + size * 0.05));
    body.closeSubpath();
    Fill(body, hull);
    if (hasSail) {
        Rect(x - size * 0.01, water - size * 1.05, size * 0.02, size, hull);
        QPainterPath main(At(x + size * 0.03, water - size * 1.02));
        main.quadTo(At(x + size * 0.36, water - size * 0.6), At(x + size * 0.46, water - size * 0.17));
        main.lineTo(At(x + size * 0.03, water - size * 0.17));
        QLinearGradient cloth(At(x, 0), At(x + size * 0.46, 0));
        cloth.setColorAt(0, Mix(Colours.Accent, Colours.Light, 0.25));
        cloth.setColorAt(1, Mix(Colours.Accent, Colours.Near, 0.35));
        Fill(main, cloth);
        QPainterPath jib(At(x - size * 0.03, water - size * 0.92));
        jib.quadTo(At(x - size * 0.22, water - size * 0.5), At(x - size * 0.42, water - size * 0.18));
        jib.lineTo(At(x - size * 0.03, water - size * 0.18));
        Fill(jib, Mix(Colours.Light, Colours.Far, 0.3));
    } else {
        Rect(x - size * 0.2, water - size * 0.3, size * 0.3, size * 0.21, Mix(hull, Colours.Light, 0.25));
        Rect(x - size * 0.13, water - size * 0.26, size * 0.07, size * 0.07, Colours.Accent);
        Rect(x - size * 0.02, water - size * 0.26, size * 0.07, size * 0.07, Colours.Accent);
        Rect(x + size * 0.16, water - size * 0.6, size * 0.015, size * 0.5, hull);
        Line(At(x + size * 0.165, water - size * 0.6), At(x + size * 0.5, water - size * 0.11), 0.0012, hull);
    }
    QLinearGradient reflection(0, Px(water + size * 0.04), 0, Px(water + size * 0.4));
    reflection.setColorAt(0, Faded(hull, 0.45));
    reflection.setColorAt(1, Faded(hull, 0));
    // Begins at the bottom of the hull and fades out, so the boat seems to lie in the water.
    Rect(x - size * 0.36, water + size * 0.05, size * 0.7, size * 0.35, reflection);
}

void Brush::Lamp(double x, double foot, double height) {
    Rect(x - height * 0.008, foot - height, height * 0.016, height, Colours.Near);
    Glow(x, foot - height, height * 0.9, Colours.Accent, 0.55);
    Ellipse(x, foot - height, height * 0.035, height * 0.045, Mix(Colours.Light, Colours.Accent, 0.3));
    // A flat ellipse around the foot stands for the light that falls on the ground.
    Ellipse(x, foot, height * 0.3, height * 0.03, Faded(Colours.Accent, 0.25));
}

void Brush::Birds(double x, double y, int count) {
    // The wings are open curves. With a brush left over from an earlier shape, the space between
    // them would be filled.
    painter_.setBrush(Qt::NoBrush);
    for (int i = 0; i < count; ++i) {
        const double size = Random(0.006, 0.015);
        const double birdX = x + Random(-0.22, 0.22);
        const double birdY = y + Random(-0.08, 0.08);
        QPainterPath bird(At(birdX - size, birdY - size * 0.3));
        bird.quadTo(At(birdX - size * 0.4, birdY - size * 0.7), At(birdX, birdY));
        bird.quadTo(At(birdX + size * 0.4, birdY - size * 0.7), At(birdX + size, birdY - size * 0.35));
        painter_.setPen(QPen(Colours.Near, Px(0.0022), Qt::SolidLine, Qt::RoundCap));
        painter_.drawPath(bird);
    }
    painter_.setPen(Qt::NoPen);
}

void Brush::Bridge(double y, double span, const QColor& colour) {
    Rect(Left(), y, Right() - Left(), 0.022, colour);
    // Pylons stand at multiples of the span, whatever the width of the picture. The loop starts at
    // least one span outside: with Left() at -0.8 and a span of 0.5, x begins at -1.5, so the
    // cable that enters from the left is painted too.
    for (double x = -std::ceil(-Left() / span + 1) * span; x < Right() + span; x += span) {
        Rect(x - 0.012, y - span * 0.42, 0.024, 0.62, colour);
        QPainterPath cable(At(x, y - span * 0.42));
        cable.quadTo(At(x + span * 0.5, y + span * 0.08), At(x + span, y - span * 0.42));
        painter_.setBrush(Qt::NoBrush);
        painter_.setPen(QPen(colour, Px(0.005)));
        painter_.drawPath(cable);
        painter_.setPen(Qt::NoPen);
        for (int i = 1; i < 12; ++i) {
            const double t = i / 12.0;
            // The formula of the cable's curve, with its three heights -0.42, 0.08 and -0.42, so
            // that hangers begin on the cable. In the middle it gives -0.17. A change to the curve
            // above has to be repeated here.
            const double sag = -0.42 * (1 - t) * (1 - t) + 2 * t * (1 - t) * 0.08 - 0.42 * t * t;
            Line(At(x + span * t, y + span * sag), At(x + span * t, y), 0.0016, colour);
        }
    }
}

void Brush::Train(double y, double height, const QColor& colour) {
    const double length = height * 3.4;
    // x is the right end of a car. The first sticks out beyond the right edge, and cars follow to
    // the left until the picture is crossed.
    for (double x = Right() + height * 0.4; x > Left() - length; x -= length + height * 0.1) {
        QPainterPath car;
        car.addRoundedRect(
            QRectF(At(x - length, y - height), QSizeF(Px(length), Px(height * 0.86))),
            Px(height * 0.09),
            Px(height * 0.09)
        );
        QLinearGradient side(0, Px(y - height), 0, Px(y));
        side.setColorAt(0, Mix(colour, Colours.Light, 0.22));
        side.setColorAt(1, colour);
        Fill(car, side);
        Rect(x - length, y - height * 0.36, length, height * 0.05, Colours.Accent);
        // Seven windows fit a car, from 0.2 to 2.72 heights behind its left end. About a third of
        // them show a passenger's head.
        for (double at = x - length + height * 0.2; at < x - height * 0.35; at += height * 0.42) {
            Glow(at + height * 0.14, y - height * 0.62, height * 0.5, Colours.Accent, 0.2);
            Rect(
                at, y - height * 0.78, height * 0.28, height * 0.3, Mix(Colours.Light, Colours.Accent, 0.35)
            );
            if (Chance(0.35))
                Ellipse(at + height * 0.14, y - height * 0.53, height * 0.07, height * 0.1, Colours.Near);
        }
    }
}

// Seen from behind or from the side, with the light on one shoulder.
void Brush::Person(double x, double foot, double height, Pose pose) {
    // A child is the same figure at 0.62 of the size, so all measures below use h, not height.
    const double h = pose == Pose::Child ? height * 0.62 : height;
    const QColor dark = Mix(Colours.Near, Qt::black, 0.35);
    QLinearGradient light(At(x - h * 0.14, 0), At(x + h * 0.15, 0));
    light.setColorAt(0, dark);
    light.setColorAt(0.7, dark);
    light.setColorAt(1, Mix(dark, Colours.Light, 0.55));
    const bool isWide = pose == Pose::Dress || pose == Pose::Coat || pose == Pose::Hat;

    // Legs come first and reach up to 0.45, so that the body, whose hem hangs at 0.42 or lower,
    // covers their upper ends.
    for (const double leg : {-0.045, 0.035}) {
        QPainterPath path(At(x + leg * h - h * 0.028, foot - h * 0.45));
        path.lineTo(At(x + leg * h - h * 0.024, foot - h * 0.01));
        path.lineTo(At(x + leg * h + h * 0.045, foot));
        path.lineTo(At(x + leg * h + h * 0.032, foot - h * 0.45));
        Fill(path, light);
    }
    // The hem is measured upwards from the foot: wide clothes end at 0.24 and hide more of the
    // legs, others at 0.42. Flare is half the width at that height.
    const double hem = isWide ? 0.24 : 0.42;
    const double flare = pose == Pose::Dress ? 0.16 : isWide ? 0.115 : 0.08;
    QPainterPath body(At(x - h * 0.045, foot - h * 0.845));
    body.cubicTo(
        At(x - h * 0.13, foot - h * 0.82),
        At(x - h * 0.12, foot - h * 0.7),
        At(x - h * 0.085, foot - h * 0.58)
    );
    body.lineTo(At(x - h * flare, foot - h * hem));
    body.quadTo(At(x, foot - h * (hem - 0.03)), At(x + h * flare, foot - h * hem));
    body.lineTo(At(x + h * 0.085, foot - h * 0.58));
    body.cubicTo(
        At(x + h * 0.12, foot - h * 0.7),
        At(x + h * 0.13, foot - h * 0.82),
        At(x + h * 0.045, foot - h * 0.845)
    );
    body.closeSubpath();
    Fill(body, light);
    // The shapes are mirrored, but the gradient belongs to the whole figure, so the arm on the
    // right catches the light and the left one stays dark.
    for (const int side : {-1, 1}) { // arms
        QPainterPath arm(At(x + side * h * 0.085, foot - h * 0.8));
        arm.quadTo(At(x + side * h * 0.15, foot - h * 0.62), At(x + side * h * 0.125, foot - h * 0.44));
        arm.lineTo(At(x + side * h * 0.095, foot - h * 0.44));
        arm.quadTo(At(x + side * h * 0.1, foot - h * 0.62), At(x + side * h * 0.05, foot - h * 0.74));
        Fill(arm, light);
    }
    Rect(x - h * 0.022, foot - h * 0.88, h * 0.044, h * 0.05, dark);
    // The gradient's centre lies to the right of the head's, which puts the bright spot on the
    // same side as the lit shoulder.
    QRadialGradient head(At(x + h * 0.05, foot - h * 0.94), Px(h * 0.09));
    head.setColorAt(0, Mix(dark, Colours.Light, 0.5));
    head.setColorAt(0.6, dark);
    Ellipse(x, foot - h * 0.925, h * 0.052, h * 0.066, head);
    if (pose == Pose::Dress) // long hair
        Ellipse(x - h * 0.005, foot - h * 0.885, h * 0.06, h * 0.085, dark);
    if (pose == Pose::Coat || pose == Pose::Child) // a scarf in the one colour that counts
        Rect(x - h * 0.05, foot - h * 0.865, h * 0.1, h * 0.03, Colours.Accent);
    if (pose == Pose::Hat) {
        Ellipse(x, foot - h * 0.96, h * 0.1, h * 0.014, dark);
        Rect(x - h * 0.055, foot - h * 1.02, h * 0.11, h * 0.06, dark);
    }
    if (pose == Pose::Umbrella) {
        // The handle starts near the right hand, which ends at 0.44, and goes up under the cloth,
        // which is painted over it.
        Line(At(x + h * 0.12, foot - h * 0.46), At(x + h * 0.05, foot - h * 1.2), h * 0.012, dark);
        QPainterPath cloth(At(x - h * 0.33, foot - h * 1.03));
        cloth.cubicTo(
            At(x - h * 0.25, foot - h * 1.3),
            At(x + h * 0.3, foot - h * 1.34),
            At(x + h * 0.4, foot - h * 1.06)
        );
        cloth.quadTo(At(x + h * 0.25, foot - h * 1.1), At(x + h * 0.15, foot - h * 1.04));
        cloth.quadTo(At(x + h * 0.03, foot - h * 1.1), At(x - h * 0.09, foot - h * 1.03));
        cloth.quadTo(At(x - h * 0.2, foot - h * 1.09), At(x - h * 0.33, foot - h * 1.03));
        QLinearGradient red(At(x - h * 0.33, 0), At(x + h * 0.4, 0));
        red.setColorAt(0, Mix(Colours.Accent, Colours.Near, 0.55));
        red.setColorAt(1, Colours.Accent);
        Fill(cloth, red);
    }
    QLinearGradient shadow(0, Px(foot), 0, Px(foot + h * 0.09));
    shadow.setColorAt(0, Faded(Colours.Near, 0.5));
    shadow.setColorAt(1, Faded(Colours.Near, 0));
    Rect(x - h * 0.1, foot, h * 0.2, h * 0.09, shadow);
}

void Brush::Animal(double x, double foot, double height) {
    const double h = height;
    const QColor fur = Mix(Colours.Near, Colours.Accent, 0.28);
    // Faces right; x lies near the middle of the trunk, and the foot is where both legs end. The
    // ear rises to 1.08 of the height.
    QPainterPath body(At(x - h * 0.55, foot - h * 0.62));
    body.quadTo(At(x, foot - h * 0.8), At(x + h * 0.42, foot - h * 0.72));
    body.lineTo(At(x + h * 0.5, foot - h * 1.08)); // ear
    body.lineTo(At(x + h * 0.62, foot - h * 0.92));
    body.lineTo(At(x + h * 0.88, foot - h * 0.74)); // nose
    body.quadTo(At(x + h * 0.62, foot - h * 0.6), At(x + h * 0.48, foot - h * 0.42));
    body.lineTo(At(x + h * 0.46, foot));
    body.lineTo(At(x + h * 0.36, foot));
    body.lineTo(At(x + h * 0.32, foot - h * 0.36));
    body.quadTo(At(x, foot - h * 0.28), At(x - h * 0.32, foot - h * 0.34));
    body.lineTo(At(x - h * 0.4, foot));
    body.lineTo(At(x - h * 0.5, foot));
    body.closeSubpath();
    Fill(body, fur);
    // Starts inside the body and in the same colour, so no seam shows between them.
    QPainterPath tail(At(x - h * 0.5, foot - h * 0.6));
    tail.cubicTo(
        At(x - h * 0.95, foot - h * 0.75), At(x - h * 1.05, foot - h * 0.2), At(x - h * 0.85, foot - h * 0.12)
    );
    tail.cubicTo(
        At(x - h * 0.8, foot - h * 0.35), At(x - h * 0.7, foot - h * 0.45), At(x - h * 0.48, foot - h * 0.45)
    );
    Fill(tail, fur);
}

void Brush::Whale(double x, double y, double length, const QColor& colour) {
    const double l = length;
    // y is the middle line. The head points left and the fluke right; the outline runs along the
    // back and returns along the belly.
    QPainterPath whale(At(x - l * 0.5, y));
    whale.cubicTo(
        At(x - l * 0.45, y - l * 0.2), At(x + l * 0.05, y - l * 0.22), At(x + l * 0.36, y - l * 0.03)
    );
    whale.quadTo(At(x + l * 0.44, y - l * 0.02), At(x + l * 0.52, y - l * 0.13));
    whale.quadTo(At(x + l * 0.5, y + l * 0.01), At(x + l * 0.55, y + l * 0.1));
    whale.quadTo(At(x + l * 0.42, y + l * 0.05), At(x + l * 0.34, y + l * 0.02));
    whale.cubicTo(At(x + l * 0.05, y + l * 0.15), At(x - l * 0.35, y + l * 0.18), At(x - l * 0.5, y));
    // Lighter above and still lighter below, with the plain colour in between, which makes the
    // body look round.
    QLinearGradient back(0, Px(y - l * 0.2), 0, Px(y + l * 0.17));
    back.setColorAt(0, Mix(colour, Colours.Light, 0.35));
    back.setColorAt(0.5, colour);
    back.setColorAt(1, Mix(colour, Colours.Light, 0.5));
    Fill(whale, back);
    QPainterPath fin(At(x - l * 0.12, y + l * 0.08));
    fin.quadTo(At(x - l * 0.06, y + l * 0.28), At(x + l * 0.1, y + l * 0.26));
    fin.quadTo(At(x + l * 0.02, y + l * 0.15), At(x + l * 0.02, y + l * 0.08));
    Fill(fin, Mix(colour, Colours.Near, 0.3));
    Ellipse(x - l * 0.37, y - l * 0.02, l * 0.008, l * 0.008, Colours.Near);
}

} // namespace LocalService::Painting
