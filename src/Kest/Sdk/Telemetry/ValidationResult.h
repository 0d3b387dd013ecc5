#pragma once
// What the telemetry service says about each event that it was asked to check.

#include "Platform/Foundation/Foundation.h"

namespace Kest::Sdk {

// The last one never comes from the service: it marks a check that could not be made.
ENUM(ValidationResultType, Other, Success, UnknownTypeError, EventDataDecodeError, ErrorSubmitingPayload)
WIRE(
    ValidationResultType,
    "com.vadirizizodidezi.sdp.http.Other",
    "com.vadirizizodidezi.sdp.http.Success",
    "com.vadirizizodidezi.sdp.http.UnknownTypeError",
    "com.vadirizizodidezi.sdp.http.EventDataDecodeError",
    "none"
)

struct ValidationResult : RecordOf<ValidationResult> {
    Sdk::ValidationResultType ValidationResultType = Sdk::ValidationResultType::Other;

    RECORD(FIELD(ValidationResultType, "_type", Fallback(Sdk::ValidationResultType::Other)))
};

struct ValidationResultSuccess : RecordOf<ValidationResultSuccess, ValidationResult> {
    QString Message;

    RECORD(FIELD(Message, "message"))
};

struct ValidationResultUnknownTypeError : RecordOf<ValidationResultUnknownTypeError, ValidationResult> {
    QString ReceivedType;
    QString Message;

    RECORD(FIELD(ReceivedType, "receivedType"), FIELD(Message, "message"))
};

struct ValidationResultDecodeError : RecordOf<ValidationResultDecodeError> {
    QString ErrorMessage;

    RECORD(FIELD(ErrorMessage, "errorMsg"))
};

struct ValidationResultEventDataDecodeError
    : RecordOf<ValidationResultEventDataDecodeError, ValidationResult> {
    Ref<ValidationResultDecodeError> Error;

    RECORD(FIELD(Error, "error"))
};

// One result of the fitting class for each event. Throws JsonFailure when a kind is missing or unknown.
List<Ref<ValidationResult>> ReadValidationResults(const Json& json);

} // namespace Kest::Sdk
