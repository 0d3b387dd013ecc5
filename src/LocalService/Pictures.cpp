/*
 * Answers picture requests with images painted on demand. OrderFor turns a request into an Order,
 * a plain value that holds all the painting needs, and the route copies it into Answer.Make, which
 * paints, encodes and keeps the bytes under the name from KeyOf. The order's Purpose picks the
 * painter in Draw; OrderFor and FillFromPage rewrite it for avatars, marks and brand tiles, so it
 * has to be settled before Draw sees it.
 */
#include "Pictures.h"

#include "Capabilities.h"
#include "Catalogue.h"
#include "Painting/Faces.h"
#include "Painting/Lettering.h"
#include "Painting/Scene.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QDir>
#include <QImageWriter>

namespace LocalService {

using namespace Painting;

namespace {
// Used both for the addresses given out and for the routes, so the two cannot drift apart.
const QString picturePath = "/v1/variant/quillon/";

// All that decides how a picture looks. A worker paints it, without asking the service anything.
struct Order {
    QString Text; // the title, or what a badge says
    Motif Motif;
    Hand Hand = Hand::Bold;
    QString Purpose;
    QString Label; // drawn over it: "originals", "new"
    QSize Size;
    bool IsPng = false;
};

// A prefix is enough, so that "title_treatment_layer" counts too; PaintAlone tells it apart by its
// ending.
bool IsAlone(const QString& purpose) { // a title without its picture
    return purpose.startsWith("title_treatment") || purpose.startsWith("logo");
}

bool HasTitle(const QString& purpose) {
    return purpose.startsWith("tile");
}

void PaintAlone(QPainter& painter, const Order& order) {
    const QSizeF size = order.Size;
    const bool isLayer = order.Purpose.endsWith("_layer"); // lies over a wide picture of the same shape
    // A layer keeps to the lower left part of the picture beneath: at 1000 by 500 the box starts
    // at 50, 80 and measures 340 by 290. Other titles fill the image but for a narrow rim.
    const QRectF box = isLayer
        ? QRectF(size.width() * 0.05, size.height() * 0.16, size.width() * 0.34, size.height() * 0.58)
        : QRectF(QPointF(), size)
              .adjusted(
                  size.width() * 0.02, size.height() * 0.05, -size.width() * 0.02, -size.height() * 0.05
              );
    PaintTitle(
        painter, box, order.Text, order.Hand, Palette::Of(order.Motif.Tone), Qt::AlignLeft | Qt::AlignBottom
    );
}

void PaintTile(QPainter& painter, const Order& order) {
    const QSizeF size = order.Size;
    PaintScene(painter, size, order.Motif);
    // Clear down to 35% of the height, then darker to the foot, so that the title stands out
    // against a bright scene.
    QLinearGradient foot(0, size.height() * 0.35, 0, size.height());
    foot.setColorAt(0, Qt::transparent);
    foot.setColorAt(1, QColor(0, 0, 0, 170));
    painter.fillRect(QRectF({0, 0}, size), foot);
    // At 800 by 400 the tile is wide, as 800 is more than 500: the margin is 30, and the box is
    // 440 by 184 with its top at 186. Narrower tiles centre the title across their whole width
    // between the margins.
    const bool isWide = size.width() > size.height() * 1.25;
    const double margin = std::min(size.width(), size.height()) * 0.075;
    const double height = size.height() * (isWide ? 0.46 : 0.3);
    const double width = isWide ? size.width() * 0.55 : size.width() - 2 * margin;
    const QRectF box(margin, size.height() - margin - height, width, height);
    const Qt::Alignment side = isWide ? Qt::AlignLeft : Qt::AlignHCenter;
    PaintTitle(painter, box, order.Text, order.Hand, Palette::Of(order.Motif.Tone), side | Qt::AlignBottom);
}

void PaintBrand(QPainter& painter, const Order& order) {
    const QSizeF size = order.Size;
    const Palette& palette = Palette::Of(order.Motif.Tone);
    PaintScene(painter, size, order.Motif);
    const bool isLit = order.Purpose == "tile_white"; // while it has the focus
    // The veil lies between scene and title. With the focus it starts from another palette colour
    // and gives Faded smaller amounts.
    QLinearGradient veil(0, 0, size.width(), size.height());
    veil.setColorAt(0, Faded(isLit ? palette.Bottom : palette.Top, isLit ? 0.35 : 0.7));
    veil.setColorAt(1, Faded(palette.Near, isLit ? 0.2 : 0.55));
    painter.fillRect(QRectF({0, 0}, size), veil);
    const QRectF box(size.width() * 0.14, size.height() * 0.3, size.width() * 0.72, size.height() * 0.4);
    PaintTitle(painter, box, order.Text, order.Hand, palette, Qt::AlignCenter);
}

QFont SmallFont(double height) {
    QFont font("Inter Display");
    // Qt refuses a pixel size of 0, which a mark one pixel high would ask for: 0.56 is cut to 0.
    font.setPixelSize(std::max(1, int(height)));
    font.setWeight(QFont::DemiBold);
    return font;
}

// Over the upper left corner.
void PaintLabel(QPainter& painter, const Order& order) {
    // Whatever is neither "new…" nor "coming…" reads ORIGINAL, so the caller has to leave out
    // empty labels, as Draw does.
    const QString text = order.Label.startsWith("new") ? "NEW"
        : order.Label.startsWith("coming")             ? "COMING SOON"
                                                       : "ORIGINAL";
    // A tenth of the picture, within limits: 300 pixels give a pill of 30 with letters of 16,
    // while 450 pixels stop at 40.
    const double height = std::clamp(order.Size.height() * 0.1, 12.0, 40.0);
    const QFont font = SmallFont(height * 0.56);
    const double width = QFontMetricsF(font).horizontalAdvance(text) + height * 0.9;
    const QRectF pill(height * 0.5, height * 0.5, width, height);
    painter.setBrush(text == "ORIGINAL" ? QColor(9, 11, 17, 190) : QColor(0xffb46b));
    painter.setPen(Qt::NoPen);
    painter.drawRoundedRect(pill, height * 0.24, height * 0.24);
    painter.setFont(font);
    painter.setPen(text == "ORIGINAL" ? Qt::white : QColor(0x090b11));
    painter.drawText(pill, Qt::AlignCenter, text);
}

// A rating, an advisory or any other mark that is known by its name only.
QImage DrawMark(const Order& order) {
    // Of the ordered size only the height counts; the width follows from the measured text.
    const double height = order.Size.height();
    const QFont font = SmallFont(height * 0.56);
    const double width = QFontMetricsF(font).horizontalAdvance(order.Text) + height * 0.7;
    QImage image(int(std::ceil(width)), int(height), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    // A pen paints half its width to either side of the outline. Moving the outline in by half a
    // line keeps the frame inside the image: at height 100 the line is 6 and the frame starts at
    // 3.
    const double line = std::max(1.0, height * 0.06);
    painter.setPen(QPen(QColor(255, 255, 255, 200), line));
    painter.drawRoundedRect(
        QRectF(line / 2, line / 2, width - line, height - line), height * 0.16, height * 0.16
    );
    painter.setFont(font);
    painter.setPen(Qt::white);
    painter.drawText(QRectF(0, 0, width, height), Qt::AlignCenter, order.Text);
    return image;
}

// The tests run from the special to the general: "tile_white" also starts with "tile" and would
// otherwise get a plain tile. A mark leaves first, because it finds its own width and takes no
// label.
QImage Draw(const Order& order) {
    if (order.Purpose == "mark")
        return DrawMark(order);
    QImage image(order.Size, QImage::Format_ARGB32_Premultiplied);
    // A new QImage holds undefined pixels, and titles on their own leave most of them unpainted.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    if (order.Purpose == "avatar")
        PaintFace(painter, order.Size.width(), order.Motif.Seed);
    else if (IsAlone(order.Purpose))
        PaintAlone(painter, order);
    else if (order.Purpose == "brand" || order.Purpose == "tile_white")
        PaintBrand(painter, order);
    else if (HasTitle(order.Purpose))
        PaintTile(painter, order);
    else
        PaintScene(painter, order.Size, order.Motif);
    // Last, so that nothing painted covers it.
    if (!order.Label.isEmpty())
        PaintLabel(painter, order);
    return image;
}

QByteArray Encode(const QImage& image, bool isPng) {
    QBuffer buffer;
    buffer.open(QBuffer::WriteOnly);
    QImageWriter writer(&buffer, isPng ? "png" : "jpeg");
    writer.setQuality(isPng ? 80 : 88); // of PNG it decides the speed
    // JPEG has no alpha channel, so the picture goes into an opaque format first.
    writer.write(isPng ? image : image.convertToFormat(QImage::Format_RGB32));
    return buffer.data();
}

// "1.78" for what the address does not say.
QSize SizeFor(const Request& request, double aspect) {
    // Missing, negative or unreadable numbers become 0, which means "not given". A width of 400 at
    // 1.78 gives 400 by 225, a height of 400 gives 712 by 400, and neither gives 800 by 449. If
    // both are given, the aspect is ignored.
    constexpr int Most = 3840;
    constexpr int Usual = 800;
    const int width = std::clamp(request.Value("width").toInt(), 0, Most);
    const int height = std::clamp(request.Value("height").toInt(), 0, Most);
    // The lower limit matters for flat shapes: width 1 at aspect 8 would round to a height of 0,
    // which makes no image.
    if (width > 0)
        return {width, std::clamp(height > 0 ? height : int(std::lround(width / aspect)), 1, Most)};
    return height > 0 ? QSize(std::clamp(int(std::lround(height * aspect)), 1, Most), height)
                      : QSize(Usual, int(Usual / aspect));
}

void FillFromPage(Order& order, const QString& slug) {
    const Json& data = ReadData("pages.json");
    const auto take = [&](const Json& page) {
        order.Text = page[u"title"].ToText();
        order.Motif.Scene = page[u"scene"].ToText();
        order.Motif.Tone = page[u"tone"].ToText();
    };
    // The search does not stop at a match, so an entry under "pages" wins over one under "brands"
    // with the same slug.
    for (const auto* pages : {&data[u"brands"], &data[u"pages"]})
        for (const Json& page : pages->Members())
            if (page[u"slug"].ToText() == slug)
                take(page);
    // "genre-drama" looks up "drama". The name comes from the genres, but a scene already taken
    // from a page entry stays.
    if (slug.startsWith("genre-")) {
        const QString genre = slug.mid(6);
        order.Text = data[u"genres"][genre].ToText();
        // Once a scene is set, later titles no longer match.
        for (const auto& title : Catalogue::Get().Titles()) // as its first title looks
            if (order.Motif.Scene.isEmpty() && title->Genres[0] == genre) {
                order.Motif.Scene = title->Scene;
                order.Motif.Tone = title->Tone;
            }
        order.Hand = HandFor(genre);
    }
    // The fixed seed 3 takes the place of Qt's hash seed, which differs from one process to the
    // next. The result lies between 0 and 999.
    order.Motif.Seed = int(qHash(slug, 3) % 1000);
    // Pages show their name centred, as PaintBrand does it. "tile_white" keeps its purpose,
    // because PaintBrand reads it to choose the lit look.
    if (order.Purpose.startsWith("tile") && order.Purpose != "tile_white")
        order.Purpose = "brand";
}

Order OrderFor(const Request& request) {
    // Title, purpose and aspect, as PictureAddress joins them. The last two may be absent: the
    // purpose is then empty and Draw paints the bare scene.
    const QStringList name = request.Parts["name"].split('~');
    Order order{.Purpose = name.value(1), .Label = request.Value("label")};
    // An aspect that is no number reads as 0 and is raised to 0.2, so SizeFor does not divide by
    // zero.
    const double aspect = std::clamp(name.value(2, "1.78").toDouble(), 0.2, 8.0);
    order.Size = SizeFor(request, aspect);
    order.IsPng = request.Value("format") == "png";

    // The catalogue comes first; the prefixes below count only for names it does not find.
    const std::optional<Item> item = Catalogue::Get().Find(name[0]);
    if (item) {
        const Title& title = *item->Title;
        order.Text = title.Name;
        order.Hand = HandFor(title.Genres[0]);
        // Spreads the episodes of one title over different seeds: number 12, season 2, episode 3
        // gives 12 + 2000 + 111 = 2123. Extras move up by 5000 more.
        order.Motif = {title.Scene, title.Tone, title.Number + item->Season * 1000 + item->Episode * 37};
        if (item->IsExtra())
            order.Motif.Seed += 5000 + int(item->Extra.size());
    } else if (name[0].startsWith("page-")) {
        FillFromPage(order, name[0].mid(5));
    } else if (name[0].startsWith("avatar-")) {
        // Replaces whatever purpose was asked for. A number that is missing or unreadable becomes
        // face 1, and the picture is square unless both sides are given.
        order.Purpose = "avatar";
        order.Motif.Seed = std::clamp(name[0].mid(7).toInt(), 1, 48);
        order.Size = SizeFor(request, 1);
    } else {
        order.Purpose = "mark";
        // The part after the first hyphen is shown, so "rating-tv-ma" becomes "TV-MA"; a name
        // without one is shown whole.
        order.Text = name[0].section('-', 1).isEmpty() ? name[0] : name[0].section('-', 1);
        order.Text = order.Text.toUpper().left(24);
        // The width of a mark grows with its text and height, so the limits of 24 characters and
        // 400 pixels also bound the image.
        order.Size.setHeight(std::min(order.Size.height(), 400));
        // A mark has a clear ground, which JPEG would lose.
        order.IsPng = true;
    }
    return order;
}
// Names the file that keeps it: everything that decides how it looks.
QString KeyOf(const Request& request, const Order& order) {
    // Path and query carry purpose, aspect, size, label and format. Text, scene and tone come from
    // the data, so a change there leads to a new file although the address stays the same.
    const QStringList facts{
        request.Path,
        request.Query.toString(),
        order.Text,
        order.Motif.Scene,
        order.Motif.Tone,
        QString::number(order.Motif.Seed),
        QString::number(Edition),
    };
    // Hex digits alone make the file name, so slashes and other signs of the request do not reach
    // the path.
    return QCryptographicHash::hash(facts.join('\n').toUtf8(), QCryptographicHash::Sha1).toHex();
}
} // namespace

// OrderFor splits the name at the same sign and in the same order.
QString PictureAddress(const Server& server, const PictureName& name) {
    return server.Origin() + picturePath + name.Title + '~' + name.Purpose + '~' + name.Aspect;
}

void AddPictures(Server& server) {
    const QString folder = server.Options.Folder.isEmpty() ? QString() : server.Options.Folder + "/pictures";
    if (!folder.isEmpty())
        QDir().mkpath(folder);
    // All three ways paint alike; the way still enters the key through the path.
    for (const char* way : {"scale", "badging", "compose"})
        server.Routes.Add(Route{
            .Method = "GET",
            .Path = picturePath + "{name}/" + way,
            .Run =
                [=](const Request& request) {
                    // Worked out while the request is at hand, for the painting below runs without
                    // it.
                    const Order order = OrderFor(request);
                    const QString path = folder.isEmpty() ? QString() : folder + '/' + KeyOf(request, order);
                    Answer answer;
                    answer.Type = order.IsPng ? "image/png" : "image/jpeg";
                    answer.Headers.Add("Cache-Control", "public, max-age=86400");
                    // Takes copies, so it depends on neither the request nor the server. With an
                    // empty path, Keep paints anew each time.
                    answer.Make = [order, path] {
                        return Keep(path, [&] { return Encode(Draw(order), order.IsPng); });
                    };
                    return answer;
                }
        });
}

} // namespace LocalService
