#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

using namespace Pryx::Logic;

TEST(LocalStorageTest, SettingsOutlastTheProcessWithTheirDefaults) {
    const Testing::AlertLog alerts;
    const auto settings = System::MakeSettings();
    const auto first = New<LocalStorageService>(settings);
    EXPECT_EQ(first->SelectedSdkConfigEnvironment.Value(), "Production");
    EXPECT_EQ(first->ApiVersion("relatedApiVersion"), "Config");
    EXPECT_FALSE(first->InstallationDate.Value());
    EXPECT_EQ(first->DataUsageType.Value(), DataUsageType::Automatic);

    const auto date = DateTime::Parse(u"2026-12-19T13:05:00+01:00");
    first->InstallationDate.SetValue(date);
    first->UpdatedDate.SetValue(date);
    first->UpdatedDate.SetValue({});
    first->CurrentLaunchVersion.SetValue(System::Version{10, 2, 0, 7});
    first->DataUsageType.SetValue(DataUsageType::SaveData);
    first->HasBeenReviewed.SetValue(true);
    first->SelectedImaxOption.SetValue(QString());
    first->SetApiVersion("relatedApiVersion", "v5.0");

    const auto second = New<LocalStorageService>(settings);
    EXPECT_EQ(second->InstallationDate.Value(), date);
    EXPECT_EQ(second->InstallationDate.Value()->OffsetMinutes, 60);
    EXPECT_FALSE(second->UpdatedDate.Value());
    EXPECT_EQ(second->CurrentLaunchVersion.Value()->ToText(), "10.2.0.7");
    EXPECT_EQ(settings->Get("dataUsageType").As<int>(), 2);
    EXPECT_TRUE(second->HasBeenReviewed.Value());
    EXPECT_TRUE(second->SelectedImaxOption.Value().isNull()); // not "Config"
    EXPECT_EQ(second->ApiVersion("relatedApiVersion"), "v5.0");
    EXPECT_EQ(alerts.Lines, QStringList());

    settings->Set("installationDate", "yesterday");
    EXPECT_FALSE(second->InstallationDate.Value());
    settings->Set("completedVideosCount", "many");
    EXPECT_EQ(second->CompletedVideosCount.Value(), 0);
    EXPECT_EQ(alerts.Lines.size(), 1);
}

TEST(LocalStorageTest, EachProfileSeesAHintOnce) {
    const auto settings = System::MakeSettings();
    const auto storage = New<LocalStorageService>(settings);
    const QString key = "tandroPlayerTooltipTracking";
    storage->TandroPlayerTooltips.Add("ann");
    storage->TandroPlayerTooltips.Add("ANN");
    EXPECT_EQ(settings->Get(key).As<QString>(), ",ann");
    EXPECT_FALSE(storage->TandroPlayerTooltips.Contains("bob"));
    EXPECT_FALSE(storage->TandroButtonTooltip.Contains("ann"));

    settings->Set(key, QString(3896, 'x'));
    storage->TandroPlayerTooltips.Add("bob"); // just fits
    EXPECT_EQ(settings->Get(key).As<QString>()->size(), 3900);
    storage->TandroPlayerTooltips.Add("eve");
    EXPECT_EQ(settings->Get(key).As<QString>(), "eve");
}
