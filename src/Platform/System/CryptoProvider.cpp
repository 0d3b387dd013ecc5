#include "CryptoProvider.h"

#include "Gcm.h"

#include <openssl/core_names.h>
#include <openssl/err.h>
#include <openssl/x509.h>
#include <QCryptographicHash>

namespace System::CryptoProvider {

namespace {
constexpr int KeyLengthBytes = 16; // the rest of the expanded key is the nonce

// OpenSSL keeps its errors for the thread, where TLS would take them for its own.
void Check(bool hasSucceeded, const char* message) {
    ERR_clear_error();
    if (!hasSucceeded)
        throw CryptoFailure(message);
}

Key Owned(EVP_PKEY* key) {
    return {key, EVP_PKEY_free};
}

auto ContextOf(const Key& key) {
    REQUIRE(key);
    return std::shared_ptr<EVP_PKEY_CTX>(EVP_PKEY_CTX_new(key.get(), nullptr), EVP_PKEY_CTX_free);
}

auto NewDigest() {
    return std::shared_ptr<EVP_MD_CTX>(EVP_MD_CTX_new(), EVP_MD_CTX_free);
}

// What a function writes that is given a buffer and its size, and answers with the size used.
QByteArray Written(const std::function<bool(unsigned char*, size_t*)>& write, const char* message) {
    constexpr size_t MostBytes = 256; // points, secrets and signatures of all curves are shorter
    QByteArray bytes(MostBytes, Qt::Uninitialized);
    size_t size = MostBytes;
    Check(write(BytesOf(bytes), &size), message);
    return bytes.left(qsizetype(size));
}

QByteArray PointOf(const Key& key) {
    const auto write = [&](unsigned char* bytes, size_t* size) {
        return EVP_PKEY_get_octet_string_param(
            key.get(), OSSL_PKEY_PARAM_ENCODED_PUBLIC_KEY, bytes, *size, size
        );
    };
    return Written(write, "The key has no public point.");
}

Key KeyAt(const QByteArray& point, const Key& onCurveOf) {
    const Key key = Owned(EVP_PKEY_new());
    Check(
        point.startsWith('\x04') && EVP_PKEY_copy_parameters(key.get(), onCurveOf.get()) == 1 &&
            EVP_PKEY_set1_encoded_public_key(key.get(), BytesOf(point), point.size()) == 1,
        "The point is not on the curve."
    );
    return key;
}

Key GenerateEphemeralKey(const Key& onCurveOf) {
    const auto context = ContextOf(onCurveOf);
    EVP_PKEY* key = nullptr;
    Check(
        EVP_PKEY_keygen_init(context.get()) == 1 && EVP_PKEY_keygen(context.get(), &key) == 1,
        "No key could be generated."
    );
    return Owned(key);
}

// Without leading zeros, as peers write it: one secret in 256 is shorter than the others.
QByteArray GenerateSharedSecret(const Key& peerPublicKey, const Key& privateKey) {
    const auto context = ContextOf(privateKey);
    const auto derive = [&](unsigned char* bytes, size_t* size) {
        return EVP_PKEY_derive_init(context.get()) == 1 &&
            EVP_PKEY_derive_set_peer(context.get(), peerPublicKey.get()) == 1 && // validates the point
            EVP_PKEY_derive(context.get(), bytes, size) == 1;
    };
    QByteArray secret = Written(derive, "The keys have no shared secret.");
    while (secret.startsWith('\0'))
        secret.remove(0, 1);
    return secret;
}

// The first block of KDF2 with SHA-256.
Gcm ExpandKey(const QByteArray& sharedSecret, const QByteArray& publicKey) {
    const QByteArray input = sharedSecret + QByteArray("\0\0\0\1", 4) + publicKey;
    const QByteArray expanded = QCryptographicHash::hash(input, QCryptographicHash::Sha256);
    return {EVP_aes_128_gcm(), expanded.left(KeyLengthBytes), expanded.mid(KeyLengthBytes)};
}
} // namespace

Key GenerateKeyPair() {
    const Key key = Owned(EVP_PKEY_Q_keygen(nullptr, nullptr, "EC", "P-256"));
    Check(bool(key), "No key could be generated.");
    return key;
}

QByteArray ExportPublicKey(const Key& keyPair) {
    QByteArray der(std::max(i2d_PUBKEY(keyPair.get(), nullptr), 0), Qt::Uninitialized);
    unsigned char* end = BytesOf(der);
    Check(i2d_PUBKEY(keyPair.get(), &end) > 0, "The key could not be written.");
    return der;
}

Key ParseKey(const QByteArray& keyData) {
    const unsigned char* bytes = BytesOf(keyData);
    const Key key = Owned(d2i_PUBKEY(nullptr, &bytes, keyData.size()));
    Check(bool(key), "This is no public key.");
    return EVP_PKEY_is_a(key.get(), "EC") ? key : nullptr;
}

Key ParseKey(const QString& base64KeyData) {
    return ParseKey(QByteArray::fromBase64(base64KeyData.toLatin1()));
}

QByteArray Sign(const QByteArray& payload, const Key& keyPair) {
    const auto digest = NewDigest();
    const auto sign = [&](unsigned char* bytes, size_t* size) {
        return EVP_DigestSignInit(digest.get(), nullptr, EVP_sha256(), nullptr, keyPair.get()) == 1 &&
            EVP_DigestSign(digest.get(), bytes, size, BytesOf(payload), payload.size()) == 1;
    };
    return Written(sign, "The payload could not be signed.");
}

bool VerifySignature(
    const QByteArray& expectedSignature, const QByteArray& payload, const Key& peerPublicKey
) {
    const auto digest = NewDigest();
    const bool isValid =
        EVP_DigestVerifyInit(digest.get(), nullptr, EVP_sha256(), nullptr, peerPublicKey.get()) == 1 &&
        EVP_DigestVerify(
            digest.get(),
            BytesOf(expectedSignature),
            expectedSignature.size(),
            BytesOf(payload),
            payload.size()
        ) == 1;
    ERR_clear_error();
    return isValid;
}

QByteArray Encrypt(const Key& peerPublicKey, const QByteArray& payload) {
    const Key ephemeral = GenerateEphemeralKey(peerPublicKey);
    const QByteArray point = PointOf(ephemeral);
    const auto text = ExpandKey(GenerateSharedSecret(peerPublicKey, ephemeral), point).Encrypt(payload);
    Check(bool(text), "The payload could not be encrypted.");
    return point + *text;
}

QByteArray Decrypt(const QByteArray& payloadBytes, const Key& keyPair) {
    Check(keyPair && EVP_PKEY_is_a(keyPair.get(), "EC"), "Encryption key must use Elliptic Curve encryption");
    const QByteArray point = payloadBytes.left(PointOf(keyPair).size());
    const auto payload = ExpandKey(GenerateSharedSecret(KeyAt(point, keyPair), keyPair), point)
                             .Decrypt(payloadBytes.mid(point.size()));
    Check(bool(payload), "mac check in GCM failed");
    return *payload;
}

} // namespace System::CryptoProvider
