#pragma once
// The messages of the service client itself. Features register theirs with the SocketApi.

#include "SocketMessage.h"

namespace Kest::Sdk::Socket {

// ---- Between socket and service

struct AuthenticationMessageData : RecordOf<AuthenticationMessageData, SocketMessageData> {
    explicit AuthenticationMessageData(QString accessToken = {}) : AccessToken(std::move(accessToken)) {}

    QString AccessToken;

    QString Urn() const override { return "urn:pryx:event:edge:sdk:authentication"; }
    QString SchemaPath() const override {
        return "/schema-registry/schema-registry/blob/master/pryx/event/edge/1.0.0/sdk/"
               "authentication.oas2.yaml";
    }
    bool IsControlFrame() const override { return true; }

    RECORD(FIELD(AccessToken, "accessToken", Secret))
};

struct AuthenticatedMessageData : EmptyMessageData<AuthenticatedMessageData> {
    static constexpr char EventUrn[] = "urn:pryx:transport:edge:event:authenticated";

    bool IsControlFrame() const override { return true; }
};

struct UnauthenticatedMessageData : RecordOf<UnauthenticatedMessageData, SocketMessageData> {
    static constexpr char EventUrn[] = "urn:pryx:transport:edge:event:unauthenticated";

    QString Code;
    QString Description;

    bool IsControlFrame() const override { return true; }

    RECORD(FIELD(Code, "code"), FIELD(Description, "description"))
};

struct ReconnectMessageData : RecordOf<ReconnectMessageData, SocketMessageData> {
    static constexpr char EventUrn[] = "urn:pryx:event:edge:sdk:reconnect";

    QString Region;

    bool IsControlFrame() const override { return true; }

    RECORD(FIELD(Region, "region"))
};

// ---- From the service

struct TokenRefreshMessageData : RecordOf<TokenRefreshMessageData, SocketMessageData> {
    static constexpr char EventUrn[] = "urn:pryx:event:edge:sdk:token:refresh";

    QString SessionId;
    QString Reason;

    RECORD(FIELD(SessionId, "sessionId"), FIELD(Reason, "reason"))
};

ENUM(
    ReceivedMessageStatus,
    Other,
    RejectedEventTypeInvalid,
    RejectedEnvelopeSubjectInvalid,
    RejectedEnvelopeMalformed,
    RejectedEnvelopeDataMalformed,
    RejectedInternalFailure,
    DeliveredAsynchronously,
    DeliveredSynchronously
)
WIRE(
    ReceivedMessageStatus,
    "Other",
    "rejected.event-type-invalid",
    "rejected.envelope-subject-invalid",
    "rejected.envelope-malformed",
    "rejected.envelope-data-malformed",
    "rejected.internal-failure",
    "delivered.async",
    "delivered.sync"
)

struct ReceivedMessageData : RecordOf<ReceivedMessageData, SocketMessageData> {
    static constexpr char EventUrn[] = "urn:pryx:transport:edge:event:received";

    QString ReceivedEventId;
    ReceivedMessageStatus Status = ReceivedMessageStatus::Other;

    RECORD(FIELD(ReceivedEventId, "eventId"), FIELD(Status, "status", Fallback(ReceivedMessageStatus::Other)))
};

struct OffDeviceTokenRefreshMessageData : RecordOf<OffDeviceTokenRefreshMessageData, SocketMessageData> {
    static constexpr char EventUrn[] = "urn:pryx:event:offDeviceLogin:refresh";

    QString RefreshToken;
    QString ActionGrant;
    QString OffDeviceRedemptionFlow;

    RECORD(
        FIELD(RefreshToken, "refreshToken", Secret),
        FIELD(ActionGrant, "actionGrant", Secret),
        FIELD(OffDeviceRedemptionFlow, "offDeviceRedemptionFlow")
    )
};

// How far the check of the user's age has come. Its texts are the kinds of message that tell it.
ENUM(AgeVerificationFlowState, RedeemCompleted, RedeemFailure, RequestCompleted, RequestFailure)
WIRE(
    AgeVerificationFlowState,
    "urn:pryx:event:age-verification:redeem:completed",
    "urn:pryx:event:age-verification:redeem:errored",
    "urn:pryx:event:age-verification:request:completed",
    "urn:pryx:event:age-verification:request:errored"
)

struct AgeVerificationMessageData : RecordOf<AgeVerificationMessageData, SocketMessageData> {
    QString DeviceId;
    QString AccountId;
    QString ProfileId;
    std::optional<DateTime> Timestamp;
    QString ErrorCode; // of the failures

    RECORD(
        FIELD(DeviceId, "deviceId"),
        FIELD(AccountId, "accountId"),
        FIELD(ProfileId, "profileId"),
        FIELD(Timestamp, "timestamp"),
        FIELD(ErrorCode, "errorCode", OmitNull)
    )
};

// ---- To the service

struct ExperimentExposureMessageData : RecordOf<ExperimentExposureMessageData, SocketMessageData> {
    QString ParticipantId;
    QString FeatureId;
    std::optional<int> FeatureVersion;
    QString VariantId;
    QString SessionId;
    DateTime ExposureTimestamp;
    QString OriginatingSource;

    QString Urn() const override { return "urn:pryx:event:ferrix:exposure"; }
    QString SchemaPath() const override {
        return "/schema-registry/schema-registry/blob/master/pryx/event/experimentation/ferrix/2.0.0/"
               "ferrix-exposure.oas2.yaml";
    }

    RECORD(
        FIELD(ParticipantId, "participantId"),
        FIELD(FeatureId, "featureId"),
        FIELD(FeatureVersion, "featureVersion", OmitNull),
        FIELD(VariantId, "variantId"),
        FIELD(SessionId, "sessionId"),
        FIELD(ExposureTimestamp, "exposureTimestamp", UtcMillis),
        FIELD(OriginatingSource, "originatingSource")
    )
};

SocketMessageTypes GetSdkSupportedTypes(); // those that the service sends

} // namespace Kest::Sdk::Socket
