/*
 * Gives the shapes of the sections for single services, as plain records whose RECORD lists tie
 * each field to its name in the document. A section commonly pairs a client, which holds
 * endpoints, with extras, which hold the settings of that service alone. Some sections build on
 * ServiceConfiguration, while others declare their Client themselves to give it a type with extras
 * of its own. Initial values matter, as they stand for what the document leaves out.
 */
#pragma once
// What the configuration document says of single services, beside their endpoints.

#include "ServiceConfiguration.h"

namespace Kest::Sdk {

// ---- Token

struct TokenClientExtras : RecordOf<TokenClientExtras> {
    QString PlatformId;

    RECORD(FIELD(PlatformId, "platformId"))
};

struct TokenClientConfiguration : RecordOf<TokenClientConfiguration, ClientConfiguration> {
    // Created at once and guarded by SkipNull, so code that reads the extras of this client finds
    // an object even if the document has none. Most other Extras in these sections start null.
    Ref<TokenClientExtras> Extras = New<TokenClientExtras>();

    RECORD(FIELD(Extras, "extras", SkipNull))
};

struct TokenManagerExtrasConfiguration : RecordOf<TokenManagerExtrasConfiguration> {
    // With 0.8, a token that lives 3600 seconds is due after 2880. The initial 0 makes a token due
    // at once, so a document that uses refreshing should give a value.
    double RefreshThreshold = 0; // the share of its lifetime after which a token is due
    Ref<RetryPolicy> AutoRefreshRetryPolicy;
    Dict<QString> SubjectTokenTypes; // by kind of grant
    // Goes by a longer name in the document than here, so look in RECORD when searching for it.
    bool TokenHealEnabled = false;

    RECORD(
        FIELD(RefreshThreshold, "refreshThreshold"),
        FIELD(AutoRefreshRetryPolicy, "autoRefreshRetryPolicy"),
        FIELD(SubjectTokenTypes, "subjectTokenTypes"),
        FIELD(TokenHealEnabled, "microsoftTokenHealEnabled")
    )
};

// Declares Client itself instead of taking the ServiceConfiguration base, which is how the client
// gets its own type with PlatformId.
struct TokenManagerConfiguration : RecordOf<TokenManagerConfiguration> {
    Ref<TokenClientConfiguration> Client;
    Ref<TokenManagerExtrasConfiguration> Extras;

    RECORD(FIELD(Client, "client"), FIELD(Extras, "extras"))
};

// ---- Identity

struct KestIdentityManagerExtrasMap : RecordOf<KestIdentityManagerExtrasMap> {
    // The document gives a plain number of seconds, and the Seconds converter makes a TimeSpan of
    // it: 300 becomes five minutes. Zero if absent.
    TimeSpan ExpirationBufferSeconds{};

    RECORD(FIELD(ExpirationBufferSeconds, "expirationBufferSeconds", Seconds))
};

struct KestIdentityManagerConfiguration : RecordOf<KestIdentityManagerConfiguration, ServiceConfiguration> {
    Ref<KestIdentityManagerExtrasMap> Extras;

    RECORD(FIELD(Extras, "extras"))
};

// ---- Content

struct ContentClientExtras : RecordOf<ContentClientExtras> {
    // Empty when the document sets no limit, which differs from a limit of 0.
    std::optional<int> UrlSizeLimit; // longer requests are posted

    RECORD(FIELD(UrlSizeLimit, "urlSizeLimit"))
};

struct ContentClientConfiguration : RecordOf<ContentClientConfiguration, ClientConfiguration> {
    // Made in advance, as for the token client, so UrlSizeLimit can be asked for without a null
    // check on the extras.
    Ref<ContentClientExtras> Extras = New<ContentClientExtras>();

    RECORD(FIELD(Extras, "extras", SkipNull))
};

struct ContentManagerExtrasMap : RecordOf<ContentManagerExtrasMap> {
    Dict<QString> QueryIdDefaults;

    RECORD(FIELD(QueryIdDefaults, "queryIdDefaults"))
};

struct ContentManagerConfiguration : RecordOf<ContentManagerConfiguration> {
    Ref<ContentClientConfiguration> Client;
    Ref<ContentManagerExtrasMap> Extras;

    RECORD(FIELD(Client, "client"), FIELD(Extras, "extras"))
};

// ---- Advertising

struct AdEngineExtrasMap : RecordOf<AdEngineExtrasMap> {
    Dict<QString> AdTargeting;

