#include "Appearance.h"

#include "ColorHelper.h"
#include "IconPicture.h"

#include <QDir>
#include <QFontDatabase>
#include <QQmlComponent>
#include <QQuickImageProvider>
#include <QResource>

namespace Pryx::UI {

namespace {
// Falls off softly from the edge of what it belongs to: see Shadow.qml.
QImage MakeShadow() {
    constexpr int Size = 192;
    constexpr double Reach = 64;
    constexpr double Corner = 24;
    constexpr double Darkness = 0.5;
    constexpr double Middle = Size / 2.0;
    constexpr double Straight = Middle - Reach - Corner;
    QImage image(Size, Size, QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const double dx = std::max(0.0, std::abs(x + 0.5 - Middle) - Straight);
            const double dy = std::max(0.0, std::abs(y + 0.5 - Middle) - Straight);
            const double distance = std::max(0.0, std::hypot(dx, dy) - Corner);
            const double light = std::min(1.0, distance / Reach);
            image.setPixel(x, y, qRgba(0, 0, 0, qRound(255 * Darkness * std::pow(1 - light, 2.4))));
        }
    return image;
}

class Icons final : public QQuickImageProvider {
public:
    Icons() : QQuickImageProvider(Image) {}

    QImage requestImage(const QString& id, QSize* size, const QSize& requestedSize) override {
        const QString name = id.section('/', 0, 0);
        const QColor colour("#" + id.section('/', 1, 1));
        if (name == "shadow") {
            const QImage shadow = MakeShadow();
            *size = shadow.size();
            return shadow;
        }
        *size = requestedSize.isEmpty() ? QSize(48, 48) : requestedSize;
        QImage image(*size, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        PaintIcon(painter, *size, name, colour.isValid() ? colour : Qt::white);
        return image;
    }
};
} // namespace

Appearance& Appearance::Instance() {
    static auto* instance = new Appearance; // never destroyed: views may end after everything else
    return *instance;
}

QColor Appearance::colorFromHex(const QString& text, const QColor& otherwise) const {
    return ColorFromHex(text, otherwise);
}

void PrepareAppearance(QQmlEngine& engine) {
    PrepareEngine(engine);
    LoadFonts();
}

void PrepareEngine(QQmlEngine& engine) {
    engine.addImportPath("qrc:/qt/qml");
    engine.addImageProvider("icons", new Icons);
    // The window gets focus while it is still empty, and Qt looks for an item to tell screen readers of. If
    // it did not know the type that holds their names by then, it would find none for ever after.
    QQmlComponent(&engine).setData("import QtQuick; QtObject {}", {});
}

void LoadFonts() {
    static bool areLoaded = false;
    if (std::exchange(areLoaded, true))
        return;
    // Qt reads these fonts where the program has them in memory. Given their names, it would make a copy for
    // each thread.
    for (const QString& font : QDir(":/fonts").entryList())
        QFontDatabase::addApplicationFontFromData(QResource(":/fonts/" + font).uncompressedData());
}

void UseFontBesides(const QString& family) {
    if (QFont::substitutes("Inter").value(0).compare(family, Qt::CaseInsensitive) == 0)
        return;
    for (const char* usual : {"Inter", "Inter Display"}) {
        QFont::removeSubstitutions(usual);
        if (!family.isEmpty())
            QFont::insertSubstitution(usual, family);
    }
    // Empties this thread's font cache only. After a change of the font database the render thread would free
    // faces that this thread still lists, and the next text to use one of them would crash (Qt 6.4).
    QFont::cleanup();
}

} // namespace Pryx::UI

#include "moc_Appearance.cpp"
