/*
 * Runs the media API against a local server whose answers are queued beforehand, from the request
 * it sends to the playlist, key, thumbnail or exception it ends in. The fixture wires the managers
 * over one service caller, and its log sink collects the telemetry that tests read next to the
 * result. A call that reaches the server uses up an answer, so Answer comes before the call. The
 * last test swaps the HTTP client for one that only records the token header, to check which
 * addresses receive it.
 */
#include "Kest/Sdk/Media/MediaApi.h"
#include "Kest/Sdk/Media/MediaExceptions.h"
#include "Kest/Sdk/tests/TestAccess.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Media;
using namespace Testing;

namespace {
// Text gathers each event that arrives as one line, message and data together, so tests can count
// lines or look for something that must not be logged. Events keeps only the QoS ones, whose data
// is checked field by field.
struct QosLog : Object, ILogSink {
    void Log(const Ref<LogEvent>& event) override {
        Text += event->Message + QString::fromUtf8(event->ExtraData.Write()) + u'\n';
        if (const auto mervo = event.As<MervoLogEvent>(); mervo && mervo->Kind == MervoKind::Qos)
            Events.push_back(mervo);
    }

    std::vector<Ref<MervoLogEvent>> Events;
    QString Text;
};

// The fixture shares client_ with the service caller and the DRM manager, so a test may still
// change its endpoints or extras after construction, as the licence and token tests do.
class MediaApiTest : public testing::Test {
protected:
    MediaApiTest() {
        logger_->AddSink(log_);
        const auto add = [this](const char* name, const char* method, bool isOpen = false) {
            const auto endpoint = New<ServiceEndpoint>();
            endpoint->Method = method;
            endpoint->Href = server_.Url().toString() + name;
            // An open endpoint asks for no token; the others get theirs put in place of
            // {accessToken}, as in Bearer token-1.
            if (!isOpen)
                endpoint->Headers = {{"Authorization", "Bearer {accessToken}"}};
            endpoint->OptionalHeaders = {
                {"X-Kesttech-Playback-Experience-Context", "{qcPlaybackExperienceContext}"}
            };
            client_->Endpoints[name] = endpoint;
        };
        add("mediaPayload", "GET");
        add("postMediaPayload", "POST");
        add("bifThumbnails", "GET");
        add("bifThumbnail", "GET", true);
        add("tulmKey", "GET");
        add("playReadyLicense", "POST");
        add("other", "POST");
        settings_->DefaultPlaybackScenario = "desktop";

        const auto http = New<HttpStack>(System::MakeHttpClient());
        const auto caller = New<ServiceCaller>(client_, http, New<TestAccess>(), logger_);
        const auto selection = New<MediaSelection>(settings_, Ref<IMediaCapabilitiesProvider>());
        drm_ = New<DrmManager>(caller, client_, logger_);
        manager_ = New<MediaManager>(MediaManager::Needs{caller, http, selection, {}, logger_});
        api_ = New<MediaApi>(MediaApi::Needs{
            .Manager = manager_,
            .Selection = selection,
            .Configuration = settings_,
            .DrmManager = drm_,
            .Logger = logger_,
        });
        context_ = api_->InitializePlaybackContext({});
        log_->Events.clear();
    }

    QString Url(const char* path) const { return server_.Url(path).toString(); }
    Task<Ref<MediaItem>> Fetch() {
        return api_->FetchAsync({.PlaybackUrl = Url("/play/") + "{scenario}"}, context_);
    }
    static QByteArray Errors(const char* codes) {
        QByteArray list;
        // Each entry ends in a comma and the last one is chopped off, so "a b" gives two objects
        // and valid JSON.
        for (const QByteArray& code : QByteArray(codes).split(' '))
            list += R"({"code":")" + code + R"(","description":"why"},)";
        return R"({"errors":[)" + list.chopped(1) + "]}";
    }

    // The name of the failure, and what the service said in particular.
    template <class T>
    QString FailureOf(Task<T> task) {
        // Settle turns a thrown exception into a value, so one comparison covers success and
        // failure alike. A refusal with two known reasons reads like "MediaNotAllowedException
        // Blackout ProfilePinMissing".
        const Caught failure = RunToEnd(Settle(std::move(task))).Failure;
        if (!failure)
            return "none";
        QStringList text{failure->Name()};
        if (const auto* refused = failure.As<MediaNotAllowedException>())
            for (const MediaNotAllowedError& error : refused->Errors)
                text += NameOf(error.Error);
        if (const auto* missing = failure.As<MediaUnavailableException>())
            text += QString::number(missing->Errors);
        return text.join(u' ');
    }

