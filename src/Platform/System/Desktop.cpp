#include "Desktop.h"

#include "WebAddress.h"

#include <QDesktopServices>

namespace System {

namespace {
class Launcher final : public Object, public ILauncher {
public:
    bool Open(const QUrl& address) override {
        if (!IsWebAddress(address) || address.host().isEmpty())
            return false;
        if (address == last_ && Clock::IsWithin(Patience, opened_))
            return true;
        if (!QDesktopServices::openUrl(address))
            return false;
        last_ = address;
        opened_ = Clock::Now();
        return true;
    }

private:
    // A browser takes a while to appear, and a user who presses again meanwhile wants one page, not two.
    static constexpr auto Patience = 3s;

    QUrl last_;
    DateTime opened_;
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

Ref<IStore> MakeStore(Ref<ISettings> settings) {
    return New<Store>(std::move(settings));
}

} // namespace System
