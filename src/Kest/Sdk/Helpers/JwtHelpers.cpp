#include "JwtHelpers.h"

namespace Kest::Sdk {

Json JwtPayload(const QString& token) {
    const QByteArray payload = token.section(u'.', 1, 1).toUtf8();
    const auto options = QByteArray::Base64UrlEncoding | QByteArray::AbortOnBase64DecodingErrors;
    const auto decoded = QByteArray::fromBase64Encoding(payload, options);
    if (!decoded)
        throw JsonFailure("This is no token.");
    return Json::Parse(*decoded);
}

} // namespace Kest::Sdk
