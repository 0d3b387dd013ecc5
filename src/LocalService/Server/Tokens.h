#pragma once
// Tokens and grants: what the service hands out to recognise a caller later. Each holds its claims, sealed
// with the service's key, so that nothing but the key must be kept.

#include "Platform/Foundation/Foundation.h"

namespace LocalService {

ENUM(
    TokenKind,
    Access,
    Refresh,
    DeviceGrant,
    AccountGrant,
    Identity,
    ActionGrant,
    OffDevice,
    ApiKey,
    GuestAccess,
    GuestRefresh,
    GuestRecovery,
    PasscodeSession
)

struct Claims : RecordOf<Claims> {
    TokenKind Kind = TokenKind::Access;
    QString Device;
    QString Account;
    QString Profile;
    QString Reason; // of an identity token: "Login", "ChangePassword"
    int Era = 0;    // of the account: logging out everywhere begins a new one
    DateTime Expires;

    RECORD(
        FIELD(Kind, "k"),
        FIELD(Device, "d", OmitNull),
        FIELD(Account, "a", OmitNull),
        FIELD(Profile, "p", OmitNull),
        FIELD(Reason, "r", OmitNull),
        FIELD(Era, "n"),
        FIELD(Expires, "e", UnixTime)
    )
};

class Tokens {
public:
    enum class State { Valid, Expired, Invalid };

    struct Reading {
        State State = State::Invalid;
        Ref<Claims> Claims; // absent when invalid
    };

    explicit Tokens(QByteArray key) : key_(std::move(key)) {}

    QString Issue(TokenKind kind, Claims claims, TimeSpan lifetime) const;
    Reading Read(TokenKind kind, const QString& token) const;

    static QByteArray MakeKey();

private:
    QByteArray Seal(const QByteArray& content) const;

    QByteArray key_;
};

} // namespace LocalService
