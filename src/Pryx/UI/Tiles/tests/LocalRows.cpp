#include "LocalRows.h"

#include "Platform/System/Machine.h"
#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Core/UI/ApplicationService.h"

namespace Pryx::UI {

using namespace Logic;

void LocalRows::SetUpTestSuite() {
    static const bool isPrepared = (PrepareAppearance(*Window().engine()), true);
    Q_UNUSED(isPrepared)
    System::Machine::Current().Http = System::MakeHttpClient();
    api_ = New<LocalApi>();
    catalogue_ = std::make_unique<LocalCatalogue>(api_);
    catalogue_->Configuration->Content->IsOnlyAllowListedContentClassesEnabled = false;
    catalogue_->Configuration->Analytics->Brisca->IsImpressionEventListeningEnabled = true;
    Imports = "import Pryx.Logic.Content\nimport Pryx.UI.Common\nimport Pryx.UI.Tiles\n";
}

void LocalRows::TearDownTestSuite() {
    catalogue_.reset();
    api_ = {};
}

void LocalRows::SetUp() {
    const auto services = New<Core::UI::ServiceTable>();
    services->Use(New<TileServices>(messenger_, catalogue_->Configuration, catalogue_->Viewer));
    before_ = Core::UI::ApplicationService::Replace(services);
    Focus().SetUsesPointer(false); // whatever the test before has left
}

void LocalRows::TearDown() {
    QmlTest::TearDown();
    Core::UI::ApplicationService::Replace(before_);
}

ContainerLayoutListView& LocalRows::Open(const QString& slug, QSize window) {
    return Show(catalogue_->RowsOf(slug), window);
}

ContainerLayoutListView& LocalRows::Show(const List<Ref<ContentAssetContainer>>& rows, QSize window) {
    rows_ = New<Ui::ObservableList<ContentAssetContainer>>();
    rows_->Reset(rows);
    Window().resize(window);
    QQuickItem* stage = QmlTest::Show(R"(
        Rectangle {
            color: Theme.background
            ScaledLayout {
                anchors.fill: parent
                ContainerLayoutListView { objectName: "List"; anchors.fill: parent }
            }
        }
    )");
    auto& list = *dynamic_cast<ContainerLayoutListView*>(Find("List"));
    list.SetItems(rows_.Get());
    Ui::UpdateLayout(stage);
    return list;
}

QQuickItem* LocalRows::FindVisible(const Condition& isWanted, QQuickItem* in) {
    if (!in->isVisible())
        return nullptr;
    if (isWanted(in))
        return in;
    for (QQuickItem* child : in->childItems())
        if (QQuickItem* found = FindVisible(isWanted, child))
            return found;
    return nullptr;
}

} // namespace Pryx::UI
