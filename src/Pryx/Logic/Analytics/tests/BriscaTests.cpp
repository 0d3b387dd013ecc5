/*
 * Checks what the two Brisca mappers send for an event, with a recorder in place of the user
 * activity service. The fixture passes an event through the current tracker and then the legacy
 * one, and flattens the recorded telemetry into one line of text that the tests compare. Both
 * mappers share one state service and one configuration, so the tests about links and playback
 * depend on the order of their calls. The last test drives the provider directly, with a fake HTTP
 * client that plays the validation service.
 */
#include "../Brisca/BriscaTrackingMapper.h"
#include "../Brisca/LegacyBriscaTrackingMapper.h"
#include "Fixtures.h"
#include "Kest/Sdk/Commerce/PaywallModels.h"
#include "Kest/Sdk/Errors/ApiExceptions.h"
#include "Pryx/Core/tests/LogLines.h"
#include "Pryx/Logic/Content/Presentation/ContentAssetContainer.h"
#include "Pryx/Logic/Navigation/MessageNavigation.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Tracking/EventNames.h"
#include "Pryx/Logic/Tracking/PlaybackExitedReason.h"
#include "Pryx/Logic/Tracking/TrackedGroup.h"
#include "Pryx/Testing/FakeServices.h"
#include "Pryx/Testing/LocalCatalogue.h"

using namespace Pryx;
using namespace Pryx::Logic;

namespace {
// Records the parameters of tracked events in the order of sending. The other calls of the
// interface do nothing.
struct Telemetry : Object, Kest::Sdk::UserActivity::IUserActivityApi {
    void TrackEvent(const QString& eventUrn, const Json& parameters) override {
        Sent.push_back(parameters);
        // Keeps the last two parts of the URN, so "a:b:impression:pageView" becomes
        // "impression:pageView". The name is stored beside the fields, not among them.
        Sent.back().Name = eventUrn.section(u':', -2);
    }
    void
    SendContentReward(const QString&, const QString&, Kest::Sdk::UserActivity::UserActivityAction, const QStringList&)
        override {}
    Task<> TrackExperimentExposureAsync(QString, CancellationToken) override { co_return; }

    std::vector<Json> Sent;
};

Ref<VirtualTileContainer> Buttons(TileContainerType type, const std::vector<TileElementType>& buttons) {
    const auto container = New<VirtualTileContainer>(type);
    for (const TileElementType button : buttons)
        container->Elements.Add(New<TileElement>(button));
    // Numbers the buttons from 0 in the order given; the expected element indexes rest on this.
    for (int index = 0; const auto& element : container->Elements)
        element->PositionIndex = index++;
    return container;
}

// Builds the variables of an event for a container whose elements are all in view. Entries in more
// are kept unless they use one of the four keys set here.
Values Seen(const Ref<VirtualTileContainer>& container, Values more = {}) {
    auto elements = Value::Items::Empty();
    for (const auto& element : container->Elements)
        elements.Add(element);
    more["container"] = container;
    more["visibleElements"] = elements;
    more["firstVisibleIndex"] = 0;
    // Two elements give the range 0 to 1; an empty container gives a last index of -1.
    more["lastVisibleIndex"] = int(elements.size()) - 1;
    return more;
}

// A movie with a distinct value for each id, so an expectation shows which id went into which
// field: f1 is the family, m1 the media, c1 the content and g1 the program.
Ref<KavoAsset> Film() {
    return FromJson<KavoVideo>(Json::Parse(
        R"({"type": "KavoVideo", "contentId": "c1", "programId": "g1", "programType": "movie", "contentType": "FULL",
            "mediaMetadata": {"mediaId": "m1"}, "family": {"encodedFamilyId": "f1"}})"
    ));
}