    RECORD(FIELD(AdTargeting, "adTargeting"))
};

struct AdEngineServiceConfiguration : RecordOf<AdEngineServiceConfiguration, ServiceConfiguration> {
    // The document says the opposite, "disabled", and Inverted turns it round: "disabled": true
    // gives false here. If the name is absent the initial true stays, so advertising is on unless
    // switched off.
    bool IsEnabled = true;
    Ref<AdEngineExtrasMap> Extras;

    RECORD(FIELD(IsEnabled, "disabled", Inverted), FIELD(Extras, "extras"))
};

// ---- Purchases and orders

struct PurchaseManagerExtrasConfiguration : RecordOf<PurchaseManagerExtrasConfiguration> {
    // The type needs its Sdk:: prefix, because the field has the same name and would otherwise
    // change the meaning of that name inside the struct. The same holds for the other fields
    // written this way.
    Ref<Sdk::RetryPolicy> RetryPolicy;

    RECORD(FIELD(RetryPolicy, "retryPolicy"))
};

struct PurchaseManagerConfiguration : RecordOf<PurchaseManagerConfiguration, ServiceConfiguration> {
    Ref<PurchaseManagerExtrasConfiguration> Extras;

    RECORD(FIELD(Extras, "extras"))
};

struct CommerceClientExtras : RecordOf<CommerceClientExtras> {
    QString Namespace;
    QString ClientId;
    // 0 also results when the document gives no number, so the two cases look alike here.
    int NamespaceId = 0;
    Dict<QString> CreatePaymentMethodRegionalEndpoints;

    RECORD(
        FIELD(Namespace, "namespace"),
        FIELD(ClientId, "clientId"),
        FIELD(NamespaceId, "namespaceId"),
        FIELD(CreatePaymentMethodRegionalEndpoints, "createPaymentMethodRegionalEndpoints")
    )
};

struct CommerceClientConfiguration : RecordOf<CommerceClientConfiguration, ClientConfiguration> {
    // Starts null, unlike the extras of the token and content clients, so check it before reading
    // the namespace or the client id.
    Ref<CommerceClientExtras> Extras;

    RECORD(FIELD(Extras, "extras"))
};

struct CommerceClientExtrasMap : RecordOf<CommerceClientExtrasMap> {
    Ref<Sdk::RetryPolicy> RetryPolicy;
    // Read as seconds: 2 in the document becomes a TimeSpan of two seconds, and an absent value
    // means no delay.
    TimeSpan CheckOrderStatusDelay{};

    RECORD(FIELD(RetryPolicy, "retryPolicy"), FIELD(CheckOrderStatusDelay, "checkOrderStatusDelay", Seconds))
};

struct CommerceManagerConfiguration : RecordOf<CommerceManagerConfiguration> {
    Ref<CommerceClientExtrasMap> Extras;
    Ref<CommerceClientConfiguration> Client;

    RECORD(FIELD(Extras, "extras"), FIELD(Client, "client"))
};

// ---- Telemetry

struct TelemetryBufferConfiguration : RecordOf<TelemetryBufferConfiguration> {
    int BatchLimit = 0;
    // Stays a bare number, without the Seconds converter used for the TimeSpan fields, so code
    // that waits by it must add the unit itself.
    int ReplyAfterFallback = 0; // seconds
    int MinimumBatchSize = 0;
    // Read from "disabled" and inverted, so a buffer whose section is silent on this is enabled.
    bool IsEnabled = true;
    // Optional, unlike the limits above: an absent limit can be told from one of 0.
    std::optional<int> QueueLimit;

    RECORD(
        FIELD(BatchLimit, "batchLimit"),
        FIELD(ReplyAfterFallback, "replyAfterFallback"),
        FIELD(MinimumBatchSize, "minimumBatchSize"),
        FIELD(IsEnabled, "disabled", Inverted),
        FIELD(QueueLimit, "queueLimit")
    )
};

struct TelemetryEventFilter : RecordOf<TelemetryEventFilter> {
    List<QString> Urns;

