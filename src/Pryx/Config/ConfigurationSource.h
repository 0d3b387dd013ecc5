#pragma once
// Where a configuration comes from: the service, or the copy that was kept of its last document.

#include "Configuration.h"
#include "ConfigurationAddress.h"
#include "Platform/System/Folder.h"
#include "Platform/System/HttpClient.h"

namespace Pryx::Config {

struct LoadedConfiguration {
    Ref<Config::Configuration> Configuration; // the document, laid over what this device and deployment say
    QByteArray Document;                      // as the service has sent it
};

class IConfigurationSource {
public:
    using Result = Task<LoadedConfiguration>;

    virtual ~IConfigurationSource() = default;
    virtual QString Name() const = 0;
    virtual Result GetConfigurationAsync(QString environment, CancellationToken cancellation) = 0;
};

class IConfigurationSourceAndCache : public IConfigurationSource {
public:
    virtual Task<> SaveConfigurationAsync(
        QByteArray document, QString environment, CancellationToken cancellation
    ) = 0;
};

class RemoteConfigurationSource final : public Object, public IConfigurationSource {
public:
    RemoteConfigurationSource(
        Ref<System::IHttpClient> http, RemoteConfigurationBuilder address, ConfigurationDocuments base
    );

    QString Name() const override { return "remote"; }
    Result GetConfigurationAsync(QString environment, CancellationToken cancellation) override;

private:
    Ref<System::IHttpClient> http_;
    RemoteConfigurationBuilder address_;
    ConfigurationDocuments base_;
};

// The copy is not sealed: the service shows the document to everybody, and the start needs it also while the
// keyring is locked.
class LocalConfigurationSourceAndCache final : public Object, public IConfigurationSourceAndCache {
public:
    LocalConfigurationSourceAndCache(
        Ref<System::IFolder> folder, LocalConfigurationBuilder path, ConfigurationDocuments base
    );

    QString Name() const override { return "local"; }
    Result GetConfigurationAsync(QString environment, CancellationToken cancellation) override;
    Task<> SaveConfigurationAsync(QByteArray document, QString environment, CancellationToken cancellation)
        override;

private:
    Ref<System::IFolder> folder_;
    LocalConfigurationBuilder path_;
    ConfigurationDocuments base_;
};

} // namespace Pryx::Config
