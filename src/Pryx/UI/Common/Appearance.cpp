#include "Appearance.h"

#include "IconPicture.h"

#include <QDir>
#include <QFontDatabase>
#include <QQuickImageProvider>

namespace Pryx::UI {

namespace {
void PaintShadow(QPainter& painter, QSizeF size) {
    constexpr int Steps = 30;
    constexpr double Radius = 42;
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(0, 0, 0, 8));
    for (int i = 0; i < Steps; ++i) {
        const QRectF layer = QRectF({0, 0}, size).adjusted(i, i, -i, -i);
        painter.drawRoundedRect(layer, Radius - i, Radius - i);
    }
}

class Icons final : public QQuickImageProvider {
public:
    Icons() : QQuickImageProvider(Image) {}

    QImage requestImage(const QString& id, QSize* size, const QSize& requestedSize) override {
        const QString name = id.section('/', 0, 0);
        const QColor colour("#" + id.section('/', 1, 1));
        *size = !requestedSize.isEmpty() ? requestedSize : name == "shadow" ? QSize(96, 96) : QSize(48, 48);
        QImage image(*size, QImage::Format_ARGB32_Premultiplied);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        if (name == "shadow")
            PaintShadow(painter, *size);
        else
            PaintIcon(painter, *size, name, colour.isValid() ? colour : Qt::white);
        return image;
    }
};
} // namespace

void PrepareAppearance(QQmlEngine& engine) {
    for (const QString& font : QDir(":/fonts").entryList())
        QFontDatabase::addApplicationFont(":/fonts/" + font);
    engine.addImportPath("qrc:/qt/qml");
    engine.addImageProvider("icons", new Icons);
}

} // namespace Pryx::UI
