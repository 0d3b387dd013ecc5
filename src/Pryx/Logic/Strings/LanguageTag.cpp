/*
 * Maps regional and script forms of Chinese tags to the service's three through a table with
 * lower-case keys.
 */
#include "LanguageTag.h"

#include <QHash>

namespace Pryx::Logic {

QString GetPryxLanguageTag(const QString& languageTag) {
    static const QHash<QString, QString> chinese{
        {"zh", "zh-Hans"},
        {"zh-cn", "zh-Hans"},
        {"zh-sg", "zh-Hans"},
        {"zh-hans-cn", "zh-Hans"},
        {"zh-hans-sg", "zh-Hans"},
        {"zh-hans-hk", "zh-Hans"},
        {"zh-tw", "zh-Hant"},
        {"zh-mo", "zh-Hant"},
        {"zh-hant-tw", "zh-Hant"},
        {"zh-hant-mo", "zh-Hant"},
        {"zh-hant-hk", "zh-HK"},
    };
    // Lower case serves the lookup only: a tag missing from the table, such as "en-GB", returns
    // unchanged.
    return chinese.value(languageTag.toLower(), languageTag);
}

} // namespace Pryx::Logic
