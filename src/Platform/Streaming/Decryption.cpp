#include "Decryption.h"

#include "MediaFailure.h"

#include <memory>
#include <openssl/evp.h>
#include <QtEndian>

namespace Streaming {

static constexpr qsizetype BlockSize = 16;

static const unsigned char* BytesOf(const QByteArray& data) {
    return reinterpret_cast<const unsigned char*>(data.constData());
}

QByteArray DecryptAes128(
    const QByteArray& data, const QByteArray& key, const QByteArray& initializationVector
) {
    if (key.size() != BlockSize || initializationVector.size() != BlockSize)
        throw MediaDecryptionFailure("The key has the wrong size.");
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(
        EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free
    );
    QByteArray plain(data.size() + BlockSize, Qt::Uninitialized);
    auto* out = reinterpret_cast<unsigned char*>(plain.data());
    int length = 0;
    int lastLength = 0;
    const bool decrypted =
        EVP_DecryptInit_ex(
            cipher.get(), EVP_aes_128_cbc(), nullptr, BytesOf(key), BytesOf(initializationVector)
        ) &&
        EVP_DecryptUpdate(cipher.get(), out, &length, BytesOf(data), int(data.size())) &&
        EVP_DecryptFinal_ex(cipher.get(), out + length, &lastLength);
    if (!decrypted)
        throw MediaDecryptionFailure("The key does not fit the segment.");
    plain.truncate(length + lastLength);
    return plain;
}

QByteArray InitializationVectorOf(qint64 sequence) {
    QByteArray vector(BlockSize, '\0');
    qToBigEndian(sequence, vector.data() + BlockSize - sizeof sequence);
    return vector;
}

} // namespace Streaming
