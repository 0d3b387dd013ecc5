#pragma once
// AES-128 in CBC mode with padding, as HLS encrypts whole segments.

#include <QByteArray>

namespace Streaming {

// Throws MediaDecryptionFailure for a wrong key or damaged data.
QByteArray DecryptAes128(
    const QByteArray& data, const QByteArray& key, const QByteArray& initializationVector
);

// The initialization vector of a segment whose playlist names none.
QByteArray InitializationVectorOf(qint64 sequence);

} // namespace Streaming
