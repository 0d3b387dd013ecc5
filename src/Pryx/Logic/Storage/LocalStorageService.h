#pragma once
// LocalStorageService: the small settings that the application keeps on this device. Each is one line.
//     storage->TravelingMessageShown.SetValue(true);
// What the viewer chose in the player is kept in the same store: see Media::UserSettings.

#include "LocalDataItem.h"
#include "Pryx/Logic/Strings/ResourceService.h"

namespace Pryx::Logic {

// What testers choose on the developer page for questions to the catalogue.
class IContentTestSettings {
public:
    virtual ~IContentTestSettings() = default;
    virtual QString ApiVersion(const QString& key) const = 0; // "Config", "v5.0" or "v5.1"
    virtual std::optional<DateTime> ActiveDate() const = 0;
    virtual void SetActiveDate(const std::optional<DateTime>& date) = 0;
};

ENUM(DataUsageType, Automatic, Moderate, SaveData)

// To which profiles a hint was shown.
class ViewedBy {
public:
    ViewedBy(Ref<System::ISettings> settings, QString key)
        : profileIds_(std::move(settings), std::move(key), "") {}

    bool Contains(const QString& profileId) const {
        return profileIds_.Value().contains(profileId, Qt::CaseInsensitive);
    }

    void Add(const QString& profileId); // begins anew when the list has grown too long

private:
    LocalDataItemWithDefault<QString> profileIds_;
};

class LocalStorageService : public Object, public IContentTestSettings, public IStringDisplayStorageService {
    template <class T>
    using Item = LocalDataItemWithDefault<T>;
    using Text = Item<QString>;
    using Date = Item<std::optional<DateTime>>;
    using Version = Item<std::optional<System::Version>>;

    const Ref<System::ISettings> settings_; // first: all others are kept in it

public:
    explicit LocalStorageService(Ref<System::ISettings> settings) : settings_(std::move(settings)) {}

    // clang-format off
    // The application
    Date InstallationDate{settings_, "installationDate"};
    Date UpdatedDate{settings_, "updatedDate"};
    Version CurrentLaunchVersion{settings_, "currentLaunchVersion"};
    Version PreviousLaunchVersion{settings_, "previousLaunchVersion"};

    // Asking for a review
    Item<bool> HasBeenReviewed{settings_, "hasBeenReviewed"};
    Item<int> CompletedVideosCount{settings_, "completedVideosCount"};
    Item<int> NumberOfRequestsMade{settings_, "numberOfRequestsMade"};
    static constexpr DateTime FarPast{TimeSpan(48h).count()};
    Item<DateTime> DelayReviewsUntil{settings_, "delayReviewsUntil_2", FarPast};

    // What was shown or chosen once
    Item<bool> TravelingMessageShown{settings_, "travelingMessageShown"};
    Item<bool> HasSelectedPriceIncrease2021Q1NavBarBadge{
        settings_, "hasSelectedPriceIncreaseNotification2021Q1NavBarBadge"};
    Item<bool> HasSelectedPriceIncrease2021Q1SettingsMenuBadge{
        settings_, "hasSelectedPriceIncreaseNotification2021Q1SettingsMenuBadge"};
    ViewedBy TandroPlayerTooltips{settings_, "tandroPlayerTooltipTracking"};
    ViewedBy TandroButtonTooltip{settings_, "tandroButtonTooltipTracking"};

    // Playback
    Item<bool> PreferSdh{settings_, "preferSdh"};
    Item<bool> PreferDescriptiveAudio{settings_, "preferDescriptiveAudio"};
    Item<Logic::DataUsageType> DataUsageType{settings_, "dataUsageType"};

    // The developer page. Options are "Config", which follows the configuration, "Enable" or "Disable".
    Text SelectedSupportedLocationOption{settings_, "selectedSupportedLocationOption", "Config"};
    Text SelectedTandroOption{settings_, "selectedTandroOption", "Config"};
    Text SelectedImaxOption{settings_, "selectedImaxOption", "Config"};
    Text SelectedSdkConfigEnvironment{settings_, "selectedSdkConfigEnvironment", "Production"};
    Text SelectedPlenarFileId{settings_, "_selectedPlenarFileId"};
    Item<int> SelectedStringDisplay{settings_, "stringDisplay"};
    Date SelectedActiveDate{settings_, "activeDate"};
    // clang-format on

    static const QStringList ApiVersionKeys; // one for each endpoint of the catalogue
    QString ApiVersion(const QString& key) const override { return Text(settings_, key, "Config").Value(); }
    void SetApiVersion(const QString& key, const QString& version) { Text(settings_, key).SetValue(version); }

    std::optional<DateTime> ActiveDate() const override { return SelectedActiveDate.Value(); }
    void SetActiveDate(const std::optional<DateTime>& date) override { SelectedActiveDate.SetValue(date); }
    int StringDisplay() const override { return SelectedStringDisplay.Value(); }
    void SetStringDisplay(int option) override { SelectedStringDisplay.SetValue(option); }
};

} // namespace Pryx::Logic
