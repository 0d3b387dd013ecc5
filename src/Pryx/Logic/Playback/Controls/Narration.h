#pragma once
// What the player's controls say to a screen reader.
//     Narrate(Spoken().videoplayer_paused(), {{"time", position}});

#include "Pryx/Logic/Strings/Forward.h"

namespace Pryx::Logic::Narration {

const IAccessibilityStringService& Spoken();
void Narrate(const QString& text, std::initializer_list<std::pair<const char*, TimeSpan>> times = {});

} // namespace Pryx::Logic::Narration
