#include "Secrets.h"

#include "Files.h"
#include "Folder.h"
#include "Keyring.h"
#include "Seal.h"

#include <atomic>
#include <future>
#include <QFile>
#include <QFileInfo>
#include <thread>

namespace System {

namespace {
// Everything here blocks and runs on workers, one call at a time.
class Vault : public Object {
public:
    Vault(QString folder, KeyPlace place) : folder_(std::move(folder)), place_(place) {}

    QString Get(const QString& name) { return Entries()[name].ToText(); }

    void Set(const QString& name, const QString& secret) {
        Json changed = Json::Object();
        for (const Json& entry : Entries().Members())
            if (entry.Name != name)
                changed.Add(entry.Name, entry);
        if (!secret.isNull())
            changed.Add(name, secret);
        ReplaceFile(folder_ + "/Secrets", Seal(changed.Write(), Key()));
        entries_ = std::move(changed);
    }

    void UseLateKey() {
        if (!key_ || !key_->isEmpty() || !asked_.valid() || asked_.wait_for(0s) != std::future_status::ready)
            return;
        key_ = asked_.get();
        if (!key_->isEmpty())
            MarkAsFound();
    }

    const QByteArray& Key() {
        if (!key_)
            key_ = FindKey();
        if (key_->isEmpty()) // what nobody could read, nobody must replace
            throw SecretFailure("The keyring that holds the key is locked or away.");
        return *key_;
    }

private:
    static constexpr int MostMisses = 3; // then a new key takes the place of the one that cannot be had

    const Json& Entries() {
        if (!entries_)
            entries_ = Read();
        return *entries_;
    }

    Json Read() {
        QByteArray file;
        try {
            file = ReadFile(folder_ + "/Secrets");
        } catch (const FileNotFound&) {
            return Json::Object();
        }
        if (const auto content = Unseal(file, Key()))
            return Json::Parse(*content);
        Alert("The secrets were written with another key or altered, and are lost");
        return Json::Object();
    }

    // A key that once had to go into the file stays there: others would lose what it has sealed. Empty while
    // the keyring that has it does not answer.
    QByteArray FindKey() {
        const QString file = folder_ + "/Key";
        const bool wasDamaged = QFile::exists(file); // if it is not returned
        if (wasDamaged) {
            if (const QByteArray key = ReadFile(file); IsKey(key))
                return key;
            Alert("The key of the secrets is damaged, and is replaced");
            QFile::remove(file);
        }
        if (place_ != KeyPlace::File) {
            const QString mark = MarkIn(folder_);
            const qint64 misses = QFileInfo(mark).size() + 1; // if this start is one
            const bool hasSealed =
                QFile::exists(mark) || (!wasDamaged && QFile::exists(folder_ + "/Secrets"));
            if (const QByteArray key = AskKeyring(hasSealed); !key.isEmpty()) {
                MarkAsFound();
                return key;
            }
            const bool isTelevision = place_ == KeyPlace::Television;
            if (hasSealed && !(isTelevision && misses >= MostMisses)) {
                if (isTelevision)
                    ReplaceFile(mark, QByteArray(misses, '.'));
                return {};
            }
        }
        const QByteArray key = MakeKey();
        ReplaceFile(file, key);
        return key;
    }

    // Its size is the number of starts in a row that did not get the key.
    static QString MarkIn(const QString& folder) { return folder + "/KeyIsInKeyring"; }

    void MarkAsFound() const {
        const QString mark = MarkIn(folder_);
        if (!QFile::exists(mark) || QFileInfo(mark).size() > 0)
            ReplaceFile(mark, {});
    }

    // A locked keyring asks the user, who may be elsewhere, or have only a game pad. The start then goes on
    // without it, and hears of a late answer.
    QByteArray AskKeyring(bool hasSealed) {
        constexpr TimeSpan Patience = 5s;
        const auto isLate = std::make_shared<std::atomic<bool>>();
        std::promise<QByteArray> answer;
        asked_ = answer.get_future();
        std::thread([=, folder = folder_, answer = std::move(answer)]() mutable {
            try {
                const QByteArray key = KeyOfKeyring(folder, hasSealed);
                answer.set_value(key); // first: a listener to the event reads at once
                if (*isLate && hasSealed && !key.isEmpty())
                    Post([] { KeyringUnlockedLate().Raise(); });
            } catch (...) {
                answer.set_exception(std::current_exception());
            }
        }).detach();
        if (asked_.wait_for(Patience) == std::future_status::ready)
            return asked_.get();
        *isLate = true;
        if (asked_.wait_for(0s) == std::future_status::ready) // just before, so that nobody hears of it
            return asked_.get();
        Alert("The keyring has not been unlocked in time");
        return {};
    }

    // A new one only when the keyring is sure to have none. One that has just started may say so wrongly:
    // what is sealed is given up only at the third start that hears it.
    static QByteArray KeyOfKeyring(const QString& folder, bool hasSealed) {
        const std::optional<QByteArray> found = FindInKeyring(folder);
        if (!found || IsKey(*found))
            return found.value_or(QByteArray());
        const QString mark = MarkIn(folder);
        if (const qint64 misses = QFileInfo(mark).size() + 1; hasSealed && misses < MostMisses) {
            ReplaceFile(mark, QByteArray(misses, '.'));
            return {};
        }
        const QByteArray key = MakeKey();
        return KeepInKeyring(folder, key) ? key : QByteArray();
    }

    QString folder_;
    KeyPlace place_;
    std::optional<QByteArray> key_;
    std::future<QByteArray> asked_; // the keyring
    std::optional<Json> entries_;
};

class Secrets final : public Object, public ISecrets {
public:
    explicit Secrets(Ref<Vault> vault, Ref<IFolder> folder = {})
        : vault_(std::move(vault)),
          folder_(std::move(folder)) {}

    Task<QString> GetAsync(QString name) override {
        return Run([name](Vault& vault) { return vault.Get(name); });
    }

    Task<> SetAsync(QString name, QString secret) override {
        return Run([name, secret](Vault& vault) { vault.Set(name, secret); });
    }

    Task<> RemoveAsync(QString name) override { return SetAsync(name, {}); }

    Task<QByteArray> ProtectAsync(QByteArray content) override {
        return Run([content](Vault& vault) { return Seal(content, vault.Key()); });
    }

    Task<QByteArray> UnprotectAsync(QByteArray content) override {
        return Run([content](Vault& vault) {
            if (const auto opened = Unseal(content, vault.Key()))
                return *opened;
            throw SecretFailure();
        });
    }

    Task<> UseLateKeyAsync() override {
        return Run([](Vault& vault) { vault.UseLateKey(); });
    }

private:
    template <class Work>
    Task<std::invoke_result_t<Work&, Vault&>> Run(Work work) {
        const auto held = co_await alone_.Enter();
        co_return co_await OnWorker([vault = vault_, work] { return work(*vault); });
    }

    Ref<Vault> vault_;
    Ref<IFolder> folder_; // a temporary one lives as long as we do
    AsyncLock alone_;
};
} // namespace

Ref<ISecrets> OpenSecrets(const QString& folder, KeyPlace place) {
    return New<Secrets>(New<Vault>(folder, place));
}

Ref<ISecrets> MakeSecrets() {
    const Ref<IFolder> folder = MakeFolder();
    return New<Secrets>(New<Vault>(folder->PathOf("secrets"), KeyPlace::File), folder);
}

} // namespace System
