#pragma once
// IPlenarService: for testers, published files that take the place of the service client's usual settings.

#include "Kest/Sdk/SdkSession.h"

namespace Pryx::Config {
struct StaffSettings;
}

namespace Pryx::Logic {

struct PlenarInfo : RecordOf<PlenarInfo> {
    QString Title;
    QString Description;
    List<QString> Jira; // tickets

    RECORD(FIELD(Title, "title"), FIELD(Description, "description"), FIELD(Jira, "jira"))
};

struct PlenarFile : RecordOf<PlenarFile> {
    QString Id;
    QString Name;
    QString Url;
    Ref<PlenarInfo> Info = New<PlenarInfo>();

    RECORD(FIELD(Id, "id"), FIELD(Name, "name"), FIELD(Url, "url"), FIELD(Info, "info", SkipNull))
};

struct PlenarEnvironment : RecordOf<PlenarEnvironment> {
    List<Ref<PlenarFile>> Files;

    RECORD(FIELD(Files, "files", SkipBroken))
};

struct PlenarConfiguration : RecordOf<PlenarConfiguration> { // of each brand, by environment
    Dict<Ref<PlenarEnvironment>> Quillon;
    Dict<Ref<PlenarEnvironment>> Lumra;

    RECORD(FIELD(Quillon, "quillon"), FIELD(Lumra, "lumra"))
};

class IPlenarService {
public:
    using ConfigurationHost = Kest::Sdk::ConfigurationHost;

    virtual ~IPlenarService() = default;
    virtual Task<Ref<PlenarConfiguration>> GetConfigurationAsync(CancellationToken cancellation) = 0;
    virtual Ref<PlenarEnvironment> GetEnvironment(
        const PlenarConfiguration& configuration, const QString& partner, const QString& environment
    ) const = 0; // absent when there is none of that name
    virtual QString GetSdkConfigHost(
        const QString& id, const QString& partner, const QString& environment, ConfigurationHost host
    ) const = 0; // secret: it holds the access key

    // All three in one, for the start. Absent when there is no such file.
    virtual Task<Ref<Kest::Sdk::ConfigOverrides>> GetOverridesAsync(
        QString fileId, QString environment, ConfigurationHost host, CancellationToken cancellation
    ) = 0;
};

class PlenarService final : public Object, public IPlenarService {
public:
    PlenarService(Ref<System::IHttpClient> http, Ref<Config::StaffSettings> settings);

    Task<Ref<PlenarConfiguration>> GetConfigurationAsync(CancellationToken cancellation) override;
    Ref<PlenarEnvironment> GetEnvironment(
        const PlenarConfiguration& configuration, const QString& partner, const QString& environment
    ) const override;
    QString GetSdkConfigHost(
        const QString& id, const QString& partner, const QString& environment, ConfigurationHost host
    ) const override;
    Task<Ref<Kest::Sdk::ConfigOverrides>> GetOverridesAsync(
        QString fileId, QString environment, ConfigurationHost host, CancellationToken cancellation
    ) override;

private:
    const Ref<System::IHttpClient> http_;
    const Ref<Config::StaffSettings> settings_;
};

} // namespace Pryx::Logic
