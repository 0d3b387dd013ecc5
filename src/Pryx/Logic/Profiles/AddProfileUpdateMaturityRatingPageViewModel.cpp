#include "AddProfileUpdateMaturityRatingPageViewModel.h"

#include "Pryx/Logic/Strings/DrevikStrings.h"
#include "Pryx/Logic/Strings/PconStrings.h"
#include "Pryx/Logic/Strings/Replacer.h"

namespace Pryx::Logic {

Task<> AddProfileUpdateMaturityRatingPageViewModel::LoadAsync(CancellationToken cancellation) {
    co_await ShowProfileOrActiveOneAsync(Parameter().To<Logic::Profile>(), cancellation);
    const auto rating = Profile()->MaturityRating;
    SetHighestRatingImage(MakeRatingImage(rating->RatingSystem, rating->MaxRatingSystemValue, 18));
    const QString current =
        Services().PconStrings->GetMaturityRatingValue(rating->RatingSystem, rating->ContentMaturityRating);
    SetUpdateMaturityRatingNotNowInfo(Replacer(Services().DrevikStrings->update_maturity_rating_notnow_info())
                                          .Add("current_rating_value_text", current)
                                          .Render());
}

// After a failure the profile keeps its rating, and adding it goes on.
Task<> AddProfileUpdateMaturityRatingPageViewModel::UpdateRatingAsync() {
    SetIsPageContentHidden(true);
    const auto raised = co_await Settle(RaiseRatingAsync(Profile()));
    if (co_await Try(raised.Work, "Unable to raise the rating of a new profile", false))
        Result = UpdateProfileMaturityRatingResult::MaturityUpdated;
    if (raised.Failure || Result == UpdateProfileMaturityRatingResult::MaturityUpdated)
        Close();
    else
        SetIsPageContentHidden(false);
}

} // namespace Pryx::Logic

#include "moc_AddProfileUpdateMaturityRatingPageViewModel.cpp"
