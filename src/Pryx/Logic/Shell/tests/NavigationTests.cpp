/*
 * Checks where titles, collections and links lead, and that navigation parameters, the global menu
 * and nested failures keep their meaning. The Destinations tests give a ContentNavigation small
 * JSON titles, collections or parsed links and turn the resulting page and parameter into one line
 * of text with Describe. Their fixture shares its configuration and fake services with the
 * navigation, so a test changes the outcome by setting a flag or a list of missing pages between
 * two calls. The remaining tests stand alone: they write and read parameters, merge menus and
 * search exceptions for their reasons.
 */
#include "Platform/Testing/Testing.h"
#include "Platform/Ui/KnownTypes.h"
#include "Pryx/Logic/Diagnostics/Failures.h"
#include "Pryx/Logic/Navigation/ContentNavigation.h"
#include "Pryx/Logic/Navigation/GlobalMenu.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Navigation/Parameters/PlaybackParameters.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/StringServices.h"
#include "Pryx/Testing/FakeServices.h"
#include "Pryx/Testing/LocalCatalogue.h"

using namespace Testing;

namespace {
template <class T>
Ref<T> Title(const char* json) {
    return FromJson<T>(Json::Parse(json));
}

// "MovieDetailsPage abc", with what matters of the parameter.
QString Describe(const Ref<NavigationDetail>& detail) {
    // Having no destination is a valid result, so it gets a word of its own to compare with.
    if (!detail)
        return "nothing";
    QStringList words{NameOf(detail->Page)};
    // The parameter is tried as one type after another, and what fits none of them is shown as its
    // plain text.
    if (const auto details = detail->Parameter.To<DetailsNavigation>()) {
        words += details->Id;
        if (details->IsStudioShow)
            words += "studio";
        // The index is optional, so a tab of 0 would still be shown, as "tab0".
        if (details->TabIndex)
            words += QString("tab%1").arg(*details->TabIndex);
    } else if (const auto video = detail->Parameter.To<VideoNavigation>()) {
        // The product type is shown only if it has a name: an unknown program type gives
        // "VideoPage Vod c", a supplement just "VideoPage c".
        words += {NameOf(video->ProductType), video->Id, video->EncodedFamilyId};
    } else if (const auto collection = detail->Parameter.To<CollectionNavigation>()) {
        words += {collection->ContentClass, collection->Slug};
    } else {
        words += detail->Parameter.ToText();
    }
    // Empty parts are dropped before joining, so an expected text never needs double or trailing
    // spaces. A collection without class and slug leaves "CollectionPage" alone.
    words.removeAll(QString());
    return words.join(' ');
}

// GoogleTest makes a new fixture for each test, so flags set on content_ in one test are not
// carried over by the fixture to the next.
class Destinations : public testing::Test {
protected:
    template <class T>
    QString Of(const char* json, bool forceLoadDetails = false) {
        return Describe(
            navigation_->GetDetailPageAndParameter(Title<T>(json), {.ForceLoadDetails = forceLoadDetails})
        );
    }

    // Members are initialized in the order they are declared, and navigation_ is built from the
    // three above it. It has to stay last.
    const FakeServices services_;
    const LocalCatalogue catalogue_{New<CannedApi>()};
    const Ref<Pryx::Config::ContentConfiguration> content_ = catalogue_.Configuration->Content;
    const Ref<ContentNavigation> navigation_ = New<ContentNavigation>(ContentNavigation::Needs{
        .Navigation = services_.Navigation,
        .Texts = catalogue_.Presenter->Texts,
        .Addresses = catalogue_.Presenter->Pictures->Addresses(),
        .Layouts = catalogue_.Presenter->Layouts,
        .Content = content_,
    });
};
} // namespace

