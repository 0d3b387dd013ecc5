#include "Guests.h"

#include "LocalService/Accounts/Devices.h"
#include "LocalService/Accounts/People.h"
#include "Module.h"
#include "Site.h"

#include <QCryptographicHash>

namespace LocalService {

namespace {
constexpr TimeSpan AccessLifetime = 24h;

void CheckPassword(const QString& password) {
    try {
        CheckNewPassword(password);
    } catch (const Refusal& refusal) {
        throw Refusal(400, "INVALID_VALUE_PASSWORD_SIZE", refusal.Message);
    }
}

void CheckFree(const Server& server, const QString& email, const char* codeWhenTaken) {
    if (!email.contains('@'))
        throw Refusal(400, "INVALID_VALUE", "This is no e-mail address.");
    if (server.State.FindByEmail(email))
        throw Refusal(400, codeWhenTaken, "There is an account with this e-mail address.");
}

Ref<Account> OwnGuest(const Server& server, const Request& request) {
    const Ref<Account> account = BearerOf(server, TokenKind::GuestAccess, request);
    if (account->Id != request.Parts["raze"])
        throw Refusal(403, "RAZE_AUTHORIZATION_FAILED", "This token belongs to another guest.");
    return account;
}

QString ETagOf(const Account& account) {
    return QCryptographicHash::hash(GuestProfile(account).Write(), QCryptographicHash::Sha256).toHex();
}

Answer Shown(const Account& account) {
    return WithData(Fields({{"etag", ETagOf(account)}, {"profile", GuestProfile(account)}}));
}

Answer Login(Server& server, const Request& request) {
    const Json content = request.Content();
    const Ref<Account> account = server.State.FindByEmail(TextAt(content, "loginValue"));
    if (!account || !account->HasPassword(TextAt(content, "password")))
        throw Refusal(400, "AUTHORIZATION_CREDENTIALS", "The e-mail address or the password is wrong.");
    if (account->MustRenewPassword)
        throw Refusal(400, "PROFILE_SECURITY_FLAGGED", "Please choose a new password.");
    return LoggedIn(server, *account, request);
}

Answer Refresh(Server& server, const Request& request) {
    const Ref<Account> account =
        GuestOf(server, TokenKind::GuestRefresh, TextAt(request.Content(), "refreshToken"));
    if (!account)
        throw Refusal(400, "AUTHORIZATION_INVALID_REFRESH_TOKEN", "Please log in again.");
    return LoggedIn(server, *account, request);
}

Answer Logout(Server& server, const Request& request) {
    const Json content = request.Content();
    if (content[u"tokens"].Members().empty())
        throw Refusal(400, "MISSING_VALUE", "Missing field: tokens");
    for (const Json& token : content[u"tokens"].Members()) {
        const auto claims = server.Tokens().Read(TokenKind::GuestAccess, token.ToText()).Claims;
        if (!claims || claims->Account != request.Parts["raze"])
            throw Refusal(400, "ACCESS_TOKEN_NOT_FOUND", "This guest has no such token.");
        server.RevokedTokens += token.ToText();
    }
    return WithData({});
}

Answer Validate(Server& server, const Request& request) {
    const QString email = TextAt(request.Content(), "email");
    CheckFree(server, email, "ACCOUNT_FOUND");
    if (server.State.Consents.Find(email.toLower()))
        throw Refusal(400, "NRT_ACCOUNT", "This e-mail address is known, but has no password yet.");
    return WithData({});
}

Answer Flow(Server& server, const Request& request) {
    const Ref<Account> account = server.State.FindByEmail(TextAt(request.Content(), "email"));
    const char* flow = !account      ? "REGISTRATION_FLOW"
        : account->MustRenewPassword ? "RECOVERY_FLOW"
                                     : "LOGIN_FLOW";
    return WithData(Fields({{"guestFlow", flow}}));
}

Answer Register(Server& server, const Request& request) {
    const Json content = request.Content();
    const QString email = TextAt(content, "profile.email");
    if (request.Needed("autogenerateUsername") != "true")
        TextAt(content, "profile.username");
    CheckFree(server, email, "INUSE_VALUE");
    CheckPassword(TextAt(content, "password"));
    if (content[u"legalAssertions"].Members().empty())
        throw Refusal(400, "MISSING_VALUE", "Please accept the Subscriber Agreement.");
    CheckConsents(content);
    const Ref<Account> account = AddAccount(server, email, TextAt(content, "password"));
    RecordConsents(server, email, content);
    return LoggedIn(server, *account, request);
}

Answer Update(Server& server, const Request& request) {
    const Ref<Account> account = OwnGuest(server, request);
    const Json content = request.Content();
    CheckConsents(content);
    if (const Json& email = At(content, "profile.email"); email.IsText()) {
        if (content[u"etag"].ToText() != ETagOf(*account))
            throw Refusal(400, "VALID_ETAG_REQUIRED", "The profile has changed meanwhile.");
        CheckFree(server, email.ToText(), "INUSE_VALUE");
        account->Email = email.ToText();
    }
    if (!content[u"marketing"].Members().empty())
        account->MustConsent = false;
    RecordConsents(server, account->Email, content);
    return Shown(*account);
}

Answer ChangeGuestPassword(Server& server, const Request& request) {
    const Ref<Account> account = OwnGuest(server, request);
    const Json content = request.Content();
    if (!account->HasPassword(TextAt(content, "password")))
        throw Refusal(400, "AUTHORIZATION_CREDENTIALS", "The password is wrong.");
    SetGuestPassword(server, *account, TextAt(content, "newPassword"));
    return WithData({});
}

Answer Get(Server& server, const Request& request) {
    return Shown(*OwnGuest(server, request));
}

Answer CheckAuthorization(Server& server, const Request& request) {
    OwnGuest(server, request);
    return WithData({});
}
} // namespace

QString GuestToken(const Server& server, TokenKind kind, const Account& account, TimeSpan lifetime) {
    Claims claims = SignedIn(account, {}, QString(""));
    claims.Reason = NewId(); // no two are alike, so that one can be revoked
    return server.Tokens().Issue(kind, claims, lifetime);
}

Ref<Account> GuestOf(const Server& server, TokenKind kind, const QString& token) {
    const Tokens::Reading reading = server.Tokens().Read(kind, token);
    if (reading.State != Tokens::State::Valid || server.RevokedTokens.contains(token))
        return {};
    const Ref<Account> account = server.State.FindAccount(reading.Claims->Account);
    return account && account->Era == reading.Claims->Era ? account : nullptr;
}

Ref<Account> BearerOf(const Server& server, TokenKind kind, const Request& request) {
    const QString credentials = QString::fromLatin1(request.Headers.Value("Authorization"));
    if (const auto account = GuestOf(server, kind, credentials.section("Bearer ", 1)))
        return account;
    throw Refusal(401, "AUTHORIZATION_INVALID_OR_EXPIRED_TOKEN", "Please log in again.");
}

Ref<Account> GuestWithEmail(const Server& server, const QString& email) {
    if (const Ref<Account> account = server.State.FindByEmail(email))
        return account;
    throw Refusal(400, "PROFILE_NOT_FOUND", "There is no account with this e-mail address.");
}

Json GuestProfile(const Account& account) {
    return Fields({{"raze", account.Id}, {"email", account.Email}, {"status", "ACTIVE"}, {"complete", true}});
}

void SetGuestPassword(Server& server, Account& account, const QString& password) {
    CheckPassword(password);
    account.SetPassword(password);
    server.State.Changed();
}

Answer LoggedIn(const Server& server, const Account& account, const Request& request) {
    const Json token = Fields({
        {"access_token", GuestToken(server, TokenKind::GuestAccess, account, AccessLifetime)},
        {"ttl", qint64(ToSeconds(AccessLifetime))},
        {"refresh_token", GuestToken(server, TokenKind::GuestRefresh, account, GuestRefreshLifetime)},
        {"refresh_ttl", qint64(ToSeconds(GuestRefreshLifetime))},
        {"raze", account.Id},
        {"id_token", GuestToken(server, TokenKind::Identity, account, 1h)},
    });
    const Json data = Fields({{"token", token}, {"profile", GuestProfile(account)}});
    if (account.MustConsent) {
        const Json asked =
            Fields({{"type", "MarketingPPUErrorData"}, {"entities", DocumentsFor(request)[u"marketing"]}});
        const Json error = ErrorOf("PPU_ACTIONABLE_INPUT", "PPU_MARKETING", "May we write to you?", asked);
        return {Fields({{"data", data}, {"error", error}}), 400};
    }
    Answer answer = WithData(data);
    const QByteArray device = request.Headers.Value("Device-ID");
    answer.Headers.Add("Device-ID", device.isEmpty() ? NewId().toLatin1() : device);
    return answer;
}

// The first route that fits counts: those with a guest's identifier stand last.
void AddGuests(Server& server) {
    AddGuestRoute(server, "POST", "/validate", Validate);
    AddGuestRoute(server, "POST", "/guest-flow", Flow);
    AddGuestRoute(server, "POST", "/guest/login", Login);
    AddGuestRoute(server, "POST", "/guest/refresh-auth", Refresh);
    AddGuestRoute(server, "POST", "/guest/register", Register);
    AddGuestRoute(server, "GET", "/guest/check-authorization/{raze}", CheckAuthorization);
    AddGuestRoute(server, "PUT", "/guest/change-password/{raze}", ChangeGuestPassword);
    AddGuestRoute(server, "POST", "/guest/{raze}/logout", Logout);
    AddGuestRoute(server, "GET", "/guest/{raze}", Get);
    AddGuestRoute(server, "POST", "/guest/{raze}", Update);
}

} // namespace LocalService
