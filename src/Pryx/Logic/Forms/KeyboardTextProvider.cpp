#include "KeyboardTextProvider.h"

#include "KoreanCompositionHelper.h"

namespace Pryx::Logic {

// One from the text box may be a pair of code units.
static QString WithoutLastCharacter(const QString& text) {
    const qsizetype size = text.size();
    const bool isPair = size > 1 && text[size - 1].isLowSurrogate() && text[size - 2].isHighSurrogate();
    return text.chopped(std::min<qsizetype>(size, isPair ? 2 : 1));
}

QString DefaultKeyboardTextProvider::GetText(const QString& text, QChar key) {
    return key == BackspaceCharacter ? WithoutLastCharacter(text) : text + key;
}

QString KoreanKeyboardTextProvider::GetText(const QString& text, QChar key) {
    if (key != BackspaceCharacter) {
        removeSyllables_ = false;
        return KoreanCompositionHelper::Compose(text + key);
    }
    const bool hasStrokes = !text.isEmpty() && !text.back().isSurrogate();
    const QString result = removeSyllables_ || !hasStrokes ? WithoutLastCharacter(text)
                                                           : KoreanCompositionHelper::RemoveStroke(text);
    removeSyllables_ = result.size() < text.size();
    return result;
}

namespace {
// The kana that a mark changes, above what they become.
struct Modifier {
    QChar Key;
    QStringView Before;
    QStringView After;
};

constexpr Modifier Modifiers[] = {
    {JapaneseKeyboardTextProvider::DakutenModifierCharacter,
     u"かきくけこさしすせそたちつてとはひふへほうがぎぐげござじずぜぞだぢづでどばびぶべぼゔぱぴぷぺぽ",
     u"がぎぐげござじずぜぞだぢづでどばびぶべぼゔかきくけこさしすせそたちつてとはひふへほうばびぶべぼ"},
    {JapaneseKeyboardTextProvider::HandakutenModifierCharacter,
     u"はひふへほぱぴぷぺぽばびぶべぼ",
     u"ぱぴぷぺぽはひふへほぱぴぷぺぽ"},
    {JapaneseKeyboardTextProvider::LowercaseModifierCharacter,
     u"あいうえおつやゆよわかけぁぃぅぇぉっゃゅょゎゕゖ",
     u"ぁぃぅぇぉっゃゅょゎゕゖあいうえおつやゆよわかけ"},
};
} // namespace

QString JapaneseKeyboardTextProvider::GetText(const QString& text, QChar key) {
    if (key == BackspaceCharacter)
        return WithoutLastCharacter(text);
    const auto* modifier = std::ranges::find(Modifiers, key, &Modifier::Key);
    if (modifier == std::end(Modifiers))
        return text + key;
    const qsizetype place = text.isEmpty() ? -1 : modifier->Before.indexOf(text.back());
    return place < 0 ? text : text.chopped(1) + modifier->After[place];
}

} // namespace Pryx::Logic
