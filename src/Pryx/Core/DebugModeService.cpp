#include "DebugModeService.h"

#include "HttpExtensions.h"
#include "UriExtensions.h"

#include <algorithm>

namespace Pryx::Core {

static const QString KeyName = "DebugMode.Key";

std::optional<QString> FindDebugKey(const QUrl& link) {
    if (link.scheme() != "x-callback-url" || link.path() != "/debug")
        return {};
    return ParseQueryString(link)[u"key"];
}

DebugModeServiceBase::DebugModeServiceBase(
    const System::Machine& machine, Ref<ILogger> logger, int maxLogEntries
)
    : http_(machine.Http),
      secrets_(machine.Secrets),
      settings_(machine.Settings),
      logger_(std::move(logger)),
      memory_(New<InMemoryLogSink>(maxLogEntries)) {}

// The log outlives it, and would go on collecting.
DebugModeServiceBase::~DebugModeServiceBase() {
    logger_->RemoveSink(memory_);
}

Task<bool> DebugModeServiceBase::TryVerifyAsync(QString debugKey, CancellationToken cancellation) {
    const QUrl url = GetDebugVerificationUrl(QString::fromLatin1(QUrl::toPercentEncoding(debugKey)));
    // The usual strategy would log the address, and the key in it.
    const SendOptions unlogged{.RetryStrategy = New<NoRetryStrategy>()};
    const auto answer = co_await Settle(HttpExtensions::PingAsync(http_, url, cancellation, unlogged));
    co_return !answer.Failure;
}

// Earlier versions kept the key in the settings, where everybody can read it.
Task<QString> DebugModeServiceBase::StoredKeyAsync() {
    const QString plain = settings_->Get(KeyName).As<QString>().value_or(QString());
    if (!plain.isEmpty()) {
        co_await secrets_->SetAsync(KeyName, plain);
        settings_->Set(KeyName, {});
    }
    co_return co_await secrets_->GetAsync(KeyName);
}

Task<bool> DebugModeServiceBase::TryRestoreDebugModeAsync(CancellationToken cancellation) {
    const QString key = co_await StoredKeyAsync();
    if (key.isEmpty())
        co_return false;
    const bool isValid = co_await TryVerifyAsync(key, cancellation);
    SetIsEnabled(isValid);
    co_return isValid;
}

Task<bool> DebugModeServiceBase::TryEnableDebugModeAsync(QString debugKey, CancellationToken cancellation) {
    if (debugKey.isEmpty()) {
        settings_->Set(KeyName, {});
        co_await secrets_->RemoveAsync(KeyName);
        SetIsEnabled(false);
        co_return false;
    }
    if (!co_await TryVerifyAsync(debugKey, cancellation))
        co_return false;
    settings_->Set(KeyName, {});
    co_await secrets_->SetAsync(KeyName, debugKey);
    SetIsEnabled(true);
    co_return true;
}

void DebugModeServiceBase::SetIsEnabled(bool isEnabled) {
    isEnabled_ = isEnabled;
    if (isEnabled)
        logger_->AddSink(memory_);
    else
        logger_->RemoveSink(memory_);
}

bool DebugModeServiceBase::IsConnected(const Ref<ILogSink>& logSink) const {
    return Contains(connected_, logSink);
}

void DebugModeServiceBase::Connect(const Ref<ILogSink>& logSink) {
    if (!isEnabled_)
        throw InvalidOperation("Sink cannot be connected unless service is enabled.");
    if (IsConnected(logSink))
        throw InvalidOperation("Sink is already connected.");
    memory_->CopyTo(*logSink);
    logger_->AddSink(logSink);
    connected_.Add(logSink);
}

void DebugModeServiceBase::Disconnect(const Ref<ILogSink>& logSink) {
    const auto found = std::ranges::find(connected_, logSink);
    if (found == connected_.end())
        throw InvalidOperation("Sink is not connected.");
    logger_->RemoveSink(logSink);
    connected_.RemoveAt(found - connected_.begin());
}

} // namespace Pryx::Core
