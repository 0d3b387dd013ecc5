#include "Module.h"

#include "CollectionPage.h"
#include "Pryx/Core/UI/Registry.h"
#include "WatchlistPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddCollections(Registry& app) {
    app.Share<RestoreCache>([](auto& s) {
        const auto cache = New<RestoreCache>();
        s.template Resolve<Core::Messenger>()->template Register<ClearRestoredPagesMessage>(
            cache.Get(), [kept = cache.Get()] { kept->Clear(); }
        );
        return cache;
    });
    app.Share<CollectionServices>();
    app.Page<CollectionPage>(NavigationPage::CollectionPage);
    app.Page<WatchlistPage>(NavigationPage::WatchlistPage);
}

} // namespace Pryx
