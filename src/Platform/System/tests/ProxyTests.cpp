#include "Platform/System/HttpClient.h"
#include "Platform/System/WebSocket.h"
#include "Platform/Testing/CannedServer.h"
#include "Platform/Testing/Child.h"

#include <QTemporaryDir>

using namespace System;
using namespace Testing;

TEST(Child, DISABLED_AsksAServiceAndItsSocket) {
    QUrl service(Child::Argument());
    RunToEnd(Settle(MakeHttpClient()->Send({.Url = service})));
    service.setScheme("ws");
    RunToEnd(Settle(MakeWebSocket()->OpenAsync({.Url = service})));
    Child::Say("asked");
}

// One server is the service and the proxy: how it is asked tells for which of them it is taken.
TEST(Proxy, HttpAndSocketsFollowTheEnvironment) {
    const struct {
        const char* Variable;
        const char* Before; // the proxy's address
        const char* Without;
        bool IsAsked;
    } cases[]{
        {"http_proxy", "http://", "", true},
        {"http_proxy", "", "", true},
        {"ALL_PROXY", "http://", "", true},
        {"http_proxy", "http://", "0.0.0.0", false},
    };
    const QTemporaryDir folder;
    for (const auto& [variable, before, without, isAsked] : cases) {
        CannedServer server;
        for (int i = 0; i < 3; ++i) // Qt asks a proxy that refuses once more
            server.Answer("403 No", "");
        QUrl service = server.Url();
        for (const char* name : {"http_proxy", "HTTP_PROXY", "all_proxy", "ALL_PROXY"})
            qunsetenv(name);
        qputenv(variable, before + service.authority().toLatin1());
        qputenv("no_proxy", without);
        service.setHost("0.0.0.0"); // this machine too, but not by a name for which nobody asks a proxy
        Child child(folder.path(), "AsksAServiceAndItsSocket", service.toString());
        EXPECT_EQ(child.ReadLine(), "asked");
        ASSERT_GE(server.Requests.size(), 2);
        EXPECT_TRUE(server.Requests[0].startsWith(isAsked ? "GET http://0.0.0.0:" : "GET / "));
        EXPECT_TRUE(server.Requests[1].startsWith(isAsked ? "CONNECT 0.0.0.0:" : "GET / "));
        qunsetenv(variable);
    }
    qunsetenv("no_proxy");
}
