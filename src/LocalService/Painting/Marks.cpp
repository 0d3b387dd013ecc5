/*
 * Draws a named mark into a new transparent image. DrawMark first looks the name up among the
 * signs, which are painted by functions working in a square of 100 by 100 that DrawSign scales to
 * the wanted pixels. Other names go through TextOf, which turns them into a short text, and
 * DrawWords, which sets it as a framed badge or as a two-coloured logo whose width follows from
 * the text. Sign painters rely on the painter DrawSign prepares: scaled, antialiased and without a
 * pen.
 */
#include "Marks.h"

#include <QPainter>
#include <QPainterPath>
#include <QRegularExpression>

#include <algorithm>
#include <cmath>

namespace LocalService::Painting {

namespace {
const QColor Ink(255, 255, 255, 235);
const QColor Accent(0xffb46b);
const QColor Night(0x12161f);
const QColor Skin(0xffc95c);
constexpr int LargestSide = 2000;

QFont FontOf(double height, QFont::Weight weight) {
    QFont font("Inter Display");
    // Rounded because pixel sizes are whole numbers, and at least 1 because a font cannot have a
    // pixel size of 0.
    font.setPixelSize(std::max(1, int(std::lround(height))));
    font.setWeight(weight);
    return font;
}

// ---- Signs, in a square of 100 by 100

void PaintLine(QPainter& painter, const QPainterPath& path, const QColor& colour, double width) {
    // The pen is passed to the stroke and not set on the painter, so shapes drawn afterwards still
    // get no outline.
    painter.strokePath(path, QPen(colour, width, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
}

// The curve is pulled towards the middle point but does not reach it. From y 60 over 84 to 60 its
// lowest point is (60 + 2 * 84 + 60) / 4 = 72.
QPainterPath Curve(QPointF from, QPointF over, QPointF to) {
    QPainterPath path(from);
    path.quadTo(over, to);
    return path;
}

void PaintCheck(QPainter& painter) {
    painter.setBrush(QColor(0x1e2432));
    painter.drawEllipse(QPointF(50, 50), 50, 50);
    QPainterPath check({36, 51});
    check.lineTo(45, 60);
    check.lineTo(64, 41);
    PaintLine(painter, check, Accent, 4);
}

// The body is drawn first and the screen over it, inset by 2.5, which leaves the frame visible.
// The brush is Ink on return, so callers set their own before drawing more.
void PaintPhone(QPainter& painter, const QRectF& body, const QColor& screen) {
    painter.setBrush(Ink);
    painter.drawRoundedRect(body, 5, 5);
    painter.setBrush(screen);
    painter.drawRoundedRect(body.adjusted(2.5, 2.5, -2.5, -2.5), 3, 3);
    painter.setBrush(Ink);
    painter.drawRoundedRect(QRectF(body.center().x() - 4, body.bottom() - 7, 8, 1.6), 0.8, 0.8);
}

void PaintPlay(QPainter& painter, QPointF centre, double size) {
    // A size of 16 around (38, 45) spans x from 31.6 to 46.8 and y from 37 to 53, with the tip on
    // the right.
    QPainterPath triangle(centre + QPointF(-size * 0.4, -size * 0.5));
    triangle.lineTo(centre + QPointF(size * 0.55, 0));
    triangle.lineTo(centre + QPointF(-size * 0.4, size * 0.5));
    triangle.closeSubpath();
    painter.fillPath(triangle, Accent);
}

void PaintPhoneAndComputer(QPainter& painter) {
    painter.setBrush(Ink);
    painter.drawRoundedRect(QRectF(4, 20, 74, 50), 5, 5);
    painter.drawRoundedRect(QRectF(0, 72, 82, 6), 3, 3);
    painter.setBrush(Night);
    painter.drawRoundedRect(QRectF(7, 23, 68, 44), 3, 3);
    PaintPlay(painter, {38, 45}, 16);
    // A dark shape 2 units larger than the phone on each side goes under it; otherwise its light
    // frame would merge with that of the computer.
    painter.setBrush(Night);
    painter.drawRoundedRect(QRectF(66, 36, 34, 56), 7, 7);
    PaintPhone(painter, {68, 38, 30, 52}, Accent);
}

void PaintPhoneGroup(QPainter& painter) {
    PaintPhone(painter, {6, 26, 30, 54}, Night);
    PaintPhone(painter, {64, 26, 30, 54}, Night);
    // The outer phones come first, so that the middle one covers their inner edges. The dark
    // shape, 3 units wider all round, keeps the light frames apart.
    painter.setBrush(Night);
    painter.drawRoundedRect(QRectF(29, 12, 42, 76), 9, 9);
    PaintPhone(painter, {32, 15, 36, 70}, Night);
    PaintPlay(painter, {50, 48}, 16);
}

// ---- Reactions

void PaintHead(QPainter& painter, const QColor& colour = Skin) {
    painter.setBrush(colour);
    painter.drawEllipse(QPointF(50, 50), 46, 46);
}

void PaintEyes(QPainter& painter) {
    painter.setBrush(Night);
    painter.drawEllipse(QPointF(34, 42), 5, 7);
    painter.drawEllipse(QPointF(66, 42), 5, 7);
}

void PaintSmile(QPainter& painter) {
    PaintHead(painter);
    PaintEyes(painter);
    PaintLine(painter, Curve({28, 60}, {50, 84}, {72, 60}), Night, 5);
}

void PaintWink(QPainter& painter) {
    PaintHead(painter);
    painter.setBrush(Night);
    painter.drawEllipse(QPointF(34, 42), 5, 7);
    PaintLine(painter, Curve({58, 44}, {66, 36}, {75, 44}), Night, 5);
    PaintLine(painter, Curve({30, 62}, {54, 82}, {72, 58}), Night, 5);
}

void PaintLaugh(QPainter& painter) {
    PaintHead(painter);
    PaintLine(painter, Curve({25, 43}, {34, 31}, {43, 43}), Night, 5);
    PaintLine(painter, Curve({57, 43}, {66, 31}, {75, 43}), Night, 5);
    QPainterPath mouth({25, 55});
    mouth.lineTo(75, 55);
    mouth.cubicTo({73, 90}, {27, 90}, {25, 55});
    painter.fillPath(mouth, Night);
    // The tongue reaches down to y 96 while the mouth ends near 81, so it is clipped to the mouth.
    // Clipping is switched off again afterwards, so that it does not cut whatever is drawn next.
    painter.setClipPath(mouth);
    painter.setBrush(QColor(0xe2574c));
    painter.drawEllipse(QPointF(50, 84), 16, 12);
    painter.setClipping(false);
}

void PaintCry(QPainter& painter) {
    PaintHead(painter);
    PaintEyes(painter);
    PaintLine(painter, Curve({33, 74}, {50, 56}, {67, 74}), Night, 5);
    // The tear starts at y 52, just under the right eye, which ends at 49. It is filled last, so
    // it lies over the face and the mouth.
    QPainterPath tear({70, 52});
    tear.cubicTo({84, 70}, {78, 80}, {70, 80});
    tear.cubicTo({62, 80}, {56, 70}, {70, 52});
    painter.fillPath(tear, QColor(0x5fb4ff));
}

void PaintMad(QPainter& painter) {
    PaintHead(painter, QColor(0xf0714f));
    PaintEyes(painter);
    // The brows fall from y 28 outside to 37 near the middle, which makes the frown; the mouth
    // bends upwards because its middle point lies above its ends.
    PaintLine(painter, Curve({23, 28}, {32, 31}, {43, 37}), Night, 5);
    PaintLine(painter, Curve({77, 28}, {68, 31}, {57, 37}), Night, 5);
    PaintLine(painter, Curve({34, 72}, {50, 60}, {66, 72}), Night, 5);
}

void PaintHeart(QPainter& painter) {
    // Some control points lie outside the square, at x -12 and 112, but the curves only lean
    // towards them and stay within about 13 to 87.
    QPainterPath heart({50, 90});
    heart.cubicTo({-12, 48}, {14, -4}, {50, 26});
    heart.cubicTo({86, -4}, {112, 48}, {50, 90});
    painter.fillPath(heart, QColor(0xf25268));
}

void PaintCrest(QPainter& painter, const QColor& colour, const char* letters) {
    QPainterPath shield({50, 4});
    shield.lineTo(90, 16);
    shield.cubicTo({92, 60}, {78, 84}, {50, 96});
    shield.cubicTo({22, 84}, {8, 60}, {10, 16});
    shield.closeSubpath();
    painter.fillPath(shield, colour);
    PaintLine(painter, shield, Ink, 3);
    // Text needs a pen, which the painter does not have until now. It stays set, so the letters
    // come last: filled shapes drawn after them would get an outline.
    painter.setPen(Ink);
    painter.setFont(FontOf(34, QFont::Bold));
    // The box ends at 90 rather than 100, which lifts the letters to a middle of 45, where the
    // shield is wider than near its point.
    painter.drawText(QRectF(0, 0, 100, 90), Qt::AlignCenter, letters);
}

// Ties a mark's name to the function that paints it. Lambdas in the table must capture nothing, or
// they would not convert to a plain function pointer.
struct Sign {
    const char* Name;
    void (*Paint)(QPainter& painter);
};
constexpr Sign Signs[] = {
    {"checkmark", PaintCheck},
    {"crest-cs", [](QPainter& painter) { PaintCrest(painter, QColor(0xb8662b), "CS"); }},
    {"crest-ht", [](QPainter& painter) { PaintCrest(painter, QColor(0x2f7d4f), "HT"); }},
    {"crest-lr", [](QPainter& painter) { PaintCrest(painter, QColor(0x23718a), "LR"); }},
    {"crest-nr", [](QPainter& painter) { PaintCrest(painter, QColor(0x1f4fa3), "NR"); }},
    {"crest-sa", [](QPainter& painter) { PaintCrest(painter, QColor(0xa3302b), "SA"); }},
    {"phone-and-computer", PaintPhoneAndComputer},
    {"phone-group", PaintPhoneGroup},
    {"reaction-cry", PaintCry},
    {"reaction-laugh", PaintLaugh},
    {"reaction-love", PaintHeart},
    {"reaction-mad", PaintMad},
    {"reaction-smile", PaintSmile},
    {"reaction-wink", PaintWink},
};

QImage DrawSign(const Sign& sign, QSize size) {
    // The larger measure decides, so a 0 in the other does no harm. The image is square even when
    // the two differ: 40 by 20 gives 40 by 40.
    const int side = std::max(size.width(), size.height());
    QImage image(side, side, QImage::Format_ARGB32_Premultiplied);
    // A new QImage holds undefined pixels, so it must be cleared before painting.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.scale(side / 100.0, side / 100.0);
    sign.Paint(painter);
    return image;
}

// ---- Words

struct Wording {
    const char* Name;
    const char* Text;
};
// Names whose text cannot be derived from the name itself, such as "badge-uhd", which would come
// out as "UHD". These texts are used as they stand, without the change to capitals.
constexpr Wording Wordings[] = {
    {"badge-audio-description", "AD"},
    {"badge-closed-captions", "CC"},
    {"badge-dolby-51", "DOLBY 5.1"},
    {"badge-dolby-vision-atmos", "DOLBY VISION · ATMOS"},
    {"badge-uhd", "4K UHD"},
    {"channel-lumraplus", "Lumra+"},
    {"early-access-horizontal", "EARLY ACCESS"},
    {"early-access-landing", "EARLY ACCESS"},
    {"early-access-vertical", "EARLY ACCESS"},
    {"logo-lumraplus", "Lumra+"},
    {"logo-quillonplus", "Quillon+"},
    {"rating-djctq-livre", "L"},
};

// "rating-kccandkmrb-12plus" is 12+, "rating-mpaaandtvpg-gplustv-g" is G or TV-G.
QString TextOf(const QString& name) {
    const auto known =
        std::ranges::find(Wordings, name, [](const Wording& known) { return QString(known.Name); });
    if (known != std::end(Wordings))
        return QString::fromUtf8(known->Text);
    static const QRegularExpression system(
        "^(djctq|fskandfsfande|kccandkmrb|kijkwijzer|mda|mpaaandtvpg|ncs|oflc|quillonplus[a-z]+)-"
    );
    static const QRegularExpression andAbove("(\\d)plus");
    // Drops the kind of mark, up to the first hyphen: "badge-hd" leaves "hd". A name without a
    // hyphen is kept whole.
    QString text = name.contains('-') ? name.section('-', 1) : name;
    // The order matters. The rating system goes first, while a "plus" within its name is still
    // intact. Then "12plus" becomes "12+", and only what is left of "plus" becomes a slash:
    // "gplustv-g" ends as "G / TV-G".
    text.remove(system).replace(andAbove, "\\1+").replace("plus", " / ");
    // Ratings keep their hyphens, as in "TV-G"; in other names they stand for spaces.
    if (!name.startsWith("rating-"))
        text.replace('-', ' ');
    // The cut at 24 characters bounds how wide an unknown name can get.
    return text.toUpper().left(24);
}

QImage DrawWords(const QString& text, QSize size) {
    // A logo ends in a plus and has small letters: "Lumra+" is one, "12+" is not. As TextOf turns
    // derived texts into capitals, logos come from the table of wordings.
    const bool isLogo = text.endsWith('+') && text != text.toUpper();
    const double letters = isLogo ? 0.86 : 0.68; // of the height
    constexpr double Large = 100;
    const QFontMetricsF metrics(FontOf(Large * letters, isLogo ? QFont::Bold : QFont::DemiBold));
    // Width over height, padding included, measured at a height of 100. A badge text 136 wide
    // gives (136 + 64) / 100 = 2.
    const double shape = (metrics.horizontalAdvance(text) + (isLogo ? 4 : 64)) / Large;
    // A given height wins and the width is then ignored; otherwise the height follows from the
    // width, so 60 wide at a shape of 2 gives 30. The second limit keeps the width within
    // LargestSide.
    const double height =
        std::min(size.height() > 0 ? size.height() : size.width() / shape, LargestSide / shape);

    QImage image(
        std::max(1, int(std::ceil(height * shape))),
        std::max(1, int(std::lround(height))),
        QImage::Format_ARGB32_Premultiplied
    );
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setFont(FontOf(height * letters, isLogo ? QFont::Bold : QFont::DemiBold));
    const QRectF all(0, 0, height * shape, height);
    if (isLogo) {
        const QString name = text.chopped(1);
        painter.setPen(Ink);
        painter.drawText(all, Qt::AlignLeft | Qt::AlignVCenter, name);
        painter.setPen(Accent);
        // Measured with the font actually in use, so that the plus starts right where the name
        // ends.
        const double end = QFontMetricsF(painter.font()).horizontalAdvance(name);
        painter.drawText(all.adjusted(end, 0, 0, 0), Qt::AlignLeft | Qt::AlignVCenter, "+");
        return image;
    }
    const double line = std::max(1.0, height * 0.06);
    painter.setPen(QPen(QColor(255, 255, 255, 170), line));
    // A stroke lies half on each side of its path, so the frame is inset by half its width to keep
    // it whole within the image.
    painter.drawRoundedRect(
        all.adjusted(line / 2, line / 2, -line / 2, -line / 2), height * 0.18, height * 0.18
    );
    painter.setPen(Ink);
    painter.drawText(all, Qt::AlignCenter, text);
    return image;
}
} // namespace

QImage DrawMark(const QString& name, QSize size) {
    // Limits each measure on its own before an image is allocated; the proportions of the request
    // may change.
    size = size.boundedTo({LargestSide, LargestSide});
    const auto sign = std::ranges::find(Signs, name, [](const Sign& sign) { return QString(sign.Name); });
    return sign == std::end(Signs) ? DrawWords(TextOf(name), size) : DrawSign(*sign, size);
}

} // namespace LocalService::Painting