    RECORD(FIELD(Urns, "urns"))
};

struct TelemetryManagerExtrasConfiguration : RecordOf<TelemetryManagerExtrasConfiguration> {
    // Each buffer is a separate reference and null when the document leaves it out; nothing here
    // falls back on the default one, so that choice lies with the reader of the section.
    Ref<TelemetryBufferConfiguration> DefaultBufferConfiguration;
    Ref<TelemetryBufferConfiguration> StreamSampleBufferConfiguration;
    Ref<TelemetryBufferConfiguration> EventBufferConfiguration;
    Ref<TelemetryBufferConfiguration> BriscaBufferConfiguration;
    Ref<TelemetryBufferConfiguration> QosBufferConfiguration;
    // This filter and the next have the same type, so only the field tells whether a list of names
    // picks events out or bars them.
    Ref<TelemetryEventFilter> FastTrack;
    Ref<TelemetryEventFilter> Prohibited;
    bool PermitAppMervoEvents = false;

    // The default buffer has its words in another order in the document,
    // "bufferConfigurationDefault", while the other buffers keep the order of their fields.
    RECORD(
        FIELD(DefaultBufferConfiguration, "bufferConfigurationDefault"),
        FIELD(StreamSampleBufferConfiguration, "streamSampleBufferConfiguration"),
        FIELD(EventBufferConfiguration, "eventBufferConfiguration"),
        FIELD(BriscaBufferConfiguration, "briscaBufferConfiguration"),
        FIELD(QosBufferConfiguration, "qosBufferConfiguration"),
        FIELD(FastTrack, "fastTrack"),
        FIELD(Prohibited, "prohibited"),
        FIELD(PermitAppMervoEvents, "permitAppMervoEvents")
    )
};

struct TelemetryManagerConfiguration : RecordOf<TelemetryManagerConfiguration, ServiceConfiguration> {
    Ref<TelemetryManagerExtrasConfiguration> Extras;

    RECORD(FIELD(Extras, "extras"))
};

// ---- Media

ENUM(AdPartner, AdEngine, Dfp)
WIRE(AdPartner, "adengine", "dfp")
ENUM(PlaylistUrlHttpProtocol, Https, Http)
WIRE(PlaylistUrlHttpProtocol, "HTTPS", "HTTP")
ENUM(MediaResolution, Res1920X1080, Res1280X720)
WIRE(MediaResolution, "1920x1080", "1280x720")

struct PlaybackSessionConfiguration : RecordOf<PlaybackSessionConfiguration> {
    int StreamSampleInterval = 0;

    RECORD(FIELD(StreamSampleInterval, "streamSampleInterval"))
};

struct CdnFallbackConfiguration : RecordOf<CdnFallbackConfiguration> {
    // Read straight from "isEnabled", with no Inverted, and off if absent. Copying the "disabled"
    // pattern from other sections would reverse its meaning.
    bool IsEnabled = false;
    int FallbackLimit = 0;
    int DefaultTimeout = 0;

    RECORD(
        FIELD(IsEnabled, "isEnabled"),
        FIELD(FallbackLimit, "fallbackLimit"),
        FIELD(DefaultTimeout, "defaultTimeout")
    )
};

struct MediaManagerExtrasConfiguration : RecordOf<MediaManagerExtrasConfiguration> {
    QString DefaultPlaybackScenario;
    QString PlaybackEncryptionDefault;
    QString MediaQualityDefault;
    Ref<PlaybackSessionConfiguration> PlaybackSession;
    // Empty if the document names no partner. A plain enumeration would start as its first member,
    // AdEngine, and hide that nothing was said.
    std::optional<Sdk::AdPartner> AdPartner;
    // Starts true, so a document that does not mention it leaves access restricted.
    bool IsContentAccessRestricted = true;
    // Optional for the same reason as the partner: absence must not pass for Https, the first
    // member.
    std::optional<Sdk::PlaylistUrlHttpProtocol> PlaylistUrlHttpProtocol;
    // The texts "1920x1080" and "1280x720" map to members that begin with Res, since a C++ name
    // cannot begin with a digit.
    List<MediaResolution> ResolutionDefault;
    Ref<CdnFallbackConfiguration> CdnFallback;

    RECORD(
        FIELD(DefaultPlaybackScenario, "playbackScenarioDefault"),
        FIELD(PlaybackEncryptionDefault, "playbackEncryptionDefault"),
        FIELD(MediaQualityDefault, "mediaQualityDefault"),
        FIELD(PlaybackSession, "playbackSession"),
        FIELD(AdPartner, "adPartner"),
        FIELD(IsContentAccessRestricted, "isContentAccessRestricted"),
        FIELD(PlaylistUrlHttpProtocol, "playlistUrlHttpProtocolDefault"),
        FIELD(ResolutionDefault, "resolutionDefaults"),
        FIELD(CdnFallback, "cdnFallback")
    )
};

struct MediaManagerConfiguration : RecordOf<MediaManagerConfiguration, ServiceConfiguration> {
    Ref<MediaManagerExtrasConfiguration> Extras;

