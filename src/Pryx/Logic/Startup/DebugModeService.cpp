#include "DebugModeService.h"

namespace Pryx::Logic {

// A key of dots would lead to another document, and any document that exists would enable the mode.
QUrl DebugModeService::GetDebugVerificationUrl(const QString& debugKey) const {
    if (debugKey.isEmpty() || debugKey.count(u'.') == debugKey.size())
        return {};
    return QUrl(QStringLiteral("%1://%2/static/uwp/v0.1/debug/%3.json")
                    .arg(settings_->ConfigScheme, settings_->ConfigDomain, debugKey));
}

} // namespace Pryx::Logic
