#include "Seal.h"

#include "Secrets.h"

#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>

// AES-256-GCM. Sealed contents consist of this version, a nonce of their own, the cipher text and its tag.
namespace System {

static constexpr char Version = 1;
static constexpr int KeySize = 32;
static constexpr int NonceSize = 12;
static constexpr int TagSize = 16;
static constexpr int HeadSize = 1 + NonceSize;

static unsigned char* BytesOf(QByteArray& data) {
    return reinterpret_cast<unsigned char*>(data.data());
}

static const unsigned char* BytesOf(const QByteArray& data) {
    return reinterpret_cast<const unsigned char*>(data.constData());
}

static auto NewCipher() {
    return std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free
    );
}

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
    QByteArray text(content.size(), Qt::Uninitialized);
    QByteArray tag(TagSize, Qt::Uninitialized);
    const auto cipher = NewCipher();
    int length = 0;
    const bool sealed = key.size() == KeySize &&
        EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, BytesOf(key), BytesOf(nonce)) &&
        EVP_EncryptUpdate(cipher.get(), BytesOf(text), &length, BytesOf(content), int(content.size())) &&
        EVP_EncryptFinal_ex(cipher.get(), BytesOf(text) + length, &length) &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, TagSize, BytesOf(tag));
    if (!sealed)
        throw SecretFailure("The content could not be encrypted.");
    return Version + nonce + text + tag;
}

std::optional<QByteArray> Unseal(const QByteArray& sealed, const QByteArray& key) {
    const qsizetype size = sealed.size() - HeadSize - TagSize;
    if (size < 0 || sealed.front() != Version || key.size() != KeySize)
        return {};
    const QByteArray nonce = sealed.mid(1, NonceSize);
    const QByteArray text = sealed.mid(HeadSize, size);
    QByteArray tag = sealed.right(TagSize);
    QByteArray content(size, Qt::Uninitialized);
    const auto cipher = NewCipher();
    int length = 0;
    const bool opened =
        EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, BytesOf(key), BytesOf(nonce)) &&
        EVP_DecryptUpdate(cipher.get(), BytesOf(content), &length, BytesOf(text), int(size)) &&
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, TagSize, BytesOf(tag)) &&
        EVP_DecryptFinal_ex(cipher.get(), BytesOf(content) + length, &length) > 0;
    return opened ? std::optional(content) : std::nullopt;
}

} // namespace System
