#include "Module.h"

#include "Api/AvatarService.h"
#include "Api/LastBookmarkService.h"
#include "Api/WatchlistService.h"
#include "Presentation/LiveNowService.h"
#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/SignedOut.h"

namespace Pryx {

using namespace Logic;

void AddContent(Registry& app) {
    app.Share<ContentQueries>();
    app.Share<ContentService>();
    app.Same<IContentService, ContentService>();
    app.Same<IDictionaryDownload, ContentService>();
    app.Share<ILiveNowService, LiveNowService>();
    app.Share<IWatchlistService, WatchlistService>();
    app.Share<IAvatarService, AvatarService>();
    app.Share<RatingsService>();
    app.Same<IRatingsService, RatingsService>();
    app.Same<IQuendaResourceService, RatingsService>(); // the one dictionary that is not of the texts
    app.Share<ImageAddresses>();
    app.Share<AssetTexts>();
    app.Share<AssetPictures>();
    app.Share<AccessibleNames>();
    app.Use(PageLayouts::ReadPackaged());
    app.Share<PageLayouts>();
    app.Share<TilePresenter>();
    app.Share<ContentAssetContainerFactory>();
    app.Share<LastBookmarkService>();
    app.Same<ILastBookmarkService, LastBookmarkService>();
    app.On<SignedOut, ILastBookmarkService>(&ILastBookmarkService::Clear);
}

} // namespace Pryx