TEST_F(Destinations, EachKindOfTitleOpensItsPage) {
    // A movie is opened by its family id "f" where it has one; the short-form video below has none
    // and falls back to its content id "c".
    EXPECT_EQ(
        Of<KavoVideo>(R"({"contentId": "c", "programType": "movie", "family": {"encodedFamilyId": "f"}})"),
        "MovieDetailsPage f"
    );
    EXPECT_EQ(Of<KavoVideo>(R"({"contentId": "c", "programType": "short-form"})"), "MovieDetailsPage c");
    EXPECT_EQ(
        Of<KavoVideo>(R"({"contentId": "c", "programType": "episode", "encodedSeriesId": "s"})"),
        "SeriesDetailsPage s"
    );
    // An episode of a studio show opens as an event under its own id "c" until the flag is set,
    // then as a series under the series id "s". The flag is read at each call, so the same
    // navigation_ gives both answers.
    const char* show =
        R"({"contentId": "c", "programType": "episode", "seriesType": "studio-show", "encodedSeriesId": "s"})";
    EXPECT_EQ(Of<KavoVideo>(show), "EventDetailsPage c");
    content_->IsLiveEpisodesOnSeriesDetailsEnabled = true;
    EXPECT_EQ(Of<KavoVideo>(show), "SeriesDetailsPage s studio");
    EXPECT_EQ(Of<KavoVideo>(R"({"contentId": "c", "programType": "supplement"})"), "VideoPage c");
    EXPECT_EQ(
        Of<KavoSeries>(R"({"encodedSeriesId": "s", "seriesType": "studio-show"})"),
        "SeriesDetailsPage s studio"
    );
    EXPECT_EQ(Of<KavoSeason>(R"({"seasonId": "s1"})"), "SeriesDetailsPage s1");
    // Starts only here, so the two alerts counted below belong to the unknown program type, which
    // still opens a page, and to the avatar, which opens none.
    const AlertLog alerts;
    EXPECT_EQ(Of<KavoVideo>(R"({"contentId": "c", "programType": "opera"})"), "VideoPage Vod c");
    EXPECT_EQ(Of<Avatar>(R"({"avatarId": "a"})"), "nothing");
    EXPECT_EQ(alerts.Lines.size(), 2);
}

TEST_F(Destinations, WhatIsLiveNowPlaysUnlessItsDetailsAreWanted) {
    // The same airing gives three answers: details while live airings are disabled, the player
    // once they are enabled, and details again when the caller forces them.
    const char* match = R"({"airingId": "a", "programType": "sports", "eventState": "MID"})";
    EXPECT_EQ(Of<Airing>(match), "EventDetailsPage a");
    content_->AreLiveAiringsEnabled = true;
    EXPECT_EQ(Of<Airing>(match), "VideoPage Live a");
    EXPECT_EQ(Of<Airing>(match, true), "EventDetailsPage a");
}

// Sport pages belong to another edition: their tiles must still lead somewhere.
TEST_F(Destinations, ACollectionWithoutAPageOfItsOwnOpensTheUsualOne) {
    services_.Navigation->MissingPages = {
        NavigationPage::SeeAllPage,
        NavigationPage::SportLeagueCollectionPage,
        NavigationPage::TeamSuperEventCollectionPage
    };
    const auto page = [this](const char* contentClass) {
        const auto collection = New<StandardCollection>();
        collection->CollectionGroup = New<CollectionGroup>();
        collection->CollectionGroup->ContentClass = contentClass;
        // The first slug is null on purpose: it has to be passed over and "it" taken from the
        // second.
        collection->CollectionGroup->Slugs = {nullptr, New<Slug>()};
        collection->CollectionGroup->Slugs[1]->Value = "it";
        return Describe(navigation_->GetDetailPageAndParameter(collection));
    };
    EXPECT_EQ(page("brand"), "BrandCollectionPage brand it");
    // The content class is compared with its case, so "Brand" is not known as "brand" and gets the
    // general page, with its class unchanged in the parameter.
    EXPECT_EQ(page("Brand"), "CollectionPage Brand it");
    for (const char* missing : {"sport", "league", "team", "marqueeEvent", "allSports", "allTeams"})
        EXPECT_EQ(page(missing), QString("CollectionPage %1 it").arg(missing));
    // With no page missing, the league gets its own page again, so the fallback above came from
    // the list and not from the class.
    services_.Navigation->MissingPages = {};
    EXPECT_EQ(page("league"), "SportLeagueCollectionPage league it");
    // Without a collection group there is neither class nor slug, and the general page must still
    // be found.
    EXPECT_EQ(Describe(navigation_->GetDetailPageAndParameter(New<StandardCollection>())), "CollectionPage");
}