// GoogleTest builds a new fixture for each test, so changes to the configuration or to the
// remembered state do not leak from one test into another.
class BriscaTest : public testing::Test {
protected:
    // What is sent for an event: the name of each, and these of its fields.
    std::string Track(const char* eventUrn, const Values& variables, const QString& fields) {
        // Leaves just the telemetry of this call in the recorder.
        telemetry_->Sent.clear();
        // Trackers are made anew for each call, so whatever one call leaves behind for the next
        // has to live outside them. The current tracker goes first, which fixes the order of the
        // events in the result.
        current_->CreateBriscaTracker()->TrackEvent(eventUrn, WithGlobals(variables));
        legacy_->CreateBriscaTracker()->TrackEvent(eventUrn, WithGlobals(variables));
        QStringList events;
        for (const Json& event : telemetry_->Sent) {
            QStringList parts{event.Name};
            for (const QString& field : fields.split(u' ', Qt::SkipEmptyParts)) {
                const Json* value = event.Find(field);
                // A missing field shows as "-", text as it is, and other values as JSON without
                // quotes. An empty text therefore leaves nothing between two spaces, which tells
                // it apart from a missing field.
                parts += !value       ? QString("-")
                    : value->IsText() ? value->ToText()
                                      : QString(value->Write()).remove(u'"');
            }
            events += parts.join(u' ');
        }
        return events.join("; ").toStdString();
    }

    // Makes a row with a fixed id and title. Passing null for the set stands for a row that
    // belongs to no layout set, as with search results.
    Ref<ContentAssetContainer> Row(
        RowKind::Kind kind, const QString& style, const Ref<LayoutSet>& set = New<LayoutSet>()
    ) {
        const auto layout = New<LayoutContainer>();
        layout->Style = style;
        return New<ContentAssetContainer>(ContentAssetContainer::Options{
            .Kind = kind,
            .Id = "row1",
            .Title = "Harbour Lights",
            .Layout = layout,
            .LayoutSet = set,
            .Presenter = catalogue_.Presenter,
            .Configuration = catalogue_.Configuration->Content,
        });
    }

    // Members are initialized in the order of declaration, so the fakes and the configuration must
    // stay above needs_, and needs_ above the mappers.
    const LocalCatalogue catalogue_{New<CannedApi>()};
    Ref<Telemetry> telemetry_ = New<Telemetry>();
    Ref<FakeDeepLinks> links_ = New<FakeDeepLinks>();
    Ref<Testing::FakeNavigation> navigation_ = New<Testing::FakeNavigation>(New<Testing::CallLog>());
    Ref<Config::AnalyticsConfiguration> configuration_ = New<Config::AnalyticsConfiguration>();
    // Both mappers get the same references. A test can therefore change configuration_ or raise an
    // event on links_ or navigation_ and reach both of them.
    const BriscaTrackingMapperBase::Needs needs_{
        New<BriscaProvider>(BriscaProvider::Needs{.UserActivity = telemetry_, .Configuration = configuration_}
        ),
        New<BriscaStateService>(links_, navigation_),
        links_,
        configuration_
    };
    Ref<BriscaTrackingMapper> current_ = New<BriscaTrackingMapper>(needs_);
    Ref<LegacyBriscaTrackingMapper> legacy_ = New<LegacyBriscaTrackingMapper>(needs_);
};
} // namespace

