#include "Desktop.h"

#include "WebAddress.h"

#include <QCoreApplication>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusPendingCallWatcher>
#include <QDBusPendingReply>
#include <QDesktopServices>

namespace System {

namespace {
class Launcher final : public Object, public ILauncher {
public:
    bool Open(const QUrl& address) override {
        if (!IsWebAddress(address) || address.host().isEmpty())
            return false;
        const DateTime now = Clock::Now();
        if (address == last_ && now - opened_ < Patience)
            return true;
        if (!QDesktopServices::openUrl(address))
            return false;
        last_ = address;
        opened_ = now;
        return true;
    }

private:
    // A browser takes a while to appear, and whoever presses again meanwhile wants one page, not two.
    static constexpr auto Patience = 3s;

    QUrl last_;
    DateTime opened_;
};

// The screen saver answers a request with a number, by which it is taken back.
class AwakeRequest final : public Object {
public:
    explicit AwakeRequest(const QString& reason)
        : answer_(Call("Inhibit", {QStringLiteral("QuillonPlus"), reason})) {}

    // Without a bus there will be no answer. With one, the program may end first: then the screen saver sees
    // our connection close.
    ~AwakeRequest() override {
        auto* application = QCoreApplication::instance();
        if (!application || answer_.isError())
            return;
        auto* answered = new QDBusPendingCallWatcher(answer_, application);
        QObject::connect(answered, &QDBusPendingCallWatcher::finished, answered, [answered] {
            if (const QDBusPendingReply<uint> number = *answered; !number.isError())
                Call("UnInhibit", {number.value()});
            answered->deleteLater();
        });
    }

private:
    static QDBusPendingCall Call(const char* method, const QVariantList& arguments) {
        const QString name = QStringLiteral("org.freedesktop.ScreenSaver");
        QDBusMessage call =
            QDBusMessage::createMethodCall(name, "/org/freedesktop/ScreenSaver", name, method);
        call.setArguments(arguments);
        return QDBusConnection::sessionBus().asyncCall(call);
    }

    QDBusPendingCall answer_;
};

class KeepAwake final : public Object, public IKeepAwake {
public:
    AnyRef Request(const QString& reason) override { return New<AwakeRequest>(reason); }
};

class Locator final : public Object, public ILocator {
public:
    explicit Locator(Ref<ISettings> settings) : settings_(std::move(settings)) {}

    Task<std::optional<Location>> LocateAsync(CancellationToken) override {
        const auto latitude = settings_->Get("latitude").As<double>();
        const auto longitude = settings_->Get("longitude").As<double>();
        if (!latitude || !longitude)
            co_return std::nullopt;
        co_return Location{*latitude, *longitude};
    }

private:
    Ref<ISettings> settings_;
};

class Store final : public Object, public IStore {
public:
    explicit Store(Ref<ISettings> settings) : settings_(std::move(settings)) {}

    Task<QString> GetCustomerCollectionsIdAsync(QString, QString) override {
        co_return settings_->Get("customerCollectionsId").As<QString>().value_or(QString());
    }

    Task<QString> GetCustomerPurchaseIdAsync(QString, QString) override {
        co_return settings_->Get("customerPurchaseId").As<QString>().value_or(QString());
    }

private:
    Ref<ISettings> settings_;
};
} // namespace

Ref<ILauncher> MakeLauncher() {
    return New<Launcher>();
}

Ref<IKeepAwake> MakeKeepAwake() {
    return New<KeepAwake>();
}

Ref<ILocator> MakeLocator(Ref<ISettings> settings) {
    return New<Locator>(std::move(settings));
}

Ref<IStore> MakeStore(Ref<ISettings> settings) {
    return New<Store>(std::move(settings));
}

} // namespace System