TEST_F(Destinations, LinksLeadToTheSamePages) {
    const auto follow = [this](const char* link) {
        const auto info = ParseDeepLink(QUrl(link), Pryx::Config::AppIdentity::QuillonPlus);
        return info ? Describe(navigation_->GetDetail(info->Target)) : QString("nothing");
    };
    // The last part of the path chooses the tab: "extras" arrives as index 1.
    EXPECT_EQ(follow("quillonplus://movie_details/abc/extras"), "MovieDetailsPage abc tab1");
    EXPECT_EQ(follow("quillonplus://brand/harbour"), "BrandCollectionPage brand harbour");
    EXPECT_EQ(follow("quillonplus://video/abc"), "VideoPage abc");
    EXPECT_EQ(follow("quillonplus://franchise/sea"), "CollectionPage franchise sea");
    // Only the beginning is compared, because Describe appends the text of the parameter.
    EXPECT_TRUE(follow("quillonplus://edit-profiles").startsWith("ProfileSelectionPage"));
    const auto match = Title<KavoVideo>(R"({"contentId": "c", "programType": "sports"})");
    // A target may carry a title instead of a page, and then leads where the title itself would.
    EXPECT_EQ(Describe(navigation_->GetDetail({.Title = match})), "EventDetailsPage c");
}

TEST_F(Destinations, PlayingHandsTheTitleToTheVideoPage) {
    const auto episode =
        Title<KavoVideo>(R"({"contentId": "c", "programType": "episode", "seasonSequenceNumber": 2,
        "episodeSequenceNumber": 4, "text": {"title": {"full": {
            "program": {"default": {"content": "Low Tide"}}, "series": {"default": {"content": "Harbour Lights"}}}}}})"
        );
    navigation_->NavigateToVideoPage(
        episode, {.Intent = MediaPlaybackIntent::AutoPlay, .RemoveFromBackStack = true}
    );
    // The title is cached before the page changes. RemoveFromBackStack makes it a replacement
    // instead of a normal navigation.
    EXPECT_EQ(services_.Calls(), "Cache c, Replace by VideoPage");
    const auto video = services_.Navigation->LastParameter.To<VideoNavigation>();
    EXPECT_TRUE(video->Title.contains("Low Tide"));
    // For an episode the series becomes the subtitle, and the episode's own name is part of the
    // title.
    EXPECT_EQ(video->Subtitle, "Harbour Lights");
    EXPECT_EQ(video->PlaybackIntent, MediaPlaybackIntent::AutoPlay);
    navigation_->NavigateToVideoPage("c", MediaProductType::Live);
    // Calls returns only what has happened since it was last read. With just an id there is no
    // title to cache, so a single call remains.
    EXPECT_EQ(services_.Calls(), "Navigate VideoPage");
}

// ---- The history outlasts the process

