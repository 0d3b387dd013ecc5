#pragma once
// StringsForQml: what the singletons `Strings`, `PconStrings` and so on have in common.

#include "Pryx/Logic/Strings/AllStrings.h"
#include "StringServices.h"

#include <QObject>
#include <QtQml/qqmlregistration.h>
#include <QVariant>

class QJSEngine;
class QQmlEngine;

namespace Pryx::Logic {

class StringsForQml : public QObject {
    Q_OBJECT
    QML_ANONYMOUS

public:
    // For keys that are put together at run time.
    Q_INVOKABLE QString get(const QString& key) const { return Get(key); }
    Q_INVOKABLE static QString fill(const QString& text, const QVariantMap& values);

Q_SIGNALS:
    void changed();

protected:
    template <class Service>
    explicit StringsForQml(Ref<Service> StringServices::* service)
        : find_([service](const StringServices& all) { return Ref<IStringService>(all.*service); }) {
        Follow();
    }

    QString Get(const QString& key) const { return service_->GetResource(key); }

private:
    void Follow();

    std::function<Ref<IStringService>(const StringServices&)> find_;
    Ref<IStringService> service_;
    Connection textsChanged_;
    Connection servicesReplaced_;
};

} // namespace Pryx::Logic
