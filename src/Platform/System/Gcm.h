#pragma once
// Gcm: AES in Galois/counter mode, for Seal and CryptoProvider. A key and a nonce serve one message.

#include <openssl/evp.h>
#include <optional>
#include <QByteArray>

namespace System {

struct Gcm {
    const EVP_CIPHER* Cipher;
    QByteArray Key;
    QByteArray Nonce;

    std::optional<QByteArray> Encrypt(const QByteArray& content) const;   // the cipher text, then its tag
    std::optional<QByteArray> Decrypt(const QByteArray& encrypted) const; // none: altered, or another key
};

inline unsigned char* BytesOf(QByteArray& data) {
    return reinterpret_cast<unsigned char*>(data.data());
}

inline const unsigned char* BytesOf(const QByteArray& data) {
    return reinterpret_cast<const unsigned char*>(data.constData());
}

} // namespace System
