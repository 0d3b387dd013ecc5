#pragma once
// PasswordMeter: rates a new password by its length, its mix of characters and their entropy.

#include "Platform/Ui/ViewModel.h"

namespace Pryx::Logic {

namespace PasswordStrength {
Q_NAMESPACE
QML_ELEMENT
enum Strength { Invalid = -1, None, VeryWeak, Weak, Okay, Good, Strong, VeryStrong };
Q_ENUM_NS(Strength)
} // namespace PasswordStrength

class PasswordMeter : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    static PasswordStrength::Strength GetStrength(const QString& password);
    static bool IsMissingExpectedChars(const QString& password); // it needs a letter and something else
    static double GetEntropy(const QString& password);           // bits for each character

    Q_INVOKABLE int getStrength(const QString& password) const { return GetStrength(password); }
};

} // namespace Pryx::Logic
