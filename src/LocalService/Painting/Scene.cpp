/*
 * Paints a named scene as a stack of layers, from the farthest to the nearest, each drawn over the
 * ones before it. A table maps scene names to lists of layer functions; the helpers above it draw
 * motifs that several scenes share. The public functions look a scene up in that table, count its
 * layers, paint one of them or paint them all and finish with a vignette. All drawing goes through
 * a Brush, in which y runs from 0 at the top to 1 at the bottom, x from Left() to Right(), and
 * both use the same unit.
 */
#include "Scene.h"

#include <cmath>

namespace LocalService::Painting {

namespace {
using Layer = void (*)(Brush& b);
using Pose = Brush::Pose;

// One scene. The order of Layers is the painting order, so moving an entry changes what covers
// what, and the layer number also goes into the seed of that layer.
struct Recipe {
    const char* Name;
    std::vector<Layer> Layers;
};

// Draws one of four grown-up poses. Child and Umbrella are left out on purpose of the table,
// because callers ask for them by name.
Pose SomePose(Brush& b) {
    constexpr Pose Poses[] = {Pose::Coat, Pose::Standing, Pose::Dress, Pose::Hat};
    // The cast cuts the draw down to an index: 2.7 becomes 2, which is Dress. The upper bound must
    // match the length of the table, and the draw has to stay below it.
    return Poses[int(b.Random(0, 4))];
}

// One or two people, and now and then a child or an animal with them.
void Company(Brush& b, double x, double foot, double height) {
    b.Person(x, foot, height, SomePose(b));
    // The later chances count only when the earlier ones fail. A second person comes in 45% of
    // cases, a child in 0.55 * 0.4 = 22%, an animal in 0.33 * 0.5 = 16.5%, and the first person
    // stays alone in the remaining 16.5%.
    if (b.Chance(0.45))
        b.Person(x + height * 0.36, foot + 0.004, height * 0.96, SomePose(b));
    else if (b.Chance(0.4))
        b.Person(x + height * 0.28, foot + 0.004, height, Pose::Child);
    else if (b.Chance(0.5))
        b.Animal(x + height * 0.45, foot + 0.004, height * 0.3);
}

void DaySky(Brush& b) {
    b.Sky(0.66);
    b.Clouds(0.3, 0.09, 5, 0.3);
    // Painted last, so the disc lies over the clouds and not behind them.
    b.Disc(b.Random(-0.12, 0.3), b.Random(0.24, 0.4), b.Random(0.045, 0.075), b.Colours.Light);
}

void NightSky(Brush& b) {
    b.Sky(0.8);
    b.Stars(170);
    // Has to follow the stars, or they would shine through the disc.
    b.Disc(b.Random(0.05, 0.4), b.Random(0.14, 0.26), b.Random(0.035, 0.05), b.Colours.Light);
}

// Paints count ridges from far to near, with nearness spread evenly from one end to the other.
// Nearer ridges sit lower in the picture, are less rough and fade less into mist at the foot, and
// each covers the lower part of the one behind it.
void Ridges(Brush& b, double from, double to, int count, double roughness, bool isSoft) {
    for (int i = 0; i < count; ++i) {
        // The max keeps a single ridge from dividing by zero; it then gets the nearness from. With
        // 0.05, 0.2 and two ridges the values are 0.05 and 0.2, which puts the ridges at 0.46 +
        // 0.42 * 0.05 = 0.481 and at 0.544.
        const double nearness = from + (to - from) * i / std::max(1, count - 1);
        const QColor mist = Mix(b.Colours.Bottom, b.Colours.Light, 0.3 * (1 - nearness));
        const QColor foot = Mix(mist, b.Colours.Near, 0.2 + nearness * 0.75);
        b.Ridge(0.46 + 0.42 * nearness, roughness * (1.15 - 0.5 * nearness), b.Haze(nearness), foot, isSoft);
    }
}

// A row of pines with ground below it. perUnit is the average number of trees in one unit of
// width, so a wider picture gets more trees and not wider gaps.
void Forest(Brush& b, double foot, double height, double nearness, int perUnit) {
    const QColor colour = b.Haze(nearness);
    // The step is random around 1 / perUnit: for 26 it lies between about 0.019 and 0.058. The
    // margin of 0.1 on both sides lets trees be cut by the picture's edge, so the row has no
    // visible end.
    for (double x = b.Left() - 0.1; x < b.Right() + 0.1; x += b.Random(0.5, 1.5) / perUnit)
        b.Pine(x, foot + b.Random(0, 0.03), height * b.Random(0.6, 1.15), colour);
    // Comes after the trees, because their feet stand up to 0.03 below the line and the ground has
    // to cover that uneven edge.
    b.Ground(foot, colour, Mix(colour, b.Colours.Near, 0.6));
}

// A row of houses with random widths and heights. The scenes call it several times with growing
// nearness, so that each row stands before the last one; lit is passed on to every house.
void Skyline(Brush& b, double foot, double height, double nearness, double lit) {
    const QColor wall = b.Haze(nearness);
    // Steps and widths are drawn separately, so neighbours may overlap or leave a gap. Since x is
    // the left edge of a house, only the left side needs a margin; the last house runs past the
    // right edge by itself.
    for (double x = b.Left() - 0.1; x < b.Right(); x += b.Random(0.07, 0.15)) {
        const double width = b.Random(0.06, 0.13);
        const double tall = height * b.Random(0.35, 1.1);
        b.House(x, foot, width, tall, Mix(wall, b.Colours.Far, b.Random(0, 0.15)), lit, false);
        if (b.Chance(0.25))
            b.Rect(x + width * 0.48, foot - tall - 0.05, 0.003, 0.05, wall);
    }
    // Fills everything below the feet of the houses, so that the rows behind do not show there.
    b.Rect(b.Left(), foot, b.Right() - b.Left(), 0.5, Mix(wall, b.Colours.Near, 0.5));
}

// Houses side by side from one x to the other. Nothing is drawn when from is not less than to,
// which the harbour relies on in a narrow picture.
void Village(Brush& b, double foot, double nearness, double from, double to, double size) {
    // The step is at least 1.02 sizes and a house is 0.9 to 1.1 sizes wide, so houses stand close
    // together and overlap slightly at most.
    for (double x = from; x < to; x += size * b.Random(1.02, 1.3)) {
        const QColor tint = b.Chance(0.3) ? Mix(b.Haze(nearness), b.Colours.Accent, 0.18) : b.Haze(nearness);
        b.House(x, foot, size * b.Random(0.9, 1.1), size * b.Random(0.75, 1.35), tint, 0.45, true);
    }
}

// The road runs away from us towards the light.
void Road(Brush& b, double horizon, double width) {
    b.Ground(horizon, Mix(b.Colours.Far, b.Colours.Near, 0.35), b.Colours.Near, 0);
    // The outline starts at the vanishing point, x = 0.08 on the horizon, where the road is 0.012
    // wide. It comes down the right side, crosses below the picture at 1.02 so that no lower edge
    // shows, and goes back up the left side.
    QPainterPath road(b.At(0.08 - 0.006, horizon));
    road.lineTo(b.At(0.08 + 0.006, horizon));
    road.quadTo(b.At(0.04, 0.8), b.At(width * 0.7, 1.02));
    road.lineTo(b.At(-width, 1.02));
    road.quadTo(b.At(-0.04, 0.78), b.At(0.08 - 0.006, horizon));
    QLinearGradient wet(0, b.Px(horizon), 0, b.Px(1));
    wet.setColorAt(0, Mix(b.Colours.Bottom, b.Colours.Light, 0.6));
    wet.setColorAt(0.3, Mix(b.Colours.Bottom, b.Colours.Far, 0.35));
    wet.setColorAt(1, Mix(b.Colours.Far, b.Colours.Near, 0.6));
    b.Fill(road, wet);
    for (int i = 0; i < 9; ++i) {
        // The power crowds the marks near the horizon, as perspective does. For i = 1 t is about
        // 0.015 and for i = 8 about 0.8; with a horizon of 0.7 the last mark begins at about 0.968
        // and is about 0.044 tall, against 0.004 for the first.
        const double t = std::pow(i / 9.0, 1.9);
        const double y = horizon + 0.012 + (1.02 - horizon) * t;
        const double x = 0.08 - 0.14 * t - 0.03 * std::sin(t * 3);
        b.Rect(x, y, 0.002 + 0.016 * t, 0.004 + 0.05 * t, Faded(b.Colours.Light, 0.75));
    }
}

// A row of columns whose width and spacing follow from the height. With a height of 0.34 they are
// about 0.044 wide and stand 0.143 apart, which makes ten between the fixed ends -0.75 and 0.62.
void Columns(Brush& b, double foot, double height, double nearness) {
    const QColor stone = b.Haze(nearness);
    const double width = height * 0.13;
    for (double x = -0.75; x < 0.62; x += height * 0.42) {
        // Three in ten are broken off, at 25% to 70% of the full height.
        const double tall = b.Chance(0.3) ? height * b.Random(0.25, 0.7) : height;
        QLinearGradient side(b.At(x, 0), b.At(x + width, 0));
        side.setColorAt(0, Mix(stone, b.Colours.Near, 0.3));
        side.setColorAt(0.75, stone);
        side.setColorAt(1, Mix(stone, b.Colours.Light, 0.45));
        b.Rect(x, foot - tall, width, tall, side);
        b.Rect(x - width * 0.25, foot - width * 0.3, width * 1.5, width * 0.3, stone);
        // Comparing doubles exactly works here, because a whole column gets height itself and a
        // broken one at most 0.7 of it. Only whole columns carry a capital, and six in ten of
        // those a beam. That beam is one spacing plus one width long, so it ends 0.7 widths into
        // the place of the next column.
        if (tall == height) {
            b.Rect(x - width * 0.25, foot - tall, width * 1.5, width * 0.3, stone);
            if (b.Chance(0.6))
                b.Rect(
                    x - width * 0.3, foot - tall - width * 0.55, height * 0.42 + width, width * 0.55, stone
                );
        }
    }
}

// A ball with a glow behind it and faint bands across it. Works at any size; the space scene uses
// it for the large planet and for the small one.
void Planet(Brush& b, double x, double y, double radius) {
    b.Glow(x, y, radius * 1.6, b.Colours.Bottom, 0.8);
    // The centre of the gradient lies up and left of the middle, so the light seems to come from
    // there. The farthest point of the rim is about 1.67 radii away from it, just inside the 1.75
    // of the gradient, so the darkest colour falls on the lower right rim.
    QRadialGradient ball(b.At(x - radius * 0.45, y - radius * 0.5), b.Px(radius * 1.75));
    ball.setColorAt(0, Mix(b.Colours.Bottom, b.Colours.Light, 0.75));
    ball.setColorAt(0.3, b.Colours.Bottom);
    ball.setColorAt(0.68, b.Colours.Far);
    ball.setColorAt(1, b.Colours.Near);
    QPainterPath disc;
    disc.addEllipse(b.At(x, y), b.Px(radius), b.Px(radius));
    b.Fill(disc, ball);
    // The bands are wider than the ball, so they are clipped to it. Intersecting keeps a clip that
    // is already set, and save and restore stop this one from cutting off whatever is painted
    // next.
    b.Painter().save();
    b.Painter().setClipPath(disc, Qt::IntersectClip);
    for (int i = 0; i < 11; ++i) {
        const double row = y - radius + b.Random(0, 2) * radius;
        const QColor band = b.Chance(0.5) ? b.Colours.Light : b.Colours.Near;
        b.Ellipse(x, row, radius * 1.1, radius * b.Random(0.015, 0.07), Faded(band, 0.11));
    }
    b.Painter().restore();
}

// Paints one half of the rings, the far one or the near one. The caller paints the far half, then
// the planet, then the near half, with the same centre and radius each time, or the halves will
// not meet.
void Rings(Brush& b, double x, double y, double radius, bool isFront) {
    constexpr int Sixteenth = 16;
    b.Painter().save();
    // The origin moves to the planet's centre first, so that the tilt turns the rings around it
    // and not around the corner of the picture. The restore below undoes this along with the pen
    // and the brush.
    b.Painter().translate(b.At(x, y));
    b.Painter().rotate(-17);
    b.Painter().setBrush(Qt::NoBrush);
    for (int ring = 0; ring < 14; ++ring) {
        // Fourteen rings from 1.35 to 1.935 radii, so all of them begin outside the ball.
        const double across = b.Px(radius * (1.35 + ring * 0.045));
        // Ring 6 is nearly invisible and reads as a gap. The others vary between 0.2 and 0.6 by a
        // sine of the ring number, so both halves get the same strengths without a random draw.
        const double strength = ring == 6 ? 0.08 : 0.2 + 0.4 * std::abs(std::sin(ring * 1.9));
        b.Painter().setPen(
            QPen(Faded(Mix(b.Colours.Light, b.Colours.Accent, ring / 30.0), strength), b.Px(radius * 0.028))
        );
        const QRectF box(-across, -across * 0.2, across * 2, across * 0.4);
        // Qt counts arc angles in sixteenths of a degree, counter-clockwise from the right.
        // Starting at 0 gives the upper half, which passes behind the planet; starting at 180
        // gives the lower half in front.
        b.Painter().drawArc(box, (isFront ? 180 : 0) * Sixteenth, 180 * Sixteenth);
    }
    b.Painter().restore();
}

// The cloth reaches from y - size to y + size, with the basket hanging below it down to y + 1.47 *
// size. Leave room for that when placing a balloon.
void Balloon(Brush& b, double x, double y, double size, const QColor& colour) {
    QPainterPath cloth(b.At(x, y + size));
    cloth.cubicTo(b.At(x - size * 1.15, y + size * 0.1), b.At(x - size * 0.8, y - size), b.At(x, y - size));
    cloth.cubicTo(b.At(x + size * 0.8, y - size), b.At(x + size * 1.15, y + size * 0.1), b.At(x, y + size));
    QRadialGradient light(b.At(x + size * 0.3, y - size * 0.4), b.Px(size * 1.7));
    light.setColorAt(0, Mix(colour, b.Colours.Light, 0.5));
    light.setColorAt(0.5, colour);
    light.setColorAt(1, Mix(colour, b.Colours.Near, 0.5));
    b.Fill(cloth, light);
    // drawPath fills as well as strokes, so without this the closed seams would paint over the
    // shaded cloth.
    b.Painter().setBrush(Qt::NoBrush);
    b.Painter().setPen(QPen(Faded(b.Colours.Light, 0.35), b.Px(size * 0.03)));
    // Each bulge makes one closed loop, down the left side and up the right, so two values give
    // four seams.
    for (const double bulge : {0.25, 0.62}) {
        QPainterPath seam(b.At(x, y - size));
        seam.cubicTo(
            b.At(x - size * bulge, y - size * 0.7), b.At(x - size * bulge, y + size * 0.1), b.At(x, y + size)
        );
        seam.cubicTo(
            b.At(x + size * bulge, y + size * 0.1), b.At(x + size * bulge, y - size * 0.7), b.At(x, y - size)
        );
        b.Painter().drawPath(seam);
    }
    // Turns the outline off again, so that the seam pen is not left on the painter for later
    // shapes.
    b.Painter().setPen(Qt::NoPen);
    b.Rect(x - size * 0.14, y + size * 1.25, size * 0.28, size * 0.22, b.Colours.Near);
    b.Line(
        b.At(x - size * 0.13, y + size * 1.25), b.At(x - size * 0.1, y + size * 0.9), 0.001, b.Colours.Near
    );
    b.Line(
        b.At(x + size * 0.13, y + size * 1.25), b.At(x + size * 0.1, y + size * 0.9), 0.001, b.Colours.Near
    );
}

// The nose points left, at x - size, and the tail ends at x + 1.1 * size. Body and tail are one
// outline that meets itself at x + 0.7 * size.
void Fish(Brush& b, double x, double y, double size, const QColor& colour) {
    QPainterPath fish(b.At(x - size, y));
    fish.quadTo(b.At(x, y - size * 0.5), b.At(x + size * 0.7, y));
    fish.lineTo(b.At(x + size * 1.1, y - size * 0.3));
    fish.lineTo(b.At(x + size * 1.1, y + size * 0.3));
    fish.lineTo(b.At(x + size * 0.7, y));
    fish.quadTo(b.At(x, y + size * 0.5), b.At(x - size, y));
    b.Fill(fish, colour);
}

// Nine folds of equal width between from and to, each shaded from dark to light and back to dark.
// It covers the full height of the picture, and from has to be less than to.
void Curtain(Brush& b, double from, double to) {
    constexpr int Folds = 9;
    for (int i = 0; i < Folds; ++i) {
        const double x = from + (to - from) * i / Folds;
        const double width = (to - from) / Folds;
        QLinearGradient fold(b.At(x, 0), b.At(x + width, 0));
        fold.setColorAt(0, Mix(b.Colours.Accent, b.Colours.Near, 0.85));
        fold.setColorAt(0.55, Mix(b.Colours.Accent, b.Colours.Near, 0.3));
        fold.setColorAt(1, Mix(b.Colours.Accent, b.Colours.Near, 0.8));
        // Each fold is widened by 0.001 on both sides, so that no thin line of background shows
        // between neighbours.
        b.Rect(x - 0.001, 0, width + 0.002, 1, fold);
    }
}

// The table of all scenes, built on the first call and then shared, so references into it stay
// valid while the program runs. The first entry is also the fallback for unknown names. Layers are
// plain function pointers, so their lambdas can't capture anything: a value drawn at random in one
// layer can't be handed to another.
const std::vector<Recipe>& Recipes() {
    static const std::vector<Recipe> recipes = {
        {"harbour",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.05, 0.2, 2, 0.09, false); },
          [](Brush& b) {
              b.Water(0.6, 0.1, 80);
              b.Lighthouse(b.Random(0.42, 0.55), 0.605, 0.24);
              b.Boat(b.Random(-0.25, 0.1), 0.645, 0.09, b.Haze(0.5), true);
          },
          [](Brush& b) {
              // The houses end at a fixed x while they begin at the picture's edge. If Left() is
              // -0.29 or more there is no room for them, and the loop draws none.
              Village(b, 0.745, 0.55, b.Left() - 0.05, -0.34, 0.11);
              // The quay starts 0.005 above the feet of the houses and is painted after them, so
              // they stand behind its edge.
              b.Rect(b.Left(), 0.74, -0.3 - b.Left(), 0.05, b.Haze(0.75));
              b.Boat(0.28, 0.8, 0.24, b.Haze(0.85), b.Chance(0.5));
          },
          [](Brush& b) {
              b.Rect(b.Left(), 0.93, b.Right() - b.Left(), 0.1, b.Colours.Near);
              Company(b, -0.12, 0.955, 0.3);
              b.Birds(0.1, 0.25, 7);
          }}},
        {"coast",
         {DaySky,
          [](Brush& b) { b.Water(0.58, 0.08, 100); },
          [](Brush& b) {
              b.Boat(0.18, 0.62, 0.085, b.Haze(0.5), true);
              b.Birds(0.05, 0.3, 8);
          },
          [](Brush& b) {
              QPainterPath cliff(b.At(b.Left() - 0.1, 0.52));
              cliff.lineTo(b.At(-0.62, 0.5));
              // The edge of the cliff falls to the right with a random roughness of up to 0.05: at
              // x = -0.6 it starts from 0.53, at -0.4 from 0.63. The points below the picture
              // after the loop close the shape out of sight.
              for (double x = -0.6; x < -0.2; x += 0.05)
                  cliff.lineTo(b.At(x, 0.53 + (x + 0.6) * 0.5 + b.Random(0, 0.05)));
              cliff.lineTo(b.At(-0.12, 1.05));
              cliff.lineTo(b.At(b.Left() - 0.1, 1.05));
              QLinearGradient rock(b.At(-0.7, 0), b.At(-0.1, 0));
              rock.setColorAt(0, b.Colours.Near);
              rock.setColorAt(1, b.Haze(0.55));
              b.Fill(cliff, rock);
          },
          [](Brush& b) {
              b.Ridge(0.95, 0.05, Mix(b.Colours.Near, b.Colours.Far, 0.3), b.Colours.Near, true);
              Company(b, 0.1, 0.95, 0.32);
          }}},
        {"mountains",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.02, 0.3, 3, 0.19, false); },
          [](Brush& b) {
              // Between the two groups of ridges, so that the mist veils the far ones and leaves
              // the near ones clear.
              b.Mist(0.66, 0.1, 0.35);
              Ridges(b, 0.45, 0.7, 2, 0.14, false);
          },
          [](Brush& b) { Forest(b, 0.93, 0.16, 0.85, 26); },
          [](Brush& b) {
              b.Ridge(0.965, 0.06, b.Colours.Near, Mix(b.Colours.Near, Qt::black, 0.4), true);
              Company(b, 0.06, 0.945, 0.2);
          }}},
        {"snow",
         {[](Brush& b) {
              b.Sky(0.6);
              b.Stars(60, 0.4);
              b.Glow(0.1, 0.55, 0.9, b.Colours.Light, 0.5);
          },
          [](Brush& b) { Ridges(b, 0.0, 0.25, 3, 0.17, false); },
          [](Brush& b) { Forest(b, 0.75, 0.17, 0.5, 22); },
          [](Brush& b) {
              const QColor snow = Mix(b.Colours.Light, b.Colours.Bottom, 0.35);
              // Covers the dark ground that the forest layer has left from 0.75 downwards.
              b.Ground(0.76, snow, Mix(snow, b.Colours.Far, 0.55), 0.02);
              b.House(0.18, 0.82, 0.17, 0.1, b.Haze(0.8), 0.8, true);
              Company(b, -0.16, 0.9, 0.26);
          },
          [](Brush& b) { b.Snow(int(230 * (b.Right() - b.Left()))); }}},
        {"forest",
         {[](Brush& b) {
              b.Sky(0.7);
              b.Glow(0.08, 0.5, 0.85, b.Colours.Light, 0.9);
          },
          [](Brush& b) { Forest(b, 0.8, 0.5, 0.12, 16); },
          [](Brush& b) {
              // Mist and trees alternate, so each row of trees stands clear of the paler one
              // behind it.
              b.Mist(0.75, 0.2, 0.4);
              Forest(b, 0.86, 0.6, 0.42, 9);
              b.Mist(0.85, 0.12, 0.3);
          },
          [](Brush& b) {
              for (const double angle : {1.25, 1.45, 1.7, 1.95})
                  b.Beam(0.1, -0.1, angle + b.Random(-0.05, 0.05), 1.25, 0.03, 0.2);
              b.Ground(0.9, Mix(b.Colours.Near, b.Colours.Far, 0.25), b.Colours.Near, 0.015);
              Company(b, 0.08, 0.94, 0.25);
          },
          [](Brush& b) {
              const QColor bark = Mix(b.Colours.Near, Qt::black, 0.35);
              // The outer two trunks follow the edges of the picture, whatever its width; the four
              // between them have fixed places. All run from below the picture to above it, so
              // neither end shows.
              for (const double x : {b.Left() + 0.02, -0.62, -0.42, 0.5, 0.72, b.Right() - 0.05}) {
                  const double width = b.Random(0.035, 0.07);
                  QPainterPath trunk(b.At(x - width, 1.02));
                  trunk.quadTo(b.At(x - width * 0.4, 0.9), b.At(x - width * 0.4, -0.02));
                  trunk.lineTo(b.At(x + width * 0.35, -0.02));
                  trunk.quadTo(b.At(x + width * 0.4, 0.9), b.At(x + width, 1.02));
                  b.Fill(trunk, bark);
                  for (int i = 0; i < 4; ++i) {
                      const double side = b.Chance(0.5) ? 1 : -1;
                      const double row = b.Random(0.02, 0.45);
                      b.Line(b.At(x, row), b.At(x + side * b.Random(0.07, 0.18), row - 0.05), 0.006, bark);
                  }
              }
          }}},
        {"desert",
         {[](Brush& b) {
              b.Sky(0.62);
              b.Disc(b.Random(-0.05, 0.3), 0.34, b.Random(0.07, 0.1), b.Colours.Light);
          },
          [](Brush& b) { Ridges(b, 0.05, 0.35, 3, 0.08, true); },
          [](Brush& b) { Ridges(b, 0.55, 0.75, 2, 0.09, true); },
          [](Brush& b) {
              b.Ridge(0.9, 0.07, Mix(b.Colours.Far, b.Colours.Near, 0.4), b.Colours.Near, true);
              // Each walker stands a little higher and is smaller than the one before, so the line
              // leads away from us: the first has its feet at 0.875 and is 0.13 tall, the fourth
              // 0.857 and 0.106. Only the first wears a hat.
              for (int i = 0; i < 4; ++i)
                  b.Person(
                      -0.2 + i * 0.1, 0.875 - i * 0.006, 0.13 - i * 0.008, i == 0 ? Pose::Hat : Pose::Coat
                  );
              b.Birds(0.2, 0.25, 4);
          }}},
        {"city",
         {NightSky,
          [](Brush& b) {
              // The glow comes before the three rows of houses, so they stand dark against it.
              b.Glow(0.1, 0.85, 0.95, b.Colours.Light, 0.45);
              Skyline(b, 0.86, 0.5, 0.12, 0);
          },
          [](Brush& b) { Skyline(b, 0.92, 0.5, 0.5, 0.22); },
          [](Brush& b) { Skyline(b, 1.0, 0.32, 0.85, 0.32); },
          [](Brush& b) {
              // Picks one of three foregrounds: below 1 the river, from 1 to 2 the street, from 2
              // the roof. A draw of 1.4 gives the street with its edge at 0.935, and 2.5 the roof
              // at 0.8 with tank and washing.
              const double kind = b.Random(0, 3);
              if (kind < 1) { // from the far bank of a river
                  b.Water(0.84, 0.1, 60);
                  for (double x = b.Left(); x < b.Right(); x += b.Random(0.02, 0.07))
                      b.Rect(
                          x, b.Random(0.85, 0.88), 0.006, b.Random(0.03, 0.12), Faded(b.Colours.Accent, 0.3)
                      );
                  b.Boat(b.Random(-0.1, 0.2), 0.9, 0.14, b.Colours.Near, false);
                  // The river has no ground in front to stand on, so it leaves before the edge and
                  // the people are painted.
                  return;
              }
              const double edge = kind < 2 ? 0.935 : 0.8; // the street, or a roof above it
              b.Rect(b.Left(), edge, b.Right() - b.Left(), 1 - edge, b.Colours.Near);
              if (kind >= 2) {
                  b.Rect(0.28, 0.55, 0.15, 0.13, b.Colours.Near); // a water tank
                  for (const double leg : {0.29, 0.35, 0.41})
                      b.Rect(leg, 0.66, 0.012, 0.15, b.Colours.Near);
                  QPainterPath lid(b.At(0.27, 0.55));
                  lid.lineTo(b.At(0.355, 0.49));
                  lid.lineTo(b.At(0.44, 0.55));
                  b.Fill(lid, b.Colours.Near);
                  b.Line(b.At(b.Left(), 0.74), b.At(0.28, 0.7), 0.002, b.Colours.Near); // washing
                  // Six pieces, whose tops rise by 0.03 per unit to follow the line roughly. The
                  // line itself begins at the picture's edge, so its slope changes a little with
                  // the width.
                  for (double x = -0.3; x < 0.2; x += 0.09)
                      b.Rect(
                          x,
                          0.715 - (x + 0.3) * 0.03,
                          0.05,
                          0.055,
                          b.Chance(0.4) ? b.Colours.Accent : b.Haze(0.7)
                      );
              }
              Company(b, 0.02, edge + 0.005, 0.24);
          }}},
        {"street",
         {[](Brush& b) {
              b.Sky(0.8);
              b.Glow(0.08, 0.62, 0.7, b.Colours.Light, 0.8);
          },
          [](Brush& b) { Skyline(b, 0.72, 0.3, 0.2, 0.12); },
          [](Brush& b) {
              Road(b, 0.7, 0.62);
              for (int i = 0; i < 6; ++i) { // rows of houses on both sides, nearer and larger
                  // Runs from far to near, so larger houses cover smaller ones. t is about 0.05
                  // for the first pair and exactly 1 for the last, whose right house is 0.05 +
                  // 0.28 = 0.33 wide and 0.78 tall.
                  const double t = std::pow((i + 1) / 6.0, 1.7);
                  const double width = 0.05 + 0.28 * t;
                  const QColor wall = b.Haze(0.3 + 0.6 * t);
                  b.House(0.12 + 0.6 * t, 0.71 + 0.2 * t, width, 0.16 + 0.62 * t, wall, 0.35, i % 2 == 0);
                  // A house is placed by its left edge, so its width is taken off here to keep the
                  // wall that faces the road in line. The last argument alternates against the
                  // right side, so the two houses of a pair differ.
                  b.House(
                      0.04 - 0.66 * t - width, 0.71 + 0.2 * t, width, 0.18 + 0.58 * t, wall, 0.4, i % 2 == 1
                  );
              }
          },
          [](Brush& b) {
              // The lamps stand in pairs around x = 0.06 and grow as they come nearer: t = 0.75
              // puts them at 0.375 and -0.255 with a height of 0.37. On both sides the far ones
              // are painted first.
              for (const double side : {-1.0, 1.0})
                  for (const double t : {0.12, 0.32, 0.75})
                      b.Lamp(0.06 + side * (0.06 + 0.34 * t), 0.72 + 0.24 * t, 0.1 + 0.36 * t);
              b.Person(0.0, 0.92, 0.3, Pose::Umbrella);
              if (b.Chance(0.5))
                  b.Animal(0.14, 0.93, 0.08);
          },
          [](Brush& b) { b.Rain(int(260 * (b.Right() - b.Left()))); }}},
        {"road",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.08, 0.35, 3, 0.12, false); },
          [](Brush& b) {
              Road(b, 0.68, 0.7);
              // Growing t by a factor spaces the poles more widely as they come nearer; 0.06,
              // 0.102 and so on up to about 0.85 makes six. The start must be above zero, or the
              // loop would never end. Top and height together put the foot at 0.71 + 0.16 * t, so
              // the poles stand on a line that descends towards us.
              for (double t = 0.06; t < 1; t *= 1.7)
                  b.Rect(
                      0.12 + 0.62 * t,
                      0.69 + 0.14 * t - 0.3 * t,
                      0.003 + 0.012 * t,
                      0.32 * t + 0.02,
                      b.Haze(0.7)
                  );
          },
          [](Brush& b) { // a car that drives towards the light
              const QColor body = Mix(b.Colours.Accent, b.Colours.Near, 0.3);
              QPainterPath car(b.At(-0.13, 0.86));
              car.lineTo(b.At(-0.115, 0.8));
              car.quadTo(b.At(-0.095, 0.745), b.At(-0.06, 0.745));
              car.lineTo(b.At(0.03, 0.745));
              car.quadTo(b.At(0.065, 0.745), b.At(0.085, 0.8));
              car.lineTo(b.At(0.1, 0.86));
              b.Fill(car, body);
              b.Rect(-0.085, 0.76, 0.14, 0.035, Mix(b.Colours.Light, b.Colours.Far, 0.35));
              b.Rect(-0.12, 0.855, 0.045, 0.03, b.Colours.Near);
              b.Rect(0.045, 0.855, 0.045, 0.03, b.Colours.Near);
              // The tail lights, each with its glow first so that the lamp stays sharp on top.
              for (const double x : {-0.11, 0.08}) {
                  b.Glow(x, 0.825, 0.11, Qt::red, 0.55);
                  b.Ellipse(x, 0.825, 0.013, 0.009, QColor(0xff6a5a));
              }
          }}},
        {"station",
         {NightSky,
          [](Brush& b) { Skyline(b, 0.72, 0.24, 0.3, 0.15); },
          [](Brush& b) {
              b.Rect(b.Left(), 0.7, b.Right() - b.Left(), 0.3, b.Haze(0.8));
              b.Train(0.86, 0.3, b.Haze(0.6));
          },
          [](Brush& b) {
              // The platform is painted after the train and hides what reaches below 0.885.
              b.Rect(b.Left(), 0.885, b.Right() - b.Left(), 0.12, Mix(b.Colours.Far, b.Colours.Near, 0.55));
              b.Rect(b.Left(), 0.885, b.Right() - b.Left(), 0.008, b.Colours.Accent);
              b.Rect(b.Left(), 0.2, b.Right() - b.Left(), 0.035, b.Colours.Near);
              // Starts at a fixed -2 and not at the picture's edge, so the posts keep their
              // distance from the people at any width, as long as Left() is not below -2.
              for (double x = -2; x < b.Right(); x += 0.62)
                  b.Rect(x, 0.2, 0.018, 0.72, b.Colours.Near);
              // Half a step of 0.31 off the posts, so that a lamp hangs midway between two of
              // them.
              for (double x = -2.31; x < b.Right(); x += 0.62)
                  b.Lamp(x, 0.32, 0.02);
              Company(b, -0.1, 0.955, 0.36);
          }}},
        {"house",
         {NightSky,
          [](Brush& b) { Ridges(b, 0.15, 0.4, 2, 0.1, true); },
          [](Brush& b) {
              b.Ground(0.83, b.Haze(0.6), b.Colours.Near, 0.03);
              // Behind the houses, so that the light seems to come from around them.
              b.Glow(0.12, 0.7, 0.55, b.Colours.Accent, 0.28);
              b.House(-0.06, 0.85, 0.36, 0.27, b.Haze(0.72), 0.5, true);
              b.House(0.24, 0.85, 0.15, 0.36, b.Haze(0.78), 0.4, true);
              b.House(-0.18, 0.855, 0.14, 0.17, b.Haze(0.8), 0.5, true);
          },
          [](Brush& b) {
              b.Tree(-0.42, 0.92, 0.55, b.Haze(0.9));
              b.Tree(0.62, 0.93, 0.45, b.Haze(0.9));
              for (double x = b.Left(); x < b.Right(); x += 0.035)
                  b.Rect(x, 0.88, 0.01, 0.09, b.Colours.Near);
              b.Rect(b.Left(), 0.9, b.Right() - b.Left(), 0.008, b.Colours.Near);
              Company(b, -0.02, 0.965, 0.25);
          }}},
        {"plain",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.1, 0.35, 2, 0.05, true); },
          [](Brush& b) {
              b.Ground(0.74, b.Haze(0.5), b.Haze(0.8), 0.012);
              for (const double x : {-0.42, 0.34, 0.5, 0.72}) { // wind wheels
                  const double tall = 0.2 + 0.1 * std::abs(std::sin(x * 9));
                  b.Line(b.At(x, 0.75), b.At(x, 0.75 - tall), 0.005, b.Haze(0.55));
                  // Three blades, a third of a turn apart: offsets 0, 2.094 and 4.188 pass, while
                  // 6.282 is over the limit of 6. The first angle depends on x, so the wheels do
                  // not all stand alike.
                  for (double turn = x * 7; turn < x * 7 + 6; turn += 2.094)
                      b.Line(
                          b.At(x, 0.75 - tall),
                          b.At(x + std::cos(turn) * 0.08, 0.75 - tall + std::sin(turn) * 0.08),
                          0.004,
                          b.Haze(0.55)
                      );
              }
          },
          [](Brush& b) {
              b.Ground(0.88, b.Haze(0.85), b.Colours.Near, 0.012);
              b.Tree(0.26, 0.9, 0.42, b.Haze(0.92));
              Company(b, -0.1, 0.91, 0.24);
          },
          [](Brush& b) {
              for (double x = b.Left(); x < b.Right(); x += 0.006) // grass
                  b.Line(
                      b.At(x, 1.01),
                      b.At(x + b.Random(-0.012, 0.02), b.Random(0.93, 0.985)),
                      0.0022,
                      b.Colours.Near
                  );
          }}},
        {"river",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.05, 0.3, 3, 0.12, false); },
          [](Brush& b) {
              b.Water(0.66, 0.12, 90);
              b.Bridge(0.5, 0.85, b.Haze(0.45));
          },
          [](Brush& b) {
              Forest(b, 0.72, 0.1, 0.6, 30);
              // Painted over the ground of the forest, which leaves only a strip of bank between
              // the far water and this one.
              b.Water(0.74, 0.12, 70);
              b.Boat(0.02, 0.85, 0.2, b.Haze(0.9), false);
              b.Person(0.06, 0.845, 0.13, Pose::Hat);
          },
          [](Brush& b) {
              for (double x = b.Left(); x < b.Right(); x += b.Random(0.01, 0.05)) { // reeds
                  // Reeds within 0.5 of x = 0.05 keep 35% of their height, at most 0.07, so they
                  // do not hide the boat and the person in it.
                  const double tall = b.Random(0.06, 0.2) * (std::abs(x - 0.05) > 0.5 ? 1 : 0.35);
                  b.Line(b.At(x, 1.01), b.At(x + 0.015, 1 - tall), 0.003, b.Colours.Near);
                  b.Ellipse(x + 0.015, 1 - tall, 0.004, 0.014, b.Colours.Near);
              }
          }}},
        {"castle",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.08, 0.32, 3, 0.15, false); },
          [](Brush& b) {
              b.Ridge(0.76, 0.1, b.Haze(0.55), b.Haze(0.8), true);
              const QColor wall = b.Haze(0.58);
              b.Rect(-0.2, 0.53, 0.54, 0.35, wall);
              // The battlements reach 0.005 into the wall, so that no gap shows between them.
              for (double x = -0.2; x < 0.33; x += 0.04)
                  b.Rect(x, 0.515, 0.022, 0.02, wall);
              // Left edge, width and height of each tower.
              const double towers[][3] = {
                  {-0.25, 0.1, 0.34}, {-0.04, 0.09, 0.44}, {0.1, 0.12, 0.52}, {0.28, 0.1, 0.36}
              };
              for (const auto& [x, width, tall] : towers) {
                  // The tower's foot is at 0.88 and it is tall + 0.1 high, so its top lies at 0.78
                  // - tall, where the roof starts. For the tallest that is 0.26, with the tip at
                  // 0.26 - 0.18 = 0.08. Change these numbers together.
                  b.Tower(x, 0.88, width, tall + 0.1, Mix(wall, b.Colours.Near, 0.12));
                  QPainterPath roof(b.At(x - width * 0.12, 0.78 - tall));
                  roof.lineTo(b.At(x + width * 0.5, 0.78 - tall - width * 1.5));
                  roof.lineTo(b.At(x + width * 1.12, 0.78 - tall));
                  b.Fill(roof, Mix(b.Colours.Accent, b.Colours.Near, 0.5));
              }
              b.Birds(0.3, 0.2, 6);
          },
          [](Brush& b) { Forest(b, 0.9, 0.12, 0.85, 26); },
          [](Brush& b) {
              b.Ridge(0.97, 0.05, b.Colours.Near, b.Colours.Near, true);
              Company(b, -0.12, 0.955, 0.22);
          }}},
        {"island",
         {DaySky,
          [](Brush& b) { b.Water(0.6, 0.1, 100); },
          [](Brush& b) {
              b.Ellipse(0.08, 0.64, 0.34, 0.05, b.Haze(0.45));
              for (const double x : {-0.12, -0.02, 0.1, 0.17, 0.27})
                  b.Palm(x, 0.62, b.Random(0.16, 0.28), b.Haze(0.6));
              b.House(0.02, 0.625, 0.09, 0.05, b.Haze(0.55), 0.8, true);
          },
          [](Brush& b) {
              b.Ellipse(-0.1, 1.04, 1.3, 0.14, Mix(b.Colours.Near, b.Colours.Bottom, 0.25));
              b.Boat(0.36, 0.92, 0.2, b.Colours.Near, false);
              Company(b, -0.08, 0.95, 0.25);
              b.Palm(-0.56, 1.02, 0.75, b.Colours.Near);
          }}},
        {"space",
         {[](Brush& b) {
              b.Rect(b.Left(), 0, b.Right() - b.Left(), 1, Mix(b.Colours.Near, Qt::black, 0.3));
              b.Glow(-0.5, 0.15, 0.95, b.Colours.Far, 0.7);
              b.Glow(0.75, 0.95, 0.8, b.Colours.Bottom, 0.4);
              b.Stars(320, 1);
          },
          [](Brush& b) {
              // Drawn once and kept, because both halves of the rings have to agree. The planet
              // goes between them, so that it hides the far half and is crossed by the near one.
              const bool hasRings = b.Chance(0.55);
              const double radius = b.Random(0.24, 0.34);
              if (hasRings)
                  Rings(b, 0.16, 0.44, radius, false);
              Planet(b, 0.16, 0.44, radius);
              if (hasRings)
                  Rings(b, 0.16, 0.44, radius, true);
              Planet(b, -0.34, 0.22, 0.035);
          },
          [](Brush& b) {
              b.Ridge(0.88, 0.07, b.Haze(0.7), b.Colours.Near, false);
              b.Ridge(0.95, 0.05, b.Colours.Near, Mix(b.Colours.Near, Qt::black, 0.5), true);
              QPainterPath dome;
              dome.addEllipse(b.At(0.42, 0.92), b.Px(0.11), b.Px(0.11));
              b.Fill(dome, Faded(b.Colours.Accent, 0.55));
              // Covers the lower half of the round dome, so that only the upper half shows above
              // the base.
              b.Rect(0.3, 0.92, 0.24, 0.12, b.Colours.Near);
          },
          [](Brush& b) {
              b.Person(-0.05, 0.95, 0.22, Pose::Standing);
              // Placed by hand over the head of a person who is 0.22 tall with feet at 0.95;
              // moving or resizing that person means moving both ellipses.
              b.Ellipse(-0.05, 0.748, 0.021, 0.022, b.Colours.Light); // a helmet
              b.Ellipse(-0.045, 0.75, 0.015, 0.013, b.Colours.Accent);
          }}},
        {"stars",
         {[](Brush& b) {
              b.Sky(0.85);
              for (int i = 0; i < 26; ++i) { // the milky way
                  // Dividing by 25 takes t from 0 to exactly 1 over 26 glows, from (-0.75, 0.65)
                  // to (0.85, 0.03). Each is faint, but they overlap and add up to a band of
                  // uneven width, and the stars then go on top.
                  const double t = i / 25.0;
                  b.Glow(
                      -0.75 + 1.6 * t, 0.65 - 0.62 * t, 0.16 + 0.1 * std::sin(t * 9), b.Colours.Light, 0.1
                  );
              }
              b.Stars(520, 0.85);
          },
          [](Brush& b) { Ridges(b, 0.4, 0.62, 2, 0.1, false); },
          [](Brush& b) {
              b.Ridge(0.85, 0.1, b.Haze(0.85), b.Colours.Near, true);
              b.Rect(0.05, 0.66, 0.24, 0.16, b.Haze(0.8));
              QPainterPath dome(b.At(0.04, 0.665));
              // With both handles at 0.46 the curve climbs three quarters of the way to them:
              // 0.665 - 0.75 * 0.205 is about 0.511. The slit below ends at that height, so it
              // reaches the crown of the dome.
              dome.cubicTo(b.At(0.05, 0.46), b.At(0.29, 0.46), b.At(0.3, 0.665));
              QLinearGradient metal(b.At(0.04, 0), b.At(0.3, 0));
              metal.setColorAt(0, b.Haze(0.85));
              metal.setColorAt(0.7, Mix(b.Haze(0.4), b.Colours.Light, 0.35));
              metal.setColorAt(1, b.Haze(0.7));
              b.Fill(dome, metal);
              QPainterPath slit(b.At(0.14, 0.66));
              slit.lineTo(b.At(0.125, 0.515));
              slit.lineTo(b.At(0.175, 0.511));
              slit.lineTo(b.At(0.19, 0.66));
              b.Fill(slit, b.Colours.Accent);
              b.Beam(0.15, 0.56, -1.95, 1.0, 0.03, 0.3);
          },
          [](Brush& b) { Company(b, -0.14, 0.94, 0.2); }}},
        {"stage",
         {[](Brush& b) {
              b.Rect(b.Left(), 0, b.Right() - b.Left(), 1, b.Colours.Near);
              b.Glow(0.04, 0.55, 0.85, b.Colours.Bottom, 0.75);
          },
          [](Brush& b) {
              // The angle is 1.571 plus a tilt that grows with the distance from x = 0.04. The
              // middle beam has none, and the one at -0.5 gets 1.571 + 0.405 = 1.976.
              for (const double x : {-0.5, -0.22, 0.04, 0.3, 0.58})
                  b.Beam(x, -0.05, 1.571 + (0.04 - x) * 0.75, 1.1, 0.075, 0.42);
          },
          [](Brush& b) {
              b.Ground(0.83, Mix(b.Colours.Bottom, b.Colours.Near, 0.4), b.Colours.Near, 0);
              b.Ellipse(0.04, 0.87, 0.34, 0.035, Faded(b.Colours.Light, 0.5));
              b.Person(0.04, 0.875, 0.36, b.Chance(0.5) ? Pose::Dress : Pose::Hat);
              if (b.Chance(0.6)) {
                  b.Person(-0.26, 0.865, 0.32, Pose::Standing);
                  b.Person(0.33, 0.865, 0.32, Pose::Standing);
              }
              b.Line(b.At(0.12, 0.88), b.At(0.1, 0.6), 0.005, b.Colours.Near);
              b.Ellipse(0.1, 0.595, 0.014, 0.018, b.Colours.Near);
          },
          [](Brush& b) {
              // The min and the max keep both curtains at least 0.11 wide, even if the picture
              // ends before their inner edges. With Left() at -0.5 the left one still runs from
              // -0.8 to -0.68.
              Curtain(b, std::min(b.Left(), -0.75) - 0.05, -0.68);
              Curtain(b, 0.74, std::max(b.Right(), 0.8) + 0.05);
          },
          [](Brush& b) {
              for (double x = b.Left(); x < b.Right(); x += 0.085) // heads of the audience
                  b.Ellipse(
                      x + b.Random(0, 0.02),
                      1 + b.Random(-0.015, 0.02),
                      0.034,
                      0.05,
                      Mix(b.Colours.Near, Qt::black, 0.5)
                  );
          }}},
        {"stadium",
         {[](Brush& b) {
              b.Sky(0.7);
              b.Stars(40, 0.3);
          },
          [](Brush& b) {
              QPainterPath stand(b.At(b.Left() - 0.1, 0.3));
              stand.quadTo(b.At(0, 0.56), b.At(b.Right() + 0.1, 0.3));
              stand.lineTo(b.At(b.Right() + 0.1, 0.8));
              stand.lineTo(b.At(b.Left() - 0.1, 0.8));
              b.Fill(stand, b.Haze(0.72));
              // The count follows the width, so the crowd is equally dense in every format: 1500
              // per unit, or 2400 for a picture 1.6 wide.
              for (int i = 0; i < int(1500 * (b.Right() - b.Left())); ++i) { // the crowd
                  const double x = b.Random(b.Left(), b.Right());
                  // The top of the crowd follows the curved rim of the stand: 0.44 in the middle,
                  // rising to 0.31 at a distance of 1 and no further beyond that.
                  const double edge = 0.44 - 0.13 * std::min(1.0, x * x);
                  const QColor colour = b.Chance(0.25)
                      ? b.Colours.Accent
                      : Mix(b.Colours.Far, b.Colours.Light, b.Random(0, 0.8));
                  b.Ellipse(x, b.Random(edge, 0.72), 0.0032, 0.004, Faded(colour, 0.75));
              }
          },
          [](Brush& b) {
              for (const double x : {-0.78, 0.72}) {
                  b.Rect(x, 0.1, 0.012, 0.5, b.Colours.Near);
                  b.Rect(x - 0.07, 0.06, 0.15, 0.075, b.Colours.Near);
                  for (int row = 0; row < 2; ++row)
                      for (int i = 0; i < 6; ++i)
                          b.Ellipse(x - 0.055 + i * 0.024, 0.08 + row * 0.033, 0.008, 0.008, b.Colours.Light);
                  b.Glow(x + 0.005, 0.1, 0.6, b.Colours.Light, 0.75);
              }
          },
          [](Brush& b) {
              const QColor grass = Mix(QColor(0x2f7a4a), b.Colours.Bottom, 0.25);
              b.Ground(0.71, Mix(grass, b.Colours.Light, 0.25), Mix(grass, b.Colours.Near, 0.5), 0);
              // Every second strip of seven is lightened, which gives four light stripes. The
              // power makes near strips deeper: the first runs from 0.71 to about 0.726, the last
              // from about 0.94 to 1.
              for (int i = 0; i < 7; i += 2) {
                  const double top = 0.71 + 0.29 * std::pow(i / 7.0, 1.5);
                  const double foot = 0.71 + 0.29 * std::pow((i + 1) / 7.0, 1.5);
                  b.Rect(b.Left(), top, b.Right() - b.Left(), foot - top, Faded(b.Colours.Light, 0.07));
              }
              b.Rect(b.Left(), 0.8, b.Right() - b.Left(), 0.004, Faded(Qt::white, 0.7));
              b.Person(0.05, 0.93, 0.26, Pose::Standing);
              b.Person(-0.25, 0.85, 0.16, Pose::Standing);
              b.Person(0.38, 0.83, 0.15, Pose::Standing);
              b.Ellipse(0.17, 0.92, 0.014, 0.014, Qt::white);
          }}},
        {"kitchen",
         {[](Brush& b) {
              b.Rect(b.Left(), 0, b.Right() - b.Left(), 1, Mix(b.Colours.Far, b.Colours.Near, 0.35));
              b.Glow(0.05, 0.42, 0.9, b.Colours.Bottom, 0.8);
          },
          [](Brush& b) { // a window on the evening, shelves beside it
              b.Rect(-0.17, 0.14, 0.44, 0.4, b.Colours.Near);
              QLinearGradient evening(0, b.Px(0.15), 0, b.Px(0.53));
              evening.setColorAt(0, b.Colours.Top);
              evening.setColorAt(1, Mix(b.Colours.Bottom, b.Colours.Light, 0.6));
              // Inset by 0.015 on all sides, so that the dark rectangle beneath it remains as the
              // frame. The two bars come after it.
              b.Rect(-0.155, 0.155, 0.41, 0.37, evening);
              b.Rect(0.043, 0.15, 0.014, 0.38, b.Colours.Near);
              b.Rect(-0.16, 0.33, 0.42, 0.012, b.Colours.Near);
              for (const double side : {-0.95, 0.42})
                  for (const double row : {0.26, 0.44}) {
                      b.Rect(side, row, 0.5, 0.014, b.Colours.Near);
                      // Steps of at least 0.05 keep jars of 0.038 apart, and stopping at side +
                      // 0.45 keeps the last one on the shelf, which is 0.5 long.
                      for (double x = side + 0.03; x < side + 0.45; x += b.Random(0.05, 0.09)) {
                          const double tall = b.Random(0.035, 0.09);
                          const QColor jar = b.Chance(0.3)
                              ? b.Colours.Accent
                              : Mix(b.Colours.Bottom, b.Colours.Far, b.Random(0, 0.8));
                          b.Rect(x, row - tall, 0.038, tall, Mix(jar, b.Colours.Near, 0.25));
                      }
                  }
          },
          [](Brush& b) {
              for (const double x : {-0.32, 0.05, 0.42}) {
                  b.Line(b.At(x, 0), b.At(x, 0.1), 0.003, b.Colours.Near);
                  QPainterPath shade(b.At(x - 0.06, 0.16));
                  shade.quadTo(b.At(x - 0.04, 0.1), b.At(x, 0.1));
                  shade.quadTo(b.At(x + 0.04, 0.1), b.At(x + 0.06, 0.16));
                  b.Fill(shade, b.Colours.Near);
                  b.Beam(x, 0.15, 1.571, 0.6, 0.4, 0.2);
                  b.Glow(x, 0.165, 0.16, b.Colours.Accent, 0.8);
              }
              // The feet at 0.84 are hidden by the table, which the next layer paints from 0.78
              // down, so the cook stands behind it.
              b.Person(0.05, 0.84, 0.46, b.Chance(0.5) ? Pose::Dress : Pose::Coat);
              if (b.Chance(0.5))
                  b.Person(-0.28, 0.84, 0.44, Pose::Standing);
          },
          [](Brush& b) { // the table, with supper on it
              b.Rect(b.Left(), 0.78, b.Right() - b.Left(), 0.03, Mix(b.Colours.Bottom, b.Colours.Near, 0.35));
              b.Rect(b.Left(), 0.81, b.Right() - b.Left(), 0.2, Mix(b.Colours.Near, b.Colours.Far, 0.15));
              // A pot is at most 0.075 * 1.6 = 0.12 wide and the step at least 0.16, so pots never
              // touch.
              for (double x = b.Left() + 0.1; x < b.Right(); x += b.Random(0.16, 0.26)) {
                  const double size = b.Random(0.045, 0.075);
                  QPainterPath pot;
                  pot.addRoundedRect(
                      QRectF(b.At(x, 0.782 - size), QSizeF(b.Px(size * 1.6), b.Px(size))),
                      b.Px(0.01),
                      b.Px(0.01)
                  );
                  b.Fill(pot, b.Chance(0.4) ? Mix(b.Colours.Accent, b.Colours.Near, 0.2) : b.Haze(0.75));
                  // Six very faint puffs, each 0.028 higher and 0.006 wider than the last, which
                  // blend into one plume.
                  for (int i = 0; i < 6; ++i) // steam
                      b.Ellipse(
                          x + size * 0.8 + b.Random(-0.02, 0.02),
                          0.76 - size - i * 0.028,
                          0.014 + i * 0.006,
                          0.024,
                          Faded(b.Colours.Light, 0.035)
                      );
              }
          }}},
        {"underwater",
         {[](Brush& b) {
              QLinearGradient deep(0, 0, 0, b.Px(1));
              deep.setColorAt(0, Mix(b.Colours.Bottom, b.Colours.Light, 0.55));
              deep.setColorAt(0.35, b.Colours.Bottom);
              deep.setColorAt(1, b.Colours.Near);
              b.Rect(b.Left(), 0, b.Right() - b.Left(), 1, deep);
          },
          [](Brush& b) {
              for (double x = -0.6; x < 0.9; x += 0.17)
                  b.Beam(
                      x * 0.7 + 0.05, -0.25, 1.571 - x * 0.35, b.Random(0.9, 1.3), b.Random(0.03, 0.07), 0.3
                  );
              for (int i = 0; i < 60; ++i)
                  b.Ellipse(
                      b.Random(b.Left(), b.Right()),
                      b.Random(0, 1),
                      b.Random(0.001, 0.004),
                      b.Random(0.001, 0.004),
                      Faded(b.Colours.Light, 0.35)
                  );
          },
          [](Brush& b) {
              // Before the fish, so that the shoal swims in front of the whale.
              if (b.Chance(0.6))
                  b.Whale(0.12, 0.4, 0.62, b.Haze(0.5));
              for (int i = 0; i < 26; ++i) {
                  // A random angle with separate random reaches across and down gives a flat shoal
                  // around (-0.32, 0.55), at most 0.26 to the side and 0.09 up or down, and
                  // thicker towards the middle.
                  const double t = b.Random(0, 6.28);
                  Fish(
                      b,
                      -0.32 + std::cos(t) * b.Random(0, 0.26),
                      0.55 + std::sin(t) * b.Random(0, 0.09),
                      b.Random(0.008, 0.016),
                      Mix(b.Colours.Accent, b.Colours.Far, b.Random(0, 0.6))
                  );
              }
          },
          [](Brush& b) {
              b.Ridge(0.93, 0.09, b.Haze(0.75), b.Colours.Near, true);
              for (double x = b.Left(); x < b.Right(); x += b.Random(0.03, 0.1)) { // weed and coral
                  QPainterPath weed(b.At(x - 0.008, 1.02));
                  // Weed within 0.4 of x = 0.08 keeps 45% of its height, which leaves the middle
                  // of the picture open.
                  const double tall = b.Random(0.08, 0.26) * (std::abs(x - 0.08) > 0.4 ? 1 : 0.45);
                  weed.cubicTo(
                      b.At(x + 0.03, 1 - tall * 0.4), b.At(x - 0.03, 1 - tall * 0.7), b.At(x + 0.01, 1 - tall)
                  );
                  weed.cubicTo(
                      b.At(x - 0.01, 1 - tall * 0.7), b.At(x + 0.05, 1 - tall * 0.4), b.At(x + 0.012, 1.02)
                  );
                  b.Fill(weed, b.Chance(0.2) ? Mix(b.Colours.Accent, b.Colours.Near, 0.45) : b.Colours.Near);
              }
          }}},
        {"sky",
         {[](Brush& b) {
              b.Sky(0.8);
              b.Disc(0.3, 0.22, 0.06, b.Colours.Light);
          },
          [](Brush& b) { b.Clouds(0.45, 0.14, 6, 0.5); },
          [](Brush& b) {
              // Lies between the cloud layers: one bank of clouds is behind the balloons, and the
              // two that follow pass in front.
              Balloon(b, 0.02, 0.38, 0.17, b.Colours.Accent);
              Balloon(b, 0.42, 0.56, 0.07, Mix(b.Colours.Far, b.Colours.Light, 0.2));
              Balloon(b, -0.38, 0.22, 0.05, b.Colours.Far);
              b.Birds(0.25, 0.7, 6);
          },
          [](Brush& b) { b.Clouds(0.86, 0.13, 8, 0.85); },
          [](Brush& b) { b.Clouds(1.04, 0.16, 8, 0.95); }}},
        {"ruins",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.08, 0.35, 3, 0.12, false); },
          [](Brush& b) {
              b.Ground(0.8, b.Haze(0.5), b.Haze(0.75), 0.01);
              Columns(b, 0.82, 0.34, 0.45);
          },
          [](Brush& b) {
              b.Ground(0.9, b.Haze(0.8), b.Colours.Near, 0.012);
              QPainterPath arch;
              arch.addRect(QRectF(b.At(0.36, 0.36), QSizeF(b.Px(0.34), b.Px(0.56))));
              QPainterPath gate;
              // The corner radius of 0.09 is half the width of the gate, which makes its top a
              // half circle. The gate reaches down to 1.06 and the block only to 0.92, so the
              // rounded lower corners fall outside and the opening is straight at the ground.
              gate.addRoundedRect(
                  QRectF(b.At(0.44, 0.46), QSizeF(b.Px(0.18), b.Px(0.6))), b.Px(0.09), b.Px(0.09)
              );
              b.Fill(arch.subtracted(gate), b.Haze(0.82));
              Company(b, 0.0, 0.93, 0.24);
          }}},
        {"garden",
         {DaySky,
          [](Brush& b) { Ridges(b, 0.1, 0.4, 3, 0.07, true); },
          [](Brush& b) {
              b.Ground(0.76, b.Haze(0.5), b.Haze(0.7), 0.02);
              for (double x = b.Left(); x < b.Right(); x += b.Random(0.12, 0.3))
                  b.Tree(x, 0.79, b.Random(0.14, 0.3), Mix(b.Haze(0.6), b.Colours.Accent, b.Random(0, 0.3)));
          },
          [](Brush& b) {
              b.Ground(0.87, b.Haze(0.75), b.Colours.Near, 0.02);
              Company(b, 0.04, 0.91, 0.26);
          },
          [](Brush& b) {
              for (double x = b.Left(); x < b.Right(); x += b.Random(0.015, 0.055)) {
                  const double pick = b.Random(0, 3);
                  const QColor petals = pick < 1 ? b.Colours.Accent
                      : pick < 2                 ? b.Colours.Light
                                                 : b.Colours.Bottom;
                  // Flowers more than 0.4 from the middle grow up to about 0.2, those nearer to it
                  // only to about 0.12, so the people behind them stay visible.
                  b.Flower(x, 1.02, b.Random(0.05, 0.17) * (std::abs(x) > 0.4 ? 1.2 : 0.7), petals);
              }
          }}},
    };
    return recipes;
}