    CannedServer server_;
    Ref<DrmClientConfiguration> client_ = New<DrmClientConfiguration>();
    Ref<MediaManagerExtrasConfiguration> settings_ = New<MediaManagerExtrasConfiguration>();
    Ref<Logger> logger_ = New<Logger>(LogLevel::Trace);
    Ref<QosLog> log_ = New<QosLog>();
    Ref<DrmManager> drm_;
    Ref<MediaManager> manager_;
    Ref<IMediaApi> api_;
    Ref<PlaybackContext> context_;
};
} // namespace

TEST_F(MediaApiTest, AFetchedTitleKnowsItsNetworksAndTelemetryKnowsTheTitle) {
    // The title and its addresses both carry tracking data, and the addresses are not listed by
    // priority: a comes first with 1, then b and c with 2 in their listed order.
    server_.Answer("200 OK", R"({
        "playhead": {"position": 61.5, "last_updated": "2024-05-01T12:00:00Z", "status": "PlayheadFound"},
        "tracking": {"qos": {"id": 1, "who": "title"}, "conviva": {"x": true}},
        "stream": {
            "attributes": {"drms": ["TULM", "PLAYREADY", "NEW"], "videoRanges": ["SDR"]},
            "variants": [{"bandwidth": 5000, "audioChannels": 6}],
            "renditions": {"audio": [{"name": "English", "language": "en"}]},
            "complete": [
                {"priority": 2, "url": "https://b/", "tracking": {"conviva": {"cdnName": "B"}, "qos": {"cdnVendor": "b"}}},
                {"priority": 1, "url": "https://a/", "tracking": {"conviva": {"cdnName": "A", "cdnVendor": "AA"}, "qos": {"who": "url"}}},
                {"priority": 2, "url": "https://c/"}
            ]
        }
    })");
    MediaDescriptor descriptor{.PlaybackUrl = Url("/") + "{scenario}/{scenario}"};
    descriptor.AdInsertionStrategy = AdInsertionStrategy::Ssai;
    descriptor.MediaPreferences.QcPlaybackExperienceContext = "qc";
    const auto item = RunToEnd(api_->FetchAsync(descriptor, context_, PlaylistType::Slide));
    EXPECT_TRUE(server_.Requests[0].startsWith("GET /desktop~ssai/desktop~ssai "));
    EXPECT_TRUE(server_.Requests[0].contains("Authorization: Bearer token-1\r\n"));
    EXPECT_TRUE(server_.Requests[0].contains("Playback-Experience-Context: qc\r\n"));
    EXPECT_EQ(item->Playhead()->Position, FromSeconds(61.5));
    EXPECT_EQ(
        item->Attributes()->DrmTypes(), (std::vector{DrmType::Tulm, DrmType::PlayReady, DrmType::Other})
    );

    const auto playlist = item->GetPreferredPlaylist(); // there is only the complete one
    EXPECT_EQ(playlist->PlaylistType, PlaylistType::Complete);
    EXPECT_EQ(playlist->AudioTracks[0]->Language, "en");
    EXPECT_EQ(item->AudioTracks(), playlist->AudioTracks);
    EXPECT_FALSE(item->SubtitleTracks());
    const auto conviva = [&] {
        Json json = Json::Object();
        for (const auto& [name, value] : playlist->GetTrackingData(MediaAnalyticsKey::Conviva))
            json.Add(name, value);
        return json.Write();
    };
    // The title's x comes first, then the values of address a, then the fallback fields. A network
    // is named by its cdnVendor, here AA, or by its cdnName when it has none, as B below.
    EXPECT_EQ(
        conviva(),
        R"({"x":true,"cdnName":"A","cdnVendor":"AA","cdnFallbackListedCount":3,"cdnFallbackRequested":"AA",)"
        R"("cdnFallbackFailedCdns":"NONE","cdnFallbackFailedAttempts":0,"cdnFallback":"false"})"
    );
    EXPECT_EQ(playlist->StreamUri().host(), "a");
    EXPECT_TRUE(playlist->AdvanceNextUrl());
    EXPECT_EQ(playlist->StreamUri().host(), "b"); // of equals the first
    // One advance has marked AA as failed. Nothing of a's own values remains: b has no cdnVendor
    // for this key, so that field is gone.
    EXPECT_EQ(
        conviva(),
        R"({"x":true,"cdnName":"B","cdnFallbackListedCount":3,"cdnFallbackRequested":"AA:B",)"
        R"("cdnFallbackFailedCdns":"AA","cdnFallbackFailedAttempts":1,"cdnFallback":"true"})"
    );
    // This moves on to c. The next call finds nothing left, and from then on StreamUri throws, so
    // a player has to look at the result or at HasNetwork.
    EXPECT_TRUE(playlist->AdvanceNextUrl());
    EXPECT_FALSE(playlist->AdvanceNextUrl());
    EXPECT_FALSE(playlist->HasNetwork());
    EXPECT_THROW(playlist->StreamUri(), InvalidOperation);
    PlaybackEndedEventData ended;
    playlist->PopulateCdnFallback(ended); // still tells which have failed
    // Three advances, three failures: c is counted although it carries no tracking data.
    EXPECT_EQ(ended.CdnFailedTrail.size(), 3);

    ASSERT_EQ(log_->Events.size(), 1);
    const Json& event = log_->Events[0]->ExtraData;
    EXPECT_EQ(event[u"playbackSessionId"].ToText(), context_->PlaybackSessionId);
    EXPECT_EQ(event[u"playbackScenario"].ToText(), "desktop~ssai");
    EXPECT_EQ(event[u"variants"].Members()[0][u"bandwidth"].ToInteger(), 5000);
    EXPECT_EQ(event[u"serverRequest"][u"statusCode"].ToInteger(), 200);
    // Where both define a name, the address wins over the title.
    EXPECT_EQ(event[u"who"].ToText(), "url");
}

