#pragma once
// Replacer: fills the named placeholders of a text.
//     Replacer(strings->season_number()).Add("seasonNumber", "3").Render()      // "Season ${seasonNumber}"

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

class Replacer {
public:
    explicit Replacer(QString text, Qt::CaseSensitivity keys = Qt::CaseInsensitive)
        : template_(std::move(text)),
          keys_(keys) {}

    Replacer& Add(const QString& key, const QString& value);
    QString Render(); // what stays unfilled is reported

private:
    struct Pair {
        QString Key;
        QString Value;
    };

    QString template_;
    QList<Pair> pairs_;
    Qt::CaseSensitivity keys_;
};

} // namespace Pryx::Logic