// Covers pages whose name depends on a variable, such as the sign-in step, the entitlement, the
// PIN state or the type of message.
TEST_F(BriscaTest, APageIsNamedByItsState) {
    using Entitlement = Kest::Sdk::Paywall::AccountEntitlementContext;
    // Even a group made with defaults outweighs isTandroHost: with both present, the expected page
    // is the guest's.
    const auto guest = New<TrackedGroup>();
    // An empty Sent means that no event goes out, whereas a trailing space means one with an empty
    // page name. The spellings with capitals are the constants of PageNames and appear here for
    // the errored events.
    const struct {
        const char* Event;
        Values Variables;
        const char* Sent;
    } cases[]{
        {LogInPageUrns::PasswordEntryDisplayedUrn,
         {{"logInState", LogInState::Password}},
         "impression:pageView log_in__enter_password"},
        {LogInPageUrns::PageActivatedUrn, {}, "impression:pageView "},
        {NotEntitledPageUrns::PageActivatedUrn,
         {{"notEntitledContextKey", Entitlement::AccountExpiredEntitlement}},
         "impression:pageView restart_subscription"},
        {NotEntitledPageUrns::PageActivatedUrn, {}, "impression:pageView complete_subscription"},
        {ProfilePinPageUrns::PageActivatedUrn,
         {{"profilePinState", ProfilePinState::R21}},
         "impression:pageView age_verification__enter_pin"},
        {LicensePlatePageUrns::PageActivatedUrn,
         {{"isInSignUpMode", true}},
         "impression:pageView sign_up__license_plate"},
        {PasswordLicensePlatePageUrns::UpArrowClickedUrn,
         {{"isInLicensePlateSubView", false}},
         "engagement:interaction log_in__license_plate"},
        {TandroRoomPageUrns::PageActivatedUrn,
         {{"isTandroHost", true}},
         "impression:pageView host_tandro_room"},
        {TandroRoomPageUrns::PageActivatedUrn,
         {{"isTandroHost", true}, {"currentTandro", guest}},
         "impression:pageView guest_tandro_room"},
        {MessagePageUrns::PrimaryClickedUrn,
         {{"messageType", MessageType::KoreaVerifyAgeMessage}},
         "engagement:interaction age_verification__start"},
        {MessagePageUrns::SecondaryClickedUrn, {{"messageType", MessageType::KoreaVerifyAgeMessage}}, ""},
        {MessagePageUrns::SecondaryClickedUrn,
         {{"messageType", MessageType::RejoinTandro}},
         "engagement:interaction tandro_rejoin_modal"},
        {MessagePageUrns::PageActivatedUrn, {{"messageType", MessageType::UnexpectedError}}, ""},
        {UpNextPageUrns::PageActivatedUrn, {}, ""},
        {UpNextPageUrns::PageResumedUrn, {}, "impression:pageView video_player"},
        {LogInPageUrns::InvalidPasswordErrorUrn,
         {{"logInState", LogInState::Password}},
         "account:errored Log In - Enter Password"},
        {NotEntitledPageUrns::UnexpectedErrorUrn, {}, "purchase:errored Complete Subscription"},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Track(each.Event, each.Variables, "pageName"), each.Sent) << each.Event;
    // An empty page id is reported as "error" in both the id and the key, and a single experiment
    // token arrives as a list of one.
    EXPECT_EQ(
        Track(
            HomePageUrns::PageActivatedUrn,
            {{"pageId", ""}, {"experimentTokens", "abc"}},
            "pageId pageKey experimentKeys timestamp"
        ),
        "impression:pageView error error [abc] 2021-03-04T05:06:07.089Z"
    );
}

// A button is reported by its own name, except that one for a purchase is reported by the SKU of
// the product.
TEST_F(BriscaTest, AButtonIsKnownByItsNameAndPlace) {
    using enum TileElementType;
    // The play button comes first and gets index 0 with the id "play"; the unlock button gets
    // index 1, the id sku1 and a null name.
    const auto buttons = Buttons(TileContainerType::DetailsCallToAction, {PlayButton, UnlockNowButton});
    buttons->Asset = Film();
    EXPECT_EQ(
        Track(
            MovieDetailsPageUrns::ContainerViewedUrn,
            Seen(buttons, {{"productSku", "sku1"}}),
            "containerType containerKey elementsPerWidth elements"
        ),
        "impression:containerView menu_list details_cta 2 "
        "[{id:play,idType:button,name:play,index:0,mediaFormatType:KavoVideo},"
        "{id:sku1,idType:productSku,name:null,index:1,mediaFormatType:KavoVideo}]"
    );
    // No SKU is given this time, so the id is empty while its type remains productSku. The index 1
    // is the place of the unlock button in the container.
    EXPECT_EQ(
        Track(
            MovieDetailsPageUrns::UnlockNowClickedUrn,
            Seen(buttons, {{"tileElementType", UnlockNowButton}, {"contentAsset", Film()}}),
            "elementId elementIdType elementName elementIndex contentType programType contentKeys"
        ),
        "engagement:interaction  productSku - 1 full movie "
        "{contentId:c1,encodedSeriesId:null,encodedFamilyId:f1,"
        "mediaId:m1,collectionId:null,sportId:null,leagueId:null,teamId:null,programId:g1}"
    );
    // There is no container among the variables, so the type falls back to shelf, the vertical
    // position is left out and the index is -1.
    EXPECT_EQ(
        Track(
            SetMaturityPageUrns::ToggleOnClickedUrn,
            {{"tileElementType", ToggleOnButton}},
            "inputType inputValue containerType verticalPosition elementIndex"
        ),
        "engagement:input toggle off shelf - -1"
    );
    // A container with an activation error message sends nothing, although its button is in view.
    const auto failure = Buttons(TileContainerType::ActivationErrorMessage, {OkButton});
    EXPECT_EQ(Track(HomePageUrns::ContainerViewedUrn, Seen(failure), ""), "");
}

