#pragma once
// LocalRows: a window with the rows of a page of the service on this machine.

#include "Platform/System/Machine.h"
#include "Platform/UiTesting/Stage.h"
#include "Pryx/Logic/Content/tests/LocalCatalogue.h"
#include "Pryx/UI/Common/Appearance.h"
#include "Pryx/UI/Tiles/ContainerLayoutListView.h"

namespace Pryx::UI {

class LocalRows : public Testing::Stage {
protected:
    static void SetUpTestSuite();
    static void TearDownTestSuite() { catalogue_.reset(); }

    Ref<Ui::ObservableList<Logic::ContentAssetContainer>> Fetch(const QString& slug);
    ContainerLayoutListView& Open(const QString& slug, QSize window = {1920, 1080});

    static inline std::unique_ptr<Logic::LocalCatalogue> catalogue_;
    Ref<Ui::ObservableList<Logic::ContentAssetContainer>> rows_;
};

} // namespace Pryx::UI