TEST_F(MediaApiTest, EachRefusalOfATitleHasItsFailure) {
    // Failure is what the application gets and Told what telemetry gets, and they can part ways:
    // an empty error list with 403 is an UnexpectedErrorException but still told as
    // mediaNotAllowed. Of several reasons telemetry gets one, and not by position: blackout goes
    // before a later pin-missing, ageNotVerified before an earlier one.
    const struct {
        const char* Status;
        QByteArray Body;
        const char* Failure;
        const char* Told; // to telemetry
    } cases[]{
        {"403 F",
         Errors("blackout strange pin-missing"),
         "MediaNotAllowedException Blackout Unknown ProfilePinMissing",
         "blackout"},
        {"403 F",
         Errors("pin-missing age-not-verified"),
         "MediaNotAllowedException ProfilePinMissing AgeNotVerified",
         "ageNotVerified"},
        {"403 F", R"({"errors":[]})", "UnexpectedErrorException", "mediaNotAllowed"},
        {"404 N",
         Errors("media.missing channel.no-airing"),
         "MediaUnavailableException 10",
         "contentNotAvailable"},
        {"404 N", Errors("strange"), "MediaUnavailableException 0", "contentNotAvailable"},
        {"401 U", Errors("access-token.expired"), "ExpiredAuthorizationException", "authorizationExpired"},
        {"401 U", Errors("login.required"), "LoginRequiredException", "loginRequired"},
        {"400 B",
         Errors("experience.context.body-invalid"),
         "MediaExperienceContextBodyInvalidException",
         "unexpectedError"},
        {"400 B", Errors("strange"), "UnexpectedErrorException", "unexpectedError"},
        {"503 S", "", "TemporarilyUnavailableException", "temporarilyUnavailable"},
        {"200 OK", "<html>", "UnexpectedErrorException", "unexpectedError"},
    };
    for (const auto& [status, body, failure, told] : cases) {
        server_.Answer(status, body);
        EXPECT_EQ(FailureOf(Fetch()), failure) << body.toStdString();
        EXPECT_EQ(log_->Events.back()->ExtraData[u"error"].ToText(), told) << body.toStdString();
    }
    // Without a playback context the fetch still works but logs a single line. Text grows over the
    // whole test and has to be emptied for the count.
    context_ = nullptr;
    log_->Text.clear();
    server_.Answer("200 OK", "{}");
    EXPECT_FALSE(RunToEnd(Fetch())->GetPreferredPlaylist());
    EXPECT_EQ(log_->Text.count(u'\n'), 1); // the call of the application
}

