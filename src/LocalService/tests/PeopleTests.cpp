/*
 * Takes accounts and profiles through signing in, PINs, sensitive changes, new profiles and
 * orders. Most steps hand a token to the next: a reply brings one, the test keeps it in the client
 * or passes it on, and the following request shows whom it stands for. Each test has a server of
 * its own, apart from the one that runs two in turn on the same folder.
 */
#include "Client.h"

#include <QTemporaryDir>

using namespace LocalService;

// The demo account's email and password, which operations that want a proof take as part of their
// input.
static Json Demo() {
    return ReadData("people.json")[u"demo"];
}

static QString ProfileId(const Client& client, const QString& name) {
    const Json me = client.Ask("me").Content;
    for (const Json& profile : At(me, "account.profiles").Members())
        if (profile[u"name"].ToText() == name)
            return profile[u"id"].ToText();
    return {};
}

TEST(PeopleTest, AProfileWithAPinOpensOnlyWithIt) {
    Client client;
    client.SignIn("Robin");
    const QString locked = ProfileId(client, "Noor");
    const auto enter = [&](const char* pin) {
        return client.Ask("switchProfile", Fields({{"profileId", locked}, {"entryPin", pin}}));
    };
    EXPECT_EQ(client.Code(enter("")), "account.profile.pin.missing");
    EXPECT_EQ(client.Code(enter("1111")), "account.profile.pin.invalid");

    // Switching gives a new token and leaves the old one with Robin, so it must be kept before the
    // session can show the locked profile.
    client.Token = TextAt(enter("2468").Content, "sdk.token.accessToken");
    EXPECT_EQ(TextAt(client.Ask("activeSession").Content, "profile.id"), locked);

    // The same by address.
    const QString path = "/account/profiles/" + locked + "/active";
    EXPECT_EQ(client.Code(client.Send("PUT", path, R"({"entryPin": "1"})")), "account.profile.pin.invalid");
    const Reply granted = client.Send("PUT", path, R"({"entryPin": "2468"})");
    const QString form = "grant_type=urn:ietf:params:oauth:grant-type:token-exchange"
                         "&subject_token_type=urn:kesttech:params:oauth:token-type:account&subject_token=";
    // By address the PIN earns an assertion and not yet a token. It has to be exchanged at /token,
    // in a form and not in JSON.
    const QString assertion = TextAt(granted.Content, "assertion");
    EXPECT_EQ(client.Send("POST", "/token", (form + assertion).toLatin1(), "key").Status, 200);
}

TEST(PeopleTest, WhoSignsUpInTheBrowserKeepsItsLanguage) {
    const Client client;
    const System::HttpRequest form{
        .Method = "POST",
        .Url = client.Server->Url("/sign-up"),
        .Headers = {{"Accept-Language", "fr, de-AT;q=0.9, en;q=0.8"}},
        .Body = "name=Ada&email=ada@quillon.example&password=one",
    };
    RunToEnd(client.Http->Send(form));
    const auto profile = client.Server->State.FindByEmail("ada@quillon.example")->Profiles[0];
    // French is wanted most but passed over, and de-AT, next with 0.9, is shortened to de, ahead
    // of English with 0.8.
    EXPECT_EQ(TextAt(profile->Attributes, "languagePreferences.appLanguage"), "de");
}

TEST(PeopleTest, ChangesOutlastARestart) {
    const QTemporaryDir folder;
    {
        Client client({.Folder = folder.path()});
        client.Server->State.HideOtherProfiles(); // Noor is there again below
        client.SignIn("Robin");
        client.Ask("updateProfileAutoplay", Fields({{"autoplay", false}}));
        client.Ask("updateProfileName", Fields({{"profileName", "Robyn"}}));
        const Json proof = Merged(Demo(), Fields({{"newPin", "1357"}}));
        client.Ask("updateProfilePin", proof);
    }
    // The first client ended with its block, so this server can know the changes only from the
    // folder.
    Client client({.Folder = folder.path()});
    client.SignIn("Noor");
    const Json me = client.Ask("me").Content;
    // Robin's profile is read while Noor is signed in, so the values come from the account and not
    // from the session.
    const Json& robin = At(me, "account.profiles").Members()[0];
    EXPECT_EQ(robin[u"name"].ToText(), "Robyn");
    EXPECT_FALSE(At(robin, "attributes.playbackSettings.autoplay").ToBool());
    EXPECT_TRUE(At(robin, "attributes.parentalControls.isPinProtected").ToBool());
}

TEST(PeopleTest, SensitiveChangesNeedAProof) {
    Client client;
    client.SignIn("Robin");
    const Json pin = Fields({{"newPin", "1357"}});
    EXPECT_EQ(client.Code(client.Ask("updateProfilePin", pin)), "request.invalid");
    // In a merge the later value wins: "guess" replaces the right password, while the email stays.
    const Json wrong = Merged(Merged(Demo(), pin), Fields({{"password", "guess"}}));
    EXPECT_EQ(client.Code(client.Ask("updateProfilePin", wrong)), "idp.error.identity.bad-credentials");

    // The grant is proof of a password already checked, so the change below needs no email or
    // password.
    const QString grant = TextAt(client.Ask("authenticate", Demo()).Content, "actionGrant");
    const Json proven = Merged(pin, Fields({{"actionGrant", grant}}));
    EXPECT_TRUE(client.Ask("updateProfilePinWithActionGrant", proven).Content[u"accepted"].ToBool());
    // An access token comes from the same server but is no grant, and must not pass for one.
    const Json forged = Merged(pin, Fields({{"actionGrant", client.Token}}));
    EXPECT_EQ(
        client.Code(client.Ask("updateProfilePinWithActionGrant", forged)),
        "account.error.action-grant.invalid"
    );
}

