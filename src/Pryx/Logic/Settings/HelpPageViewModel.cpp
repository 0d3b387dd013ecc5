/*
 * Joins the help text and the help address with a space into one narration; nothing is fetched.
 */
#include "HelpPageViewModel.h"

#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

Task<> HelpPageViewModel::OnActivateAsync(CancellationToken) {
    SetLoadedNarrationString(
        StringService()->settings_helpscreen_copy() + ' ' + StringService()->settings_helpscreen_url()
    );
    co_return;
}

} // namespace Pryx::Logic

#include "moc_HelpPageViewModel.cpp"
