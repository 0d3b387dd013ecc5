#include "DateField.h"

namespace Pryx::Logic {

QDate Today() {
    return QDateTime::fromSecsSinceEpoch(
               std::chrono::duration_cast<std::chrono::seconds>(Clock::Now().SinceUnix()).count()
    )
        .date();
}

DateField::DateField() : CodeField(8) {
    SetFormat("MM/dd/yyyy", {});
    Edited.Connect(this, [this] { ResetValidation(); });
}

void DateField::SetFormat(const QString& pattern, const HintTexts& hints) {
    std::array<std::pair<QString, QString>, 3> parts{
        {{"MM", hints.Month}, {"dd", hints.Day}, {"yyyy", hints.Year}}
    };
    std::ranges::stable_sort(parts, {}, [&](const auto& part) {
        return pattern.indexOf(part.first[0], 0, Qt::CaseInsensitive);
    });
    QStringList letters;
    QList<int> ends;
    QString order;
    for (const auto& [part, hint] : parts) {
        order += part;
        for (int i = 0; i < part.size(); ++i)
            letters += hint.mid(i, 1);
        ends += int(order.size()) - 1;
    }
    SetOrder(order);
    SetHints(letters);
    SetPartEnds(ends.first(2));
}

bool DateField::IsTypedAnew() const {
    const bool isAtEnd = Digits().mid(Position()).join(QString()).isEmpty();
    return CodeField::IsTypedAnew() || isAtEnd; // else the user mends a digit
}

bool DateField::Validate() {
    const QDate date = QDate::fromString(Code(), Order());
    date_ = date.isValid() ? std::optional(date) : std::nullopt;
    const bool isPast = date_ && date <= Today();
    SetValidationState(isPast ? Validation::Valid : Validation::Invalid);
    return isPast;
}

} // namespace Pryx::Logic

#include "moc_DateField.cpp"
