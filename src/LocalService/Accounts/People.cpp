/*
 * Creates accounts and profiles, turns them into the JSON that clients see, and decides whether a
 * request has proved its account. ProfileIn feeds AccountIn, which Everything joins with the
 * identity and the session. SignedIn makes the claims for tokens, ActionGrantFor issues them as a
 * grant, and ProvenAccount and CheckReason read that grant back. Fixed parts come from
 * people.json, with live values merged over them. AddAccount and AddProfile do not call
 * State.Changed(), so that is up to their callers.
 */
#include "People.h"

#include "LocalService/Catalogue/Avatars.h"
#include "LocalService/Catalogue/Catalogue.h"
#include "Sessions.h"

namespace LocalService {

Ref<Profile> AddProfile(Account& account, const QString& name, const Json& attributes) {
    constexpr std::size_t Most = 7;
    // An account with six profiles gets a seventh; with seven, the next is refused before anything
    // changes.
    if (account.Profiles.size() >= Most)
        throw Refusal(400, "account.profiles.max.exceeded");
    const auto profile = New<Profile>();
    profile->Id = NewId();
    profile->Name = name;
    // Later values win: the given attributes go over those from people.json, and isDefault comes
    // last so that a request cannot set it. It is true only for a profile added to an empty list.
    profile->Attributes = Merged(
        Merged(ReadData("people.json")[u"profile"], attributes),
        Fields({{"isDefault", account.Profiles.empty()}})
    );
    // For the first profile there are no others to ask, so this gives false.
    profile->IsNewToLumra = std::ranges::any_of(account.Profiles, [](const Ref<Profile>& other) {
        return other->IsNewToLumra; // as long as the account is being introduced to it
    });
    // Kids mode is read from the attributes as given, not from the merged ones, and is tested
    // first: a kids profile gets TV-Y7 even during the introduction.
    profile->Rating = attributes[u"kidsModeEnabled"].ToBool() ? "TV-Y7"
        : profile->IsNewToLumra ? "TV-14" // which the introduction offers to raise
                                : "TV-MA";
    profile->Watchlist.Clear();
    profile->Bookmarks.Clear();
    account.Profiles.Add(profile);
    return profile;
}

Ref<Profile> AddProfileBy(
    const Claims& creator, Account& account, const QString& name, const Json& attributes
) {
    // The profile is made with its usual rating and lowered afterwards. A creator rated TV-14 who
    // adds a TV-MA profile gets one rated TV-14, while a creator without an active profile sets no
    // limit.
    const Ref<Profile> profile = AddProfile(account, name, attributes);
    const Ref<Profile> own = account.Find(creator.Profile);
    const QString most = own        ? own->Rating
        : creator.Profile.isEmpty() ? profile->Rating
                                    : QString("TV-Y7"); // it was deleted, and may have been a child's
    if (RankOf(most) < RankOf(profile->Rating))
        profile->Rating = most;
    return profile;
}

// The length of the password is not tested here; createIdentity calls CheckNewPassword first. The
// list of profiles starts empty, so the first AddProfile makes the default one.
Ref<Account> AddAccount(Server& server, const QString& email, const QString& password) {
    if (server.State.FindByEmail(email))
        throw Refusal(409, "idp.error.identity.already-exists");
    const auto account = New<Account>();
    account->Id = NewId();
    account->Email = email.trimmed();
    account->Attributes = ReadData("people.json")[u"account"];
    account->SetPassword(password);
    account->Profiles.Clear();
    server.State.Accounts.Add(account);
    return account;
}

Ref<Account> CallersAccount(const Server& server, const Claims& caller) {
    if (const Ref<Account> account = server.State.FindAccount(caller.Account))
        return account;
    throw Refusal(404, "account.not.found");
}

Ref<Profile> ProfileOf(const Account& account, const QString& profileId) {
    if (const Ref<Profile> profile = account.Find(profileId))
        return profile;
    throw Refusal(404, "account.profile.not.found");
}

Json ProfileIn(const Server& server, const Profile& profile) {
    // The order matters: the last name is taken as the highest rating, so people.json must list at
    // least one and end with the highest.
    const QStringList ratings = [] {
        QStringList names;
        for (const Json& name : ReadData("people.json")[u"ratings"].Members())
            names += name.ToText();
        return names;
    }();
    // Clients learn whether there is a PIN, not which. The flag is worked out from Pin each time
    // and merged last, so a stored attribute cannot contradict it.
    const Json isProtected =
        Fields({{"parentalControls", Fields({{"isPinProtected", !profile.Pin.isEmpty()}})}});
    const Json attributes = Merged(profile.Attributes, isProtected);
    const Json lumra =
        Fields({{"eligibleForOnboarding", profile.IsNewToLumra}, {"isOnboarded", !profile.IsNewToLumra}});
    return Fields({
        {"id", profile.Id},
        {"name", profile.Name},
        {"attributes", attributes},
        {"avatar", AvatarIn(server, TextAt(attributes, "avatar.id"))},
        {"parentalControls", attributes[u"parentalControls"]},
        {"maturityRating",
         Fields({
             {"ratingSystem", "MPAAAndTVPG"},
             {"ratingSystemValues", Items(ratings)},
             {"contentMaturityRating", profile.Rating},
             {"maxRatingSystemValue", ratings.last()},
             {"isMaxContentMaturityRating", profile.Rating == ratings.last()},
         })},
        {"flows", Fields({{"lumra", lumra}})},
        {"isAge21Verified", attributes[u"isAge21Verified"].ToBool()},
    });
}

Json AccountIn(const Server& server, const Account& account, const QString& activeProfile) {
    Json profiles = Json::Array();
    // Keeps its initial value when activeProfile matches none, as when nobody is chosen yet or the
    // active profile was deleted.
    Json active;
    for (const auto& profile : account.Profiles) {
        const Json shown = profiles.Add(ProfileIn(server, *profile));
        if (profile->Id == activeProfile)
            active = shown;
    }
    const Json identity = Fields({{"identityId", account.Id}, {"providerId", "quillon"}});
    return Merged(
        account.Attributes,
        Fields({
            {"id", account.Id},
            {"attributes", Fields({{"email", account.Email}})},
            {"activeProfile", active},
            {"profiles", profiles},
            {"identities", Items(std::vector<Json>{identity})},
        })
    );
}

Json IdentityIn(const Account& account) {
    // Both flags come from MustConsent, so exactly one of them is true.
    const Json marketing =
        Fields({{"eligibleForOnboarding", account.MustConsent}, {"isOnboarded", !account.MustConsent}});
    const Json own = Fields(
        {{"id", account.Id},
         {"email", account.Email},
         {"flows", Fields({{"marketingPreferences", marketing}})}}
    );
    return Merged(ReadData("people.json")[u"identity"], own);
}

Json Everything(const Server& server, const Claims& claims) {
    // A missing account is no error here: the answer then has the session and the documents, with
    // the offer in place of the usual paywall.
    const Ref<Account> account = server.State.FindAccount(claims.Account);
    Json all = Fields({
        {"activeSession", SessionOf(server, claims)},
        {"documents", ReadData("documents.json")},
        {"paywall", ReadData("people.json")[account ? u"paywall" : u"offer"]},
    });
    if (account) {
        all.Add("account", AccountIn(server, *account, claims.Profile));
        all.Add("identity", IdentityIn(*account));
    }
    return all;
}

// With a single profile and no PIN before it, there is nothing to choose.
Claims SignedIn(const Account& account, const Claims& caller, const QString& profileId) {
    // What is not set below, such as the device and the reason, is carried over from the caller.
    // Era is the account's present one, which ties the token to it.
    Claims claims = caller;
    claims.Account = account.Id;
    claims.Era = account.Era;
    claims.Profile = profileId;
    // Null and empty differ: a null profileId, which is the default, allows a choice here, while
    // an empty one leaves no profile active. With two profiles, or a PIN on the only one, none is
    // chosen.
    if (profileId.isNull() && account.Profiles.size() == 1 && account.Profiles[0]->Pin.isEmpty())
        claims.Profile = account.Profiles[0]->Id;
    return claims;
}

Ref<Account> ProvenAccount(const Server& server, const Json& input) {
    // A grant takes precedence: when there is one, e-mail and password are not looked at, even if
    // it fails.
    if (const Json* grant = input.Find(u"actionGrant")) {
        const Tokens::Reading reading = server.Tokens().Read(TokenKind::ActionGrant, grant->ToText());
        const Ref<Account> account =
            reading.Claims ? server.State.FindAccount(reading.Claims->Account) : Ref<Account>();
        // Without claims there is no account, so the test for the account keeps the Era from being
        // read out of missing claims. As a rule both eras must be equal. For the SparedGrant the
        // account must be exactly one ahead: issued in Era 3, it passes at 4, but not at 3 or 5.
        if (reading.State != Tokens::State::Valid || !account ||
            account->Era != reading.Claims->Era + (grant->ToText() == account->SparedGrant))
            throw Refusal(401, "account.error.action-grant.invalid");
        return account;
    }
    const Ref<Account> account = server.State.FindByEmail(TextAt(input, "email"));
    if (!account || !account->HasPassword(TextAt(input, "password")))
        throw Refusal(401, "idp.error.identity.bad-credentials", "Bad credentials.");
    // Tested after the password, so that only someone who knows it learns of the flag.
    if (account->MustRenewPassword)
        throw Refusal(403, "account.security-flagged");
    return account;
}

QString ActionGrantFor(const Server& server, const Account& account, const Json& reasons) {
    // Starts from empty claims, so the grant is tied to the account and its Era, but not to a
    // device or a profile.
    Claims claims = SignedIn(account, {}, QString(""));
    // A space follows each reason, and CheckReason splits the text there again.
    for (const Json& reason : reasons.Members())
        claims.Reason += reason.ToText() + ' ';
    return server.Tokens().Issue(TokenKind::ActionGrant, claims, 10min);
}

void CheckReason(const Server& server, const Json& input, const QString& operation) {
    // Compares the reasons only: a request without a grant passes, and whether a grant is still
    // valid is for ProvenAccount to decide.
    const auto claims = server.Tokens().Read(TokenKind::ActionGrant, input[u"actionGrant"].ToText()).Claims;
    if (claims && !claims->Reason.isEmpty() &&
        !claims->Reason.split(' ').contains(operation, Qt::CaseInsensitive))
        throw Refusal(401, "account.error.action-grant.invalid", "The grant was given for something else.");
}

} // namespace LocalService
