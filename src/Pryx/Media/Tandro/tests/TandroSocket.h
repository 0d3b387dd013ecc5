/*
 * Builds a TandroApi for tests whose web sockets come from the function the caller passes in. The
 * settings, the token and default-made sessions are put together here and go into a SocketManager,
 * which a SocketApi wraps for the TandroApi. The result comes back enabled and with its messages
 * registered.
 */
#pragma once
// The event socket of one device, for tests of co-viewing.

#include "Kest/Sdk/tests/TestAccess.h"
#include "Pryx/Media/Tandro/TandroApi.h"

namespace Testing {

inline Ref<Pryx::Media::Tandro::TandroApi> MakeTandroApi(
    Kest::Sdk::Socket::SocketManager::MakeWebSocket makeWebSocket,
    const Ref<Pryx::Config::TandroConfiguration>& configuration,
    const QByteArray& url = "wss://service/socket",
    const QByteArray& protocol = "json",
    const QString& accessToken = "token"
) {
    using namespace Kest::Sdk::Socket;
    using Session = SocketSession::Session;
    // The url and protocol are pasted in as they are, so a quote or backslash in either would
    // change or break the JSON. The name "here" is the same in the endpoints, the mapping and the
    // token's Region below.
    const QByteArray settings = R"({
        "disabled": false,
        "client": {
            "endpoints": {"here": {"href": ")" +
        url + R"("}},
            "extras": {
                "supportedProtocols": ["json"],
                "protocolHeaders": {"json": ")" +
        protocol + R"("},
                "regionalEndpointMapping": {"here": "here"}
            }
        },
        "extras": {
            "retryPolicy": {"retryBasePeriod": 1, "retryMultiplier": 2, "retryMaxAttempts": 9, "retryMaxPeriod": 8},
            "messageDeduplicationStoreSize": 100
        }
    })";
    const auto access = New<TestAccess>();
    access->Token->Token = accessToken;
    access->Token->Region = "here";
    const SocketSession session{
        .Access = access,
        .GetSessionAsync = [](CancellationToken) -> Task<Ref<Session>> { co_return New<Session>(); },
        .StashedSession = [] { return New<Session>(); },
    };
    const auto manager = New<SocketManager>(
        session,
        std::move(makeWebSocket),
        New<Kest::Sdk::EnvironmentInfo>(),
        FromJson<Kest::Sdk::SocketManagerConfiguration>(Json::Parse(settings))
    );
    // This changes the caller's own configuration object, which stays enabled after the call.
    configuration->IsEnabled = true;
    const auto api = New<Pryx::Media::Tandro::TandroApi>(New<SocketApi>(manager), configuration);
    api->RegisterMessages();
    return api;
}

} // namespace Testing
