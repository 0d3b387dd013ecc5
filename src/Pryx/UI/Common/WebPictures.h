#pragma once
// WebPictures: pictures from the web, cut to the wanted size with round corners. Use the item WebPicture.
//     image://web/12/https%3A%2F%2F…      with a radius of 12 physical pixels

#include <QQuickAsyncImageProvider>

namespace Pryx::UI {

class WebPictures final : public QQuickAsyncImageProvider {
public:
    QQuickImageResponse* requestImageResponse(const QString& id, const QSize& requestedSize) override;
};

// Covers the whole size, whatever the picture's shape. Null when the data is no picture.
QImage CutPicture(const QByteArray& data, QSize size, double radius);

} // namespace Pryx::UI
