/*
 * Shows the stored data usage choice, describes the automatic one by what the display supports,
 * and stores a new choice.
 */
#include "AppSettingsViewModel.h"

#include "Pryx/Logic/MediaSession/CustomMediaCapabilitiesProvider.h"
#include "Pryx/Logic/Strings/AppStrings.h"

namespace Pryx::Logic {

Task<> AppSettingsViewModel::LoadAsync(CancellationToken cancellation) {
    SetDataUsageType(storage_->DataUsageType.Value());
    // Detached, so the page does not wait for the display to be examined.
    Detach(SetAutomaticDataUsageBodyAsync(cancellation), "Unable to set automatic data usage text.");
    co_return;
}

// What is known now, and again if the display has changed meanwhile.
Task<> AppSettingsViewModel::SetAutomaticDataUsageBodyAsync(CancellationToken cancellation) {
    DescribeAutomaticDataUsage();
    if (co_await capabilities_->RefreshMediaCapabilitiesAsync(true, cancellation))
        DescribeAutomaticDataUsage();
}

void AppSettingsViewModel::DescribeAutomaticDataUsage() {
    // Either HDR format is enough for the first text; the HD text needs both to be absent.
    SetAutomaticDataUsageBody(
        capabilities_->IsHdr10Supported() || capabilities_->IsDolbyVisionSupported()
            ? StringService()->settings_datausage_tier1_body()
            : StringService()->settings_datausage_tier1_body_hd()
    );
}

void AppSettingsViewModel::Select(QString name) {
    // The name has to be one that Parse knows, as value() is taken unchecked.
    const auto chosen = Logic::DataUsageType(InfoOf<Logic::DataUsageType>().Parse(name).value());
    // Choosing the current value again writes nothing to the storage.
    if (chosen == DataUsageType())
        return;
    storage_->DataUsageType.SetValue(chosen);
    SetDataUsageType(chosen);
}

} // namespace Pryx::Logic

#include "moc_AppSettingsViewModel.cpp"
