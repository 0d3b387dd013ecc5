/*
 * Turns a content and a key into one self-contained byte string and back. Seal draws a fresh nonce
 * and puts it in front of what Gcm returns; Unseal checks the head, cuts the nonce out again and
 * hands the rest to Gcm.
 */
#include "Seal.h"

#include "Gcm.h"
#include "Secrets.h"

#include <openssl/rand.h>

// AES-256-GCM. Sealed contents consist of this version, a nonce of their own, the cipher text and its tag.
namespace System {

static constexpr char SealVersion = 1;
static constexpr int KeySize = 32;
static constexpr int NonceSize = 12;
static constexpr int HeadSize = 1 + NonceSize;

static QByteArray RandomBytes(int size) {
    QByteArray bytes(size, Qt::Uninitialized);
    if (RAND_bytes(BytesOf(bytes), size) != 1)
        throw SecretFailure("There are no random numbers.");
    return bytes;
}

QByteArray MakeKey() {
    return RandomBytes(KeySize);
}

bool IsKey(const QByteArray& key) {
    return key.size() == KeySize;
}

QByteArray Seal(const QByteArray& content, const QByteArray& key) {
    const QByteArray nonce = RandomBytes(NonceSize);
    const auto encrypted = Gcm{EVP_aes_256_gcm(), key, nonce}.Encrypt(content);
    if (!encrypted)
        throw SecretFailure("The content could not be encrypted.");
    return SealVersion + nonce + *encrypted;
}

std::optional<QByteArray> Unseal(const QByteArray& sealed, const QByteArray& key) {
    // The head is 13 bytes, 1 for the version and 12 for the nonce. A shorter input, an empty one
    // included, ends at the size check, so front() always has a byte to read.
    if (sealed.size() < HeadSize || sealed.front() != SealVersion)
        return {};
    return Gcm{EVP_aes_256_gcm(), key, sealed.mid(1, NonceSize)}.Decrypt(sealed.mid(HeadSize));
}

} // namespace System
