#pragma once
// A few bytes of MP4 may claim any number of samples, and FFmpeg makes room for all of them.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

// For the beginning of a file, as far as it has arrived. Throws MediaNotSupported when it claims more samples
// than the whole file has bytes.
void RequireHonestSampleCounts(QByteArrayView arrived, qint64 fileSize);

} // namespace Streaming
