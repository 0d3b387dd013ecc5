#include "Replacer.h"

#include "Pryx/Core/Logger.h"

namespace Pryx::Logic {

Replacer& Replacer::Add(const QString& key, const QString& value) {
    if (IsBlank(key))
        throw ArgumentFailure("key", "key is null or whitespace.");
    pairs_.append({key, value});
    return *this;
}

QString Replacer::Render() {
    for (const auto& [key, value] : pairs_)
        template_.replace("${" + key + "}", value, keys_);
    if (template_.contains("${")) {
        QString alert = "Unprocessed placeholders found after Render: '" + template_ + "'. Keys & values: ";
        for (const auto& [key, value] : pairs_)
            alert += "('" + key + "', '" + value + "') ";
        Core::Logger::Current()->Log(alert, "DevAlert", Core::LogLevel::Warning);
    }
    return template_.isNull() ? "" : template_;
}

} // namespace Pryx::Logic
