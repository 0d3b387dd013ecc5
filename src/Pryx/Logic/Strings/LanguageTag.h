#pragma once
// Language tags as the service's data write them.

#include <QString>

namespace Pryx::Logic {

// Chinese is "zh-Hans", "zh-Hant" or "zh-HK", whatever the machine calls it. Others stay as they are.
QString GetPryxLanguageTag(const QString& languageTag);

} // namespace Pryx::Logic
