#include <QGuiApplication>
#include <QQmlComponent>
#include <QQuickView>

// The least that a program with a Qt Quick document can be: what our start is compared with.
int main(int argc, char** argv) {
    const QGuiApplication application(argc, argv);
    QQuickView window;
    QQmlComponent document(window.engine());
    document.setData("import QtQuick\nRectangle { color: \"black\" }", {});
    window.setResizeMode(QQuickView::SizeRootObjectToView);
    window.setContent({}, &document, document.create());
    window.resize(1920, 1080);
    window.show();
    return application.exec();
}
