#pragma once
// Debug mode: unlocked by a key for which an address answers. While it is on, the log is kept for the sinks
// of developer tools, which first receive what came before them.

#include "InMemoryLogSink.h"
#include "Platform/System/Machine.h"

namespace Pryx::Core {

// The key in "x-callback-url:/debug?key=…", null when it holds none. Other links are no request for debug
// mode.
std::optional<QString> FindDebugKey(const QUrl& link);

class IDebugModeService {
public:
    virtual ~IDebugModeService() = default;
    virtual bool IsEnabled() const = 0;
    virtual Task<bool> TryRestoreDebugModeAsync(CancellationToken cancellation = {}) = 0; // with the last key
    virtual Task<bool> TryEnableDebugModeAsync(
        QString debugKey, CancellationToken cancellation = {}
    ) = 0; // without a key it ends debug mode
    virtual bool IsConnected(const Ref<ILogSink>& logSink) const = 0;
    virtual void Connect(const Ref<ILogSink>& logSink) = 0; // only while debug mode is on
    virtual void Disconnect(const Ref<ILogSink>& logSink) = 0;
    virtual void Clear() = 0;
};

class DebugModeServiceBase : public Object, public IDebugModeService {
public:
    ~DebugModeServiceBase() override;

    bool IsEnabled() const override { return isEnabled_; }
    Task<bool> TryRestoreDebugModeAsync(CancellationToken cancellation) override;
    Task<bool> TryEnableDebugModeAsync(QString debugKey, CancellationToken cancellation) override;
    bool IsConnected(const Ref<ILogSink>& logSink) const override;
    void Connect(const Ref<ILogSink>& logSink) override;
    void Disconnect(const Ref<ILogSink>& logSink) override;
    void Clear() override { memory_->Clear(); }

protected:
    explicit DebugModeServiceBase(
        const System::Machine& machine, Ref<ILogger> logger = Logger::Current(), int maxLogEntries = 500
    );

    // The key comes encoded as one segment of a path: put it in as it is.
    virtual QUrl GetDebugVerificationUrl(const QString& debugKey) const = 0;

private:
    Task<bool> TryVerifyAsync(QString debugKey, CancellationToken cancellation);
    Task<QString> StoredKeyAsync();
    void SetIsEnabled(bool isEnabled);

    Ref<System::IHttpClient> http_;
    Ref<System::ISecrets> secrets_;
    Ref<System::ISettings> settings_;
    Ref<ILogger> logger_;
    Ref<InMemoryLogSink> memory_;
    List<Ref<ILogSink>> connected_;
    bool isEnabled_ = false;
};

} // namespace Pryx::Core
