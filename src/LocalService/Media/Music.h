#pragma once
// Music: a quiet piece for a film, computed. Each language has an instrument of its own, so that one hears
// which plays.

#include <QByteArray>

namespace LocalService {

// 48,000 samples a second, two channels of 16 bits. The key counts half tones.
QByteArray ComposeMusic(double seconds, int key, bool isPlucked);

} // namespace LocalService
