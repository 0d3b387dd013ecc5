#pragma once
// CodeField: a row of boxes for one digit each, such as a PIN or a pass code. Typing moves on from box to
// box.

#include "FormField.h"

namespace Pryx::Logic {

class CodeField : public Pryx::Logic::FormField {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    PROPERTY(QStringList, Digits, digits) // an empty text for an empty box
    PROPERTY(int, Position, position, 0)

public:
    static constexpr int PinLength = 4;
    static constexpr int PassCodeLength = 6;
    static constexpr QChar MissingDigit = u'•';

    explicit CodeField(int length);

    QString Code(QChar missing = MissingDigit) const;
    bool IsComplete() const { return !Digits().contains(QString()); }
    void Clear(); // is no edit

    Q_INVOKABLE void type(const QString& text); // one digit, or all that a pasted text has
    Q_INVOKABLE void erase();
    Q_INVOKABLE bool move(int boxes); // false at the end of the row

    Q_SIGNAL void completed(); // the last box has been filled
    Q_SIGNAL void cleared();   // by the page, not by a user who types a refused code again

protected:
    // After a refusal, unless the user mends a digit or adds the missing ones.
    virtual bool IsTypedAnew() const;

private:
    void StartAnew();
    void Put(const QString& digit);
};

} // namespace Pryx::Logic
