#include "WeightedRingBuffer.h"

#include <numeric>

namespace Pryx::Media::Tandro {

WeightedRingBuffer::WeightedRingBuffer(int size) : size_(size) {
    if (size < 1)
        throw ArgumentFailure("size", "must be positive.");
}

void WeightedRingBuffer::Add(TimeSpan item) {
    if (seconds_.size() == size_)
        seconds_.pop_front();
    seconds_.push_back(ToSeconds(item));
}

TimeSpan WeightedRingBuffer::GetWeightedAverage() const {
    constexpr double NoSpread = ToSeconds(1us);
    const auto count = double(seconds_.size());
    if (count < 2)
        return FromSeconds(seconds_.empty() ? 0 : seconds_[0]);

    const double mean = std::reduce(seconds_.begin(), seconds_.end()) / count;
    std::vector<double> deviations;
    for (const double item : seconds_)
        deviations.push_back(std::abs(item - mean));
    const auto [least, most] = std::ranges::minmax(deviations);

    double sum = 0;
    double weights = 0; // never 0: the item nearest to the mean brings at least 0.5
    for (std::size_t i = 0; i < seconds_.size(); ++i) {
        const double recency = std::lerp(0.5, 1.0, double(i) / (count - 1));
        const double nearness = most - least < NoSpread ? 1 : (most - deviations[i]) / (most - least);
        const double weight = recency * nearness * nearness;
        sum += weight * seconds_[i];
        weights += weight;
    }
    return FromSeconds(sum / weights);
}

} // namespace Pryx::Media::Tandro
