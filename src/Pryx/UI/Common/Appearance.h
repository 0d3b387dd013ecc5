#pragma once
// Appearance: what every window needs before its first document: fonts, icons, where modules are found.

#include <QQmlEngine>

namespace Pryx::UI {

//     image://icons/play/FFB570    an icon in a colour
//     image://icons/shadow         a soft shadow to stretch as a nine-part image
void PrepareAppearance(QQmlEngine& engine);

} // namespace Pryx::UI