TEST_F(BriscaTest, ATileIsKnownByItsTitleAndTheButtonOfAHeroByItsPlace) {
    const QString fields =
        "containerType containerStyle bywSeedTitle elementType elementId elementName elementIndex";
    // Clicks a film at place 4 of the row. The source tells whether the press came from the tile
    // itself or from a button embedded in it.
    const auto click = [&](const Ref<ContentAssetContainer>& row, std::optional<CommandSource> source) {
        const auto tile = New<ContentAsset>(Film(), row->Context());
        tile->PositionIndex = 4;
        tile->CommandSource = source;
        const Values variables{
            {"contentAsset", tile},
            {"visibleElements", Value::Items{tile}},
            {"contentConfiguration", catalogue_.Configuration->Content},
            {"language", "zh-TW"},
        };
        return Track(HomePageUrns::AssetClickedUrn, variables, fields);
    };
    // Renames the shelf in the configuration, so the expected "rail" proves that the container
    // type is taken from there.
    configuration_->Brisca->StringValues->ContainerTypes->Shelf = "rail";
    const auto shelf = Row(RowKind::Shelf, "becauseYouSet");
    // A row of the style becauseYouSet also sends its title as the seed, with the language zh-TW
    // reported as zh-Hant. The rows of other styles below leave the seed out.
    const char* ofShelf = "engagement:interaction rail becauseYouSet {contentTitle:Harbour "
                          "Lights,language:zh-Hant} tile f1 - 4";
    EXPECT_EQ(click(shelf, {}), ofShelf);
    EXPECT_EQ(click(shelf, CommandSource::EmbeddedPlayButton), ofShelf); // it has no such button
    // Without a layout set the style is not reported, although the row has one.
    const auto found = Row(RowKind::Grid, "editorial", nullptr);         // by a search
    EXPECT_EQ(click(found, {}), "engagement:interaction grid - - tile f1 - 4");

    const auto hero = Row(RowKind::SingleHero, "heroSingle");
    // The hero's first container is given its asset and buttons by hand. The type passed to
    // Buttons does not matter, because just the elements are taken over.
    const auto buttons = hero->TileContainers[0].As<VirtualTileContainer>();
    buttons->Asset = Film();
    buttons->Elements =
        Buttons({}, {TileElementType::ContentAssetPlayButton, TileElementType::ContentAssetDetailsButton})
            ->Elements;
    // The index is now that of the button, 0 for play and 1 for details, and not the tile's 4.
    // Play keeps the id of the film, while details is known by its own name.
    EXPECT_EQ(
        click(hero, CommandSource::EmbeddedPlayButton),
        "engagement:interaction hero heroSingle - button f1 - 0"
    );
    EXPECT_EQ(
        click(hero, CommandSource::EmbeddedDetailsButton),
        "engagement:interaction hero heroSingle - button details details 1"
    );
}

// Follows one deep link through a sequence of events; each expectation depends on the calls before
// it.
TEST_F(BriscaTest, ALinkCountsOnceAndItsInteractionWaitsForItsContainer) {
    const auto player = Buttons(TileContainerType::VideoPlayer, {TileElementType::VirtualPlayButton});
    const auto other = Buttons(TileContainerType::VideoPlayerUpNext, {});
    const Values page{
        {"deepLink", QUrl("q://video/1")}, {"container", player}, {"currentPage", NavigationPage::VideoPage}
    };
    // The first page view carries the link as its referrer and is followed by a separate lifecycle
    // event for the link.
    const char* first = "impression:pageView q://video/1; lifecycle:app-deeplink q://video/1";
    EXPECT_EQ(Track(VideoPageUrns::PageActivatedUrn, page, "referrer"), first);
    // The same event with the same link sends neither the referrer nor the lifecycle event again.
    EXPECT_EQ(Track(VideoPageUrns::PageActivatedUrn, page, "referrer"), "impression:pageView -");
    // Viewing a different container leaves the waiting interaction in place.
    EXPECT_EQ(Track(VideoPageUrns::ContainerViewedUrn, Seen(other), ""), "impression:containerView");
    // The container that was named in the page event releases the interaction, reported as a press
    // of its invisible play button. A second view of it, below, sends no further one.
    EXPECT_EQ(
        Track(VideoPageUrns::ContainerViewedUrn, Seen(player), "interactionType elementId elementIdType"),
        "impression:containerView - - -; engagement:interaction deeplink play invisible"
    );
    EXPECT_EQ(Track(VideoPageUrns::ContainerViewedUrn, Seen(player), ""), "impression:containerView");
    // A new navigation by link makes the link count again, even though its address has not
    // changed.
    links_->DeepLinkNavigated.Raise({});
    EXPECT_EQ(Track(VideoPageUrns::PageActivatedUrn, page, "referrer"), first);
}

