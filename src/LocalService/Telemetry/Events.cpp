#include "LocalService/Analytics/Module.h"
#include "LocalService/Media/Films.h"
#include "LocalService/Server/Server.h"
#include "Module.h"

namespace LocalService {

namespace {
Json EventsIn(const Request& request) {
    try {
        Json events = Json::Parse(request.Body);
        if (events.GetKind() == Json::Kind::Array)
            return events;
    } catch (const JsonFailure&) {
        // Refused like every other body that is no list.
    }
    throw Refusal(400, "payload.invalid", "The body is not a list of events.");
}

// A sample of playback carries back what the service said of the stream, and so becomes a bookmark.
void Remember(const Server& server, const Claims& caller, const Json& sample) {
    const Ref<Account> account = server.State.FindAccount(caller.Account);
    const Ref<Profile> profile = account ? account->Find(caller.Profile) : Ref<Profile>();
    const QString content = At(sample, "server.contentId").ToText();
    const double position = At(sample, "client.play_head").ToDouble();
    if (profile && !content.isEmpty() && position > 0)
        profile->Remember(
            content,
            FromSeconds(position),
            FilmFor(content).Length,
            FilmFor(content).Credits,
            TimeOf(At(sample, "client.timestamp").ToText())
        );
}

Answer Accept() {
    Answer answer(200);
    answer.Headers.Add("x-durvo-reply-after", "20");
    return answer;
}
} // namespace

void AddEvents(Server& server) {
    const auto add = [&server](const char* name, const char* path, auto run) {
        server.Routes.Add(
            {.Endpoint = QString("telemetry/") + name, .Method = "POST", .Path = path, .Who = Caller::Device},
            run
        );
    };
    add("postEvent", "/telemetry/samples", [&server](const Request& request) {
        const Json samples = EventsIn(request);
        for (const Json& sample : samples.Members())
            Remember(server, *request.Caller, sample);
        server.State.Changed();
        return Accept();
    });
    const auto collect = AddAnalytics(server);
    add("mervoEvent", "/telemetry/events", [collect](const Request& request) {
        const Json events = EventsIn(request);
        for (const Json& event : events.Members())
            collect(event);
        return Accept();
    });
    add("validateMervoEvent", "/telemetry/validate", [](const Request& request) {
        Json results = Json::Array();
        for (std::size_t i = 0; i < EventsIn(request).Members().size(); ++i)
            results.Add(Fields({{"_type", "com.vadirizizodidezi.sdp.http.Success"}}));
        return Answer(results);
    });
}

} // namespace LocalService
