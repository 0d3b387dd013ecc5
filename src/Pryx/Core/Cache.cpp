#include "Cache.h"

namespace Pryx::Core {

static QString KeyOf(const Value& value);

static QString Joined(const List<Value>& values, QChar separator) {
    QStringList keys;
    for (const Value& value : values)
        keys += KeyOf(value);
    return keys.join(separator);
}

static QString KeyOf(const Value& value) {
    if (value.IsNull())
        return "{NULL}";
    if (const Value::Items* items = value.ToList())
        return Joined(*items, u',');
    return value.As<QString>() ? u'\'' + value.ToText() + u'\'' : value.ToText();
}

QString CreateCacheKeyOf(const List<Value>& arguments) {
    return Joined(arguments, u'_');
}

} // namespace Pryx::Core
