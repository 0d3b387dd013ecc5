#include "Secrets.h"

#include "Files.h"
#include "Folder.h"
#include "Keyring.h"
#include "Seal.h"

#include <QFile>
#include <QFileInfo>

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

    const QByteArray& Key() {
        if (!key_)
            key_ = FindKey();
        if (key_->isEmpty()) // for this whole run: what it could not read, it must not replace either
            throw SecretFailure("The keyring that holds the key is locked or away.");
        return *key_;
    }

private:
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
    QByteArray FindKey() const {
        const QString file = folder_ + "/Key";
        const bool wasDamaged = QFile::exists(file); // if it is not returned
        if (wasDamaged) {
            if (const QByteArray key = ReadFile(file); IsKey(key))
                return key;
            Alert("The key of the secrets is damaged, and is replaced");
            QFile::remove(file);
        }
        if (place_ == KeyPlace::Desktop) {
            const QString mark = folder_ + "/KeyIsInKeyring";
            const bool hasSealed =
                QFile::exists(mark) || (!wasDamaged && QFile::exists(folder_ + "/Secrets"));
            if (const QByteArray key = KeyOfKeyring(mark, hasSealed); !key.isEmpty()) {
                if (!QFile::exists(mark) || QFileInfo(mark).size() > 0)
                    ReplaceFile(mark, {});
                return key;
            }
            if (hasSealed)
                return {};
        }
        const QByteArray key = MakeKey();
        ReplaceFile(file, key);
        return key;
    }

    // A new one only when the keyring is sure to have none. One that has just started may say so wrongly:
    // what is sealed is given up only at the third start that hears it. The mark counts them.
    QByteArray KeyOfKeyring(const QString& mark, bool hasSealed) const {
        const std::optional<QByteArray> found = FindInKeyring(folder_);
        if (!found || IsKey(*found))
            return found.value_or(QByteArray());
        if (const qint64 misses = QFileInfo(mark).size() + 1; hasSealed && misses < 3) {
            ReplaceFile(mark, QByteArray(misses, '.'));
            return {};
        }
        const QByteArray key = MakeKey();
        return KeepInKeyring(folder_, key) ? key : QByteArray();
    }

    QString folder_;
    KeyPlace place_;
    std::optional<QByteArray> key_;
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
