#include "Guests.h"
#include "Module.h"

namespace LocalService {

namespace {
constexpr int ProfileId = 1;
constexpr TimeSpan LongestWait = 1min;
constexpr TimeSpan CodeLifetime = 15min;

// Devices that wait for somebody to confirm their code.
class Pairings : public Object {
public:
    Answer Begin(const Server& server, const Request& request, const Ref<Account>& guest) {
        TextAt(request.Content(), "content.correlation-id");
        const QString topic = NewId();
        const QString code = NewId().left(8).toUpper();
        byTopic_[topic] = {code, guest, Clock::Now() + CodeLifetime};
        return WithData(Fields({
            {"veliskHost", server.SecureOrigin()},
            {"veliskProfileId", ProfileId},
            {"veliskTopic", topic},
            {"pairingCode", code},
            {"pairingSessionId", NewId()},
        }));
    }

    // Stands in for the other device.
    Answer Decide(const Server& server, const Json& content) {
        const QString code = TextAt(content, "pairingCode");
        const auto found = std::ranges::find(byTopic_, code, [](auto& entry) { return entry.Value.Code; });
        if (found == byTopic_.end())
            throw Refusal(404, "not-found", "No device shows this code.");
        Pairing& pairing = byTopic_[found->Name];
        const Account& guest = *(pairing.Guest ? pairing.Guest : server.State.Accounts[0]);
        const Json token = Fields({
            {"refresh_token", GuestToken(server, TokenKind::GuestRefresh, guest, GuestRefreshLifetime)},
            {"refresh_ttl", qint64(ToSeconds(GuestRefreshLifetime))},
            {"raze", guest.Id},
        });
        pairing.Payload = content[u"declined"].ToBool() ? Fields({{"message", "The user declined."}}) : token;
        pairing.Decided.Set();
        return Answer(204);
    }

    Task<> HoldAsync(QString topic) {
        if (const Pairing* pairing = byTopic_.Find(topic); pairing && Clock::Now() < pairing->Expires)
            co_await Settle(WaitUntilCompleted(pairing->Decided.Task(), {}, LongestWait));
    }

    Answer Poll(const Request& request) const {
        RequireTls(request);
        const QString topic = request.Parts["topic"];
        const Pairing* pairing = byTopic_.Find(topic);
        if (request.Parts["profile"].toInt() != ProfileId)
            return {Fields({{"message", "Unknown profile."}}), 400};
        if (!pairing)
            return {Fields({{"message", "Unknown topic."}}), 404};
        if (pairing->Expires <= Clock::Now())
            return {Fields({{"message", "The code has run out."}}), 410};
        if (!pairing->Decided.IsSettled())
            return Answer(204);
        const QString payload = QString::fromUtf8(pairing->Payload.Write());
        const Json message = Fields({{"tc", topic}, {"op", "P"}, {"mid", "1"}, {"pl", payload}});
        return Fields({{"messages", Items(std::vector<Json>{message})}});
    }

private:
    struct Pairing {
        QString Code;
        Ref<Account> Guest; // who was written to; absent for a code on the screen
        DateTime Expires;
        Json Payload;
        Completion<> Decided;
    };

    Dict<Pairing> byTopic_;
};
} // namespace

void AddPairing(Server& server) {
    const auto pairings = New<Pairings>();
    const auto showCode = [pairings](Server& server, const Request& request) {
        return pairings->Begin(server, request, {});
    };
    const auto sendLink = [pairings](Server& server, const Request& request) {
        const Json content = request.Content();
        TextAt(content, "deviceName");
        return pairings->Begin(server, request, GuestWithEmail(server, TextAt(content, "emailAddress")));
    };
    AddGuestRoute(server, "POST", "/license-plate", showCode);
    AddGuestRoute(server, "POST", "/notification/devicelink-via-email", sendLink);
    server.Routes.Add(
        {.Method = "POST",
         .Path = "/VeliskService/profiles/{profile}/topics/{topic}/poll",
         .Hold = [pairings](const Request& request) { return pairings->HoldAsync(request.Parts["topic"]); }},
        [pairings](const Request& request) { return pairings->Poll(request); }
    );
    server.Routes.Add(
        {.Method = "POST", .Path = "/control/pairing"},
        [pairings, &server](const Request& request) { return pairings->Decide(server, request.Content()); }
    );
}

} // namespace LocalService
