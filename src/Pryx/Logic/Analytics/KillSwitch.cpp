/*
 * Compiles both pattern lists once at construction, then tests each event name against them. An
 * invalid pattern throws there and does not wait for the first event.
 */
#include "KillSwitch.h"

namespace Pryx::Logic {

static std::vector<QRegularExpression> Compile(const List<QString>& patterns) {
    std::vector<QRegularExpression> compiled;
    for (const QString& pattern : patterns)
        if (!compiled.emplace_back(pattern).isValid())
            throw ArgumentFailure("pattern", QString("'%1': %2").arg(pattern, compiled.back().errorString()));
    return compiled;
}

KillSwitch::KillSwitch(const Config::AnalyticsKillswitchConfiguration& configuration)
    : disabled_(Compile(configuration.DisabledNamespacePatterns)),
      exceptions_(Compile(configuration.DisabledNamespaceExceptionPatterns)) {}

bool KillSwitch::Disables(const QString& eventUrn) const {
    const auto matches = [&](const QRegularExpression& pattern) {
        return pattern.match(eventUrn).hasMatch();
    };
    // An exception outweighs every disabling pattern. With "^a:" disabled and "^a:b" excepted,
    // "a:c" is disabled and "a:b" is not.
    return std::ranges::any_of(disabled_, matches) && std::ranges::none_of(exceptions_, matches);
}

} // namespace Pryx::Logic
