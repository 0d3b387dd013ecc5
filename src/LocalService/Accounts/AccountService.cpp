#include "Devices.h"
#include "Module.h"
#include "People.h"

namespace LocalService {

namespace {
Json Shown(const Profile& profile) {
    return Fields({
        {"profileId", profile.Id},
        {"profileName", profile.Name},
        {"attributes", profile.Attributes},
        {"metadata", Json::Object()},
    });
}

Json GrantFor(const Server& server, const Claims& claims) {
    return Fields({
        {"grant_type", "urn:ietf:params:oauth:grant-type:jwt-bearer"},
        {"assertion", server.Tokens().Issue(TokenKind::AccountGrant, claims, 10min)},
    });
}

Ref<Account> AccountOfToken(const Server& server, const Request& request) {
    const Tokens::Reading reading =
        server.Tokens().Read(TokenKind::Identity, TextAt(request.Content(), "id_token"));
    if (reading.State != Tokens::State::Valid)
        throw Refusal(400, "payload.id-token.validation.failed");
    return CallersAccount(server, *reading.Claims);
}

Ref<Profile> NamedProfile(const Server& server, const Request& request) {
    return ProfileOf(*CallersAccount(server, *request.Caller), request.Parts["profileId"]);
}

Answer SetActiveProfile(Server& server, const Request& request) {
    const Ref<Profile> profile = NamedProfile(server, request);
    CheckEntry(*profile, request.Body.isEmpty() ? QString() : request.Content()[u"entryPin"].ToText());
    return GrantFor(server, SignedIn(*CallersAccount(server, *request.Caller), *request.Caller, profile->Id));
}

Answer UpdateProfile(Server& server, const Request& request) {
    const Ref<Profile> profile = NamedProfile(server, request);
    const Json content = request.Content();
    profile->Name = TextAt(content, "profileName");
    if (const Json& attributes = content[u"attributes"]; !attributes.IsNull())
        profile->Attributes = Merged(profile->Attributes, attributes);
    server.State.Changed();
    return Answer(204);
}

Answer CreateAccount(Server& server, const Request& request) {
    const Ref<Account> account = AccountOfToken(server, request);
    if (!account->Profiles.empty())
        throw Refusal(409, "identity.already.used");
    const QString name = account->Email.section('@', 0, 0);
    AddProfile(*account, name.left(1).toUpper() + name.mid(1), Json::Object());
    server.State.Changed();
    return {Fields({{"accountId", account->Id}}), 201};
}
} // namespace

void AddAccountService(Server& server) {
    const auto add = [&server](const char* name, const char* method, const char* path, Caller who, auto run) {
        server.Routes.Add(
            {.Endpoint = QString("account/") + name,
             .Method = method,
             .Path = QString("/account") + path,
             .Who = who},
            [&server, run](const Request& request) { return Answer(run(server, request)); }
        );
    };
    add("createAccount", "POST", "", Caller::Device, CreateAccount);
    add("createAccountGrant", "POST", "/grant", Caller::Device, [](Server& server, const Request& request) {
        return GrantFor(server, SignedIn(*AccountOfToken(server, request), *request.Caller));
    });
    add("getCurrentAccount", "GET", "", Caller::Account, [](Server& server, const Request& request) {
        const Ref<Account> account = CallersAccount(server, *request.Caller);
        const Ref<Profile> active = account->Find(request.Caller->Profile);
        const Json identity = Fields({{"identityId", account->Id}, {"providerId", "quillon"}});
        return Fields({
            {"accountId", account->Id},
            {"attributes", Merged(account->Attributes[u"attributes"], Fields({{"email", account->Email}}))},
            {"identities", Items(std::vector<Json>{identity})},
            {"activeProfile", active ? Shown(*active) : Json()},
        });
    });
    add("updateAccountAttributes",
        "PATCH",
        "/attributes",
        Caller::Account,
        [](Server& server, const Request& request) {
            const Ref<Account> account = CallersAccount(server, *request.Caller);
            account->Attributes = Merged(account->Attributes, Fields({{"attributes", request.Content()}}));
            server.State.Changed();
            return Answer(204);
        });
    add("createUserProfile",
        "POST",
        "/profiles",
        Caller::Account,
        [](Server& server, const Request& request) {
            const Json content = request.Content();
            const Ref<Account> account = CallersAccount(server, *request.Caller);
            const auto profile = AddProfileBy(
                *request.Caller, *account, TextAt(content, "profileName"), content[u"attributes"]
            );
            server.State.Changed();
            return Answer(Shown(*profile), 201);
        });
    add("getUserProfiles", "GET", "/profiles", Caller::Account, [](Server& server, const Request& request) {
        Json profiles = Json::Array();
        for (const auto& profile : CallersAccount(server, *request.Caller)->Profiles)
            profiles.Add(Shown(*profile));
        return profiles;
    });
    add("getActiveUserProfile",
        "GET",
        "/profiles/active",
        Caller::Account,
        [](Server& server, const Request& request) {
            return Shown(*ProfileOf(*CallersAccount(server, *request.Caller), request.Caller->Profile));
        });
    add("getUserProfile",
        "GET",
        "/profiles/{profileId}",
        Caller::Account,
        [](Server& server, const Request& request) { return Shown(*NamedProfile(server, request)); });
    add("updateUserProfile", "PUT", "/profiles/{profileId}", Caller::Account, UpdateProfile);
    add("deleteUserProfile",
        "DELETE",
        "/profiles/{profileId}",
        Caller::Account,
        [](Server& server, const Request& r) {
            RemoveProfile(*CallersAccount(server, *r.Caller), r.Parts["profileId"]);
            server.State.Changed();
            return Answer(204);
        });
    add("setActiveUserProfile", "PUT", "/profiles/{profileId}/active", Caller::Account, SetActiveProfile);

    server.Routes.Add(
        {.Endpoint = "customerService/createSupportCode",
         .Method = "POST",
         .Path = "/support/code",
         .Who = Caller::Device},
        [](const Request& request) {
            Answer answer;
            answer.Body = request.Caller->Device.left(6).toUpper().toLatin1();
            answer.Type = "text/plain";
            return answer;
        }
    );
}

} // namespace LocalService
