/*
 * Holds the fixed table of palettes and the small helpers that derive colours and random numbers
 * for painting. Palettes are looked up by tone name and handed out by reference to static data, so
 * callers need not copy or free them. The helpers keep no state.
 */
#include "Palette.h"

#include <algorithm>
#include <iterator>
#include <QStringList>

namespace LocalService::Painting {

// The values follow the order of the fields in Palette: Top, Bottom, Light, Far, Near, Accent. The
// first row doubles as the fallback in Of, so moving it changes what unknown tones look like.
static const Palette palettes[] = {
    {"dawn", 0x1b2a4a, 0xf0a27a, 0xffe3b8, 0x6b5a7d, 0x141a2e, 0xffc27a},
    {"lagoon", 0x07131f, 0x1f7f86, 0xd9fff2, 0x15565f, 0x041016, 0xffb46b},
    {"ember", 0x2a0f2e, 0xd6456b, 0xffd0a8, 0x7a2350, 0x190a1d, 0xffd27a},
    {"night", 0x070c20, 0x35509f, 0xe6ecff, 0x22336e, 0x050814, 0xffce7a},
    {"desert", 0x4a2a14, 0xeaa94a, 0xfff0c4, 0x9c5c26, 0x1f1109, 0x57b8b0},
    {"moss", 0x10231c, 0x7fae78, 0xf6ffd9, 0x345a45, 0x08130f, 0xffb36b},
    {"fog", 0x232833, 0xa4b0bf, 0xf7fafc, 0x5d6a7c, 0x10141b, 0xe8785a},
    {"violet", 0x24104c, 0xc97bd0, 0xffe9f6, 0x613596, 0x130826, 0x7ce0d8},
    {"rust", 0x3b0f10, 0xdd5f30, 0xffe1a6, 0x86291a, 0x170605, 0xffd58a},
    {"harbour", 0x06222e, 0xeebf7c, 0xfff3d6, 0x2f7080, 0x03131a, 0xe8553f},
    {"rose", 0x41203a, 0xf2a0a4, 0xfff0e2, 0x9c5470, 0x1f0e1c, 0xffe08a},
    {"gold", 0x2b1a10, 0xd99a3d, 0xfff2cf, 0x80501f, 0x140b06, 0xf06a4a},
    {"ice", 0x102a43, 0x9fd0e6, 0xffffff, 0x4f86a8, 0x0a1a2a, 0xff9a76},
    {"noir", 0x0b0d12, 0x59657a, 0xf2e6cf, 0x2c3442, 0x050609, 0xd8483c},
    {"candy", 0x2f5bb7, 0xffc0cf, 0xfff7df, 0x7c7fd6, 0x2b2a6b, 0xff7a59},
};

const Palette& Palette::Of(const QString& tone) {
    // Matches the exact name, case included.
    const auto found = std::ranges::find(palettes, tone, [](auto& palette) { return QString(palette.Name); });
    return found == std::end(palettes) ? palettes[0] : *found;
}

QStringList Palette::Tones() {
    QStringList tones;
    for (const Palette& palette : palettes)
        tones += palette.Name;
    return tones;
}

QRandomGenerator Dice(int seed, int use) {
    // The same seed and use start the same sequence, so a picture can be repeated. Dice(1, 0)
    // starts from 7936 and Dice(0, 1) from 104746.
    return QRandomGenerator(quint32(seed * 7919 + use * 104729 + 17));
}

QColor Mix(const QColor& from, const QColor& to, double share) {
    // Share 0 gives from, 1 gives to; from 0.2 to 0.6 at 0.25 gives 0.3. Alpha is not mixed: the
    // result is opaque.
    const auto between = [share](float a, float b) { return float(a + (b - a) * share); };
    return QColor::fromRgbF(
        between(from.redF(), to.redF()),
        between(from.greenF(), to.greenF()),
        between(from.blueF(), to.blueF())
    );
}

QColor Faded(QColor colour, double opacity) {
    // Replaces the alpha the colour had rather than multiplying it. Clamped first, so 1.3 counts
    // as fully opaque.
    colour.setAlphaF(float(std::clamp(opacity, 0.0, 1.0)));
    return colour;
}

} // namespace LocalService::Painting
