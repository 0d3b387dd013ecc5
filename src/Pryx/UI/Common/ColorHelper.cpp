/*
 * Reads six or eight hexadecimal digits, after any number of leading `#`, into a colour, and
 * starts from `otherwise` for what the text does not give.
 */
#include "ColorHelper.h"

#include "Platform/Foundation/Foundation.h"

#include <array>

namespace Pryx::UI {

QColor ColorFromHex(QString text, const QColor& otherwise) {
    while (text.startsWith(u'#'))
        text.remove(0, 1);
    std::array<int, 4> argb{otherwise.alpha(), otherwise.red(), otherwise.green(), otherwise.blue()};
    bool isRead = text.size() == 6 || text.size() == 8;
    // Pairs are placed from the right: with six digits the first goes to (0 + 8 - 6) / 2 = 1, red,
    // and alpha stays as in `otherwise`.
    for (qsizetype at = 0; isRead && at < text.size(); at += 2)
        if (const int value = int(text.mid(at, 2).toUInt(&isRead, 16)); isRead)
            argb[(at + 8 - text.size()) / 2] = value;
    if (!isRead)
        Alert("Could not convert '" + text + "' to Color.");
    return {argb[1], argb[2], argb[3], argb[0]};
}

} // namespace Pryx::UI
