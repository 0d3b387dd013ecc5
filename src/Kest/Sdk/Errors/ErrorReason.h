#pragma once
// ErrorReason: one entry of the list with which the service explains a refusal.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

struct ErrorReason : RecordOf<ErrorReason> {
    ErrorReason() = default;
    explicit ErrorReason(QString code, QString description = {})
        : Code(std::move(code)),
          Description(std::move(description)) {}

    QString Code;
    QString Description;

    RECORD(FIELD(Code, "code"), FIELD(Description, "description"))
};

using ErrorReasons = List<Ref<ErrorReason>>;

// The first of that code and, when one is given, of that description; absent when there is none.
Ref<ErrorReason> FindReason(const ErrorReasons& reasons, QStringView code, QStringView description = {});

} // namespace Kest::Sdk
