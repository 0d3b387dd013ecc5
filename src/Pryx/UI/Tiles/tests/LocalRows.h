#pragma once
// LocalRows: a window with the rows of a page of the service on this machine.

#include "Platform/UiTesting/QmlTest.h"
#include "Pryx/Core/UI/ServiceTable.h"
#include "Pryx/Testing/LocalCatalogue.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Tiles/ContainerLayoutListView.h"

namespace Pryx::UI {

class LocalRows : public Testing::QmlTest {
protected:
    static void SetUpTestSuite();
    static void TearDownTestSuite();
    void SetUp() override;
    void TearDown() override;

    ContainerLayoutListView& Open(const QString& slug, QSize window = {1920, 1080});
    ContainerLayoutListView& Show(
        const List<Ref<Logic::ContentAssetContainer>>& rows, QSize window = {1920, 1080}
    );

    using Condition = std::function<bool(const QQuickItem*)>;
    static QQuickItem* FindVisible(const Condition& isWanted, QQuickItem* in = Window().contentItem());
    QQuickItem* Focused() const { return Focus().GetFocusedElement(); }

    static inline Ref<Logic::LocalApi> api_;
    static inline std::unique_ptr<Logic::LocalCatalogue> catalogue_;
    Ref<Ui::ObservableList<Logic::ContentAssetContainer>> rows_;
    const Ref<Core::Messenger> messenger_ = New<Core::Messenger>();

private:
    Ref<Core::UI::IApplicationService> before_;
};

} // namespace Pryx::UI
