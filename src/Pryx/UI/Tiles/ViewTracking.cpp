#include "ViewTracking.h"

#include "Platform/System/Machine.h"
#include "Platform/Ui/ItemsPanel.h"
#include "Platform/Ui/Page.h"
#include "Pryx/Config/AnalyticsConfiguration.h"
#include "Pryx/Core/UI/ApplicationService.h"
#include "Pryx/Logic/Shell/SimpleViewModelBase.h"

#include <QKeyEvent>
#include <QQuickWindow>

namespace Pryx::UI {

TileServices::TileServices(
    Ref<Core::Messenger> messenger,
    Ref<Config::Configuration> configuration,
    Ref<Logic::IContentViewer> viewer
)
    : Messenger(std::move(messenger)),
      Configuration(std::move(configuration)),
      Viewer(std::move(viewer)) {
    REQUIRE(Messenger, Configuration, Viewer);
    if (const auto& content = Configuration->Content)
        Ui::ItemsPanel::LoadsWhileScrolling =
            !content->WaitForScrollingToCompleteBeforeFetchingIncrementalData;
}

Ref<TileServices> TileServices::Current() {
    const auto& application = Core::UI::ApplicationService::Current();
    return application ? application->Resolve<TileServices>() : nullptr;
}

bool TileServices::AreViewsReported() const {
    return Configuration->Analytics && Configuration->Analytics->Brisca &&
        Configuration->Analytics->Brisca->IsImpressionEventListeningEnabled;
}

bool TryOpenMenu(const QKeyEvent& event) {
    const Ref<TileServices> services = TileServices::Current();
    // A user who holds the key down wants the first tile, not the menu.
    if (services && !event.isAutoRepeat())
        services->Messenger->Send(Logic::GlobalNavigationViewOpenLeftPaneMessage());
    return bool(services);
}

Connection OnResuming(std::function<void()> report) {
    const auto& lifeCycle = System::Machine::Current().LifeCycle;
    return lifeCycle ? lifeCycle->Resuming.Connect([report] { report(); }) : Connection();
}

QUuid GetPageViewId(const QQuickItem* item) {
    const Ui::Page* page = Ui::Page::Around(item);
    const auto viewModel = page ? page->GetViewModel().As<Logic::SimpleViewModelBase>() : nullptr;
    if (!viewModel)
        Alert(QString("Unable to get a PageViewId for %1").arg(item->metaObject()->className()));
    return viewModel ? viewModel->PageViewId() : QUuid();
}

bool IsOnScreen(const QQuickItem* item, const QQuickItem* list) {
    if (!item->window() || !item->isVisible())
        return false;
    const QRectF place = Ui::SceneRect(item);
    const QRectF window({0, 0}, QSizeF(item->window()->size()));
    return place.intersects(window) && (!list || place.intersects(Ui::SceneRect(list)));
}

} // namespace Pryx::UI
