/*
 * Fills placeholders for QML and ties a QML object to its current string service, so that bindings
 * hear of changed texts and of replaced services.
 */
#include "StringsForQml.h"

#include "Pryx/Logic/Strings/StringServices.h"
#include "Replacer.h"

namespace Pryx::Logic {

QString StringsForQml::fill(const QString& text, const QVariantMap& values) {
    Replacer replacer(text);
    for (auto value = values.begin(); value != values.end(); ++value)
        replacer.Add(value.key(), value->toString());
    return replacer.Render();
}

void StringsForQml::Follow() {
    const auto use = [this] {
        service_ = find_(StringServices::Current());
        textsChanged_ = service_->Changed.Connect([this] { Q_EMIT changed(); });
    };
    use();
    servicesReplaced_ = StringServices::Replaced().Connect([this, use] {
        // Switches the service before the signal, as bindings read their texts again during it.
        use();
        Q_EMIT changed();
    });
}

} // namespace Pryx::Logic

#include "moc_StringsForQml.cpp"
