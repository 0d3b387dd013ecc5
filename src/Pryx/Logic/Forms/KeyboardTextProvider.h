#pragma once
// What a key of an on-screen keyboard does to the text. Each script has its own way:
//     text = provider->GetText(text, u'ㄱ');

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Logic {

inline constexpr QChar SpaceCharacter = u' ';
inline constexpr QChar BackspaceCharacter = u'\b';

class IKeyboardTextProvider {
public:
    virtual ~IKeyboardTextProvider() = default;
    virtual QString GetText(const QString& text, QChar key) = 0; // the new text
};

class DefaultKeyboardTextProvider : public Object, public IKeyboardTextProvider {
public:
    QString GetText(const QString& text, QChar key) override;
};

// Letters become syllables. Backspace takes them apart again, stroke by stroke; after a whole one has gone,
// the next go as a whole too.
class KoreanKeyboardTextProvider : public Object, public IKeyboardTextProvider {
public:
    QString GetText(const QString& text, QChar key) override;

private:
    bool removeSyllables_ = false;
};

// Marks change the kana before them, and pressed again change it back.
class JapaneseKeyboardTextProvider : public Object, public IKeyboardTextProvider {
public:
    static constexpr QChar DakutenModifierCharacter = u'゛';
    static constexpr QChar HandakutenModifierCharacter = u'゜';
    static constexpr QChar LowercaseModifierCharacter = u'小';

    QString GetText(const QString& text, QChar key) override;
};

} // namespace Pryx::Logic
