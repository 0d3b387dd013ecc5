/*
 * Sends a media item's ad tracking values to a canned token endpoint and compares the form body
 * that arrives, character for character. The manager shares its settings, environment and location
 * provider with the test, so changing one of them between calls changes the next request. Bare
 * entries go through the other overload, whose result carries the failures the service listed.
 */
#include "Kest/Sdk/Media/AdEngineManager.h"
#include "Kest/Sdk/tests/TestAccess.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Testing.h"

using namespace Kest::Sdk;
using namespace Kest::Sdk::Media;
using namespace Testing;

TEST(AdEngineTest, HearsWhoIsWatching) {
    struct Geo : Object, IGeoProvider {
        Task<std::optional<GeoLocation>> GetGeoLocationAsync(CancellationToken) override {
            if (IsRefused)
                throw LocationAcquisitionException();
            co_return GeoLocation{52.5, 13.4};
        }
        bool IsRefused = false;
    };
    CannedServer server;
    const auto client = New<ClientConfiguration>();
    const auto endpoint = client->Endpoints["setTokenPost"] = New<ServiceEndpoint>();
    endpoint->Method = "POST";
    endpoint->Href = server.Url("/token").toString();
    endpoint->Headers = {{"Authorization", "Bearer {accessToken}"}};
    const auto logger = New<Logger>();
    const auto settings = New<AdEngineServiceConfiguration>();
    settings->Extras = New<AdEngineExtrasMap>();
    settings->Extras->AdTargeting = {{"uid", "ours"}};
    const auto environment = New<EnvironmentInfo>();
    const auto geo = New<Geo>();
    const auto manager = New<AdEngineManager>(AdEngineManager::Needs{
        New<ServiceCaller>(client, New<HttpStack>(System::MakeHttpClient()), New<TestAccess>(), logger),
        environment,
        geo,
        settings,
        logger
    });
    // Some keys collide: uid is ours in the settings and theirs here, and only ours is sent, while
    // n is sent twice, 1 from the title and 2 from the slide address. The null value is left out.
    const auto item = New<MediaItem>(
        FromJson<MediaPayload>(Json::Parse(R"({
            "tracking": {"adEngine": {"fguid": "f", "n": 1, "none": null}},
            "stream": {"slide": [{"url": "https://a/", "tracking": {"adEngine": {"n": 2}}}]}
        })")),
        MediaDescriptor{.AdTargeting = {{"uid", "theirs"}, {"mood", "a b&c"}}},
        nullptr,
        PlaylistType::Complete,
        Playlist::FetchMaster()
    );
    const auto update = [&](const char* status) {
        server.Answer(status, "not read");
        RunToEnd(manager->UpdateCookiesAsync(item, {}));
        // Skips the four characters of the blank line that ends the headers, so only the body is
        // compared.
        return server.Requests.back().mid(server.Requests.back().indexOf("\r\n\r\n") + 4);
    };
    const QByteArray targeting = "&uid=ours&ssess=f&n=1&n=2&mood=a%20b%26c";
    environment->AdvertisingId = "ad";
    EXPECT_EQ(update("200 OK"), "sdkver=12.5.1&trk=s&devId=ad&xny=52.5%2C13.4" + targeting);
    environment->AdvertisingId = {};
    // Now both devId and xny drop out of the body; the refused location must not stop the request.
    geo->IsRefused = true;
    EXPECT_EQ(update("503 S"), "sdkver=12.5.1&trk=s" + targeting); // playback goes on without it

    const auto refusedBy = [&](const char* body) {
        server.Answer("200 OK", body);
        const AdEngineManager::Entries entries{{"mood", "?"}};
        return RunToEnd(manager->UpdateCookiesAsync(entries, {}))->DataValidationFailures;
    };
    const auto refused = refusedBy(R"([{"validationFailure": {"invalidValue": "mood"}}])");
    EXPECT_EQ(refused[0]->ValidationFailure->InvalidValueName, "mood");
    // One element that is no object spoils the whole list, even when the one before it is well
    // formed.
    for (const char* body : {"", "no list", R"([{"validationFailure": {"invalidValue": "mood"}}, 1])"})
        EXPECT_FALSE(refusedBy(body)) << body;

    const auto requests = server.Requests.size();
    settings->IsEnabled = false;
    RunToEnd(manager->UpdateCookiesAsync(item, {}));
    EXPECT_EQ(server.Requests.size(), requests);
}
