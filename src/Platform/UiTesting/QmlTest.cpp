#include "QmlTest.h"

#include "Platform/Ui/ScrollViewer.h"

#include <QDir>
#include <QQmlAbstractUrlInterceptor>
#include <QQmlComponent>
#include <QQmlEngine>

namespace Testing {

namespace {
// The QML files of test modules are beside the tests.
class TestFiles : public QQmlAbstractUrlInterceptor {
public:
    QUrl intercept(const QUrl& url, DataType type) override {
        const QString module = url.path().section(u'/', -2, -2);
        const bool isOurs = type == QmlFile && Folders.contains(module);
        return isOurs ? QUrl::fromLocalFile(Folders[module].filePath(url.fileName())) : url;
    }

    QHash<QString, QDir> Folders;
};

// What C++ puts on the screen is no QObject child of the QML file.
QQuickItem* FindIn(QQuickItem* root, const QString& objectName) {
    if (root->objectName() == objectName)
        return root;
    for (QQuickItem* child : root->childItems())
        if (QQuickItem* found = FindIn(child, objectName))
            return found;
    return nullptr;
}

// The window must end before the application: what its QML engine still holds would count as leaked.
class OneWindow : public testing::Environment {
public:
    // Drawn by the processor, a window forgets the textures that it still has when it ends.
    void TearDown() override {
        if (!view_)
            return;
        view_->releaseResources();
        view_->grabWindow();
        EndItems(); // an animation of one that outlives the engine would crash
        view_.reset();
        EndItems();
    }

    QQuickView& View() {
        if (!view_)
            Open();
        return *view_;
    }

    TestFiles Files;

private:
    static void EndItems() { QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); }

    void Open() {
        view_ = std::make_unique<QQuickView>();
        view_->engine()->addImportPath("qrc:/qt/qml");
        view_->engine()->addUrlInterceptor(&Files);
        view_->resize(1000, 600);
        view_->show();
        Ui::FocusManager::Instance().Attach(view_.get());
        Ui::ScrollViewer::GlideMilliseconds = 0;
    }

    std::unique_ptr<QQuickView> view_;
};
auto* const window = static_cast<OneWindow*>(testing::AddGlobalTestEnvironment(new OneWindow));
} // namespace

QQuickView& QmlTest::Window() {
    return window->View();
}

void QmlTest::AddQmlFiles(const QString& module, const char* file) {
    window->Files.Folders[module] = QDir(SourceFolderOf(file));
}

QQuickItem* QmlTest::Show(const QByteArray& qml) {
    QQmlComponent component(Window().engine());
    component.setData("import QtQuick\nimport Ui\nimport UiTesting\n" + Imports + qml, {});
    shown_ = qobject_cast<QQuickItem*>(component.beginCreate(Window().engine()->rootContext()));
    if (!shown_)
        qFatal("%s", qPrintable(component.errorString()));
    shown_->setParentItem(Window().contentItem());
    shown_->setSize(Window().size());
    component.completeCreate();
    Ui::UpdateLayout(shown_);
    return shown_;
}

QQuickItem* QmlTest::Find(const QString& objectName) const {
    return FindIn(shown_, objectName);
}

void QmlTest::TearDown() {
    delete std::exchange(shown_, nullptr);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

List<Ref<Thing>> Things(const QString& ids) {
    List<Ref<Thing>> things;
    for (const QString& id : ids.split(' '))
        things.Add(New<Thing>(id));
    return things;
}

} // namespace Testing

#include "moc_QmlTest.cpp"
