#pragma once
// VannicError: what the identity service has to complain about. It may also come with a success.

#include "ErrorCodeType.h"
#include "Site.h"

namespace Pryx::Core::Authentication::Corvent {

ENUM(
    ErrorCategory,
    Unrecognized,
    VnCodeOrConfigError,
    SystemUnavailable,
    UnknownError,
    FailureByDesign,
    FailureContactCsr,
    PpuActionableInput,
    ActionableInput,
    Advisory,
    GuestBlocked
)
WIRE(
    ErrorCategory,
    "Unrecognized",
    "VN_CODE_OR_CONFIG_ERROR",
    "SYSTEM_UNAVAILABLE",
    "UNKNOWN_ERROR",
    "FAILURE_BY_DESIGN",
    "FAILURE_CONTACT_CSR",
    "PPU_ACTIONABLE_INPUT",
    "ACTIONABLE_INPUT",
    "ADVISORY",
    "GUEST_BLOCKED"
)
FALLBACK(ErrorCategory, Unrecognized)

// What the user still has to agree to. At most one of the two is there.
struct ServiceErrorData {
    Ref<MarketingSite> Marketing;
    Ref<LegalSite> Legal;
};

} // namespace Pryx::Core::Authentication::Corvent

template <>
struct Foundation::Detail::CodecFor<Pryx::Core::Authentication::Corvent::ServiceErrorData> {
    static const Codec Value;
};

namespace Pryx::Core::Authentication::Corvent {

struct ErrorContent : RecordOf<ErrorContent> {
    QString Text; // for the user

    RECORD(FIELD(Text, "text"))
};

struct CorventServiceError : RecordOf<CorventServiceError> {
    ErrorCodeType Code{};
    ErrorCategory Category{};
    QString InputName;
    ServiceErrorData Data;
    Ref<ErrorContent> Content;
    std::optional<DateTime> Timestamp;
    QString ErrorId;
    QString DeveloperMessage;

    RECORD(
        FIELD(Code, "code"),
        FIELD(Category, "category"),
        FIELD(InputName, "inputName"),
        FIELD(Data, "data"),
        FIELD(Content, "content"),
        FIELD(Timestamp, "timestamp"),
        FIELD(ErrorId, "errorId"),
        FIELD(DeveloperMessage, "developerMessage")
    )
};

// Errors on their own, without the conversation that they belong to.
struct ErrorData : RecordOf<ErrorData> {
    List<Ref<CorventServiceError>> Errors;

    RECORD(FIELD(Errors, "errors"))
};

struct VannicError : RecordOf<VannicError> {
    ErrorCategory KeyCategory{};
    QString ConversationId;
    QString CorrelationId;
    List<Ref<CorventServiceError>> Errors;

    RECORD(
        FIELD(KeyCategory, "keyCategory"),
        FIELD(ConversationId, "conversationId"),
        FIELD(CorrelationId, "correlationId"),
        FIELD(Errors, "errors")
    )

    // The first that fits; absent when none does.
    Ref<CorventServiceError> GetKeyError() const;
    Ref<CorventServiceError> Find(ErrorCodeType code) const;
};

} // namespace Pryx::Core::Authentication::Corvent
