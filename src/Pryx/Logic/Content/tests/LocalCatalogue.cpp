#include "LocalCatalogue.h"

#include "Pryx/Config/ApplicationSettings.h"
#include "Pryx/Config/QueryConfiguration.h"

#include <QUrlQuery>

namespace Pryx::Logic {

// ---- The service on this machine

LocalApi::LocalApi() : server_(New<LocalService::Server>()), http_(System::MakeHttpClient()) {
    token_ = "key";
    token_ = LocalService::At(Ask("registerDevice", Json::Object()), "sdk.token.accessToken").ToText();
    const Json login = Ask("login", LocalService::ReadData("people.json")[u"demo"]);
    token_ = LocalService::At(login, "sdk.token.accessToken").ToText();
    const Json profile = LocalService::At(login, "account.profiles").Members().at(0);
    const Json input = LocalService::Fields({{"profileId", profile[u"id"]}});
    token_ = LocalService::At(Ask("switchProfile", input), "sdk.token.accessToken").ToText();
}

Json LocalApi::Ask(const QString& operation, const Json& input) {
    using namespace LocalService;
    const Json variables = Merged(input, Fields({{"input", input}}));
    const Json body = Fields({{"query", "mutation { " + operation + " { id } }"}, {"variables", variables}});
    const Json answer = Json::Parse(RunToEnd(SendAsync("POST", "/graph", body.Write())));
    return Merged(answer[u"data"][operation], Fields({{"sdk", At(answer, "extensions.sdk")}}));
}

Task<QByteArray> LocalApi::SendAsync(QByteArray method, QString path, QByteArray body) {
    System::HttpRequest request{.Method = method, .Url = QUrl(server_->Origin() + path), .Body = body};
    request.Headers.Add("Authorization", "Bearer " + token_.toLatin1());
    const auto response = co_await http_->Send(request);
    co_return co_await response->Body();
}

Task<QByteArray> LocalApi::QueryAsync(ContentQuery query, SearchOverrides, CancellationToken cancellation) {
    if (!query.Document.isEmpty()) {
        Json body = Json::Object();
        body.Add("id", query.Document);
        body.Add("variables", query.DocumentVariables);
        co_return co_await SendAsync("POST", "/content/stored/" + query.Context + "Persisted", body.Write());
    }
    const bool isAdded = query.Context.startsWith("add") || query.Context.startsWith("put");
    const bool isRemoved = query.Context.startsWith("delete");
    QString path = "/content/" + query.Context + '?';
    for (const auto& variable : query.Variables)
        path += variable.Name + '=' + QUrl::toPercentEncoding(variable.Value) + '&';
    const QByteArray answer = co_await SendAsync(isAdded ? "PUT" : isRemoved ? "DELETE" : "GET", path, {});
    ThrowIfCancelled(cancellation);
    co_return answer;
}

// ---- Everything around it

namespace {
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

LocalCatalogue::LocalCatalogue(Ref<IContentApi> api) : Api(std::move(api)) {
    const auto plain = New<Plain>();
    const auto languages = New<Config::ApplicationLanguages>(System::MakeSettings(), QStringList{"en"});
    const auto language = New<LanguageService>(languages);
    const ResourceServices resources(languages, plain);
    const StringServices strings(resources, Configuration->Pcon, Configuration->Crantle);
    const auto localization = New<LocalizationService>(
        language, plain, plain, Configuration->LocalizationSettings, QStringList{"en"}
    );
    RunToEnd(localization->InitializeAsync("en", {}));
    const auto formatter = New<DisplayFormatter>(strings.App, language, localization);

    const auto queries = New<ContentQueries>(
        Viewer, language, Viewer, Configuration->Content, Configuration->RestQuery, Configuration->GraphQl
    );
    Service = New<ContentService>(
        Api,
        queries,
        Viewer,
        Viewer,
        Viewer,
        Folder,
        Configuration->Content,
        Configuration->Bookmarks,
        Configuration->Search,
        New<Config::ApplicationSettings>()
    );
    Ratings = New<RatingsService>(
        Configuration->Ratings, strings.App, formatter, Configuration->Crantle, Configuration->Content
    );
    Ratings->SetResources({});
    const auto addresses = New<ImageAddresses>(Configuration->Crantle, Configuration->Badging);
    const auto texts = New<AssetTexts>(
        strings,
        New<CustomStringService>(strings.App, strings.Drevik, strings.Decorations),
        localization,
        formatter,
        Ratings,
        addresses,
        Configuration->Content,
        Configuration->Crantle
    );
    Presenter = New<TilePresenter>(
        texts,
        New<AssetPictures>(
            addresses, Configuration->Content, Configuration->Crantle, Configuration->Badging, language
        ),
        New<AccessibleNames>(strings.Accessibility, texts),
        New<PageLayouts>(
            New<ConnectedDevicesContainerConfiguration>(), Configuration->Content, Configuration->Badging
        )
    );
    Factory = New<ContentAssetContainerFactory>(Service, Viewer, Viewer, Presenter, Configuration->Content);
}

} // namespace Pryx::Logic
