#include "Origin.h"
#include "Platform/Streaming/VideoView.h"
#include "Platform/Testing/Testing.h"

#include <mpv/client.h>
#include <QQuickView>

using namespace Streaming;
using namespace Testing;

namespace {
QString TextProperty(const Ref<Player>& player, const char* name) {
    char* text = mpv_get_property_string(player->Mpv()->Get(), name);
    QString copy = QString::fromUtf8(text);
    mpv_free(text);
    return copy;
}

bool ShowsPicture(QQuickView& window) { // the test picture's corner is bright, the window's background black
    return window.grabWindow().pixelColor(20, 20).lightness() > 20;
}
} // namespace

TEST(VideoView, DrawsThePictureAndStopsItWhileHidden) {
    auto origin = New<Origin>();
    auto source = New<AdaptiveSource>(origin->Url("ts/master.m3u8"), System::MakeHttpClient());
    RunToEnd(source->OpenAsync());
    auto player = New<Player>(MpvOptions{{"ao", "null"}});

    QQuickView window;
    QQmlComponent component(window.engine());
    component.setData("import Streaming\nVideoView { width: 320; height: 180 }", {});
    auto* view = qobject_cast<VideoView*>(component.create());
    ASSERT_TRUE(view) << component.errorString().toStdString();
    view->SetPlayer(player.Get());
    window.setColor(Qt::black);
    window.setContent({}, nullptr, view);
    window.show();

    player->Open(source, 10s);
    player->Play();
    EXPECT_TRUE(WaitUntil([&] { return ShowsPicture(window); }));
    view->setVisible(false);
    EXPECT_TRUE(WaitUntil([&] { return TextProperty(player, "vid") == "no"; }));
    view->setVisible(true);
    EXPECT_TRUE(WaitUntil([&] { return TextProperty(player, "vid") == "1"; }));
    EXPECT_TRUE(WaitUntil([&] { return ShowsPicture(window); }));
}
