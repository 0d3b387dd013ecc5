/*
 * Takes pictures of the pages and modals for a person to look at, in several window sizes, device
 * families and languages. Each test starts the application in the current Form, brings the local
 * service and the application into the state wanted, and calls Save or SaveModal. Save waits until
 * the page, the modals and the visible pictures are there, then names the file after the form and
 * the page. The steps within a test build on one another: faults, purchases and changes of profile
 * stay in force for the pictures that follow. Without PICTURES in the environment each test is
 * skipped.
 */
#include "ApplicationTest.h"
#include "LocalService/Accounts/People.h"
#include "LocalService/Accounts/Phone.h"
#include "Pryx/Config/FeatureConfiguration.h"
#include "Pryx/Logic/Account/ProfileService.h"
#include "Pryx/Logic/CoViewing/ITandroService.h"
#include "Pryx/Logic/Navigation/ModalService.h"
#include "Pryx/Logic/Navigation/NavigationService.h"
#include "Pryx/Logic/Navigation/Parameters/AccountParameters.h"
#include "Pryx/Logic/Navigation/Parameters/BrowsingParameters.h"
#include "Pryx/Logic/Navigation/Parameters/ProfileParameters.h"
#include "Pryx/Logic/Navigation/Parameters/RoomParameters.h"
#include "Pryx/Logic/Navigation/Parameters/SignInParameters.h"
#include "Pryx/Logic/Shell/IMessageService.h"
#include "Pryx/Logic/Shell/IStartupService.h"
#include "Pryx/Logic/Shell/MessageViewModel.h"
#include "Pryx/Logic/Shell/NotificationService.h"
#include "Pryx/Logic/Strings/AppStrings.h"
#include "Pryx/Logic/Strings/LocalizationService.h"
#include "Pryx/UI/Common/PictureView.h"

using namespace Pryx::Logic;

namespace {
// One way of showing the application. Name begins the names of the picture files, so it has to
// differ between forms.
struct Form {
    const char* Name;
    QSize Window;
    System::DeviceFamily Family;
    const char* Language;
};

constexpr auto Desktop = System::DeviceFamily::Desktop;
constexpr auto TenFoot = System::DeviceFamily::TenFoot;
const Form Forms[]{
    {"desktop", {1920, 1080}, Desktop, "en"},
    {"small", {1000, 640}, Desktop, "en"},
    {"tenfoot", {1920, 1080}, TenFoot, "en"},
    {"german", {1920, 1080}, TenFoot, "de"},
    {"german-small", {1000, 640}, Desktop, "de"}, // the largest texts for the least room
};

// Found by GoogleTest through the namespace of Form, so that messages name the form instead of
// listing its bytes.
void PrintTo(const Form& form, std::ostream* out) {
    *out << form.Name;
}
} // namespace

// For looking at: ./pictures takes them.
class PagePictures : public ApplicationTest, public testing::WithParamInterface<Form> {
protected:
    void StartInItsForm() {
        // The family and the language of the system are set before Start, because the first pages
        // already depend on them.
        System::Machine::Current().Device.Family = GetParam().Family;
        qputenv("LANGUAGE", GetParam().Language); // pages without a profile speak that of the system
        Start();
        ASSERT_TRUE(Shows("New this month"));
        app_->Window().showNormal(); // the screen of the tests is small
        app_->Window().resize(GetParam().Window);
        const auto profiles = app_->Services().Resolve<IProfileService>();
        const auto profile = RunToEnd(profiles->GetActiveProfileAsync({}));
        // The signed-in pages go by the language of the profile, so the form's language has to be
        // stored there as well.
        profile->ApplicationLanguage = GetParam().Language;
        RunToEnd(profiles->UpdateProfileAsync(profile, {}));
    }

    // Sets the language by hand after the logout, since the profile that carried it is no longer
    // active.
    void SignOut() const {
        RunToEnd(app_->Services().Resolve<IStartupService>()->TryLogoutAsync());
        const auto localization = app_->Services().Resolve<ILocalizationService>();
        RunToEnd(localization->SetPreferredUiLanguageAndResourcesAsync(GetParam().Language, {}));
    }

    // Opens, saves and closes one modal. It returns only when the opening task has ended, so a
    // caller may reuse or change the parameter object for the next. The name comes from the enum:
    // ContentDialog in the form "small" gives "small-contentdialog".
    void SaveModal(ModalView view, const Value& parameter = {}) {
        const auto modals = app_->Services().Resolve<IModalService>();
        const auto shown = modals->OpenAsync<Ui::PageViewModel>(view, parameter);
        Save(NameOf(view).toLower());
        modals->CloseAllViews();
        RunToEnd(Settle(shown));
    }

