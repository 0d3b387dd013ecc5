#pragma once
// What an installation for the company's staff and its testers needs: "staff" in Deployment.json.

#include "Platform/Foundation/Foundation.h"

namespace Pryx::Config {

struct StaffSettings : RecordOf<StaffSettings> {
    bool IsSignOnRequired = false; // no document of the service can change it
    QString IdentityProvider;      // whom the request for an assertion is addressed to
    QString RelyingParty;          // whom the assertion is for
    List<QString> UserNames;       // of those whose sign-on is known not to be storable
    QString PlenarOrigin;          // scheme and host of the service that keeps override files
    QString PlenarAccessKey;
    QString TestMovieId; // what the test harness opens

    RECORD(
        FIELD(IsSignOnRequired, "isSignOnRequired"),
        FIELD(IdentityProvider, "identityProvider"),
        FIELD(RelyingParty, "relyingParty"),
        FIELD(UserNames, "userNames", Replace),
        FIELD(PlenarOrigin, "plenarOrigin"),
        FIELD(PlenarAccessKey, "plenarAccessKey", Secret),
        FIELD(TestMovieId, "testMovieId")
    )
};

} // namespace Pryx::Config
