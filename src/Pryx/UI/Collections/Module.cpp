/*
 * Enters the collection pages in the registry, each under its NavigationPage value, together with
 * the shared cache and collection services. Two messages empty that cache.
 */
#include "Module.h"

#include "BrandCollectionPage.h"
#include "CollectionPage.h"
#include "OriginalsPage.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/Audience.h"
#include "QuillonPlusContentTypeLandingPage.h"
#include "WatchlistPage.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddCollections(Registry& app) {
    app.Share<RestoreCache>();
    app.On<ClearRestoredPagesMessage, RestoreCache>(&RestoreCache::Clear);
    app.Share<CollectionServices>();
    app.Page<CollectionPage>(NavigationPage::CollectionPage);
    app.Page<BrandCollectionPage>(NavigationPage::BrandCollectionPage);
    app.Page<OriginalsPage>(NavigationPage::OriginalsPage);
    app.Page<QuillonPlusContentTypeLandingPage>(NavigationPage::QuillonPlusContentTypeLandingPage);
    app.Page<WatchlistPage>(NavigationPage::WatchlistPage);
    // Nothing kept under the former audience may be restored for the new one, so this change
    // clears the cache as well.
    app.On<AudienceChanged, RestoreCache>(&RestoreCache::Clear);
}

} // namespace Pryx
