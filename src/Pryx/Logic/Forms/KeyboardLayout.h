#pragma once
// Which keys the on-screen keyboards show in each language.

#include "KeyboardTextProvider.h"

#include <QtQml/qqmlregistration.h>

namespace Pryx::Logic {

// Keys that are shown together: two groups, in lines of as many as there are columns.
class KeySet {
    Q_GADGET
    QML_ANONYMOUS
    Q_PROPERTY(QString keys1 MEMBER Keys1 FINAL)
    Q_PROPERTY(QString keys2 MEMBER Keys2 FINAL)
    Q_PROPERTY(int columns MEMBER Columns FINAL)

public:
    QString Keys1;
    QString Keys2;
    int Columns = 0;
    QString SwitchLabel; // on the key that leads to this set
};

enum class KeyboardScript { Latin, Korean, Japanese };

struct KeyboardLayout {
    KeyboardScript Script = KeyboardScript::Latin;
    KeySet Primary;
    KeySet Secondary; // without keys where one set is enough

    bool HasTwoSets() const { return Secondary.Columns > 0; }
};

KeyboardLayout GridLayoutFor(const QString& language); // its whole tag: "en-GB" is not "en"
KeyboardLayout RibbonLayout();                         // one line of letters or digits, in every language
KeyboardLayout FormLayout();                           // all that an address or a password may hold
KeyboardLayout NameLayoutFor(const QString& language); // the same, with the letters of the language
KeyboardLayout CodeLayout();                           // digits

Ref<IKeyboardTextProvider> MakeTextProvider(KeyboardScript script); // one for each keyboard

} // namespace Pryx::Logic