TEST(NavigationParameterTest, AParameterComesBackAsItWasButWithoutSecrets) {
    // Has to come before the first write or read, which need the registered types to find their
    // way back from text.
    RegisterNavigationTypes();
    // Goes through real JSON text and not just through the value tree, so nothing can survive
    // merely because an object is shared.
    const auto keep = [](const Value& value) {
        return Ui::KnownTypes::Read(Json::Parse(Ui::KnownTypes::Write(value).Write()));
    };
    const auto video = New<VideoNavigation>();
    video->Id = "abc";
    video->GroupId = QUuid::createUuid();
    video->UpNextContent = New<UpNextContent>();
    video->UpNextContent->RunTime = 42min;
    // A parameter inside a parameter: its type must be restored as well, or the cast to
    // DetailsNavigation further down gives null.
    video->UpNextContent->SeeMoreDetails = New<NavigationDetail>();
    const auto details = New<DetailsNavigation>();
    details->TabIndex = 2;
    video->UpNextContent->SeeMoreDetails->Parameter = Value(details);
    const auto kept = keep(video).To<VideoNavigation>();
    ASSERT_TRUE(kept);
    EXPECT_EQ(kept->GroupId, video->GroupId);
    EXPECT_EQ(kept->UpNextContent->RunTime, TimeSpan(42min));
    EXPECT_EQ(kept->UpNextContent->SeeMoreDetails->Parameter.To<DetailsNavigation>()->TabIndex, 2);
    EXPECT_EQ(keep(ModalState::OffDeviceSuccess).As<ModalState>(), ModalState::OffDeviceSuccess);

    const auto assertions = New<PpuAssertionNavigation>();
    assertions->CurrentPassword = "hunter2";
    const auto email = New<AccountChangeEmailNavigation>();
    email->ActionGrant = "hunter2";
    const auto password = New<UpdatePasswordNavigation>();
    password->ActionGrant = "hunter2";
    // Wraps the email parameter, so the secret lies one level deeper and must be left out there
    // too.
    const auto around = New<NavigationDetail>();
    around->Parameter = Value(email);
    for (const Value& secret : {Value(assertions), Value(email), Value(password), Value(around)}) {
        EXPECT_FALSE(Ui::KnownTypes::Write(secret).Write().contains("hunter2"));
        // Leaving out the secret must not lose the parameter itself.
        EXPECT_FALSE(keep(secret).IsNull());
        EXPECT_FALSE(secret.ToText().contains("hunter2"));
    }
}

TEST(GlobalMenuTest, ANewMenuKeepsTheEntriesThatAreShown) {
    const StringServices& strings = StringServices::Current();
    Ui::ObservableList<GlobalMenuItem> shown;
    shown.Reset(MakeGlobalMenu(*strings.App, *strings.Accessibility));
    ASSERT_EQ(shown.Count(), 7);
    // Kept to compare identity: merging has to update this very object, not put the new one in its
    // place.
    const auto series = shown[4];
    const auto renewed = MakeGlobalMenu(*strings.App, *strings.Accessibility);
    renewed[4]->SetLabel("Serien");
    // Merge tells whether anything changed. The first time one label differs and it returns true;
    // the second time both menus are equal and it returns false.
    EXPECT_TRUE(Pryx::Core::Merge(shown, renewed));
    EXPECT_EQ(shown[4], series);
    EXPECT_EQ(series->Label(), "Serien");
    EXPECT_EQ(shown[3]->Label(), strings.App->nav_movies());
    EXPECT_FALSE(Pryx::Core::Merge(shown, renewed));
}

TEST(FailureTest, AnInvalidGrantIsFoundInsideOtherFailures) {
    using Kest::Sdk::ErrorReason;
    // Buries the reason two levels deep: a ServiceException inside an UnexpectedErrorException
    // inside an InvalidOperation. The search has to follow the inner failures to reach it.
    const auto failure = [](const char* description) {
        Kest::Sdk::Services::ServiceException inner;
        inner.Reasons = {New<ErrorReason>("invalid_grant", description)};
        const Kest::Sdk::UnexpectedErrorException service(Caught(std::make_exception_ptr(inner)));
        return Caught(std::make_exception_ptr(InvalidOperation(Caught(std::make_exception_ptr(service)))));
    };
    EXPECT_TRUE(IsAccountGrantInvalid(failure("invalid-token")));
    // The code "invalid_grant" alone is not enough; the description has to match as well.
    EXPECT_FALSE(IsAccountGrantInvalid(failure("something-else")));
    EXPECT_FALSE(IsAccountGrantInvalid({}));
    // An exception that carries no reasons gives an empty list instead of failing.
    EXPECT_TRUE(GetErrorReasons(Caught(std::make_exception_ptr(std::bad_alloc()))).empty());
}
