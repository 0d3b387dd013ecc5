#pragma once
// LocalService: the whole streaming service on this machine, for development and tests.
//     const auto server = New<LocalService::Server>();     // on a free port, in memory
//     http->Send({.Url = server->Url("/configs/...")});
//
// How to add a capability:
// 1. Write a file with a function `void AddX(Server& server)` and call it in the Module.cpp of its folder.
// 2. It calls `server.Routes.Add` for each address, with the endpoint's name in the client's document
//    ("account/getX", "content/getX"): the document lists it by itself. Settings of a service that are no
//    endpoint stand in data/client.json; the application's own document is data/application.json.
// 3. A graph operation is a `server.Routes.Add(name, who, run)`, found by the field that a query asks for.
// 4. A handler returns JSON, `Fields({{"id", id}})`, or throws `Refusal(404, "code")`, which becomes the
//    service's error body. Who calls, it reads from `request.Caller`; `Caller::Account` on the route refuses
//    everybody else before.
// 5. Fixed data is stored in data/*.json, read with `ReadData`. What must outlast a restart is a member of a
//    record in State.h; call `server.State.Changed()` after a change.

#include "Data.h"
#include "Faults.h"
#include "Http.h"
#include "Route.h"
#include "Socket.h"
#include "State.h"

namespace LocalService {

struct Options {
    quint16 Port = 0;                // 0: any free one
    QString Folder;                  // for what is kept; empty: in memory only
    QString Films;                   // the folder that FilmMaker has filled; empty: nothing plays
    QStringList ProtectedTitles;     // the ids of those that need a licence
    bool SignsNewDevicesIn = false;  // a new device finds the demo account signed in
    bool HasHistory = false;         // the people of the demo account have begun and saved some titles
    Json Session;                    // laid over what it says of each session
    TimeSpan AccessLifetime = 4h;    // of access tokens
    TimeSpan RefreshLifetime = 240h; // of refresh tokens
    bool TakesTokensOnce = false;    // a refresh token that was used is refused
};

class Server : public Foundation::Object {
public:
    explicit Server(Options options = {}); // fails when the port is taken
    ~Server() override;

    QUrl Url(const QString& path = "/") const;
    QString Origin() const { return Url({}).toString(); }
    QString SecureOrigin() const; // the same addresses over TLS, on any free port

    LocalService::Options Options;
    LocalService::Routes Routes;
    LocalService::Faults Faults;
    LocalService::State State;
    LocalService::Certificate Certificate;

    LocalService::Tokens Tokens() const { return LocalService::Tokens(State.Key); }

    struct Plate {
        QString Device;
        DateTime Expires;
        QString Profile; // of a device that is signed in already
    };
    Dict<QString> Passcodes;   // as if mailed, by address: shown by the control address
    Dict<Plate> Plates;        // codes that devices show on their screens
    Dict<DateTime> Orders;     // when they were placed
    QByteArrayList Reports;    // of crashes and faults, as they came
    QStringList RevokedTokens; // of guests, and refresh tokens that were used
    LocalService::Socket Socket;
    Event<Request> Asked; // before any fault

private:
    Task<> AnswerAsync(Request request, Http::Connection connection);
    Answer AnswerTo(Request& request, const Routes::Match& match);
    void CheckCaller(Request& request, Caller needed) const;
    Tokens::Reading ReadAccess(const QString& token) const;

    std::unique_ptr<Http> http_;
    std::unique_ptr<Http> https_;
};

} // namespace LocalService
