/*
 * Turns the stored durations into one estimate, each weighted by its recency and by its closeness
 * to the plain mean, which is worked out first.
 */
#include "WeightedRingBuffer.h"

#include <numeric>

namespace Pryx::Media::Tandro {

TimeSpan WeightedRingBuffer::GetWeightedAverage() const {
    constexpr double NoSpread = ToSeconds(1us);
    std::vector<double> seconds;
    for (const TimeSpan item : GetItems())
        seconds.push_back(ToSeconds(item));
    const auto count = double(seconds.size());
    if (count < 2)
        return FromSeconds(seconds.empty() ? 0 : seconds[0]);

    const double mean = std::reduce(seconds.begin(), seconds.end()) / count;
    std::vector<double> deviations;
    for (const double item : seconds)
        deviations.push_back(std::abs(item - mean));
    const auto [least, most] = std::ranges::minmax(deviations);

    double sum = 0;
    double weights = 0; // never 0: the item nearest to the mean brings at least 0.5
    for (std::size_t i = 0; i < seconds.size(); ++i) {
        const double recency = std::lerp(0.5, 1.0, double(i) / (count - 1));
        // Without the spread test, equal deviations would give 0 / 0. For 100 and 200 ms both
        // deviate by 50, so only recency counts: (0.5 * 100 + 1 * 200) / 1.5 = 166.67.
        const double nearness = most - least < NoSpread ? 1 : (most - deviations[i]) / (most - least);
        const double weight = recency * nearness * nearness;
        sum += weight * seconds[i];
        weights += weight;
    }
    return FromSeconds(sum / weights);
}

} // namespace Pryx::Media::Tandro
