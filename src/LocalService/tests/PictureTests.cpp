/*
 * Asks a local server for pictures over HTTP, decodes the replies with QImage and checks sizes,
 * transparency, differences and the speed of repeated requests. Picture() fetches by name below
 * one fixed address and decodes the body without a look at the status, so a body that is no
 * picture becomes a null image of width and height 0.
 */
#include "Client.h"

#include <QElapsedTimer>
#include <QImage>
#include <QTemporaryDir>

using namespace LocalService;

static QImage Picture(const Client& client, const QString& name) {
    return QImage::fromData(client.Send("GET", "/v1/variant/quillon/" + name).Body);
}

TEST(PictureTest, EveryPictureOfAnAssetIsPaintedInItsShape) {
    Client client;
    client.SignIn("Robin");
    const Json video = At(client.Content("getKavoVideo", "contentId=low-orbit").Content, "KavoVideo.video");
    for (const Json& purpose : video[u"image"].Members())
        for (const Json& shape : purpose.Members()) {
            const QString url = TextAt(shape, "program.default.url");
            const QImage picture =
                QImage::fromData(client.Send("GET", url + "/scale?width=120&format=png").Body);
            EXPECT_EQ(picture.width(), 120) << url.toStdString();
            // The name of a shape is its ratio of width to height. For 1.78 and a width of 120, a
            // height of 67 gives 1.791, which the tolerance of 0.05 lets pass.
            EXPECT_NEAR(picture.width() / double(picture.height()), shape.Name.toDouble(), 0.05)
                << url.toStdString();
        }
}

TEST(PictureTest, ATitleAloneIsTransparentAndALabelShows) {
    const Client client;
    const QImage title = Picture(client, "low-orbit~title_treatment~1.78/scale?width=200&format=png");
    // Column 199 is the last of 200, so this is a pixel near the upper right corner.
    EXPECT_EQ(title.pixelColor(199, 2).alpha(), 0);
    const QString tile = "low-orbit~tile~1.78/badging?width=200&format=png";
    EXPECT_NE(Picture(client, tile), Picture(client, tile + "&label=new"));
}

// Whatever the texts name is a picture of its own, in the size that was asked for.
TEST(PictureTest, PicturesThatTextsNameAreDrawn) {
    const Client client;
    const struct {
        const char* Name;
        const char* Size;
        QSize Expected; // 0: as it comes
    } cases[] = {
        {"rating-oflc-pg", "height=28", {0, 28}},
        {"rating-mpaaandtvpg-tv-14", "height=28", {0, 28}},
        {"badge-hd", "height=20", {0, 20}},
        {"early-access-landing", "width=159", {159, 0}},
        {"phone-and-computer", "width=207", {207, 207}},
        {"reaction-laugh", "height=64", {64, 64}},
        {"welcome", "width=480", {480, 270}},
        {"welcome-brands", "width=600", {600, 50}},
    };
    for (const auto& [name, size, expected] : cases) {
        const QImage picture = Picture(client, QString("%1/scale?%2&format=png").arg(name, size));
        // A 0 makes the picture's size be compared with itself, so {0, 28} checks the height
        // alone.
        EXPECT_EQ(picture.width(), expected.width() ? expected.width() : picture.width()) << name;
        EXPECT_EQ(picture.height(), expected.height() ? expected.height() : picture.height()) << name;
        EXPECT_GT(picture.width(), 10) << name;
    }
    const QString size = "/scale?height=28&format=png";
    EXPECT_EQ(Picture(client, "rating-oflc-pg" + size), Picture(client, "rating-pg" + size));
    EXPECT_NE(Picture(client, "rating-oflc-pg" + size), Picture(client, "rating-oflc-m" + size));
}

TEST(PictureTest, AKeptPictureAnswersAtOnce) {
    // Declared before the client, so that the folder is removed only after the client is gone.
    const QTemporaryDir folder;
    const Client client({.Folder = folder.path()});
    const QString name = "palace-of-salt~hero_tile~3.91/compose?width=1920&format=jpeg";
    QElapsedTimer timer;
    timer.start();
    const QImage first = Picture(client, name);
    const qint64 painted = timer.elapsed();
    qint64 kept = painted; // other programs may hold up some of them
    for (int i = 0; i < 10; ++i) {
        timer.restart();
        const Reply again = client.Send("GET", "/v1/variant/quillon/" + name);
        // Read before the reply is decoded, so that only the request is timed.
        kept = std::min(kept, timer.elapsed());
        ASSERT_EQ(QImage::fromData(again.Body), first);
    }
    // If painting took 100 ms, the quickest of the ten repeats must stay below 20 ms.
    EXPECT_LT(kept * 5, painted);
}
