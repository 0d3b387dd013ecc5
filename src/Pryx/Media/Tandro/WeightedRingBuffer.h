#pragma once
// WeightedRingBuffer: the last few measurements of a duration, and what to expect of the next.

#include "RingBuffer.h"

namespace Pryx::Media::Tandro {

class WeightedRingBuffer : public RingBuffer<TimeSpan> {
public:
    using RingBuffer::RingBuffer;

    // The newest item counts twice as much as the oldest, and the farthest from the mean not at all. 0
    // without items.
    TimeSpan GetWeightedAverage() const;
};

} // namespace Pryx::Media::Tandro
