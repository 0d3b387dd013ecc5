#pragma once
// Appearance: what every window needs before its first QML file: fonts, icons, where modules are found.

#include <QQmlEngine>

namespace Pryx::UI {

//     image://icons/play/FFB570    an icon in a colour
//     image://icons/shadow         a soft shadow to stretch as a nine-part image
void PrepareAppearance(QQmlEngine& engine);

// The colours for children, or those for everybody.
void UseColoursForKids(QQmlEngine& engine, bool isForKids);

// The family for characters that the usual font lacks; none leaves the choice to the system. Han characters
// look different in each language.
void UseFontBesides(const QString& family);

} // namespace Pryx::UI
