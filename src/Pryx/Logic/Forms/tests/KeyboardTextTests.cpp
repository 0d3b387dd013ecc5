#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Forms/KeyboardLayout.h"

namespace Pryx::Logic {

struct Typed {
    KeyboardScript Script;
    const char* Keys; // "<" is backspace
    const char* Text;
};

class KeyboardText : public testing::TestWithParam<Typed> {};

TEST_P(KeyboardText, FollowsTheKeys) {
    const auto provider = MakeTextProvider(GetParam().Script);
    QString text;
    for (const QChar key : QString(GetParam().Keys))
        text = provider->GetText(text, key == u'<' ? BackspaceCharacter : key);
    EXPECT_EQ(text, GetParam().Text);
}

using enum KeyboardScript;

INSTANTIATE_TEST_SUITE_P(
    Korean,
    KeyboardText,
    testing::Values(
        Typed{Korean, "ㄱ", "ㄱ"},
        Typed{Korean, "ㄱㅏㄱ", "각"},
        Typed{Korean, "ㄱㅏㄱㅅ", "갃"},
        Typed{Korean, "ㄱㅏㄱㅅㅏ", "각사"}, // the next syllable takes its half back
        Typed{Korean, "ㄱㅗㅏ", "과"},
        Typed{Korean, "ㅇㅜㅓ", "워"},
        Typed{Korean, "ㄷㅏㄹㄱ", "닭"},
        Typed{Korean, "ㄷㅏㄹㄱㅏ", "달가"},
        Typed{Korean, "ㄸ", "ㄸ"},
        Typed{Korean, "ㄸㅏ", "따"},
        Typed{Korean, "ㄱㅏㄱㄱㅏ a1ㅏ", "각가 a1ㅏ"},
        Typed{Korean, "ㅎㅏㄴㄱㅡㄹㄷㅏㄹㄱ", "한글닭"},
        Typed{Korean, "ㄱㅗㅏ<", "고"},
        Typed{Korean, "ㅎㅏㄴㄱㅡㄹㄷㅏㄹㄱ<<<", "한글ㄷ"},
        Typed{Korean, "ㅎㅏㄴㄱㅡㄹㄷㅏㄹㄱ<<<<", "한글"},
        Typed{Korean, "ㅎㅏㄴㄱㅡㄹㄷㅏㄹㄱ<<<<<", "한"}, // from here on whole ones
        Typed{Korean, "ㅎㅏㄴㄱㅡㄹa<ㅏ<<", "한그"},      // until the next key
        Typed{Korean, "<", ""}
    )
);

INSTANTIATE_TEST_SUITE_P(
    Others,
    KeyboardText,
    testing::Values(
        Typed{Japanese, "は゜", "ぱ"},
        Typed{Japanese, "は゜゛", "ば"},
        Typed{Japanese, "は゛゛", "は"},
        Typed{Japanese, "きや小", "きゃ"},
        Typed{Japanese, "小", ""},
        Typed{Japanese, "ん゛", "ん"},
        Typed{Japanese, "かー<", "か"},
        Typed{Latin, "ab c<<", "ab"},
        Typed{Latin, "<", ""},
        Typed{Latin, "a😀<", "a"}
    )
);

} // namespace Pryx::Logic
