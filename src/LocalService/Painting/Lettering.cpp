/*
 * Sets a film title as vector outlines that fill a given box. The genre picks a Hand, which
 * indexes the table of alphabets. Outline then tries each way of breaking the title into up to
 * four lines, lays each out at a letter size of 100, and keeps the one that scores best once
 * scaled to the box. SizeOfTitle and PaintTitle run this same search, so for equal box sizes the
 * measured size is the painted one. Nothing is kept between calls.
 */
#include "Lettering.h"

#include <cmath>

namespace LocalService::Painting {

namespace {
struct Alphabet {
    const char* Font;
    bool IsBold;
    bool IsItalic;
    bool IsUpperCase; // its lines are set to one width
    int Spacing;      // in per cent
    double LineStep;  // for letters of 100
};
// The rows stand in the order of the values of Hand, which serve as indexes: Hand::Old is 3 and
// gets the fourth row. Reorder or extend both together.
constexpr Alphabet Alphabets[] = {
    {"Bebas Neue", true, false, true, 103, 80},
    {"EB Garamond", false, true, false, 98, 92},
    {"League Spartan", true, false, true, 97, 78},
    {"Goudy Bookletter 1911", false, false, false, 98, 94},
    {"Jura", true, false, true, 118, 96},
};

const Alphabet& AlphabetOf(Hand hand) {
    return Alphabets[int(hand)];
}

QPainterPath OutlineLine(const QString& line, const Alphabet& alphabet) {
    QFont font(alphabet.Font);
    font.setPixelSize(100);
    font.setBold(alphabet.IsBold);
    font.setItalic(alphabet.IsItalic);
    font.setLetterSpacing(QFont::PercentageSpacing, alphabet.Spacing);
    QPainterPath outline;
    outline.addText(0, 0, font, alphabet.IsUpperCase ? line.toUpper() : line);
    return outline;
}

// Every way to break the words into so many lines.
void Break(const QStringList& words, int lines, const QStringList& before, std::vector<QStringList>& all) {
    if (lines == 1) {
        all.push_back(before + QStringList(words.join(' ')));
        return;
    }
    // Stops early enough to leave at least one word for each remaining line: four words in two
    // lines give counts 1 to 3, so three breaks.
    for (int count = 1; count <= words.size() - lines + 1; ++count)
        Break(words.mid(count), lines - 1, before + QStringList(words.mid(0, count).join(' ')), all);
}

QPainterPath SetLines(const QStringList& lines, const Alphabet& alphabet, Qt::Alignment alignment) {
    std::vector<QPainterPath> outlines;
    double widest = 0;
    for (const QString& line : lines) {
        outlines.push_back(OutlineLine(line, alphabet));
        widest = std::max(widest, outlines.back().boundingRect().width());
    }
    constexpr double MostGrowth = 1.7;
    QPainterPath all;
    double y = 0;
    for (std::size_t i = 0; i < outlines.size(); ++i) {
        const QRectF bounds = outlines[i].boundingRect();
        // In capitals, narrower lines grow towards the widest, up to the cap. With widths 400 and
        // 200 the second line would need 2, gets 1.7 and ends 340 wide.
        const double growth =
            alphabet.IsUpperCase && lines.size() > 1 ? std::min(widest / bounds.width(), MostGrowth) : 1;
        // y is a baseline and letters rise from it, so the step grows with the line being placed,
        // not with the one above. At step 80 and growth 1.7 it is 136 + 8 = 144.
        if (i > 0)
            y += alphabet.LineStep * growth + (alphabet.IsUpperCase ? 8 : 0);
        const double left = alignment.testFlag(Qt::AlignHCenter) ? (widest - bounds.width() * growth) / 2 : 0;
        // The transform called last applies first: the ink moves to x = 0, then grows, then goes
        // to its place. Growing before removing the left bearing would shift the line.
        QTransform place;
        place.translate(left, y);
        place.scale(growth, growth);
        place.translate(-bounds.left(), 0);
        all.addPath(place.map(outlines[i]));
    }
    return all;
}

double ScaleToFit(const QRectF& bounds, QSizeF box) {
    return std::min(box.width() / bounds.width(), box.height() / bounds.height());
}

// A short word alone on a line reads as a stumble, except an article that opens the title.
bool Stumbles(const QStringList& lines) {
    constexpr int ShortWord = 3;
    // Length counts the whole line with its spaces, so "Up" stumbles but "I Am" does not. A title
    // on a single line never stumbles, as there is no break to avoid.
    for (int i = 0; i < lines.size(); ++i)
        if (lines[i].size() <= ShortWord && !(i == 0 && lines[i] == "The"))
            return lines.size() > 1;
    return false;
}

// The break that leaves the letters largest, and reads well.
QPainterPath Outline(QSizeF box, const QString& title, const Alphabet& alphabet, Qt::Alignment alignment) {
    // Only the part before the first colon is written. If no words remain, no break is tried and
    // the path stays empty.
    const QString text = title.section(':', 0, 0);
    const QStringList words = text.split(' ', Qt::SkipEmptyParts);
    std::vector<QStringList> breaks;
    for (int lines = 1; lines <= std::min(4, int(words.size())); ++lines)
        Break(words, lines, {}, breaks);
    QPainterPath best;
    double largest = 0;
    for (const QStringList& lines : breaks) {
        const QPainterPath outline = SetLines(lines, alphabet, alignment);
        const double scale = ScaleToFit(outline.boundingRect(), box);
        // The area the title covers after scaling, so of two breaks with equal letter scale the
        // one that fills more of the box wins.
        const double size = outline.boundingRect().width() * outline.boundingRect().height() * scale * scale;
        // At 0.4, a stumbling break wins only when it is worth more than 2.5 times the best other
        // one.
        const double worth = scale * std::sqrt(size) * (Stumbles(lines) ? 0.4 : 1);
        if (worth > largest) {
            largest = worth;
            best = outline;
        }
    }
    return best;
}
} // namespace

Hand HandFor(const QString& genre) {
    static const QHash<QString, Hand> hands{
        {"thriller", Hand::Tall},   {"action", Hand::Tall},      {"sport", Hand::Tall},
        {"crime", Hand::Tall},      {"western", Hand::Tall},     {"drama", Hand::Classic},
        {"romance", Hand::Classic}, {"music", Hand::Classic},    {"food", Hand::Classic},
        {"comedy", Hand::Bold},     {"documentary", Hand::Bold}, {"animation", Hand::Bold},
        {"family", Hand::Bold},     {"history", Hand::Old},      {"fantasy", Hand::Old},
        {"mystery", Hand::Old},     {"adventure", Hand::Old},    {"sciencefiction", Hand::Thin},
        {"horror", Hand::Thin},
    };
    // Keys match exactly, in lower case and without spaces; an unlisted genre gets Hand::Bold.
    return hands.value(genre, Hand::Bold);
}

QSizeF SizeOfTitle(QSizeF most, const QString& title, Hand hand) {
    // The alignment does not matter here: it only shifts lines within the width of the widest.
    const QRectF bounds = Outline(most, title, AlphabetOf(hand), Qt::AlignLeft).boundingRect();
    return bounds.size() * ScaleToFit(bounds, most);
}

void PaintTitle(
    QPainter& painter,
    const QRectF& box,
    const QString& title,
    Hand hand,
    const Palette& palette,
    Qt::Alignment alignment
) {
    QPainterPath outline = Outline(box.size(), title, AlphabetOf(hand), alignment);
    const QRectF bounds = outline.boundingRect();
    const double scale = ScaleToFit(bounds, box.size());
    const bool isCentred = alignment.testFlag(Qt::AlignHCenter);
    QTransform fit;
    // Read from the last call up: the anchor of the ink goes to the origin, the outline is scaled
    // there, then moved to the same anchor of the box. Without the centre flags the anchor is the
    // bottom left corner.
    fit.translate(
        isCentred ? box.center().x() : box.left(),
        alignment.testFlag(Qt::AlignVCenter) ? box.center().y() : box.bottom()
    );
    fit.scale(scale, scale);
    fit.translate(
        isCentred ? -bounds.center().x() : -bounds.left(),
        alignment.testFlag(Qt::AlignVCenter) ? -bounds.center().y() : -bounds.bottom()
    );
    outline = fit.map(outline);

    const double letter = scale * 100;
    // For letters of 200 pixels the reach is 24: 12 strokes of alpha 8, from 25 pixels wide down
    // to 3. They overlap most near the letters, so the shadow fades outwards. It spills over the
    // box, which is fitted to the ink alone.
    const double reach = letter * 0.12;
    const int steps = std::max(4, int(reach / 2)); // too small to be seen one by one
    for (int i = steps; i > 0; --i) {
        const QPen shadow(
            QColor(0, 0, 0, 104 / steps), 1 + i * reach / steps, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin
        );
        painter.strokePath(outline.translated(0, letter * 0.02), shadow);
    }
    QLinearGradient ink(0, outline.boundingRect().top(), 0, outline.boundingRect().bottom());
    ink.setColorAt(0, Qt::white);
    ink.setColorAt(0.55, Mix(Qt::white, palette.Light, 0.8));
    ink.setColorAt(1, Mix(palette.Light, palette.Accent, AlphabetOf(hand).IsUpperCase ? 0.45 : 0.2));
    painter.fillPath(outline, ink);
}

} // namespace LocalService::Painting