TEST(PeopleTest, AChildMakesNoProfileForAdults) {
    Client client;
    client.SignIn("Pip");
    // Sends the same input, grant included, to either operation, so a difference in rating comes
    // from the operation alone.
    const auto ratingOf = [&](const char* operation) {
        const QString grant = TextAt(client.Ask("authenticate", Demo()).Content, "actionGrant");
        const Json wanted = Fields({{"profileName", "Jo"}, {"attributes", Json::Object()}});
        const Json input = Fields({{"createProfile", wanted}, {"actionGrant", grant}});
        const Json made = client.Ask(operation, input).Content;
        return TextAt(made, "profile.maturityRating.contentMaturityRating");
    };
    auto& profiles = client.Server->State.Accounts[0]->Profiles;
    EXPECT_EQ(ratingOf("createProfile"), profiles[2]->Rating);
    EXPECT_EQ(ratingOf("createProfileWithActionGrant"), "TV-MA");
    // The token outlives its profile. Without a profile to take the rating from, the new one still
    // gets a child's rating and not TV-MA.
    profiles.RemoveAt(2); // its own
    EXPECT_EQ(ratingOf("createProfile"), "TV-Y7");
}

TEST(PeopleTest, LoggingOutEverywhereEndsAllTokens) {
    Client client;
    client.SignIn("Robin");
    EXPECT_TRUE(client.Ask("logoutAllDevices", Demo()).Content[u"accepted"].ToBool());
    // The token that asked for it ends too, not just those of other devices.
    EXPECT_EQ(client.Code(client.Ask("me")), "access-token.invalid");
}

TEST(PeopleTest, APassCodeStandsInForThePassword) {
    Client client;
    client.Token = client.Register();
    const QString email = Demo()[u"email"].ToText();
    const Json login = Fields({{"email", email}, {"passcode", "000000x"}});
    EXPECT_EQ(client.Send("POST", "/identity/otp", login.Write()).Status, 202);
    EXPECT_EQ(
        client.Code(client.Send("POST", "/identity/otp/redeem", login.Write())),
        "idp.error.otp.invalid-passcode"
    );

    // Gives the code that would have been mailed. The wrong attempt before it doesn't keep the
    // right code from being redeemed.
    const QString sent = TextAt(client.Send("GET", "/control/passcodes").Content, "passcode");
    const Json right = Fields({{"email", email}, {"passcode", sent}});
    const QString identity =
        TextAt(client.Send("POST", "/identity/otp/redeem", right.Write()).Content, "id_token");
    EXPECT_EQ(TextAt(client.Send("GET", "/identity", {}, identity).Content, "email"), email);

    // The identity token only says who somebody is. This step trades it for a grant to the
    // account.
    const Json grant = Fields({{"id_token", identity}});
    EXPECT_EQ(client.Send("POST", "/account/grant", grant.Write()).Status, 200);
}

TEST(PeopleTest, AMailedTokenSignsIn) {
    Client client;
    client.Token = client.Register();
    const QString email = Demo()[u"email"].ToText();
    EXPECT_TRUE(client.Ask("requestPreAuth", Fields({{"email", email}})).Content[u"accepted"].ToBool());
    const QString sent = TextAt(client.Send("GET", "/control/passcodes").Content, "passcode");
    // One character more than the code that was sent, so it can't be right by chance. The same
    // code still works afterwards.
    const Json wrong = Fields({{"email", email}, {"token", sent + "0"}});
    EXPECT_EQ(client.Code(client.Ask("redeemPreAuth", wrong)), "idp.error.otp.invalid-passcode");
    const Reply signedIn = client.Ask("redeemPreAuth", Fields({{"email", email}, {"token", sent}}));
    client.Token = TextAt(signedIn.Content, "sdk.token.accessToken");
    EXPECT_EQ(TextAt(client.Ask("me").Content, "identity.email"), email);
}

TEST(PeopleTest, AnOrderIsPaidAfterAMoment) {
    // With the clock held still the order can't leave Pending by itself on a slow machine. Only
    // the 3 s added below complete it.
    const Testing::FrozenClock clock;
    Client client;
    client.SignIn("Robin");
    const Json sku = Fields({{"sku", "monthly"}});
    const Json order = Fields({{"paymentMethodId", "card"}, {"lineItems", Items(std::vector<Json>{sku})}});
    EXPECT_EQ(
        client.Code(client.Ask("submitOrder", Fields({{"paymentMethodId", "card"}}))), "request.invalid"
    );
    const QString placed = TextAt(client.Ask("submitOrder", order).Content, "orderGuid");
    const auto status = [&](const QString& id) {
        return client.Ask("orderStatus", Fields({{"orderGuid", id}}));
    };
    EXPECT_EQ(client.Code(status("another")), "order.not-found");
    EXPECT_EQ(TextAt(status(placed).Content, "status"), "Pending");
    Clock::Advance(3s);
    EXPECT_EQ(TextAt(status(placed).Content, "status"), "Success");
}

TEST(PeopleTest, APreparedDeviceFindsItsAccountSignedIn) {
    const Client client({.SignsNewDevicesIn = true});
    const QString token = client.Register();
    // The first request of a new device brings a token of the account in its sdk part. The second,
    // with the same device token, brings none, so signing in happens once and isn't repeated after
    // the user signs out.
    const Json first = client.Ask("globalization", {}, token).Content;
    EXPECT_EQ(At(first, "sdk.token.accessTokenType").ToText(), "AccountWithoutActiveProfile");
    EXPECT_TRUE(client.Ask("globalization", {}, token).Content[u"sdk"].IsNull()) << "signing out must last";
}
