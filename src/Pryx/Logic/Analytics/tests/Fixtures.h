#pragma once
// What the tests of both back ends share.

#include "Platform/System/HttpClient.h"
#include "Platform/Testing/Testing.h"
#include "Pryx/Logic/Analytics/EventVariables.h"
#include "Pryx/Logic/Navigation/DeepLinkService.h"

namespace Pryx::Logic {

struct Response : System::HttpResponse {
    explicit Response(int status = 200, QByteArray bytes = {}) : Bytes(std::move(bytes)) { Status = status; }
    Task<QByteArray> Body(CancellationToken) override { co_return Bytes; }

    QByteArray Bytes;
};

struct FakeDeepLinks : Object, IDeepLinkService {
    QUrl DeepLinkUri() const override { return {}; }
    std::optional<NavigationPage> GetDeepLinkPage(const QUrl& uri) const override {
        return uri.host() == "watchlist" ? std::optional(NavigationPage::WatchlistPage) : std::nullopt;
    }
    Task<> NavigateToDeepLinkAsync(QUrl, CancellationToken) override { co_return; }
};

// Those that every event has, and then these.
inline Values WithGlobals(const Values& own = {}) {
    Values all{
        {"activitySessionId", "s1"},
        {"isAuthenticated", true},
        {"isFirstRun", false},
        {"timeOfEvent", *DateTime::Parse(u"2021-03-04T06:06:07.0891+01:00")},
        {"pageViewId", QUuid::createUuid()},
        {"pageId", "p1"},
    };
    for (const char* name :
         {"clientPlatform",
          "appVersion",
          "advertisingId",
          "deviceId",
          "platformType",
          "platform",
          "deviceType",
          "device",
          "networkConnection",
          "screenOrientation",
          "osName",
          "osVersion"})
        all[name] = name;
    for (const auto& entry : own)
        all[entry.Name] = entry.Value;
    return all;
}

} // namespace Pryx::Logic
