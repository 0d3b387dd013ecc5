#include "KeyboardLayout.h"

#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

namespace {
constexpr char Letters[] = "abcdefghijklmnopqrstuvwxyz";
constexpr char Digits[] = "1234567890";
constexpr int LatinColumns = 7;
constexpr int NativeColumns = 5; // their characters need more room
constexpr int FormColumns = 10;
constexpr int CodeColumns = 3;

struct LatinRow {
    const char* Language;
    const char* Keys;
};

constexpr LatinRow LatinRows[] = {
    {"pl", "aąbcćdeęfghijklłmnńoópqrsśtuvwxyzżź"},
    {"sv", "abcdefghijklmnopqrstuvwxyzåäö"},
    {"da", "abcdefghijklmnopqrstuvwxyzæøå"},
    {"no", "abcdefghijklmnopqrstuvwxyzæøå"},
    {"de", "aäbcdefghijklmnoöpqrsßtuüvwxyz"},
    {"fi", "abcdefghijklmnopqrstuvwxyzäö"},
    {"es-ES", "abcdefghijklmnñopqrstuvwxyz"},
    {"es-419", "abcdefghijklmnñopqrstuvwxyz"},
};

struct NativeRow {
    const char* Language;
    KeyboardScript Script;
    const char* Label;
    const char* Keys1;
    const char* Keys2;
};

constexpr NativeRow NativeRows[] = {
    {"ko",
     KeyboardScript::Korean,
     "한글",
     "ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ",
     "ㅏㅑㅓㅕㅗㅛㅜㅠㅡㅣㅐㅒㅔㅖ"},
    {"zh-Hant",
     KeyboardScript::Latin,
     "注音",
     "ㄅㄆㄇㄈㄉㄊㄋㄌㄍㄎㄏㄐㄑㄒㄓㄔㄕㄖㄗㄘㄙㄧㄨㄩㄚㄛㄜㄝㄞㄟㄠㄡㄢㄣㄤㄥㄦ",
     "ˊˇˋ˙"},
    {"zh-HK", KeyboardScript::Latin, "倉頡", "手田水口廿卜山戈人心日尸木火土竹十大中重難金女月弓一", ""},
    {"ja",
     KeyboardScript::Japanese,
     "かな",
     "あいうえおかきくけこさしすせそたちつてとなにぬねのはひふへほまみむめもやゆよ゛゜らりるれろわをんー小",
     ""},
};
} // namespace

static const char* LatinLettersOf(const QString& language) {
    for (const LatinRow& row : LatinRows)
        if (language == QLatin1StringView(row.Language))
            return row.Keys;
    return Letters;
}

KeyboardLayout GridLayoutFor(const QString& language) {
    for (const NativeRow& row : NativeRows)
        if (language == QLatin1StringView(row.Language))
            return {
                row.Script,
                {row.Keys1, row.Keys2, NativeColumns, row.Label},
                {Letters, Digits, LatinColumns, "abc123"}
            };
    return {KeyboardScript::Latin, {LatinLettersOf(language), Digits, LatinColumns, {}}, {}};
}

KeyboardLayout RibbonLayout() {
    const auto strings = StringServices::Current().App;
    const QString digits = "0123456789";
    return {
        KeyboardScript::Latin,
        {Letters, {}, int(std::size(Letters)) - 1, strings->characters_alpha()},
        {digits, {}, int(digits.size()), strings->characters_numerical()}
    };
}

KeyboardLayout FormLayout() {
    constexpr char Signs[] = "!#$%&*()=?+/\\:;,'\"<>[]{}^~|`€£äöüßéèçñåø";
    return {
        KeyboardScript::Latin,
        {Letters + QString("-_.@"), Digits, FormColumns, "abc"},
        {Signs, Digits, FormColumns, "#+?"}
    };
}

KeyboardLayout NameLayoutFor(const QString& language) {
    KeyboardLayout layout = FormLayout();
    layout.Primary.Keys1.replace(Letters, LatinLettersOf(language));
    return layout;
}

KeyboardLayout CodeLayout() {
    return {KeyboardScript::Latin, {"123456789", "0", CodeColumns, {}}, {}};
}

Ref<IKeyboardTextProvider> MakeTextProvider(KeyboardScript script) {
    switch (script) {
    case KeyboardScript::Korean: return New<KoreanKeyboardTextProvider>();
    case KeyboardScript::Japanese: return New<JapaneseKeyboardTextProvider>();
    case KeyboardScript::Latin: break;
    }
    return New<DefaultKeyboardTextProvider>();
}

} // namespace Pryx::Logic
