// The language changes while the application runs.

#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/MediaStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "World.h"

#include <QQmlComponent>
#include <QQmlEngine>

namespace {

using namespace Pryx::Logic;
using Pryx::Logic::Tests::World;

// QML objects made before the change must show the new texts without being made again, whether
// they read a text directly, fill one or use another dictionary.
TEST(Language, EveryBoundTextFollowsAtOnce) {
    World world;
    // The QML singletons read from `StringServices::Current()`, so this world's services must be
    // the ones in use for its changes to reach them.
    StringServices::Use(world.Strings);
    QQmlEngine engine;
    QQmlComponent component(&engine);
    component.setData(
        R"(
        import QtQml
        import Pryx.Logic.Strings
        QtObject {
            property string plain: Strings.btn_cancel
            property string filled: Strings.fill(Strings.season_number, {seasonNumber: 3})
            property string other: SdkErrorsStrings.generic
        })",
        {}
    );
    const std::unique_ptr<QObject> shown(component.create());
    ASSERT_TRUE(shown) << component.errorString().toStdString();
    EXPECT_EQ(shown->property("plain").toString(), "Cancel");
    EXPECT_EQ(shown->property("filled").toString(), "Season 3");

    world.Download->Language.Held = true; // the network takes its time
    // Not awaited: the German texts expected next must be there while the download is still held,
    // so they can't come from it.
    const auto change = world.Choose("de");
    EXPECT_EQ(shown->property("plain").toString(), "Abbrechen");
    EXPECT_EQ(shown->property("filled").toString(), "Staffel 3");
    EXPECT_EQ(
        shown->property("other").toString(), "Da ist etwas schiefgegangen. Bitte versuche es noch einmal."
    );

    // Lets the download finish. Its text then takes the place of the one shown in the meantime.
    world.Download->Language.Waiting["de"].Set();
    RunToEnd(change);
    EXPECT_EQ(world.Strings.App->btn_ok(), "application in de");

    // An empty set makes `Current()` build the English one again, and the bindings that still live
    // move over to it.
    StringServices::Use({}); // back to those of a fresh process
    EXPECT_EQ(shown->property("plain").toString(), "Cancel");
}

TEST(Language, OfOverlappingChangesTheLastOneStands) {
    // The answers arrive in both orders. With "ja" first, the late German answer must not
    // overwrite the newer choice.
    for (const QStringList& order : {QStringList{"de", "ja"}, QStringList{"ja", "de"}}) {
        World world;
        // Both sources are held, so the second change starts while the first is still under way.
        world.Download->Language.Held = world.Globalization->Language.Held = true;
        const auto first = world.Choose("de");
        const auto second = world.Choose("ja");
        for (const QString& language : order) {
            world.Download->Language.Waiting[language].Set();
            world.Globalization->Language.Waiting[language].Set();
        }
        // Waits for both changes, so that the checks also come after the older one has ended.
        RunToEnd(WhenAll({first, second}));
        EXPECT_EQ(world.Strings.App->btn_ok(), "application in ja") << order.join(' ').toStdString();
        EXPECT_EQ(world.Localization->LocationUiLanguage(), "ja");
        // Texts come from the download and formats from the globalization, so each source is
        // checked for the later language.
        EXPECT_EQ(world.Localization->DateFormat(), "yyyy年M月d日");
    }
}

TEST(Language, AFailedChangeDoesNotUndoANewerOne) {
    World world;
    world.Globalization->Language.Held = true;
    const auto first = world.Choose("de");
    const auto second = world.Choose("ja");
    // The older change fails when "ja" has already been chosen. Going back to "en", where that
    // change began, would undo the newer choice.
    world.Globalization->Language.Waiting["de"].Fail(Failure("Too late."));
    world.Globalization->Language.Waiting["ja"].Set();
    // The overtaken change still reports its failure to the one who asked for it.
    EXPECT_TRUE(Testing::Throws<Failure>(first));
    RunToEnd(second);
    EXPECT_EQ(world.Language->Language(), "ja");
}

TEST(Language, AFailedChangeGoesBackAndCanBeTriedAgain) {
    World world;
    world.Globalization->Language.Fails = {"de"};
    EXPECT_TRUE(Testing::Throws<Pryx::Core::ContentException>(world.Choose("de")));
    // Language and texts both return to what they were before the attempt.
    EXPECT_EQ(world.Language->Language(), "en");
    EXPECT_EQ(world.Strings.App->btn_cancel(), "Cancel");

    world.Globalization->Language.Fails.clear();
    // The same language once more: the failed attempt must not count as done, or the German
    // formats would never be loaded.
    RunToEnd(world.Choose("de"));
    EXPECT_EQ(world.Localization->LocationUiLanguage(), "de");
    EXPECT_EQ(world.Localization->DateFormat(), "d. MMMM yyyy");
}

