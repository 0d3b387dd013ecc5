#include "SentryService.h"

#include "Platform/System/CrashNote.h"
#include "Pryx/Core/EnvironmentHelper.h"

#include <QFileInfo>
#include <QRandomGenerator>
#include <QRegularExpression>

namespace Pryx::Logic {

namespace {
constexpr char Folder[] = "reports";
constexpr char WasChildWatching[] = "crashReports.wasChildWatching";
constexpr int MostKept = 30;

// "https://<key>@<host>/<project>"
struct Collector {
    explicit Collector(const QUrl& clientKey) : Key(clientKey.userName()), Address(clientKey) {
        const QString path = clientKey.path();
        const int project = int(path.lastIndexOf(u'/'));
        Address.setUserInfo({});
        Address.setPath(path.left(project) + "/api" + path.mid(project) + "/envelope/");
    }

    QString Key;
    QUrl Address;
};

QByteArray Envelope(const Json& event) {
    Json head = Json::Object();
    head.Add("event_id", event[u"event_id"]);
    const QByteArray body = event.Write();
    Json item = Json::Object();
    item.Add("type", "event");
    item.Add("length", qint64(body.size()));
    return head.Write() + '\n' + item.Write() + '\n' + body + '\n';
}

Json ToJson(const Dict<QString>& texts) {
    Json json = Json::Object();
    for (const auto& [name, text] : texts)
        json.Add(name, text);
    return json;
}

// "/usr/bin/QuillonPlus(main+0x1f) [0x55d0c0a1]": what is left of a stack. Folders may name the user.
Json ReadFrame(const QString& line) {
    static const QRegularExpression form(R"(^(.*)\((.*?)(?:\+(0x[0-9a-f]+))?\) ?\[(0x[0-9a-f]+)\]$)");
    const auto parts = form.match(line);
    Json frame = Json::Object();
    frame.Add("package", QFileInfo(parts.captured(1)).fileName());
    frame.Add("instruction_addr", parts.captured(4));
    if (!parts.captured(2).isEmpty())
        frame.Add("function", parts.captured(2));
    if (!parts.captured(3).isEmpty())
        frame.Add("symbol_addr_offset", parts.captured(3));
    return frame;
}

// The collector wants the newest call last.
Json ReadStack(const QByteArray& calls) {
    const QStringList lines = QString::fromUtf8(calls).split(u'\n', Qt::SkipEmptyParts);
    Json frames = Json::Array();
    for (auto line = lines.crbegin(); line != lines.crend(); ++line)
        frames.Add(ReadFrame(*line));
    Json stack = Json::Object();
    stack.Add("frames", frames);
    return stack;
}

Json ReadCrash(const QByteArray& note) {
    const qsizetype end = note.indexOf('\n');
    const QString reason = QString::fromUtf8(note.left(end));
    Json crash = Json::Object();
    crash.Add("type", reason.section(u' ', 0, 0));
    crash.Add("value", reason.section(u' ', 1));
    crash.Add("stacktrace", ReadStack(end < 0 ? QByteArray() : note.mid(end)));
    return crash;
}

Json Only(const Json& value) {
    Json values = Json::Object();
    values.Add("values", Json::Array({value}));
    return values;
}
} // namespace

Dict<QString> DescribeBuildAndDevice(
    const System::PackageFacts& package, const QString& configVersion, const QString& language
) {
    using Environment = Core::EnvironmentHelper;
    const auto known = [](const QString& text) { return text.isEmpty() ? QString("Unknown") : text; };
    return {
        {"AppVersion", package.Version.ToText()},
        {"ConfigVersion", configVersion},
        {"BuildType", "release"},
        {"DeviceManufacturer", known(Environment::DeviceManufacturer())},
        {"DeviceModel", known(Environment::DeviceModel())},
        {"DeviceType", NameOf(Environment::DeviceType())},
        {"OSArchitecture", Environment::OsArchitecture()},
        {"OSVersionLong", Environment::OsVersionLong()},
        {"Processor", Environment::Processor()},
        {"LanguageTag", language},
        {"OsName", Environment::OsName()},
        {"ScaleFactor", QString::number(Environment::ScaleFactor())},
        {"UserInteractionMode", NameOf(Environment::UserInteractionMode())},
        {"ScreenHeight", QString::number(Environment::ScreenSize().height())},
        {"ScreenWidth", QString::number(Environment::ScreenSize().width())},
    };
}

void DescribePlayback(
    const CustomMediaCapabilitiesProvider& capabilities,
    const Config::Configuration& configuration,
    DataUsageType dataUsage,
    Dict<QString>& tags
) {
    const auto text = [](bool value) { return value ? "True" : "False"; };
    const auto& hardware = capabilities.Hardware;
    tags["IsMediaProviderInitialized"] = text(capabilities.IsInitialized());
    tags["IsAtmosEnabled"] = text(configuration.Media->IsAtmosEnabled);
    tags["SdkAllowHdr"] = text(configuration.Sdk->IsHdrContentAvailable);
    tags["DataUsageType"] = NameOf(dataUsage);
    tags["SupportedAudioType"] = NameOf(capabilities.SupportedAudioType());
    tags["IsDolbyVisionSupported"] = text(hardware.Display->IsDolbyVisionSupported());
    tags["IsHdr10Supported"] = text(hardware.Display->IsHdr10Supported());
    tags["IsHwDrmSupported"] = text(hardware.IsHardwareDrmSupported);
    tags["IsHwCbcsEncryptionSupported"] = text(hardware.IsHardwareCbcsEncryptionSupported);
    tags["FullHdProtectionSupport"] = NameOf(capabilities.FullHdProtectionSupport());
    tags["UhdProtectionSupport"] = NameOf(capabilities.UhdProtectionSupport());
    tags["HdProtectionSupport"] = NameOf(capabilities.HdProtectionSupport());
    // The capabilities raise an alert when they are asked too early, and alerts come here.
    tags["ForceHwDrmAndCbcEncryption"] =
        text(capabilities.IsInitialized() && capabilities.ForceHardwareDrmAndCbcEncryption());
    tags["PreferFullHdIfSupported"] = text(configuration.Media->PlayReady->PreferFullHdIfSupported);
}

SentryService::SentryService(Needs needs) : needs_(std::move(needs)) {
    const auto note = [this] {
        needs_.Machine->Settings->Set(WasChildWatching, needs_.ProfileService->IsInKidsMode());
    };
    needs_.ProfileService->ActiveProfileChanged.Connect(this, note);
    needs_.ProfileService->ProfileUpdated.Connect(this, note); // the profile may have become that of a child
}

bool SentryService::IsOn() const {
    const auto& configuration = *needs_.Configuration;
    return configuration.IsEnabled && configuration.LoggingFrequency > 0 &&
        !Collector(QUrl(needs_.Configuration->ClientKey)).Key.isEmpty();
}

// A failure of the reports is logged, and no alert: alerts come here.
static void LogError(const char* operation, const Caught& failure) {
    Core::Logger::Current()->Log(
        QString("SentryService.%1 failed: %2").arg(operation, failure.Text()), Core::LogLevel::Warning
    );
}

Task<> SentryService::GuardAsync(Task<> work, const char* operation) const {
    const auto ended = co_await Settle(work);
    if (ended.Failure && !ended.Failed<Cancelled>())
        LogError(operation, ended.Failure);
}

Task<> SentryService::InitializeAsync() {
    co_await GuardAsync(ReportLastCrashAsync(), "InitializeAsync");
    if (IsOn())
        co_await GuardAsync(DeliverAsync(running_.Token()), "InitializeAsync");
}

Task<> SentryService::UninitializeAsync() {
    running_.Cancel();
    co_return;
}

// Crashes are rare: all of them are reported, unless nothing is. Of the rest, a share tells enough.
Task<> SentryService::ReportLastCrashAsync() {
    const QByteArray crash = std::exchange(needs_.Origin->LastCrash, {});
    const bool wasChildWatching = needs_.Machine->Settings->Get(WasChildWatching).As<bool>().value_or(false);
    if (IsOn() && !crash.trimmed().isEmpty() && !wasChildWatching) {
        Json event = MakeEvent("fatal");
        event.Add("exception", Only(ReadCrash(crash)));
        co_await KeepAsync(event);
    }
    needs_.Machine->LifeCycle->ForgetLastCrash();
}

Task<> SentryService::LogEventAsync(Core::LogEntry entry) {
    const double share = QRandomGenerator::global()->generateDouble();
    if (!IsOn() || needs_.ProfileService->IsInKidsMode() || share >= needs_.Configuration->LoggingFrequency)
        co_return;
    const char* level = entry.Level == Core::LogLevel::Error ? "error"
        : entry.Level == Core::LogLevel::Warning             ? "warning"
                                                             : "info";
    Json event = MakeEvent(level);
    event.Add("message", Json::Object()).Add("formatted", entry.Message);
    if (!entry.ExtraData.IsNull())
        event.Add("extra", Json::Object()).Add("ExtraData", entry.ExtraData.ToJson());
    Json thread = Json::Object();
    thread.Add("current", true);
    thread.Add("stacktrace", ReadStack(System::DescribeStack()));
    event.Add("threads", Only(thread));
    co_await GuardAsync(KeepAsync(event), "LogEventAsync");
    co_await GuardAsync(DeliverAsync(running_.Token()), "LogEventAsync");
}

Json SentryService::MakeEvent(const char* level) const {
    Json event = Json::Object();
    event.Add("event_id", QUuid::createUuid().toString(QUuid::Id128));
    event.Add("timestamp", Clock::Now().ToText(DateTime::Form::Milliseconds));
    event.Add("platform", "native");
    event.Add("level", level);
    event.Add("release", "quillonplus@" + needs_.Origin->AppVersion.ToText());
    event.Add("environment", needs_.Origin->Environment);
    Json& system = event.Add("contexts", Json::Object()).Add("os", Json::Object());
    system.Add("name", Core::EnvironmentHelper::OsName());
    system.Add("version", Core::EnvironmentHelper::OsVersion());
    try {
        event.Add("tags", ToJson(needs_.Origin->Tags()));
    } catch (...) { // a report without tags is better than none
        LogError("SetTags", Caught::Current());
    }
    return event;
}

Task<> SentryService::KeepAsync(Json event) {
    const QStringList kept = co_await needs_.Machine->Local->ListAsync(Folder);
    if (kept.size() < MostKept)
        co_await needs_.Machine->Local->WriteAsync(
            QString(Folder) + u'/' + event[u"event_id"].ToText(), Envelope(event)
        );
}

Task<> SentryService::DeliverAsync(CancellationToken cancellation) {
    co_await delivery_.Join(cancellation, [this](CancellationToken token) { return SendKeptAsync(token); });
}

// Sends the reports one after the other, until the collector cannot be reached or has had enough. A report
// that it refuses is dropped.
Task<bool> SentryService::SendKeptAsync(CancellationToken cancellation) {
    const Collector collector(QUrl(needs_.Configuration->ClientKey));
    const QString introduction =
        "Sentry sentry_version=7, sentry_client=quillonplus/1.0, sentry_key=" + collector.Key;
    for (const QString& name : co_await needs_.Machine->Local->ListAsync(Folder)) {
        const QString file = QString(Folder) + u'/' + name;
        const auto answer = co_await needs_.Machine->Http->Send(
            {.Method = "POST",
             .Url = collector.Address,
             .Headers =
                 {{"Content-Type", "application/x-sentry-envelope"}, {"X-Sentry-Auth", introduction.toUtf8()}
                 },
             .Body = co_await needs_.Machine->Local->ReadAsync(file, cancellation),
             .Limit = 30s},
            cancellation
        );
        if (answer->Status == 429 || answer->Status >= 500)
            co_return false;
        if (answer->Status >= 400)
            Core::Logger::Current()->Log(
                QString("The collector refuses a report: %1").arg(answer->Status), Core::LogLevel::Warning
            );
        co_await needs_.Machine->Local->DeleteAsync(file);
    }
    co_return true;
}

} // namespace Pryx::Logic
