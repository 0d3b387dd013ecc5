#include "Responses.h"

namespace Pryx::Logic {

bool PersonalizedBundle::IsInWatchlist() const {
    const auto labelled = Follow(Labels, &AdditionalLabels::WatchlistLabel, &WatchlistLabel::IsInWatchlist);
    return labelled.value_or(Follow(Watchlist, &WatchlistLabel::IsInWatchlist).value_or(false));
}

} // namespace Pryx::Logic
