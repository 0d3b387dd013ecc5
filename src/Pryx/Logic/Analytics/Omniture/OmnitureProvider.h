#pragma once
// OmnitureProvider: the requests to the web-analytics service. A beacon is one GET that carries all in its
// address; names with dots become nested groups there.
//     {"adobeRsid": R, ".section": S, "a.action": A}     &adobeRsid=R&c.&section=S&a.&action=A&.a&.c

#include "Platform/System/HttpClient.h"
#include "Pryx/Config/AnalyticsConfiguration.h"

namespace Pryx::Logic {

struct OmnitureIdentityResponse : RecordOf<OmnitureIdentityResponse> {
    QString Mid;    // of the visitor
    int MidTtl = 0; // seconds

    RECORD(FIELD(Mid, "d_mid"), FIELD(MidTtl, "id_sync_ttl", SkipNull))
};

class OmnitureProvider : public Object {
public:
    OmnitureProvider(Ref<System::IHttpClient> http, const Ref<Config::AnalyticsConfiguration>& configuration);

    Task<Ref<OmnitureIdentityResponse>> GetOmnitureTrackingIdAsync(); // fails without an id
    Task<> TrackPageViewAsync(QString pageName, Values contextData);
    Task<> TrackActionAsync(QString actionName, Values contextData);

private:
    Ref<System::IHttpClient> http_;
    Ref<Config::OmnitureConfiguration> configuration_;
    QByteArray reportingUrl_;
    QUrl idUrl_;
};

} // namespace Pryx::Logic
