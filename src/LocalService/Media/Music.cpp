/*
 * Computes a piece of music as raw stereo samples. ComposeMusic walks through the bars, lays a
 * chord under each and lets one of two instruments play a melody above it. The notes are summed as
 * floating-point numbers in Score, where they may overlap freely, and Samples finally fades,
 * limits and converts the sum.
 */
#include "Music.h"

#include <cmath>
#include <QRandomGenerator>
#include <vector>

namespace LocalService {

namespace {
constexpr int Rate = 48'000;
constexpr double FullTurn = 6.283185307;

// Twelve half tones double the frequency: 0 gives 220 Hz, 12 gives 440 Hz.
double FrequencyOf(int halfTones) { // from the A below middle C
    return 220 * std::pow(2, halfTones / 12.0);
}

class Score {
public:
    // right_ takes its size from left_, so left_ must remain declared first.
    explicit Score(double seconds) : left_(std::size_t(seconds * Rate)), right_(left_.size()) {}

    // A chord that swells and fades.
    void Pad(double start, double length, int note, double volume) {
        const double frequency = FrequencyOf(note);
        ForEach(start, length, [&](double t, std::size_t i) {
            // Half a sine wave: silent at both ends and loudest in the middle, so chords blend
            // without clicks. The right side is tuned 0.3 percent higher, which makes the sound
            // wide.
            const double swell = std::sin(t / length * FullTurn / 2);
            const double shimmer = 1 + 0.003 * std::sin(t * 1.7 + note);
            const double tone =
                std::sin(t * frequency * shimmer * FullTurn) + 0.3 * std::sin(t * frequency * 2 * FullTurn);
            left_[i] += float(tone * swell * volume);
            right_[i] += float(std::sin(t * frequency * 1.003 * FullTurn) * swell * volume);
        });
    }

    void Pluck(double start, int note, double volume, double side) {
        const double frequency = FrequencyOf(note);
        ForEach(start, 2.6, [&](double t, std::size_t i) {
            double tone = 0;
            // Higher partials start weaker and die away faster, as on a string. The factor t * 400
            // below lets the note rise within 2.5 ms, which avoids a click.
            for (int partial = 1; partial <= 5; ++partial)
                tone += std::sin(t * frequency * partial * FullTurn) * std::exp(-t * (1.4 + partial * 1.1)) /
                    partial;
            Add(i, tone * volume * std::min(1.0, t * 400), side);
        });
    }

    void Blow(double start, double length, int note, double volume, double side) {
        const double frequency = FrequencyOf(note);
        ForEach(start, length, [&](double t, std::size_t i) {
            // Rises within a ninth of a second and falls during the last fifth.
            const double breath = std::min({1.0, t * 9, (length - t) * 5});
            const double tremble = 0.012 * std::sin(t * 5.2 * FullTurn) * std::min(1.0, t);
            const double phase = t * frequency * FullTurn + tremble * 8;
            Add(i, (std::sin(phase) + 0.16 * std::sin(phase * 2)) * breath * volume, side);
        });
    }

    QByteArray Samples() const {
        QByteArray samples(qsizetype(left_.size()) * 4, 0);
        auto* out = reinterpret_cast<qint16*>(samples.data());
        const double end = double(left_.size()) / Rate;
        for (std::size_t i = 0; i < left_.size(); ++i) {
            const double t = double(i) / Rate;
            // The whole piece fades in over 2 s and out over 3 s. tanh keeps any sum between -1
            // and 1, so the result stays within 30,000 and fits 16 bits.
            const double fade = std::min({1.0, t / 2, (end - t) / 3});
            out[2 * i] = qint16(std::tanh(left_[i] * fade) * 30'000);
            out[2 * i + 1] = qint16(std::tanh(right_[i] * fade) * 30'000);
        }
        return samples;
    }

private:
    template <class Function>
    void ForEach(double start, double length, Function function) {
        // Notes that reach past the end are cut there. The start must not be negative, as it is
        // converted to an unsigned index.
        const auto first = std::size_t(start * Rate);
        for (std::size_t i = first; i < left_.size() && i < first + std::size_t(length * Rate); ++i)
            function(double(i - first) / Rate, i);
    }

    void Add(std::size_t i, double tone, double side) {
        left_[i] += float(tone * (1 - side));
        right_[i] += float(tone * side);
    }

    std::vector<float> left_;
    std::vector<float> right_;
};
} // namespace

QByteArray ComposeMusic(double seconds, int key, bool isPlucked) {
    constexpr int Chords[][3] = {{-12, 3, 7}, {-16, 0, 3}, {-9, 3, 10}, {-14, 2, 5}}; // minor, and looking up
    constexpr int Scale[] = {0, 3, 5, 7, 10, 12, 15, 17};
    constexpr double Bar = 4;
    Score score(seconds);
    // Seeded by the key alone, so the same arguments give the same piece again.
    QRandomGenerator dice(quint32(key + 11));
    int step = 3;
    for (int bar = 0; bar * Bar < seconds; ++bar) {
        const double start = bar * Bar;
        for (const int note : Chords[bar % 4])
            score.Pad(std::max(0.0, start - 0.4), Bar + 1.2, note + key, 0.1);
        for (int beat = 0; beat < 8; ++beat) {
            step = std::clamp(step + dice.bounded(5) - 2, 0, int(std::size(Scale)) - 1);
            // The dice are rolled for both instruments, even where the blown one ignores the
            // result. With the same key both therefore follow the same melody, the plucked one an
            // octave higher.
            const bool isHeard = beat % 4 == 0 || dice.bounded(100) < 45;
            const double at = start + beat * Bar / 8;
            if (isPlucked && isHeard)
                score.Pluck(at, Scale[step] + key + 12, 0.3, 0.35 + 0.3 * (beat % 2));
            else if (!isPlucked && beat % 4 == 0)
                score.Blow(at, Bar / 2 * 0.95, Scale[step] + key, 0.2, 0.5);
        }
    }
    return score.Samples();
}

} // namespace LocalService
