#include "Platform/System/Machine.h"
#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Media/tests/PlayerFixture.h"
#include "Pryx/UI/Playback/ScreenTapSkipMediaPlayerElementBehavior.h"
#include "Pryx/UI/Playback/Sprites/SpritePlayer.h"

#include <QBuffer>

using namespace Pryx::UI;

namespace {
QString Describe(const SpriteSheet& sheet) {
    QString text = sheet.ImageUri.toString() + QString(" %1").arg(sheet.ImageSize.width());
    for (const auto& [name, at] : sheet.Sprites)
        text += QString(" %1:%2,%3,%4,%5").arg(name).arg(at.x()).arg(at.y()).arg(at.width()).arg(at.height());
    return text;
}

class Sprites : public Testing::QmlTest {
protected:
    Sprites() {
        Imports = "import Pryx.UI.Playback\n";
        System::Machine::Current().Http = web_;
        QImage image(3, 1, QImage::Format_RGB32);
        for (int x = 0; const QColor colour : {Qt::red, Qt::green, Qt::blue})
            image.setPixelColor(x++, 0, colour);
        QBuffer file(&web_->Files["a/sheet.png"]);
        image.scaled(90, 30).save(&file, "PNG");
        web_->Files["a/sheet.xml"] = R"(<s imagePath="sheet.png">
            <sprite w="30" h="30"/><sprite x="30" w="30" h="30"/><sprite x="60" w="30" h="30"/></s>)";
    }
    ~Sprites() override { System::Machine::Current().Http = before_; }

    static QColor Shown() { return Window().grabWindow().pixelColor(50, 50); }

    Ref<System::IHttpClient> before_ = System::Machine::Current().Http;
    Ref<Testing::MemoryService> web_ = New<Testing::MemoryService>();
};
} // namespace

TEST(SpriteSheets, AreReadFromTheirDescriptions) {
    const std::pair<const char*, const char*> cases[]{
        {R"({"meta":{"image":"b.png","size":{"w":9}},"frames":[{"filename":"f","frame":{"x":1,"y":2,"w":3,"h":4}},{}]})",
         "ms-appx:///a/b.png 9 f:1,2,3,4 :0,0,0,0"},
        {R"({"meta":{"image":"http://c/b.png"},"frames":[]})", "http://c/b.png 0"},
        {R"({"meta":{"image":"b.png"},"frames":{"f":{}}})", "fails"},
        {R"({"meta":{"image":"b.png"},"frames":[1]})", "fails"},
        {R"({"meta":{"image":"b.png"},"frames":[{"frame":{"x":4294967296}}]})", "fails"},
        {R"({"frames":[]})", "fails"},
        {R"(<t imagePath="b.png" width="9"><sprite n="f" x="1" y="2" w="3" h="4"/><o><sprite/></o><sprite/></t>)",
         "ms-appx:///a/b.png 9 f:1,2,3,4 :0,0,0,0"},
        {R"(<t imagePath="b.png"><sprite x="1.5"/></t>)", "fails"},
        {R"(<t imagePath="b.png"><sprite>)", "fails"},
    };
    for (const auto& [description, expected] : cases) {
        const auto parse = *description == '{' ? ParseJsonSpriteSheet : ParseXmlSpriteSheet;
        try {
            EXPECT_EQ(Describe(parse(description, QUrl("a/sheet"))), expected);
        } catch (const SpriteSheetFailure&) {
            EXPECT_STREQ("fails", expected) << description;
        }
    }
}

TEST(SpriteSheets, AGridHasNoMoreThanFitsAndIsAskedFor) {
    const QUrl image("http://c/b.png");
    const auto sheet = GenerateSpriteSheet(image, {100, 50}, {30, 20}, 10);
    EXPECT_EQ(sheet->Sprites.size(), 6);
    EXPECT_TRUE(Describe(*sheet).endsWith(" Sprite_5:60,20,30,20"));
    EXPECT_EQ(GenerateSpriteSheet(image, {90, 90}, {30, 30}, 2)->Sprites.size(), 2);
    EXPECT_FALSE(GenerateSpriteSheet(image, {90, 90}, {0, 30}, 2));
    EXPECT_TRUE(SpriteSheetSource::TryCreateFromString("a/b.JSON").As<JsonSpriteSheetSource>());
    EXPECT_FALSE(SpriteSheetSource::TryCreateFromString("a/b.png"));
}

TEST_F(Sprites, ThePlayerShowsEachFrameAndKeepsItsSheetAfterAFailure) {
    Testing::AlertLog alerts;
    Show(R"(SpritePlayer {
        objectName: "p"; width: 100; height: 100; frameRate: 0.001; autoPlay: true
        source: XmlSpriteSheetSource { uri: "http://service/a/sheet.xml" }
    })");
    auto* player = qobject_cast<SpritePlayer*>(Find("p"));
    ASSERT_TRUE(user_.WaitUntil([&] { return player->CanPlay(); })) << alerts.Lines.join(' ').toStdString();
    EXPECT_EQ(Shown(), Qt::red);
    player->progress(0.5);
    EXPECT_EQ(Shown(), Qt::green);
    player->setProperty("frameRate", 100);
    player->play();
    EXPECT_TRUE(user_.WaitUntil([] { return Shown() == Qt::blue; }));
    player->stop();
    EXPECT_EQ(Shown(), Qt::red);

    player->Source()->setProperty("uri", "http://service/missing.xml");
    ASSERT_TRUE(user_.WaitUntil([&] { return !alerts.Lines.isEmpty(); }));
    EXPECT_TRUE(alerts.Lines[0].startsWith("Sprite sheet failed to load") && alerts.Lines[0].contains("404"));
    EXPECT_TRUE(player->CanPlay());
}

TEST(ScreenTaps, AddUpToOneSkip) {
    const std::pair<QString, QString> cases[]{
        // left, middle, right; capitals are double taps
        {"R", "seek 60"},
        {"Lll", "seek 20"},
        {"Rl", "seek 60"},
        {"Mmr", ""},
        {"rr", ""},
        {"RL", ""},
    };
    for (const auto& [taps, expected] : cases) {
        Testing::PlayerFixture film;
        film.Run("load film; opened; playing; at-position 50; wait 1");
        film.Platform->Calls.clear();
        ScreenTapSkipMediaPlayerElementBehavior screen;
        screen.setWidth(300);
        screen.SetIsEnabled(true);
        screen.MediaController = film.Controller;
        for (const QChar tap : taps) {
            screen.Tap(50 + 100 * double(QString("lmr").indexOf(tap.toLower())), tap.isUpper());
            Clock::Advance(400ms);
        }
        Clock::Advance(100ms);
        EXPECT_EQ(film.Platform->Calls.join(','), expected) << taps.toStdString();
    }
}
