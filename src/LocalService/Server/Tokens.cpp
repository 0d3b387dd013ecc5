#include "Tokens.h"

#include "State.h"

#include <QMessageAuthenticationCode>
#include <QRandomGenerator>

namespace LocalService {

constexpr auto Encoding = QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals;

QByteArray Tokens::MakeKey() {
    QByteArray key(32, 0);
    for (char& byte : key)
        byte = char(QRandomGenerator::system()->bounded(256));
    return key;
}

QByteArray Tokens::Seal(const QByteArray& content) const {
    return QMessageAuthenticationCode::hash(content, key_, QCryptographicHash::Sha256).toBase64(Encoding);
}

QString Tokens::Issue(TokenKind kind, Claims claims, TimeSpan lifetime) const {
    claims.Kind = kind;
    claims.Expires = Clock::Now() + lifetime;
    Json payload = ToJson(claims);
    payload.Add("sub", claims.Device);
    payload.Add("jti", NewId()); // no two are alike, also within a second
    payload.Add("context", Json::Object()).Add("device", Json::Object()).Add("id", claims.Device);
    const QByteArray head = QByteArray(R"({"alg":"HS256","typ":"JWT"})").toBase64(Encoding);
    const QByteArray content = head + '.' + payload.Write().toBase64(Encoding);
    return content + '.' + Seal(content);
}

Tokens::Reading Tokens::Read(TokenKind kind, const QString& token) const {
    if (token.count('.') != 2 ||
        Seal(token.section('.', 0, 1).toLatin1()) != token.section('.', 2).toLatin1())
        return {};
    const QByteArray payload = QByteArray::fromBase64(token.section('.', 1, 1).toLatin1(), Encoding);
    const auto claims = FromJson<Claims>(Json::Parse(payload));
    if (claims->Kind != kind)
        return {};
    return {claims->Expires > Clock::Now() ? State::Valid : State::Expired, claims};
}

} // namespace LocalService