// Returns the recipe with exactly this name, or the first one, the harbour, if there is none. An
// unknown or empty name thus still gives a picture, but renaming a recipe silently turns motifs
// that hold the old name into harbours.
const Recipe& Find(const QString& scene) {
    for (const Recipe& recipe : Recipes())
        if (scene == recipe.Name)
            return recipe;
    return Recipes().front();
}
} // namespace

// The names in the order of the table; each of them is found by Find.
QStringList Scenes() {
    QStringList names;
    for (const Recipe& recipe : Recipes())
        names += recipe.Name;
    return names;
}

// Goes through the same lookup as PaintLayer, so the count fits the layers that are painted, for
// unknown scene names too.
int LayerCount(const Motif& motif) {
    return int(Find(motif.Scene).Layers.size());
}

// Paints one layer on its own, without the vignette. The layer has to be from 0 to
// LayerCount(motif) - 1, as the index is not checked.
void PaintLayer(QPainter& painter, QSizeF size, const Motif& motif, int layer) {
    // Every layer gets a seed of its own, so a change in the draws of one layer leaves the others
    // as they are. Seed 3 covers 48 to 63 and seed 4 begins at 64, so layers of neighbouring seeds
    // stay apart as long as a scene has at most 16; those above have four or five.
    Brush brush(painter, size, Palette::Of(motif.Tone), motif.Seed * 16 + layer);
    const Layer paint = Find(motif.Scene).Layers[layer];
    paint(brush);
}

void PaintScene(QPainter& painter, QSizeF size, const Motif& motif) {
    for (int layer = 0; layer < LayerCount(motif); ++layer)
        PaintLayer(painter, size, motif, layer);
    // Comes after all layers so that it lies over the whole picture. It gets a brush of its own,
    // seeded with the plain seed of the motif.
    Brush(painter, size, Palette::Of(motif.Tone), motif.Seed).Vignette();
}

} // namespace LocalService::Painting
