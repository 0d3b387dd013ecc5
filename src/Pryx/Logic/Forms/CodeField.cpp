#include "CodeField.h"

namespace Pryx::Logic {

CodeField::CodeField(int length) {
    SetDigits(QStringList(length));
}

QString CodeField::Code(QChar missing) const {
    QString code;
    for (const QString& digit : Digits())
        code += digit.isEmpty() ? missing : digit[0];
    return code;
}

void CodeField::Clear() {
    StartAnew();
    Q_EMIT cleared();
}

void CodeField::StartAnew() {
    SetDigits(QStringList(Digits().size()));
    SetPosition(0);
}

bool CodeField::IsTypedAnew() const {
    return IsComplete() && Position() == Digits().size() - 1;
}

void CodeField::type(const QString& text) {
    QString digits = text;
    digits.removeIf([](QChar each) { return each < u'0' || each > u'9'; });
    if (!digits.isEmpty() && IsRefused() && IsTypedAnew())
        StartAnew();
    if (digits.size() >= Digits().size())
        SetPosition(0);
    for (const QChar digit : digits.first(std::min(digits.size(), Digits().size() - Position()))) {
        const int position = Position();
        Put(digit);
        if (Position() != position || Digits()[position].isEmpty())
            return; // the page has refused the code and begins again
        if (!move(1))
            Q_EMIT completed();
    }
}

void CodeField::erase() {
    if (Digits()[Position()].isEmpty())
        move(-1);
    Put({});
}

bool CodeField::move(int boxes) {
    const int before = Position();
    SetPosition(std::clamp(before + boxes, 0, int(Digits().size()) - 1));
    return Position() != before;
}

void CodeField::Put(const QString& digit) {
    QStringList digits = Digits();
    if (std::exchange(digits[Position()], digit) == digit)
        return;
    SetDigits(digits);
    Edited.Raise();
}

} // namespace Pryx::Logic

#include "moc_CodeField.cpp"