TEST_F(MediaApiTest, OnlyAPlaylistCountsAsPlaylist) {
    for (const PlaylistType type : {PlaylistType::Complete, PlaylistType::Slide}) {
        // Both lists hold the same two addresses; the second points at a port where no server is
        // expected to listen.
        const QByteArray url =
            R"([{"url": ")" + Url("/master.m3u8").toLatin1() + R"("}, {"url": "http://127.0.0.1:1/"}])";
        server_.Answer("200 OK", R"({"stream": {"complete": )" + url + R"(, "slide": )" + url + "}}");
        const auto item = RunToEnd(api_->FetchAsync({.PlaybackUrl = Url("/play")}, context_, type));
        server_.Answer("200 OK", "#EXTM3U");
        const auto master = RunToEnd(item->GetPreferredPlaylist()->FetchMasterPlaylistAsync());
        EXPECT_EQ(master.Data, "#EXTM3U");
        // The playlist is fetched without the token, even from a host that the endpoints use.
        EXPECT_FALSE(server_.Requests.back().contains("Authorization"));
        EXPECT_EQ(
            log_->Events.back()->ExtraData[u"liveType"].ToText(),
            type == PlaylistType::Slide ? "sliding" : "event"
        );
        // An answer with a failing status and no answer at all are different failures; the advance
        // below moves to the second address to get the latter.
        server_.Answer("404 Not Found", "<html>");
        EXPECT_EQ(
            FailureOf(item->GetPreferredPlaylist()->FetchMasterPlaylistAsync()), "ServiceRequestException"
        );
        item->GetPreferredPlaylist()->AdvanceNextUrl();
        EXPECT_EQ(
            FailureOf(item->GetPreferredPlaylist()->FetchMasterPlaylistAsync()), "NetworkConnectionException"
        );
    }
}

TEST_F(MediaApiTest, ThumbnailsComeByResolutionOrNotAtAll) {
    // The link already has a query, so the resolution has to be added with & and not with ?.
    server_.Answer("200 OK", R"({"thumbnails": {"bif": {"href": ")" + Url("/bif?x=1").toLatin1() + R"("}}})");
    const auto item = RunToEnd(Fetch());
    const auto get = [&] { return api_->GetBifThumbnailSetAsync(item, ThumbnailResolution::Medium); };
    // The service answers with LOW although MED was asked for, and that set is accepted.
    server_.Answer(
        "200 OK",
        R"({"bifs": [{"resolution": "LOW", "presentations": [{"paths": [")" + Url("/file.bif").toLatin1() +
            R"("]}]}]})"
    );
    const auto set = RunToEnd(get());
    EXPECT_TRUE(server_.Requests.back().startsWith("GET /bif?x=1&resolution=MED "));
    server_.Answer("200 OK", R"({"bifs": [{"resolution": "LOW"}, {"resolution": "HIGH"}]})");
    const auto all = manager_->GetBifThumbnailsAsync(item->Payload->Thumbnails->Bif, {}, {});
    EXPECT_EQ(RunToEnd(all)[1]->Resolution, ThumbnailResolution::High);
    EXPECT_TRUE(server_.Requests.back().startsWith("GET /bif?x=1 "));
    // The length is given because the zero byte would otherwise end the literal; the download has
    // to keep it.
    server_.Answer("200 OK", QByteArray("B\0F", 3));
    EXPECT_EQ(RunToEnd(api_->DownloadBifThumbnailAsync(set->Presentations[0])), QByteArray("B\0F", 3));

    const auto folder = System::MakeFolder();
    server_.Answer("200 OK", "BIF");
    server_.Answer("200 OK", "BIF");
    // Both downloads exist before either is awaited, which is why two answers are queued. They
    // must not share a name: the first takes thumbnail.bif, the second another, and the folder
    // ends up with two files.
    const auto first = DownloadBifThumbnailFileAsync(api_, set->Presentations[0], folder);
    const auto second = DownloadBifThumbnailFileAsync(api_, set->Presentations[0], folder);
    EXPECT_EQ(RunToEnd(first), "thumbnail.bif");
    EXPECT_EQ(RunToEnd(folder->ReadAsync(RunToEnd(second))), "BIF");
    EXPECT_EQ(RunToEnd(folder->ListAsync()).size(), 2);

    // Unlike in a title's refusal, a code that is not known here is dropped instead of becoming
    // Unknown. When none is left, as with not-entitled, the failure is UnexpectedErrorException. A
    // good answer with no sets is a failure too.
    const struct {
        const char* Status;
        QByteArray Body;
        const char* Failure;
    } cases[]{
        {"403 F", Errors("pin-expired strange"), "MediaNotAllowedException PinExpired"},
        {"403 F", Errors("not-entitled"), "UnexpectedErrorException"},
        {"404 N", Errors("thumbnails-unavailable"), "ThumbnailsNotAvailableException"},
        {"200 OK", R"({"bifs": []})", "InvalidOperation"},
    };
    for (const auto& [status, body, failure] : cases) {
        server_.Answer(status, body);
        EXPECT_EQ(FailureOf(get()), failure) << body.toStdString();
    }
    server_.Answer("200 OK", "{}");
    const auto without = RunToEnd(Fetch());
    EXPECT_EQ(
        FailureOf(api_->GetBifThumbnailSetAsync(without, ThumbnailResolution::None)),
        "ThumbnailsNotAvailableException"
    );
}

