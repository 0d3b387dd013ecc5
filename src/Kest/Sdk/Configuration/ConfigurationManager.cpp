/*
 * Gets the session configuration from the service, falls back on a cached copy when the download
 * fails in a way that allows it, and fits the result to the running device. GetConfigurationAsync
 * leads: DownloadAsync builds the request, checks the answer and stores it, and ReadCachedAsync is
 * its substitute. Whichever copy is found, Apply comes last, because it changes the document in
 * memory and the stored text must be written before that. Storing, reading and clearing share
 * GetCacheKey, so a change to the key affects all three.
 */
#include "ConfigurationManager.h"

#include <QCryptographicHash>

namespace Kest::Sdk {

// RequestFor puts in {baseUrl} itself and supplies the other names as keys of InAddress, so a
// placeholder added here needs a key there as well. {environment} stands in both the path and the
// query.
static const QString address = "{baseUrl}/kest-sdk/v{configVersion}/{clientId}/{deviceFamily}/v{sdkVersion}"
                               "/{applicationRuntime}/{deviceProfile}/{environment}.json"
                               "?agt_appde={environment}&agt_apprp={applicationRuntimeProfile}"
                               "&agt_drp={deviceRuntimeProfile}";

// No token is asked for, as the settings of the token service arrive only with this document. The
// range 0 to 999 overlaps the entries above it: 404 fits both, and GetConfigurationAsync depends
// on its becoming the not-found exception.
static const Operation getConfiguration{
    .Service = ServiceEvents::GetConfiguration,
    .Endpoint = "bootstrap",
    .Token = TokenUse::None,
    .Answers =
        {
            Gives<SdkSessionConfiguration>(200),
            FailsPlain<Services::Configuration::GetConfigurationBadRequestException>(400),
            FailsPlain<Services::Configuration::GetConfigurationNotFoundException>(404),
            FailsPlain<Services::ServerErrorException>(500, 599),
            FailsPlain<Services::ServiceRequestException>(0, 999),
        },
};

// Builds by hand the client configuration that other services find in the document, since nothing
// has been fetched yet. The key "bootstrap" must stay equal to the Endpoint of getConfiguration.
static Ref<ClientConfiguration> Bootstrap() {
    const auto endpoint = New<ServiceEndpoint>();
    endpoint->IsTemplated = true;
    endpoint->Href = address;
    endpoint->Timeout = 30s;
    endpoint->Headers = {{"Accept", "application/json"}};
    const auto client = New<ClientConfiguration>();
    client->Endpoints["bootstrap"] = endpoint;
    return client;
}

// Staging is the remainder: a host added to the enumeration gets its address until it has a branch
// of its own.
QString ConfigDomains::Of(ConfigurationHost host) const {
    return host == ConfigurationHost::Production ? Prod
        : host == ConfigurationHost::Development ? Dev
                                                 : Staging;
}

// The caller is made from needs_, not from the parameter, which has been moved from by then. This
// works because the class declares needs_ before service_, and members are initialised in the
// order of declaration.
ConfigurationManager::ConfigurationManager(Needs needs)
    : needs_(std::move(needs)),
      service_(New<ServiceCaller>(Bootstrap(), needs_.Http, nullptr, needs_.Logger)) {}

// A document fetched with overrides has a key of its own: a start without them must not find it.
QString ConfigurationManager::GetCacheKey(const BootstrapConfiguration& bootstrap) const {
    // Both versions are part of the key, so a change of either one leaves older copies unfound
    // instead of reading them in a form they may not have. The three values go in with a single
    // call of arg, so a percent sign in one of them is not taken for a place marker.
    QString key = QStringLiteral("Sdk.Configuration.%1.v%2.v%3")
                      .arg(
                          NameOf(bootstrap.ConfigHost),
                          BootstrapConfiguration::DocumentVersion,
                          needs_.Environment->GetConfigurationVersion()
                      );
    if (needs_.Environment->DeviceProfile == "xbox") // one machine may start in both forms
        key += ".xbox";
    // Null fields are omitted from the JSON, so an overrides object with nothing set also writes
    // "{}" and shares the key of a start without overrides.
    const QByteArray overrides =
        bootstrap.ConfigOverrides ? ToJson(*bootstrap.ConfigOverrides).Write() : QByteArray("{}");
    if (overrides == "{}")
        return key;
    // The 64 hexadecimal digits of the hash are cut to 16, that is 8 bytes, which keeps the key
    // short while different overrides still get different endings in practice.
    const QByteArray hash = QCryptographicHash::hash(overrides, QCryptographicHash::Sha256).toHex();
    return key + u'.' + QString::fromLatin1(hash.first(16));
}

ServiceRequest ConfigurationManager::RequestFor(const BootstrapConfiguration& bootstrap) const {
    const auto overrides = bootstrap.ConfigOverrides ? bootstrap.ConfigOverrides : New<ConfigOverrides>();
    // Null alone means absent. An override that is empty but not null does replace the value. The
    // lambda returns a copy, so the replace below edits that copy and never the shared address.
    const auto choose = [](const QString& replacement, const QString& value) {
        return replacement.isNull() ? value : replacement;
    };
    const EnvironmentInfo& own = *needs_.Environment;
    ServiceRequest request;
    // A ConfigUrl without {baseUrl} leaves nothing to replace, and then ConfigHost and the
    // configured domains have no effect.
    request.Href =
        choose(overrides->ConfigUrl, address)
            .replace("{baseUrl}", choose(overrides->ConfigHost, needs_.Domains.Of(bootstrap.ConfigHost)));
    request.InAddress = {
        {"configVersion", choose(overrides->ConfigVersion, bootstrap.ConfigVersion)},
        {"clientId", choose(overrides->ClientId, bootstrap.ClientId)},
        {"environment", choose(overrides->Environment, bootstrap.Environment)},
        {"applicationRuntime", choose(overrides->ApplicationRuntime, own.ApplicationRuntime)},
        {"applicationRuntimeProfile",
         choose(overrides->ApplicationRuntimeProfile, own.ApplicationRuntimeProfile)},
        {"deviceFamily", choose(overrides->DeviceFamily, own.DeviceFamily)},
        {"deviceProfile", choose(overrides->DeviceProfile, own.DeviceProfile)},
        {"deviceRuntimeProfile", choose(overrides->DeviceRuntimeProfile, own.DeviceRuntimeProfile)},
        {"sdkVersion", choose(overrides->SdkVersion, own.GetConfigurationVersion())},
    };
    return request;
}

// A document without a logger section goes through the same parsing as one with an unknown name,
// with a null string for the name. The caller gets a level or an exception, never a silent
// default.
static LogLevel LogLevelOf(const SdkSessionConfiguration& document) {
    const QString name = document.Logger ? document.Logger->LogLevel : QString();
    const std::optional<int> level = InfoOf<LogLevel>().Parse(name);
    if (!level)
        throw ArgumentFailure("logLevel", "The configuration names no level of the log: " + name);
    return LogLevel(*level);
}

// Calls LogLevelOf for its exception and drops the result. The condition is the same as in Apply
// and must stay so: a document that passes here cannot fail there on its level.
static void CheckLogLevel(const SdkSessionConfiguration& document, const BootstrapConfiguration& bootstrap) {
    if (!bootstrap.IsDebugEnabled)
        LogLevelOf(document);
}

// The bootstrap is taken by value because a coroutine keeps its parameters across suspension,
// where a reference could outlive the caller's object.
Task<ConfigurationManager::Document> ConfigurationManager::DownloadAsync(
    BootstrapConfiguration bootstrap, CancellationToken cancellation
) {
    const auto answer = co_await service_->SendAsync(getConfiguration, RequestFor(bootstrap), cancellation);
    const auto document = answer.As<SdkSessionConfiguration>();
    CheckLogLevel(*document, bootstrap); // before it replaces a good copy
    if (needs_.Cache)                    // without a copy, only a start without the service is lost
        co_await Settle(needs_.Cache->SetItemAsync(GetCacheKey(bootstrap), ToJson(*document), cancellation));
    // Settle keeps the outcome of the write to itself, a cancellation included, so the token is
    // asked once more before the document is handed out.
    ThrowIfCancelled(cancellation);
    co_return document;
}

// Null means that there is no cache or no usable copy in it; the caller then reports the failure
// of the download.
Task<ConfigurationManager::Document> ConfigurationManager::ReadCachedAsync(
    BootstrapConfiguration bootstrap, CancellationToken cancellation
) {
    if (!needs_.Cache)
        co_return nullptr;
    const auto document = co_await TryGetRecordAsync<SdkSessionConfiguration>(
        needs_.Cache, GetCacheKey(bootstrap), cancellation
    );
    // Checked again on reading, because the copy may have been stored by a start with debugging
    // on, which skips the check, and be read by one with debugging off.
    if (document)
        CheckLogLevel(*document, bootstrap);
    co_return document;
}

// The copy in the cache keeps its placeholders: this version may be newer than the one that wrote it.
void ConfigurationManager::Apply(SdkSessionConfiguration& document, const BootstrapConfiguration& bootstrap)
    const {
    const EnvironmentInfo& own = *needs_.Environment;
    // The order is fixed: family "a", runtime "b" and profile "c" give "a/b/c".
    const QString platform =
        QStringList{own.DeviceFamily, own.ApplicationRuntime, own.DeviceProfile}.join(u'/');
    // Walks a copy of the dictionary, since the body assigns to the original, and copies each
    // value, since replace edits in place.
    for (const auto& [name, value] : Dict<QString>(document.CommonHeaders))
        document.CommonHeaders[name] = QString(value)
                                           .replace("{SDKVersion}", own.Version())
                                           .replace("{SDKPlatform}", platform)
                                           .replace("{applicationVersion}", own.ApplicationVersion);
    if (!bootstrap.IsDebugEnabled)
        needs_.Logger->BaseLogLevel = LogLevelOf(document);
}

Task<Ref<SdkSessionConfiguration>> ConfigurationManager::GetConfigurationAsync(
    BootstrapConfiguration bootstrap, CancellationToken cancellation
) {
    LogMervoEvent(needs_.Logger, this, MervoKind::Api, ApiEvents::GetConfiguration);
    // Settle holds the failure as a value, so that it can be examined here and still be thrown
    // later, after the cache has been tried.
    const auto download = co_await Settle(DownloadAsync(bootstrap, cancellation));
    Document document;
    if (!download.Failure) {
        document = co_await download.Work;
    } else {
        using Services::Configuration::GetConfigurationNotFoundException;
        // Cancellation must reach the caller and not end in a document. Other failures may turn to
        // the cache unless they count as fatal: a 404 stops here, while a 400, a 503 or an unknown
        // log level is not excluded by its type.
        const bool isFinal =
            download.Failure.IsFatalOrCanceled() || download.Failed<GetConfigurationNotFoundException>();
        if (!isFinal)
            document = co_await Try(
                ReadCachedAsync(bootstrap, cancellation),
                "Unable to read the cached configuration of the service client",
                nullptr
            );
        // A failed read of the cache has become null through Try, so the caller sees why the
        // download failed and not why the cache did.
        if (!document)
            download.Failure.Throw();
    }
    Apply(*document, bootstrap);
    co_return document;
}

// Pass the same host and overrides as for the fetch: they form the key, and a copy stored under
// other overrides stays where it is.
Task<> ConfigurationManager::TryClearConfigurationCacheAsync(
    BootstrapConfiguration bootstrap, CancellationToken cancellation
) {
    if (needs_.Cache)
        co_await needs_.Cache->TryDeleteItemAsync(GetCacheKey(bootstrap), cancellation);
}

} // namespace Kest::Sdk
