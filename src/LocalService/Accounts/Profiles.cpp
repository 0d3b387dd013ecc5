/*
 * Registers the graph operations that change, create, switch and delete profiles. Simple settings
 * come from a table, and a setting that needs proof gets a second operation for action grants. A
 * typical change compares the grant's reasons, gets account and profile from Find, alters them and
 * ends in Accept, which reports the change and answers with the new state. Checks throw before
 * anything is altered, so a refused request changes nothing. Switching alters no profile: it
 * issues tokens with other claims.
 */
#include "Module.h"
#include "People.h"
#include "Sessions.h"

namespace LocalService {

namespace {
// A setting of a profile, and the operation that changes it.
struct Setting {
    const char* Operation;
    const char* Input;     // the field that holds the new value; null: always `Fixed`
    const char* Attribute; // by its dotted path
    bool IsProven = false; // by password, or by an action grant in a second operation
    bool Fixed = false;
};
// Opposite operations can differ in proof: leaving kids mode needs it and entering does not, while
// tandro and unrated content need it to be enabled but not to be disabled. A row with an input
// covers both directions, so updateProfileKidProofExit needs proof either way. The paths must
// agree with their readers, such as ProfileIn for avatar.id.
constexpr Setting Settings[] = {
    {"updateProfileAppLanguage", "appLanguage", "languagePreferences.appLanguage"},
    {"updateProfileAutoplay", "autoplay", "playbackSettings.autoplay"},
    {"updateProfileBackgroundVideo", "backgroundVideo", "playbackSettings.backgroundVideo"},
    {"updateProfileRemasteredAspectRatio", "remasteredAspectRatio", "playbackSettings.prefer133"},
    {"updateProfileImaxEnhancedVersion", "imaxEnhancedVersion", "playbackSettings.preferImaxEnhancedVersion"},
    {"updateProfileAvatar", "avatarId", "avatar.id"},
    {"updateProfileKidProofExit", "kidProofExitEnabled", "parentalControls.kidProofExitEnabled", true},
    {"enableProfileKidsMode", nullptr, "kidsModeEnabled", false, true},
    {"disableProfileKidsMode", nullptr, "kidsModeEnabled", true, false},
    {"enableProfileTandro", nullptr, "tandro.enabled", true, true},
    {"disableProfileTandro", nullptr, "tandro.enabled", false, false},
    {"enableProfileLiveAndUnratedContent",
     nullptr,
     "parentalControls.liveAndUnratedContent.enabled",
     true,
     true},
    {"disableProfileLiveAndUnratedContent",
     nullptr,
     "parentalControls.liveAndUnratedContent.enabled",
     false,
     false},
    {"enableProfileAge21Verified", nullptr, "isAge21Verified", true, true},
};

// Works from the last name to the first: for avatar.id it puts the value into an object under id,
// and that object into another under avatar. Merged into the attributes, this reaches the one
// field that the path names.
Json Nested(const QString& path, const Json& value) {
    Json nested = value;
    const QStringList names = path.split('.');
    for (auto name = names.rbegin(); name != names.rend(); ++name) {
        Json outer = Json::Object();
        outer.Add(*name, nested);
        nested = outer;
    }
    return nested;
}

// What Find hands to a handler. Both are set, because a missing account or profile is refused
// there.
struct Change {
    Ref<Account> Account;
    Ref<Profile> Profile;
};

// The profile that an operation names, else the active one.
Change Find(const Server& server, const GraphCall& call, bool isProven) {
    const Claims& caller = *call.Http.Caller;
    const Ref<Account> account = CallersAccount(server, caller);
    // The proof has to be for the caller's own account: the right password of another one is
    // refused as well.
    if (isProven && ProvenAccount(server, call.Input()) != account)
        throw Refusal(401, "idp.error.identity.bad-credentials");
    // The id is looked up in the caller's account alone, so that of somebody else's profile gives
    // a 404.
    const QString named = call.Input()[u"profileId"].ToText();
    return {account, ProfileOf(*account, named.isEmpty() ? caller.Profile : named)};
}

// To be called after the change, since ProfileIn shows the profile as it is now.
Json Accept(const Server& server, const Profile& profile) {
    server.State.Changed();
    return Fields({{"accepted", true}, {"profile", ProfileIn(server, profile)}});
}

void AddSetting(Server& server, const Setting& setting) {
    const auto run = [&server, setting](GraphCall& call) {
        // Both routes compare with the plain name, so a grant for updateProfileKidProofExit also
        // serves the operation with the suffix.
        CheckReason(server, call.Input(), setting.Operation);
        const Change change = Find(server, call, setting.IsProven);
        const Json value = setting.Input ? call.Input()[QString(setting.Input)] : Json(setting.Fixed);
        // The value false passes; a null one is refused. A row without Input has its fixed
        // boolean, which is not null, so the message never uses a null Input.
        if (value.IsNull())
            throw Refusal(400, "payload.fields.incorrect", QString("Missing field: ") + setting.Input);
        change.Profile->Attributes = Merged(change.Profile->Attributes, Nested(setting.Attribute, value));
        return Accept(server, *change.Profile);
    };
    server.Routes.Add(setting.Operation, Caller::Account, run);
    // The same handler will do, because ProvenAccount itself tells a grant from a password.
    if (setting.IsProven)
        server.Routes.Add(QString(setting.Operation) + "WithActionGrant", Caller::Account, run);
}

void CheckPin(const QString& pin) {
    // Built on the first call and kept. A PIN is text, so leading zeros count: 0042 passes and 42
    // does not.
    static const QRegularExpression fourDigits("^[0-9]{4}$");
    if (!fourDigits.match(pin).hasMatch())
        throw Refusal(400, "account.profile.pin.update.failed", "A PIN has four digits.");
}

void AddProven(Server& server, const QString& operation, std::function<Json(GraphCall&, const Change&)> run) {
    // Each route has its own copy of run, which is called only once reasons and proof have passed.
    // The reasons are compared with the name without a suffix.
    for (const char* proof : {"", "WithActionGrant"})
        server.Routes.Add(operation + proof, Caller::Account, [&server, run, operation](GraphCall& call) {
            CheckReason(server, call.Input(), operation);
            return run(call, Find(server, call, true));
        });
}

void AddPins(Server& server) {
    AddProven(server, "updateProfilePin", [&server](GraphCall& call, const Change& change) {
        // No earlier PIN is needed: with proof, this can also set the first one.
        CheckPin(TextAt(call.Input(), "newPin"));
        change.Profile->Pin = TextAt(call.Input(), "newPin");
        return Accept(server, *change.Profile);
    });
    AddProven(server, "deleteProfilePin", [&server](GraphCall&, const Change& change) {
        // An empty PIN means none: CheckEntry then lets everybody in, and ProfileIn shows the
        // profile as unprotected.
        change.Profile->Pin = QString();
        return Accept(server, *change.Profile);
    });
    server.Routes.Add("createProfilePin", Caller::Account, [&server](GraphCall& call) {
        const Change change = Find(server, call, false);
        // There is no proof here, so a PIN that is already set must not be replaced;
        // updateProfilePin does that.
        if (!change.Profile->Pin.isEmpty())
            throw Refusal(400, "account.profile.pin.update.failed", "The profile has a PIN already.");
        CheckPin(TextAt(call.Input(), "newPin"));
        change.Profile->Pin = TextAt(call.Input(), "newPin");
        return Accept(server, *change.Profile);
    });
    for (const char* name : {"retrieveProfilePin", "retrieveProfilePinWithActionGrant"})
        server.Routes.Add(name, Caller::Account, [&server](GraphCall& call) {
            // Proof and profile id are read from Variables, where the other handlers use Input(),
            // and the account is the one that the proof belongs to.
            const Ref<Account> account = ProvenAccount(server, call.Variables);
            const Ref<Profile> profile = ProfileOf(*account, TextAt(call.Variables, "profileId"));
            return Json(profile->Pin);
        });
}

// Serves both create operations. With isProven, the protection of profile creation is passed over
// and the new profile keeps its usual rating; without it, a protected account refuses and
// AddProfileBy holds the rating to the creator's.
Json CreateProfile(Server& server, GraphCall& call, bool isProven) {
    const Claims& caller = *call.Http.Caller;
    const Ref<Account> account = CallersAccount(server, caller);
    CheckReason(server, call.Input(), "createProfile");
    if (isProven)
        ProvenAccount(server, call.Input());
    else if (At(account->Attributes, "parentalControls.isProfileCreationProtected").ToBool())
        throw Refusal(403, "account.profile.creation.protected");
    const Json& wanted = call.Input()[u"createProfile"];
    const QString name = TextAt(wanted, "profileName");
    const Ref<Profile> profile = isProven ? AddProfile(*account, name, wanted[u"attributes"])
                                          : AddProfileBy(caller, *account, name, wanted[u"attributes"]);
    server.State.Changed();
    // The caller's claims are unchanged, so the active profile stays the same until switchProfile
    // is called.
    return Fields({
        {"account", AccountIn(server, *account, caller.Profile)},
        {"activeSession", SessionOf(server, caller)},
        {"profile", ProfileIn(server, *profile)},
    });
}

Json SwitchProfile(Server& server, GraphCall& call) {
    const Ref<Account> account = CallersAccount(server, *call.Http.Caller);
    const Ref<Profile> profile = ProfileOf(*account, TextAt(call.Input(), "profileId"));
    // Has to come before the tokens are made, as they give access to the profile.
    CheckEntry(*profile, call.Input()[u"entryPin"].ToText());
    // Keeps the caller's device and replaces the profile. The client has to take over the new
    // token, since the old one still names the former profile.
    const Claims claims = SignedIn(*account, *call.Http.Caller, profile->Id);
    call.Sdk.Add("token", SessionTokens(server, claims));
    call.Sdk.Add("session", SessionOf(server, claims));
    return Everything(server, claims);
}

Json DeleteProfile(Server& server, GraphCall& call) {
    const Claims& caller = *call.Http.Caller;
    const Ref<Account> account = CallersAccount(server, caller);
    // This may be the caller's active profile. AccountIn then finds none to show as active, and
    // AddProfileBy holds what is created with these claims to TV-Y7.
    RemoveProfile(*account, TextAt(call.Input(), "profileId"));
    server.State.Changed();
    return Fields({
        {"account", AccountIn(server, *account, caller.Profile)},
        {"activeSession", SessionOf(server, caller)},
    });
}
} // namespace

void CheckEntry(const Profile& profile, const QString& pin) {
    // Without a PIN, whatever was entered is accepted. Otherwise the refusal tells a blank entry
    // from a wrong one.
    if (profile.Pin.isEmpty() || profile.Pin == pin)
        return;
    throw Refusal(400, IsBlank(pin) ? "account.profile.pin.missing" : "account.profile.pin.invalid");
}

void RemoveProfile(Account& account, const QString& profileId) {
    const Ref<Profile> profile = ProfileOf(account, profileId);
    // The default profile stays even if there are others, and the last one stays even if it is not
    // the default.
    if (account.Profiles.size() == 1 || profile->Attributes[u"isDefault"].ToBool())
        throw Refusal(400, "account.profile.delete.failed", "The first profile stays.");
    // ProfileOf has found the profile in this list, so the search succeeds and the difference is
    // its index, 2 for the third.
    account.Profiles.RemoveAt(std::ranges::find(account.Profiles, profile) - account.Profiles.begin());
}

void AddProfiles(Server& server) {
    for (const Setting& setting : Settings)
        AddSetting(server, setting);
    AddPins(server);

    AddProven(server, "updateProfileMaturityRating", [&server](GraphCall& call, const Change& change) {
        change.Profile->Rating = TextAt(call.Input(), "contentMaturityRating");
        return Accept(server, *change.Profile);
    });
    AddProven(server, "updateProtectProfileCreation", [&server](GraphCall& call, const Change& change) {
        const Json value = call.Input()[u"isProfileCreationProtected"];
        // This belongs to the account, at the path that CreateProfile reads. The profile is only
        // needed for the answer.
        const Json changed = Nested("parentalControls.isProfileCreationProtected", value);
        change.Account->Attributes = Merged(change.Account->Attributes, changed);
        return Accept(server, *change.Profile);
    });
    server.Routes.Add("updateProfileName", Caller::Account, [&server](GraphCall& call) {
        const Change change = Find(server, call, false);
        change.Profile->Name = TextAt(call.Input(), "profileName");
        return Accept(server, *change.Profile);
    });
    server.Routes.Add("updateProfileLanguagePreferences", Caller::Account, [&server](GraphCall& call) {
        const Change change = Find(server, call, false);
        // The input goes in as a whole, so an appLanguage in it lands where
        // updateProfileAppLanguage writes.
        const Json preferences = Fields({{"languagePreferences", call.Input()}});
        change.Profile->Attributes = Merged(change.Profile->Attributes, preferences);
        return Accept(server, *change.Profile);
    });
    // Not added through AddProven, because the plain name works without proof here.
    server.Routes.Add("createProfile", Caller::Account, [&server](GraphCall& call) {
        return CreateProfile(server, call, false);
    });
    server.Routes.Add("createProfileWithActionGrant", Caller::Account, [&server](GraphCall& call) {
        return CreateProfile(server, call, true);
    });
    server.Routes.Add("switchProfile", Caller::Account, [&server](GraphCall& call) {
        return SwitchProfile(server, call);
    });
    server.Routes.Add("deleteProfile", Caller::Account, [&server](GraphCall& call) {
        return DeleteProfile(server, call);
    });
}

} // namespace LocalService
