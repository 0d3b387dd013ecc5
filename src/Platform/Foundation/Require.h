#pragma once
// REQUIRE(configuration, httpClient): the first absent argument fails by its name.

#include "Failure.h"

namespace Foundation {

struct ArgumentFailure : Failure {
    ArgumentFailure(QString argument, QString message, quint32 code = 0x80070057)
        : Failure(std::move(message), {}, code),
          Argument(std::move(argument)) {}

    QString Argument;
};

struct ArgumentNull : ArgumentFailure {
    explicit ArgumentNull(QString argument)
        : ArgumentFailure(std::move(argument), QStringLiteral("Value cannot be null."), 0x80004003) {}
};

// An empty text is present; only a null one is absent.
inline bool IsAbsent(const QString& text) {
    return text.isNull();
}

template <class T>
bool IsAbsent(const T& argument) {
    return !argument;
}

template <class... Arguments>
void Require(const char* names, const Arguments&... arguments) {
    int index = 0;
    auto check = [&](bool absent) {
        if (absent)
            throw ArgumentNull(QString::fromLatin1(names).section(u',', index, index).trimmed());
        ++index;
    };
    (check(IsAbsent(arguments)), ...);
}

#define REQUIRE(...) ::Foundation::Require(#__VA_ARGS__, __VA_ARGS__)

} // namespace Foundation
