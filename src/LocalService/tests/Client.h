#pragma once
// Client: what the tests of the service share, a server of their own and short ways to ask it.

#include "LocalService/Server/Server.h"
#include "Platform/Testing/Testing.h"

namespace LocalService {

struct Reply {
    int Status = 0;
    Json Content;
    QByteArray Body;
    System::HttpHeaders Headers;
};

class Client {
public:
    explicit Client(Options options = {}) : Server(New<LocalService::Server>(std::move(options))) {}

    Reply Send(QByteArray method, const QString& path, const QByteArray& body = {}, const QString& token = {})
        const;
    Reply Ask(const QString& operation, const Json& input = Json::Object(), const QString& token = {}) const;
    Reply Content(const QString& name, const QString& query = {}) const; // of the catalogue, as Token

    QString Register() const;               // a new device's access token
    void SignIn(const QString& name);       // keeps the token of this profile of the demo account
    QString Code(const Reply& reply) const; // of the first error, in whatever form

    Ref<LocalService::Server> Server;
    Ref<System::IHttpClient> Http = System::MakeHttpClient();
    QString Token;
};

} // namespace LocalService
