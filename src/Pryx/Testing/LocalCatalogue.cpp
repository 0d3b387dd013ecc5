/*
 * Builds a client session signed in to the service on this machine, and the content services from
 * queries up to rows of tiles. LocalApi goes from its server to an active profile, waiting for
 * each step with RunToEnd. LocalCatalogue wires strings, ratings, texts and pictures in order of
 * need, each object going into ones made after it. RowsOf then runs through the result:
 * ContentService fetches a page, and the factory turns its containers into rows.
 */
#include "LocalCatalogue.h"

#include "Kest/Sdk/Orchestration/Requests.h"
#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/QueryConfiguration.h"
#include "Pryx/Logic/Strings/ResourceService.h"
#include "Pryx/Logic/Strings/StringServices.h"

namespace Pryx::Logic {

// ---- The service on this machine

LocalApi::LocalApi() {
    using namespace Kest::Sdk;
    // Set before CreateAsync receives the address of machine_ below, so the session is created
    // with this client in place.
    machine_.Http = System::MakeHttpClient();
    BootstrapConfiguration bootstrap;
    bootstrap.ClientId = "quillon";
    bootstrap.ClientApiKey = "key";
    bootstrap.Environment = "prod";
    ConfigDomains domains;
    // The environment above is "prod", so it is the Prod domain that has to carry the origin of
    // server_. The two belong together and change together.
    domains.Prod = server_->Origin();
    session_ = RunToEnd(SdkSessionFactory::CreateAsync(bootstrap, domains, {}, {}, {}, &machine_));
    RunToEnd(session_->InitializeAsync());
    const Json demo = LocalService::ReadData("people.json")[u"demo"];
    const auto login = FromJson<Orchestration::Models::LoginInput>(demo);
    RunToEnd(session_->Orchestration->QueryAsync(Orchestration::Requests::LoginRequest, login));
    const auto profiles = RunToEnd(session_->UserProfileApi->GetUserProfilesAsync());
    // The login has to come before this, since the profiles are those of the signed-in account.
    // The list must not be empty: its first entry becomes the active one.
    RunToEnd(session_->UserProfileApi->SetActiveUserProfileAsync(profiles[0]));
}

// ---- Everything around it

namespace {
// One object for three interfaces, which is why it is passed in several roles below. The
// globalization comes from the same file whatever the two strings ask for.
struct Plain : Object, IStringDisplayStorageService, IUserRegions, IGlobalizationService {
    int StringDisplay() const override { return 0; }
    void SetStringDisplay(int) override {}
    bool IsLoggedIn() const override { return true; }
    Task<QString> GetSessionLocationAsync(CancellationToken) override { co_return "GB"; }
    Task<QString> GetRegistrationLocationAsync(CancellationToken) override { co_return "GB"; }
    Task<Ref<Globalization>> GetGlobalizationConfigurationAsync(QString, QString, CancellationToken)
        override {
        co_return FromJson<Globalization>(LocalService::ReadData("globalization.json"));
    }
};
} // namespace

// Configuration, Viewer and Files have initializers in the class, so they exist before this body
// runs and can be passed on at once.
LocalCatalogue::LocalCatalogue(Ref<IContentApi> api) : Api(std::move(api)) {
    const auto plain = New<Plain>();
    const auto languages = New<Config::ApplicationLanguages>(System::MakeSettings(), QStringList{"en"});
    const auto language = New<LanguageService>(languages);
    const ResourceServices resources(languages, plain);
    const StringServices strings(resources, Configuration->Pcon, Configuration->Crantle);
    const auto localization = New<LocalizationService>(
        language, plain, plain, Configuration->LocalizationSettings, QStringList{"en"}
    );
    // Waits here so that the formatter and the texts made below receive a service already
    // initialized for "en".
    RunToEnd(localization->InitializeAsync("en", {}));
    Localization = localization;
    const auto formatter = New<DisplayFormatter>(strings.App, language, localization);

    // Viewer serves as the test settings too, so a test steers both through the fields of one
    // object. ContentService below takes Queries, hence this order.
    Queries = New<ContentQueries>(ContentQueries::Needs{
        .TestSettings = Viewer,
        .Language = language,
        .Viewer = Viewer,
        .Content = Configuration->Content,
        .Rest = Configuration->RestQuery,
        .GraphQl = Configuration->GraphQl,
    });
    Service = New<ContentService>(ContentService::Needs{
        .Api = Api,
        .Queries = Queries,
        .Viewer = Viewer,
        .TestSettings = Viewer,
        .LastBookmarkService = Viewer,
        .Files = Files,
        .Content = Configuration->Content,
        .Bookmarks = Configuration->Bookmarks,
        .Search = Configuration->Search,
        .Settings = New<Config::ApplicationSettings>(),
    });
    const auto addresses = New<ImageAddresses>(Configuration->Crantle, Configuration->Badging);
    Ratings = New<RatingsService>(RatingsService::Needs{
        .Languages = languages,
        .StringDisplay = plain,
        .Configuration = Configuration->Ratings,
        .Strings = strings.App,
        .Formatter = formatter,
        .Addresses = addresses,
        .Crantle = Configuration->Crantle,
        .Content = Configuration->Content,
    });
    Ratings->SetResources({});
    const auto texts = New<AssetTexts>(AssetTexts::Needs{
        .Strings = strings.App,
        .Decorations = strings.Decorations,
        .CustomStrings = New<CustomStringService>(strings.App, strings.Drevik, strings.Decorations),
        .Localization = localization,
        .Formatter = formatter,
        .Ratings = Ratings,
        .Addresses = addresses,
        .Content = Configuration->Content,
        .Crantle = Configuration->Crantle,
    });
    // One set of layouts goes to both the pictures and the presenter, so the two work from the
    // same page data.
    const auto layouts =
        New<PageLayouts>(PageLayouts::ReadPackaged(), Configuration->Content, Configuration->Badging);
    Presenter = New<TilePresenter>(
        texts,
        New<AssetPictures>(AssetPictures::Needs{
            .Addresses = addresses,
            .Layouts = layouts,
            .Content = Configuration->Content,
            .Crantle = Configuration->Crantle,
            .Badging = Configuration->Badging,
            .Language = language,
        }),
        New<AccessibleNames>(strings.Accessibility, texts),
        layouts
    );
    // Comes last, as it needs both Service and Presenter. Viewer also fills the place of the
    // live-now service and reports nothing live.
    Factory = New<ContentAssetContainerFactory>(ContentAssetContainerFactory::Needs{
        .ContentService = Service,
        .LiveNowService = Viewer,
        .Viewer = Viewer,
        .Presenter = Presenter,
        .Content = Configuration->Content,
    });
}

List<Ref<ContentAssetContainer>> LocalCatalogue::RowsOf(const QString& slug) const {
    constexpr int ItemsPerRow = 15;
    // The result is dereferenced straight away, so the slug has to name a page that Api can
    // answer.
    const auto page = RunToEnd(Service->GetCollectionBySlugAsync(slug, slug, {}, {}));
    auto rows = List<Ref<ContentAssetContainer>>::Empty();
    for (const Ref<LayoutContainer>& layout : page->Containers) {
        // A reference set is built by an asynchronous call, hence the wait; the limit of 15 items
        // applies to this branch alone. Any other set becomes a row directly.
        const auto row = layout->Set->IsReferenceSet()
            ? RunToEnd(Factory->BuildReferenceSetAsync(layout, page->CollectionGroup, ItemsPerRow, {}))
            : Factory->Create(layout, page->CollectionGroup);
        // A null row and one that should not render are both skipped, and the rest keep the order
        // of the page. Of three containers, one giving null and one not to be rendered, a single
        // row comes back.
        if (row && row->ShouldRender())
            rows.Add(row);
    }
    return rows;
}

} // namespace Pryx::Logic
