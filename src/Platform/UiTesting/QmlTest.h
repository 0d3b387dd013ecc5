#pragma once
// QmlTest: a window in which a test shows QML of its own. One window serves the whole test program.
//     class Pages : public Testing::QmlTest { … };
//     TEST_F(Pages, …) { Show("Row { Box { objectName: 'a' } }"); user_.Press({Qt::Key_Right}); … }

#include "Driver.h"
#include "Platform/Testing/Testing.h"
#include "Platform/Ui/ViewModel.h"

#include <QQuickView>

namespace Testing {

class QmlTest : public testing::Test {
protected:
    // The QML is shown in a window of 1000 × 600. Its items `Box` can take focus.
    QQuickItem* Show(const QByteArray& qml);
    QQuickItem* Find(const QString& objectName) const;
    static inline QByteArray Imports; // besides QtQuick and Ui: "import Pryx.Core.UI\n"

    // A page of the tests themselves: its QML file is beside this file. Call it in SetUpTestSuite.
    template <class Page>
    static void AddPage(const char* file) {
        const QStringList name = QString(Page::QmlName).split(u'/');
        qmlRegisterType<Page>(qPrintable(name[0]), 1, 0, qPrintable(name[1] + "Code"));
        AddQmlFiles(name[0], file);
    }

    void TearDown() override;

    static QQuickView& Window();
    static Ui::FocusManager& Focus() { return Ui::FocusManager::Instance(); }

    const Driver user_{Window()};

private:
    static void AddQmlFiles(const QString& module, const char* file);

    QQuickItem* shown_ = nullptr;
};

// Something to put into lists.
class Thing : public Ui::ViewModel {
    Q_OBJECT
    QML_ANONYMOUS
    PROPERTY(QString, Id, id)

public:
    explicit Thing(const QString& id) { SetId(id); }
};

List<Ref<Thing>> Things(const QString& ids); // "a b c"

} // namespace Testing