TEST(Language, ACancelledChangeIsMadeWhenItIsAskedForAgain) {
    World world;
    world.Globalization->Language.Held = true;
    const auto first = world.Choose("de");
    world.Globalization->Language.Waiting["de"].Cancel();
    // Ends as cancelled, which callers can tell from a failure.
    EXPECT_TRUE(Testing::Throws<Cancelled>(first));
    world.Globalization->Language.Held = false;
    RunToEnd(world.Choose("de"));
    // Shows that the second request really fetched the formats and wasn't skipped because the
    // language had been asked for before.
    EXPECT_EQ(world.Localization->DateFormat(), "d. MMMM yyyy");
}

TEST(Language, AChangeWithoutTheNetworkLeavesTheDownloadedTexts) {
    World world;
    RunToEnd(world.Choose("ja"));
    // "ja" fails as well, so the way back from "ko" can't rely on fetching it again: the texts
    // already downloaded must have been kept.
    world.Globalization->Language.Fails = world.Download->Language.Fails = {"ja", "ko"};
    EXPECT_TRUE(Testing::Throws<Pryx::Core::ContentException>(world.Choose("ko")));
    EXPECT_EQ(world.Language->Language(), "ja");
    EXPECT_EQ(world.Strings.Media->GetResource("btn_ok"), "media in ja");
    // However many requests fail on the way there and back, one alert of this kind is expected.
    EXPECT_EQ(world.Alerts.Lines.filter("Unable to update globalization").size(), 1);
}

TEST(Language, AnUnsupportedOneBecomesItsNearest) {
    World world;
    // "de-AT" has a near relative in "de"; "tlh" has none and ends at the last resort.
    RunToEnd(world.Choose("de-AT"));
    EXPECT_EQ(world.Language->Language(), "de");
    RunToEnd(world.Choose("tlh"));
    EXPECT_EQ(world.Language->Language(), "en-GB"); // the last resort
    EXPECT_EQ(world.Strings.App->btn_cancel(), "Cancel");
}

TEST(Language, ChoicesForSoundAndSubtitles) {
    World world;
    const auto& localization = *world.Localization;
    // The two given languages come first, in their order, then "en"; an absent second one leaves
    // no gap. For "fi" the list starts with a placeholder for the original language, returned
    // unfilled, and "ja" is dropped.
    EXPECT_EQ(localization.GetAudioFallbackLanguages("de", "ja"), (List<QString>{"de", "ja", "en"}));
    EXPECT_EQ(localization.GetAudioFallbackLanguages("de", {}), (List<QString>{"de", "en"}));
    EXPECT_EQ(
        localization.GetAudioFallbackLanguages("fi", "ja"), (List<QString>{"${originalLanguage}", "en"})
    );
    // Subtitles differ from sound here: "fi" gets no fallback at all.
    EXPECT_TRUE(localization.GetTimedTextFallbackLanguages("fi", "ja").empty());
    EXPECT_EQ(localization.GetDefaultAudioLanguage("de-AT"), "de");
    // For subtitles "ja" defaults to English, while "de-AT" above keeps its own language for
    // sound.
    EXPECT_EQ(localization.GetDefaultTimedTextLanguage("ja"), "en-GB");
    EXPECT_EQ(localization.GetApplicationFontFamily("ko"), ApplicationFontFamily::SeolSans);

    QStringList names;
    for (const auto& language : localization.GetSupportedUiLanguages())
        names += language->Name;
    // Only the first two names are compared; of the others just the number is checked.
    EXPECT_EQ(names.mid(0, 2), (QStringList{"Deutsch", "English"}));
    EXPECT_EQ(names.size(), 4);
}

TEST(Language, NothingAnswersBeforeTheStart) {
    const auto languages = New<Pryx::Config::ApplicationLanguages>(System::MakeSettings(), QStringList{"en"});
    // Built by hand and not through `World`, so that `InitializeAsync` has not run.
    const auto localization = New<LocalizationService>(
        New<LanguageService>(languages),
        New<Tests::Regions>(),
        New<Tests::Formats>(),
        New<Pryx::Config::LocalizationSettingsConfiguration>()
    );
    // Caught by hand because the message counts too: it names the member that was called too
    // early.
    try {
        localization->DateFormat();
        FAIL();
    } catch (const InvalidOperation& failure) {
        EXPECT_EQ(
            failure.Message,
            "InitializeAsync must be called on ILocalizationService prior to calling DateFormat."
        );
    }
}

