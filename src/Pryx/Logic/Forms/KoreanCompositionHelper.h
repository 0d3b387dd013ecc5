#pragma once
// Hangul as it is typed on a keyboard of two sets, consonants and vowels: letters join into syllables, and
// come apart again stroke by stroke.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic::KoreanCompositionHelper {

QString Compose(const QString& text);      // "ㄱㅏ" is "가"
QString RemoveStroke(const QString& text); // of the last character

} // namespace Pryx::Logic::KoreanCompositionHelper
