#pragma once
// IRandomAccessStream: a file that the player can read anywhere, though it may still be arriving.

#include "Platform/Foundation/Foundation.h"

namespace Streaming {

class IRandomAccessStream {
public:
    virtual ~IRandomAccessStream() = default;
    virtual qint64 Size() const = 0;
    virtual void Seek(qint64 position) = 0; // no further than the end
    // From there on, one read at a time. Fewer bytes than `count` only at the end.
    virtual Task<QByteArray> ReadAsync(qint64 count, CancellationToken cancellation = {}) = 0;
};

} // namespace Streaming