    void Save(const QString& page) {
        // The page before may still be activated; without a turn in between the check below could
        // be satisfied by it at once.
        RunToEnd(NextTurn());
        // A failed page is finished too: some pictures are meant to show just that.
        const auto isThere = [](const auto& viewModel) {
            const auto state = viewModel->ActivationState();
            return state == Ui::Activation::Activated || state == Ui::Activation::Failed;
        };
        // The result is not checked, so after the time limit the picture is taken as things are.
        // The inner variable page hides the parameter, which is used again for the name of the
        // file.
        Testing::Driver::WaitUntil([&] {
            const auto page = app_->Services().Resolve<INavigationService>()->GetCurrentPageInstance();
            return isThere(page->GetViewModel()) &&
                std::ranges::all_of(app_->Services().Resolve<IModalService>()->GetAllViews(), isThere) &&
                HasItsPictures(*app_->Window().contentItem());
        });
        user_->SavePicture(QString(GetParam().Name) + '-' + page);
    }

private:
    // Walks the visible items and is false as long as one picture within the window is still on
    // its way. A missing one counts as finished, as it will not come. One outside does too: in a
    // window 1080 high, a picture that begins at 1100 is not waited for.
    bool HasItsPictures(const QQuickItem& item) const {
        if (!item.isVisible())
            return true;
        if (const auto* picture = dynamic_cast<const Pryx::UI::PictureView*>(&item)) {
            const QRectF place = picture->mapRectToScene(picture->boundingRect());
            return picture->IsReady() || picture->IsMissing() ||
                !place.intersects(QRectF({}, app_->Window().size()));
        }
        const auto children = item.childItems();
        return std::ranges::all_of(children, [this](auto* child) { return HasItsPictures(*child); });
    }
};

