/*
 * Describes the root of the configuration document: headers common to the requests, the log level,
 * and one section for each service. ConfigurationManager reads it from the service or the cache,
 * writes it back as JSON, and then edits the headers in memory. The names in RECORD are those of
 * the document and of cached copies, so renaming one stops older copies from filling its field.
 */
#pragma once
// SdkSessionConfiguration: the document that the service gives each kind of client. It says where the
// services are and how to deal with them.

#include "SectionConfigurations.h"

namespace Kest::Sdk {

// Each section is a reference that starts null, so check it before use.
struct ServiceDefinitionsConfiguration : RecordOf<ServiceDefinitionsConfiguration> {
    Ref<ServiceConfiguration> Account;
    Ref<TokenManagerConfiguration> Token;
    Ref<KestIdentityManagerConfiguration> KestIdentity;
    Ref<PurchaseManagerConfiguration> Purchase;
    // The document uses the singular, "subscription", for this field.
    Ref<ServiceConfiguration> Subscriptions;
    Ref<ContentManagerConfiguration> Content;
    Ref<TelemetryManagerConfiguration> Telemetry;
    Ref<MediaManagerConfiguration> Media;
    Ref<DrmManagerConfiguration> Drm;
    Ref<ServiceConfiguration> CustomerService;
    Ref<AdEngineServiceConfiguration> AdEngine;
    Ref<CommerceManagerConfiguration> Commerce;
    Ref<ServiceConfiguration> Paywall;
    Ref<ServiceConfiguration> Entitlement;
    Ref<SocketManagerConfiguration> Socket;
    Ref<ServiceConfiguration> Orchestration;

    RECORD(
        FIELD(Account, "account"),
        FIELD(Token, "token"),
        FIELD(KestIdentity, "kestIdentity"),
        FIELD(Purchase, "purchase"),
        FIELD(Subscriptions, "subscription"),
        FIELD(Content, "content"),
        FIELD(Telemetry, "telemetry"),
        FIELD(Media, "media"),
        FIELD(Drm, "drm"),
        FIELD(CustomerService, "customerService"),
        FIELD(AdEngine, "adEngine"),
        FIELD(Commerce, "commerce"),
        FIELD(Paywall, "paywall"),
        FIELD(Entitlement, "entitlement"),
        FIELD(Socket, "socket"),
        FIELD(Orchestration, "orchestration")
    )
};

struct LoggerConfiguration : RecordOf<LoggerConfiguration> {
    // Kept as text; ConfigurationManager parses it and refuses an unknown name unless debugging is
    // on.
    QString LogLevel;

    RECORD(FIELD(LogLevel, "logLevel"))
};

struct SdkSessionConfiguration : RecordOf<SdkSessionConfiguration> {
    // Starts as an empty dictionary, not a null one, and SkipNull goes with that: Apply walks the
    // headers without asking whether there are any.
    Dict<QString> CommonHeaders{std::initializer_list<Dict<QString>::Entry>()}; // for every request
    Ref<LoggerConfiguration> Logger;
    Ref<ServiceDefinitionsConfiguration> Services;

    RECORD(
        FIELD(CommonHeaders, "commonHeaders", SkipNull), FIELD(Logger, "logger"), FIELD(Services, "services")
    )
};

} // namespace Kest::Sdk