// ---- Keys and licences

TEST_F(MediaApiTest, EachRefusalOfAKeyHasItsFailure) {
    // Keys and licences fail alike except for client-revoked, which only the licence request
    // recognises; for a key it is Unknown.
    const struct {
        const char* Status;
        QByteArray Body;
        const char* ForKey;
        const char* ForLicense;
    } cases[]{
        {"401 U",
         Errors("access-token.expired"),
         "ExpiredAuthorizationException",
         "ExpiredAuthorizationException"},
        {"401 U", Errors("login.required"), "LoginRequiredException", "LoginRequiredException"},
        {"403 F",
         Errors("client-revoked downgrade"),
         "MediaNotAllowedException Unknown Downgrade",
         "MediaNotAllowedException ClientRevoked Downgrade"},
        {"404 N", Errors("content-key.not-found"), "MediaKeyNotFoundException", "MediaKeyNotFoundException"},
        {"503 S", "", "TemporarilyUnavailableException", "TemporarilyUnavailableException"},
        {"200 OK", "KEY", "none", "none"},
    };
    // Plays the part of the platform's licence request: it hands out a challenge with a body,
    // headers and a key id, and notes what comes back.
    struct License : Object, ILicenseRequest {
        Challenge MakeChallenge(const QByteArray& customData) override {
            return {"<soap>" + customData, {{"SOAPAction", "acquire"}, {"authorization", "mine"}}, "key-1"};
        }
        void Accept(const QByteArray& license) override { Accepted = license; }
        void Complete(bool succeeded) override { Succeeded = succeeded; }
        QByteArray Accepted;
        // Left empty until Complete is called. An empty optional equals neither true nor false, so
        // the comparison below also fails when the call is missing.
        std::optional<bool> Succeeded;
    };
    const auto keys = New<TulmKeyProvider>(drm_, context_);
    const auto licenses = New<PlayReadyDrmProvider>(drm_, QString(), context_, "custom");
    QStringList told;
    const auto listen = [&](IDrmProvider& provider) {
        return provider.Failure.Connect([&](MediaFailureEventArgs& args) { told += args.Exception->Name(); });
    };
    const Connection ofKeys = listen(*keys);
    const Connection ofLicenses = listen(*licenses);
    // Three calls per case, each with its own answer: a key, then ServeAsync, which ends in
    // Complete instead of throwing, then the direct licence request, which throws.
    for (const auto& [status, body, forKey, forLicense] : cases) {
        server_.Answer(status, body);
        EXPECT_EQ(FailureOf(keys->GetKeyAsync(Url("/key"), {})), forKey) << body.toStdString();
        server_.Answer(status, body);
        const auto request = New<License>();
        RunToEnd(licenses->ServeAsync(request));
        // The QString makes this a comparison of text; two plain literals would be compared by
        // address.
        EXPECT_EQ(request->Succeeded, forLicense == QString("none")) << body.toStdString();
        server_.Answer(status, body);
        EXPECT_EQ(FailureOf(licenses->LicenseAcquisitionRequestAsync(request, {})), forLicense)
            << body.toStdString();
        EXPECT_EQ(request->Accepted, forLicense == QString("none") ? "KEY" : "");
        EXPECT_EQ(log_->Events.back()->ExtraData[u"drmKeyId"].ToText(), "key-1");
    }
    // Five of the six cases fail, and each failure raises the event in all three calls: 5 * 3 =
    // 15.
    EXPECT_EQ(told.size(), 15);
    EXPECT_TRUE(server_.Requests.back().startsWith("POST /playReadyLicense "));
    EXPECT_TRUE(server_.Requests.back().contains("SOAPAction: acquire\r\n"));
    EXPECT_TRUE(server_.Requests.back().endsWith("\r\n\r\n<soap>"));
    // The comparison minds case, so key-1 may appear in the log while the text of the key may not.
    EXPECT_FALSE(log_->Text.contains("KEY"));
    EXPECT_FALSE(log_->Text.contains("token-1"));
}

