/*
 * Encrypts or decrypts one whole message in memory through OpenSSL. Both directions copy their
 * input and run the same chain of calls over the copy, in place; a step that fails leaves no
 * result.
 */
#include "Gcm.h"

#include <memory>

namespace System {

static constexpr int TagSize = 16;

// The tag is written when encrypting, and checked when decrypting.
static bool Transform(const Gcm& gcm, bool encrypts, QByteArray& text, QByteArray& tag) {
    const std::shared_ptr<EVP_CIPHER_CTX> owned(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX* context = owned.get();
    unsigned char* bytes = BytesOf(text);
    int length = 0;
    // The order counts: the nonce's length must be set before the nonce is read. OpenSSL gets the
    // key as a bare pointer, so its size is compared first.
    return gcm.Key.size() == EVP_CIPHER_get_key_length(gcm.Cipher) &&
        EVP_CipherInit_ex(context, gcm.Cipher, nullptr, nullptr, nullptr, encrypts) &&
        EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_GCM_SET_IVLEN, int(gcm.Nonce.size()), nullptr) > 0 &&
        EVP_CipherInit_ex(context, nullptr, nullptr, BytesOf(gcm.Key), BytesOf(gcm.Nonce), encrypts) &&
        EVP_CipherUpdate(context, bytes, &length, bytes, int(text.size())) &&
        (encrypts || EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_GCM_SET_TAG, TagSize, BytesOf(tag)) > 0) &&
        EVP_CipherFinal_ex(context, bytes + length, &length) > 0 &&
        (!encrypts || EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_GCM_GET_TAG, TagSize, BytesOf(tag)) > 0);
}

std::optional<QByteArray> Gcm::Encrypt(const QByteArray& content) const {
    QByteArray text = content;
    QByteArray tag(TagSize, Qt::Uninitialized);
    if (!Transform(*this, true, text, tag))
        return {};
    return QByteArray(text + tag);
}

std::optional<QByteArray> Gcm::Decrypt(const QByteArray& encrypted) const {
    // Exactly 16 bytes are a tag after an empty text.
    if (encrypted.size() < TagSize)
        return {};
    QByteArray text = encrypted.chopped(TagSize);
    QByteArray tag = encrypted.last(TagSize);
    // When the tag is checked, the text is already decrypted in place, so a mismatch must drop it.
    if (!Transform(*this, false, text, tag))
        return {};
    return text;
}

} // namespace System
