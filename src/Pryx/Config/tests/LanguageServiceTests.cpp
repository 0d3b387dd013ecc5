#include "Platform/Testing/Testing.h"
#include "Pryx/Config/LanguageService.h"

using namespace Pryx::Config;
using namespace Testing;

namespace {
class SampleLanguageService final : public LanguageServiceBase {
public:
    explicit SampleLanguageService(const Ref<ApplicationLanguages>& languages)
        : LanguageServiceBase(languages, "Sample") {}

    Dict<QString> Custom;
    QStringList Asked;
    bool Fails = false;

protected:
    Task<Dict<QString>> TryGetCustomResourcesAsync(QString languageTag, CancellationToken) override {
        Asked += languageTag;
        if (Fails)
            throw TimeoutFailure();
        co_return Custom;
    }
};

class LanguageServiceTest : public testing::Test {
protected:
    void Switch(const QString& languageTag) {
        RunToEnd(service_->UpdateLanguageAndResourcesAsync(languageTag, {}));
    }

    Ref<ApplicationLanguages> languages_ =
        New<ApplicationLanguages>(System::MakeSettings(), QStringList{"fr-FR"});
    Ref<SampleLanguageService> service_ = New<SampleLanguageService>(languages_);
};
} // namespace

TEST_F(LanguageServiceTest, FindsATextInTheNearestLanguageThatHasIt) {
    EXPECT_EQ(service_->Language(), "fr-FR");
    EXPECT_EQ(service_->GetResource("greeting"), "Hello");
    service_->Custom = {{"farewell", "Tchau"}};
    Switch("pt-BR");
    EXPECT_EQ(service_->GetResource("greeting"), "Olá");
    EXPECT_EQ(service_->GetResource("farewell"), "Tchau");
    EXPECT_EQ(service_->GetResource("missing"), "");
    service_->Custom = {};
    Switch("pt");
    EXPECT_FALSE(service_->HasCustomResources());
    EXPECT_EQ(service_->GetResource("farewell"), "Goodbye");
    EXPECT_EQ(New<SampleLanguageService>(languages_)->Language(), "pt"); // the choice is kept
}

TEST(ApplicationLanguages, BeginWithTheUsersFirstThatHasTexts) {
    const std::pair<QStringList, const char*> cases[] = {
        {{"fr-FR", "pt-BR", "en"}, "pt-BR"}, {{"fr-FR", "ja"}, "fr-FR"}, {{}, "en"}
    };
    for (const auto& [ofUser, first] : cases)
        EXPECT_EQ(New<ApplicationLanguages>(System::MakeSettings(), ofUser)->Current(), first);
}

TEST_F(LanguageServiceTest, SwitchesWithEverythingThatFollowsTheLanguage) {
    const QString home = service_->Region();
    Completion<> followed;
    const auto following = service_->LanguageChanged.Connect([&](LanguageChangedEventArgs& e) {
        EXPECT_EQ(e.Language, "zh-Hant-TW");
        e.Defer(followed.Task());
    });
    const auto switching = service_->UpdateLanguageAndResourcesAsync("zh-Hant-TW", {});
    EXPECT_FALSE(switching.IsCompleted());
    followed.Set();
    RunToEnd(switching);
    EXPECT_EQ(service_->Region(), "TW");
    EXPECT_EQ(service_->IsoLanguageCode(), "zh");

    Switch("zh-Hant-TW"); // nothing to do: the handler above would expect nothing else either
    EXPECT_EQ(service_->Asked, QStringList("zh-Hant-TW"));
    EXPECT_EQ(home.isEmpty() || home.size() == 2, true);
}

TEST_F(LanguageServiceTest, TriesAgainAfterAFailedSwitch) {
    service_->Fails = true;
    EXPECT_TRUE(Throws<TimeoutFailure>(service_->UpdateLanguageAndResourcesAsync("pt", {})));
    service_->Fails = false;
    Switch("pt");
    EXPECT_EQ(service_->Asked.size(), 2);
}

TEST_F(LanguageServiceTest, KnowsALanguageTag) {
    for (const char* tag : {"en", "en-GB", "zh-Hans-CN", "es-419", "sl-rozaj", "de-DE-u-co-phonebk", "x-own"})
        EXPECT_TRUE(IsWellFormedLanguageTag(tag)) << tag;
    for (const char* tag : {"", "e", "en_GB", "en-", "en-GB-", "../en", "en\n", "portuguese-language"})
        EXPECT_FALSE(IsWellFormedLanguageTag(tag)) << tag;
    try {
        Switch("en_GB");
        FAIL();
    } catch (const ArgumentFailure& failure) {
        EXPECT_EQ(failure.Message, "'en_GB' is not well formed.");
        EXPECT_EQ(service_->Language(), "fr-FR");
    }
}
