#pragma once
// DateField: the digits of a day in the past, in the order in which the user writes dates.

#include "CodeField.h"

#include <QDate>

namespace Pryx::Logic {

class DateField : public Pryx::Logic::CodeField {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QString, Order, order)          // such as "ddMMyyyy"
    PROPERTY(QStringList, Hints, hints)      // one letter for each box
    PROPERTY(QList<int>, PartEnds, partEnds) // the boxes that a gap follows

public:
    struct HintTexts {
        QString Day = "DD";
        QString Month = "MM";
        QString Year = "YYYY";
    };

    DateField();

    // Of a short date pattern, such as "dd.MM.yyyy", only the order counts.
    void SetFormat(const QString& pattern, const HintTexts& hints);

    bool Validate() override;                                  // leaves the text of the refusal to the page
    const std::optional<QDate>& Date() const { return date_; } // as of the last validation

protected:
    bool IsTypedAnew() const override; // also one without its zeros: what it lacks is not missing at its end

private:
    std::optional<QDate> date_;
};

QDate Today(); // where the user is, by the application's clock

} // namespace Pryx::Logic