// --- Downloaded dictionaries

TEST(Dictionaries, AMissingOneFallsBackOrFails) {
    struct Case {
        const char* Name;
        bool IsAllowedToFail;
        bool IsFallbackEnabled;
        bool Throws;
        int Alerts;
        const char* Text; // of the missing dictionary, whose last download was "media in en"
    };
    // An optional dictionary that is missing empties its texts silently. A required one keeps the
    // texts of the last download and raises alerts; only without the fallback does the load fail
    // as well.
    for (const Case& c : {
             Case{"optional", true, false, false, 0, ""},
             Case{"required, with fallback", false, true, false, 1, "media in en"},
             Case{"required", false, false, true, 2, "media in en"},
         }) {
        World world;
        // The first load succeeds, so there is an earlier text to fall back on.
        RunToEnd(world.Dictionaries->LoadDictionariesAsync("en", {}));
        // Drops what the first load may have reported, so that the count belongs to the second one
        // alone.
        world.Alerts.Lines.clear();
        world.Download->Missing = {"media"};
        world.Configuration->MediaDictionary->IsAllowedToFail = c.IsAllowedToFail;
        world.Configuration->Content->IsStringFallbackEnabled = c.IsFallbackEnabled;
        EXPECT_EQ(
            Testing::Throws<Pryx::Core::ContentException>(world.Dictionaries->LoadDictionariesAsync("en", {})
            ),
            c.Throws
        ) << c.Name;
        EXPECT_EQ(world.Alerts.Lines.size(), c.Alerts)
            << c.Name << world.Alerts.Lines.join('\n').toStdString();
        EXPECT_EQ(world.Strings.Media->GetResource("btn_ok"), c.Text) << c.Name;
    }
}

TEST(Dictionaries, AsksOnlyForEnabledOnes) {
    World world;
    world.Configuration->MediaDictionary->IsEnabled = false;
    RunToEnd(world.Dictionaries->LoadDictionariesAsync("en", {}));
    // Eleven parts have a version, as the next test lists them; without media, ten are left to ask
    // for.
    EXPECT_EQ(world.Download->Queries, 10);
    EXPECT_EQ(world.Strings.Media->GetResource("btn_ok"), "");
}

TEST(Dictionaries, KnowNewVersions) {
    World world;
    const auto newer = New<Pryx::Config::Configuration>();
    // Both configurations start with the same version in every part, so a difference can only come
    // from the change below.
    for (const auto& configuration : {world.Configuration, newer})
        for (const char* part :
             {"AccessibilityDictionary",
              "AppDictionary",
              "PaywallDictionary",
              "SdkErrorsDictionary",
              "Ratings",
              "PconDictionary",
              "OffDeviceDictionary",
              "DrevikDictionary",
              "MediaDictionary",
              "DecorationsDictionary",
              "SubscriptionsDictionary"})
            SetPath(*configuration, QString(part) + ".Version", "1.2");
    EXPECT_FALSE(world.Dictionaries->HasDictionaryVersionChanged(*newer));
    // "1.2.0" is not equal to "1.2": a third number counts even when it is 0.
    newer->SubscriptionsDictionary->Version = "1.2.0";
    EXPECT_TRUE(world.Dictionaries->HasDictionaryVersionChanged(*newer));
    world.Dictionaries->SetConfiguration(newer);
    // As long as the download offers only old versions, a load leaves the dictionary marked as
    // changed, so it can be tried again. The mark goes once the new version has arrived, which is
    // why the old ones come first here.
    for (const bool hasOnlyOldOnes : {true, false}) {
        world.Download->HasOnlyOldOnes = hasOnlyOldOnes;
        RunToEnd(world.Dictionaries->LoadDictionariesAsync("en", {}));
        EXPECT_EQ(world.Dictionaries->HasDictionaryVersionChanged(*newer), hasOnlyOldOnes);
    }
    // A text that is no version is refused with an exception, not taken as a change.
    newer->AccessibilityDictionary->Version = "latest";
    EXPECT_THROW(world.Dictionaries->HasDictionaryVersionChanged(*newer), ArgumentFailure);
}

} // namespace
