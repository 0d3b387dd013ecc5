#pragma once
// The language of the user interface. A service derives from LanguageServiceBase and says where the texts of
// its custom layer come from; they stand before the packaged ones.

#include "ResourceLoader.h"

namespace Pryx::Config {

class IResourceService {
public:
    virtual ~IResourceService() = default;

    virtual bool HasCustomResources() const = 0;
    virtual Task<> LoadCustomResourcesAsync(QString languageTag, CancellationToken cancellation) = 0;
    virtual QString GetResource(const QString& key) const = 0;
    virtual std::optional<QString> TryGetCustomResource(const QString& key) const = 0;
};

struct LanguageChangedEventArgs : Deferrable {
    QString Language;
    CancellationToken Cancellation;
};

class ILanguageService : public IResourceService {
public:
    virtual QString Language() const = 0; // its tag, "en-GB"
    virtual QString Region() const = 0;   // two letters, "GB"
    virtual QString IsoLanguageCode() const = 0;
    virtual Task<> UpdateLanguageAndResourcesAsync(QString languageTag, CancellationToken cancellation) = 0;

    // The change ends when the handlers' deferred work has ended.
    Event<LanguageChangedEventArgs> LanguageChanged;
};

class LanguageServiceBase : public Object, public ILanguageService {
public:
    bool HasCustomResources() const override { return !customResources_.empty(); }
    Task<> LoadCustomResourcesAsync(QString languageTag, CancellationToken cancellation) override;
    QString GetResource(const QString& key) const override;
    std::optional<QString> TryGetCustomResource(const QString& key) const override;

    QString Language() const override { return language_; }
    QString Region() const override { return region_; }
    QString IsoLanguageCode() const override { return language_.section(u'-', 0, 0).toLower(); }
    Task<> UpdateLanguageAndResourcesAsync(QString languageTag, CancellationToken cancellation) override;

protected:
    LanguageServiceBase(Ref<ApplicationLanguages> languages, QString resourceMap);

    // May be absent: then only the packaged texts remain.
    virtual Task<Dict<QString>> TryGetCustomResourcesAsync(
        QString languageTag, CancellationToken cancellation
    ) = 0;

private:
    Ref<ApplicationLanguages> languages_;
    ResourceLoader packaged_;
    Dict<QString> customResources_;
    QString language_;
    QString region_;
    bool isComplete_ = true; // whether the last switch brought everything that belongs to the language
};

} // namespace Pryx::Config
