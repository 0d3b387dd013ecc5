#include "Module.h"

#include "Pryx/Core/UI/Registry.h"
#include "Pryx/Logic/Account/Audience.h"
#include "SearchPage.h"
#include "SearchPage2.h"

namespace Pryx {

using namespace Logic;
using namespace UI;

void AddSearch(Registry& app) {
    app.Share<SearchCache>();
    app.Page<SearchPage2>(NavigationPage::SearchPage);
    app.PageWhile<SearchPage>(
        NavigationPage::SearchPage,
        [content = app.Resolve<Config::ContentConfiguration>()] { return !content->IsSearchPage2Enabled; }
    );
    app.On<AudienceChanged, SearchCache>(&SearchCache::Clear);
}

} // namespace Pryx