// Walks through the life of an interaction id: made by a press, kept during playback, dropped on
// leaving, and made in advance when playback ends without a known press.
TEST_F(BriscaTest, APlaybackEndsWithTheIdOfThePressThatBeganIt) {
    // Raises the navigation event by hand, since the fake service stands in for real page changes.
    const auto navigate = [&](NavigationPage page) {
        navigation_->Navigated.Raise({NavigationFrame::MainFrame, page});
    };
    const auto idOf = [&](const char* event, const Values& variables) {
        Track(event, variables, "");
        // at() throws when nothing was sent, so the test fails there instead of reading past the
        // end.
        return telemetry_->Sent.at(0)[u"interactionId"].ToText();
    };
    const Values end{
        {"playbackSessionId", "ps1"},
        {"playbackExitReason", PlaybackExitedReason::MediaEnded},
        {"playbackPosition", 90900ms},
        {"contentAsset", Film()},
    };
    const QString pressed = idOf(MovieDetailsPageUrns::PlayClickedUrn, {});
    // Neither the video page nor the up-next page makes the id forgotten, so the end of playback
    // still carries that of the press.
    navigate(NavigationPage::VideoPage);
    navigate(NavigationPage::UpNextPage);
    EXPECT_EQ(idOf(VideoPageUrns::PlaybackEndedUrn, end), pressed);
    navigate(NavigationPage::HomePage);
    // After the move to the home page the remembered id no longer applies, but an id that the
    // event brings along is used as it is.
    Values late = end; // it had to wait for a variable
    late["interactionId"] = pressed;
    EXPECT_EQ(idOf(VideoPageUrns::PlaybackEndedUrn, late), pressed);
    // With no press to refer to, the end of playback gets a new id. The next press takes over that
    // same id, and the press after it gets another.
    const QString reserved = idOf(VideoPageUrns::PlaybackEndedUrn, end);
    EXPECT_NE(reserved, pressed);
    EXPECT_EQ(idOf(MovieDetailsPageUrns::PlayClickedUrn, {}), reserved);
    EXPECT_NE(idOf(MovieDetailsPageUrns::PlayClickedUrn, {}), reserved);

    // The position is sent in whole seconds, rounded down: 90900 ms becomes 90.
    EXPECT_EQ(
        Track(VideoPageUrns::PlaybackEndedUrn, end, "exitReason playheadPosition mediaId"),
        "playback:exited playedToEnd 90 m1"
    );
    // Without its variables the end of playback is not sent at all.
    EXPECT_EQ(Track(VideoPageUrns::PlaybackEndedUrn, {}, ""), "");
}

// Reports a failure at two levels: the key comes from the outer exception, the details from the
// service exception inside it.
TEST_F(BriscaTest, AFailureTellsWhatTheServiceSaid) {
    Kest::Sdk::ServiceException refusal("refused", 1, "No.", {});
    refusal.Reasons = {New<Kest::Sdk::ErrorReason>("A1", "one"), New<Kest::Sdk::ErrorReason>("B2", "two")};
    // Wraps the refusal as the application would, which makes the mapper look through the cause to
    // find the code, the message and the reasons.
    const Caught failure =
        std::make_exception_ptr(InvalidOperation(Caught(std::make_exception_ptr(refusal))));
    // The load time is sent in rounded milliseconds: 1499600 microseconds are 1499.6 ms and become
    // 1500. The reasons keep their order.
    EXPECT_EQ(
        Track(
            WelcomePageUrns::PurchaseErrorUrn,
            {{"exception", New<TrackedFailure>(failure)},
             {"pageLoadTime", 1499600us},
             {"subscriptionSku", "k"}},
            "fullLoadTime sku errorLocalizationKey errorData"
        ),
        "purchase:errored 1500 k invalidoperation {source:sdk,errorMessage:No.,serviceErrorCode:refused,"
        "serviceErrorData:[{errorCode:A1,description:one},{errorCode:B2,description:two}]}"
    );
}

