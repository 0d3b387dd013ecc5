#include "PackageVersion.h"

#include <QRegularExpression>

namespace Pryx::Logic {

std::optional<System::Version> TryParsePackageVersion(const QString& packageVersion) {
    static const QRegularExpression numbers(R"(([0-9]+)\.([0-9]+)\.([0-9]+)\.([0-9]+))");
    const auto match = numbers.match(packageVersion);
    bool isValid = match.hasMatch();
    const auto part = [&](int index) {
        bool isShort = false;
        const int number = match.captured(index).toUShort(&isShort);
        isValid = isValid && isShort;
        return number;
    };
    const System::Version version{part(1), part(2), part(3), part(4)};
    return isValid ? std::optional(version) : std::nullopt;
}

} // namespace Pryx::Logic
