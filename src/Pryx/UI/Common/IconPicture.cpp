/*
 * Draws icons by name from vector outlines, so they are sharp at any size. The small helpers build
 * paths on a square of 24 units with y pointing down, and `Drawings` joins them into one table,
 * made at the first use and only read afterwards. `PaintIcon` scales the painter from that square
 * to the wanted size, strokes one path of the entry and fills the other.
 */
#include "IconPicture.h"

#include <QHash>
#include <QPainterPath>

namespace Pryx::UI {

namespace {
// An entry of the table gives the stroked path first and the filled one second, and either may be
// empty: "play" is only filled, "check" only stroked, and "next" has a stroked bar beside a filled
// triangle.
struct Drawing {
    QPainterPath Strokes;
    QPainterPath Filled = {};
};

// Needs at least one point, because the path starts at the first. Nothing closes the shape: an
// outline such as "star" repeats its first point at the end, while "check" stays open.
QPainterPath Lines(std::initializer_list<QPointF> points) {
    QPainterPath path(*points.begin());
    for (const QPointF& point : points)
        path.lineTo(point);
    return path;
}

QPainterPath Circle(QPointF centre, double radius) {
    QPainterPath path;
    path.addEllipse(centre, radius, radius);
    return path;
}

// The corner radius is in grid units, like the rest. The bars of "pause" are only 3.6 wide and
// pass 1, since the usual 2.5 would round their ends off entirely.
QPainterPath Box(double x, double y, double width, double height, double radius = 2.5) {
    QPainterPath path;
    path.addRoundedRect(x, y, width, height, radius, radius);
    return path;
}

// The parts stay separate outlines, with no line from the end of one to the start of the next.
// That lets a whole icon be one path, stroked in one go: where lines cross, a translucent colour
// does not get darker.
QPainterPath All(std::initializer_list<QPainterPath> parts) {
    QPainterPath path;
    for (const QPainterPath& part : parts)
        path.addPath(part);
    return path;
}

// Angles are in degrees from three o'clock, counter-clockwise when positive. From 0 with a span of
// 180 is thus the upper half of a circle, as in the shackle of "lock". A negative span runs
// clockwise: "restart" goes from 85 by -300 and ends at -215, which is 145.
QPainterPath Arc(QPointF centre, double radius, double from, double span) {
    const QRectF bounds(centre.x() - radius, centre.y() - radius, 2 * radius, 2 * radius);
    QPainterPath path;
    // Without this move the path would begin at (0, 0), and `arcTo` would draw a line from there
    // to the arc.
    path.arcMoveTo(bounds, from);
    path.arcTo(bounds, from, span);
    return path;
}

// Nearly a whole turn with an arrow at its end, mirrored for going back.
QPainterPath Turn(bool isBack) {
    // The arc runs from 95 degrees counter-clockwise to 385, which is 25, and so leaves a gap to
    // the right of the top. The arrow's tip at (12.4, 4) lies beside the arc's start and points
    // into that gap, which reads as clockwise.
    QPainterPath path = Arc({12, 13}, 9, 95, 290);
    path.addPath(Lines({{9.4, 1.2}, {12.4, 4}, {9.4, 6.8}}));
    // Mirrors at the middle of the grid: x becomes 24 - x, so the tip moves from 12.4 to 11.6. The
    // digits of "skip-back" are a path of their own and are not mirrored.
    return isBack ? QTransform(-1, 0, 0, 1, 24, 0).map(path) : path;
}

QPainterPath Cog() {
    QPolygonF outline;
    // Each tooth climbs from radius 7.3 at -14 degrees to 9.7 at -9, keeps that to 9, and is down
    // again at 14. The next begins at 45 - 14 = 31, so a straight edge over 17 degrees joins the
    // two. With half the stroke the cog reaches 10.7 from the middle, inside the 12 that the grid
    // has.
    for (int turn = 0; turn < 360; turn += 45) // eight teeth
        for (const auto [angle, radius] : {std::pair{-14, 7.3}, {-9, 9.7}, {9, 9.7}, {14, 7.3}})
            outline += QLineF::fromPolar(radius, turn + angle).p2() + QPointF(12, 12);
    QPainterPath path;
    path.addPolygon(outline);
    // Draws the last edge, from 329 degrees to the first point at -14.
    path.closeSubpath();
    return path;
}

// Digits as an outline, so that they scale with the icon; the pixel size therefore counts in grid
// units. The font is looked up while the table is being made, which any icon or `IconNames` sets
// off. "Inter Display" must be loaded by then, or the digits keep the shape of a substitute until
// the program ends.
QPainterPath Number(const QString& digits) {
    QFont font("Inter Display");
    font.setPixelSize(8);
    font.setBold(true);
    QPainterPath path;
    path.addText(0, 0, font, digits);
    // Centres the ink and not the line of text, on the same point (12, 13) around which `Turn`
    // draws its arc.
    return path.translated(QPointF(12, 13) - path.boundingRect().center());
}

const QHash<QString, Drawing>& Drawings() {
    // Being static, the table is made once even when several threads ask at the same time, and Qt
    // Quick may call an image provider from threads of its own. Nothing may change it later.
    // Coordinates must leave a unit for half the stroke: "ring" reaches from 2 to 22, and with its
    // stroke from 1 to 23. Curved shapes rely on arcs that meet: those of "eye" both end near (3,
    // 12) and (21, 12), as 10.5 × cos 31° is 9 and 10.5 × sin 31° is 5.4.
    static const QHash<QString, Drawing> drawings{
        {"search", {All({Circle({10.5, 10.5}, 6.5), Lines({{15.5, 15.5}, {20.5, 20.5}})})}},
        {"home",
         {All({Lines({{3.5, 11}, {12, 4}, {20.5, 11}}), Lines({{6, 9.5}, {6, 20}, {18, 20}, {18, 9.5}})})}},
        {"series", {All({Box(3, 7, 18, 12.5), Lines({{8, 3}, {12, 7}, {16, 3}})})}},
        {"films",
         {All(
             {Box(3, 5, 18, 14),
              Lines({{8, 5}, {8, 19}}),
              Lines({{16, 5}, {16, 19}}),
              Lines({{3, 12}, {21, 12}})}
         )}},
        {"list", {Lines({{6.5, 3.5}, {17.5, 3.5}, {17.5, 20.5}, {12, 16}, {6.5, 20.5}, {6.5, 3.5}})}},
        {"document",
         {All(
             {Lines({{14, 3.5}, {6, 3.5}, {6, 20.5}, {18, 20.5}, {18, 7.5}, {14, 3.5}}),
              Lines({{9.5, 11.5}, {14.5, 11.5}}),
              Lines({{9.5, 15.5}, {14.5, 15.5}})}
         )}},
        {"settings", {All({Cog(), Circle({12, 12}, 3)})}},
        {"plus", {All({Lines({{12, 5}, {12, 19}}), Lines({{5, 12}, {19, 12}})})}},
        {"paste",
         {Lines({{8.5, 5}, {5.5, 5}, {5.5, 21}, {18.5, 21}, {18.5, 5}, {15.5, 5}}),
          Lines({{8.5, 3}, {15.5, 3}, {15.5, 7}, {8.5, 7}, {8.5, 3}})}},
        {"check", {Lines({{5, 12.5}, {10, 17.5}, {19.5, 7}})}},
        {"info", {All({Circle({12, 12}, 9), Lines({{12, 11}, {12, 16.5}}), Lines({{12, 7.6}, {12, 7.7}})})}},
        {"back", {Lines({{14.5, 5}, {7.5, 12}, {14.5, 19}})}},
        {"play", {{}, Lines({{7, 4.5}, {19.5, 12}, {7, 19.5}, {7, 4.5}})}},
        {"pause", {{}, All({Box(6.5, 5, 3.6, 14, 1), Box(13.9, 5, 3.6, 14, 1)})}},
        {"ring", {Arc({12, 12}, 10, 0, 250)}},
        {"skip-back", {Turn(true), Number("10")}},
        {"skip-forward", {Turn(false), Number("10")}},
        {"turn-back", {Turn(true)}},
        {"turn-forward", {Turn(false)}},
        {"mini-player", {Box(3, 5, 18, 14), Box(11.5, 11.5, 7, 5, 1)}},
        {"speech", {All({Box(3, 4.5, 18, 12), Lines({{8, 16.5}, {8, 20.5}, {12.5, 16.5}})})}},
        {"subtitles",
         {All(
             {Box(3, 5, 18, 14),
              Lines({{7, 11}, {11, 11}}),
              Lines({{14, 11}, {17, 11}}),
              Lines({{7, 15}, {9, 15}}),
              Lines({{12, 15}, {17, 15}})}
         )}},
        {"forward", {Lines({{9.5, 5}, {16.5, 12}, {9.5, 19}})}},
        {"up", {Lines({{5, 15}, {12, 8}, {19, 15}})}},
        {"down", {Lines({{5, 9}, {12, 16}, {19, 9}})}},
        {"close", {All({Lines({{6, 6}, {18, 18}}), Lines({{18, 6}, {6, 18}})})}},
        {"minus", {Lines({{5, 12}, {19, 12}})}},
        {"more", {{}, All({Circle({5.5, 12}, 1.7), Circle({12, 12}, 1.7), Circle({18.5, 12}, 1.7)})}},
        {"profile", {All({Circle({12, 8}, 4), Arc({12, 21}, 8, 15, 150)})}},
        {"people",
         {All(
             {Circle({9, 8.5}, 3.5),
              Arc({9, 20.5}, 6.5, 10, 160),
              Arc({15.5, 8.5}, 3.5, -90, 180),
              Arc({15, 20.5}, 6.5, 10, 65)}
         )}},
        {"lock",
         {All(
             {Box(5, 10.5, 14, 9.5),
              Arc({12, 9.5}, 4, 0, 180),
              Lines({{8, 9.5}, {8, 10.5}}),
              Lines({{16, 9.5}, {16, 10.5}})}
         )}},
        {"edit",
         {All(
             {Lines({{4.5, 19.5}, {5.5, 15.5}, {16, 5}, {19, 8}, {8.5, 18.5}, {4.5, 19.5}}),
              Lines({{13.5, 7.5}, {16.5, 10.5}})}
         )}},
        {"trash",
         {All(
             {Lines({{4.5, 7}, {19.5, 7}}),
              Lines({{9, 7}, {9, 4}, {15, 4}, {15, 7}}),
              Lines({{6.5, 7}, {7.5, 20}, {16.5, 20}, {17.5, 7}})}
         )}},
        {"refresh", {All({Arc({12, 12}, 8, 30, 290), Lines({{19.6, 3.8}, {19.2, 8.2}, {14.8, 7.8}})})}},
        {"warning",
         {All(
             {Lines({{12, 4}, {21, 19.5}, {3, 19.5}, {12, 4}}),
              Lines({{12, 10}, {12, 14}}),
              Lines({{12, 16.6}, {12, 16.7}})}
         )}},
        {"bell",
         {All(
             {Lines({{5, 17}, {19, 17}, {17, 14.5}, {17, 10}}),
              Lines({{5, 17}, {7, 14.5}, {7, 10}}),
              Arc({12, 10}, 5, 0, 180),
              Arc({12, 17.5}, 2.6, 200, 140)}
         )}},
        {"eye", {All({Arc({12, 17.5}, 10.5, 31, 118), Arc({12, 6.5}, 10.5, 211, 118), Circle({12, 12}, 2.8)})}
        },
        {"eye-off",
         {All(
             {Arc({12, 17.5}, 10.5, 31, 118),
              Arc({12, 6.5}, 10.5, 211, 118),
              Lines({{4.5, 19.5}, {19.5, 4.5}})}
         )}},
        {"globe",
         {All(
             {Circle({12, 12}, 8.8),
              Lines({{3.4, 12}, {20.6, 12}}),
              Arc({6.5, 12}, 10.4, -57, 114),
              Arc({17.5, 12}, 10.4, 123, 114)}
         )}},
        {"help",
         {All(
             {Circle({12, 12}, 9),
              Arc({12, 9.8}, 2.6, -50, 220),
              Lines({{13.6, 11.8}, {12, 13.6}, {12, 14.2}}),
              Lines({{12, 17}, {12, 17.1}})}
         )}},
        {"leave",
         {All(
             {Lines({{10, 4.5}, {4.5, 4.5}, {4.5, 19.5}, {10, 19.5}}),
              Lines({{9.5, 12}, {20, 12}}),
              Lines({{16, 7.8}, {20.2, 12}, {16, 16.2}})}
         )}},
        {"phone", {All({Box(7, 3, 10, 18), Lines({{11, 18}, {13, 18}})})}},
        {"mail", {All({Box(3, 5.5, 18, 13), Lines({{3.5, 7}, {12, 13}, {20.5, 7}})})}},
        {"smile",
         {All(
             {Circle({12, 12}, 9),
              Arc({12, 12}, 4.8, 200, 140),
              Lines({{9, 9}, {9, 9.1}}),
              Lines({{15, 9}, {15, 9.1}})}
         )}},
        {"star",
         {Lines(
             {{12, 3.5},
              {14.6, 9},
              {20.6, 9.7},
              {16.2, 13.8},
              {17.3, 19.8},
              {12, 16.8},
              {6.7, 19.8},
              {7.8, 13.8},
              {3.4, 9.7},
              {9.4, 9},
              {12, 3.5}}
         )}},
        {"sport",
         {All(
             {Lines({{7, 4}, {17, 4}, {16.5, 10.5}, {12, 14}, {7.5, 10.5}, {7, 4}}),
              Lines({{12, 14}, {12, 18}}),
              Lines({{8, 20}, {16, 20}}),
              Lines({{7, 6}, {3.8, 6}, {5, 10}, {7.5, 10.5}}),
              Lines({{17, 6}, {20.2, 6}, {19, 10}, {16.5, 10.5}})}
         )}},
        {"backspace",
         {All(
             {Lines({{8.5, 5.5}, {21, 5.5}, {21, 18.5}, {8.5, 18.5}, {3, 12}, {8.5, 5.5}}),
              Lines({{11.5, 9.5}, {16.5, 14.5}}),
              Lines({{16.5, 9.5}, {11.5, 14.5}})}
         )}},
        {"share",
         {All(
             {Circle({6, 12}, 2.6),
              Circle({17.5, 5.5}, 2.6),
              Circle({17.5, 18.5}, 2.6),
              Lines({{8.3, 10.7}, {15.2, 6.8}}),
              Lines({{8.3, 13.3}, {15.2, 17.2}})}
         )}},
        {"space", {Lines({{4, 11}, {4, 15.5}, {20, 15.5}, {20, 11}})}},
        {"shift", {Lines({{12, 4}, {20, 12}, {15.5, 12}, {15.5, 19}, {8.5, 19}, {8.5, 12}, {4, 12}, {12, 4}})}
        },
        {"sound",
         {All(
             {Lines({{4, 9.5}, {7.5, 9.5}, {12, 5.5}, {12, 18.5}, {7.5, 14.5}, {4, 14.5}, {4, 9.5}}),
              Arc({12, 12}, 4, -45, 90),
              Arc({12, 12}, 7.8, -45, 90)}
         )}},
        {"sound-off",
         {All(
             {Lines({{4, 9.5}, {7.5, 9.5}, {12, 5.5}, {12, 18.5}, {7.5, 14.5}, {4, 14.5}, {4, 9.5}}),
              Lines({{15.5, 9.5}, {20.5, 14.5}}),
              Lines({{20.5, 9.5}, {15.5, 14.5}})}
         )}},
        {"fullscreen",
         {All(
             {Lines({{4, 9}, {4, 4}, {9, 4}}),
              Lines({{15, 4}, {20, 4}, {20, 9}}),
              Lines({{20, 15}, {20, 20}, {15, 20}}),
              Lines({{9, 20}, {4, 20}, {4, 15}})}
         )}},
        {"window",
         {All(
             {Lines({{9, 4}, {9, 9}, {4, 9}}),
              Lines({{20, 9}, {15, 9}, {15, 4}}),
              Lines({{15, 20}, {15, 15}, {20, 15}}),
              Lines({{4, 15}, {9, 15}, {9, 20}})}
         )}},
        {"next", {Lines({{18, 5}, {18, 19}}), Lines({{5, 4.5}, {15, 12}, {5, 19.5}, {5, 4.5}})}},
        {"fast-forward",
         {{},
          All(
              {Lines({{4, 5.5}, {12, 12}, {4, 18.5}, {4, 5.5}}),
               Lines({{12, 5.5}, {20, 12}, {12, 18.5}, {12, 5.5}})}
          )}},
        {"rewind",
         {{},
          All(
              {Lines({{12, 5.5}, {4, 12}, {12, 18.5}, {12, 5.5}}),
               Lines({{20, 5.5}, {12, 12}, {20, 18.5}, {20, 5.5}})}
          )}},
        {"restart", {All({Arc({12, 13}, 8, 85, -300), Lines({{8.8, 1.8}, {12.6, 5}, {8.8, 8.2}})})}},
        {"live", {All({Arc({12, 12}, 8, -45, 90), Arc({12, 12}, 8, 135, 90)}), Circle({12, 12}, 3)}},
        {"download",
         {All(
             {Lines({{12, 4}, {12, 15}}),
              Lines({{7, 10.5}, {12, 15.5}, {17, 10.5}}),
              Lines({{4.5, 20}, {19.5, 20}})}
         )}},
    };
    return drawings;
}
} // namespace

QStringList IconNames() {
    QStringList names = Drawings().keys();
    // A QHash has no fixed order, and it may differ from one start to the next.
    names.sort();
    return names;
}

// Leaves its scale and pen in the painter, so a caller who goes on painting must save and restore
// around the call. The painter should come without a brush, as a new one does: `drawPath` would
// use it to fill open lines such as "check".
void PaintIcon(QPainter& painter, QSizeF size, const QString& name, const QColor& colour) {
    constexpr double Grid = 24;
    // An unknown name gives an empty drawing, and nothing is painted.
    const Drawing drawing = Drawings().value(name);
    // The stroke scales too: at 48 by 48 the factor is 2 and a line is 4 pixels wide. A size that
    // is not square stretches both shape and stroke.
    painter.scale(size.width() / Grid, size.height() / Grid);
    // The round caps also make the dots: the line from 7.6 to 7.7 in "info" is only 0.1 long, but
    // shows as a spot about 2 wide.
    painter.setPen(QPen(colour, 2, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPath(drawing.Strokes);
    painter.fillPath(drawing.Filled, colour);
}

} // namespace Pryx::UI
