/*
 * Registers the routes under /identity by which a person signs in, creates an identity, reads or
 * changes it and resets its password. Handlers open to a device find the account by e-mail,
 * passcode or grant, or create it; those for an identity take it from the caller's claims through
 * OwnAccount. A handler that alters an account calls State.Changed() afterwards, and its refusals
 * come before the change, so a refused request leaves the account as it was. Password resets and
 * sign-ins by passcode share server.Passcodes, so a code from either request serves both.
 */
#include "Devices.h"
#include "Module.h"
#include "People.h"

namespace LocalService {

namespace {
// The claims name the account but no chosen profile: the profile passed to SignedIn is not null,
// so a sole profile is not picked. The reason is set after SignedIn, which carries over the
// caller's own.
Json IdentityToken(
    const Server& server, const Account& account, const Claims& caller, const QString& reason
) {
    constexpr TimeSpan Lifetime = 1h;
    Claims claims = SignedIn(account, caller, QString(""));
    claims.Reason = reason;
    // Token and answer use the same constant, so they cannot disagree: one hour becomes 3600 in
    // expires_in.
    return Fields({
        {"id_token", server.Tokens().Issue(TokenKind::Identity, claims, Lifetime)},
        {"expires_in", qint64(ToSeconds(Lifetime))},
        {"reason", reason},
    });
}

// Callers use the result without a test, since an unknown account ends in a 404. CallersAccount
// does the same lookup with another error code.
Ref<Account> OwnAccount(const Server& server, const Request& request) {
    if (const Ref<Account> account = server.State.FindAccount(request.Caller->Account))
        return account;
    throw Refusal(404, "idp.error.identity.not-found");
}

Answer ChangeEmail(Server& server, const Request& request) {
    const Json content = request.Content();
    const QString email = TextAt(content, "email");
    const Ref<Account> account = OwnAccount(server, request);
    // The password is compared only when the body has one, which lets both e-mail routes share
    // this handler.
    if (const Json* password = content.Find(u"password");
        password && !account->HasPassword(password->ToText()))
        throw Refusal(401, "idp.error.identity.bad-credentials");
    // The caller's own account counts too, so sending the present address again gives 409.
    if (server.State.FindByEmail(email))
        throw Refusal(409, "idp.error.identity.already-exists");
    account->Email = email;
    server.State.Changed();
    return Answer(204);
}

Answer ChangePassword(Server& server, const Request& request) {
    const Json content = request.Content();
    const Ref<Account> account = OwnAccount(server, request);
    // A token issued for this reason stands in for the old password; with any other reason the old
    // one must match.
    const bool hasForgotten = request.Caller->Reason == "ForgotPassword";
    if (!hasForgotten && !account->HasPassword(content[u"oldPassword"].ToText()))
        throw Refusal(401, "idp.error.identity.bad-credentials");
    CheckNewPassword(TextAt(content, "newPassword"));
    account->SetPassword(TextAt(content, "newPassword"));
    server.State.Changed();
    return Answer(200);
}

Answer ResetPassword(Server& server, const Request& request) {
    const Json content = request.Content();
    const QString token = TextAt(content, "passwordResetToken");
    // The request names no e-mail, so the code is searched for among the values, and the entry's
    // name gives the address that RedeemPasscode needs.
    const auto sent = std::ranges::find(server.Passcodes, token, [](auto& entry) { return entry.Value; });
    if (sent == server.Passcodes.end())
        throw Refusal(400, "idp.error.reset-token.invalid");
    // Must come before redeeming, which uses up the code: a password that is too short would
    // otherwise cost the person a new one.
    CheckNewPassword(TextAt(content, "newPassword"));
    // The name is copied because RedeemPasscode removes the entry that it comes from; sent must
    // not be used afterwards.
    RedeemPasscode(server, QString(sent->Name), token)->SetPassword(TextAt(content, "newPassword"));
    server.State.Changed();
    return Answer(200);
}
} // namespace

void AddCredentials(Server& server) {
    // A handler may return Json or an Answer. The server is held by reference and must outlive its
    // routes, while run is copied into each.
    const auto add = [&server](const char* name, const char* method, const char* path, Caller who, auto run) {
        server.Routes.Add(
            {.Endpoint = QString("kestIdentity/") + name,
             .Method = method,
             .Path = QString("/identity") + path,
             .Who = who},
            [&server, run](const Request& request) { return Answer(run(server, request)); }
        );
    };
    add("identityLogin", "POST", "/login", Caller::Device, [](Server& server, const Request& request) {
        return IdentityToken(server, *ProvenAccount(server, request.Content()), *request.Caller, "Login");
    });
    add("createIdentity", "POST", "", Caller::Device, [](Server& server, const Request& request) {
        const Json content = request.Content();
        CheckNewPassword(TextAt(content, "password"));
        AddAccount(server, TextAt(content, "email"), TextAt(content, "password"));
        server.State.Changed();
        return Answer(201);
    });
    add("getIdentity", "GET", "", Caller::Identity, [](Server& server, const Request& request) {
        return IdentityIn(*OwnAccount(server, request));
    });
    add("updateAttributes",
        "PATCH",
        "/attributes",
        Caller::Identity,
        [](Server& server, const Request& request) {
            const Ref<Account> account = OwnAccount(server, request);
            // The body goes one level down: a field "a" in it is merged as "attributes.a" of the
            // account.
            account->Attributes = Merged(account->Attributes, Fields({{"attributes", request.Content()}}));
            server.State.Changed();
            return Answer(204);
        });
    add("changeEmail", "PUT", "/email", Caller::Identity, ChangeEmail);
    add("otpChangeEmail", "PUT", "/otp/email", Caller::Identity, ChangeEmail);
    add("changePassword", "PUT", "/password", Caller::Identity, ChangePassword);
    add("startPasswordReset",
        "POST",
        "/password/reset",
        Caller::Device,
        [](Server& server, const Request& request) {
            SendPasscode(server, TextAt(request.Content(), "email"));
            return Answer(202);
        });
    add("resetPassword", "PUT", "/password/reset", Caller::Device, ResetPassword);
    add("logoutAllDevices",
        "DELETE",
        "/devices",
        Caller::Identity,
        [](Server& server, const Request& request) {
            // Tokens carry the Era in which they were issued. A grant from Era 3 fails in
            // ProvenAccount once the account is at 4, unless it is the SparedGrant.
            ++OwnAccount(server, request)->Era;
            server.State.Changed();
            return Answer(204);
        });
    add("otpRequest", "POST", "/otp", Caller::Device, [](Server& server, const Request& request) {
        SendPasscode(server, TextAt(request.Content(), "email"));
        return Answer(202);
    });
    add("otpRedeem", "POST", "/otp/redeem", Caller::Device, [](Server& server, const Request& request) {
        const Json content = request.Content();
        const QString email = TextAt(content, "email");
        // The code is gone after this, even if no token could be issued.
        const Ref<Account> account = RedeemPasscode(server, email, TextAt(content, "passcode"));
        return IdentityToken(server, *account, *request.Caller, "Login");
    });
}

} // namespace LocalService
