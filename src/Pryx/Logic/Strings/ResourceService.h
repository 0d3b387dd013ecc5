#pragma once
// Where the texts of one dictionary come from: the downloaded ones stand before those that the application
// brings along.

#include "Pryx/Config/ResourceLoader.h"
#include "StringService.h"

namespace Pryx::Logic {

// For testers, who want to see which key a screen shows and which texts the download lacks.
ENUM(StringDisplayOption, Normal, Key, Missing)

// One entry of the list from which they choose.
struct StringDisplay : RecordOf<StringDisplay> {
    StringDisplayOption Id = StringDisplayOption::Normal;
    QString Text;

    RECORD(FIELD(Id, "id"), FIELD(Text, "text"))
};

class IStringDisplayStorageService {
public:
    virtual ~IStringDisplayStorageService() = default;

    virtual int StringDisplay() const = 0; // a StringDisplayOption; takes effect at the next start
    virtual void SetStringDisplay(int option) = 0;
};

class IQuendaResourceService {
public:
    virtual ~IQuendaResourceService() = default;

    // Replaces the downloaded texts. They may be in the language that comes next; without one, in today's.
    virtual void SetResources(const Dict<QString>& customResources, const QString& language = {}) = 0;
    virtual QString GetResource(const QString& key) const = 0;                         // never null
    virtual std::optional<QString> TryGetCustomResource(const QString& key) const = 0; // downloaded, as it is

    Event<> Changed;
};

class QuendaResourceService : public Object, public IQuendaResourceService {
public:
    // The resource name is that of the packaged texts: "PaywallResources".
    QuendaResourceService(
        Ref<Config::ApplicationLanguages> languages,
        const Ref<IStringDisplayStorageService>& stringDisplayStorageService,
        const QString& resourceName
    );

    void SetResources(const Dict<QString>& customResources, const QString& language = {}) override;
    QString GetResource(const QString& key) const override;
    std::optional<QString> TryGetCustomResource(const QString& key) const override;

private:
    StringDisplayOption display_;
    Ref<Config::ApplicationLanguages> languages_;
    Config::ResourceLoader packaged_;
    QHash<QString, QString> customResources_;           // by keys in lower case
    QHash<QString, QHash<QString, QString>> downloads_; // the last one of each language
};

// The string service of one dictionary.
template <class Interface>
class StringService : public Object, public Interface {
public:
    explicit StringService(Ref<IQuendaResourceService> resourceService)
        : resourceService_(std::move(resourceService)) {
        REQUIRE(resourceService_);
        resourceService_->Changed.Connect(this, [this] { this->Changed.Raise(); });
    }

    QString GetResource(const QString& key) const override { return resourceService_->GetResource(key); }

protected:
    Ref<IQuendaResourceService> resourceService_;
};

// One for each dictionary.
struct ResourceServices {
    ResourceServices() = default;
    ResourceServices(
        const Ref<Config::ApplicationLanguages>& languages, const Ref<IStringDisplayStorageService>& display
    );

    Ref<IQuendaResourceService> Accessibility;
    Ref<IQuendaResourceService> App;
    Ref<IQuendaResourceService> Decorations;
    Ref<IQuendaResourceService> Drevik;
    Ref<IQuendaResourceService> Media;
    Ref<IQuendaResourceService> OffDevice;
    Ref<IQuendaResourceService> Paywall;
    Ref<IQuendaResourceService> Pcon;
    Ref<IQuendaResourceService> Ratings; // the content catalogue has it
    Ref<IQuendaResourceService> SdkErrors;
    Ref<IQuendaResourceService> Subscriptions;
};

} // namespace Pryx::Logic
