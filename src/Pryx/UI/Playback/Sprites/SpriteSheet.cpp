/*
 * Reads sprite sheets from JSON or XML, or computes them from a grid, and fetches the bytes behind
 * their addresses. Both parsers hand FrameOf a way to look up a number by name, so limits and
 * defaults are the same for either format. Unusable input is reported as SpriteSheetFailure.
 */
#include "SpriteSheet.h"

#include "Platform/System/Machine.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QXmlStreamReader>

namespace Pryx::UI {

namespace {
int ToInteger(const QString& text) {
    bool isInteger = false;
    const int number = text.toInt(&isInteger);
    if (!isInteger)
        throw SpriteSheetFailure("This is no integer: " + text);
    return number;
}

// A missing number counts as 0, and digits in a string are accepted. Fractions are rounded, so
// 12.6 becomes 13; 3e9 doesn't fit an int and throws.
int IntegerOf(const QJsonValue& value) {
    if (value.isUndefined() || value.isNull())
        return 0;
    return ToInteger(value.isDouble() ? QString::number(value.toDouble(), 'f', 0) : value.toString());
}

int IntegerOf(const QXmlStreamAttributes& attributes, const char* name) {
    return attributes.hasAttribute(name) ? ToInteger(attributes.value(name).toString()) : 0;
}

QRect FrameOf(const auto& number) {
    // Two limits add up to 33554432, far within an int, so adding a position and a size can't
    // overflow.
    constexpr int Largest = 1 << 24; // sums of them stay in range
    const auto limited = [&](const char* name) { return std::clamp(number(name), -Largest, Largest); };
    return {limited("x"), limited("y"), limited("w"), limited("h")};
}

QUrl ImageUriOf(const QString& path, const QUrl& sheet) {
    if (path.isEmpty())
        throw SpriteSheetFailure("The sprite sheet names no image.");
    return SpriteSheetHelper::GetAbsoluteUri(sheet).resolved(QUrl(path));
}
} // namespace

SpriteSheet ParseJsonSpriteSheet(const QByteArray& description, const QUrl& uri) {
    // Malformed JSON yields an empty object and so fails below, just like a description without
    // frames.
    const QJsonValue root = QJsonDocument::fromJson(description).object();
    if (!root["frames"].isArray())
        throw SpriteSheetFailure("The sprite sheet has no list of frames.");
    const QJsonValue size = root["meta"]["size"];
    SpriteSheet sheet{
        ImageUriOf(root["meta"]["image"].toString(), uri), {IntegerOf(size["w"]), IntegerOf(size["h"])}, {}
    };
    for (const QJsonValue frame : root["frames"].toArray()) {
        if (!frame.isObject())
            throw SpriteSheetFailure("A frame is no object.");
        const auto number = [&](const char* name) { return IntegerOf(frame["frame"][name]); };
        sheet.Sprites += Sprite{frame["filename"].toString(), FrameOf(number)};
    }
    return sheet;
}

SpriteSheet ParseXmlSpriteSheet(const QByteArray& description, const QUrl& uri) {
    QXmlStreamReader xml(description);
    xml.readNextStartElement();
    const QXmlStreamAttributes root = xml.attributes();
    SpriteSheet sheet{
        ImageUriOf(root.value("imagePath").toString(), uri),
        {IntegerOf(root, "width"), IntegerOf(root, "height")},
        {}
    };
    // Visits only the direct children of the root; skipCurrentElement also runs after continue and
    // passes over whatever is nested in them.
    for (; xml.readNextStartElement(); xml.skipCurrentElement()) {
        if (xml.name() != u"sprite" || !xml.namespaceUri().isEmpty())
            continue;
        const QXmlStreamAttributes sprite = xml.attributes();
        const auto number = [&](const char* name) { return IntegerOf(sprite, name); };
        sheet.Sprites += Sprite{sprite.value("n").toString(), FrameOf(number)};
    }
    // A syntax error ends the loop just as the last element does, so only this check tells a
    // broken file from a finished one.
    if (xml.hasError())
        throw SpriteSheetFailure(xml.errorString());
    return sheet;
}

std::optional<SpriteSheet> GenerateSpriteSheet(const QUrl& imageUri, QSize image, QSize sprite, int count) {
    if (imageUri.isEmpty() || image.isEmpty() || sprite.isEmpty() || count < 1)
        return {};
    // A 100x50 picture with 20x20 sprites has 5 columns and 2 rows; sprite 7 lies at (40, 20), and
    // the 10 pixels left at the bottom are unused.
    const int columns = image.width() / sprite.width();
    const qint64 cells = qint64(image.height() / sprite.height()) * columns;
    SpriteSheet sheet{SpriteSheetHelper::GetAbsoluteUri(imageUri), image, {}};
    // Stops at the cells that exist, however large count is. A sprite wider than the picture gives
    // no columns and no cells, so the body never divides by zero.
    for (int i = 0; i < count && i < cells; ++i) {
        const QPoint corner(i % columns * sprite.width(), i / columns * sprite.height());
        sheet.Sprites += Sprite{QString("Sprite_%1").arg(i), {corner, sprite}};
    }
    return sheet;
}

QUrl SpriteSheetHelper::GetAbsoluteUri(const QUrl& uri) {
    return uri.isRelative() ? QUrl("ms-appx:///").resolved(uri) : uri;
}

Task<QByteArray> SpriteSheetHelper::GetUriContentAsync(QUrl uri, CancellationToken cancellation) {
    const System::Machine& machine = System::Machine::Current();
    uri = GetAbsoluteUri(uri);
    if (uri.scheme() == u"ms-appx")
        co_return System::ReadResource("ms-appx://" + uri.path());
    if (uri.scheme() == u"ms-appdata") {
        const auto folder = uri.path().section(u'/', 1, 1) == u"temp" ? machine.Cache : machine.Local;
        co_return co_await folder->ReadAsync(uri.path().section(u'/', 2), cancellation);
    }
    const auto response = co_await machine.Http->Send({.Url = uri}, cancellation);
    // Integer division accepts 200 to 299.
    if (response->Status / 100 != 2)
        throw SpriteSheetFailure(
            QString("'%1' failed to load: %2").arg(uri.toString(), QString::number(response->Status))
        );
    co_return co_await response->Body(cancellation);
}

} // namespace Pryx::UI
