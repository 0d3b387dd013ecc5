#include "Responses.h"

namespace Pryx::Logic {

bool PersonalizedBundle::IsInWatchlist() const {
    const auto labelled = MemberOf(Labels, &AdditionalLabels::WatchlistLabel, &WatchlistLabel::IsInWatchlist);
    return labelled.value_or(MemberOf(Watchlist, &WatchlistLabel::IsInWatchlist).value_or(false));
}

} // namespace Pryx::Logic