TEST_P(PagePictures, OfLoadingPages) {
    // Asks whether the variable exists, so even an empty value turns the pictures on.
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    // Set after the start, which would otherwise be held up as well.
    AddFault(R"({"where": "content/*", "delay": 5})");
    const auto navigation = app_->Services().Resolve<INavigationService>();
    const auto movies = New<ContentTypeLandingNavigation>();
    const auto title = New<DetailsNavigation>();
    title->Id = "copper-moon-rising";
    const std::tuple<const char*, NavigationPage, Value> pages[]{
        {"watchlist", NavigationPage::WatchlistPage, {}},
        {"movies", NavigationPage::QuillonPlusContentTypeLandingPage, movies},
        {"details", NavigationPage::MovieDetailsPage, title},
    };
    for (const auto& [name, page, parameter] : pages) {
        navigation->NavigateToPage(page, parameter);
        // Goes past Save on purpose, as that would wait until the page has loaded and the loading
        // state is gone.
        user_->SavePicture(QString(GetParam().Name) + "-loading-" + name);
    }
}

TEST_P(PagePictures, OfRows) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    navigation->NavigateToPage(NavigationPage::HomePage, {}, true);
    Save("home");
    // Each turn goes one row down and one item to the right, so the pictures also show rows that
    // have scrolled.
    for (int row = 1; row <= 4; ++row) {
        user_->Press({Qt::Key_Down, Qt::Key_Right});
        Save("home-" + QString::number(row));
    }
    // Six presses are more than the four to the right above, so the focus runs past the beginning
    // of the row into the menu.
    for (int i = 0; i < 6; ++i)
        user_->Press(Qt::Key_Left);
    Save("menu");
    user_->Press(Qt::Key_Right);

    navigation->NavigateToPage(NavigationPage::WatchlistPage);
    Save("watchlist-empty");
    // Filled in the service, behind the application's back. The way through the home page makes
    // the watchlist be opened anew, and "home-again" shows that page with the list filled.
    service_->State.Accounts[0]->Profiles[0]->Watchlist = {
        "copper-moon-rising",
        "the-varn-ferry",
        "low-orbit",
        "brass-monkeys",
        "harbour-of-glass",
        "tin-can-alley",
        "the-pearl-interpreter",
        "deep-field"
    };
    navigation->NavigateToPage(NavigationPage::HomePage);
    Save("home-again");
    navigation->NavigateToPage(NavigationPage::WatchlistPage);
    Save("watchlist");
    const auto collection = New<CollectionNavigation>();
    collection->Slug = "the-sea-the-sea";
    collection->ContentClass = "editorial";
    navigation->NavigateToPage(NavigationPage::CollectionPage, collection);
    Save("collection");
    user_->Press({Qt::Key_Down, Qt::Key_Down});
    Save("collection-scrolled");

    navigation->NavigateToPage(NavigationPage::SearchPage);
    Save("search");
    // Stays in force to the end, so the notification, the messages and the dialog are shown above
    // a home page that could not load. Pictures that need content belong before this line.
    AddFault(R"({"where": "content/*", "status": 503})");
    navigation->NavigateToPage(NavigationPage::HomePage);
    Save("away");
    app_->Services().Resolve<INotificationService>()->OpenNotification(NotificationType::Offline);
    Save("notification");
    const auto messages = app_->Services().Resolve<IMessageService>();
    for (const MessageType type :
         {MessageType::LeaveTandro, MessageType::R21AgePrompt, MessageType::KoreaVerifyAgeMessage}) {
        // Cancelling closes the message without an answer to it. Its task is then awaited, so that
        // the next message doesn't open while this one is still closing.
        const CancellationSource closing;
        const auto message = messages->ShowAsync(type, closing.Token());
        Save("message-" + NameOf(type).toLower());
        closing.Cancel();
        RunToEnd(Settle(message));
    }
    // Made by hand, so its texts stay English in the German forms too.
    const auto question = New<MessageViewModel>();
    question->SetTitle("A question");
    question->SetMessage("With what there is to know before one answers it.");
    question->SetPrimaryButtonContent("Go on");
    question->SetSecondaryButtonContent("Cancel");
    SaveModal(ModalView::ContentDialog, question);
}

TEST_P(PagePictures, OfTheShowcase) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    navigation->NavigateToPage(NavigationPage::HomePage, {}, true);
    Save("hero");
    // Down leaves the hero for the row below it, and Return opens the item focused there. The
    // picture is taken on the brand's page before anything on it is touched.
    user_->Press({Qt::Key_Down, Qt::Key_Return});
    Save("brand-entrance");
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
    Save("brand");
    navigation->NavigateToPage(
        NavigationPage::QuillonPlusContentTypeLandingPage, New<ContentTypeLandingNavigation>()
    );
    Save("movies");
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
    Save("movies-scrolled");
    navigation->NavigateToPage(NavigationPage::OriginalsPage);
    Save("originals");
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
    Save("originals-carousel");
}

TEST_P(PagePictures, OfDetails) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    // The name is given by hand because the same page is taken with many titles, and the name of
    // the page alone would overwrite the pictures before.
    const auto open = [this](NavigationPage page, const QString& id, const QString& name) {
        const auto parameter = New<DetailsNavigation>();
        parameter->Id = id;
        app_->Services().Resolve<INavigationService>()->NavigateToPage(page, parameter);
        Save("details-" + name);
    };
    // Goes down after choosing the tab, so that the picture shows its content with the focus in
    // it.
    const auto showTab = [this](const char* tab, const QString& name) {
        Choose(tab);
        user_->Press(Qt::Key_Down);
        Save("details-" + name);
    };
    using enum NavigationPage;
    // Both are given a position before they are opened: the film for "resume" and an episode of
    // the second season for "series". "tin-can-alley" has none and is the series not yet begun.
    for (const char* begun : {"copper-moon-rising", "the-varn-ferry.s2.e4"})
        service_->State.Accounts[0]->Profiles[0]->Remember(begun, 21s, 60s, 50s);
    open(MovieDetailsPage, "copper-moon-rising", "resume");
    open(MovieDetailsPage, "the-pearl-interpreter", "imax");
    showTab("Tab0", "related");
    showTab("Tab1", "extras");
    showTab("Tab2", "versions");
    showTab("Tab3", "facts");
    open(MovieDetailsPage, "brass-monkeys", "movie");
    showTab("Tab3", "advisory");
    open(MovieDetailsPage, "the-long-division", "coming");
    open(MovieDetailsPage, "zero-summer", "early-access-coming");
    open(MovieDetailsPage, "harbour-of-glass", "early-access");
    // The same title was taken just before; the purchase is the one thing that differs between the
    // two pictures.
    service_->State.Accounts[0]->Bought.Add("harbour-of-glass");
    open(MovieDetailsPage, "harbour-of-glass", "early-access-bought");
    open(SeriesDetailsPage, "tin-can-alley", "series-new");
    open(SeriesDetailsPage, "the-varn-ferry", "series");
    user_->Press({Qt::Key_Down, Qt::Key_Down, Qt::Key_Right});
    Save("details-episodes");
    open(EventDetailsPage, "harbour-cup-final-northgate-rovers-v-saltmarsh-athletic", "event-live");
    open(EventDetailsPage, "iron-ridge-mountain-stage", "event-coming");
    open(EventDetailsPage, "city-sprint-championships-day-two", "event-over");
    open(EventDetailsPage, "the-long-night-regatta", "event");
    // One object serves for both modals. Its Id may be changed because SaveModal has closed the
    // first by then.
    const auto inModal = New<DetailsNavigation>();
    inModal->Id = "copper-moon-rising";
    SaveModal(ModalView::MovieDetailPage, inModal);
    inModal->Id = "the-varn-ferry";
    SaveModal(ModalView::SeriesDetailPage, inModal);

    const auto profiles = app_->Services().Resolve<IProfileService>();
    // Switches to a child's profile for the last two pictures. Nothing switches back, so pictures
    // for an adult belong above.
    for (const auto& profile : RunToEnd(profiles->GetProfilesAsync({})))
        if (profile->IsKidsModeEnabled)
            RunToEnd(profiles->SetActiveProfileAsync(profile, {}, {}));
    open(MovieDetailsPage, "run-marigold", "early-access-child");
    open(MovieDetailsPage, "low-orbit", "restricted");
}

TEST_P(PagePictures, OfProfiles) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    // Set before the start, so that the application reads the profile with this rating.
    service_->State.Accounts[0]->Profiles[0]->Rating = "TV-14"; // so that there is a higher one to offer
    StartInItsForm();
    firstProfile_.reset();
    const auto profile = app_->Services().Resolve<IProfileService>()->ActiveProfile();
    const auto decision = New<UpdateMaturityNavigation>();
    decision->ShowMaturityDecision = true;
    // Named by hand, as the page of the wall is taken twice, with and without the decision.
    const std::tuple<const char*, NavigationPage, Value> pages[]{
        {"wall", NavigationPage::UpdateMaturityRatingPage, {}},
        {"wall-decision", NavigationPage::UpdateMaturityRatingPage, decision},
        {"serviceunavailablepage", NavigationPage::ServiceUnavailablePage, {}},
        {"profileselectionpage", NavigationPage::ProfileSelectionPage, {}},
    };
    for (const auto& [name, page, parameter] : pages) {
        app_->Services().Resolve<INavigationService>()->NavigateToPage(page, parameter);
        Save(name);
    }
    const auto password = New<PasswordLicensePlateNavigation>();
    password->PasswordLicensePlateState = PasswordLicensePlateState::UpdatedMaturityRating;
    const auto avatars = New<AvatarSelectionNavigation>();
    avatars->Profile = profile;
    avatars->AvatarId = profile->AvatarId;
    const auto pin = New<ProfilePinNavigation>();
    pin->Profile = profile;
    using enum ModalView;
    // An empty value stands for a page that needs no parameter. The modals for editing, avatar and
    // PIN share the profile that is active, and are shown one at a time.
    const std::pair<ModalView, Value> modals[]{
        {AddProfilePage, {}},
        {EditProfilePage, profile},
        {AvatarSelectionPage, avatars},
        {UiLanguageSelectionPage, QString(GetParam().Language)},
        {ProfilePinPage, pin},
        {KidProofExitPage, {}},
        {PasswordLicensePlatePage, password},
        {AgeVerificationPage, New<AgeVerificationNavigation>()},
        {CreateProfilePinPage, New<CreateProfilePinNavigation>()},
        {CreateProfilePinGatePage, {}},
        {AddProfilePinGatePage, {}},
        {AddProfileUpdateMaturityRatingPage, profile},
        {SetMaturityForOthersPage, {}},
        {MaturityRatingConfirmationPage, New<MaturityRatingConfirmationNavigation>()},
    };
    for (const auto& [view, parameter] : modals)
        SaveModal(view, parameter);
}

TEST_P(PagePictures, OfALargeFamily) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    // The profiles are added to the account before the application starts and reads it.
    for (const char* name : {"Ada", "Bo"})
        LocalService::AddProfile(*service_->State.Accounts[0], name, Json::Object());
    StartInItsForm();
    firstProfile_.reset();
    app_->Services().Resolve<INavigationService>()->NavigateToPage(NavigationPage::ProfileSelectionPage);
    Save("profileselectionpage-family");
}

TEST_P(PagePictures, OfSigningIn) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    // Taken while Robin is still signed in; the pages of the login need the logout that follows.
    const auto consent = New<MarketingOptInNavigation>();
    consent->Email = "robin@quillon.example";
    navigation->NavigateToPage(NavigationPage::MarketingOptInPage, consent);
    Save("consent");
    SignOut();
    navigation->NavigateToPage(NavigationPage::LogInPage);
    Save("login");
    // The line break submits the text. It is refused and stays in the field for the picture.
    Type("nobody\n");
    Save("login-refused");
    // One backspace for each of the six letters of "nobody", which must be gone before the address
    // is typed.
    Type("\b\b\b\b\b\brobin@quillon.example\n");
    Save("login-password");
    Type("wrong\n");
    Save("login-password-refused");
    const auto code = New<OneTimePassCodeNavigation>("robin@quillon.example");
    SaveModal(ModalView::OneTimePassCodePage, code);
    const auto password = New<UpdatePasswordNavigation>();
    // A made-up grant is enough, since the page is only shown and no password is sent.
    password->ActionGrant = "grant";
    password->IsLoggingIn = true;
    SaveModal(ModalView::UpdatePasswordPage, password);
}

TEST_P(PagePictures, OfSubscriptions) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    const auto offer = New<EarlyAccessPurchaseNavigation>();
    offer->MediaId = offer->EncodedFamilyId = "harbour-of-glass";
    offer->Region = "US";
    // The picture comes from the local service, like the rest of the content.
    offer->BackgroundImageUri = service_->Url("/v1/variant/quillon/welcome/scale?width=1920&format=jpeg");
    navigation->NavigateToPage(NavigationPage::EarlyAccessPurchasePage, offer);
    Save("early-access-purchase");
    for (const auto standing :
         {LocalService::Standing::Never, LocalService::Standing::OnHold, LocalService::Standing::Expired}) {
        // The standing is changed in the service and the page opened again for each, which gives
        // "not-entitled-never", "not-entitled-onhold" and "not-entitled-expired".
        service_->State.Accounts[0]->Standing = standing;
        navigation->NavigateToPage(NavigationPage::NotEntitledPage);
        Save("not-entitled-" + NameOf(standing).toLower());
    }
}

TEST_P(PagePictures, OfOtherDevices) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    // The two modals about success are taken while somebody is signed in, before the logout that
    // the code and the welcome page need.
    SaveModal(ModalView::OffDeviceSuccessPage);
    SaveModal(ModalView::TvConnectSuccessPage);
    SignOut();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    navigation->NavigateToPage(NavigationPage::LicensePlatePage);
    Save("code");
    navigation->NavigateToPage(NavigationPage::WelcomePage);
    Save("welcome");
    const auto phone = New<LocalService::Phone>(*service_);
    RunToEnd(phone->StartAsync());
    // The phone is asked only after it has paired, so the question isn't on the screen right after
    // StartAsync.
    ASSERT_TRUE(Testing::Driver::WaitUntil([&] { return phone->Heard.contains("login.request"); }));
    Save("phone-asked");
    // Any password will do: it is tried when the user chooses to log in, and the test stops at
    // that question.
    const Json credentials = LocalService::Fields({{"email", "robin@quillon.example"}, {"password", "any"}});
    RunToEnd(phone->SendAsync(phone->Envelope("login.granted", credentials)));
    Save("phone-granted");
}

TEST_P(PagePictures, OfTheDebugPage) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    app_->Activate({.Link = QUrl("x-callback-url:/debug?key=local")});
    ASSERT_TRUE(Shows("Debug"));
    // Visiting the watchlist writes the line into the log that is chosen next, which gives the
    // picture a selected entry.
    app_->Services().Resolve<INavigationService>()->NavigateToPage(NavigationPage::WatchlistPage);
    ASSERT_TRUE(Choose("WatchlistPageViewModel activated"));
    Save("debug-log");
    for (const QString section : {"Content", "Switches", "Start"}) {
        Choose(section);
        Save("debug-" + section.toLower());
    }
    // The second choice opens a prompt as a modal. It is closed below, so that it doesn't lie
    // beneath the next one.
    ASSERT_TRUE(Choose("Plenar File") && Choose("Verbose log"));
    Save("debug-prompt");
    app_->Services().Resolve<IModalService>()->CloseAllViews();
    SaveModal(ModalView::TestHarnessPage);
}

TEST_P(PagePictures, OfSettings) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    // The variant keeps a second picture of the same page apart: AccountPage gives "accountpage"
    // and later "accountpage-notices".
    const auto show = [&](NavigationPage page, const Value& parameter = {}, const QString& variant = {}) {
        navigation->NavigateToPage(page, parameter);
        Save(NameOf(page).toLower() + variant);
    };
    using enum NavigationPage;
    for (const NavigationPage page :
         {AccountPage, AccountChangeEmailPage, LogoutAllDevicesPasswordPage, AppSettingsPage, HelpPage})
        show(page);

    const auto account = service_->State.FindByEmail("robin@quillon.example");
    // Lays the one changed value over the account's attributes and keeps the rest, so that the
    // page asks for the address to be verified.
    account->Attributes =
        LocalService::Merged(account->Attributes, Json::Parse(R"({"attributes": {"userVerified": false}})"));
    const auto notices = app_->Services().Resolve<Pryx::Config::NotificationConfiguration>();
    // The notice is shown until this date, so an hour from now keeps it up for the picture.
    notices->PriceIncrease2021Q1NotificationStopDate = Clock::Now() + 1h;
    show(AccountPage, {}, "-notices");
    show(SettingsPage);
    ASSERT_TRUE(Choose("LegalCenterButton"));
    Save("legalcenterpage");
    // Leaves the legal texts, which were opened with a button and not through show.
    user_->Press(Qt::Key_Escape);

    const auto reason = New<LogoutAllDevicesNavigation>();
    reason->Reason = LogoutAllDevicesReason::EmailChanged;
    // Set before the page is opened, so that the change of the address still counts as recent.
    notices->EmailChangedNotificationDuration = 1h;
    show(LogoutAllDevicesPage, reason);
}

TEST_P(PagePictures, OfRooms) {
    if (!qEnvironmentVariableIsSet("PICTURES"))
        GTEST_SKIP();
    StartInItsForm();
    // Acts for the other members through the service, as if each had a device of their own.
    const auto phone = [this](const QString& verb, const QByteArray& body) {
        const QUrl url = service_->Url("/control/groups/" + verb);
        RunToEnd(System::Machine::Current().Http->Send({.Method = "POST", .Url = url, .Body = body}));
    };
    const auto tandro = app_->Services().Resolve<ITandroService>();
    const auto navigation = app_->Services().Resolve<INavigationService>();
    ASSERT_TRUE(RunToEnd(tandro->TryIsEnabledAsync({})));
    // Created by the application itself, which makes the user the host. Those who join afterwards
    // are guests.
    const auto own = RunToEnd(tandro->Api()->CreateGroupAsync("the-varn-ferry.s1.e4", 1h, {}));
    // The pieces are put together to a body such as {"who": "Kim"}.
    for (const QByteArray name : {"Kim", "Noor", "Mika"})
        phone("join", R"({"who": ")" + name + "\"}");
    const auto room = New<TandroNavigation>();
    room->GroupId = own.Playhead->GroupId;
    navigation->NavigateToPage(NavigationPage::TandroRoomPage, room);
    RunToEnd(Delay(2s)); // for the members to arrive
    Save("room-host");
    Choose("ChangeEpisodeButton");
    // Save looks at activation and pictures, not at whether the list of episodes has been filled,
    // so this waits for one of its buttons first.
    user_->WaitUntil([this] { return FindButton("the-varn-ferry.s1"); });
    Save("room-change-episode");

    // Now Kim is the host of another group, paused at 2000000 ms, which is 33 minutes and 20
    // seconds in. Robin joins it from elsewhere, and the application then offers to join here as
    // well.
    phone("create", R"({"who": "Kim", "contentId": "copper-moon-rising"})");
    phone("pause", R"({"who": "Kim", "playheadPositionMs": 2000000})");
    phone("join", R"({"who": "Robin"})");
    const auto texts = app_->Services().Resolve<IAppStringService>();
    // The button is looked up by its text in the current language, because the forms include
    // German ones.
    ASSERT_TRUE(Choose(texts->tandro_rejoin_group_modal_join_group_cta())) << WhatIsSeen();
    RunToEnd(Delay(2s));
    Save("room-guest");
}

// With an empty prefix the tests are called "PagePictures.OfRows/0" and so on. The number is the
// place in Forms: 0 is "desktop" and 4 is "german-small".
INSTANTIATE_TEST_SUITE_P(, PagePictures, testing::ValuesIn(Forms));
