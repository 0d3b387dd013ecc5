#include "Devices.h"
#include "Module.h"
#include "People.h"
#include "Sessions.h"

namespace LocalService {

namespace {
constexpr TimeSpan PlateLifetime = 15min;

// Signs the calling device in: its session takes the tokens from the answer.
Json SignIn(Server& server, GraphCall& call, const Account& account, const QString& profileId = {}) {
    const Claims claims = SignedIn(account, *call.Http.Caller, profileId);
    call.Sdk.Add("token", SessionTokens(server, claims));
    call.Sdk.Add("session", SessionOf(server, claims));
    Json all = Everything(server, claims);
    all.Add("actionGrant", ActionGrantFor(server, account));
    return all;
}

Json Register(Server& server, GraphCall& call, const Ref<Account>& account) {
    const Json& input = call.Input();
    AddProfile(*account, TextAt(input, "profileName"), input[u"attributes"]);
    server.State.Changed();
    return SignIn(server, call, *account);
}

Json Accepted() {
    return Fields({{"accepted", true}});
}

// The operation itself and its second form, which takes an action grant in place of the password.
void AddProven(
    Server& server, const QString& name, std::function<Json(GraphCall&, const Ref<Account>&)> run
) {
    for (const char* proof : {"", "WithActionGrant"})
        server.Routes.Add(name + proof, Caller::Device, [&server, run](GraphCall& call) {
            return run(call, ProvenAccount(server, call.Input()));
        });
}

void CheckAddress(const QString& email) {
    static const QRegularExpression address(R"(^[^@\s]+@[^@\s]+\.[^@\s]+$)");
    if (!address.match(email).hasMatch())
        throw Refusal(400, "idp.error.payload.fields.incorrect", "This is no e-mail address.");
}

Json Check(const Server& server, GraphCall& call) {
    const QString email = TextAt(call.Variables, "email").trimmed();
    CheckAddress(email);
    const Ref<Account> account = server.State.FindByEmail(email);
    const QStringList operations = !account ? QStringList{"Register"}
        : account->MustRenewPassword        ? QStringList{"OTP"}
                                            : QStringList{"Login", "OTP"};
    return Fields(
        {{"nextOperation", account ? "Login" : "RegisterAccount"}, {"operations", Items(operations)}}
    );
}

Json RedeemOtp(Server& server, GraphCall& call) {
    const Json& input = call.Input();
    const Ref<Account> account = RedeemPasscode(server, TextAt(input, "email"), TextAt(input, "passcode"));
    account->Attributes =
        Merged(account->Attributes, Fields({{"attributes", Fields({{"userVerified", true}})}}));
    server.State.Changed();
    return Fields({
        {"actionGrant", ActionGrantFor(server, *account)},
        {"securityAction", account->MustRenewPassword ? Json("ChangePassword") : Json()},
    });
}

Json Onboard(Server& server, GraphCall& call) {
    CallersAccount(server, *call.Http.Caller)->MustConsent = false;
    server.State.Changed();
    return Accepted();
}

// A device that is signed in stays so, with its profile. One that is not signs in afterwards, with the same
// grant.
Json UpdatePassword(Server& server, GraphCall& call) {
    const Json& input = call.Input();
    const Json* old = input.Find(u"oldPassword");
    const Ref<Account> account =
        ProvenAccount(server, old ? Merged(input, Fields({{"password", *old}})) : input);
    CheckNewPassword(TextAt(input, "newPassword"));
    account->SetPassword(TextAt(input, "newPassword"));
    const QString grant = input[u"actionGrant"].ToText();
    const bool isRepeated = !grant.isEmpty() && grant == account->SparedGrant; // its answer was lost
    if (input[u"logoutAllDevices"].ToBool() && !isRepeated) {
        ++account->Era;
        account->SparedGrant = grant;
    }
    server.State.Changed();
    const Claims& caller = *call.Http.Caller;
    if (caller.Account == account->Id)
        return SignIn(server, call, *account, caller.Profile);
    return Fields({{"account", Fields({{"id", account->Id}})}});
}

void AddSignIn(Server& server) {
    AddProven(server, "login", [&server](GraphCall& call, const Ref<Account>& account) {
        return SignIn(server, call, *account);
    });
    server.Routes.Add("register", Caller::Device, [&server](GraphCall& call) {
        const Json& input = call.Input();
        return Register(server, call, AddAccount(server, TextAt(input, "email"), TextAt(input, "password")));
    });
    server.Routes.Add("registerWithActionGrant", Caller::Device, [&server](GraphCall& call) {
        return Register(server, call, ProvenAccount(server, call.Input()));
    });
    server.Routes.Add("check", Caller::Device, std::bind_front(Check, std::cref(server)));
    server.Routes.Add("authenticate", Caller::Device, [&server](GraphCall& call) {
        const Ref<Account> account = ProvenAccount(server, call.Input());
        return Fields({{"actionGrant", ActionGrantFor(server, *account, call.Input()[u"reasons"])}});
    });
    for (const char* name : {"requestOtp", "requestPreAuth"})
        server.Routes.Add(name, Caller::Device, [&server](GraphCall& call) {
            SendPasscode(server, TextAt(call.Input(), "email"));
            return Accepted();
        });
    server.Routes.Add("redeemPreAuth", Caller::Device, [&server](GraphCall& call) {
        const QString email = TextAt(call.Input(), "email");
        return SignIn(server, call, *RedeemPasscode(server, email, TextAt(call.Input(), "token")));
    });
    server.Routes.Add("authenticateWithOtp", Caller::Device, std::bind_front(RedeemOtp, std::ref(server)));
    server.Routes.Add(
        "onboardMarketingPreferences", Caller::Account, std::bind_front(Onboard, std::ref(server))
    );
}

void AddChanges(Server& server) {
    AddProven(server, "logoutAllDevices", [&server](GraphCall&, const Ref<Account>& account) {
        ++account->Era;
        server.State.Changed();
        return Accepted();
    });
    for (const char* name : {"updateEmail", "updateEmailWithActionGrant"})
        server.Routes.Add(name, Caller::Account, [&server](GraphCall& call) {
            const Json& input = call.Input();
            const Json* old = input.Find(u"oldEmail");
            const Ref<Account> account =
                ProvenAccount(server, old ? Merged(input, Fields({{"email", *old}})) : input);
            const QString email = TextAt(input, "newEmail");
            CheckAddress(email);
            if (server.State.FindByEmail(email))
                throw Refusal(409, "idp.error.identity.already-exists");
            account->Email = email;
            account->Era += input[u"logoutAllDevices"].ToBool();
            server.State.Changed();
            return Accepted();
        });
    const auto updatePassword = std::bind_front(UpdatePassword, std::ref(server));
    server.Routes.Add("updatePassword", Caller::Account, updatePassword);
    server.Routes.Add("updatePasswordWithActionGrant", Caller::Device, updatePassword);
}

// A code on the screen of one device, confirmed on another that is signed in.
void AddPlates(Server& server) {
    server.Routes.Add("requestLicensePlate", Caller::Device, [&server](GraphCall& call) {
        const QString plate = AddPlate(server, *call.Http.Caller, PlateLifetime);
        return Fields({
            {"licensePlate", plate},
            {"expirationTime", (Clock::Now() + PlateLifetime).ToText(DateTime::Form::Milliseconds)},
            {"expiresInSeconds", qint64(ToSeconds(PlateLifetime))},
        });
    });
    server.Routes.Add("exchangeLicensePlateForOffDeviceGrant", Caller::Device, [&server](GraphCall& call) {
        Claims claims;
        claims.Device = DeviceWithPlate(server, TextAt(call.Input(), "licensePlate"));
        return Fields({{"offDeviceGrant", server.Tokens().Issue(TokenKind::OffDevice, claims, PlateLifetime)}}
        );
    });
    server.Routes.Add("requestConnectedDeviceDetails", Caller::Device, [&server](GraphCall& call) {
        const Json device = DeviceOfGrant(server, call.Input())->Attributes;
        return Fields({
            {"deviceProfile", device[u"deviceProfile"]},
            {"clientIP", Items(QStringList{"127.0.0.1"})},
            {"connectedDeviceID", DeviceOfGrant(server, call.Input())->Id},
            {"connectedDeviceOSDeviceIDs", At(device, "attributes.osDeviceIds")},
        });
    });
    server.Routes.Add("authorizeThirdParty", Caller::Account, [&server](GraphCall& call) {
        CallersAccount(server, *call.Http.Caller);
        TextAt(call.Input(), "clientId");
        return Fields({{"authorizationCode", NewId()}});
    });
    server.Routes.Add("redeemOffDeviceGrant", Caller::Account, [&server](GraphCall& call) {
        const Ref<Account> account = CallersAccount(server, *call.Http.Caller);
        TellSignedIn(server, DeviceOfGrant(server, call.Input())->Id, *account);
        return Accepted();
    });
}

void AddOrders(Server& server) {
    server.Routes.Add("submitOrder", Caller::Account, [&server](GraphCall& call) {
        TextAt(call.Input(), "paymentMethodId");
        if (call.Input()[u"lineItems"].Members().empty())
            throw Refusal(400, "request.invalid", "Missing field: input.lineItems");
        const QString order = NewId();
        server.Orders[order] = Clock::Now();
        return Fields({{"orderGuid", order}});
    });
    server.Routes.Add("orderStatus", Caller::Account, [&server](GraphCall& call) {
        constexpr TimeSpan PaymentTakes = 2s;
        const DateTime* placed = server.Orders.Find(TextAt(call.Variables, "orderGuid"));
        if (!placed)
            throw Refusal(404, "order.not-found");
        return Fields({{"status", Clock::Now() - *placed < PaymentTakes ? "Pending" : "Success"}});
    });
}

// What the service takes note of, and nothing in it depends on.
constexpr const char* Acknowledged[] = {
    "onboardAccountToLumra",
    "createMarketingPreferences",
    "updateMarketingPreferences",
    "updateMarketingPreferencesWithActionGrant",
    "requestAgeVerification",
    "redeemAgeVerification",
    "resendAgeVerificationPasscode",
    "updateTaxId",
    "deleteTaxId",
};
} // namespace

void AddAccountGraph(Server& server) {
    AddSignIn(server);
    AddChanges(server);
    AddPlates(server);
    AddOrders(server);
    for (const char* name : Acknowledged)
        server.Routes.Add(name, Caller::Device, [](GraphCall&) { return Accepted(); });

    server.Routes.Add("onboardProfileToLumra", Caller::Account, [&server](GraphCall& call) {
        const Claims& caller = *call.Http.Caller;
        if (const Ref<Profile> profile = CallersAccount(server, caller)->Find(caller.Profile))
            profile->IsNewToLumra = false;
        server.State.Changed();
        return Accepted();
    });
    server.Routes.Add("me", Caller::Account, [&server](GraphCall& call) {
        CallersAccount(server, *call.Http.Caller);
        return Everything(server, *call.Http.Caller);
    });
    server.Routes.Add("anonymous", Caller::Device, [&server](GraphCall& call) {
        return Everything(server, *call.Http.Caller);
    });
    server.Routes.Add("documents", Caller::Device, [](GraphCall&) { return ReadData("documents.json"); });
}

} // namespace LocalService
