#include "Tokens.h"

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
    const QByteArray content = ToJson(claims).Write().toBase64(Encoding);
    return content + '.' + Seal(content);
}

Tokens::Reading Tokens::Read(TokenKind kind, const QString& token) const {
    const QByteArray content = token.section('.', 0, 0).toLatin1();
    if (content.isEmpty() || Seal(content) != token.section('.', 1).toLatin1())
        return {};
    const auto claims = FromJson<Claims>(Json::Parse(QByteArray::fromBase64(content, Encoding)));
    if (claims->Kind != kind)
        return {};
    return {claims->Expires > Clock::Now() ? State::Valid : State::Expired, claims};
}

} // namespace LocalService
