#include <QGuiApplication>
#include <QQmlComponent>
#include <QQuickView>

// The least that a program with a Qt Quick window can be: what our start is compared with.
int main(int argc, char** argv) {
    const QGuiApplication application(argc, argv);
    QQuickView window;
    QQmlComponent component(window.engine());
    component.setData("import QtQuick\nRectangle { color: \"black\" }", {});
    window.setResizeMode(QQuickView::SizeRootObjectToView);
    window.setContent({}, &component, component.create());
    window.resize(1920, 1080);
    window.show();
    return application.exec();
}
