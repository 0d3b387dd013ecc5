/*
 * Checks which proxy is used for HTTP requests and web sockets when the environment names one,
 * with and without a GNOME desktop. A child process makes both requests, because it takes over the
 * environment at its start, and a local server records what arrives. The last test asks the proxy
 * search directly and varies only the list of exempt hosts.
 */
#include "Platform/System/Files.h"
#include "Platform/System/HttpClient.h"
#include "Platform/System/Proxy.h"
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
    // The socket must come second, as the parent tells the two requests apart by their order.
    RunToEnd(Settle(MakeWebSocket()->OpenAsync({.Url = service})));
    Child::Say("asked");
}

// One server is the service and the proxy: how it is asked tells for which of them it is taken.
TEST(Proxy, HttpAndSocketsFollowTheDesktopAndTheEnvironment) {
    const struct {
        const char* Variable;
        const char* Before; // the proxy's address
        const char* Without;
        bool IsAsked;
        const char* Settings = nullptr; // of GNOME
    } cases[]{
        {"http_proxy", "http://", "", true},
        {"http_proxy", "", "", true},
        {"ALL_PROXY", "http://", "", true},
        {"http_proxy", "http://", "0.0.0.0", false},
        {"http_proxy", "http://", "", true, "org.gnome.system.proxy/mode\tnone\n\n"}, // as it is usually
        {"http_proxy", "http://", "", true, ""},                                      // it hangs
    };
    const QTemporaryDir folder;
    const QString settings = folder.filePath("settings");
    qputenv("PX_GSETTINGS", settings.toLatin1());
    for (const auto& [variable, before, without, isAsked, gnome] : cases) {
        CannedServer server;
        for (int i = 0; i < 3; ++i) // Qt asks a proxy that refuses once more
            server.Answer("403 No", "");
        QUrl service = server.Url();
        for (const char* name : {"http_proxy", "HTTP_PROXY", "all_proxy", "ALL_PROXY"})
            qunsetenv(name);
        qputenv(variable, before + service.authority().toLatin1());
        qputenv("no_proxy", without);
        qputenv("DESKTOP_SESSION", gnome ? "gnome" : "");
        // Serves as the program that reads GNOME's settings: it prints the given text and then
        // stays for a minute, so a reader that waited for its end would hold up the child.
        ReplaceFile(settings, "#!/bin/sh\nprintf '" + QByteArray(gnome) + "'\nexec sleep 60\n");
        QFile(settings).setPermissions(QFile::ReadOwner | QFile::ExeOwner);
        service.setHost("0.0.0.0"); // this machine too, but not by a name for which nobody asks a proxy
        Child child(folder.path(), "AsksAServiceAndItsSocket", service.toString());
        EXPECT_EQ(child.ReadLine(), "asked");
        ASSERT_GE(server.Requests.size(), 2);
        // A proxy is sent the whole address, or CONNECT for a tunnel, while the service itself
        // sees only the path.
        EXPECT_TRUE(server.Requests[0].startsWith(isAsked ? "GET http://0.0.0.0:" : "GET / "));
        EXPECT_TRUE(server.Requests[1].startsWith(isAsked ? "CONNECT 0.0.0.0:" : "GET / "));
        qunsetenv(variable);
    }
    for (const char* name : {"no_proxy", "DESKTOP_SESSION", "PX_GSETTINGS"})
        qunsetenv(name);
}

TEST(Proxy, WhoIsExemptFromTheEnvironmentsNeedsNone) {
    // An entry covers a host and what lies below it, with or without a leading dot and in either
    // case of letters. It has to begin at a dot: ample.com ends the name api.example.com but does
    // not cover it.
    const struct {
        const char* Exempt;
        bool NeedsOne;
    } cases[]{
        {"", true},
        {"*", false},
        {"api.example.com", false},
        {"other.org, .EXAMPLE.com", false},
        {"example.com", false},
        {"ample.com", true},
    };
    qputenv("https_proxy", "http://proxy.example.com:3128");
    for (const auto& [exempt, needsOne] : cases) {
        qputenv("no_proxy", exempt);
        const QUrl proxy = RunToEnd(FindProxyAsync(QUrl("https://api.example.com/1")));
        EXPECT_EQ(proxy, QUrl(needsOne ? "http://proxy.example.com:3128" : "")) << exempt;
    }
    qunsetenv("https_proxy");
    qunsetenv("no_proxy");
}
