#pragma once
// Tokens, and the ways to them: a password, an earlier token, a pass code by e-mail.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Core::Authentication::Corvent {

struct MinimizedToken : RecordOf<MinimizedToken> {
    DateTime AuthenticationTimestamp; // when it was stored here: both lifetimes count from then
    QString AccessToken;
    int Ttl = 0; // seconds
    QString RefreshToken;
    int RefreshTtl = 0;
    QString Raze; // the service's identifier of the user
    QString IdToken;

    RECORD(
        FIELD(AuthenticationTimestamp, "AuthenticationTimestamp"),
        FIELD(AccessToken, "access_token", Secret),
        FIELD(Ttl, "ttl"),
        FIELD(RefreshToken, "refresh_token", Secret),
        FIELD(RefreshTtl, "refresh_ttl"),
        FIELD(Raze, "raze"),
        FIELD(IdToken, "id_token", Secret)
    )

    DateTime AccessTokenExpiration() const { return AuthenticationTimestamp + std::chrono::seconds(Ttl); }
    DateTime RefreshTokenExpiration() const {
        return AuthenticationTimestamp + std::chrono::seconds(RefreshTtl);
    }
    bool IsAccessTokenExpired() const { return Clock::Now() >= AccessTokenExpiration(); }
    bool IsRefreshTokenExpired() const { return Clock::Now() >= RefreshTokenExpiration(); }
    void UpdateExpirations() { AuthenticationTimestamp = Clock::Now(); }
};

struct Identity : RecordOf<Identity> {
    QString LoginValue; // the e-mail address
    QString Password;

    RECORD(FIELD(LoginValue, "loginValue"), FIELD(Password, "password", Secret))
};

// What every operation that logs in answers with.
struct LoginGuest : RecordOf<LoginGuest> {
    Ref<MinimizedToken> Token;
    QString DeviceId; // from the header of the answer

    RECORD(FIELD(Token, "token"), FIELD(DeviceId, "DeviceId", Secret))
};

struct RefreshToken : RecordOf<RefreshToken> {
    QString TokenToRefresh;

    RECORD(FIELD(TokenToRefresh, "refreshToken", Secret))
};

struct RefreshAuth : RecordOf<RefreshAuth, LoginGuest> {
    QString ETag;

    RECORD(FIELD(ETag, "etag"))
};

struct GuestLogoutRequest : RecordOf<GuestLogoutRequest> {
    List<QString> AccessTokens;

    RECORD(FIELD(AccessTokens, "tokens", Secret))
};

struct ChangePassword : RecordOf<ChangePassword> {
    QString Password;
    QString NewPassword;

    RECORD(FIELD(Password, "password", Secret), FIELD(NewPassword, "newPassword", Secret))
};

// ---- A forgotten password

struct OtpRecoveryBody : RecordOf<OtpRecoveryBody> {
    QString PhoneGuid;
    QString LookupValue; // the e-mail address

    RECORD(FIELD(PhoneGuid, "phoneGuid"), FIELD(LookupValue, "lookupValue"))
};

struct BroadcastWithSessionId : RecordOf<BroadcastWithSessionId> {
    int BroadcastId = 0;
    QString SessionId;

    RECORD(FIELD(BroadcastId, "broadcastId"), FIELD(SessionId, "sessionId", Secret))
};

struct RedeemOtpBody : RecordOf<RedeemOtpBody> {
    QString Passcode;
    QString SessionId;

    RECORD(FIELD(Passcode, "passcode", Secret), FIELD(SessionId, "sessionId", Secret))
};

struct OneTimePasscodeRecoveryToken : RecordOf<OneTimePasscodeRecoveryToken> {
    QString AccessToken;
    QString Raze;
    int TtlSeconds = 0;
    QString Scope;
    QString Authenticator;
    QString Email;
    QString ClickbackType;

    RECORD(
        FIELD(AccessToken, "access_token", Secret),
        FIELD(Raze, "raze"),
        FIELD(TtlSeconds, "ttl"),
        FIELD(Scope, "scope"),
        FIELD(Authenticator, "authenticator"),
        FIELD(Email, "loginValue"),
        FIELD(ClickbackType, "clickbackType")
    )
};

struct AccountRecoveryProfile : RecordOf<AccountRecoveryProfile> {
    QString Raze;
    QString FirstName;
    QString LastName;
    QString Email;
    QString Username;
    QString Status;

    RECORD(
        FIELD(Raze, "raze"),
        FIELD(FirstName, "firstName"),
        FIELD(LastName, "lastName"),
        FIELD(Email, "email"),
        FIELD(Username, "username"),
        FIELD(Status, "status")
    )
};

struct RedeemedOtpData : RecordOf<RedeemedOtpData> {
    Ref<OneTimePasscodeRecoveryToken> RecoveryToken;
    List<Ref<AccountRecoveryProfile>> AccountRecoveryProfiles;

    RECORD(FIELD(RecoveryToken, "recoveryToken"), FIELD(AccountRecoveryProfiles, "accountRecoveryProfiles"))
};

struct ChangePasswordWithLoginValue : RecordOf<ChangePasswordWithLoginValue> {
    QString NewPassword;
    QString Email;

    RECORD(FIELD(NewPassword, "newPassword", Secret), FIELD(Email, "loginValue"))
};

struct RecoveryTokenLoginBody : RecordOf<RecoveryTokenLoginBody> {
    QString RecoveryToken;
    QString Raze;

    RECORD(FIELD(RecoveryToken, "recoveryToken", Secret), FIELD(Raze, "raze"))
};

} // namespace Pryx::Core::Authentication::Corvent
