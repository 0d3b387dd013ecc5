/*
 * Registers devices, trades grants and refresh tokens for new pairs of tokens, and describes the
 * session that a caller's claims lead to. Claims tie these together: ReadGrant turns a token back
 * into claims and holds them against the server's state, and Issue writes the same claims into the
 * next pair. The devices and accounts in server.State and the set of RevokedTokens are shared by
 * the handlers, which AddSessions binds to their routes.
 */
#include "Sessions.h"

#include "Module.h"

namespace LocalService {

static const QString deviceToken = "urn:kesttech:params:oauth:token-type:device";
static const QString accountToken = "urn:kesttech:params:oauth:token-type:account";
static const QString refreshToken = "urn:ietf:params:oauth:token-type:refresh_token";

// Lays what the state knows of the caller over the template in session.json. Nothing here refuses:
// an account or device that is not found leaves an empty value in its field, and a profile that is
// not found adds no profile field.
Json SessionOf(const Server& server, const Claims& caller) {
    const Ref<Account> account = server.State.FindAccount(caller.Account);
    // The profile is sought within the caller's account, so a profile id without a known account
    // finds nothing.
    const Ref<Profile> profile = account ? account->Find(caller.Profile) : Ref<Profile>();
    const Ref<Device>* device = server.State.Devices.Find(caller.Device);
    const bool isSubscriber = account && account->Standing == Standing::Active;
    Json session = Merged(
        ReadData("session.json"),
        Fields({
            {"sessionId", caller.Device + "-" + QString::number(caller.Era)},
            {"device",
             Fields({
                 {"id", caller.Device},
                 {"platform", device ? (*device)->Attributes[u"deviceProfile"].ToText() : QString()},
             })},
            {"isSubscriber", isSubscriber},
            {"account", account ? Fields({{"id", account->Id}}) : Json()},
            {"identity", account ? Fields({{"id", account->Id}}) : Json()},
        })
    );
    // Whoever has no account in active standing gets an empty list of entitlements over the
    // template's; a subscriber keeps what session.json gives.
    if (!isSubscriber)
        session = Merged(session, Fields({{"entitlements", Json::Array()}}));
    if (profile)
        session = Merged(
            session,
            Fields(
                {{"profile",
                  Fields({
                      {"id", profile->Id},
                      {"parentalControls", profile->Attributes[u"parentalControls"]},
                  })}}
            )
        );
    // The configured session is merged last, so that it also reaches the fields worked out above.
    return server.Options.Session.IsNull() ? session : Merged(session, server.Options.Session);
}

// Issuing an access token also renews the socket with the same claims; a refresh token leaves the
// socket alone. Both kinds of answer, SessionTokens and Exchange, go through here so that this
// step is not forgotten.
static QString Issue(const Server& server, TokenKind kind, const Claims& claims) {
    const bool isAccess = kind == TokenKind::Access;
    if (isAccess)
        server.Socket.Renew(claims);
    return server.Tokens().Issue(
        kind, claims, isAccess ? server.Options.AccessLifetime : server.Options.RefreshLifetime
    );
}

Json SessionTokens(const Server& server, const Claims& claims) {
    // The scope follows how far the claims reach: a device alone gives Device, an account without
    // a profile gives AccountWithoutActiveProfile, and an account with a profile gives Account.
    const QString scope = claims.Account.isEmpty() ? "Device"
        : claims.Profile.isEmpty()                 ? "AccountWithoutActiveProfile"
                                                   : "Account";
    return Fields({
        {"accessToken", Issue(server, TokenKind::Access, claims)},
        {"accessTokenType", scope},
        {"expiresIn", qint64(ToSeconds(server.Options.AccessLifetime))},
        {"refreshToken", Issue(server, TokenKind::Refresh, claims)},
        {"tokenType", "Bearer"},
    });
}

// The input is checked before the device enters the state, so a refused request leaves no device
// behind. The grant goes back in the answer itself, and again beside the tokens and the session in
// call.Sdk.
static Json RegisterDevice(Server& server, GraphCall& call) {
    const auto device = New<Device>();
    device->Id = NewId();
    device->Attributes = call.Input();
    if (device->Attributes.GetKind() != Json::Kind::Object)
        throw Refusal(400, "request.invalid", "Missing field: input");
    // Accounts[0] needs at least one account, hence the test for an empty list.
    if (server.Options.SignsNewDevicesIn && !server.State.Accounts.empty())
        device->SignsInto = server.State.Accounts[0]->Id;
    server.State.Devices[device->Id] = device;
    server.State.Changed();

    Claims claims;
    // Just the device is set, so the first tokens have the scope Device even when SignsInto names
    // an account.
    claims.Device = device->Id;
    // The grant lasts 3650 days, about ten years, and can be traded at the token endpoint for a
    // new pair in that time.
    const Json grant = Fields({
        {"grantType", "urn:ietf:params:oauth:grant-type:jwt-bearer"},
        {"assertion", server.Tokens().Issue(TokenKind::DeviceGrant, claims, 24h * 3650)},
    });
    call.Sdk.Add("token", SessionTokens(server, claims));
    call.Sdk.Add("grant", Fields({{"device", grant}}));
    call.Sdk.Add("session", SessionOf(server, claims));
    return Fields({{"grant", grant}});
}

// An unknown device is answered with accepted set to false rather than with a refusal, and the
// state is then not reported as changed.
static Json UpdateOperatingSystem(Server& server, GraphCall& call) {
    const Ref<Device>* device = server.State.Devices.Find(call.Http.Caller->Device);
    if (device) {
        (*device)->Attributes = Merged((*device)->Attributes, Fields({{"attributes", call.Input()}}));
        server.State.Changed();
    }
    return Fields({{"accepted", bool(device)}});
}

// Reads a token of the given kind and returns its claims if they still hold, or throws. Expiry is
// tested first, so that the client can tell expired-token from invalid-token.
static Claims ReadGrant(const Server& server, TokenKind kind, const QString& token) {
    const Tokens::Reading reading = server.Tokens().Read(kind, token);
    if (reading.State == Tokens::State::Expired)
        throw Refusal(400, "invalid_grant", "expired-token");
    const Ref<Account> account =
        reading.Claims ? server.State.FindAccount(reading.Claims->Account) : Ref<Account>();
    // A token that names an account is outdated when the account is gone or has moved to another
    // era: one issued in era 3 is refused once the account stands at 4. A token for a device alone
    // names no account and skips this test.
    const bool isOutdated = reading.Claims && !reading.Claims->Account.isEmpty() &&
        (!account || account->Era != reading.Claims->Era);
    // This is false without claims too, so the claims can be dereferenced at the end.
    const bool isKnown = reading.Claims && server.State.Devices.Find(reading.Claims->Device);
    if (reading.State == Tokens::State::Invalid || isOutdated || !isKnown)
        throw Refusal(400, "invalid_grant", "invalid-token");
    return *reading.Claims;
}

// Whom the new tokens are for.
static Claims ReadExchange(Server& server, const QHash<QString, QString>& form) {
    const QString grantType = form["grant_type"];
    if (grantType == "refresh_token") {
        const QString token = form["refresh_token"];
        if (server.RevokedTokens.contains(token))
            throw Refusal(400, "invalid_grant", "invalid-token");
        // The token is marked as used before it is read, so it is spent even if ReadGrant then
        // refuses it.
        if (server.Options.TakesTokensOnce)
            server.RevokedTokens += token;
        return ReadGrant(server, TokenKind::Refresh, token);
    }
    if (grantType != "urn:ietf:params:oauth:grant-type:token-exchange")
        throw Refusal(400, "unsupported_grant_type", "unknown-error");

    // The declared type decides which kind of token ReadGrant expects.
    const QString subjectType = form["subject_token_type"];
    if (subjectType == deviceToken)
        return ReadGrant(server, TokenKind::DeviceGrant, form["subject_token"]);
    if (subjectType == accountToken)
        return ReadGrant(server, TokenKind::AccountGrant, form["subject_token"]);
    // Account, profile and era come from the subject token and the device from the actor token;
    // each must pass ReadGrant by itself. Without an actor token this type is refused below.
    if (subjectType == refreshToken && form.contains("actor_token")) {
        Claims claims = ReadGrant(server, TokenKind::Refresh, form["subject_token"]);
        claims.Device = ReadGrant(server, TokenKind::Refresh, form["actor_token"]).Device;
        return claims;
    }
    throw Refusal(400, "unsupported_grant_type", "unknown-error");
}

static Answer Exchange(Server& server, const Request& request) {
    // Reading comes first: if it throws, no token is issued and the socket is not renewed.
    const Claims claims = ReadExchange(server, request.Form());
    Answer answer = Fields({
        {"access_token", Issue(server, TokenKind::Access, claims)},
        {"refresh_token", Issue(server, TokenKind::Refresh, claims)},
        {"token_type", "Bearer"},
        {"expires_in", qint64(ToSeconds(server.Options.AccessLifetime))},
    });
    answer.Headers.Add("x-kesttech-region", "local");
    return answer;
}

// The handlers hold the server by reference, so it must outlive its routes. Those registered for
// Caller::Device dereference the caller of the request and rely on there being one.
void AddSessions(Server& server) {
    server.Routes.Add(
        {.Endpoint = "token/exchange",
         .Method = "POST",
         .Path = "/token",
         .Who = Caller::Application,
         .BodyType = "application/x-www-form-urlencoded",
         .Form = ErrorForm::Grant},
        [&server](const Request& request) { return Exchange(server, request); }
    );
    server.Routes.Add("registerDevice", Caller::Application, [&server](GraphCall& call) {
        return RegisterDevice(server, call);
    });
    server.Routes.Add("updateDeviceOperatingSystem", Caller::Device, [&server](GraphCall& call) {
        return UpdateOperatingSystem(server, call);
    });
    server.Routes.Add("activeSession", Caller::Device, [&server](GraphCall& call) {
        return SessionOf(server, *call.Http.Caller);
    });
}

} // namespace LocalService
