#include "MinimumVersion.h"

#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

bool MinimumVersion::TryGetIsAtLeastMinimumRequiredVersion(const Config::Configuration& configuration) const {
    if (const auto minimum = System::Version::Parse(configuration.MinimumRequiredVersion))
        return needs_.Machine->Package.Version >= *minimum;
    Alert("Error trying to compare app version to minimum required version");
    return true;
}

Task<> MinimumVersion::ShowMinimumVersionNotificationThenCloseAppAsync() {
    const auto& strings = needs_.Strings;
    const auto launch =
        New<Ui::Command>([exit = needs_.Exit]() -> Task<> { co_await exit->LaunchStoreAsync(); });
    co_await needs_.Dialogs->ShowContentDialogAsync(
        strings->update_app_title(), strings->update_app_body(), {strings->btn_update_app(), launch}
    );
    co_await needs_.Exit->ExitAppAsync();
}

} // namespace Pryx::Logic
