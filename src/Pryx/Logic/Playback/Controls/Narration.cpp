#include "Narration.h"

#include "Platform/Ui/Announcer.h"
#include "Pryx/Logic/Strings/AccessibilityStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic::Narration {

const IAccessibilityStringService& Spoken() {
    return *StringServices::Current().Accessibility;
}

void Narrate(const QString& text, std::initializer_list<std::pair<const char*, TimeSpan>> times) {
    Replacer filled(text);
    for (const auto& [key, time] : times)
        filled.Add(key, Spoken().ConvertTimeSpanToAccessibleString(time));
    Ui::Announcer::Instance().Say(times.size() > 0 ? filled.Render() : text);
}

} // namespace Pryx::Logic::Narration
