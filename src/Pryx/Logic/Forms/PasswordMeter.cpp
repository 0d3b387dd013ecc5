#include "PasswordMeter.h"

#include <cmath>

namespace Pryx::Logic {

PasswordStrength::Strength PasswordMeter::GetStrength(const QString& password) {
    constexpr int MinLength = 6, MaxLength = 256;
    if (password.isEmpty())
        return PasswordStrength::None;
    if (password.size() > MaxLength)
        return PasswordStrength::Invalid;
    const bool isShort = password.size() < MinLength;
    const bool isMissing = IsMissingExpectedChars(password);
    if (isShort || isMissing)
        return isShort && isMissing ? PasswordStrength::VeryWeak : PasswordStrength::Weak;
    const double bits = double(password.size()) * GetEntropy(password);
    const int steps = std::clamp(int(bits / 5) - 2, 0, 5); // one for every five bits from fifteen on
    return PasswordStrength::Strength(PasswordStrength::VeryWeak + steps);
}

bool PasswordMeter::IsMissingExpectedChars(const QString& password) {
    const auto letters = std::ranges::count_if(password, [](QChar each) { return each.isLetter(); });
    return letters == 0 || letters == password.size();
}

double PasswordMeter::GetEntropy(const QString& password) {
    QHash<QChar, int> counts;
    for (const QChar each : password)
        ++counts[each];
    double entropy = 0;
    for (const int count : counts) {
        const double share = count / double(password.size());
        entropy -= share * std::log2(share);
    }
    return entropy;
}

} // namespace Pryx::Logic

#include "moc_PasswordMeter.cpp"
