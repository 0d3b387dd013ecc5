#pragma once
// State: what people have changed. With a folder it outlasts the process.

#include "Tokens.h"

namespace LocalService {

struct Device : RecordOf<Device> {
    QString Id;
    Json Attributes;
    QString SignsInto; // the account that it finds signed in, until it was told

    RECORD(FIELD(Id, "id"), FIELD(Attributes, "attributes"), FIELD(SignsInto, "signsInto", OmitNull))
};

struct Bookmark : RecordOf<Bookmark> {
    QString ContentId;
    TimeSpan Position{};
    TimeSpan Runtime{};
    TimeSpan Credits{}; // from here on it counts as watched
    DateTime Occurred;

    RECORD(
        FIELD(ContentId, "contentId"),
        FIELD(Position, "position", Seconds),
        FIELD(Runtime, "runtime", Seconds),
        FIELD(Credits, "credits", Seconds),
        FIELD(Occurred, "occurred", UnixTime)
    )

    bool IsFinished() const { return Position >= Credits; }
    Ref<Bookmark> StretchedTo(TimeSpan runtime) const;
    Json Shown(const QString& profileId) const; // as the client reads it with an asset
};

struct Profile : RecordOf<Profile> {
    QString Id;
    QString Name;
    QString Pin;               // null: none
    Json Attributes;           // as the client reads and changes them
    QString Rating;            // the highest that it may watch
    bool IsNewToLumra = false; // the second brand is still to be introduced
    List<QString> Watchlist{};
    List<Ref<Bookmark>> Bookmarks{};

    RECORD(
        FIELD(Id, "id"),
        FIELD(Name, "name"),
        FIELD(Pin, "pin", Secret | OmitNull),
        FIELD(Attributes, "attributes"),
        FIELD(Rating, "rating"),
        FIELD(IsNewToLumra, "isNewToLumra"),
        FIELD(Watchlist, "watchlist"),
        FIELD(Bookmarks, "bookmarks")
    )

    Ref<Bookmark> FindBookmark(const QString& contentId) const; // absent when it was never begun
    // Keeps a place that is newer: devices tell of theirs late, and in any order.
    void Remember(
        const QString& contentId,
        TimeSpan position,
        TimeSpan runtime,
        TimeSpan credits,
        DateTime when = Clock::Now()
    );
};

ENUM(Standing, Active, Never, Expired, OnHold, Paused) // of an account's subscription

struct Account : RecordOf<Account> {
    QString Id;
    QString Email;
    QString Salt;
    QString PasswordHash;
    int Era = 0;                    // tokens of an earlier one no longer count
    QString SparedGrant;            // the action grant that began this era: its holder goes on with it
    bool MustRenewPassword = false; // the old one no longer signs in, only a pass code does
    bool MustConsent = false;       // is still to be asked about marketing
    Json Attributes;
    List<Ref<Profile>> Profiles{};
    LocalService::Standing Standing = LocalService::Standing::Active;
    LocalService::Standing SecondStanding = LocalService::Standing::Never; // with the second brand
    QString Plan = "quillon-plus-monthly";
    List<QString> Bought; // media that a subscription does not include
    Dict<Json> Cards;
    QString DefaultCard;

    RECORD(
        FIELD(Id, "id"),
        FIELD(Email, "email"),
        FIELD(Salt, "salt", Secret),
        FIELD(PasswordHash, "passwordHash", Secret),
        FIELD(Era, "era"),
        LOCAL(SparedGrant),
        FIELD(MustRenewPassword, "mustRenewPassword"),
        FIELD(MustConsent, "mustConsent"),
        FIELD(Attributes, "attributes"),
        FIELD(Profiles, "profiles"),
        FIELD(Standing, "standing"),
        FIELD(SecondStanding, "secondStanding"),
        FIELD(Plan, "plan"),
        FIELD(Bought, "bought", OmitNull),
        FIELD(Cards, "cards", OmitNull),
        FIELD(DefaultCard, "defaultCard", OmitNull)
    )

    void SetPassword(const QString& password);
    bool HasPassword(const QString& password) const;
    Ref<Profile> Find(const QString& profileId) const; // absent when it has none of that id
};

struct State : RecordOf<State> {
    QByteArray Key; // seals all tokens
    Dict<Ref<Device>> Devices{};
    List<Ref<Account>> Accounts{};
    Dict<Dict<bool>> Consents;   // by e-mail address, then by mailing list or disclosure
    List<Ref<Profile>> Hidden{}; // of the first account, while the service runs: they are kept

    RECORD(
        LOCAL(Key),
        FIELD(Devices, "devices"),
        FIELD(Accounts, "accounts"),
        FIELD(Consents, "consents"),
        LOCAL(Hidden),
        LOCAL(file_)
    )

    void Open(const QString& folder); // an empty one: kept in memory
    void Changed() const;
    void HideOtherProfiles(); // of the first account, all but its first

    Ref<Account> FindAccount(const QString& id) const; // absent when there is none
    Ref<Account> FindByEmail(const QString& email) const;

private:
    QString file_;
};

QString NewId();

} // namespace LocalService
