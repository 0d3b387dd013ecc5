#include "State.h"

#include <QDir>
#include <QFile>
#include <QPasswordDigestor>
#include <QSaveFile>

namespace LocalService {

QString NewId() {
    return QUuid::createUuid().toString(QUuid::WithoutBraces);
}

static QString HashOf(const QString& password, const QString& salt) {
    constexpr int Rounds = 10'000;
    return QPasswordDigestor::deriveKeyPbkdf2(
               QCryptographicHash::Sha256, password.toUtf8(), salt.toLatin1(), Rounds, 32
    )
        .toHex();
}

void Account::SetPassword(const QString& password) {
    Salt = NewId();
    PasswordHash = HashOf(password, Salt);
    MustRenewPassword = false;
}

bool Account::HasPassword(const QString& password) const {
    return HashOf(password, Salt) == PasswordHash;
}

Ref<Profile> Account::Find(const QString& profileId) const {
    const auto found = std::ranges::find(Profiles, profileId, [](auto& profile) { return profile->Id; });
    return found == Profiles.end() ? Ref<Profile>() : *found;
}

Ref<Bookmark> Bookmark::StretchedTo(TimeSpan runtime) const {
    const auto stretched = New<Bookmark>(*this);
    const double factor = ToSeconds(runtime) / ToSeconds(Runtime);
    for (TimeSpan Bookmark::* const time : {&Bookmark::Position, &Bookmark::Runtime, &Bookmark::Credits})
        stretched.Get()->*time = FromSeconds(ToSeconds(this->*time) * factor);
    return stretched;
}

Json Bookmark::Shown(const QString& profileId) const {
    Json shown = Json::Object();
    shown.Add("userId", profileId);
    shown.Add("ccp", ToSeconds(Credits) / ToSeconds(Runtime));
    shown.Add("occurredOn", Occurred.ToText(DateTime::Form::Milliseconds));
    shown.Add("playhead", qint64(ToSeconds(Position)));
    shown.Add("runtime", qint64(ToSeconds(Runtime)));
    return shown;
}

Ref<Bookmark> Profile::FindBookmark(const QString& contentId) const {
    const auto found =
        std::ranges::find(Bookmarks, contentId, [](auto& bookmark) { return bookmark->ContentId; });
    return found == Bookmarks.end() ? Ref<Bookmark>() : *found;
}

void Profile::Remember(
    const QString& contentId, TimeSpan position, TimeSpan runtime, TimeSpan credits, DateTime when
) {
    Ref<Bookmark> bookmark = FindBookmark(contentId);
    if (bookmark && when < bookmark->Occurred)
        return;
    if (!bookmark)
        bookmark = Bookmarks.Add(New<Bookmark>());
    bookmark->ContentId = contentId;
    bookmark->Position = position;
    bookmark->Runtime = runtime;
    bookmark->Credits = credits;
    bookmark->Occurred = when;
}

// The key has a file of its own, which nobody else may read.
static QByteArray KeyIn(const QString& folder) {
    QFile file(folder + "/key");
    if (file.open(QFile::ReadOnly))
        return file.readAll();
    const QByteArray key = Tokens::MakeKey();
    if (file.open(QFile::WriteOnly)) {
        file.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
        file.write(key);
    }
    return key;
}

void State::Open(const QString& folder) {
    if (folder.isEmpty()) {
        Key = Tokens::MakeKey();
        return;
    }
    QDir().mkpath(folder);
    Key = KeyIn(folder);
    file_ = folder + "/state.json";
    QFile file(file_);
    if (!file.open(QFile::ReadOnly))
        return;
    try {
        Fill(*this, Json::Parse(file.readAll()));
    } catch (const Failure&) {
        Alert("The state of the local service is unreadable and starts afresh", Caught::Current());
    }
}

void State::Changed() const {
    if (file_.isEmpty())
        return;
    const auto shown = Accounts.empty() ? List<Ref<Profile>>() : Accounts[0]->Profiles;
    for (const Ref<Profile>& profile : Hidden)
        Accounts[0]->Profiles.Add(profile);
    QSaveFile file(file_);
    if (file.open(QFile::WriteOnly)) {
        file.setPermissions(QFile::ReadOwner | QFile::WriteOwner);
        file.write(ToJson(*this).Write());
        file.commit();
    }
    if (!Hidden.empty())
        Accounts[0]->Profiles = shown;
}

void State::HideOtherProfiles() {
    List<Ref<Profile>>& profiles = Accounts[0]->Profiles;
    while (profiles.size() > 1) {
        Hidden.Add(profiles[1]);
        profiles.RemoveAt(1);
    }
}

Ref<Account> State::FindAccount(const QString& id) const {
    const auto found = std::ranges::find(Accounts, id, [](auto& account) { return account->Id; });
    return found == Accounts.end() ? Ref<Account>() : *found;
}

Ref<Account> State::FindByEmail(const QString& email) const {
    const auto found = std::ranges::find_if(Accounts, [&](auto& account) {
        return account->Email.compare(email.trimmed(), Qt::CaseInsensitive) == 0;
    });
    return found == Accounts.end() ? Ref<Account>() : *found;
}

} // namespace LocalService
