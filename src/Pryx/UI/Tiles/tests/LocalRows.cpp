#include "LocalRows.h"

namespace Pryx::UI {

using namespace Logic;

void LocalRows::SetUpTestSuite() {
    PrepareAppearance(*Window().engine());
    System::Machine::Current().Http = System::MakeHttpClient();
    catalogue_ = std::make_unique<LocalCatalogue>(New<LocalApi>());
    catalogue_->Configuration->Content->IsOnlyAllowListedContentClassesEnabled = false;
    Imports = "import Pryx.Logic.Content\nimport Pryx.UI.Common\nimport Pryx.UI.Tiles\n";
}

Ref<Ui::ObservableList<ContentAssetContainer>> LocalRows::Fetch(const QString& slug) {
    const auto page = RunToEnd(catalogue_->Service->GetCollectionBySlugAsync(slug, slug, {}, {}));
    List<Ref<ContentAssetContainer>> rows;
    for (const Ref<LayoutContainer>& layout : page->Containers) {
        const auto row = layout->Set->IsReferenceSet()
            ? RunToEnd(catalogue_->Factory->BuildReferenceSetAsync(layout, page->CollectionGroup, 15, {}))
            : catalogue_->Factory->Create(layout, page->CollectionGroup);
        if (row && row->ShouldRender())
            rows.Add(row);
    }
    auto list = New<Ui::ObservableList<ContentAssetContainer>>();
    list->Reset(rows);
    return list;
}

ContainerLayoutListView& LocalRows::Open(const QString& slug, QSize window) {
    rows_ = Fetch(slug);
    Window().resize(window);
    QQuickItem* stage = Show(R"(
        Rectangle {
            color: Theme.ground
            Stage {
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

} // namespace Pryx::UI
