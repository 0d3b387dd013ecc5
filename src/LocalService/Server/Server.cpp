#include "Server.h"

#include "LocalService/Accounts/People.h"
#include "LocalService/Media/Films.h"
#include "LocalService/Modules.h"

namespace LocalService {

static void AddHistory(Profile& profile, const Json& history) {
    constexpr TimeSpan Apart = 20h;
    DateTime when = Clock::Now();
    for (const Json& begun : history[u"begun"].Members()) {
        const Film& film = FilmFor(begun.Name);
        when = when - Apart;
        const TimeSpan position = FromSeconds(ToSeconds(film.Length) * begun.ToDouble());
        profile.Remember(begun.Name, position, film.Length, film.Credits, when);
    }
    for (const Json& saved : history[u"saved"].Members())
        profile.Watchlist.Add(saved.ToText());
}

// The people who are there from the start.
static void AddDemoAccount(Server& server, const Json& demo) {
    const Ref<Account> account = AddAccount(server, demo[u"email"].ToText(), demo[u"password"].ToText());
    if (const Json* particulars = demo.Find(u"account"))
        Fill(*account, *particulars);
    for (const Json& wanted : demo[u"profiles"].Members()) {
        const Json attributes = Fields({
            {"avatar", Fields({{"id", wanted[u"avatar"]}, {"userSelected", true}})},
            {"kidsModeEnabled", wanted[u"kids"].ToBool()},
        });
        const Ref<Profile> profile = AddProfile(*account, wanted[u"name"].ToText(), attributes);
        profile->Pin = wanted[u"pin"].ToText();
        profile->Rating = wanted[u"rating"].ToText();
        if (server.Options.HasHistory)
            AddHistory(*profile, wanted[u"history"]);
    }
    server.State.Changed();
}

// The distance is fixed, so that a client finds the whole service again after it was restarted.
static quint16 PortBeside(quint16 port, int distance) {
    return port == 0 ? 0 : quint16(port + distance);
}

Server::Server(LocalService::Options options)
    : Options(std::move(options)),
      Socket(
          [this](const QString& token) { return ReadAccess(token).Claims; }, PortBeside(Options.Port, 100)
      ) {
    State.Open(Options.Folder);
    if (State.Accounts.empty())
        AddDemoAccount(*this, ReadData("people.json")[u"demo"]);
    for (const Json& other : ReadData("people.json")[u"others"].Members())
        if (!State.FindAccount(TextAt(other, "account.id")) && !State.FindByEmail(TextAt(other, "email")))
            AddDemoAccount(*this, other);
    AddModules(*this);
    const Http::Handler answer = [this](Request request, Http::Connection connection) {
        return AnswerAsync(std::move(request), std::move(connection));
    };
    http_ = std::make_unique<Http>(answer);
    if (!http_->Listen(Options.Port))
        throw InvalidOperation(QString("Port %1 is taken.").arg(Options.Port));
    Certificate = Certificate::In(Options.Folder);
    https_ = std::make_unique<Http>(answer);
    https_->UseTls(Certificate);
    if (!https_->Listen(PortBeside(Options.Port, 200)) && !https_->Listen(0))
        throw InvalidOperation("There is no port for TLS.");
}

Server::~Server() = default;

QUrl Server::Url(const QString& path) const {
    return QUrl(QString("http://127.0.0.1:%1%2").arg(http_->Port()).arg(path));
}

QString Server::SecureOrigin() const {
    return QString("https://127.0.0.1:%1").arg(https_->Port());
}

static Answer RefusedWith(const Refusal& refusal, ErrorForm form = ErrorForm::Service) {
    if (form == ErrorForm::Grant)
        return {Fields({{"error", refusal.Reason}, {"error_description", refusal.Message}}), refusal.Status};
    const Json error = Fields({{"code", refusal.Reason}, {"description", refusal.Message}});
    return {Fields({{"errors", Items(std::vector<Json>{error})}}), refusal.Status};
}

// A client renews an access token that is refused like this, and asks once more.
static Refusal RefusedToken(Tokens::State state) {
    return {
        401, "access-token.invalid", state == Tokens::State::Expired ? "auth.expired" : "auth.invalidated"
    };
}

void Server::CheckCaller(Request& request, Caller needed) const {
    const QString credentials = QString::fromLatin1(request.Headers.Value("Authorization"));
    const QString token = credentials.startsWith("Bearer ") ? credentials.mid(7) : QString();
    switch (needed) {
    case Caller::Anyone: return;
    case Caller::Application:
        if (token.isEmpty())
            throw Refusal(401, "invalid_client", "The client's key is missing.");
        return;
    case Caller::Identity: {
        const Tokens::Reading reading = Tokens().Read(TokenKind::Identity, token);
        if (reading.State != Tokens::State::Valid)
            throw Refusal(401, token.isEmpty() ? "idp.error.auth.missing" : "idp.error.auth.cannot-decode");
        request.Caller = reading.Claims;
        return;
    }
    case Caller::Device:
    case Caller::Account: break;
    }
    const Tokens::Reading reading = ReadAccess(token);
    if (reading.State != Tokens::State::Valid)
        throw RefusedToken(reading.State);
    request.Caller = reading.Claims;
    if (needed == Caller::Account && request.Caller->Account.isEmpty())
        throw Refusal(403, "account.required", "The token belongs to no account.");
}

// The claims of a valid access token. One of an account lasts until that logs out everywhere.
Tokens::Reading Server::ReadAccess(const QString& token) const {
    Tokens::Reading reading = Tokens().Read(TokenKind::Access, token);
    if (reading.State == Tokens::State::Valid && !reading.Claims->Account.isEmpty()) {
        const Ref<Account> account = State.FindAccount(reading.Claims->Account);
        if (!account || account->Era != reading.Claims->Era)
            reading.State = Tokens::State::Invalid;
    }
    if (reading.State != Tokens::State::Valid)
        reading.Claims = {};
    return reading;
}

Answer Server::AnswerTo(Request& request, const Routes::Match& match) {
    try {
        if (!match.Route)
            throw match.IsOtherMethod ? Refusal(405, "method.not-allowed")
                                      : Refusal(404, "not-found", request.Path);
        CheckCaller(request, match.Route->Who);
        return match.Route->Run(request);
    } catch (const Refusal& refusal) {
        return RefusedWith(refusal, match.Route ? match.Route->Form : ErrorForm::Service);
    } catch (const std::exception&) {
        Alert("Unable to answer " + request.Path, Caught::Current());
        return RefusedWith(Refusal(500, "internal.error"));
    }
}

static bool MayBePacked(const Answer& answer, const Request& request) {
    constexpr qsizetype Worthwhile = 1000;
    return answer.Type == "application/json" && answer.Body.size() >= Worthwhile &&
        request.Headers.Value("Accept-Encoding").contains("deflate");
}

Task<> Server::AnswerAsync(Request request, Http::Connection connection) {
    const Routes::Match match = Routes.Find(request);
    request.Parts = match.Parts;
    Asked.Raise(request);
    Ref<Fault> fault;
    if (!request.Path.startsWith("/control/")) // else nobody could end one that fits everything
        fault = Faults.Take(match.Route ? match.Route->Endpoint : QString(), request.Path);
    if (fault && fault->Delay > 0s)
        co_await Settle(Delay(fault->Delay, Faults.WhileShown()));
    if (fault && fault->Drops) {
        if (connection)
            connection->abort();
        co_return;
    }
    if (match.Route && match.Route->Hold && !(fault && fault->Status))
        co_await match.Route->Hold(request);

    Answer answer = fault && fault->Status ? RefusedWith(
                                                 Refusal(fault->Status, fault->Code, fault->Description),
                                                 match.Route ? match.Route->Form : ErrorForm::Service
                                             )
                                           : AnswerTo(request, match);
    if (answer.Make)
        answer.Body = co_await OnWorker(answer.Make);
    if (fault && fault->IsBroken)
        answer.Body.truncate(answer.Body.size() / 2);
    if (MayBePacked(answer, request)) {
        constexpr int Fast = 1;
        answer.Body = co_await OnWorker([body = answer.Body] {
            return qCompress(body, Fast).mid(4); // without Qt's length
        });
        answer.Headers.Add("Content-Encoding", "deflate");
    }
    answer.Headers.Add("X-Request-Id", NewId().toLatin1());
    co_await Http::WriteAsync(connection, answer, request.Method != "HEAD", fault ? fault->Rate : 0);
}

} // namespace LocalService