// Sets the patterns before the first call to Track, so the trackers made there already see them.
TEST_F(BriscaTest, TheKillSwitchSparesItsExceptions) {
    auto& killSwitch = *configuration_->Brisca->AnalyticsKillswitches;
    killSwitch.DisabledNamespacePatterns = {"^app:page:search", "Home", "error:welcome"};
    // An exception outweighs a pattern that disables the event: the start of a search goes out
    // while the activation of the search page does not.
    killSwitch.DisabledNamespaceExceptionPatterns = {"Started$"};
    EXPECT_EQ(Track(SearchPageUrns::PageActivatedUrn, {}, ""), "");
    EXPECT_EQ(Track(WelcomePageUrns::PurchaseErrorUrn, {}, ""), "");
    EXPECT_EQ(
        Track(SearchPageUrns::SearchStartedUrn, {{"searchTerm", "harb"}}, "inputValue"),
        "engagement:input harb"
    );
    // The pattern "Home" does not stop the activation of the home page.
    EXPECT_EQ(Track(HomePageUrns::PageActivatedUrn, {}, ""), "impression:pageView");
}

TEST(BriscaValidationTest, TellsDevelopersWhatTheBackEndFindsWrong) {
    // Notes the address and body of the request and returns the answer prepared by the test,
    // without any network.
    struct Validator : Object, System::IHttpClient {
        Task<Ref<System::HttpResponse>> Send(System::HttpRequest request, CancellationToken, System::Until)
            override {
            Asked = request.Url.toString() + ' ' + request.Body;
            co_return Answer;
        }
        QString Asked;
        Ref<System::HttpResponse> Answer;
    };
    const auto validator = New<Validator>();
    const auto configuration = New<Config::AnalyticsConfiguration>();
    // Validation has to be switched on in the configuration, with an address to ask.
    configuration->Brisca->IsEventValidationEnabled = true;
    configuration->Brisca->ValidationUrl = "http://localhost/validate/event";
    const auto provider =
        New<BriscaProvider>(BriscaProvider::Needs{New<Telemetry>(), validator, configuration});
    // Covers acceptance, a readable refusal, a refusal whose body is broken JSON, and a failing
    // service. In the last case the body is just as broken, but the status code is what gets told.
    const struct {
        int Status;
        const char* Body;
        const char* Told;
    } cases[]{
        {200, "", ""},
        {400, R"({"EventUrn": "urn:x", "Error": {"Message": "No page."}})", "Error: BRISCA validation failure"
        },
        {400, "{", "Failed to deserialize BRISCA validation message."},
        {404, "{", "Warning: BRISCA validation service failed with status code 404"},
    };
    for (const auto& [status, body, told] : cases) {
        // Both logs are created inside the loop, so a case sees no lines from the one before.
        const Testing::AlertLog alerts;
        const LogLines log(Core::LogLevel::Warning);
        validator->Answer = New<Response>(status, body);
        provider->TrackEvent("urn:x", BriscaTrackingCategory::Impression, {{"pageName", "home"}});
        // TrackEvent does not return a task to wait for, so the pending validation is given a turn
        // to finish before the checks.
        RunToEnd(NextTurn());
        // The URN travels in the query with its colon escaped, so urn:x becomes urn%3Ax, and the
        // parameters form the body.
        EXPECT_EQ(
            validator->Asked.toStdString(),
            R"(http://localhost/validate/event?type=urn%3Ax {"pageName":"home"})"
        );
        const QString lines = (log.Lines() + alerts.Lines).join('\n');
        // Searching for an empty text succeeds in any string, so the accepted event needs this
        // separate check that nothing was told.
        EXPECT_EQ(lines.isEmpty(), !*told) << lines.toStdString();
        EXPECT_TRUE(lines.contains(told)) << lines.toStdString();
    }
}
