#pragma once
// IAccessTokenProvider: the one place from which requests get their access token.

#include "Kest/Sdk/Logging/MervoEvents.h"

namespace Kest::Sdk {

// What requests need to know of the token; what belongs to keeping it extends this record.
struct AccessToken : RecordOf<AccessToken> {
    QString Token;
    QString Region;
    bool HasCorrectDeviceId = false; // whether it was issued to this device

    RECORD(
        FIELD(Token, "access_token", Secret),
        FIELD(Region, "region"),
        FIELD(HasCorrectDeviceId, "hasCorrectDeviceId")
    )
};

using AccessCall = std::function<Task<>(Ref<AccessToken>, Ref<HttpServerDataCollector>, CancellationToken)>;

class IAccessTokenProvider {
public:
    virtual ~IAccessTokenProvider() = default;

    virtual Ref<AccessToken> StoredAccessToken() const = 0; // the one held now; absent without any
    virtual Task<Ref<AccessToken>> GetAccessTokenAsync(
        CancellationToken cancellation = {}
    ) = 0; // a fresh one
    virtual bool IsAccessModeSet(const QString& mode = {}) const = 0;

    // Runs a request with a fresh token, under the observer. When the edge rejects the token with
    // EdgeUnauthorizedException, it is refreshed and the request runs once more.
    virtual Task<> RunWithAccessAsync(
        AccessCall call, Ref<MervoServiceObserver> observer, CancellationToken cancellation
    ) = 0;

    // Ends when the new token is kept and everybody who listens has followed it. Without force, only a token
    // that is due is refreshed. Telemetry hears the reason.
    virtual Task<> RefreshAccessTokenAsync(
        bool force, QString reason = {}, CancellationToken cancellation = {}
    ) = 0;

    virtual void MarkAsDue() = 0; // whoever needs the token next has it refreshed, also after a restart
};

} // namespace Kest::Sdk
