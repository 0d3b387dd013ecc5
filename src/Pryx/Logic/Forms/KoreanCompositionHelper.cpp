#include "KoreanCompositionHelper.h"

namespace Pryx::Logic::KoreanCompositionHelper {

namespace {
// Unicode has each letter several times: as it stands alone, and as the first, middle or last part of a
// syllable. These strings belong together by position.
struct Forms {
    QStringView From;
    QStringView To;

    QChar Of(QChar letter) const { // null when it is not there
        const qsizetype place = From.indexOf(letter);
        return place < 0 ? QChar() : To[place];
    }
};

constexpr QStringView Consonants = u"ㄱㄲㄴㄷㄹㅁㅂㅅㅆㅇㅈㅊㅋㅌㅍㅎ";
constexpr QStringView FirstConsonants =
    u"\u1100\u1101\u1102\u1103\u1105\u1106\u1107\u1109\u110A\u110B\u110C\u110E\u110F\u1110\u1111\u1112";
constexpr QStringView LastConsonants =
    u"\u11A8\u11A9\u11AB\u11AE\u11AF\u11B7\u11B8\u11BA\u11BB\u11BC\u11BD\u11BE\u11BF\u11C0\u11C1\u11C2";

// Vowels, compounds, and what cannot end a syllable.
constexpr QStringView OtherLetters =
    u"ㄲㄳㄵㄶㄸㄺㄻㄼㄽㄾㄿㅀㅃㅄㅉㅏㅐㅑㅒㅓㅔㅕㅖㅗㅘㅙㅚㅛㅜㅝㅞㅟㅠㅡㅢㅣ";
constexpr QStringView OtherParts =
    u"\u11A9\u11AA\u11AC\u11AD\u1104\u11B0\u11B1\u11B2\u11B3\u11B4\u11B5\u11B6\u1108\u11B9\u110D"
    u"\u1161\u1162\u1163\u1164\u1165\u1166\u1167\u1168\u1169\u116A\u116B\u116C\u116D\u116E\u116F\u1170\u1171"
    u"\u1172"
    u"\u1173\u1174\u1175";

constexpr Forms ToParts[] = {{Consonants, LastConsonants}, {OtherLetters, OtherParts}};
constexpr Forms ToLetters[] = {
    {FirstConsonants, Consonants}, {LastConsonants, Consonants}, {OtherParts, OtherLetters}
};

// The first of the tables that has the letter counts.
template <std::size_t Count>
QString Replace(QString text, const Forms (&tables)[Count]) {
    for (QChar& letter : text) {
        for (const Forms& table : tables) {
            if (const QChar other = table.Of(letter); !other.isNull()) {
                letter = other;
                break;
            }
        }
    }
    return text;
}

struct Compound {
    QStringView Parts;
    QChar Whole;
};

constexpr Compound Diphthongs[] = {
    {u"\u1169\u1161", u'\u116A'}, // ㅘ
    {u"\u1169\u1162", u'\u116B'}, // ㅙ
    {u"\u1169\u1175", u'\u116C'}, // ㅚ
    {u"\u116E\u1165", u'\u116F'}, // ㅝ
    {u"\u116E\u1166", u'\u1170'}, // ㅞ
    {u"\u116E\u1175", u'\u1171'}, // ㅟ
    {u"\u1173\u1175", u'\u1174'}, // ㅢ
};
constexpr Compound DoubleBatchim[] = {
    {u"\u11A8\u11BA", u'\u11AA'}, // ㄳ
    {u"\u11AB\u11BD", u'\u11AC'}, // ㄵ
    {u"\u11AB\u11C2", u'\u11AD'}, // ㄶ
    {u"\u11AF\u11A8", u'\u11B0'}, // ㄺ
    {u"\u11AF\u11B7", u'\u11B1'}, // ㄻ
    {u"\u11AF\u11B8", u'\u11B2'}, // ㄼ
    {u"\u11AF\u11BA", u'\u11B3'}, // ㄽ
    {u"\u11AF\u11C0", u'\u11B4'}, // ㄾ
    {u"\u11AF\u11C1", u'\u11B5'}, // ㄿ
    {u"\u11AF\u11C2", u'\u11B6'}, // ㅀ
    {u"\u11B8\u11BA", u'\u11B9'}, // ㅄ
};

template <std::size_t Count>
QChar Join(const Compound (&table)[Count], QStringView parts) { // null when they do not join
    const auto* found = std::ranges::find(table, parts, &Compound::Parts);
    return found == std::end(table) ? QChar() : found->Whole;
}

template <std::size_t Count>
QStringView Split(const Compound (&table)[Count], QChar whole) { // empty when it is none
    const auto* found = std::ranges::find(table, whole, &Compound::Whole);
    return found == std::end(table) ? QStringView() : found->Parts;
}

bool IsVowel(QChar letter) {
    return letter >= u'\u1161' && letter <= u'\u11A7';
}

// How Unicode numbers the syllables: each first part with each vowel, each of these with each last part or
// none.
constexpr int SyllableBase = 0xAC00, FirstBase = 0x1100, VowelBase = 0x1161, LastBase = 0x11A7;
constexpr int FirstCount = 19, VowelCount = 21, LastCount = 28;
constexpr int SyllableCount = FirstCount * VowelCount * LastCount;

bool IsIn(int number, int base, int count) {
    return number >= base && number < base + count;
}

QString DecomposeHangul(const QString& text) {
    QString parts;
    for (const QChar character : text) {
        const int index = character.unicode() - SyllableBase;
        if (!IsIn(index, 0, SyllableCount)) {
            parts += character;
            continue;
        }
        parts += QChar(FirstBase + index / (VowelCount * LastCount));
        parts += QChar(VowelBase + index / LastCount % VowelCount);
        if (index % LastCount > 0)
            parts += QChar(LastBase + index % LastCount);
    }
    return parts;
}

QString ComposeHangul(const QString& parts) {
    QString text;
    for (const QChar part : parts) {
        const int last = text.isEmpty() ? 0 : text.back().unicode();
        const int next = part.unicode();
        const bool isOpen = IsIn(last, SyllableBase, SyllableCount) && (last - SyllableBase) % LastCount == 0;
        if (IsIn(last, FirstBase, FirstCount) && IsIn(next, VowelBase, VowelCount))
            text.back() =
                QChar(SyllableBase + ((last - FirstBase) * VowelCount + next - VowelBase) * LastCount);
        else if (isOpen && IsIn(next, LastBase + 1, LastCount - 1))
            text.back() = QChar(last + next - LastBase);
        else
            text += part;
    }
    return text;
}

QString ToProcess(const QString& text) {
    return DecomposeHangul(Replace(text, ToParts));
}

QString ToPresent(const QString& parts) {
    return Replace(ComposeHangul(parts), ToLetters);
}
} // namespace

// A consonant counts as the end of its syllable until a vowel follows.
QString Compose(const QString& text) {
    QString parts = ToProcess(text);
    for (qsizetype i = 0; i + 2 <= parts.size(); ++i) {
        const QStringView pair = QStringView(parts).mid(i, 2);
        const bool isAfterVowel = i > 0 && IsVowel(parts[i - 1]);
        const bool isBeforeVowel = i + 2 < parts.size() && IsVowel(parts[i + 2]);
        if (const QChar vowel = Join(Diphthongs, pair); !vowel.isNull()) {
            parts.replace(i, 2, vowel);
        } else if (const QChar end = Join(DoubleBatchim, pair);
                   !end.isNull() && isAfterVowel && !isBeforeVowel) {
            parts.replace(i, 2, end);
        } else if (IsVowel(parts[i + 1])) {
            if (const QStringView both = Split(DoubleBatchim, parts[i]); !both.isEmpty())
                parts.replace(i, 1, both.data(), both.size());
            else if (const QChar first = Forms{LastConsonants, FirstConsonants}.Of(parts[i]); !first.isNull())
                parts[i] = first;
        }
    }
    return ToPresent(parts);
}

QString RemoveStroke(const QString& text) {
    if (text.isEmpty())
        return text;
    QString parts = ToProcess(text.last(1));
    QStringView both = Split(Diphthongs, parts.back());
    if (both.isEmpty())
        both = Split(DoubleBatchim, parts.back());
    parts.chop(1);
    if (!both.isEmpty())
        parts += both.front();
    return text.chopped(1) + Compose(parts);
}

} // namespace Pryx::Logic::KoreanCompositionHelper