    RECORD(FIELD(Extras, "extras"))
};

struct DrmClientExtras : RecordOf<DrmClientExtras> {
    // Takes two lookups, first by system and then by key. The result is still a name, which has to
    // be resolved to an endpoint before a request can be made.
    Dict<Dict<QString>> LicenseEndpoints; // names of endpoints, by system and key

    RECORD(FIELD(LicenseEndpoints, "licenseEndpoints"))
};

struct DrmClientConfiguration : RecordOf<DrmClientConfiguration, ClientConfiguration> {
    Ref<DrmClientExtras> Extras;

    RECORD(FIELD(Extras, "extras"))
};

struct DrmManagerConfiguration : RecordOf<DrmManagerConfiguration> {
    Ref<DrmClientConfiguration> Client;

    RECORD(FIELD(Client, "client"))
};

// ---- Event socket

ENUM(SupportedProtocols, None, JSON, Protobuf) // bits
WIRE(SupportedProtocols, "none", "json", "protobuf")

struct ProtocolHeaders : RecordOf<ProtocolHeaders> {
    QString Json;
    QString Protobuf;

    RECORD(FIELD(Json, "json"), FIELD(Protobuf, "protobuf"))
};

struct LogSynchronizerExtras : RecordOf<LogSynchronizerExtras> {
    // The Flags converter lets several protocols be set together. With None 0, JSON 1 and Protobuf
    // 2, both make 3, so a further protocol would need the value 4 and not the next number in
    // line.
    Sdk::SupportedProtocols SupportedProtocols = Sdk::SupportedProtocols::None;
    // Null if the section is absent, even when protocols are listed, as nothing ties the two
    // fields together.
    Ref<Sdk::ProtocolHeaders> ProtocolHeaders;
    Dict<QString> RegionalEndpointMapping;

    RECORD(
        FIELD(SupportedProtocols, "supportedProtocols", Flags),
        FIELD(ProtocolHeaders, "protocolHeaders"),
        FIELD(RegionalEndpointMapping, "regionalEndpointMapping")
    )
};

struct LogSynchronizerConfiguration : RecordOf<LogSynchronizerConfiguration, ClientConfiguration> {
    Ref<LogSynchronizerExtras> Extras;

    RECORD(FIELD(Extras, "extras"))
};

struct UnacknowledgedEventBufferConfiguration : RecordOf<UnacknowledgedEventBufferConfiguration> {
    // Called "maxSize" in the document, and 0 if it is not given.
    int MaxBufferSize = 0;

    RECORD(FIELD(MaxBufferSize, "maxSize"))
};

struct SocketManagerExtrasConfiguration : RecordOf<SocketManagerExtrasConfiguration> {
    Ref<Sdk::RetryPolicy> RetryPolicy;
    Ref<Sdk::UnacknowledgedEventBufferConfiguration> UnacknowledgedEventBufferConfiguration;
    // Starts at 0, so a document that leaves out the size asks for a store with no room.
    int MessageDeduplicationStoreSize = 0;

    RECORD(
        FIELD(RetryPolicy, "retryPolicy"),
        FIELD(UnacknowledgedEventBufferConfiguration, "unacknowledgedEventBuffer"),
        FIELD(MessageDeduplicationStoreSize, "messageDeduplicationStoreSize")
    )
};

struct SocketManagerConfiguration : RecordOf<SocketManagerConfiguration> {
    bool IsEnabled = false; // unless the document says that it is not disabled
    Ref<LogSynchronizerConfiguration> Client;
    Ref<SocketManagerExtrasConfiguration> Extras;

    // Inverted works as for advertising, but the initial value differs: with "disabled" absent the
    // socket stays off, while "disabled": false turns it on. Making the initial values alike would
    // switch the socket on for documents that do not mention it.
    RECORD(FIELD(IsEnabled, "disabled", Inverted), FIELD(Client, "client"), FIELD(Extras, "extras"))
};

} // namespace Kest::Sdk
