// Stands in for the web site on which people subscribe and buy: a page for the browser, and control
// addresses.

#include "LocalService/Accounts/People.h"
#include "LocalService/Catalogue/Catalogue.h"
#include "Module.h"
#include "Plans.h"

namespace LocalService {

namespace {
Answer Page(const QString& content) {
    Answer answer;
    answer.Type = "text/html; charset=utf-8";
    answer.Body = QString("<!doctype html><title>QuillonPlus</title><body style='font: 18px/1.6 sans-serif; "
                          "max-width: 32em; margin: 4em auto'><h1>QuillonPlus, on this machine</h1>%1")
                      .arg(content)
                      .toUtf8();
    return answer;
}

Answer ShowSignUp(Server&, const Request&) {
    return Page("<p>Nothing is charged.<form method=post action=/sign-up>"
                "<p><input name=name placeholder=Name required>"
                "<p><input name=email type=email placeholder=Email required>"
                "<p><input name=password type=password placeholder=Password required>"
                "<p><button>Sign up</button></form>");
}

// "de-DE,de;q=0.9,en;q=0.8": the browser names the one that its user likes best first.
Json LanguagesOf(const Request& request) {
    QStringList preferred;
    for (const QString& language : QString(request.Headers.Value("Accept-Language")).split(','))
        preferred += language.section(';', 0, 0).trimmed();
    const QString chosen = ChosenLanguage(preferred);
    return Fields({{"appLanguage", chosen}, {"playbackLanguage", chosen}, {"subtitleLanguage", chosen}});
}

// The new account has a subscription at once.
Answer SignUp(Server& server, const Request& request) {
    const auto field = [form = request.Form()](const char* name) {
        return QUrl::fromPercentEncoding(QString(form[name]).replace('+', ' ').toUtf8()).trimmed();
    };
    if (server.State.FindByEmail(field("email")))
        return Page("<p>This address has an account. Log in with it.");
    const Ref<Account> account = AddAccount(server, field("email"), field("password"));
    AddProfile(*account, field("name"), Fields({{"languagePreferences", LanguagesOf(request)}}));
    server.State.Changed();
    return Page("<p>Welcome. Now log in with the application.");
}

Answer ShowAccounts(Server& server, const Request&) {
    QString buttons;
    for (const Ref<Account>& account : server.State.Accounts)
        if (account->Standing != Standing::Active)
            buttons += QString("<p><button name=account value=%1>Subscribe as %2</button>")
                           .arg(account->Id, account->Email.toHtmlEscaped());
    return Page(
        buttons.isEmpty() ? "<p>Every account has a subscription."
                          : "<p>Nothing is charged.<form method=post action=/subscribe>" + buttons + "</form>"
    );
}

Answer Subscribe(Server& server, const Request& request) {
    const Ref<Account> account = server.State.FindAccount(request.Form()["account"]);
    if (!account)
        throw Refusal(404, "account.not.found");
    SetStanding(server, *account, Standing::Active);
    return Page("<p>Thank you. The application goes on by itself.");
}

// {"email": …, "standing": "OnHold"}, or in place of the standing "secondStanding", "mediaId" or "newToLumra"
Answer ControlAccount(Server& server, const Request& request) {
    const Json content = request.Content();
    const Ref<Account> account = server.State.FindByEmail(TextAt(content, "email"));
    if (!account)
        throw Refusal(404, "account.not.found");
    const auto read = [](const QString& name) {
        if (const auto standing = InfoOf<Standing>().Parse(name))
            return Standing(*standing);
        throw Refusal(400, "request.invalid", "The standing is Active, Never, Expired, OnHold or Paused.");
    };
    Standing standing = account->Standing;
    if (const Json* media = content.Find(u"mediaId"))
        account->Bought.Add(media->ToText());
    else if (const Json* isNew = content.Find(u"newToLumra"))
        for (const Ref<Profile>& profile : account->Profiles)
            profile->IsNewToLumra = isNew->ToBool();
    else if (const Json* second = content.Find(u"secondStanding"))
        account->SecondStanding = read(second->ToText());
    else
        standing = read(TextAt(content, "standing"));
    SetStanding(server, *account, standing);
    return Answer(204);
}
} // namespace

void AddWebShop(Server& server) {
    for (const char* path : {"/", "/sign-up"})
        AddShopRoute(server, "", "GET", path, Caller::Anyone, ShowSignUp);
    AddShopRoute(server, "", "POST", "/sign-up", Caller::Anyone, SignUp);
    for (const char* path : {"/complete-purchase", "/restart-subscription"})
        AddShopRoute(server, "", "GET", path, Caller::Anyone, ShowAccounts);
    AddShopRoute(server, "", "POST", "/subscribe", Caller::Anyone, Subscribe);
    AddShopRoute(server, "", "POST", "/control/shop", Caller::Anyone, ControlAccount);
}

} // namespace LocalService
