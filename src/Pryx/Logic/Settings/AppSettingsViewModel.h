/*
 * Ties the stored choice to a property and a command. Loading copies the stored value into
 * DataUsageType, and Select writes to both, so the two stay in step. The text for the automatic
 * choice comes from the media capabilities and may be set twice in one load.
 */
#pragma once
// AppSettingsViewModel: how much data streaming may use on this device. It counts from the next video on.

#include "Pryx/Logic/Shell/ViewModelBase.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

// A declaration is enough for holding a Ref; the .cpp includes the full type, whose methods it
// calls.
class CustomMediaCapabilitiesProvider;

// The DataUsageType property hides the type of that name inside the class, hence the Logic:: in
// front of the type.
class AppSettingsViewModel : public Pryx::Logic::ViewModelBase {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("")
    SNAPSHOT(Logic::DataUsageType, DataUsageType, dataUsageType)
    PROPERTY(QString, AutomaticDataUsageBody, automaticDataUsageBody)
    COMMAND(SelectDataUsageCommand, selectDataUsageCommand, &AppSettingsViewModel::Select)

public:
    AppSettingsViewModel(
        const Ref<PageServices>& services,
        Ref<LocalStorageService> storage,
        Ref<CustomMediaCapabilitiesProvider> mediaCapabilitiesProvider
    )
        : ViewModelBase(services),
          storage_(std::move(storage)),
          capabilities_(std::move(mediaCapabilitiesProvider)) {}

protected:
    Task<> OnActivateAsync(CancellationToken cancellation) override {
        return LoadPageAsync([=, this] { return LoadAsync(cancellation); });
    }

private:
    Task<> LoadAsync(CancellationToken cancellation);
    Task<> SetAutomaticDataUsageBodyAsync(CancellationToken cancellation);
    void DescribeAutomaticDataUsage();
    void Select(QString name);

    const Ref<LocalStorageService> storage_;
    const Ref<CustomMediaCapabilitiesProvider> capabilities_;
};

} // namespace Pryx::Logic
