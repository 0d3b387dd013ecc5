#pragma once
// WeightedRingBuffer: the last few measurements of a duration, and what to expect of the next.

#include "Platform/Foundation/Foundation.h"

#include <deque>

namespace Pryx::Media::Tandro {

class WeightedRingBuffer {
public:
    explicit WeightedRingBuffer(int size);

    void Add(TimeSpan item); // when it is full, the oldest goes

    // The newest item counts twice as much as the oldest, and the farthest from the mean not at all. 0
    // without items.
    TimeSpan GetWeightedAverage() const;

private:
    std::size_t size_;
    std::deque<double> seconds_;
};

} // namespace Pryx::Media::Tandro
