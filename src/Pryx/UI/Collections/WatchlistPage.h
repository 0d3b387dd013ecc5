/*
 * Ties the watchlist page to its view model and leaves the rest to PageBase.
 */
#pragma once

#include "Pryx/Core/UI/PageBase.h"
#include "Pryx/Logic/Collections/WatchlistPageViewModel.h"

namespace Pryx::UI {

class WatchlistPage : public Pryx::Core::UI::PageBase {
    Q_OBJECT
    PAGE(Pryx.UI.Collections, WatchlistPage)
    VIEW_MODEL(Pryx::Logic::WatchlistPageViewModel)
};

} // namespace Pryx::UI
