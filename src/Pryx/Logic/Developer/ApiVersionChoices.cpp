#include "ApiVersionChoices.h"

#include "Pryx/Config/Constants.h"
#include "Pryx/Logic/Storage/LocalStorageService.h"

namespace Pryx::Logic {

using namespace Config::Constants;

namespace {
const QStringList SupportedApiVersions{
    DebugPanelApiVersionConfig, DebugPanelApiVersion50, DebugPanelApiVersion51
};

QStringList Without(QStringList keys, const QStringList& others) {
    keys.removeIf([&](const QString& key) { return others.contains(key); });
    return keys;
}

QStringList OfferedKeys() {
    return Without(LocalStorageService::ApiVersionKeys, {"airingApiVersion", "liveNowApiVersion"});
}

QString TitleOf(QString key) { // "UpNext" for "upNextApiVersion"
    key[0] = key[0].toUpper();
    return key.remove("ApiVersion");
}
} // namespace

ApiVersionChoices::ApiVersionChoices(Ref<LocalStorageService> storage) : storage_(std::move(storage)) {
    const auto makeChoice = [this](const QString& title, const QStringList& keys) {
        const auto choice = New<DebugChoice>(title, SupportedApiVersions, QString());
        choice->Chosen.Connect(this, [this, keys](DebugChoice::Change& change) { Store(keys, change.New); });
        return choice;
    };
    SetAll(makeChoice("All API versions", OfferedKeys()));
    for (const QString& key : OfferedKeys())
        Endpoints()->Append({makeChoice(TitleOf(key), {key})});
    ShowStored();
}

void ApiVersionChoices::Clear() {
    Store(
        Without(OfferedKeys(), {"watchlistApiVersion", "siteSearchApiVersion"}), DebugPanelApiVersionConfig
    );
}

void ApiVersionChoices::Store(const QStringList& keys, const QString& version) {
    if (SupportedApiVersions.contains(version))
        for (const QString& key : keys)
            storage_->SetApiVersion(key, version);
    ShowStored();
}

void ApiVersionChoices::ShowStored() {
    QStringList versions;
    for (const QString& key : OfferedKeys()) {
        versions += storage_->ApiVersion(key);
        (*Endpoints())[int(versions.size()) - 1]->Show(versions.last());
    }
    const bool areSame = versions.count(versions.first()) == versions.size();
    All()->SetChoices(
        areSame ? SupportedApiVersions : QStringList(DebugPanelApiVersionMixed) + SupportedApiVersions
    );
    All()->Show(areSame ? versions.first() : DebugPanelApiVersionMixed);
}

} // namespace Pryx::Logic

#include "moc_ApiVersionChoices.cpp"