TEST_F(MediaApiTest, ALicenceServerCanBeNamed) {
    client_->Extras = New<DrmClientExtras>();
    // Maps a chosen key to an endpoint name. The fixture adds no endpoint called nowhere, so
    // broken falls back to playReadyLicense, as do an unlisted and a blank key.
    client_->Extras->LicenseEndpoints["PLAYREADY"] = {{"special", "other"}, {"broken", "nowhere"}};
    const struct {
        const char* Key;
        const char* Endpoint;
    } cases[]{
        {"special", "other"},
        {"broken", "playReadyLicense"},
        {"new", "playReadyLicense"},
        {" ", "playReadyLicense"}
    };
    for (const auto& [key, endpoint] : cases) {
        server_.Answer("200 OK", "L");
        RunToEnd(drm_->GetPlayReadyLicenseAsync("c", {}, key, {}, {}, {}));
        EXPECT_TRUE(server_.Requests.back().startsWith(QByteArray("POST /") + endpoint)) << key;
    }
}

// A playlist may name any address for its keys, and so may an answer for its thumbnails.
TEST_F(MediaApiTest, OnlyTheServiceLearnsTheToken) {
    // Notes the token header and then fails, so no request leaves the machine and the calls below
    // end in NetworkException.
    struct Network : Object, System::IHttpClient {
        Task<Ref<System::HttpResponse>> Send(System::HttpRequest request, CancellationToken, System::Until)
            override {
            Authorization = request.Headers.Value("Authorization");
            throw System::NetworkFailure();
        }
        QByteArray Authorization;
    };
    const auto network = New<Network>();
    const auto http = New<HttpStack>(network);
    const auto caller = New<ServiceCaller>(client_, http, New<TestAccess>(), logger_);
    const auto other = New<ClientConfiguration>();
    other->Endpoints = {{"none", nullptr}, {"any", New<ServiceEndpoint>()}};
    other->Endpoints.At("any")->Href = "https://other.example/{film}";
    // Never called: built over the same http as caller, it adds other.example to the addresses
    // that may get the token.
    const auto ofOther = New<ServiceCaller>(other, http, New<TestAccess>(), logger_);
    const auto manager = New<DrmManager>(caller, client_, logger_);
    const auto media = New<MediaManager>(MediaManager::Needs{caller, http, {}, {}, logger_});
    // Done after the callers exist, so the addresses have to be read later than that. The {film}
    // part must not keep the host from being found.
    for (auto& [name, endpoint] : client_->Endpoints)
        endpoint->Href = "https://service.example/" + name + "/{film}";
    const struct {
        const char* Address;
        bool KnowsToken;
    } cases[]{
        {"https://service.example/1", true},
        {"https://SERVICE.example:443/1", true},
        {"https://other.example/1", true},
        {"https://keys.service.example/1", true},
        {"http://service.example/1", false},
        {"https://service.example:444/1", false},
        {"https://keys.example/1", false},
        {"https://service.example.keys.example/1", false},
        {"https://service.example@keys.example/1", false},
    };
    for (const auto& [address, knowsToken] : cases) {
        EXPECT_EQ(FailureOf(manager->GetTulmKeyAsync(address, {}, {})), "NetworkException");
        EXPECT_EQ(network->Authorization.contains("token-1"), knowsToken) << address;
        const auto link = New<MediaThumbnailLink>();
        link->Url = address;
        EXPECT_EQ(
            FailureOf(media->GetBifThumbnailSetAsync(link, ThumbnailResolution::Low, {})), "NetworkException"
        );
        EXPECT_EQ(network->Authorization.contains("token-1"), knowsToken) << address;
    }
}
