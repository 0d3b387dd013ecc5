#pragma once
// Appearance: what the profile changes in the look of every page; and what every window needs before its
// first QML file: fonts, icons, where modules are found.

#include "Platform/Ui/ViewModel.h"

#include <QColor>
#include <QQmlEngine>

namespace Pryx::UI {

class Appearance : public Ui::ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
    PROPERTY(bool, IsForKids, isForKids, false) // a profile for children is watching: see Theme
    Q_PROPERTY(QColor background MEMBER Background CONSTANT)

public:
    const QColor Background{0x09, 0x0B, 0x11}; // also of the window before its first QML file

    static Appearance& Instance();
    static Appearance* create(QQmlEngine*, QJSEngine*) { return &Instance(); }

    Q_INVOKABLE QColor colorFromHex(const QString& text, const QColor& otherwise) const; // see Theme.fromHex

private:
    Appearance() = default;
};

//     image://icons/play/FFB570    an icon in a colour
//     image://icons/shadow         a soft shadow to stretch as a nine-part image
void PrepareAppearance(QQmlEngine& engine);

// The same in two steps: fonts take as long as all the rest, and a first frame without text need not wait for
// them. They must be there before the first text.
void PrepareEngine(QQmlEngine& engine);
void LoadFonts();

// The family for characters that the usual font lacks; none leaves the choice to the system. Han characters
// look different in each language.
void UseFontBesides(const QString& family);

} // namespace Pryx::UI
