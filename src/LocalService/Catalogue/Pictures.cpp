/*
 * Paints the catalogue's pictures on request and serves them as PNG or JPEG. The name in an
 * address gives title, purpose and shape; OrderFor combines it with the size from the query into
 * an order that holds all the painting needs. Draw then chooses a painter by purpose, Encode turns
 * the image into bytes, and Keep gets this work together with a file path made from KeyOf.
 * PictureAddress writes the names that OrderFor reads, so both must follow the same format.
 */
#include "Pictures.h"

#include "Catalogue.h"
#include "LocalService/Painting/Faces.h"
#include "LocalService/Painting/Lettering.h"
#include "LocalService/Painting/Marks.h"
#include "LocalService/Painting/Scene.h"
#include "Module.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QDir>
#include <QImageWriter>

namespace LocalService {

using namespace Painting;

namespace {
// Routes, written addresses and the test for a page's picture all build on this one prefix.
const QString picturePath = "/v1/variant/quillon/";

// All that decides how a picture looks. A worker paints it, without asking the service anything.
struct Order {
    QString Text; // the title, or what a badge says
    Motif Motif;
    // Items choose a hand by genre; pages and brands keep this one.
    Hand Hand = Hand::Bold;
    QString Purpose;
    QString Label; // drawn over it: "originals", "new"
    QSize Size;
    bool IsPng = false;
    // On a wall each part is a full tile with a size of its own. For names only text, hand and
    // tone of a part are used.
    std::vector<Order> Parts{}; // of a picture that shows several titles
};

bool IsAlone(const QString& purpose) { // a title without its picture
    return purpose.startsWith("title_treatment") || purpose.startsWith("logo");
}

// This is true of "tile_white" as well, so Draw has to test for that purpose before it asks here.
bool HasTitle(const QString& purpose) {
    return purpose.startsWith("tile");
}

// Shared by the title alone and the title on a wide tile, so that both sit alike. A picture of 400
// by 200 loses 8 at each side and 10 above and below.
QRectF BoxAlone(const QRectF& picture) {
    const double side = picture.width() * 0.02, edge = picture.height() * 0.05;
    return picture.adjusted(side, edge, -side, -edge);
}

void PaintAlone(QPainter& painter, const Order& order) {
    const QSizeF size = order.Size;
    const bool isLayer = order.Purpose.endsWith("_layer"); // lies over a wide picture of the same shape
    const QRectF box = isLayer
        ? QRectF(size.width() * 0.05, size.height() * 0.16, size.width() * 0.34, size.height() * 0.58)
        : BoxAlone({{0, 0}, size});
    PaintTitle(
        painter, box, order.Text, order.Hand, Palette::Of(order.Motif.Tone), Qt::AlignLeft | Qt::AlignBottom
    );
}

void PaintTile(QPainter& painter, const Order& order) {
    const QSizeF size = order.Size;
    PaintScene(painter, size, order.Motif);
    // Darkens the scene from about a third of the way down to the lower edge, where the title
    // goes.
    QLinearGradient foot(0, size.height() * 0.35, 0, size.height());
    foot.setColorAt(0, Qt::transparent);
    foot.setColorAt(1, QColor(0, 0, 0, 170));
    painter.fillRect(QRectF({0, 0}, size), foot);
    // A square or nearly square picture counts as narrow: its title is centred over almost the
    // whole width.
    const bool isWide = size.width() > size.height() * 1.1;
    const double margin = std::min(size.width(), size.height()) * 0.075;
    // A wide one has the title as it is alone: that can lie in the same place over a film.
    const double width = isWide ? size.width() * 0.5 : size.width() - 2 * margin;
    // On a tile 800 wide the title gets a box of 400 by 225, the 16:9 shape of a separate title
    // picture. BoxAlone then trims it in the same way as there.
    const double height = isWide ? width * 9 / 16 : size.height() * 0.3;
    const QRectF place(margin, size.height() - margin - height, width, height);
    const Qt::Alignment side = isWide ? Qt::AlignLeft : Qt::AlignHCenter;
    PaintTitle(
        painter,
        isWide ? BoxAlone(place) : place,
        order.Text,
        order.Hand,
        Palette::Of(order.Motif.Tone),
        side | Qt::AlignBottom
    );
}

void PaintBrand(QPainter& painter, const Order& order) {
    const QSizeF size = order.Size;
    const Palette& palette = Palette::Of(order.Motif.Tone);
    if (order.Purpose != "tile_white") { // that lies over a film
        PaintScene(painter, size, order.Motif);
        QLinearGradient veil(0, 0, size.width(), size.height());
        veil.setColorAt(0, Faded(palette.Top, 0.7));
        veil.setColorAt(1, Faded(palette.Near, 0.55));
        painter.fillRect(QRectF({0, 0}, size), veil);
    }
    const QRectF box(size.width() * 0.14, size.height() * 0.3, size.width() * 0.72, size.height() * 0.4);
    PaintTitle(painter, box, order.Text, order.Hand, palette, Qt::AlignCenter);
}

QFont SmallFont(double height) {
    QFont font("Inter Display");
    // Qt does not accept a pixel size of zero, which a very low picture could otherwise lead to.
    font.setPixelSize(std::max(1, int(height)));
    font.setWeight(QFont::DemiBold);
    return font;
}

// Over the upper left corner.
void PaintLabel(QPainter& painter, const Order& order) {
    // Only the beginning of the label counts, and any other label that is not empty reads as
    // "ORIGINAL".
    const QString text = order.Label.startsWith("new") ? "NEW"
        : order.Label.startsWith("coming")             ? "COMING SOON"
                                                       : "ORIGINAL";
    // The pill follows the height of the picture within limits: 200 gives 33, while 400 would give
    // 66 and is held at 48. Letters and padding are measured from this height.
    const double height = std::clamp(order.Size.height() * 0.165, 12.0, 48.0);
    const QFont font = SmallFont(height * 0.68);
    const double width = QFontMetricsF(font).horizontalAdvance(text) + height * 0.9;
    const QRectF pill(height * 0.5, height * 0.5, width, height);
    painter.setBrush(text == "ORIGINAL" ? QColor(9, 11, 17, 190) : QColor(0xffb46b));
    painter.setPen(Qt::NoPen);
    painter.drawRoundedRect(pill, height * 0.24, height * 0.24);
    painter.setFont(font);
    painter.setPen(text == "ORIGINAL" ? Qt::white : QColor(0x090b11));
    painter.drawText(pill, Qt::AlignCenter, text);
}

// Many titles at once, slanting, with room for words on the left.
void PaintWall(QPainter& painter, const Order& order) {
    constexpr int Columns = 5;
    const QSizeF size = order.Size;
    const double gap = size.width() * 0.009;
    // A quarter of the width in 16:9, matching the size that FillFromGreeting orders for the
    // parts, so the brush below needs no scaling.
    const QSizeF tile(size.width() / 4, size.width() / 4 * 9 / 16);
    painter.save();
    painter.setPen(Qt::NoPen);
    // With the origin in the middle, the wall turns about the centre of the picture and the places
    // below are counted from there. The restore afterwards puts the gradients back upright over
    // the whole picture.
    painter.translate(size.width() * 0.5, size.height() * 0.5);
    painter.rotate(-9);
    // Only full rows are painted: 40 parts make 8 rows of 5, and 43 would make 8 as well.
    const int rows = int(order.Parts.size()) / Columns;
    for (int i = 0; i < rows * Columns; ++i) {
        const int row = i / Columns;
        const int column = i % Columns;
        const double shift = column % 2 ? 0.5 : 0; // like bricks, standing
        const QPointF place(
            (column - Columns / 2.0) * (tile.width() + gap),
            (row - rows / 2.0 + shift) * (tile.height() + gap)
        );
        QImage picture(order.Parts[i].Size, QImage::Format_RGB32);
        QPainter own(&picture);
        own.setRenderHint(QPainter::Antialiasing);
        PaintTile(own, order.Parts[i]);
        own.end();
        // Painting the tile as a brush gives it rounded corners. The brush origin must move along
        // with the place, or the rectangle would show a shifted piece of the repeated picture.
        painter.setBrush(picture);
        painter.setBrushOrigin(place);
        painter.drawRoundedRect(QRectF(place, tile), gap, gap);
    }
    painter.restore();
    const QColor night(9, 11, 17);
    QLinearGradient side(0, 0, size.width(), 0);
    // Darkest at the left, where the words go, and thinner towards the right, so the titles stay
    // visible there.
    side.setColorAt(0, Faded(night, 0.94));
    side.setColorAt(0.45, Faded(night, 0.72));
    side.setColorAt(1, Faded(night, 0.3));
    painter.fillRect(QRectF({0, 0}, size), side);
    QLinearGradient foot(0, size.height() * 0.5, 0, size.height());
    foot.setColorAt(0, Faded(night, 0));
    foot.setColorAt(1, night);
    painter.fillRect(QRectF({0, 0}, size), foot);
}

// The names of several, side by side.
void PaintNames(QPainter& painter, const Order& order) {
    const double width = double(order.Size.width()) / double(order.Parts.size());
    for (std::size_t i = 0; i < order.Parts.size(); ++i) {
        // Each name has an equal share of the width and keeps a tenth of its cell free on every
        // side.
        const QRectF cell(double(i) * width, 0, width, order.Size.height());
        const Order& part = order.Parts[i];
        const double margin = width * 0.1;
        PaintTitle(
            painter,
            cell.adjusted(margin, cell.height() * 0.1, -margin, -cell.height() * 0.1),
            part.Text,
            part.Hand,
            Palette::Of(part.Motif.Tone),
            Qt::AlignCenter
        );
    }
}

// The order of the tests matters, since some purposes fit more than one. Marks leave first because
// DrawMark makes its own image from a size that may have a zero in it, and so they never get a
// label. A purpose that no test knows gives the bare scene.
QImage Draw(const Order& order) {
    if (order.Purpose == "mark")
        return DrawMark(order.Text, order.Size);
    QImage image(order.Size, QImage::Format_ARGB32_Premultiplied);
    // A new QImage holds undefined pixels, and titles alone paint no background over them.
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    if (order.Purpose == "avatar")
        PaintFace(painter, order.Size.width(), order.Motif.Seed);
    else if (order.Purpose == "wall")
        PaintWall(painter, order);
    else if (order.Purpose == "names")
        PaintNames(painter, order);
    else if (IsAlone(order.Purpose))
        PaintAlone(painter, order);
    else if (order.Purpose == "brand" || order.Purpose == "tile_white")
        PaintBrand(painter, order);
    else if (HasTitle(order.Purpose))
        PaintTile(painter, order);
    else
        PaintScene(painter, order.Size, order.Motif);
    if (!order.Label.isEmpty())
        PaintLabel(painter, order);
    return image;
}

QByteArray Encode(const QImage& image, bool isPng) {
    QBuffer buffer;
    buffer.open(QBuffer::WriteOnly);
    QImageWriter writer(&buffer, isPng ? "png" : "jpeg");
    writer.setQuality(isPng ? 80 : 88); // of PNG it decides the speed
    // JPEG has no transparency, so the alpha channel is dropped before writing.
    writer.write(isPng ? image : image.convertToFormat(QImage::Format_RGB32));
    return buffer.data();
}

constexpr int Most = 3840;

// As asked for; 0 where the address does not say.
QSize WantedSize(const Request& request) {
    // Text that is not a number reads as 0 and so counts as not given; negative values become 0
    // and large ones 3840.
    const auto measure = [&](const char* name) { return std::clamp(request.Value(name).toInt(), 0, Most); };
    return {measure("width"), measure("height")};
}

// Two given measures are taken as they are, even against the aspect. With 1.78, a width of 400
// alone gives 400 by 225, a height of 100 alone gives 178 by 100, and neither gives 800 by 449.
// Computed sides stay between 1 and 3840.
QSize SizeFor(const Request& request, double aspect) {
    constexpr int Usual = 800;
    const int width = WantedSize(request).width();
    const int height = WantedSize(request).height();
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
    // The search does not stop at a match, so an entry under "pages" overrides a brand with the
    // same slug. That is the opposite of FindPage, which takes the first.
    for (const auto* pages : {&data[u"brands"], &data[u"pages"]})
        for (const Json& page : pages->Members())
            if (page[u"slug"].ToText() == slug)
                take(page);
    if (slug.startsWith("genre-")) {
        const QString genre = slug.mid(6);
        order.Text = data[u"genres"][genre].ToText();
        for (const auto& title : Catalogue::Get().Titles()) // as its first title looks
            if (order.Motif.Scene.isEmpty() && title->Genres[0] == genre) {
                order.Motif.Scene = title->Scene;
                order.Motif.Tone = title->Tone;
            }
    } // all in one hand: they stand side by side
    // The seed comes from the slug alone, so a page keeps its scene from one start to the next,
    // and different pages mostly get different ones.
    order.Motif.Seed = qChecksum(slug.toUtf8()) % 1000;
    // Tiles of pages show the name in the middle, as PaintBrand does it. The white one keeps its
    // purpose, because PaintBrand tells by it to leave out the background.
    if (order.Purpose.startsWith("tile") && order.Purpose != "tile_white")
        order.Purpose = "brand";
}

void FillFromItem(Order& order, const Item& item) {
    const Title& title = *item.Title;
    order.Text = title.Name;
    order.Hand = HandFor(title.Genres[0]);
    // Season and episode shift the seed so that episodes of a series differ while sharing scene
    // and tone. Title number 12 with season 1 and episode 2 gives 12 + 1000 + 74 = 1086.
    order.Motif = {title.Scene, title.Tone, title.Number + item.Season * 1000 + item.Episode * 37};
    // Extras move away from the title's own picture: one called "clip3" adds 5000 + 5 for its
    // length + 41 * 3, which is 5128. Without a number after the fourth letter the last part is 0.
    if (item.IsExtra())
        order.Motif.Seed += 5000 + int(item.Extra.size()) + 41 * item.Extra.mid(4).toInt(); // of clips
}

// What greets people: the catalogue itself, from a place that each greeting has for itself.
void FillFromGreeting(Order& order, const QString& name) {
    if (name == "welcome-brands") {
        order.Purpose = "names";
        for (const Json& brand : ReadData("pages.json")[u"brands"].Members()) {
            Order& part = order.Parts.emplace_back();
            part.Text = brand[u"title"].ToText();
            part.Motif.Tone = brand[u"tone"].ToText();
        }
        return;
    }
    constexpr int Tiles = 40;
    order.Purpose = "wall";
    const auto& titles = Catalogue::Get().Titles();
    // The checksum of the name picks the starting title, the same at each start. The catalogue
    // must not be empty, as its size is the divisor here and below.
    const int first = qChecksum(name.toUtf8()) % int(titles.size());
    // At least one pixel each way, because QPainter cannot paint on an empty image.
    const QSize tile = QSize(order.Size.width() / 4, order.Size.width() * 9 / 64).expandedTo({1, 1});
    for (int i = 0; i < Tiles; ++i) {
        Order& part = order.Parts.emplace_back(Order{.Purpose = "tile", .Size = tile});
        // Steps of 7 keep titles that follow each other in the catalogue apart on the wall, and
        // the remainder wraps round: with 50 titles, 45 is followed by 2.
        FillFromItem(part, Item{titles[(first + i * 7) % int(titles.size())]});
    }
}

Order OrderFor(const Request& request) {
    QStringList name = request.Parts["name"].split('~'); // title, purpose, shape
    // Undoes the replacement made by PictureAddress, but only for title and shape, the even parts.
    // "show_s1_e2~title_treatment~1_78" becomes "show.s1.e2" and 1.78, while the purpose needs its
    // underscore.
    for (qsizetype part = 0; part < name.size(); part += 2)
        name[part].replace('_', '.');
    Order order{.Purpose = name.value(1), .Label = request.Value("label")};
    // The limits also catch a shape that is no number: it reads as 0 and becomes 0.2, so SizeFor
    // never divides by zero.
    const double aspect = std::clamp(name.value(2, "1.78").toDouble(), 0.2, 8.0);
    order.Size = SizeFor(request, aspect);
    order.IsPng = request.Value("format") == "png";

    // The catalogue is asked first, then the prefixes are tried, and any name left over is taken
    // for a mark.
    if (const std::optional<Item> item = Catalogue::Get().Find(name[0])) {
        FillFromItem(order, *item);
    } else if (name[0].startsWith("welcome")) {
        // The size from above is replaced, since greetings have a shape of their own whatever the
        // address says.
        order.Size = SizeFor(request, name[0] == "welcome-brands" ? 12 : 1.78);
        FillFromGreeting(order, name[0]);
    } else if (name[0].startsWith("page-")) {
        FillFromPage(order, name[0].mid(5));
        // An optional fourth part of the name gives the language. A title without a German entry
        // stays as it is.
        const Json* german = name.value(3) == "de" ? ReadData("german.json").Find(order.Text) : nullptr;
        if (german)
            order.Text = german->ToText();
    } else if (name[0].startsWith("avatar-")) {
        order.Purpose = "avatar";
        // A missing or unreadable number gives the first face, and one that is too high the last.
        order.Motif.Seed = std::clamp(name[0].mid(7).toInt(), 1, 48);
        order.Size = SizeFor(request, 1);
    } else {
        order.Purpose = "mark";
        order.Text = name[0];
        // A mark may have one side left at 0 for DrawMark to deal with; the height of 100 steps in
        // only when both are missing.
        order.Size = WantedSize(request);
        if (order.Size.isNull())
            order.Size.setHeight(100);
        order.IsPng = true;
    }
    return order;
}

// Names the file that keeps it: everything that decides how it looks.
QString KeyOf(const Request& request, const Order& order) {
    // Text, scene, tone and seed are listed besides the address because the data behind the same
    // address can change. Raising one of the edition numbers gives every picture a new name, so
    // files from before are no longer picked up.
    const QStringList facts{
        request.Path,
        request.Query.toString(),
        order.Text,
        order.Motif.Scene,
        order.Motif.Tone,
        QString::number(order.Motif.Seed),
        QString::number(Edition),
        QString::number(LetteringEdition),
    };
    return QCryptographicHash::hash(facts.join('\n').toUtf8(), QCryptographicHash::Sha1).toHex();
}
} // namespace

// Without a dot: that would make it a ready-made file, which clients fetch as it is.
QString PictureAddress(const Server& server, const PictureName& name) {
    return server.Origin() + picturePath +
        QString(name.Title + '~' + name.Purpose + '~' + name.Aspect).replace('.', '_');
}

bool IsPictureOfPage(const QString& address) {
    return address.contains(picturePath + "page-");
}

void AddPictures(Server& server) {
    // Without a folder in the options the path stays empty all the way to Keep, and no directory
    // is made.
    const QString folder = server.Options.Folder.isEmpty() ? QString() : server.Options.Folder + "/pictures";
    if (!folder.isEmpty())
        QDir().mkpath(folder);
    // All three ways share one handler. The way is part of the path and so of the key, which means
    // that the same picture asked for in two ways gets two file names.
    for (const char* way : {"scale", "badging", "compose"})
        server.Routes.Add(
            {.Method = "GET", .Path = picturePath + "{name}/" + way},
            [=](const Request& request) {
                const Order order = OrderFor(request);
                const QString path = folder.isEmpty() ? QString() : folder + '/' + KeyOf(request, order);
                Answer answer;
                answer.Type = order.IsPng ? "image/png" : "image/jpeg";
                answer.Headers.Add("Cache-Control", "public, max-age=86400");
                // The order and path are copied into the function, so it can run after this
                // handler has returned and needs neither the request nor the catalogue.
                answer.Make = [order, path] {
                    return Keep(path, [&] { return Encode(Draw(order), order.IsPng); });
                };
                return answer;
            }
        );
}

} // namespace LocalService
